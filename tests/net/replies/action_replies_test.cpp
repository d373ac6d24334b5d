/*
 * These tests cover the timed activity: its settings, the player's progress in it and its ranking.
 * The settings come from a server reply or from the game's own table and end up in the same
 * ActionConfig, which then answers questions about ranks, periods, state and prices. ActionData
 * and ActionRankData read some of their values from the shared logic object, so those tests fill
 * its settings and player first.
 */
#include "net/replies/action_replies.h"

#include "Classes/config/config_activity.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kDay = 86400;

TEST(ActionRsp, ListsOfListsAreOneText) {
  ActionRsp rsp;
  EXPECT_TRUE(
      readBody(rsp, R"({"result":0,"data":{"id":7,"rewardlevel":"1#3,4,5#10","rewardcontent":"102#4,,103",
      "rewardnum":"9#1","levelcontent":"3,1,2","ranknum":50,"revicerewardtype":6}})"));
  // The reference follows the reply, so the checks below see what each later read did or did not
  // change.
  const ActionConfig& config = rsp.config;
  EXPECT_EQ(config.getID(), 7);
  EXPECT_THAT(config.rewardLevels, ElementsAre(ElementsAre(1, 3), ElementsAre(4), ElementsAre(5, 10)));
  EXPECT_THAT(config.rewardContent, ElementsAre(ElementsAre(102, 4), IsEmpty(), ElementsAre(103)));
  EXPECT_THAT(config.levelContent, ElementsAre(3, 1, 2));
  EXPECT_EQ(config.getRevicewardtype(), 6);
  // A good result without "data" succeeds and keeps the settings. A bad result fails and ignores
  // the "data" it brings.
  EXPECT_TRUE(readBody(rsp, R"({"result":0})"));
  EXPECT_EQ(config.getRankNum(), 50);
  EXPECT_FALSE(readBody(rsp, R"({"result":2,"data":{"id":8}})"));
  EXPECT_EQ(config.getID(), 7);

  // The brackets are ranks 1 to 3, 4, and 5 to 10. Rank 7 is in the third, whose content is 103,
  // but there is just one list of counts, so its counts are empty. Ranks in no bracket give 0 and
  // empty lists.
  const struct {
    int rank, bracket;
    std::vector<int> items, counts;
  } cases[] = {{1, 1, {102, 4}, {9, 1}}, {3, 1, {102, 4}, {9, 1}}, {4, 2, {}, {}},
               {7, 3, {103}, {}},        {11, 0, {}, {}},          {0, 0, {}, {}}};
  for (const auto& c : cases) {
    EXPECT_EQ(config.getRankLv(c.rank), c.bracket) << c.rank;
    EXPECT_EQ(config.getRankRewardId(c.rank), c.items) << c.rank;
    EXPECT_EQ(config.getRankRewardNum(c.rank), c.counts) << c.rank;
  }
}

TEST(ActionConfig, UnmatchedRanksAreInTheLastBracket) {
  ActionConfig config;
  EXPECT_EQ(config.getRankcontentIdxByRank(1), -1);
  // Here the numbers in a list are single ranks, not the ends of a range as in getRankLv. Rank 5
  // is listed in the third, but 6 is not, though it lies between 5 and 9, and falls to the last.
  // With no lists at all the result is -1.
  config.rankContent = {{1}, {}, {2, 5, 9}, {8}};
  for (const auto& [rank, bracket] : {std::pair{1, 1}, {2, 3}, {5, 3}, {6, 4}, {40, 4}, {0, 4}, {-1, 4}})
    EXPECT_EQ(config.getRankcontentIdxByRank(rank), bracket) << rank;
}

