/*
 * Follows the pulsing hints of an idle board through time. The board has exactly two moves, red
 * below and blue above, so the letters from pulsing tell whose turn it is. Clocks start once the
 * board has settled in the constructor, and each test then steps the time and looks again.
 */
#include "Classes/splash/action_tags.h"
#include "tests/board/board_fixture.h"

namespace {

// Two moves, of which the lower one is the better.
class HintsTest : public BoardTest {
 public:
  HintsTest() {
    play({.object = {"B B Y B",  //
                     "R R G R"}});
    settle();
  }

  std::string pulsing() const {
    std::string letters;
    // Anything that isn't red counts as B, which is enough because only red and blue pieces belong
    // to a hint here.
    for (const GameObject* piece : board->getAllObjects())
      if (piece->runs(kHintTag)) letters += piece->getType() == "fruit_01_01" ? 'R' : 'B';
    return letters;
  }
};

// Counted from the start, red pulses at 4.3 s, rests at 5.8 s, blue has its turn at 7.3 s and red
// again at 10.3 s.
TEST_F(HintsTest, BeginAfterFourSecondsAndTakeTurnsEveryThree) {
  seconds(3.8f);
  EXPECT_EQ(pulsing(), "");
  seconds(0.5f);
  EXPECT_EQ(pulsing(), "RRR");
  EXPECT_NEAR(at({0, 0})->getSprite()->scale(), 0.8f, 0.05f);
  seconds(1.5f);
  EXPECT_EQ(pulsing(), "");
  EXPECT_NEAR(at({0, 0})->getSprite()->scale(), 1, 1e-4f);
  seconds(1.5f);
  EXPECT_EQ(pulsing(), "BBB");
  seconds(3);
  EXPECT_EQ(pulsing(), "RRR");
}

TEST_F(HintsTest, ATouchEndsThemAndTheNextOnesBeginWithTheBestAgain) {
  seconds(4.3f);
  tap({2, 0});
  EXPECT_EQ(pulsing(), "");
  EXPECT_EQ(at({0, 0})->getSprite()->scale(), 1);
  // The four seconds count anew from the tap: 3.3 s later there is nothing, 4.3 s later red,
  // although blue would have been next.
  seconds(3.3f);
  EXPECT_EQ(pulsing(), "");
  seconds(1);
  EXPECT_EQ(pulsing(), "RRR");
}

TEST_F(HintsTest, ALockedBoardShowsNoneAndSkipsNone) {
  seconds(4.3f);
  board->lock();
  seconds(3);
  EXPECT_EQ(pulsing(), "");
  board->unlock();
  seconds(3);
  // Blue, not red: the turn that fell into the locked time was not used up.
  EXPECT_EQ(pulsing(), "BBB");
}

TEST_F(HintsTest, APaintNodePulsesAlongAndHasItsOwnScaleAgainAtOnce) {
  engine::Node* paint = engine::Node::create();
  paint->setScale(2);
  at({0, 0})->addPaintNode(paint);
  seconds(4.3f);
  // The pulse multiplies the node's own scale, so 2 shrinks to about 1.6.
  EXPECT_LT(paint->scale(), 1.7f);
  board->stopDoPrompts();
  board->setPromptsEnabled(false);
  frames(1);
  EXPECT_NEAR(paint->scale(), 2, 1e-4f);
}

TEST_F(HintsTest, APieceThatHasLeftTheBoardIsLeftOut) {
  seconds(5.5f);
  // Replaces one of the three blue pieces between two hints. The hint still gets its turn, with
  // the two that remain.
  board->insertObject({0, 1}, "fruit_05_01");
  seconds(1.8f);
  EXPECT_EQ(pulsing(), "BB");
}

}  // namespace
