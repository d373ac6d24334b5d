/*
 * Checks the calendar arithmetic of the logic: day and weekday numbers, dates turned into times,
 * and the age of the tree. Times are fixed numbers, given as arguments or put into the logic's
 * clocks.
 */
#include <gtest/gtest.h>
#include <stdlib.h>
#include <time.h>

#include "tests/logic/fresh_logic.h"

namespace {

// Day 17378 after the epoch is a Monday, and its midnight in UTC+8 falls 8 hours (28800 s) before
// the one in UTC.
constexpr int64_t kMonday = 17378 * 86400LL - 28800;  // 00:00 in UTC+8

TEST(LogicDays, DaysAndWeeksBeginInUtc8) {
  FreshLogic logic;
  struct Case {
    int64_t seconds;
    int day, weekday;
  };
  for (const Case& c : {Case{kMonday, 17378, 1},
                        {kMonday - 1 + 86400, 17378, 1},
                        {kMonday + 86400, 17379, 2},
                        {kMonday + 6 * 86400, 17384, 7},
                        {kMonday + 7 * 86400, 17385, 1}}) {
    EXPECT_EQ(logic->getHistoryDay(c.seconds), c.day);
    EXPECT_EQ(logic->getWeekDay(c.seconds), c.weekday);
    logic->setAutotime(c.seconds);
    // An argument of 0 stands for the logic's own clock, hence setAutotime just before.
    EXPECT_EQ(logic->getHistoryDay(0), c.day);
    EXPECT_EQ(logic->getWeekDay(0), c.weekday);
  }
}

TEST(LogicDays, DateIsItsLocalMidnight) {
  for (const char* zone : {"UTC", "Asia/Shanghai", "America/New_York"}) {
    setenv("TZ", zone, 1);
    tzset();
    const engine::LocalTime midnight = engine::localTime(Logic::tmTotime("20190305"));
    EXPECT_EQ(midnight, (engine::LocalTime{2019, 3, 5, 0, 0, 0, 2})) << zone;
    // Month 13 runs over into January 2020 instead of failing.
    EXPECT_EQ(engine::localTime(Logic::tmTotime("20191301")).year, 2020) << zone;
  }
  // TZ belongs to the whole process, so later tests would inherit the last zone.
  unsetenv("TZ");
  tzset();
}

TEST(LogicDays, TreeAgeCountsFromOne) {
  FreshLogic logic;
  logic->player.setCreateDay("2019-03-05 10:00:00");
  const auto created = static_cast<int>(Logic::tmTotime("20190305"));
  // Whole days since creation, but at least 1, so the first two days share an age.
  for (const auto& [seconds, age] :
       {std::pair{-5, 1}, {86399, 1}, {86400, 1}, {2 * 86400, 2}, {3 * 86400 - 1, 2}}) {
    logic->localClock = created + seconds;
    EXPECT_EQ(logic->getTreeAgeNow(), age) << seconds;
  }
  logic->serverClock = created + 9 * 86400;  // known: it counts
  EXPECT_EQ(logic->getTreeAgeNow(), 9);
}

}  // namespace
