/*
 * Tests how the logic counts time: play time, lives, tree fruit, harvest reports, events, and what
 * an absence brings. The test clock stands still until a test moves it; tick moves it and calls
 * update, while sleep followed by resume, or by a restart and init, plays an absence. Lives are
 * the delicate part, because the time away may be learnt from the device's clocks or later from
 * the server, and must count once. The resume tests build on the same fixture but start at noon.
 */
#include <gmock/gmock.h>

#include "engine/stage/scene.h"
#include "framework/main_handler.h"
#include "framework/names/commands.h"
#include "framework/scene_manager.h"
#include "source/pelora/core/dates.h"
#include "tests/logic/running_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

struct LogicClocks : testing::Test {
  LogicClocks() { logic->init(); }

  // A tick of so many seconds.
  void tick(double seconds) {
    engine::advanceTestClock(static_cast<int64_t>(seconds * 1000));
    // The gap comes from the clock, not from this argument.
    logic->update(0);
  }

  template <class Reply>
  void receive(int command, const engine::Held<Reply>& reply) {
    Message message;
    message.what = command;
    message.obj = reply;
    logic->msgHandler(&message);
  }

  // The server's clock agrees with the device's.
  void tellServerTime() {
    const auto reply = engine::Held<TimeRsp>::adopt(new TimeRsp);
    reply->time = static_cast<int>(engine::wallSeconds());
    receive(Command::serverTime, reply);
  }

  RunningLogic logic;
};

TEST_F(LogicClocks, ATickIsASecondAtLeastAndASleepCountsOnce) {
  struct Case {
    double gap;
    unsigned seconds;
  };
  // Gaps are cut to whole seconds but count at least one; the last case shows that the long sleep
  // is not counted again.
  for (const Case& c : {Case{0.4, 1}, {1, 1}, {1.9, 1}, {2, 2}, {10800, 10800}, {1, 1}}) {
    const uint64_t before = logic->getPlayDt();
    tick(c.gap);
    EXPECT_EQ(logic->getPlayDt() - before, c.seconds) << c.gap;
  }
}

TEST_F(LogicClocks, TheWallClockIsCountedFromTheLogin) {
  logic->player.setloginTime(50000);
  logic->setResettime(50003);
  tick(1);
  EXPECT_EQ(logic->getAutotime(), 50001);
  EXPECT_EQ(logic->getResettime(), 50003);
  // The clock passes the reset time 50003, which then moves on by a day from itself and not from
  // the 50006 of this tick.
  tick(5);
  EXPECT_EQ(logic->getAutotime(), 50006);
  EXPECT_EQ(logic->getResettime(), 50003 + 86400);
}

TEST_F(LogicClocks, TheTickerCountsTheServersClockOnceItIsKnown) {
  logic->localClock = 5;
  logic->countSecond();
  EXPECT_EQ(logic->localClock, 6);
  EXPECT_EQ(logic->serverClock, 0);
  logic->serverClock = 100;
  logic->countSecond();
  EXPECT_EQ(logic->serverClock, 101);
}

TEST_F(LogicClocks, LivesComeBack) {
  logic->player.setEnegy(7);
  logic->setEnegyDt(299);
  logic->timeRec.settm_nettime(9);
  tick(1);
  EXPECT_EQ(logic->player.getEnegy(), 8);
  EXPECT_EQ(logic->getEnegyDt(), 0u);
  EXPECT_EQ(logic->timeRec.gettm_nettime(), 10u);
  logic->player.setEnegy(0);  // that life was saved
  logic->loaddata();
  EXPECT_EQ(logic->player.getEnegy(), 8);

  // A life takes 300 seconds, so 450 are one life and 150 left over; the 10800 after them would
  // make 36 lives, but 10 is the most.
  tick(450);
  EXPECT_EQ(logic->player.getEnegy(), 9);
  EXPECT_EQ(logic->getEnegyDt(), 150u);
  tick(10800);
  EXPECT_EQ(logic->player.getEnegy(), 10);
  EXPECT_EQ(logic->timeRec.gettm_nettime(), 0u);
}

