#pragma once

#include "engine/draw/sprite.h"

namespace engine {

// A bar that shows a share of a sprite's picture, growing sideways from its midpoint.
class ProgressNode : public Node {
 public:
  static ProgressNode* create(Sprite* picture);  // null without a picture

  float percent() const { return percent_; }
  void setPercent(float percent);  // 0 to 100, clamped
  // Where the bar starts, as a share of the width: x 0 fills from the left, 1 from the right.
  Vec2 midpoint() const { return midpoint_; }
  void setMidpoint(Vec2 midpoint) { midpoint_ = midpoint; }
  Sprite* picture() const { return picture_.get(); }

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  Held<Sprite> picture_;
  float percent_ = 0;
  Vec2 midpoint_{0.5f, 0.5f};
};

}  // namespace engine
