/*
 * Swipes are judged when the finger lifts, by where they began, how far they went and the time
 * that update() has added up since. Only a touch in the band above the panel makes its move at
 * once.
 */
#include "Classes/scene/common/action_touch_layer.h"

#include <cstdlib>

namespace {

constexpr float kSlowestSwipe = 2;  // seconds
constexpr float kShortestSwipe = 50;

}  // namespace

bool ActionTouchLayer::init(Moves moves) {
  // Set before BaseDialog::init(), which may start the fade to this alpha right away.
  setMaskAlpha(0);
  setCountsAsOpen(false);
  if (!BaseDialog::init()) return false;
  hideblack();
  moves_ = std::move(moves);
  setTouchDefault(false);
  setTouchesWhileHidden(true);
  scheduleUpdate();
  return true;
}

bool ActionTouchLayer::onTouchBegan(const engine::Touch& touch) {
  if (!hearsTouches_) return false;
  elapsed_ = 0;
  start_ = touch.point;

  // The band above a raised panel lowers it at once, but for its right end, where the close button is.
  const float y = start_.y - centringOffset().y;
  const bool abovePanel = y >= 850 && y < 1065 && start_.x < windowSize().width - 100;
  if (abovePanel) make(moves_.down);
  return !abovePanel;
}

void ActionTouchLayer::onTouchEnded(const engine::Touch& touch) {
  if (elapsed_ >= kSlowestSwipe) return;
  const engine::Held<Node> alive = this;
  const engine::Vec2 way = touch.point - start_;
  const int across = std::abs(static_cast<int>(way.x));
  const int along = std::abs(static_cast<int>(way.y));

  if (across < 100) {
    if (start_.y > 0 && start_.y < 250 && way.y > kShortestSwipe) return make(moves_.up);
    if (start_.y > 640 && start_.y < 900 && way.y < -kShortestSwipe) return make(moves_.down);
  }
  // From the middle of the screen, a way of (80, 20) moves right, while (80, 60) is too slanted
  // and does nothing.
  if (across > kShortestSwipe && along < kShortestSwipe) make(way.x > 0 ? moves_.right : moves_.left);
}

void ActionTouchLayer::make(const std::function<void()>& move) {
  // The move may remove this layer, which owns the very function that is running.
  const engine::Held<Node> alive = this;
  if (move) move();
}
