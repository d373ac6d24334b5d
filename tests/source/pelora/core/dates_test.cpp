/*
 * Compares the local date and time helpers with known instants, using a test clock and a fixed
 * time zone that are both put back afterwards.
 */
#include "source/pelora/core/dates.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <optional>

#include "engine/base/clock.h"

namespace pelora {
namespace {

class DatesTest : public testing::Test {
 protected:
  void SetUp() override {
    if (const char* zone = std::getenv("TZ")) zone_ = zone;
    // POSIX counts offsets westwards, hence the minus; tzset() makes the change take effect.
    setenv("TZ", "XYZ-8", 1);  // eight hours east of Greenwich
    tzset();
  }
  void TearDown() override {
    engine::useRealClock();
    zone_ ? setenv("TZ", zone_->c_str(), 1) : unsetenv("TZ");
    tzset();
  }

 private:
  std::optional<std::string> zone_;
};

TEST_F(DatesTest, ReadsTheLocalCalendar) {
  const struct {
    int64_t seconds;
    const char *date, *time;
    int dayOfYear, ofDay, toMidnight;
  } cases[] = {
      {1704038399, "20231231", "235959", 364, 86399, 1},
      {1704038400, "20240101", "000000", 0, 0, 86400},
      {1735574400 + 3661, "20241231", "010101", 365, 3661, 82739},
  };
  for (const auto& [seconds, date, time, dayOfYear, ofDay, toMidnight] : cases) {
    // The 999 milliseconds must not round up: 1704038399 stays at 23:59:59, one second before
    // midnight. At midnight itself a whole day of 86400 remains.
    engine::setTestClock(seconds * 1000 + 999);
    EXPECT_EQ(getTodayString(), date);
    EXPECT_EQ(getTimeOfDayString(), time);
    EXPECT_EQ(getDayOfYear(), dayOfYear);
    EXPECT_EQ(getSecondsOfDay(), ofDay);
    EXPECT_EQ(getSecondsToMidnight(), toMidnight);
  }
}

}  // namespace
}  // namespace pelora
