/*
 * Checks the state of an event and its rankings: how it is read from the saved text and from
 * replies, how it changes during play, and how the player is worked into a ranking. ActionInfo is
 * both the saved state and what ActivityGetRsp fills. ActivityRankRsp puts its entries in an
 * ActivityRankList, whose sort methods then use the player's id, name, total juice and medal from
 * the shared logic. Tests that need this shared state hold a FreshLogic and set the values before
 * they read or sort.
 */
#include "net/replies/activity_replies.h"

#include "Classes/config/config_event.h"
#include "engine/base/log.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ActionInfo, LocalTextHasEightNumbers) {
  const std::string text = "10#3600#2#3#1#4#5#1";
  ActionInfo info;
  EXPECT_TRUE(info.parse(text));
  EXPECT_EQ(info.getJuice(), 10);
  EXPECT_EQ(info.getTime(), 3600);
  EXPECT_EQ(info.getLife(), 2);
  EXPECT_EQ(info.getLeftDiamondTime(), 3);
  EXPECT_EQ(info.getLeftFruitTime(), 1);
  EXPECT_EQ(info.getLeftShareTime(), 4);
  EXPECT_EQ(info.getVideoTime(), 5);
  EXPECT_EQ(info.getJoinBuy(), 1);
  // Too few numbers, empty ones at the end, too many and no text at all are refused. The values of
  // the earlier good text stay, so a failed parse changes nothing.
  for (const char* wrong : {"10#3600#2", "1#2#3#4#5#6#7##", "1#2#3#4#5#6#7#8#9", ""}) {
    EXPECT_FALSE(info.parse(wrong)) << wrong;
    EXPECT_EQ(textOf(info), text);
  }
}

TEST(ActionInfo, EveryChangeWaitsForTheServer) {
  // Each change gets an object of its own, so the flag checked here can come from no other change.
  const auto changed = [](auto change) {
    ActionInfo info;
    info.setJuice(20);
    info.setTotalJuice(50);
    info.setLife(3);
    change(info);
    EXPECT_TRUE(info.getDataChange());
    return info;
  };
  EXPECT_EQ(changed([](ActionInfo& info) { info.addJuice(5); }).getJuice(), 25);
  EXPECT_EQ(changed([](ActionInfo& info) { info.addJuice(5); }).getTotalJuice(), 55);
  // Juice may go below zero, 20 - 30 = -10, and spending leaves the total alone. Lives stop at
  // zero instead: 3 - 5 gives 0.
  EXPECT_EQ(changed([](ActionInfo& info) { info.costJuice(30); }).getJuice(), -10);
  EXPECT_EQ(changed([](ActionInfo& info) { info.costJuice(30); }).getTotalJuice(), 50);
  EXPECT_EQ(changed([](ActionInfo& info) { info.lifechange(-5); }).getLife(), 0);
  EXPECT_EQ(changed([](ActionInfo& info) { info.changeRewardLevel(2); }).getRewardLevel(), 2);
  ActionInfo info;
  info.setTime(9);
  // The clock runs without marking the data as changed, unlike the changes above.
  info.reduceTime(2);
  EXPECT_EQ(info.getTime(), 7);
  EXPECT_FALSE(info.getDataChange());
}

