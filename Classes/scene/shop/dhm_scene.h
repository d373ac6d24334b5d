#pragma once

#include "Classes/scene/common/base_dialog.h"

class EditBox;

// Redeems gift codes (dui huan ma). Its box also takes three inputs for developers:
//
//   the build's GAME_DIAGNOSTIC_CODE   shows the identifiers of build and device
//   QZ,text                            hands the text to the app's test hook
//   LV3L20V2                           with "debugupdate" in debug.cfg: passes the levels 3 to 19 with two
//                                      stars; with a fourth number, those of the side line
class DhmScene : public BaseDialog {
 public:
  static DhmScene* create() { return engine::createWith<DhmScene>(); }
  bool init() override;
  void initEvt() override;

 private:
  void redeem(const std::string& text);

  EditBox* codeBox_ = nullptr;
  bool takesLevelCommands_ = false;
};
