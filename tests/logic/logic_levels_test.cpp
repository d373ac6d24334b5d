/*
 * Covers what happens after a level: which results are kept, how failures are counted, what is
 * submitted to the server and how stars earn rewards. The fixture loads a small reward table,
 * starts the logic and logs in. The tests then win or fail levels through the logic and look at
 * its records, the events heard and the requests sent. A mark on each record decides whether a
 * submission includes it.
 */
#include <gmock/gmock.h>

#include "Classes/config/config_star_reward.h"
#include "tests/logic/running_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct LogicLevels : testing::Test {
  LogicLevels() {
    // Below the two heading lines come three steps, at 10, 20 and 30 stars. The first lists items
    // 4 and 5 with counts 2 and 1, the second is empty, the third gives 7 of id 102, the diamonds.
    logic.folder.put("config/ConfigStarReward.csv",
                     "heading\nheading\n10,,\"4,5\",\"2,1\"\n20,,,\n30,,102,7\n");
    renew<ConfigStarReward>().loadData();
    logic->init();
    SentRequests::logIn();
    // Drops the requests made so far, so that the tests see only their own.
    sent.take();
  }
  // The table is shared by the process; a new empty one keeps these steps out of other tests.
  ~LogicLevels() override { renew<ConfigStarReward>(); }

  // The -1 defaults mark an ordinary level; 0 or more in either makes it one of the juice event,
  // whose result is not kept.
  void win(int id, int star, int score, int juice = -1, int addMoves = -1) {
    logic->pass_stage(id, star, score, 1, 2, 10, score, 0, juice, addMoves);
  }
  // Writes each record as "level:stars,score,passes;" in the order of the level numbers.
  std::string results() const {
    std::string text;
    for (const auto& [lv, rec] : logic->passList.records)
      text += std::to_string(lv) + ":" + std::to_string(rec->getStar()) + "," +
              std::to_string(rec->getScore()) + "," + std::to_string(rec->getPassNumb()) + ";";
    return text;
  }

  // Declared before the logic and so destroyed after it: requests made while the logic shuts down
  // still find it.
  SentRequests sent;
  RunningLogic logic;
};

TEST_F(LogicLevels, KeepTheBestResult) {
  Heard heard{Event::treeUpgradeAvailable, Event::starRewardsChanged, Event::starCountChanged};
  win(12, 2, 500);
  EXPECT_THAT(heard.take(), ElementsAre(Event::starRewardsChanged, Event::starCountChanged));
  EXPECT_EQ(logic->player.getToplv(), 12);
  win(12, 1, 400);
  // One star does not beat the two already held, so the star count raises no event.
  EXPECT_THAT(heard.take(), ElementsAre(Event::starRewardsChanged));
  win(12, 1, 600);
  win(2, 3, 700);  // the last one of the tree's level
  EXPECT_THAT(heard.take(), ElementsAre(Event::starRewardsChanged, Event::treeUpgradeAvailable,
                                        Event::starRewardsChanged, Event::starCountChanged));
  // Stars and score are kept apart: level 12 has its 2 stars from the first win and its 600 points
  // from the third.
  EXPECT_EQ(results(), "2:3,700,1;12:2,600,3;");
  EXPECT_EQ(logic->player.getStar(), 5);
  EXPECT_EQ(logic->player.getToplv(), 12);
  // Four wins at 1 life and 2 fruit each make 4 and 8.
  EXPECT_EQ(logic->getStageEnegy(), 4) << "what the main screen has yet to credit adds up";
  EXPECT_EQ(logic->getStageFruit(), 8);

  logic.restart();
  logic->init();
  EXPECT_EQ(results(), "2:3,700,1;12:2,600,3;");
  EXPECT_EQ(logic->player.getStar(), 5);
}

TEST_F(LogicLevels, OnlyTheMainLineIsKept) {
  // The gap is open at both ends: 3000001 to 3999999 is left out, while 3000000 and 4000000
  // themselves are kept below.
  win(3000001, 3, 500);
  win(3999999, 3, 500);
  win(4000001, 3, 500);
  win(12, 3, 500, 0);      // a level of the juice event by its juice
  win(12, 3, 500, -1, 0);  // or its extra moves
  win(12, 4, 500);         // too good for this tree
  EXPECT_EQ(results(), "");
  EXPECT_THAT(sent.take(), IsEmpty());
  win(3000000, 3, 500);
  win(4000000, 3, 500);
  EXPECT_EQ(results(), "3000000:3,500,1;4000000:3,500,1;");
}

TEST_F(LogicLevels, FailuresCountUntilTheLevelIsPassed) {
  logic->nopass_state(12, 0, 5, 1);
  logic->nopass_state(12, 3, 5, 1);
  EXPECT_EQ(logic->getFailCounts(12), 2);
  // The count belongs to one level at a time, so failing at another one drops that of level 12.
  logic->nopass_state(10000, 0, 5, 1);
  EXPECT_EQ(logic->getFailCounts(12), 0);
  logic->nopass_state(12, 0, 5, 1);
  win(12, 1, 500);
  // Level 12 has been passed by now, and failing there no longer counts.
  logic->nopass_state(12, 0, 5, 1);
  EXPECT_EQ(logic->failCount, 0);
}

