#include <gmock/gmock.h>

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
  template <class Reply>
  void deliver(int command, const Reply& reply) {
    Message message;
    message.what = command;
    message.obj = engine::Held<Reply>::adopt(new Reply(reply));
    logic->msgHandler(&message);
  }
  // It began so many days ago, and ends in an hour.
  void configure(int daysAgo) {
    ActionRsp reply;
    reply.config.setID(5);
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
  EXPECT_EQ(logic->getHd_Id(), 100);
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
  EXPECT_THAT(answerAll(), AllOf(SizeIs(5), Each(StartsWith("1108"))));
  EXPECT_THAT(answerAll(), SizeIs(0));
  engine::advanceTestClock(60'000);
  EXPECT_THAT(answerAll(), SizeIs(5));
  logic->clearHdData();
  logic->setHd_Id(2);
  EXPECT_THAT(answerAll(), SizeIs(1)) << "the next player's";
}

}  // namespace
