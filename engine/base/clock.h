#pragma once

#include <cstdint>

namespace engine {

// The clocks of the system. All may be read on any thread.
int64_t wallSeconds();  // since 1970; follows the device's clock, so it may go back
int64_t wallMillis();
int64_t uptimeMillis();  // never goes back, and goes on while the device sleeps

// A moment as the device's calendar shows it.
struct LocalTime {
  int year = 1970;
  int month = 1;  // 1 to 12
  int day = 1;    // 1 to 31
  int hour = 0;
  int minute = 0;
  int second = 0;
  int weekday = 0;  // 0 is Sunday
  friend bool operator==(const LocalTime&, const LocalTime&) = default;
};
LocalTime localTime(int64_t secondsSince1970);
LocalTime localTime();

// Tests: from now on both clocks stand still and move only with advanceTestClock().
void setTestClock(int64_t wallMillis, int64_t uptimeMillis = 0);
void advanceTestClock(int64_t millis);
void useRealClock();

}  // namespace engine
