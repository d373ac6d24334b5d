/*
 * Follows lives, currencies and items through the logic: what a grant or a use changes, which
 * events it raises, what goes to the server and what is saved. The fixture loads small item and
 * tree tables and records four kinds of events. Events arrive only when posted work is run, and
 * saving may wait for that too, so the tests choose the moment. Restarting and loading again shows
 * what really reached the disk.
 */
#include <gmock/gmock.h>

#include "framework/names/commands.h"
#include "framework/qm_user_default.h"
#include "tests/logic/fresh_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::ElementsAre;

struct Economy : testing::Test {
  Economy() {
    // id, and the effect in the fifth column
    logic.useTools(
        "1,,,,5\n3,,,,25\n29,,,,4\n5,,,,0\n25,,,,0\n10,,,,100\n13,,,,1\n15,,,,2\n103,,,,0\n24,,,,0\n");
    logic.useTree("1,1,0,,100\n");
    logic->setEnegyMax(25);
    // Cleared last, so that a later true comes from the test's own calls and not from the setup.
    logic->dataChanged = false;
    for (const int event : std::initializer_list<int>{Event::goodsChanged, Event::treeFruitChanged,
                                                      Event::juiceLifeAdded, Command::sideLineData})
      logic->addEventListener(event, 0, "", nullptr, [this](int type, int, int, const std::string&) {
        events.push_back(type);
        return 0;
      });
  }

  // Returns the events that this run of the posted work delivers, in order. Clearing first drops
  // what an earlier run left, so a test sees nothing twice.
  std::vector<int> raised() {
    events.clear();
    engine::runPosted();
    return events;
  }
  // The item list in its saved form, "id#count#time" joined by commas; the time is 0 for items
  // without a limit.
  std::string tools() {
    std::string text;
    logic->gettools().encode(text);
    return text;
  }
  // Tells that the player was saved at least once, not how often: the file stays after the first
  // save.
  bool isSaved() { return engine::files().exists("player.dt"); }

  FreshLogic logic;
  std::vector<int> events;
};

TEST_F(Economy, ALevelCostsLives) {
  logic->addenegy(3);
  // 3 lives against a price of 5 give -2, the shortfall. Nothing is taken, and nothing is saved.
  EXPECT_EQ(logic->stage_sub_enegy(5), -2);
  EXPECT_EQ(logic->getenegy(), 3);
  EXPECT_FALSE(isSaved());
  EXPECT_EQ(logic->stage_sub_enegy(3), 0);
  EXPECT_EQ(logic->getenegy(), 0);
  EXPECT_TRUE(isSaved());
  // With an unlimited time set, the price of 5 is waived although no life is left.
  logic->setUnlimittime(1);
  EXPECT_EQ(logic->stage_sub_enegy(5), 0);
  EXPECT_EQ(logic->getenegy(), 0);
}

TEST_F(Economy, TellsWhenLivesAreFull) {
  logic->setEnegyResetDt(300);
  logic->setEnegyDt(100);
  EXPECT_EQ(logic->addenegy(23), 23);
  // 2 of 25 lives are missing at 300 s each, and 100 s of the first have passed: 2 * 300 - 100 =
  // 500.
  EXPECT_EQ(logic->getenegyremaindt(), 500);
  logic->addenegy(2);
  EXPECT_EQ(logic->getenegyremaindt(), 0);
}

TEST_F(Economy, TaskEnergyIsAnother) {
  logic->player.addZdEnegy(2);
  EXPECT_EQ(logic->task_sub_enegy(3), -1);
  EXPECT_EQ(logic->task_sub_enegy(2), 0);
  EXPECT_EQ(logic->player.getZdEnegy(), 0);
}

TEST_F(Economy, Currencies) {
  // The kind doubles as the amount, so a sum that landed in the wrong purse would show.
  for (const int kind : {101, 102, 103}) {
    EXPECT_EQ(logic->addcoin(kind, kind), 1);
    EXPECT_THAT(raised(), ElementsAre(Event::goodsChanged));
  }
  EXPECT_EQ(logic->player.getGold(), 101);
  EXPECT_EQ(logic->player.getDiamond(), 102);
  EXPECT_EQ(logic->player.getFruit(), 103);
  EXPECT_TRUE(logic->dataChanged);

  logic->dataChanged = false;
  EXPECT_EQ(logic->addcoin(104, 10), 1);
  EXPECT_TRUE(logic->dataChanged);
  EXPECT_THAT(raised(), ElementsAre());
  // Taking 200 from 101 gold stops at 0 and does not go negative.
  logic->task_create_sub_gold(200);
  EXPECT_EQ(logic->player.getGold(), 0);
}

