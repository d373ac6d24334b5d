/*
 * Turns a finger's moves into the ladder's offset and carries it on afterwards. A touch runs
 * through grab, drag and letGo, which picks a spring or a glide. The caller then repeats tick
 * until it returns false.
 */
#include "Classes/scene/friends/ladder_scroll.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kRubberBand = 0.3f;
constexpr float kNothing = 0.001f;

}  // namespace

void LadderScroll::grab() {
  lastDelta_ = 0;
  motion_ = Motion::none;
}

void LadderScroll::drag(float delta) {
  lastDelta_ = delta;
  offset_ += offset_ > 0 || offset_ < end_ ? kRubberBand * delta : delta;
}

void LadderScroll::letGo() {
  if (const float back = std::clamp(offset_, end_, 0.f) - offset_; back != 0) {
    step_ = back / 10;
    motion_ = std::abs(step_) < 0.1f ? Motion::none : Motion::spring;
  } else if (std::abs(lastDelta_) >= kNothing) {
    remaining_ = lastDelta_;
    step_ = std::max(lastDelta_ / 30, std::copysign(0.25f, lastDelta_));
    motion_ = Motion::glide;
  }
}

bool LadderScroll::tick() {
  const bool goesOn = motion_ == Motion::spring ? spring() : motion_ == Motion::glide && glide();
  if (!goesOn) motion_ = Motion::none;
  return goesOn;
}

bool LadderScroll::spring() {
  const float home = step_ < 0 ? 0 : end_;
  offset_ += 2 * step_;
  // Released at 50, the step is -5 and each tick moves by -10, so the fifth lands on 0.
  if ((home - offset_) / step_ > 0.5f) return true;
  offset_ = home;
  return false;
}

bool LadderScroll::glide() {
  remaining_ -= step_;
  const bool isUsedUp = std::abs(remaining_) < kNothing;
  // Less than a whole step left ends the glide without moving, while a remainder of about zero
  // still gets its last step.
  if (!isUsedUp && remaining_ / step_ < 1) return false;
  offset_ = std::clamp(offset_ + step_, end_, 0.f);
  return !isUsedUp && offset_ < 0 && offset_ > end_;
}
