/*
 * Works out from a window's start and its two durations whether it shows now and for how long.
 */
#include "Classes/scene/common/display_cycle.h"

#include <algorithm>
#include <limits>

#include "net/records/use_window_list.h"

int secondsLeftToShow(const UseWindowItem& use, int64_t now) {
  const int64_t period = int64_t{use.getDTime()} + use.getJTime();
  const int64_t sinceStart = now - use.getCTime();
  // Shown for 100 s and away for 50 s, a window is in phase 20 after 170 s, with 80 s left. A
  // period of 0 must not reach the division.
  const int64_t phase = period == 0 ? sinceStart : sinceStart % period;
  constexpr int64_t kMost = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(use.getDTime() - phase, -kMost, kMost));
}

bool isInVisiblePhase(const UseWindowItem& use, int64_t now) {
  return use.getDTime() < 1 || use.getCTime() < 1 || secondsLeftToShow(use, now) > 0;
}
