#pragma once

#include <algorithm>
#include <cstdint>

// Lives as they should be: one comes back every five minutes until there are 25.
struct LifeClock {
  static constexpr int64_t kMost = 25, kSecondsOfOne = 300;

  int64_t seconds = -1;  // in which the lives that are there would grow; -1 while they are not known
  int64_t time = 0;      // of that
  int64_t unlimitedUntil = 0;

  void add(int64_t lives, int64_t now) {
    if (seconds < 0) return;
    seconds = std::clamp<int64_t>(seconds + now - time, 0, kMost * kSecondsOfOne);
    seconds = std::clamp<int64_t>(seconds + lives * kSecondsOfOne, 0, kMost * kSecondsOfOne);
    time = now;
  }
  // And goes on from there. One life more or less is a matter of seconds.
  bool agreesWith(int64_t lives, int64_t now) {
    add(0, now);
    const int64_t noted = seconds / kSecondsOfOne;
    const bool agrees = seconds < 0 || std::abs(noted - lives) <= 1;
    if (!agrees || seconds < 0 || noted != lives) seconds = lives * kSecondsOfOne;
    time = now;
    return agrees;
  }
};
