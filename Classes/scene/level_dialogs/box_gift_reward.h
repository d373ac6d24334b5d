#pragma once

#include <vector>

#include "framework/views/touch_swallow_layer.h"
#include "logic/grants.h"

class DzpItem;
namespace engine {
class Skeleton;
}

// The gift for a video after a level: a box that opens at a touch, and holds one of the wheel's prizes.
class BoxGiftReward : public TouchSwallowLayer {
 public:
  static BoxGiftReward* create() { return engine::createWith<BoxGiftReward>(); }
  bool init() override;
  bool onTouchBegan(const engine::Touch&) override;

  // For a lot from 0 up to 100. What the chances leave over, and a list of less than two, gives 3 diamonds.
  static CountedItem prizeFor(const std::vector<DzpItem>& prizes, float lot);

 private:
  void vanish();

  bool opened_ = false;
  engine::Node* dark_ = nullptr;
  engine::Skeleton* glow_ = nullptr;
  engine::Skeleton* box_ = nullptr;
};