// A player with 2 of 10 lives goes away for 25 minutes, in which 5 come back.
TEST_F(LogicClocks, TheTimeAwayBringsLivesOnceWhoeverTellsOfIt) {
  struct Case {
    const char* what;
    int newUptime;  // of a device that was off meanwhile; 0: it was not
    bool tellsAtOnce, inBackground;
  };
  // The 200 seconds already counted and 1500 away make 1700: five lives, so 7, and 200 left, which
  // the two ticks raise to 202. The server's time told between the ticks must not bring the same
  // absence a second time.
  for (const Case& c : {Case{"a restart", 0, true, false}, Case{"a late network", 0, false, false},
                        Case{"the device was off", 60, true, false},
                        Case{"the device was off, a late network", 60, false, false},
                        Case{"the background", 0, true, true}}) {
    SCOPED_TRACE(c.what);
    tellServerTime();
    logic->player.setEnegy(2);
    logic->setEnegyDt(200);
    logic->saveplayer();
    logic->savetime();
    logic.sleep(1500);
    if (c.newUptime != 0) logic.restartDevice(c.newUptime);
    if (c.inBackground) {
      logic->resume();
    } else {
      logic.restart();
      logic->init();
    }
    if (c.tellsAtOnce) tellServerTime();
    tick(1);
    tellServerTime();
    tick(1);
    EXPECT_EQ(logic->player.getEnegy(), 7);
    EXPECT_EQ(logic->getEnegyDt(), 202u);
  }
}

TEST_F(LogicClocks, WhatWasSpentOfFullLivesDoesNotComeBackWithTheNetwork) {
  tellServerTime();
  logic->player.setEnegy(10);
  logic->saveplayer();
  logic->savetime();
  logic.sleep(5000);
  logic.restartDevice(60);
  logic.restart();
  logic->init();
  tick(1);
  // Spent before the server's time is known. The 5000 seconds away would be worth 16 lives, but
  // they fell on full lives and must not refill the 5 spent now.
  logic->stage_sub_enegy(5);
  tick(1);
  tellServerTime();
  tick(1);
  EXPECT_EQ(logic->player.getEnegy(), 5);
}

TEST_F(LogicClocks, WhatIsSpentAtOnceAfterAnAbsenceDoesNotGrowBackWithIt) {
  logic->player.setEnegy(10);
  tick(1);
  logic.sleep(5000);
  logic->resume();
  // Spent between resume and the next tick, so the absence has to be settled by then, while the
  // lives are still full.
  logic->stage_sub_enegy(5);
  tick(1);
  EXPECT_EQ(logic->player.getEnegy(), 5);
}

// Its ticker stood still, and without a network the server's clock is not put right.
TEST_F(LogicClocks, ASleepingDeviceLosesNoTimeOfTheServersClock) {
  tellServerTime();
  logic->player.setEnegy(2);
  logic.sleep(1500);
  logic->resume();
  EXPECT_EQ(logic->serverClock, engine::wallSeconds());
  // The wall clock leaps by 9000 seconds while the uptime stands still, so the server's clock must
  // not follow it.
  engine::setTestClock(engine::wallMillis() + 9'000'000,
                       engine::uptimeMillis());  // that is the player's doing
  logic->resume();
  EXPECT_LE(logic->serverClock, engine::wallSeconds() - 7500);
}

TEST_F(LogicClocks, WhileLivesAreFullNothingIsSavedUpForLater) {
  // The update counter holds this while lives are full. As the largest 32-bit number it wraps to 0
  // when one is added, and 0 is what the first tick with 9 lives shows.
  constexpr unsigned kFull = 0xFFFFFFFF;
  tick(5);
  tick(200);
  EXPECT_EQ(logic->getEnegyDt(), 0u);
  EXPECT_EQ(logic->getEnegyUpdateDt(), kFull);
  logic->player.setEnegy(9);
  tick(1);
  EXPECT_EQ(logic->getEnegyUpdateDt(), 0u);
  tick(1);
  EXPECT_EQ(logic->getEnegyUpdateDt(), 1u);
  EXPECT_EQ(logic->getEnegyDt(), 2u);
}

TEST_F(LogicClocks, WithoutATimeForThemLivesStayAway) {
  logic->player.setEnegy(3);
  logic->setEnegyDtMax(0);
  tick(1000);
  EXPECT_EQ(logic->player.getEnegy(), 3);
}

