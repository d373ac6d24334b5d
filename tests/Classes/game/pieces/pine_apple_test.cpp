/*
 * Counts pineapples down by one for each move that passes and watches the last steps. The count is
 * the end of the type; at 01 the piece starts to shake, and the next move makes it explode without
 * being reported as collected.
 */
#include "Classes/game/pieces/pine_apple.h"

#include "Classes/splash/action_tags.h"
#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct PineAppleTest : PieceTest {
  void passMove() {
    at<PineApple>({0, 0})->onStepOver();
    frames(1);
  }
};

TEST_F(PineAppleTest, CountsDownShakesAndExplodesUncollected) {
  load({.object = {"p"}, .legend = {{'p', "obstacle_16_03"}}});
  // Locked so that the emptied cell is not refilled before it is compared.
  board->lock();
  const int children = board->childCount();
  passMove();
  EXPECT_EQ(pictureAt({0, 0}), "obstacle_16_02");
  // Likeness ignores the count, so 02 still resembles 09.
  EXPECT_TRUE(at({0, 0})->isSimilar(TileType("obstacle_16_09")));
  EXPECT_FALSE(at({0, 0})->runs(kIdleTag));
  passMove();
  EXPECT_EQ(pictureAt({0, 0}), "obstacle_16_01");
  EXPECT_TRUE(at({0, 0})->runs(kIdleTag));

  passMove();
  EXPECT_EQ(rows(), Rows{"."});
  EXPECT_EQ(heard.reports, Rows{});
  EXPECT_EQ(board->childCount(), children + 1);  // the explosion
  seconds(3);
  EXPECT_EQ(board->childCount(), children);
}

TEST_F(PineAppleTest, OneWithoutACountStays) {
  load({.object = {"p"}, .legend = {{'p', "obstacle_16_00"}}});
  passMove();
  EXPECT_EQ(typeAt({0, 0}), "obstacle_16_00");
}

TEST_F(PineAppleTest, LeavesThePieceAloneThatHasTakenItsPlace) {
  load({.object = {"p"}, .legend = {{'p', "obstacle_16_01"}}});
  const engine::Held<PineApple> pineapple = at<PineApple>({0, 0});
  // This move uses up the count, but another piece takes the cell before the next frame. What the
  // old pineapple still does must touch neither the picture nor the actions of the newcomer.
  pineapple->onStepOver();
  board->insertObject({0, 0}, "fruit_01_01");
  pineapple->fallEnd(pineapple->getSprite());
  frames(2);
  EXPECT_EQ(pictureAt({0, 0}), "fruit_01_01");
  EXPECT_FALSE(at({0, 0})->runs(kIdleTag));
}

}  // namespace
