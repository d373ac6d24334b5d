#pragma once

#include "Classes/scene/common/base_dialog.h"

class EditBox;

// The settings: the player's head, name and id, the three switches, and the pages about the game. Music and
// effects change at once; the name and the notifications only when it is closed, which also saves all.
class SettingScene : public BaseDialog {
 public:
  static SettingScene* create() { return engine::createWith<SettingScene>(); }
  ~SettingScene() override;
  bool init() override;

  void updataList();  // sets the switches as the player's record has them

 private:
  void bindProfile();
  void bindSwitches();
  void bindButtons();
  void closeUpButtons();
  void applyAndClose();

  Ui ui_;
  EditBox* nameBox_ = nullptr;
};
