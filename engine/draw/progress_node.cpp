/*
 * Draws a slice of a sprite's picture as wide as the percentage says, by way of
 * Sprite::drawSlice().
 */
#include "engine/draw/progress_node.h"

#include <algorithm>
#include <cmath>

namespace engine {

ProgressNode* ProgressNode::create(Sprite* picture) {
  ProgressNode* node = picture ? createWith<ProgressNode>() : nullptr;
  if (!node) return nullptr;
  node->picture_ = picture;
  node->setAnchor({0.5f, 0.5f});
  node->setSize(picture->size());
  return node;
}

void ProgressNode::setPercent(float percent) {
  // std::clamp() would let NaN through.
  percent_ = std::isnan(percent) ? 0 : std::clamp(percent, 0.0f, 100.0f);
}

void ProgressNode::draw(Painter& painter, const Transform& toWorld, float opacity) {
  if (percent_ <= 0) return;
  const float share = percent_ / 100;
  // At 40 percent and midpoint 0.5 the slice runs from 0.5 * 0.6 = 0.3 to 0.7; the factor keeps
  // its end from passing 1.
  const float from = std::clamp(midpoint_.x, 0.0f, 1.0f) * (1 - share);
  picture_->drawSlice(painter, toWorld, opacity, from, from + share);
}

}  // namespace engine