TEST(ActionInfo, StartsByTheSettingsAndReportsBoughtLives) {
  FreshLogic logic;
  ConfigEvent& settings = renew<ConfigEvent>();
  settings.setDefaultTimes(5);
  settings.setDiamondTimes(3);
  settings.setFruitTimes(2);
  settings.setShareTimes(1);
  std::vector<std::string> reports;
  engine::setLogSink([&](const engine::LogLine& line) {
    if (line.text.starts_with("extrachance,")) reports.push_back(line.text.substr(12));
  });

  ActionInfo info;
  info.parse("1#2#3#4#5#6#7#1");
  info.setTotalJuice(8);
  info.diamondBuyPrices = {1};
  info.initData();
  // Juice, time and video go to 0, and the lives and the three kinds of chances come from the
  // settings. The last number, the purchase, is kept, as is the total juice, while the prices are
  // dropped.
  EXPECT_EQ(textOf(info), "0#0#5#3#2#1#0#1");
  EXPECT_EQ(info.getTotalJuice(), 8);
  EXPECT_THAT(info.diamondBuyPrices, IsEmpty());

  // Kinds 1 to 4 take from diamond, fruit, share and video. Only the diamond report carries a
  // number, which counts up with each use. Diamond goes 3 - 2 = 1, and video goes 0 - 1 = -1, so a
  // count is not stopped at zero. The lives stay at 5.
  for (const int kind : {1, 1, 2, 3, 4}) info.timeuse(kind);
  EXPECT_THAT(reports, ElementsAre("diamond1", "diamond2", "fruit", "share", "video"));
  EXPECT_EQ(textOf(info), "0#0#5#1#1#0#-1#1");
  info.setDataChange(false);
  // A kind without a chance of its own still marks the data as changed but reports nothing.
  info.timeuse(7);
  EXPECT_TRUE(info.getDataChange());
  EXPECT_EQ(reports.size(), 5u);
  // The sink holds a reference to the local reports, so it must be replaced before the test ends.
  // The settings are renewed so that later tests don't get these numbers.
  engine::setLogSink({});
  renew<ConfigEvent>();
}

TEST(ActivityGetRsp, ReadsTheStateOfTheEvent) {
  FreshLogic logic;
  ActivityGetRsp rsp;
  // There are two times here: the one beside data, 99, is taken and the 5 inside data is not. The
  // prices for diamonds come as one text and become a list.
  EXPECT_TRUE(readBody(rsp, R"({"time":99,"data":{"juice":1,"life":2,"diamondbuy":3,"guozibuy":4,"sharebuy":5,
      "videobuy":6,"totaljuice":7,"rewardlevel":8,"lasttotaljuice":9,"lastrewardlevel":10,"guozibuynum":11,
      "diamondbuynum":"10,20,40","joinbuy":1,"pcklastrank":12,"newhand":0,"time":5}})"));
  const ActionInfo& info = rsp.info;
  EXPECT_EQ(textOf(rsp.info), "1#99#2#3#4#5#6#1");
  EXPECT_TRUE(info.getFlag());
  EXPECT_EQ(info.getTotalJuice(), 7);
  EXPECT_EQ(info.getRewardLevel(), 8);
  EXPECT_EQ(info.getLastTotalJuice(), 9);
  EXPECT_EQ(info.getLastRewardLevel(), 10);
  EXPECT_EQ(info.fruitBuyPrice, 11);
  EXPECT_THAT(info.diamondBuyPrices, ElementsAre(10, 20, 40));
  EXPECT_EQ(info.getLastRank(), -1);
  EXPECT_EQ(info.getPckLastRank(), 12);
  EXPECT_EQ(info.getNewHand(), 0);
  // The flag tells whether a state was read: it stays false without data, with data that is no
  // object, and with a body that is no object.
  for (const char* cut : {R"({"time":99})", R"({"time":99,"data":[]})", "7"}) {
    ActivityGetRsp refused;
    EXPECT_FALSE(readBody(refused, cut)) << cut;
    EXPECT_FALSE(refused.info.getFlag());
  }
}

// The purchase counts if either the local state or the server has it, so a server that answers 0
// can't take back a local 1.
TEST(ActivityGetRsp, WhoPaidOnThisDeviceHasPaid) {
  FreshLogic logic;
  for (const auto& [local, server, after] : {std::array{1, 0, 1}, {0, 1, 1}, {0, 0, 0}}) {
    logic->actionInfo.setJoinBuy(local);
    ActivityGetRsp rsp;
    EXPECT_TRUE(readBody(rsp, R"({"data":{"joinbuy":)" + std::to_string(server) + "}}"));
    EXPECT_EQ(rsp.info.getJoinBuy(), after);
  }
}

// Sets up a player "me" with 50 juice and medal 4, the values that the sort methods are expected
// to write into the player's entries.
class ActivityRankListTest : public testing::Test {
 protected:
  ActivityRankListTest() {
    logic->player.setId("me");
    logic->player.setName("my name");
    logic->actionInfo.setTotalJuice(50);
    logic->activityMedal.info.setMedal(4);
  }

