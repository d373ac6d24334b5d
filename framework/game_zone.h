#pragma once

#include <cstdint>
#include <string>

// The game's days begin at midnight in UTC+8, wherever the phone is, and its dates are written in that zone.
// All moments are seconds since 1970.
namespace game_zone {

constexpr int64_t kDay = 86400;
constexpr int64_t kAheadOfUtc = 8 * 3600;

constexpr int64_t dayOf(int64_t seconds) { return (seconds + kAheadOfUtc) / kDay; }
constexpr int64_t startOfDay(int64_t day) { return day * kDay - kAheadOfUtc; }
// How many seconds of its day follow this one; 0 for the last.
constexpr int64_t leftOfDay(int64_t seconds) { return startOfDay(dayOf(seconds) + 1) - seconds - 1; }

// By a pattern of strftime; "" for a moment beyond the calendar.
std::string format(uint64_t seconds, const char* pattern);

// For the stamps of logins: one that is too late to be real is damaged, and counts as the first moment of
// all.
constexpr int64_t soundStamp(uint64_t seconds) {
  return seconds > uint64_t{1} << 32 ? 0 : static_cast<int64_t>(seconds);
}
inline std::string dateOfStamp(uint64_t seconds) { return format(soundStamp(seconds), "%Y%m%d"); }

}  // namespace game_zone