TEST_F(LogicClocks, UnlimitedEnergyAndCloudsEndOnce) {
  const int end = FreshLogic::kNow + 50;
  Heard heard{Event::unlimitedEnergyEnded, Event::cloudReady};
  logic->setUnlimittime(end);
  // One second before the end; the next tick reaches it exactly and must already end it.
  tick(49);
  EXPECT_THAT(heard.take(), IsEmpty());
  EXPECT_TRUE(logic->isUnlimitEnegy());
  tick(1);
  EXPECT_THAT(heard.take(), ElementsAre(Event::unlimitedEnergyEnded, Event::cloudReady));
  EXPECT_FALSE(logic->isUnlimitEnegy());
  tick(1);
  EXPECT_THAT(heard.take(), IsEmpty());
}

TEST_F(LogicClocks, TheEventTellsOfItsNewDays) {
  logic->setHdNewday(false);
  // The time left counts down, and a new day begins where it is a whole number of days: 86401 is
  // not, 86400 is.
  logic->actionInfo.setTime(86402);
  tick(1);
  EXPECT_FALSE(logic->getHdNewday());
  tick(1);
  EXPECT_TRUE(logic->getHdNewday());

  SentRequests sent;
  logic->setLastActivityRankTime(logic->getAutotime());
  logic->activityRanks.friends.resize(1);
  // This tick leaves 86390, ten seconds into the new day, and there the event's data and rankings
  // are asked for.
  logic->actionInfo.setTime(86391);
  logic->setAutotime(100000);
  tick(1);
  EXPECT_THAT(sent.take(),
              ElementsAre("1087", "1074", R"(1075 {"num":0,"pck":""})", R"(1075 {"num":99,"pck":""})"));
  logic->actionInfo.setTime(0);
  tick(1);
  EXPECT_EQ(logic->actionInfo.getTime(), 0);
}

// The tree holds 500 and grows one a second; every step is six seconds.
TEST_F(LogicClocks, FruitGrowsUntilTheTreeIsFull) {
  for (const bool fromServer : {false, true}) {
    SCOPED_TRACE(fromServer);
    logic->setIsFruit(fromServer);
    logic->fruitInfo.speed = RunningLogic::kFruitAnHour;
    logic->fruitInfo.max = RunningLogic::kMostFruit;
    logic->fruitInfo.numb = 480;
    logic->player.settreeFruit(480);
    logic->setfruitDt(0);
    Heard heard{Event::treeFruitChanged, Event::treeFull};
    // Below a step of six seconds nothing grows; with the 7 that follow, 12 seconds make two steps
    // and 12 fruit.
    tick(5);
    EXPECT_EQ(logic->player.gettreeFruit(), 480);
    tick(7);
    EXPECT_EQ(logic->player.gettreeFruit(), 492);
    EXPECT_EQ(logic->fruitInfo.numb, 492);
    EXPECT_THAT(heard.take(), IsEmpty());
    // 100 seconds more would give 592, so the tree stops at 500 and tells of it once.
    tick(100);
    EXPECT_EQ(logic->player.gettreeFruit(), 500);
    EXPECT_EQ(logic->fruitInfo.numb, 500);
    EXPECT_THAT(heard.take(), ElementsAre(Event::treeFull, Event::treeFruitChanged));
    tick(100);
    EXPECT_THAT(heard.take(), IsEmpty());
  }
}

// Else the tree would lose one again and again, whenever the server tells its number.
TEST_F(LogicClocks, FruitGrowsFromTheServersNumberWithoutAnOlderFraction) {
  const auto tree = engine::Held<FruitInfo>::adopt(new FruitInfo);
  tree->optid = logic->player.getId();
  tree->max = RunningLogic::kMostFruit;
  tree->numb = 7;
  tree->speed = 60;
  for (int minute = 0; minute < 3; ++minute) {
    receive(Command::fruitInfo, tree);
    // 42 seconds at 60 an hour are 0.7 fruit. Carried over the three rounds they would add up to
    // 2.1, but each reply starts the fraction anew.
    tick(42);
    EXPECT_EQ(logic->player.gettreeFruit(), 7);
  }
}

TEST_F(LogicClocks, AHarvestIsReportedEveryThreeMinutes) {
  SentRequests sent;
  logic->treeState.seats[0].setId("11");
  logic->treeState.seats[2].setId("13");
  tick(180);
  EXPECT_THAT(sent.take(), IsEmpty());
  logic->pendingGrabFruit = 40;
  // The first three minutes ran out with nothing to report and the wait starts over, so 179
  // seconds more are not enough.
  tick(179);
  EXPECT_THAT(sent.take(), IsEmpty());
  tick(1);
  EXPECT_THAT(sent.take(), ElementsAre(R"(1024 {"numb":40,"optid":"11,,13"})"));
  EXPECT_EQ(QMUserDefault::getInstance()->getIntegerForKey("k_2"), 40);
}

