/*
 * Gives turns to two processes that count pieces up or down. Pineapples lose one per turn and
 * vanish after the last; combs gain one and, once full, cover the cells around them and start
 * again. The boards are still, so the rows show the work of the process alone.
 */
#include "Classes/game/processes/counting_processes.h"

#include "tests/Classes/game/processes/process_fixture.h"

namespace {

using CountingTest = ProcessTest;

const Legend kCombs{{'1', "obstacle_18_01"}, {'2', "obstacle_18_02"}, {'3', "obstacle_18_03"},
                    {'4', "obstacle_18_04"}, {'h', "top_03_01"},      {'n', "top_01_01"}};

TEST_F(CountingTest, OpenPineapplesCountDownAndTheLastCountEndsThem) {
  loadStill({.object = {"1 2 2"},
             .top = {". . n"},
             .legend = {{'1', "obstacle_16_01"}, {'2', "obstacle_16_02"}, {'n', "top_01_01"}}});
  ASSERT_TRUE(start<PineAppleProcess>());
  EXPECT_NEAR(finish(), 0.2f, kAboutAFrame);
  // The first pineapple goes from 1 to nothing and the second from 2 to 1, while the covered one
  // keeps its 2.
  EXPECT_EQ(rows(), Rows{". 1 2"});
}

TEST_F(CountingTest, ACombFillsWithoutALockAndSpreadsOnlyAfterTheNextMove) {
  loadStill({.object = {"R . #", "G 3 B", "R # R"}, .top = {". . .", "n . .", ". . ."}, .legend = kCombs});
  EXPECT_FALSE(turn<CombProcess>());
  EXPECT_EQ(pictureAt({1, 1}), "obstacle_18_04");

  ASSERT_TRUE(start<CombProcess>());
  EXPECT_NEAR(finish(), 0.5f, kAboutAFrame);
  // All eight neighbours are covered, diagonals and empty cells included, except for the holes and
  // the cell that already has a cover.
  EXPECT_EQ(rows("top"), (Rows{"h h #", "n . h", "h # h"}));
  EXPECT_EQ(typeAt({1, 1}), "obstacle_18_01");
  EXPECT_EQ(pictureAt({1, 1}), "obstacle_18_01");
  EXPECT_FALSE(at({0, 0})->canTouch());
}

TEST_F(CountingTest, ACombThatItsNeighbourHasJustCoveredRests) {
  loadStill({.object = {"4 4 1"}, .legend = kCombs});
  turn<CombProcess>();
  // The first comb covers the second before its turn comes, so that one stays full. The third just
  // counts from 1 to 2.
  EXPECT_EQ(rows(), Rows{"1 4 2"});
  EXPECT_EQ(rows("top"), Rows{". h ."});
}

}  // namespace
