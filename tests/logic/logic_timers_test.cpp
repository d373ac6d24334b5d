/*
 * Runs the game second by second and checks which requests its timers send, by the command numbers
 * at the head of the sent texts. sent.take() hands over what has gathered and empties it, so a
 * check covers just the time since the last one. What is sent depends on the server clock, the
 * login, the session key, the switches and dataChanged, which the tests set directly instead of
 * waiting for replies.
 */
#include <gmock/gmock.h>

#include "framework/main_handler.h"
#include "tests/logic/running_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// The game after its start, on the way to the main screen.
struct LogicTimers : testing::Test {
  LogicTimers() {
    logic.start();
    SentRequests::logIn();
    logic->player.setId("7");
    // Drops what the start itself has sent, so that tests see only later requests.
    sent.take();
  }

  SentRequests sent;
  RunningLogic logic;
};

TEST_F(LogicTimers, UntilTheLoginOnlyTheClockIsAskedFor) {
  logic->dataChanged = false;
  logic.pass(20);
  EXPECT_THAT(sent.take(), ElementsAre("1101"));
  // A server clock other than 0 ends the asking for the time and lets the next requests go.
  logic->serverClock = 1;
  logic.pass(40);
  EXPECT_THAT(sent.take(), ElementsAre("1074", "1093", "1111"));
  EXPECT_FALSE(logic->timerNode->isScheduled("get_net_time"));
}

TEST_F(LogicTimers, AfterTheLoginTheGameAsksForTheRestOnce) {
  logic->setIsLogin(true);
  logic->serverClock = 1;
  logic->dataChanged = false;
  logic->buttonControl.switches.assign(30, 1);
  logic.pass(11);
  EXPECT_THAT(sent.take(), ElementsAre("1084", "1081", "1083", "1089", R"(1077 {"num":99,"pck":""})"));
  logic.pass(15);
  EXPECT_THAT(sent.take(), IsEmpty());
}

TEST_F(LogicTimers, TheDaysTasksAreAskedForHoweverLateTheSwitchesCome) {
  logic->setIsLogin(true);
  logic->serverClock = 1;
  logic.pass(25);
  EXPECT_THAT(sent.take(), Contains("1089")) << "medals have no switch";
  logic->buttonControl.switches.assign(30, 1);
  logic.pass(11);
  EXPECT_THAT(sent.take(), testing::IsSupersetOf({"1081", "1083"}));
}

TEST_F(LogicTimers, ChangesAreSubmittedAndSavedByAndBy) {
  logic->setIsLogin(true);
  logic->serverClock = 1;
  logic->dataChanged = false;
  // The submission is due at about 120 s: 119 pass without one, and the change is sent within the
  // next two.
  logic.pass(119);
  EXPECT_THAT(sent.take(), Not(Contains(testing::StartsWith("1018"))));
  logic->dataChanged = true;
  logic.pass(2);
  EXPECT_THAT(sent.take(), Contains(testing::StartsWith("1018")));

  logic->player.setGold(5);
  logic->setNeedSavePlayer(true);
  logic.pass(6);
  EXPECT_FALSE(logic->getNeedSavePlayer());
  // Cleared in memory alone, so the 5 can come back only from the file.
  logic->player.setGold(0);
  logic->loaddata();
  EXPECT_EQ(logic->player.getGold(), 5);
}

TEST_F(LogicTimers, OneSalesChannelSubmitsMoreOften) {
  logic.restart();
  // Has to be set before start(), which schedules the timers. It is static, so it would reach
  // later tests if it were not put back at the end.
  Logic::mIsAli = 2;
  logic.start();
  SentRequests::logIn();
  logic->setIsLogin(true);
  logic.pass(16);
  EXPECT_THAT(sent.take(), Contains(testing::StartsWith("1018")));
  Logic::mIsAli = 0;
}

TEST_F(LogicTimers, TheLoginIsRepeatedUntilThereIsASession) {
  logic->serverClock = 1;
  logic->login();
  logic.pass(2);
  EXPECT_THAT(sent.take(), ElementsAre("1001"));
  logic->setIsLogin(true);  // without a session key that is no login yet
  ProtoBase::sessionkey.clear();
  logic->dataChanged = false;
  logic.pass(60);
  EXPECT_THAT(sent.take(), Contains("1001"));
  SentRequests::logIn();
  logic.pass(60);
  EXPECT_THAT(sent.take(), Not(Contains("1001")));
  logic->stop_trylogin();
  EXPECT_FALSE(logic->getIsLogin());
  logic.pass(61);
  EXPECT_THAT(sent.take(), Not(Contains("1001")));
}

TEST_F(LogicTimers, TheRankingsOfTheEventKeepForTenMinutes) {
  const auto both = ElementsAre(R"(1075 {"num":0,"pck":""})", R"(1075 {"num":99,"pck":""})");
  logic->setAutotime(100000);
  EXPECT_TRUE(logic->nt_getActivityRankAll());
  EXPECT_THAT(sent.take(), both);
  EXPECT_TRUE(logic->nt_getActivityRankAll());  // there was no answer
  sent.take();
  // Stands for an answer. The lists then count as fresh up to and including 600 s, and 100601 is
  // the first time to ask again.
  logic->activityRanks.friends.resize(1);
  logic->setAutotime(100600);
  EXPECT_FALSE(logic->nt_getActivityRankAll());
  logic->setAutotime(100601);
  EXPECT_TRUE(logic->nt_getActivityRankAll());
  EXPECT_THAT(sent.take(), both);
}

}  // namespace
