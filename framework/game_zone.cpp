/*
 * Formats a moment in UTC+8 by shifting it and reading it as UTC; text over 79 characters gives
 * "".
 */
#include "framework/game_zone.h"

#include <ctime>

std::string game_zone::format(uint64_t seconds, const char* pattern) {
  const auto shifted = static_cast<time_t>(seconds + kAheadOfUtc);
  std::tm moment{};
  char text[80];
  return {text, gmtime_r(&shifted, &moment) ? std::strftime(text, sizeof text, pattern, &moment) : 0};
}
