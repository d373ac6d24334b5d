#pragma once

#include "Classes/scene/common/base_dialog.h"

// The player's lives, and the ways to more: three drinks to use, to buy or to ask friends for, and one offer.
// It closes by itself when a drink has filled them.
class EnegyTip : public BaseDialog {
 public:
  static EnegyTip* create() { return engine::createWith<EnegyTip>(); }
  bool init() override;
  void initEvt() override;

 private:
  void updataUI();
  void updataEnegy();
  // A drink's row has the number of its item.
  Ui rowOf(int drink) const;
  void gotouse(int drink);
  void gotobuy(int drink);
  void gotoclick(int drink);

  Ui ui_;
};
