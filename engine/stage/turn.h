#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

namespace engine {

// When an action, a timer or an animation may take a step, and how long that step is. Internal to
// the engine.
class Turn {
 public:
  void start(uint64_t frame, bool paused) {
    startedIn_ = frame;
    paused_ = paused;
  }
  void pause(uint64_t frame) {
    if (!std::exchange(paused_, true)) pausedIn_ = frame;
  }
  // What rested less than a frame, because its node went from one parent to another, loses no time.
  void resume(uint64_t frame) {
    if (!std::exchange(paused_, false) || pausedIn_ == frame) return;
    startedIn_ = frame;
    fresh_ = true;
  }
  bool hasCome(uint64_t frame) const { return !paused_ && startedIn_ != frame; }
  bool isPaused() const { return paused_; }
  // The first step after a start or a rest counts one normal frame at most.
  float take(float seconds, float firstStep) {
    return std::exchange(fresh_, false) ? std::min(seconds, firstStep) : seconds;
  }

 private:
  uint64_t startedIn_ = 0;
  uint64_t pausedIn_ = std::numeric_limits<uint64_t>::max();
  bool fresh_ = true;
  bool paused_ = false;
};

}  // namespace engine
