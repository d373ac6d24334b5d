#pragma once

#include "Classes/scene/common/base_dialog.h"

class BaseGameLayer;

// Between two stages of a side-line map: the bar fills up to the next one, which then starts by itself with
// the score so far. It lies on the scene of the level that was won.
class FuXianNextMap : public BaseDialog {
 public:
  static FuXianNextMap* create(BaseGameLayer* level) { return engine::createWith<FuXianNextMap>(level); }
  using BaseDialog::init;
  virtual bool init(BaseGameLayer* level);

 private:
  void fillBar();
  void nextLevelFunc();

  BaseGameLayer* won_ = nullptr;
  int map_ = 1;
  int nextStage_ = 2;
  float percent_ = 0;
  Ui ui_;
};
