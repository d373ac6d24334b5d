#pragma once

#include <optional>

#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/level_dialogs/booster_picker.h"
#include "Classes/scene/level_dialogs/juice_path.h"

class BaseLevelInfo;

// Before each of the five stages of a run: the path, the juice so far and the boosters. The first stage costs
// the run's life; at a later one the juice of the stage just won is counted in.
class ActionReadyLayer : public BaseDialog {
 public:
  static ActionReadyLayer* create(int stage, int mode, float delay) {
    return engine::createWith<ActionReadyLayer>(stage, mode, delay);
  }
  using BaseDialog::init;
  virtual bool init(int stage, int mode, float delay);  // the mode has no effect

 private:
  void initLevelPos();
  void addGuiceMotion();
  void go();
  bool canStart() const;  // else the player is told why not
  void start();

  int stage_ = 1;
  const BaseLevelInfo* level_ = nullptr;  // one of the stage's, drawn when the dialog is built
  Ui ui_;
  std::optional<BoosterPicker> boosters_;
  std::optional<JuicePath> path_;
};
