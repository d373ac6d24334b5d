#pragma once

#include "Classes/scene/common/base_dialog.h"

// Offers free diamonds for a video, twenty times a day with a pause between them. Nothing in the game
// opens it: the main screen has a button of its own for the same offer.
class TipAd : public BaseDialog {
 public:
  static TipAd* create() { return engine::createWith<TipAd>(); }
  bool init() override;
  void update(float) override { updataUI(); }

 private:
  void updataUI();
  void watchVideo();

  Ui ui_;
};
