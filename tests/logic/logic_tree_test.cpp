/*
 * Checks the tree, its fruit and rain, and the pigeon's gifts against the two-level table of
 * RunningLogic. Passed levels give the tree its height and stars, seconds become fruit, and rain
 * adds its share over several frames. Heard records the events raised, and its take() runs posted
 * work first so that delayed ones are included. Time moves by pass(), which runs frames, or by
 * sleep(), which only sets the clock on.
 */
#include <gmock/gmock.h>

#include "source/pelora/core/dates.h"
#include "tests/logic/running_logic.h"
#include "tests/logic/sent_requests.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct LogicTree : testing::Test {
  // What the start sends stays in sent, so a test that counts requests finds the one for the clock
  // first.
  LogicTree() { logic.start(); }
  void passLevels(const std::string& results) { logic->passList.parse2(results); }

  SentRequests sent;
  RunningLogic logic;
};

TEST_F(LogicTree, FruitKeepsItsFractions) {
  logic->player.setTreeLv(1);
  EXPECT_EQ(logic->genfruits(2), 6);  // as for six seconds
  EXPECT_EQ(logic->genfruits(8), 8);
  logic->setIsFruit(true);
  logic->fruitInfo.speed = 100;
  // At 100 an hour, six seconds make 0.1667 of a fruit, which is kept. The next 36 s add one
  // whole, 1.1667 in all, so 1 is given and 0.1667 stays.
  EXPECT_EQ(logic->genfruits(6), 0);
  EXPECT_NEAR(logic->getfruitlt(), 0.1667f, 0.0001f);
  EXPECT_EQ(logic->genfruits(36), 1);
  EXPECT_NEAR(logic->getfruitlt(), 0.1667f, 0.0001f);
  logic->setIsFruit(false);
  logic->player.setTreeLv(99);
  EXPECT_EQ(logic->genfruits(36000), 0);
}

TEST_F(LogicTree, HeightAndStarsComeFromTheLevels) {
  passLevels("1#1#5,2#2#5,3#3#5,4#0#5,5#3#5");
  // 100 is the first tree's own height. A level adds 10, 20 or 30 by its stars and the sum is
  // divided by 10; level 4, with no star, counts like one star.
  EXPECT_EQ(logic->gentreeheight(), 100 + (10 + 20 + 30 + 10 + 30) / 10);
  EXPECT_EQ(logic->genstarnumb(0), 9);
  // Tree level 1 takes levels 1 and 2, so 1 + 2 = 3; tree level 2 takes 3 to 5, so 3 + 0 + 3 = 6.
  // With 0 the stars of both are added.
  EXPECT_EQ(logic->genstarnumb(1), 3);
  EXPECT_EQ(logic->genstarnumb(2), 6);
  EXPECT_EQ(logic->genstarnumb(3), 0);
  EXPECT_EQ(logic->getstarnumb(2, 3), 5);
  logic->player.setTreeLv(99);
  EXPECT_EQ(logic->gentreeheight(), 10);
}

TEST_F(LogicTree, RisesWhenItsLastLevelWasPassed) {
  // With 1 it only tells the table's 70 and raises nothing; with 0 it raises the tree.
  EXPECT_EQ(logic->treeup(1), 70);
  EXPECT_FALSE(logic->canshowup());
  passLevels("1#1#5,2#2#5");
  EXPECT_TRUE(logic->canup());
  logic->setLvLimit(1);
  EXPECT_FALSE(logic->canup());
  EXPECT_TRUE(logic->canshowup());
  logic->setLvLimit(2);

  SentRequests::logIn();
  EXPECT_EQ(logic->treeup(0), 1);
  EXPECT_EQ(logic->player.getTreeLv(), 2);
  EXPECT_EQ(logic->player.getTreelength(), 203);
  EXPECT_EQ(logic->player.getStar(), 3);
  const auto requests = sent.take();
  ASSERT_EQ(requests.size(), 3u);  // the first one is for the clock
  EXPECT_THAT(requests[1], testing::StartsWith(R"(1018 {"treelv":2,"treelength":203,)"));
  logic->player.setTreeLv(3);
  EXPECT_EQ(logic->treeup(0), -1);
  EXPECT_EQ(logic->treeup(1), -1);
}

