/*
 * Tests when an advert is due. The global SDK services are replaced by lambdas over the fixture's
 * own members, so a test steers them by changing videosLeft and parameters. The answers combine
 * readiness, the level rules, what the player has paid and the daily count of videos.
 */
#include <gtest/gtest.h>

#include "source/pelora/core/sdk_services.h"
#include "tests/logic/fresh_logic.h"

namespace {

class LogicAdsTest : public testing::Test {
 protected:
  LogicAdsTest() {
    auto& ads = pelora::sdkServices().ads;
    ads.isReady = [](const std::string& position) { return position == "pause" || position == "home_mfzs"; };
    ads.hasType = [](const std::string&) { return true; };
    ads.videosLeft = [this] { return videosLeft; };
    ads.positionParameter = [this](const std::string&, const std::string& name) { return parameters[name]; };
  }
  // The lambdas refer to this fixture and must not outlive it.
  ~LogicAdsTest() override { pelora::sdkServices() = {}; }

  FreshLogic logic;
  int videosLeft = 5;
  std::map<std::string, std::string> parameters;
};

TEST_F(LogicAdsTest, LevelsDecideWhatIsDue) {
  const struct {
    const char *start, *interval, *last;
    std::vector<int> due, notDue;
  } cases[] = {
      {"", "", "", {0, 99}, {}},        {"5", "3", "", {5, 8, 11}, {4, 6, 7}}, {"5", "3", "10", {5, 8}, {11}},
      {"5", "0", "0", {5, 6, 99}, {4}}, {"5", "1", "-1", {}, {5, 6}},          {"5", "", "20", {1, 20}, {21}},
      {"", "3", "-1", {1, 99}, {}},
  };
  // From 5 in steps of 3 gives 5, 8 and 11, and an end of 10 cuts off 11. An end of 0 sets no
  // bound, -1 shuts the advert off. Without a start nothing is restricted, and without an interval
  // just the end counts, so level 1 is due despite the start of 5.
  for (const auto& [start, interval, last, due, notDue] : cases) {
    parameters = {{"startLevel", start}, {"intervalLevel", interval}, {"endLevel", last}};
    for (const int level : due)
      EXPECT_TRUE(logic->isAd("pause", level, 0)) << start << ' ' << interval << ' ' << level;
    for (const int level : notDue)
      EXPECT_FALSE(logic->isAd("pause", level, 0)) << start << ' ' << interval << ' ' << level;
    // Level -1 skips these rules, even an end of -1.
    EXPECT_TRUE(logic->isAd("pause", -1, 0));
  }
  EXPECT_FALSE(logic->isAd("splash", -1, 0));
}

TEST_F(LogicAdsTest, WhoPaidSeesOnlyRewardVideos) {
  logic->player.setGold(600);
  EXPECT_FALSE(logic->isAd("pause", -1, 0));
  EXPECT_FALSE(logic->isAdReady("pause", false));
  EXPECT_TRUE(logic->isAdReady("pause", true));
  EXPECT_TRUE(logic->isAd("home_mfzs", -1, 1));
}

TEST_F(LogicAdsTest, VideosEndWithTheirDailyCount) {
  EXPECT_EQ(logic->getVideoLimitNum("home_mfzs"), -1);
  parameters["VideoLimitNum"] = "3";
  QMUserDefault::getInstance()->setIntegerForKey("home_mfzs", 2);
  EXPECT_TRUE(logic->isVedioAdReady("home_mfzs"));
  QMUserDefault::getInstance()->setIntegerForKey("home_mfzs", 3);
  EXPECT_FALSE(logic->isVedioAdReady("home_mfzs"));
  // A limit of 0 means none: the 3 videos already counted do not matter.
  parameters["VideoLimitNum"] = "0";
  EXPECT_TRUE(logic->isVedioAdReady("home_mfzs"));
  videosLeft = 0;
  EXPECT_FALSE(logic->isVedioAdReady("home_mfzs"));
}

}  // namespace
