#pragma once

#include <span>

// The rules of the lucky wheel. Its cells count from 0.
inline constexpr int kWheelCells = 8;

// The first cell at which the weights have added up to the lot, which lies in [0, 100); else cell 2.
int drawWheelCell(std::span<const int> weights, double lot);

// The way of the light from the last result to the next: ever faster, six rounds at full speed, ever slower.
class WheelRun {
 public:
  static constexpr float kTickSeconds = 0.03f;

  WheelRun(int lastResult, int target)
      : steps_((lastResult + kWheelCells - 1) % kWheelCells), target_(target) {}

  bool tick();  // whether the light has moved on
  int cell() const { return steps_ % kWheelCells; }
  bool isOver() const { return change_ > 0 && interval_ >= kSlowest && cell() == target_; }

 private:
  static constexpr int kSlowest = 12, kFastest = 3, kTurningPoint = 50;

  int steps_;
  int target_;
  int ticks_ = 0;            // since the last step
  int interval_ = kSlowest;  // ticks between two steps
  int change_ = -1;          // of the interval, with each step
};
