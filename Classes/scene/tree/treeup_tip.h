#pragma once

#include "Classes/scene/common/base_dialog.h"

class Msg;

// The ways to the tree's next level for a player who lacks the stars: diamonds, fruit, two days of waiting,
// the help of two friends, or more stars. The wait begins when it first opens at a tree level.
class TreeupTip : public BaseDialog {
 public:
  static TreeupTip* create() { return engine::createWith<TreeupTip>(); }
  bool init() override;

 private:
  void showFigures();
  void menuCallBack();
  void timeUpdate();
  void showHyHelp();
  void showHelper(size_t slot, const Msg* help);

  void payDiamonds();
  void payFruit();
  void upgrade(int currency = 0, int price = 0);

  Ui ui_;
  float countdownX_ = 0;
  int remaining_ = 0;        // seconds of the wait
  bool isNewLevel_ = false;  // help that is there was meant for the level before
};
