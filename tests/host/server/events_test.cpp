// The juice event, the side line and the activity, through the changes of day and period.

#include "Classes/config/config_event.h"
#include "tests/host/server/server_fixture.h"

namespace {

// Plays Ann and Bob against a test server and checks which event state it keeps, refills or turns
// away. A test submits what a game would, may move the server's clock past the end of a day, week
// or cycle, and reads the state back with the matching data command. Submissions sent after such a
// change can still carry the old period's numbers, so much of the checking is about which of them
// the server ignores. send keeps the whole reply for matchers such as HasResult, while ask gives
// the body to read fields from.
class ServerEvents : public ServerFixture {
 protected:
  JsonText juice() { return ann.ask(Command::juiceData).at("data"); }

  // Ann's package puts her in a channel without Bob, which the channel rank and the channel
  // ranking below depend on.
  Rival ann{server, "Ann", {.package = "a.store"}}, bob{server, "Bob"};
};

TEST_F(ServerEvents, GiveJuiceLivesEveryDay) {
  ConfigEvent table;
  table.loadDate();
  EXPECT_EQ(juice().number("life"), table.getDefaultTimes());
  // This is already the second fetch, so reading alone does not clear newhand. It reads 0 further
  // down, after she has submitted.
  EXPECT_EQ(juice().number("newhand"), 1);
  const JsonText spent{{"life", 0}, {"juice", 40}, {"totaljuice", 90}, {"joinbuy", 1}};
  ann.ask(Command::submitJuiceData, spent);
  EXPECT_EQ(juice().number("life"), 0);

  server.advance(6 * kDay);
  ann.ask(Command::submitJuiceData, spent);  // by a game that was open at midnight
  // The late life of 0 must not empty the new day's refill, while the 40 juice stays because six
  // days on it is still the same week.
  EXPECT_EQ(juice().number("life"), table.getDefaultTimes());
  EXPECT_EQ(juice().number("diamondbuy"), table.getDiamondTimes());
  EXPECT_EQ(juice().number("juice"), 40);
  EXPECT_EQ(juice().number("newhand"), 0);
  // Half a day of the week is left, which fits a start on Monday at noon: six days later it is
  // Sunday noon, and the week turns at midnight.
  EXPECT_EQ(ann.ask(Command::juiceData).number("time"), 12 * kHour);
}

TEST_F(ServerEvents, RewardLastWeeksJuiceAndRankOnce) {
  // A rewardliqu of 0 means that the rank reward is still to be collected. Asking also matters as
  // a fetch: the same claim has no effect before it and counts after it.
  const auto isRankRewardWaiting = [](Rival& player) {
    return player.ask(Command::juiceMedal).number("rewardliqu") == 0;
  };
  Rival idle(server, "Cat");
  // The second pass shows that a reward settled in one week does not block the next one.
  for (int week = 0; week < 2; ++week) {
    // Bob's 900 against Ann's 700 makes her second overall, yet first in her own channel.
    bob.collectJuice(900);
    juice();
    ann.ask(Command::submitJuiceData, {{"totaljuice", 700}, {"rewardlevel", 2}, {"joinbuy", 1}});
    ann.ask(Command::submitJuiceMedal, {{"medal", 3}, {"rewardliqu", 1}});
    server.advance(7 * kDay);
    // She has not fetched the new week's record, so the total is turned away. The checks below
    // find 700 for last week and 0 for this one: the 5000 landed in neither.
    EXPECT_THAT(ann.send(Command::submitJuiceData, {{"totaljuice", 5000}}), HasResult(1));
    ann.ask(Command::submitJuiceMedal, {{"medal", 3}, {"rewardliqu", 1}});  // before she knows of the reward

    EXPECT_TRUE(isRankRewardWaiting(ann));
    EXPECT_FALSE(isRankRewardWaiting(idle));
    for (const auto& [key, value] : {std::pair("lastrank", 2),
                                     {"pcklastrank", 1},
                                     {"lasttotaljuice", 700},
                                     {"lastrewardlevel", 2},
                                     {"totaljuice", 0},
                                     {"joinbuy", 0}})
      EXPECT_EQ(juice().number(key), value) << key;
    ann.ask(Command::submitJuiceMedal, {{"medal", 3}, {"rewardliqu", 1}});
    ann.ask(Command::takeJuiceReward);
    EXPECT_FALSE(isRankRewardWaiting(ann));
    // 5 replaces the submitted level of 2 once the reward is taken.
    EXPECT_EQ(juice().number("lastrewardlevel"), 5);
  }
  // The loop ends in the third week, so this leads to the fifth. Last week is then the fourth, in
  // which nobody collected juice, hence a rank of -1.
  server.advance(14 * kDay);
  EXPECT_EQ(juice().number("lastrank"), -1);
  EXPECT_EQ(juice().number("lasttotaljuice"), 0);
}

TEST_F(ServerEvents, GiveTheJuiceRankingThatIsAskedFor) {
  Rival(server, "Cat").collectJuice(50);
  ann.befriend(bob.id());
  bob.collectJuice(20);
  const struct {
    int num;
    const char* channel;
    int type;
    std::vector<std::string> names;
  } cases[] = {{0, "", 1, {"Bob", "Ann"}}, {99, "", 2, {"Cat", "Bob", "Ann"}}, {0, "a.store", 3, {"Ann"}}};
  for (const auto& expected : cases) {
    const JsonText reply = ann.ask(Command::juiceRank, {{"num", expected.num}, {"pck", expected.channel}});
    EXPECT_EQ(reply.number("type"), expected.type);
    EXPECT_EQ(reply.each("data", "username"), expected.names);
  }
}

TEST_F(ServerEvents, GiveSideLineLivesEveryDayAndKeepItsChestsOpen) {
  const int64_t lives = ann.ask(Command::sideLineData).number("life");
  EXPECT_GT(lives, 0);
  EXPECT_THAT(ann.send(Command::submitSideLineData, {{"life", 0}, {"diamondlife", 0}}), IsRefused())
      << "a record that was never fetched";
  EXPECT_EQ(ann.ask(Command::sideLineData).number("life"), lives);
  ann.ask(Command::submitSideLineData, {{"life", 0}, {"diamondlife", 1}, {"giftget", "0#1"}});
  EXPECT_EQ(ann.ask(Command::sideLineData).number("life"), 0);
  server.advance(kDay);
  // This is still yesterday's record. Its life of 0 is ignored, but its chests are merged by
  // position: stored 0#1 and sent 1 give 1#1, as the second chest is missing from the message and
  // stays open.
  ann.ask(Command::submitSideLineData, {{"life", 0}, {"diamondlife", 1}, {"giftget", "1"}});
  const JsonText state = ann.ask(Command::sideLineData);
  EXPECT_EQ(state.number("life"), lives);
  EXPECT_EQ(state.text("giftget"), "1#1");
}

TEST_F(ServerEvents, RankTheSideLineByMapsAndByTheBestScore) {
  Rival idle(server, "Cat");
  ann.befriend(idle.id());
  ann.passSideLineMap(1, 900);
  // Each entry is map#score. 300 is below the 900 stored for map 1, so the best score stays.
  ann.ask(Command::submitSideLevels, {{"subdata", "1#300"}});
  bob.ask(Command::submitSideLevels, {{"subdata", "1#500,2#100"}});
  EXPECT_THAT(ann.ask(Command::sideLevels).each("data", "score"), ElementsAre("900"));
  EXPECT_EQ(bob.login().number("fxtoplv"), 2);

  // Type 1 ranks all players, type 0 Ann and her friends. Map 0 ranks by the highest map reached
  // instead of by the score on one map.
  const auto ranking = [&](int map, int type) {
    return ann.ask(Command::sideLevelRank, {{"lv", map}, {"type", type}});
  };
  EXPECT_THAT(ranking(1, 1).each("data", "name"), ElementsAre("Ann", "Bob"));
  EXPECT_THAT(ranking(1, 0).each("data", "name"), ElementsAre("Ann"));
  EXPECT_THAT(ranking(0, 1).each("data", "toplv"), ElementsAre("2", "1"));
  // Cat has passed no map, so she is missing from the other rankings but still listed among
  // friends.
  EXPECT_THAT(ranking(0, 0).each("data", "name"), ElementsAre("Ann", "Cat"));
}

TEST_F(ServerEvents, RunOneActivityAfterTheOther) {
  const JsonText config = ann.ask(Command::activityConfig).at("data");
  const int64_t id = config.number("id");
  // id stays that of the first activity, so after its end submit still names the old one.
  const auto submit = [&](int life, const char* ways, const char* rewards) {
    return ann.send(Command::submitActivityData,
                    {{"actionid", id}, {"life", life}, {"lifeget", ways}, {"reward", rewards}});
  };
  const auto data = [&] { return ann.ask(Command::activityData); };
  EXPECT_EQ(data().number("life"), config.number("life"));
  EXPECT_THAT(submit(0, "0,1,0,1", ""), HasResult(0));
  EXPECT_THAT(submit(0, "", "1"), HasResult(1)) << "that cycle still runs";
  EXPECT_EQ(data().text("lifeget"), "0,1,0,1");
  ann.scoreInActivity(500);
  // The lower second score must not replace the 500.
  ann.scoreInActivity(300);
  bob.scoreInActivity(800);

  server.advance(kDay);
  EXPECT_THAT(ann.send(Command::submitActivityScore, {{"actionid", id}, {"id", 1}, {"score", 9000}}),
              HasResult(1));
  const JsonText first = ann.ask(Command::activityRank, {{"id", 1}});
  EXPECT_THAT(first.each("data", "score"), ElementsAre("800", "500"));
  EXPECT_EQ(first.number("rank"), 2);
  // A cycle without scores must still give back the id asked for and an empty array, not an error.
  for (const int cycle : {0, 2, 101, -99}) {
    const JsonText none = ann.ask(Command::activityRank, {{"id", cycle}});
    EXPECT_EQ(none.number("id"), cycle);
    EXPECT_EQ(none.at("data").json(), "[]");
  }
  EXPECT_EQ(data().text("lifeget"), config.text("lifegetnum"));
  submit(1, "", "1");
  // A reward once marked 1 stays marked, whatever a later submission says.
  submit(1, "", "0");
  EXPECT_THAT(data().text("reward"), testing::StartsWith("1,0"));

  server.setTime(config.number("timeend") + 1);
  EXPECT_EQ(ann.ask(Command::activityConfig).number("data/id"), id + 1);
  EXPECT_THAT(submit(9, "", ""), HasResult(1));
  EXPECT_THAT(data().text("reward"), testing::StartsWith("0,0"));
  // The new activity counts its cycles afresh, so cycle 1 no longer shows the old scores.
  EXPECT_EQ(ann.ask(Command::activityRank, {{"id", 1}}).size("data"), 0U);
}

TEST_F(ServerEvents, KeepAPhoneNumberForPrizes) {
  for (const char* wrong : {"", "12a4"})
    EXPECT_THAT(ann.send(Command::bindPhone, {{"tellphone", wrong}}), HasResult(1));
  EXPECT_EQ(ann.ask(Command::phoneState).number("state"), 0);
  ann.ask(Command::bindPhone, {{"tellphone", "5550100"}});
  EXPECT_EQ(ann.ask(Command::phoneState).number("state"), 1);
}

}  // namespace
