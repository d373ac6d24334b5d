#pragma once

#include "Classes/scene/common/base_dialog.h"

// Sells one life of the side line: for a video, a share or diamonds.
class FuXianEnergyTip : public BaseDialog {
 public:
  static FuXianEnergyTip* create() { return engine::createWith<FuXianEnergyTip>(); }
  bool init() override;
  void initEvt() override;

  // Called with the new life in place of telling the server, which is then its business. It may be called
  // again when the server has answered.
  std::function<void()> afterLife;

 private:
  void resetButtons();
  void onClickShare();
  void onClickBuy();
  void onClickVideo();
  std::function<void(bool showsWaiting)> grantingLife();

  Ui ui_;
  float buyBesideOther_ = 0;  // the x of the buy button
  bool hasNewLife_ = false;   // so the server's answer closes the dialog
};