TEST_F(LogicClocks, OwnFruitRipensByTicksAndFriendsFruitBySeconds) {
  logic->setIsFruit(true);
  logic->fruitInfo.time = 10;
  FruitInfo fruit;
  fruit.optid = "8";
  fruit.time = 100;
  fruit.max = 20;
  fruit.speed = 360;  // a tenth of a fruit a second
  logic->setAutotime(100000);
  logic->hyZfInfo.addFruitInfo(fruit);
  const FruitInfo& theirs = logic->hyZfInfo.infos["8"].fruit;
  for (int i = 0; i < 25; ++i) tick(1);
  EXPECT_EQ(logic->fruitInfo.time, 0);
  EXPECT_EQ(theirs.numb, 2);
  EXPECT_EQ(theirs.time, 75);
  EXPECT_EQ(theirs.cangrab, 0);
  // The 25 ticks of a second gave 2.5 fruit, shown as 2; one tick of 75 completes the 100 seconds
  // and 10 fruit. Then it is ripe and stops there, though 20 would fit.
  tick(75);
  EXPECT_EQ(theirs.numb, 10);
  EXPECT_EQ(theirs.time, 0);
  EXPECT_EQ(theirs.cangrab, 1);
  tick(50);
  EXPECT_EQ(theirs.numb, 10);
}

// --- Back from the background ---

struct LogicResume : LogicClocks {
  // At noon, so that a few hours don't change the day, and with a tree that can't grow.
  LogicResume() {
    logic->player.settreeFruit(RunningLogic::kMostFruit);
    // Goes to the next midnight and 12 hours on. From noon, 3 hours stay within the day and 13 do
    // not.
    engine::advanceTestClock((pelora::getSecondsToMidnight() + 43200) * 1000LL);
    engine::Stage::get().frame(0);
  }
  void leave(int hours, int minutes) {
    logic->update(0);
    logic.sleep((hours * 60 + minutes) * 60);
    logic->resume();
  }
};

TEST_F(LogicResume, ALongAbsenceLeadsBackToTheTitle) {
  struct Case {
    int hours, minutes;
    SceneTag from;
    bool restarts;
  };
  // The bound lies between 2:59 and 3:01. The time away has to be counted in full, since 25 and 24
  // hours look like 1 and 0 on a clock face; from the title scene there is no restart.
  for (const Case& c : {Case{2, 59, kSceneMain, false},
                        {3, 1, kSceneMain, true},
                        {3, 1, kSceneLevel, true},
                        {3, 1, kSceneTitle, false},
                        {14, 0, kSceneMain, true},
                        {25, 0, kSceneMain, true},  // on the face of the clock that is one hour
                        {24, 0, kSceneMain, true}}) {
    SCOPED_TRACE(c.hours);
    SceneManager::getInstance()->clear();
    SceneManager::getInstance()->replaceScene(engine::Scene::create(), c.from);
    engine::Scene* title = nullptr;
    screenHooks().createTitleScene = [&](bool fromResume) {
      EXPECT_TRUE(fromResume);
      return title = engine::Scene::create();
    };
    leave(c.hours, c.minutes);
    engine::runPosted();
    EXPECT_EQ(title != nullptr, c.restarts);
    EXPECT_EQ(SceneManager::getInstance()->getRunningScene() == title, c.restarts);
    EXPECT_EQ(logic->pauseMidnightLeft, 0);
    EXPECT_EQ(logic->localClock, engine::wallSeconds());
    engine::Stage::get().frame(0);
  }
}

TEST_F(LogicResume, ANewDayBringsNewsOfTheEvents) {
  SentRequests sent;
  leave(1, 0);
  RunningLogic::pass(4);
  EXPECT_THAT(sent.take(), ElementsAre("1101"));
  // From about 13:00, 13 hours lead to 02:00 of the next day, and 24 more to the same hour a day
  // later, so the change of day cannot be told from the hour alone.
  for (const int hours : {13, 24}) {
    leave(hours, 0);
    RunningLogic::pass(4);
    EXPECT_THAT(sent.take(), ElementsAre("1101", "1074", "1093")) << hours;
  }
}

}  // namespace
