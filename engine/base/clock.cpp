/*
 * Reads wall time and uptime from the system, or from two stored values while testing is on. The
 * atomics let threads read while a test moves the clocks.
 */
#include "engine/base/clock.h"

#include <atomic>
#include <ctime>

namespace engine {
namespace {

std::atomic<bool> testing{false};
std::atomic<int64_t> testWall{0};
std::atomic<int64_t> testUptime{0};

int64_t millisOf(clockid_t clock) {
  std::timespec now{};
  ::clock_gettime(clock, &now);
  // Cuts off parts of a millisecond: 3 s and 250,999,999 ns give 3250.
  return int64_t{now.tv_sec} * 1000 + now.tv_nsec / 1'000'000;
}

}  // namespace

int64_t wallMillis() { return testing ? testWall.load() : millisOf(CLOCK_REALTIME); }
int64_t wallSeconds() { return wallMillis() / 1000; }
int64_t uptimeMillis() { return testing ? testUptime.load() : millisOf(CLOCK_BOOTTIME); }

LocalTime localTime(int64_t secondsSince1970) {
  const std::time_t time = static_cast<std::time_t>(secondsSince1970);
  std::tm fields{};
  // A moment the calendar cannot express gives the defaults, 1 January 1970.
  if (!localtime_r(&time, &fields)) return {};
  // tm counts years from 1900 and months from 0.
  return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour,
          fields.tm_min,         fields.tm_sec,     fields.tm_wday};
}
LocalTime localTime() { return localTime(wallSeconds()); }

void setTestClock(int64_t wall, int64_t uptime) {
  testWall = wall;
  testUptime = uptime;
  // Switched on last, so that a thread which sees it finds both values set.
  testing = true;
}
void advanceTestClock(int64_t millis) {
  testWall += millis;
  testUptime += millis;
}
void useRealClock() { testing = false; }

}  // namespace engine