TEST_F(LogicTree, RainFallsForAWhile) {
  Heard heard{Event::treeFruitChanged, Event::rainStarted, Event::rainEnded, Event::lightning};
  logic->setrainDtMax(8);
  logic->setIsFruit(true);
  logic->fruitInfo.max = 1000;
  logic->fruitInfo.numb = 100;
  logic->rainstart();
  EXPECT_THAT(heard.take(), ElementsAre(Event::rainStarted));
  EXPECT_EQ(logic->getcloudDt(), 50);
  logic.pass(5);
  EXPECT_THAT(heard.take(), ElementsAre(Event::lightning, Event::lightning));

  logic->rain.numb = 30;
  logic->rainrecv();
  logic.pass(5);
  EXPECT_GT(logic->fruitInfo.numb, 110);
  EXPECT_LT(logic->fruitInfo.numb, 130);
  logic->fruitInfo.numb -= 50;  // somebody helps himself
  logic->player.settreeFruit(0);
  heard.take();
  logic.pass(5);
  // 100 + 30 from the rain - 50 taken leaves 80, so the rest of the rain must still arrive in full
  // after the loss.
  EXPECT_GE(logic->fruitInfo.numb, 80);
  const auto events = heard.take();
  EXPECT_THAT(events, testing::Contains(Event::rainEnded));
  EXPECT_THAT(events, testing::Contains(Event::treeFruitChanged));
  EXPECT_FALSE(logic->timerNode->isScheduled("light"));
}

TEST_F(LogicTree, RainWithoutFruitOrReplyEnds) {
  Heard heard{Event::treeFruitChanged, Event::rainEnded};
  logic->rainstart();
  logic->rainrecv();
  EXPECT_THAT(heard.take(), ElementsAre(Event::treeFruitChanged, Event::rainEnded));
  EXPECT_FALSE(logic->timerNode->isScheduled("light"));

  logic->rainstart();
  // Without a reply the rain lasts about the 40 s that RunningLogic sets as its interval.
  logic.pass(39);
  EXPECT_THAT(heard.take(), IsEmpty());
  logic.pass(2);
  EXPECT_THAT(heard.take(), ElementsAre(Event::rainEnded));
}

TEST_F(LogicTree, FruitArrivesSlowlyAndWhole) {
  constexpr int kRich = 50'000'001;  // a float would round it
  logic->player.setFruit(kRich);
  Heard heard{Event::goodsChanged};
  logic->addfruitdelay(101, 0);
  logic.pass(2);
  EXPECT_GT(logic->player.getFruit(), kRich);
  EXPECT_LT(logic->player.getFruit(), kRich + 101);
  logic->player.setFruit(logic->player.getFruit() - 1000);  // spent meanwhile
  logic.pass(1);
  // The parts are added to what is there at the time, so the 1000 spent in between stay spent.
  EXPECT_EQ(logic->player.getFruit(), kRich + 101 - 1000);
  EXPECT_GE(heard.take().size(), 2u);
  logic->player.setFruit(0);
  logic->loaddata();
  EXPECT_EQ(logic->player.getFruit(), kRich + 101 - 1000) << "it is saved with its last part";
}

// --- The pigeon ---

TEST_F(LogicTree, ThePigeonBringsTwentyGiftsADay) {
  int seconds = 0, count = 0, limit = 0;
  Heard heard{Event::pigeonGiftTaken};
  for (int gift = 0; gift < 20; ++gift) {
    ASSERT_TRUE(logic->getXgSt(seconds, count, limit)) << gift;
    EXPECT_EQ(count, gift);
    EXPECT_EQ(limit, 20);
    logic->recXgSt();
    if (gift < 19) {
      EXPECT_FALSE(logic->getXgSt(seconds, count, limit));
      EXPECT_EQ(seconds, 300);
    }
    logic.sleep(300);
  }
  EXPECT_EQ(heard.take().size(), 20u);
  EXPECT_FALSE(logic->getXgSt(seconds, count, limit));
  EXPECT_EQ(seconds, pelora::getSecondsToMidnight());
  logic.sleep(seconds);
  EXPECT_TRUE(logic->getXgSt(seconds, count, limit));
  EXPECT_EQ(count, 0);
}

TEST_F(LogicTree, AfterAFlightWestThePigeonKeepsNobodyWaiting) {
  // Eight in the evening of the next day. The clock later goes back eight hours to noon, which
  // leaves the time noted for the next gift more than eight hours ahead, yet the wait must still
  // be 300 s.
  engine::advanceTestClock((pelora::getSecondsToMidnight() + 20 * 3600) * 1000LL);
  int seconds = 0, count = 0, limit = 0;
  logic->getXgSt(seconds, count, limit);
  logic->recXgSt();
  engine::advanceTestClock(-8 * 3600 * 1000LL);
  EXPECT_FALSE(logic->getXgSt(seconds, count, limit));
  EXPECT_EQ(seconds, 300);
  logic.sleep(300);
  EXPECT_TRUE(logic->getXgSt(seconds, count, limit));
}

}  // namespace
