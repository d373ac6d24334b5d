/*
 * Bends a sprite by moving the corners of its picture. startBB() runs two tagged actions whose
 * tweens report to updateTweenAction() under a key; each report stores its value in the field for
 * that key and computes all four corners from both fields.
 */
#include "framework/views/sprite_ext.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "framework/action_tween_ext.h"

namespace {

constexpr int kSwayTag = 1001;
constexpr int kLiftTag = 1002;
constexpr float kSwings[] = {1, -1, 1, -1, 1, -1, 1, -1, 1, -0.8f, 0.4f, -0.2f};

}  // namespace

SpriteExt* SpriteExt::create(const std::string& file) {
  SpriteExt* sprite = engine::createWith<SpriteExt>();
  return sprite && sprite->setPicture(file) ? sprite : nullptr;
}

SpriteExt* SpriteExt::createWithSpriteFrame(const std::string& name) {
  SpriteExt* sprite = engine::createWith<SpriteExt>();
  return sprite && sprite->setFrame(name) ? sprite : nullptr;
}

void SpriteExt::updateTweenAction(float value, const std::string& key) {
  if (key == "A") swayAngle_ = value;
  if (key == "B") lift_ = value;

  const auto [width, height] = size();
  // An angle of 0 leaves the picture upright. At 30 degrees a picture of 100 by 126 gets halfEdge
  // 43, tilt 10 and middle 62, so its upper corners lie at (19, 116) and (105, 136).
  const float halfEdge = std::trunc(width * std::cos(swayAngle_) / 2);
  const float tilt = std::trunc(height * std::sin(swayAngle_) / 6);
  const float middle = width / 2 + std::trunc(tilt * 1.2f);
  setCorners({{{middle - halfEdge, height - tilt + lift_},
               {lift_ * 0.6f, lift_ * 0.4f},
               {middle + halfEdge, height + tilt + lift_},
               {width - lift_ * 0.6f, lift_ * 0.4f}}});
}

engine::Action* SpriteExt::easedTween(float seconds, const std::string& key, float from, float to) {
  // The bound this is a plain pointer, so the action must not outlive the sprite.
  return engine::ease::sineIn(
      ActionTweenExt::create(seconds, key, from, to, std::bind_front(&SpriteExt::updateTweenAction, this)));
}

void SpriteExt::startBB(float stepSeconds, float degrees, int repeats) {
  const float side = engine::randomInt(0, 1000) < 500 ? -1 : 1;
  const float peak = side * degrees * std::numbers::pi_v<float> / 180;
  std::vector<engine::Action*> swings;
  // Each swing starts and ends at 0, so swings of any share join without a jump. With steps of 0.1
  // s the 24 tweens take 2.4 s a repeat.
  for (const float share : kSwings) {
    swings.push_back(easedTween(stepSeconds, "A", 0, peak * share));
    swings.push_back(easedTween(stepSeconds, "A", peak * share, 0));
  }
  // A negative count would turn into a huge unsigned number in the cast.
  const auto times = static_cast<unsigned>(std::max(repeats, 0));
  run(engine::repeat(engine::sequence(std::move(swings)), times), kSwayTag);
  engine::Action* level =
      engine::sequence({easedTween(stepSeconds, "B", 0, 0), easedTween(stepSeconds, "B", 0, 0)});
  run(engine::repeat(level, times), kLiftTag);
}

void SpriteExt::stopBB() {
  stopActionByTag(kSwayTag);
  stopActionByTag(kLiftTag);
  // Only the fields are cleared; the corners wait for the next updateTweenAction().
  swayAngle_ = lift_ = 0;
}
