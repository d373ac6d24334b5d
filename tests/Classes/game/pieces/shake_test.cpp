/*
 * Sets a juice pot or a pineapple shaking, disturbs it by falls, swaps or a belt, and measures
 * whether it still hops about the middle of its cell. Each case runs for both pieces: shaking
 * brings the piece to that state, and expectOnlyShake samples its sprite once the disturbance is
 * over. The shake is an action with kIdleTag, which no other piece may run.
 */
#include <algorithm>

#include "Classes/game/pieces/juice_pot.h"
#include "Classes/game/pieces/pine_apple.h"
#include "Classes/splash/action_tags.h"
#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct ShakeTest : PieceTest, testing::WithParamInterface<const char*> {
  // Sets the piece off in its own way, and leaves it in the middle of a hop.
  GameObject* shaking(Cell cell) {
    // A pineapple at 02 needs one passed move to reach its shaking stage, the pot three hits.
    if (auto* pineapple = at<PineApple>(cell)) {
      pineapple->onStepOver();
    } else {
      for (int hits = 0; hits < 3; ++hits) hit(cell);
      EXPECT_TRUE(at<JuicePot>(cell)->isTriggerd());
    }
    // A few frames in, the sprite is off its middle, so a disturbance that took this for its
    // resting place would shift the hop.
    frames(4);
    return at(cell);
  }

  // It hops by three pixels from the middle of its cell, and nothing else on the board shakes.
  void expectOnlyShake(const GameObject* piece) {
    // Lets moves still under way finish, as their offsets would spoil the measurement.
    seconds(1.5f);
    float lowest = 1000, highest = -1000;
    for (int i = 0; i < 60; ++i, frames(1)) {
      const engine::Vec2 off = piece->getSprite()->position() - middleOf(piece->getPos());
      // A sideways drift ends the loop at once; the extremes of the height are judged after all 60
      // frames.
      ASSERT_NEAR(off.x, 0, 0.01f);
      lowest = std::min(lowest, off.y);
      highest = std::max(highest, off.y);
    }
    EXPECT_NEAR(lowest, 0, 0.3f);
    EXPECT_NEAR(highest, 3, 0.3f);
    for (const GameObject* other : board->getAllObjects()) EXPECT_EQ(other->runs(kIdleTag), other == piece);
  }
};

INSTANTIATE_TEST_SUITE_P(PotAndPineapple, ShakeTest, testing::Values("obstacle_12_01", "obstacle_16_02"));

TEST_P(ShakeTest, SurvivesFalls) {
  load({.object = {"s", "X", "X", "X"}, .legend = {{'s', GetParam()}}});
  const GameObject* piece = shaking({0, 3});
  for (int y = 2; y >= 0; --y) {
    // The blocks go from the top down, each one directly under the piece, so it falls one cell at
    // a time and has hardly landed when the next fall begins.
    board->removeObjectOf({0, y});
    seconds(0.2f);
  }
  EXPECT_EQ(piece->getPos(), (Cell{0, 0}));
  expectOnlyShake(piece);
}

TEST_P(ShakeTest, SurvivesSwapsAndTheirTrials) {
  load({.object = {"s G"}, .legend = {{'s', GetParam()}}});
  GameObject* piece = shaking({0, 0});
  GameObject* fruit = at({1, 0});
  // A trial must leave the piece where it was. Five of them at intervals of four frames meet the
  // hop at different heights.
  for (int i = 0; i < 5; ++i, frames(4)) board->isSwapAble(piece, fruit);
  expectOnlyShake(piece);

  board->doSwapAction(fruit, piece);
  expectOnlyShake(piece);
  EXPECT_EQ(piece->getPos(), (Cell{1, 0}));
  EXPECT_LT(fruit->getSprite()->position().distanceTo(middleOf({0, 0})), 0.01f);
}

TEST_P(ShakeTest, SurvivesBeingConveyed) {
  load({.object = {"s G"}, .legend = {{'s', GetParam()}}});
  // Both pieces are fetched before either moves: after the first step of the loop they share a
  // cell, and a lookup by cell could no longer tell them apart.
  const Objects pieces{shaking({0, 0}), at({1, 0})};
  for (const auto& piece : pieces) {  // as at the end of a belt's step
    // 1 - x exchanges the columns 0 and 1.
    board->changeGameTilePos(piece.get(), {1 - piece->getPosX(), 0});
    board->changeGameTile(piece.get(), piece->getType());
    piece->onConvey();
  }
  expectOnlyShake(pieces[0].get());
}

}  // namespace
