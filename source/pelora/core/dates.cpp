/*
 * Gives parts of the device's local time as text or numbers. Each public function works from a
 * single reading of the clock, so its fields belong to the same moment.
 */
#include "source/pelora/core/dates.h"

#include <chrono>
#include <cstdio>

#include "engine/base/clock.h"

namespace pelora {
namespace {

constexpr int secondsPerDay = 86400;

std::string format(const char* form, int first, int second, int third) {
  // Three ints of at most 11 characters each and the closing zero byte fit.
  char text[40];
  std::snprintf(text, sizeof text, form, first, second, third);
  return text;
}

std::chrono::sys_days dayOf(int year, int month, int day) { return std::chrono::year(year) / month / day; }

}  // namespace

std::string getTodayString() {
  const engine::LocalTime now = engine::localTime();
  return format("%04d%02d%02d", now.year, now.month, now.day);
}

std::string getTimeOfDayString() {
  const engine::LocalTime now = engine::localTime();
  return format("%.2d%.2d%.2d", now.hour, now.minute, now.second);
}

int getDayOfYear() {
  const engine::LocalTime now = engine::localTime();
  // Subtracting calendar days takes care of leap years: 1 March gives 60 in 2024 and 59 in 2023.
  return static_cast<int>((dayOf(now.year, now.month, now.day) - dayOf(now.year, 1, 1)).count());
}

int getSecondsOfDay() {
  const engine::LocalTime now = engine::localTime();
  return now.hour * 3600 + now.minute * 60 + now.second;
}

int getSecondsToMidnight() { return secondsPerDay - getSecondsOfDay(); }

}  // namespace pelora
