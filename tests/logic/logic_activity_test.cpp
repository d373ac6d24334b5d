/*
 * Tests how the logic follows an activity split into daily periods: which period runs, which
 * rankings of past periods are asked for, and when a reward is owed. Replies go through msgHandler
 * as if from the server, and SentRequests gives what the logic sent in return. A reward needs
 * three things to agree: the activity's configuration, the player's own record and the ranking of
 * a finished period.
 */
#include <gmock/gmock.h>

#include "engine/stage/node.h"
#include "framework/main_handler.h"
#include "framework/names/commands.h"
#include "tests/logic/fresh_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::Each;
using testing::SizeIs;
using testing::StartsWith;

constexpr int kDay = 86400;

struct LogicActivity : testing::Test {
  LogicActivity() { logic->timerNode = engine::Node::create(); }
  template <class Reply>
  void deliver(int command, const Reply& reply) {
    Message message;
    message.what = command;
    message.obj = engine::Held<Reply>::adopt(new Reply(reply));
    logic->msgHandler(&message);
  }
  // It began so many days ago, and ends in an hour.
  void configure(int daysAgo, int id = 5) {
    ActionRsp reply;
    reply.config.setID(id);
    reply.config.setTimeBegin(FreshLogic::kNow - daysAgo * kDay);
    reply.config.setTimeEnd(FreshLogic::kNow + 3600);
    reply.config.setRewardCycle(1);
    deliver(Command::activityConfig, reply);
  }

  FreshLogic logic;
  SentRequests sent;
};

TEST_F(LogicActivity, OneWithThousandsOfPeriodsIsNone) {
  logic->localClock = FreshLogic::kNow;
  configure(99);
  // Periods count from 1, so 99 days after the begin it is period 100.
  EXPECT_EQ(logic->getHd_Id(), 100);
  // 1600000000 / 86400 gives 18518 days, which puts the begin at second 44800; the reply is passed
  // over and the period stays 100.
  configure(FreshLogic::kNow / kDay);  // its first day is missing
  EXPECT_EQ(logic->getHd_Id(), 100);
}

TEST_F(LogicActivity, AMissingRankingIsAskedForOnceAMinute) {
  logic->localClock = FreshLogic::kNow;
  configure(5);
  sent.take();
  const auto answerAll = [this] {
    for (int i = 0; i < 3; ++i) deliver(Command::activityData, ActionData());
    ActionRankData ofAnotherPeriod;
    ofAnotherPeriod.id = 999;
    for (int i = 0; i < 3; ++i) deliver(Command::activityRank, ofAnotherPeriod);
    return sent.take();
  };
  // On day 6 five earlier rankings are missing, and each is asked for once, however many replies
  // arrive meanwhile.
  EXPECT_THAT(answerAll(), AllOf(SizeIs(5), Each(StartsWith("1108"))));
  EXPECT_THAT(answerAll(), SizeIs(0));
  engine::advanceTestClock(60'000);
  EXPECT_THAT(answerAll(), SizeIs(5));
  logic->clearHdData();
  logic->setHd_Id(2);
  EXPECT_THAT(answerAll(), SizeIs(1)) << "the next player's";
}

TEST_F(LogicActivity, OwesNothingBeforeThePlayersRecordHasComeNorOnceAnotherOneRuns) {
  logic->localClock = FreshLogic::kNow;
  logic->player.setId("7");
  const auto leadOnFirstDay = [this] {
    ActionRankData ranking;
    ranking.id = 1;
    ranking.entries.emplace_back().setId("7");
    deliver(Command::activityRank, ranking);
  };
  const auto submit = [this] {
    sent.take();
    logic->nt_HdDataSubmit();
    return sent.take();
  };
  // This is the second day, so the ranking of period 1 is final and the player leads it.
  configure(1);
  leadOnFirstDay();
  EXPECT_THAT(logic->xtRewards, SizeIs(0));
  EXPECT_THAT(submit(), SizeIs(0)) << "the record here is a blank one";
  deliver(Command::activityData, ActionData());
  EXPECT_THAT(logic->xtRewards, SizeIs(1));
  EXPECT_THAT(submit(), SizeIs(1));

  // Another id ends what the old activity owed; the new one owes nothing until its own record and
  // ranking have come.
  configure(1, 6);
  EXPECT_THAT(logic->xtRewards, SizeIs(0));
  EXPECT_THAT(submit(), SizeIs(0));
  deliver(Command::activityData, ActionData());
  EXPECT_THAT(logic->xtRewards, SizeIs(0)) << "its own first day has no ranking yet";
  leadOnFirstDay();
  EXPECT_THAT(logic->xtRewards, SizeIs(1));
}

}  // namespace
