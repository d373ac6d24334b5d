#pragma once

#include <cstdint>

// Days and weeks since 1970 in the time zone of the game's resets, UTC+8. Weeks begin on Monday.
namespace host {

constexpr int64_t kHour = 3600, kDay = 24 * kHour, kZone = 8 * kHour;
constexpr int64_t kFirstMonday = -3;

constexpr int64_t dayOf(int64_t seconds) { return (seconds + kZone) / kDay; }
constexpr int64_t startOfDay(int64_t day) { return day * kDay - kZone; }

// One of the spans of so many days that follow each other without a gap.
struct Round {
  constexpr Round(int64_t now, int64_t days)
      : number((dayOf(now) - kFirstMonday) / days),
        begin(startOfDay(number * days + kFirstMonday)),
        end(begin + days * kDay) {}

  int64_t number;
  int64_t begin;
  int64_t end;  // the next one's first second
};

constexpr Round weekOf(int64_t seconds) { return {seconds, 7}; }

}  // namespace host
