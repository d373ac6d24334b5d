#pragma once

#include "Classes/scene/common/evt_layer.h"

// The bubble that explains an item of the bag, and lets the player use it. Any touch beside its button closes
// it and goes on to what lies below.
class BagItemDetail : public EvtLayer {
 public:
  struct Facts {
    int itemId = 0;
    bool usable = false;
    int leftSeconds = -1;    // of an item that lasts a day
    engine::Vec2 detailPos;  // where its tail points
    bool bgFlipX = false;
    bool bgFlipY = false;  // it stands above that point
  };

  // Null for an item that the table lacks.
  static BagItemDetail* create(const Facts& facts) { return engine::createWith<BagItemDetail>(facts); }
  using EvtLayer::init;
  bool init(const Facts& facts);
  bool onTouchBegan(const engine::Touch&) override;

 private:
  void showTimeLeft();
  void countDown();
  void use();

  Facts facts_;
  Ui ui_;
};