TEST(ActionConfig, CountsWholePeriods) {
  constexpr int kMost = std::numeric_limits<int>::max();
  // A begun day counts as a whole: 7 days less a second give 6 + 1 = 7, and exactly 7 days give 8.
  // Cycles of 2 days then fit 3 times. A cycle of 0 or an end before the beginning gives 0. In the
  // last case the difference is 4294967294, too much for an int, and 49710 + 1 days come out.
  const struct {
    int begin, end, cycle, periods;
  } cases[] = {{100, 100 + 7 * kDay - 1, 1, 7}, {100, 100 + 7 * kDay - 1, 2, 3},
               {100, 100 + 7 * kDay - 1, 0, 0}, {0, 7 * kDay, 1, 8},
               {3 * kDay, kDay + 1, 1, 0},      {3 * kDay, kDay, 1, 0},
               {-kMost, kMost, 1, 49711}};
  for (const auto& c : cases) {
    ActionConfig config;
    config.setTimeBegin(c.begin);
    config.setTimeEnd(c.end);
    config.setRewardCycle(c.cycle);
    EXPECT_EQ(config.getHdTime(), c.periods) << c.begin << ' ' << c.end << ' ' << c.cycle;
  }
}

TEST(ActionConfig, LastSecondStillCounts) {
  FreshLogic logic;
  std::vector<std::string> tips;
  // Collects the tips instead of showing them, so the test can tell a silent question from one
  // that informs the player.
  screenHooks().showtip = [&](const std::string& text) { tips.push_back(text); };
  ActionConfig config;
  config.setTimeBegin(static_cast<int>(Logic::tmTotime("20190305")));
  config.setTimeEnd(config.getTimeBegin() + kDay);
  const struct {
    int time, state;
    std::vector<std::string> tips;
  } cases[] = {
      {-1, 0, {"活动3月5日开始，敬请期待"}}, {0, 1, {}}, {kDay, 1, {}}, {kDay + 1, 2, {"hd_game_end"}}};
  // The activity runs from its first second to its end, both included. The state is the same for
  // either argument; true also shows a tip before the start or after the end, and none while it
  // runs.
  for (const auto& [time, state, shown] : cases) {
    logic->localClock = config.getTimeBegin() + time;
    EXPECT_EQ(config.getHdState(false), state) << time;
    EXPECT_THAT(tips, IsEmpty());
    EXPECT_EQ(config.getHdState(true), state) << time;
    EXPECT_EQ(tips, shown);
    tips.clear();
  }
}

TEST(ActionConfig, DrawsTheEndRewardByItsWeight) {
  ActionConfig config;
  EXPECT_EQ(config.getRewardIdxOfRandom(), 0);
  // With no weights, or with weights that add up to 0, there is nothing to draw from, and the
  // first index is returned.
  config.endRewardPop = {0, 0, 0};
  EXPECT_EQ(config.getRewardIdxOfRandom(), 0);
  config.endRewardPop = {0, 0, 5};
  EXPECT_EQ(config.getRewardIdxOfRandom(), 2);
  // The second reward has 3 of 4 parts, so about 750 of 1000 draws. The standard deviation is near
  // 14, which makes 60 a wide margin, and the fixed seed repeats the same draws.
  config.endRewardPop = {1, 3};
  srand(1);
  int second = 0;
  for (int i = 0; i < 1000; ++i) second += config.getRewardIdxOfRandom();
  EXPECT_NEAR(second, 750, 60);
}

