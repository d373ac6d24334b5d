#pragma once

#include <algorithm>
#include <vector>

// The highest of five levels whose threshold a count reaches; 0 below all. A level without one is never
// reached.
inline int levelAmong(const std::vector<int>& thresholds, int count) {
  size_t level = std::min<size_t>(thresholds.size(), 5);
  while (level > 0 && count < thresholds[level - 1]) --level;
  return static_cast<int>(level);
}