  static std::vector<ActivityRankInfo> ranking(std::initializer_list<std::pair<const char*, int>> entries) {
    std::vector<ActivityRankInfo> all;
    for (const auto& [id, juice] : entries) {
      all.emplace_back().setUserid(id);
      all.back().setNum(juice);
    }
    return all;
  }
  // Writes each entry as id, juice and medal, so that one comparison covers order and content.
  static std::string text(const std::vector<ActivityRankInfo>& ranking) {
    std::string all;
    for (const ActivityRankInfo& entry : ranking)
      all += entry.getUserid() + ' ' + std::to_string(entry.getNum()) + ' ' +
             std::to_string(entry.getMedal()) + ';';
    return all;
  }

  FreshLogic logic;
  ActivityRankList lists;
};

TEST_F(ActivityRankListTest, FriendsNeverGetThePlayer) {
  lists.friends = ranking({{"a", 10}, {"b", 90}});
  lists.hysort();
  EXPECT_EQ(text(lists.friends), "b 90 0;a 10 0;");
  // Both entries of the player get the current 50 and medal 4 before the order is made: the sent
  // 99 would otherwise put one of them first. Neither entry is removed as a duplicate.
  lists.friends = ranking({{"me", 1}, {"b", 90}, {"a", 60}, {"me", 99}});
  lists.hysort();
  EXPECT_EQ(text(lists.friends), "b 90 0;a 60 0;me 50 4;me 50 4;");
}

// With more juice than the last entry, the player takes its place and the list is ordered again:
// 90, 20, 10 becomes 90, 50, 20. If the player is already listed, that entry is updated and nobody
// is dropped. With 50 against a last entry of 60 nothing changes, and an empty list stays empty.
TEST_F(ActivityRankListTest, PlayerTakesTheLastPlaceOfTheOthers) {
  lists.country = ranking({{"a", 10}, {"b", 90}, {"c", 20}});
  lists.qgsort();
  EXPECT_EQ(text(lists.country), "b 90 0;me 50 4;c 20 0;");
  EXPECT_EQ(lists.country[1].getUsername(), "my name");
  lists.country = ranking({{"me", 10}, {"b", 90}, {"c", 20}});
  lists.qgsort();
  EXPECT_EQ(text(lists.country), "b 90 0;me 50 4;c 20 0;");
  lists.channel = ranking({{"a", 60}, {"b", 90}});
  lists.spsort();
  EXPECT_EQ(text(lists.channel), "b 90 0;a 60 0;");
  lists.channel.clear();
  lists.spsort();
  EXPECT_THAT(lists.channel, IsEmpty());
}

TEST(ActivityRankRsp, FillsTheRankingOfItsType) {
  const std::string data = R"(,"data":[{"userid":"10042","num":5,"medal":"x"},{"rank":2},{}]})";
  // Types 0 and 4 lie just outside the known ones: the reply is accepted but fills no list.
  // Entries with missing fields or a medal of the wrong kind still count, hence three.
  for (int type = 0; type <= 4; ++type) {
    ActivityRankRsp rsp;
    EXPECT_TRUE(readBody(rsp, R"({"type":)" + std::to_string(type) + data));
    EXPECT_EQ(rsp.list.friends.size(), type == 1 ? 3u : 0u);
    EXPECT_EQ(rsp.list.country.size(), type == 2 ? 3u : 0u);
    EXPECT_EQ(rsp.list.channel.size(), type == 3 ? 3u : 0u);
    if (type != 3) continue;
    EXPECT_EQ(rsp.list.channel[0].getIdHash(), 42);
    EXPECT_EQ(rsp.list.channel[1].getIdHash(), 0);
    EXPECT_EQ(rsp.list.channel[1].getRank(), 2);
  }
  ActivityRankRsp rsp;
  // The type is required, while a reply with a type and no data is accepted.
  EXPECT_FALSE(readBody(rsp, "{\"x\":1" + data));
  EXPECT_TRUE(readBody(rsp, R"({"type":1})"));
}

}  // namespace
