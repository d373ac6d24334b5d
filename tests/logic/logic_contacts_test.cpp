/*
 * Runs the contacts side of the logic through a RunningLogic: the star ranking among friends, the
 * limits per friend and day, and the texts for how long ago something was. The tests set the
 * logic's clock by hand, so the results depend on chosen times.
 */
#include <gmock/gmock.h>

#include "framework/common_util.h"
#include "tests/logic/running_logic.h"

namespace {

using testing::ElementsAre;

constexpr int kDay = 86400;
constexpr int kMidnight = 1'600'000'000;

TEST(LogicContacts, TheRankingHasThePlayerInFrontOfHisEquals) {
  RunningLogic logic;
  logic->player.setId("me");
  EXPECT_THAT(logic->getHySortList(), ElementsAre("me"));
  for (const auto& [id, star] : {std::pair{"a", 30}, {"b", 20}, {"c", 10}}) {
    auto hy = engine::Held<PlayerInfo>::adopt(new PlayerInfo);
    hy->setId(id);
    hy->setStar(star);
    logic->friends.playerMap.emplace(id, hy);
  }
  // The friends are sorted just once, before the player's stars change. The list therefore has to
  // find his place anew on each call.
  logic->friends.sort();
  logic->player.setStar(20);
  // With 20 stars he ties with "b" and must stand before it: 30, 20 (me), 20, 10.
  EXPECT_THAT(logic->getHySortList(), ElementsAre("a", "me", "b", "c"));
  logic->player.setStar(5);
  EXPECT_THAT(logic->getHySortList(), ElementsAre("a", "b", "c", "me"));
}

TEST(LogicContacts, LimitsEndWithTheDailyReset) {
  RunningLogic logic;
  logic->setAutotime(kMidnight - 3600);
  logic->setResettime(kMidnight);
  EXPECT_TRUE(logic->isreqenegy("8"));
  logic->setreqenegy("8");
  logic->settreeup("8");
  EXPECT_FALSE(logic->isreqenegy("8"));
  EXPECT_FALSE(logic->issendtreeup("8"));
  EXPECT_TRUE(logic->isreqenegy("9"));
  // The clock now stands exactly on the old reset time, which already counts as the new day: the
  // marks of "8" are void, and new ones hold until the next midnight.
  logic->setAutotime(kMidnight);
  logic->setResettime(kMidnight + kDay);
  EXPECT_TRUE(logic->isreqenegy("8"));
  EXPECT_TRUE(logic->issendtreeup("8"));
  logic->setreqenegy("8");
  EXPECT_FALSE(logic->isreqenegy("8"));

  EXPECT_FALSE(logic->isxtpostread("post"));
  logic->setxtpostread("post");
  EXPECT_TRUE(logic->isxtpostread("post"));
  EXPECT_EQ(logic->getHyLybTime("8"), 1);
  logic->setHyLybTime("8");
  EXPECT_EQ(logic->getHyLybTime("8"), kMidnight);
  EXPECT_FALSE(logic->isTodayDmShow("8"));
  logic->setDmTime("8", 0);
  EXPECT_TRUE(logic->isTodayDmShow("8"));
  logic.sleep(kDay);
  EXPECT_FALSE(logic->isTodayDmShow("8"));
}

TEST(LogicContacts, TellsHowLongAgo) {
  RunningLogic logic;
  std::string texts;
  for (const char* key : {"hy_just", "hy_hour", "hy_hours", "hy_1d", "hy_ds", "hy_1w"})
    texts += std::string("<key>") + key + "</key><string>" + key + " %d</string>";
  logic.folder.put("config/zh.xml", "<plist><dict>" + texts + "</dict></plist>");
  CommonUtil::getInstance()->reLoadStr();
  logic->setAutotime(kMidnight);
  struct Case {
    int seconds;
    const char* text;
  };
  // The largest unit that fits wins, rounded down: 5400 s is 1 hour, 7 * kDay - 1 is still 6 days.
  // A time in the future counts as just now.
  for (const Case& c : {Case{-3600, "hy_just 0"},
                        {3599, "hy_just 0"},
                        {5400, "hy_hour 1"},
                        {7200, "hy_hours 2"},
                        {kDay - 1, "hy_hours 23"},
                        {kDay, "hy_1d 0"},
                        {2 * kDay, "hy_ds 2"},
                        {7 * kDay - 1, "hy_ds 6"},
                        {7 * kDay, "hy_1w 0"}})
    EXPECT_EQ(logic->get_subtime_desc(kMidnight - c.seconds), c.text);
}

}  // namespace
