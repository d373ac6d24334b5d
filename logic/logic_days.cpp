/*
 * Turns seconds and dates into day numbers, weekdays and the tree's age. Day numbers default to
 * getAutotime(), while the age goes by currentTime().
 */
#include "engine/base/clock.h"
#include "framework/game_zone.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

using game_zone::kDay;
constexpr int64_t kSomeMonday = 17378;

}  // namespace

int Logic::getHistoryDay(int64_t seconds) const {
  if (seconds == 0) seconds = getAutotime();
  return static_cast<int>(game_zone::dayOf(seconds));
}

// Monday is 1 and Sunday 7, for days from kSomeMonday on: day 17380 gives 2 % 7 + 1 = 3.
int Logic::getWeekDay(int64_t seconds) const { return (getHistoryDay(seconds) - kSomeMonday) % 7 + 1; }

time_t Logic::tmTotime(const std::string& date) {
  // 20240315 splits into 2024, 3 and 15; tm counts years from 1900 and months from 0.
  const int digits = leadingInt(date);
  tm local{};
  local.tm_year = digits / 10000 - 1900;
  local.tm_mon = digits % 10000 / 100 - 1;
  local.tm_mday = digits % 100;
  return mktime(&local);
}

int Logic::getTreeAgeNow() const {
  const int64_t age = currentTime() - static_cast<int64_t>(tmTotime(player.getCreateDayDate()));
  return age < kDay ? 1 : static_cast<int>(age / kDay);
}

int Logic::currentTime() const {
  // Read once, so that the value tested is the value returned. 0 means that the server's time is
  // unknown.
  const int server = serverClock;
  return server != 0 ? server : localClock.load();
}
