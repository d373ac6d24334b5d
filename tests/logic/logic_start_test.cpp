/*
 * Follows Logic::init() through first starts, restarts, time away and the return of the title
 * scene. RunningLogic supplies small tables and a test clock: sleep() moves the clock without
 * running the game, pass() runs frames, and restart() begins the game anew from its files. What
 * should survive a restart therefore has to be saved first, and the next init() works out what the
 * time in between has brought.
 */
#include <gmock/gmock.h>

#include "source/pelora/core/dates.h"
#include "tests/logic/running_logic.h"
#include "tests/logic/sent_requests.h"
#include "tests/net/inbox.h"

namespace {

using testing::ElementsAre;

TEST(LogicStart, ANewPlayerHasAllLivesAndAGiftAtOnce) {
  RunningLogic logic;
  EXPECT_TRUE(logic->init());
  EXPECT_EQ(logic->player.getEnegy(), 10);
  EXPECT_EQ(logic->getLvLimit(), 2);  // the tree has no more levels
  EXPECT_TRUE(logic->getTouch());
  EXPECT_EQ(logic->localClock, FreshLogic::kNow);
  EXPECT_EQ(logic->serverClock, 0);
  // Values that differ from the expected zeros, so the zeros below must come from the call.
  int seconds = -1, count = -1, limit = 0;
  EXPECT_TRUE(logic->getXgSt(seconds, count, limit));
  EXPECT_EQ(seconds, 0);
  EXPECT_EQ(count, 0);
}

TEST(LogicStart, TheTickerRuns) {
  RunningLogic logic;
  logic->init();
  logic->serverClock = 100;
  EXPECT_TRUE(runUntil([&] { return logic->localClock > FreshLogic::kNow && logic->serverClock > 100; }));
}

TEST(LogicStart, LivesWithoutALimitGetOne) {
  RunningLogic logic;
  ConfigParam::getInstance()->setEnegyMax(0);
  ConfigParam::getInstance()->setEnegyTime(600);
  logic->init();
  // A maximum of 0 in the table gives 25 lives here, and the 600 s asked for give way to 300.
  EXPECT_EQ(logic->player.getEnegy(), 25);
  EXPECT_EQ(logic->getEnegyDtMax(), 300u);
}

// A player with 2 lives, 200 s towards the next one and no fruit on the tree goes away.
TEST(LogicStart, TheTimeAwayCounts) {
  struct Case {
    int away, lives, rest, fruit, zdEnegy;
    int restartedAt = -1;  // uptime of the device, when it was started anew
  };
  // At 300 s a life and one fruit a second, 200 + 1500 = 1700 s make five lives and leave 200 s,
  // so 2 lives become 7. Fruit stops at the 500 the tree can hold, and lives stop at 10. After 99
  // s one second is still missing; 100 s just complete a life.
  for (const Case& c : {Case{0, 2, 200, 0, 0},
                        {99, 2, 299, 99, 0},
                        {100, 3, 0, 100, 0},
                        {1500, 7, 200, 500, 1},
                        {864000, 10, 200, 500, 3},
                        // Then nothing counts before the first tick, and with it the whole uptime.
                        {5000, 2, 200, 0, 0, 60}}) {
    SCOPED_TRACE(c.away);
    RunningLogic logic;
    logic.start();
    logic->player.setEnegy(2);
    logic->setEnegyDt(200);
    // The lives belong to the player's record and the clocks to the time file; the next start
    // needs both.
    logic->saveplayer();
    logic->savetime();

    logic.sleep(c.away);
    if (c.restartedAt >= 0) logic.restartDevice(c.restartedAt);
    logic.restart();
    logic->init();
    EXPECT_EQ(logic->player.getEnegy(), c.lives);
    EXPECT_EQ(logic->getEnegyDt(), static_cast<unsigned>(c.rest));
    EXPECT_EQ(logic->player.gettreeFruit(), c.fruit);
    EXPECT_EQ(logic->player.getZdEnegy(), c.zdEnegy);
    if (c.restartedAt < 0) continue;
    logic->update(0);
    EXPECT_EQ(logic->getPlayDt(), static_cast<uint64_t>(c.restartedAt));
  }
}

TEST(LogicStart, TheTimeAwayCountsOnceWhenTheGameEndsAtOnce) {
  RunningLogic logic;
  logic.start();
  logic->player.setEnegy(2);
  logic->setUnlimittime(FreshLogic::kNow + 9000);
  logic->saveplayer();
  logic->savetime();
  logic.sleep(600);
  // The 600 s bring two lives, 2 + 2 = 4. A start that still reckoned from the old clock would add
  // the same two again to the player saved below.
  for (int start = 0; start < 3; ++start) {
    logic.restart();
    logic->init();
    EXPECT_EQ(logic->player.getEnegy(), 4);
    EXPECT_TRUE(logic->isUnlimitEnegy());
    logic->addcoin(101, 1);  // saves the player
  }
}

TEST(LogicStart, NobodyWaitsLongForThePigeonAfterAStart) {
  RunningLogic logic;
  logic->init();
  logic->setXgday(pelora::getDayOfYear());
  // Two hours ahead on the same day; after the restart the wait is cut to the usual pause of 300
  // s.
  logic->setXgsec(pelora::getSecondsOfDay() + 7200);
  logic->savetime();
  logic.restart();
  logic->init();
  int seconds = 0, count = 0, limit = 0;
  EXPECT_FALSE(logic->getXgSt(seconds, count, limit));
  EXPECT_EQ(seconds, 300);
}

TEST(LogicStart, CountersOfADayEndWithIt) {
  RunningLogic logic;
  logic->init();
  const auto count = [] {
    QMUserDefault& settings = *QMUserDefault::getInstance();
    settings.setIntegerForKey("VEDIOCOUNTS", 4);
    settings.setIntegerForKey("home_mfzs", 5);
    settings.save();
  };
  count();
  logic.restart();
  logic->init();
  EXPECT_EQ(logic->videoCount, 4);

  logic.sleep(86400);
  for (int start = 0; start < 2; ++start) {  // also the second start of the new day
    logic.restart();
    logic->init();
    EXPECT_EQ(logic->videoCount, 0);
    EXPECT_EQ(QMUserDefault::getInstance()->getIntegerForKey("home_mfzs"), 0);
  }
  count();
  logic.sleep(86400);
  logic->init();  // the title scene is back, in the same run
  EXPECT_EQ(logic->videoCount, 0);
}

TEST(LogicStart, TheTitleSceneBeginsAnotherSessionAndNoSecondLife) {
  RunningLogic logic;
  SentRequests sent;
  logic.start();
  SentRequests::logIn();
  // A second init() that loaded the files again would lose this number.
  logic->player.setFruit(77);  // not saved
  logic->setHdAddLife(3);
  logic->setHd_GetData(true);
  logic.pass(31);
  const uint64_t played = logic->getPlayDt();
  // Kept only to compare the address with the one after the second init().
  const engine::Node* timers = logic->timerNode.get();
  EXPECT_FALSE(logic->timerNode->isScheduled("activityget"));

  EXPECT_TRUE(logic->init());
  EXPECT_EQ(logic->player.getFruit(), 77);
  EXPECT_EQ(logic->getHdAddLife(), 0);
  EXPECT_FALSE(logic->getHd_GetData());
  EXPECT_EQ(logic->timerNode.get(), timers);
  EXPECT_TRUE(logic->timerNode->isScheduled("activityget"));
  EXPECT_TRUE(logic->timerNode->isScheduled("taskdata"));
  // Ten seconds must add ten; a second ticker beside the first would add more.
  logic.pass(10);
  EXPECT_EQ(logic->getPlayDt(), played + 10);
}

TEST(LogicStart, ScreensAndSoundLearnOfThePlayer) {
  RunningLogic logic;
  logic->player.setId("7");
  logic->player.setName("Qiu");
  logic->player.setswmusic(0);
  logic->saveplayer();
  logic.restart();
  // Each hook adds its own words, so one text shows the order of the calls and that the player was
  // already loaded at the first of them.
  std::string calls;
  screenHooks().initPopupWindows = [&] { calls += "popups " + logic->player.getId(); };
  screenHooks().initSkins = [&] { calls += ", skins"; };
  screenHooks().audio_bg_enable = [&](int mode) { calls += ", music " + std::to_string(mode); };
  screenHooks().audio_sound_enable = [&](bool on) { calls += on ? ", effects" : ", no effects"; };
  logic->init();
  EXPECT_EQ(calls, "popups 7, skins, music 0, effects");
  EXPECT_EQ(ProtoBase::id, "7");
  EXPECT_EQ(ProtoBase::wxname, "Qiu");
  EXPECT_EQ(logic->getOldName(), "Qiu");
}

}  // namespace
