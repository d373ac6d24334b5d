#include "source/pelora/ad/ad_data.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/clock.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"

namespace {

using namespace pelora::ad;

class AdData : public testing::Test {
 protected:
  AdData() {
    engine::setTestClock(1'700'000'000'000);
    pelora::Preferences::getInstance()->setValue("ADPrevDay", "");
    pelora::Preferences::getInstance()->setValue("TotalSeconds", 0);
  }
  ~AdData() override { engine::useRealClock(); }

  static std::unique_ptr<ADData> start(const std::string& limits) {
    auto data = std::make_unique<ADData>();
    CfgLimit limit;
    limit.parse(limits);
    data->setLimit(limit);
    data->init();
    return data;
  }
};

TEST_F(AdData, AShowHoldsBackTheNextForItsInterval) {
  const struct {
    const char *limits, *shown, *next;
    int seconds;
  } cases[] = {
      {R"({"plaque": [30], "adInterval": 60})", "plaque", "plaque", 30},
      {R"({"plaque": [30], "adInterval": 60})", "plaque", "video", 60},
      {R"({"plaque": [30], "adInterval": 60})", "video", "plaque", 0},
      {R"({"adInterval": 60})", "video", "splash", 0},
      {R"({"adInterval": 60})", "splash", "video", 0},
      {R"({"splash": [5]})", "splash", "splash", 5},
      {R"({"banner": [30], "adInterval": 60})", "video", "banner", 0},
  };
  for (const auto& c : cases) {
    const auto data = start(c.limits);
    data->showAD("net", c.shown);
    int seconds = 0;
    for (; data->isLimited(c.next) && seconds < 100; ++seconds) engine::advanceTestClock(1000);
    EXPECT_EQ(seconds, c.seconds) << c.limits << c.shown << c.next;
  }
}

TEST_F(AdData, TheDaysCountsEndOnlyWithTheNextDaysStart) {
  const std::string limits = R"({"video": [0, 2]})";
  start(limits)->showAD("net.a", "video");
  const auto data = start(limits);
  EXPECT_EQ(data->getLimitNum("video"), 1);
  EXPECT_EQ(data->getLimitNum("plaque"), -1);
  EXPECT_TRUE(data->isReportLimited("net.a", "video", 1));
  data->showAD("", "video");
  EXPECT_FALSE(data->isLimited("video"));
  data->showAD("net.a", "video");
  engine::advanceTestClock(86'400'000);
  EXPECT_TRUE(data->isLimited("video"));
  EXPECT_EQ(start(limits)->getLimitNum("video"), 2);
}

TEST_F(AdData, DamagedCountsAreReadUpToTheFault) {
  const auto data = start(R"({"video": [0, 5], "msg": [0, 5]})");
  data->parse(
      R"({"addata": [{"name": "n", "video": 3}], "adShowNums": {"video": "3", "plaque": "x", "msg": 2}})");
  EXPECT_TRUE(data->isReportLimited("n", "video", 3));
  EXPECT_EQ(data->getLimitNum("msg"), 5);
  data->parse("{");
  EXPECT_FALSE(data->isReportLimited("n", "video", 0));
  EXPECT_EQ(data->getLimitNum("video"), 2);
}

TEST_F(AdData, TheDelayCountsAcrossRunsAndTheReloadOnlyInTheForeground) {
  const std::string limits = R"({"plaque": [0, 0, 120]})";
  start(limits)->updateTime(30, true);
  const auto data = start(limits);
  data->updateTime(89, true);
  EXPECT_TRUE(data->isLimited("plaque"));
  data->updateTime(1, false);
  EXPECT_FALSE(data->isLimited("plaque"));
  EXPECT_FALSE(data->canReloadFailedAD());
  data->updateTime(1, true);
  EXPECT_TRUE(data->canReloadFailedAD());
  EXPECT_FALSE(data->canReloadFailedAD());

  data->updateTime(360'000, true);
  EXPECT_EQ(pelora::Preferences::getInstance()->getValue("TotalSeconds", 0), 121);
}

// As after an hour in the background, where the timer goes on and the main thread does not.
TEST_F(AdData, TicksThatNobodySavesMeanwhileEndInOneSave) {
  std::vector<pelora::Task> waiting;
  pelora::setMainThreadDispatcher([&](pelora::Task task) { waiting.push_back(std::move(task)); });
  const auto data = start("{}");
  const auto stored = [] { return pelora::Preferences::getInstance()->getValue("TotalSeconds", 0); };
  for (const int seconds : {100, 200}) {
    std::thread([&] {
      for (int tick = 0; tick < 100; ++tick) data->updateTime(1, false);
    }).join();
    ASSERT_EQ(waiting.size(), 1U);
    std::exchange(waiting, {}).front()();
    EXPECT_EQ(stored(), seconds);
  }
  pelora::setMainThreadDispatcher({});
}

}  // namespace