TEST(ActionRsp, TakesTheActivityOfTheGame) {
  const DataFolder data;
  std::string file = "dates,\"20190305,20190307\"\n";
  // Each row holds its own number, so a setting read from the wrong row shows up as a wrong value
  // below.
  for (int row = 1; row <= 26; ++row) file += "value," + std::to_string(row) + '\n';
  data.put("activity/config/ActivityConfig.csv", file);
  ActionRsp rsp;
  EXPECT_TRUE(rsp.loadCsvConfig());
  const ActionConfig& config = rsp.config;
  EXPECT_EQ(config.getID(), 1);
  EXPECT_EQ(config.getTimeBegin(), Logic::tmTotime("20190305"));
  // The end day counts in full: the activity ends one second before 8 March begins.
  EXPECT_EQ(config.getTimeEnd(), Logic::tmTotime("20190308") - 1);
  // The rows in their order.
  EXPECT_THAT((std::vector{config.getModel(),        config.rewardLevels[0][0],  config.rewardContent[0][0],
                           config.rewardNum[0][0],   config.getRewardCycle(),    config.getStyle(),
                           config.getLevelModel(),   config.levelContent[0],     config.getLife(),
                           config.getLifeLimit(),    config.lifeGetId[0],        config.lifeGetPrice[0][0],
                           config.lifeGetNum[0],     config.getReviceModel(),    config.getReviceNum(),
                           config.getPropModel(),    config.propNum[0],          config.getEndRewardModel(),
                           config.rankContent[0][0], config.getRankNum(),        config.getRevicedaynum(),
                           config.propDayNum[0],     config.endRewardType[0][0], config.endRewardNum[0][0],
                           config.endRewardPop[0],   config.getRevicewardtype()}),
              ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23,
                          24, 25, 26));
  renew<ConfigActivity>();
}

TEST(ActionData, CountsWaysAndPeriodsFromOne) {
  ActionData data;
  EXPECT_TRUE(readBody(data, R"({"result":0,"life":3,"lifeget":"2,1,0,3"})"));
  EXPECT_EQ(data.liftgetToStr(), "2,1,0,3");
  // Ways are counted from 1, so 5 and 0 lie outside and change nothing. A count does not fall
  // below 0: 1 - 5 leaves 0.
  data.lifeGetChange(2, -5);
  data.lifeGetChange(3, 2);
  data.lifeGetChange(5, 1);
  data.lifeGetChange(0, 1);
  EXPECT_EQ(data.liftgetToStr(), "2,0,2,3");
  // Unlike those counts, the plays have no lower bound: 3 - 4 gives -1.
  data.lifeChange(-4);
  EXPECT_EQ(data.getLife(), -1);

  EXPECT_EQ(data.rewardToStr(), "");
  // Collecting period 3 first fills the list with zeros for periods 1 and 2; period 0 is ignored.
  data.rewardGet(3);
  data.rewardGet(0);
  EXPECT_EQ(data.rewardToStr(), "0,0,1");
  for (const auto& [period, collected] : {std::pair{0, false}, {2, false}, {3, true}, {4, false}})
    EXPECT_EQ(data.rewardIfGet(period), collected) << period;

  // With a bad result neither the plays nor the counts are taken over.
  EXPECT_FALSE(readBody(data, R"({"result":5,"life":9,"lifeget":"1"})"));
  EXPECT_EQ(data.getLife(), -1);
  // A text with three numbers instead of four is not used, and the list ends up empty.
  EXPECT_TRUE(readBody(data, R"({"result":0,"lifeget":"1,2,3"})"));
  EXPECT_EQ(data.liftgetToStr(), "");
}

TEST(ActionData, PricesRiseWithThePlaysThatWereBought) {
  FreshLogic logic;
  ActionConfig& config = logic->action.config;
  config.lifeGetId = {1, 2, 4};
  config.lifeGetPrice = {{10, 20, 30}, {}};
  config.lifeGetNum = {3, 3, 3};
  // The price is found by the plays already bought, the allowed 3 less those still open: with 2
  // open it is the one at index 1, 20, and with 1 open the one at index 2, 30. Where that leads
  // outside the list, as with 0 or 9 open, the last price holds. The smallest int is there because
  // 3 minus it does not fit an int. A way without prices, or one that does not exist, costs 0.
  const struct {
    int way, open, price;
  } cases[] = {
      {0, 3, 30}, {0, 2, 20}, {0, 1, 30}, {0, 0, 30}, {0, 9, 30}, {0, std::numeric_limits<int>::min(), 30},
      {1, 2, 0},  {2, 2, 0},  {3, 2, 0},  {-1, 2, 0}};
  for (const auto& c : cases)
    EXPECT_EQ(ActionData().getPriceById(c.way, c.open), c.price) << c.way << ' ' << c.open;
}