// 1: the server has the result, 0: it lacks it, -2: it has refused it.
TEST_F(LogicLevels, TheServerGetsWhatItLacks) {
  logic->passList.parse2("1#1#100,2#2#200,3#3#300");
  const auto marks = [&] {
    std::vector<int> all;
    for (const auto& [lv, rec] : logic->passList.records) all.push_back(rec->getisUp());
    return all;
  };
  for (const auto& [lv, rec] : logic->passList.records) rec->setisUp(1);
  logic->dataChanged = false;
  // The first flag submits even when nothing has changed, the second includes the levels that the
  // server already has. With neither there is nothing to send.
  logic->nt_submitdata(false, false);
  EXPECT_THAT(sent.take(), IsEmpty());
  logic->nt_submitdata(true, false);
  EXPECT_THAT(sent.take(), ElementsAre(HasSubstr(R"("passrec":"")")));
  logic->nt_submitdata(true, true);
  EXPECT_THAT(sent.take(), ElementsAre(HasSubstr(R"("passrec":"1#1#100,2#2#200,3#3#300")")));
  EXPECT_THAT(marks(), ElementsAre(0, 0, 0));

  for (const auto& [lv, rec] : logic->passList.records) rec->setisUp(1);
  logic->dataChanged = false;
  win(2, 3, 100);
  // The request carries this win as played, 100 points, while the record keeps its 200. The later
  // submission therefore says 2#3#200.
  EXPECT_THAT(sent.take(), ElementsAre(R"(1026 {"lv":2,"star":3,"score":100})"));
  EXPECT_THAT(marks(), ElementsAre(1, -2, 1));

  logic->player.setGold(5);
  logic->player.toolList.addTool(4, 2, 0);
  logic->dataChanged = true;
  // Now that 1018 is accepted, the change counts as submitted. Only level 2 is in it, since the
  // others are marked 1.
  sent.accepted = {"1018"};
  logic->nt_submitdata(false, false);
  EXPECT_FALSE(logic->dataChanged);
  EXPECT_THAT(sent.take(), ElementsAre(AllOf(HasSubstr(R"("passrec":"2#3#200")"), HasSubstr(R"("gold":5)"),
                                             HasSubstr(R"("tools":"4#2)"))));
}

TEST_F(LogicLevels, StarsAreRewardedStepByStep) {
  struct Case {
    int stars, taken, next, due;
  };
  // A step is due when the stars reach it and it has not been taken: 35 stars with two taken offer
  // step 3, with all three taken nothing more is due. With 5 stars, short of the first step, step
  // 1 is offered whatever was taken.
  for (const Case& c : {Case{0, 0, 1, 0},
                        {9, 0, 1, 0},
                        {10, 0, 1, 1},
                        {35, 0, 1, 1},
                        {10, 1, 2, 0},
                        {35, 2, 3, 1},
                        {35, 3, 3, 0},
                        {5, 2, 1, 0}}) {
    SCOPED_TRACE(testing::Message() << c.stars << " stars, taken " << c.taken);
    logic->player.setStar(c.stars);
    logic->player.setStarreward(c.taken);
    logic->dataChanged = false;
    EXPECT_EQ(logic->get_starreward().getId(), c.next);
    // With true it only asks: the number of steps taken must stay as it was.
    EXPECT_EQ(logic->fetch_starreward(true), c.due);
    EXPECT_EQ(logic->player.getStarreward(), c.taken);
    EXPECT_TRUE(logic->dataChanged);
  }

  logic->player.setStar(35);
  logic->player.setStarreward(0);
  // Each call with false takes one step, so 35 stars need three calls, and the fourth finds
  // nothing.
  EXPECT_EQ(logic->fetch_starreward(false), 1);
  EXPECT_EQ(logic->gettoolnum(4), 2);  // of each step only the first item
  EXPECT_EQ(logic->gettoolnum(5), 0);
  EXPECT_EQ(logic->fetch_starreward(false), 1);  // nothing but taken
  EXPECT_EQ(logic->fetch_starreward(false), 1);
  EXPECT_EQ(logic->player.getDiamond(), 7);
  EXPECT_EQ(logic->fetch_starreward(false), 0);
}

TEST_F(LogicLevels, WithoutAListOfRewardsThereIsNone) {
  // Replaces the loaded table by an empty one, so even 35 stars have no step to reach; id 0 stands
  // for none.
  renew<ConfigStarReward>();
  logic->player.setStar(35);
  EXPECT_EQ(logic->get_starreward().getId(), 0);
  EXPECT_EQ(logic->fetch_starreward(false), 0);
}

}  // namespace
