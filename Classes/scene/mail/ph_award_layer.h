#pragma once

#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/mail/ph_award_manger.h"

// Grants one push reward and lets its items fly to their places, with nothing to tap meanwhile. No screen
// opens it at present: PHAwardManger uses the common reward popup.
class PHAwardLayer : public BaseDialog {
 public:
  static PHAwardLayer* create() { return engine::createWith<PHAwardLayer>(); }
  bool init() override;
  bool onTouchBegan(const engine::Touch&) override { return true; }

  void addReward(const PHAwardManger::Award& award);  // then it leaves, and the next reward shows
};