TEST(ActionRankData, KeepsItsTextToTheByte) {
  const std::string text =
      R"({"result":0,"id":2,"score":30,"rank":4,"data":[{"id":"10042","name":"n","head":"h","score":9}]})";
  ActionRankData board;
  EXPECT_TRUE(board.parselocal(text));
  EXPECT_EQ(textOf(board), text);
  // The picture number comes from the last three digits of the id, "042".
  EXPECT_EQ(board.entries[0].getIdHash(), 42);
  // Ranks start at 1, so rank 1 is entry 0, and a rank outside the list gives a null pointer.
  EXPECT_EQ(board.getDataByRank(1), &board.entries[0]);
  EXPECT_EQ(board.getDataByRank(0), nullptr);
  EXPECT_EQ(board.getDataByRank(2), nullptr);

  ActionRankData failed;
  // A reply with a bad result still reads, but its entries are dropped and the board refuses to be
  // written. A good result without "data", in contrast, fails.
  EXPECT_TRUE(readBody(failed, R"({"result":3,"data":[{"id":"a"}]})"));
  EXPECT_THAT(failed.entries, IsEmpty());
  std::string untouched;
  EXPECT_FALSE(failed.encode(untouched));
  EXPECT_FALSE(readBody(failed, R"({"result":0,"id":2})"));
}

TEST(ActionRankData, SortsThePlayerIn) {
  FreshLogic logic;
  logic->player.setId("me");
  logic->player.setHead("head");
  // The score to sort in is the player's best from the logic object. A best of 0 adds no entry;
  // otherwise it replaces the player's entry from the server, even an 8 by a 5. The board is then
  // sorted from high to low and cut to the longest length, where 0 leaves nothing and -1 sets no
  // limit.
  const struct {
    int best, longest;
    const char *entries, *after;
  } cases[] = {
      {0, 50, R"({"id":"a","score":1},{"id":"b","score":7})", "b7 a1 "},
      {5, 50, R"({"id":"a","score":1},{"id":"b","score":7})", "b7 me5 a1 "},
      {5, 50, R"({"id":"me","score":8},{"id":"b","score":7})", "b7 me5 "},
      {5, 2, R"({"id":"a","score":1},{"id":"b","score":7})", "b7 me5 "},
      {5, 0, R"({"id":"a","score":1})", ""},
      {5, -1, R"({"id":"a","score":1})", "me5 a1 "},
  };
  for (const auto& c : cases) {
    logic->setHd_HightScore(c.best);
    logic->action.config.setRankNum(c.longest);
    ActionRankData board;
    ASSERT_TRUE(readBody(board, R"({"result":0,"data":[)" + std::string(c.entries) + "]}"));
    board.reSort();
    std::string after;
    for (const ActionRankItem& entry : board.entries)
      after += entry.getId() + std::to_string(entry.getScore()) + ' ';
    EXPECT_EQ(after, c.after);
    // The player's rank is above 0 exactly when the player is still on the board after the cut.
    EXPECT_EQ(board.getMyRankLevel() > 0, std::string(c.after).find("me") != std::string::npos);
  }
}

TEST(TellGetRsp, FailsWithItsResult) {
  TellGetRsp rsp;
  EXPECT_TRUE(readBody(rsp, R"({"result":0,"state":1})"));
  EXPECT_EQ(rsp.state, 1);
  EXPECT_FALSE(readBody(rsp, R"({"result":1,"state":1})"));
  TellSubmitRsp submitted;
  // A submit reply without a result reads well but holds 1, so it cannot pass for the 0 that other
  // replies use for success.
  EXPECT_TRUE(readBody(submitted, "{}"));
  EXPECT_EQ(submitted.result, 1) << "not said";
}

}  // namespace
