#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/numbers.h"

// engine::leadingNumber for the two kinds that the game's texts hold.
inline int leadingInt(std::string_view text) {
  return static_cast<int>(engine::leadingNumber<int64_t>(text));
}
inline double leadingReal(std::string_view text) { return engine::leadingNumber<double>(text); }

// The numbers of a text like "1#0#2". Empty pieces vanish; the lists of CSVParser keep them as 0.
std::vector<int> splitNumbers(std::string_view text, std::string_view between);
// "1,2,3"
std::string joinNumbers(const std::vector<int>& numbers, char between = ',');

// The sum of two numbers, kept within bounds.
inline int sumWithin(int value, int n, int lowest = 0, int highest = std::numeric_limits<int>::max()) {
  return static_cast<int>(std::clamp<int64_t>(int64_t{value} + n, lowest, highest));
}