TEST_F(Economy, AHarvestWaitsForTheServerAcrossARestart) {
  logic->player.settreeFruit(50);
  EXPECT_EQ(logic->addfruit(5, false), 5);
  EXPECT_THAT(raised(), ElementsAre(Event::goodsChanged));
  // With true the fruit comes off the tree: 50 - 30 leaves 20 there, and the player has 5 + 30.
  EXPECT_EQ(logic->addfruit(30, true), 35);
  EXPECT_THAT(raised(), ElementsAre(Event::goodsChanged, Event::treeFruitChanged));
  EXPECT_EQ(logic->player.gettreeFruit(), 20);
  logic.restart();
  logic->loaddata();
  // Only the 30 from the tree are pending; the 5 given before were no harvest. The number must be
  // on disk, as the restart drops what was in memory.
  EXPECT_EQ(logic->pendingGrabFruit, 30);
  EXPECT_EQ(logic->player.getFruit(), 35);
}

TEST_F(Economy, ItemsAreSavedNowOrSoon) {
  // With false the change is only marked for saving; with true, as below, it is written at once
  // and the mark goes.
  EXPECT_EQ(logic->addtool(7, 2, false, 0), 2);
  EXPECT_TRUE(logic->getNeedSavePlayer());
  EXPECT_FALSE(isSaved());
  EXPECT_EQ(logic->addtool(7, -1, true, 0), 1);
  EXPECT_FALSE(logic->getNeedSavePlayer());
  EXPECT_TRUE(isSaved());
  // Id 101 is gold: it goes to the purse, not into the item list, and the result is 1 instead of a
  // count.
  EXPECT_EQ(logic->addtool(101, 5, false, 0), 1);
  EXPECT_EQ(logic->player.getGold(), 5);
  EXPECT_EQ(tools(), "7#1#0");
  EXPECT_EQ(logic->addenegytool(2), 2);
  EXPECT_EQ(logic->gettoolnum(1), 2);
  EXPECT_EQ(logic->getenegy(), 0);  // kept, not used
}

TEST_F(Economy, ItemsAreSavedBeforeThePlayerCanLeave) {
  // Three moments that must write a waiting change: the next run of posted work, a pause, and the
  // explicit call. The lambdas fetch the instance anew because plain function pointers cannot
  // capture the fixture.
  for (void (*const passes)() : {+[] { engine::runPosted(); }, +[] { Logic::getInstance()->pause(); },
                                 +[] { Logic::getInstance()->saveWhatWaits(); }}) {
    // Items of the earlier rounds are still there, so each round compares with its own start.
    const int had = logic->gettoolnum(7);
    logic->addtool(7, 1, false, 0);
    passes();
    logic.restart();
    logic->loaddata();
    EXPECT_EQ(logic->gettoolnum(7), had + 1);
  }
}

TEST_F(Economy, TimedItemsCountFromTheirGrant) {
  // Without a server time the local clock stamps the item; once the server time is known, that one
  // does. A time passed in, like the 7, is kept as it is.
  logic->localClock = 500000;
  logic->addtool(24, 1, true, 0);
  logic->serverClock = 600000;
  logic->addtool(24, 1, true, 0);
  logic->addtool(24, 1, true, 7);
  EXPECT_EQ(tools(), "24#1#500000,24#1#600000,24#1#7");
  // An item lasts 86400 s from its stamp: one second earlier the first is still there, at the full
  // day it goes. The one stamped 7 is long over.
  logic->serverClock = 500000 + 86399;
  logic->checkLimitTool();
  EXPECT_EQ(tools(), "24#1#500000,24#1#600000");
  logic->serverClock = 500000 + 86400;
  logic->checkLimitTool();
  EXPECT_EQ(tools(), "24#1#600000");
}

TEST_F(Economy, UsingItems) {
  struct Case {
    const char* tools;
    int lives, id, count, result;
    const char* message;
    int livesAfter, fruitAfter;
    const char* toolsAfter;
  };
  // Row 1 uses two items worth 5 lives each: 2 + 2 * 5 = 12. Row 2 asks for 9 but has 3, so all
  // three are used: 2 + 15 = 17. Full lives refuse item 1 and keep it, yet item 29 can still be
  // used then.
  const Case cases[] = {
      {"1#3#0", 2, 1, 2, 1, "", 12, 0, "1#1#0"},
      {"1#3#0", 2, 1, 9, 1, "", 17, 0, ""},
      {"1#3#0", 25, 1, 1, 0, "enegy_full_all", 25, 0, "1#3#0"},
      {"29#1#0", 25, 29, 1, 1, "", 25, 0, ""},
      {"10#2#0", 0, 10, 2, 1, "", 0, 200, ""},
      {"5#1#0,25#1#9", 0, 5, 1, 1, "", 0, 0, "5#1#0"},  // the timed twin goes first
      {"5#1#0,25#0#9", 0, 5, 1, 1, "", 0, 0, ""},
      {"5#1#0,25#1#9", 0, 25, 1, 1, "", 0, 0, "5#1#0"},
      {"", 0, 5, 1, 0, "not enough", 0, 0, ""},
      {"5#1#0", 0, 5, 0, 0, "not enough", 0, 0, "5#1#0"},
      {"77#1#0", 0, 77, 1, 0, "", 0, 0, "77#1#0"},  // the table lacks it
  };
  for (const Case& c : cases) {
    // Each row starts from an empty player; otherwise lives and fruit of the row before would add
    // up.
    logic->player.clearPlayerData();
    logic->gettools().parse(c.tools);
    logic->player.setEnegy(c.lives);
    std::string message;
    EXPECT_EQ(logic->usetool(c.id, c.count, &message, 1), c.result) << c.tools;
    EXPECT_EQ(message, c.message);
    EXPECT_EQ(logic->getenegy(), c.livesAfter) << c.tools;
    EXPECT_EQ(logic->player.getFruit(), c.fruitAfter) << c.tools;
    EXPECT_EQ(tools(), c.toolsAfter) << c.tools;
  }
}

