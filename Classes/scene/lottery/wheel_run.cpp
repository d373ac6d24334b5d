/*
 * Draws by adding up weights, and paces the light by counting ticks between steps.
 */
#include "Classes/scene/lottery/wheel_run.h"

int drawWheelCell(std::span<const int> weights, double lot) {
  constexpr int kUsualCell = 2;
  double sum = 0;
  for (size_t cell = 0; cell < weights.size(); ++cell) {
    sum += weights[cell];
    if (sum >= lot) return static_cast<int>(cell);
  }
  return kUsualCell;
}

bool WheelRun::tick() {
  if (ticks_++ < interval_) return false;
  if (interval_ >= kFastest && interval_ <= kSlowest) interval_ += change_;
  // By now interval_ rests at 2, outside the range above; this lifts it to 3, so it can grow
  // again.
  if (steps_ == kTurningPoint) {
    change_ = -change_;
    interval_ += change_;
  }
  ticks_ = 1;
  ++steps_;
  return true;
}