TEST_F(Economy, UnlimitedEnergyGrowsFromItsEnd) {
  constexpr uint64_t kNow = FreshLogic::kNow;
  // An end that has passed must not be extended, or part of the new time would be lost: the 4
  // hours count from now.
  logic->setUnlimittime(kNow - 100);  // over
  EXPECT_EQ(logic->getUnlimitedEnegyRemainTime(), 0u);
  logic->addtool(15, 2, true, 0);  // used at once: 2 hours each
  EXPECT_EQ(tools(), "");
  EXPECT_EQ(logic->getUnlimittime(), kNow + 4 * 3600);
  logic->addtool(13, 1, true, 0);  // kept
  EXPECT_EQ(tools(), "13#1#0");
  // This time the end lies ahead, so the hour is added to it: 4 + 1 = 5 hours remain.
  logic->usetool(13, 1, nullptr, 1);
  EXPECT_EQ(logic->getUnlimitedEnegyRemainTime(), 5 * 3600u);
  logic.restart();
  logic->loaddata();
  EXPECT_EQ(logic->timeRec.gettm_unlimitenegy(), kNow + 5 * 3600);
}

TEST_F(Economy, EventLivesWaitForTheirRecord) {
  SentRequests sent;
  // Without an event record the lives are only counted as waiting, and one request goes out for
  // each piece: three for id 201, two for id 202.
  EXPECT_EQ(logic->addtool(201, 3, true, 0), 1);
  EXPECT_EQ(logic->addtool(202, 2, true, 0), 1);
  EXPECT_THAT(sent.take(), ElementsAre("1074", "1074", "1074", "1093", "1093"));
  EXPECT_EQ(logic->getHdAddLife(), 3);
  EXPECT_EQ(logic->getFxAddLife(), 2);
  EXPECT_FALSE(logic->dataChanged);
  EXPECT_FALSE(isSaved());

  // Once the flags are set, lives go straight into the event records and no longer to the waiting
  // counts.
  logic->actionInfo.setFlag(true);
  logic->fxBase.setFlag(true);
  logic->fxBase.chests = {1, 0};
  logic->addtool(201, 1, true, 0);  // a new day of the event: it is submitted later
  // With the new day over, the next life is submitted at once. That single request carries both
  // lives, which is why "life" is 2 below.
  logic->setHdNewday(false);
  logic->addtool(201, 1, true, 0);
  logic->addtool(202, 1, true, 0);
  EXPECT_EQ(logic->actionInfo.getLife(), 2);
  EXPECT_EQ(logic->fxBase.getLife(), 1);
  EXPECT_THAT(raised(), ElementsAre(Event::juiceLifeAdded, Event::juiceLifeAdded, 1093));
  EXPECT_THAT(sent.take(),
              ElementsAre(R"(1073 {"juice":0,"life":2,"diamondbuy":0,"guozibuy":0,"sharebuy":0,"videobuy":0,)"
                          R"("totaljuice":0,"rewardlevel":0,"joinbuy":0})",
                          R"(1092 {"life":1,"sharelife":0,"videolife":0,"diamondlife":0,"giftget":"1#0"})"));
}

TEST_F(Economy, WhatIsGrantedPieceByPieceComesToAnEnd) {
  // These ids are handled piece by piece, so a huge count would keep the loop busy almost without
  // end; it stops at 100.
  for (const int id : {24, 201, 202}) logic->addtool(id, 2'000'000'000, false, 0);
  EXPECT_EQ(logic->gettools().list.size(), 100);
  EXPECT_EQ(logic->getHdAddLife(), 100);
  EXPECT_EQ(logic->getFxAddLife(), 100);
}

TEST_F(Economy, AnIntimateFriendGivesTwo) {
  for (const auto& [id, hearty] : {std::pair{"near", 100}, {"far", 99}}) {
    const auto giver = engine::Held<PlayerInfo>::adopt(new PlayerInfo);
    giver->setHearty(hearty);
    logic->friends.playerMap[id] = giver;
  }
  // The results are running totals of the item: the friend with 100 hearty adds 2, the one with 99
  // adds 1, and an unknown id adds 1 as well.
  EXPECT_EQ(logic->addenegytool_byid("near"), 2);
  EXPECT_EQ(logic->addenegytool_byid("far"), 3);
  EXPECT_EQ(logic->addenegytool_byid("unknown"), 4);
}

}  // namespace
