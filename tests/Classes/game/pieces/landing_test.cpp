/*
 * Interrupts falls and landings at different moments and checks that no sprite stays deformed. A
 * falling piece is stretched, then squashed against the bottom edge of its cell, and must end
 * centred, in its own size and without actions. expectAtRest checks that end state, while the
 * later cases look at crushes and matches that begin during the squash.
 */
#include "Classes/game/pieces/landing.h"

#include "Classes/game/pieces/falling_object.h"
#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct LandingTest : PieceTest {
  void expectAtRest(const GameObject* piece) const {
    const engine::Sprite* sprite = piece->getSprite();
    // Squashing holds the bottom edge in place, so the anchor is checked as well: a piece left
    // with another one would turn and scale about the wrong point.
    EXPECT_EQ(sprite->anchor(), GameManage::kMiddle);
    EXPECT_LT(sprite->position().distanceTo(middleOf(piece->getPos())), 0.01f);
    EXPECT_EQ(sprite->scaleX(), 1);
    EXPECT_EQ(sprite->scaleY(), 1);
    EXPECT_EQ(sprite->runningActions(), 0);
  }
};

TEST_F(LandingTest, PiecesStretchInTheFallAndAreSquashedOntoTheirBottomEdge) {
  for (const auto& [type, stretch] : {std::pair{"fruit_01_01", 1.15f}, {"obstacle_02_01", 1.2f}}) {
    SCOPED_TRACE(type);
    load({.object = {"p", ".", "X"}, .legend = {{'p', type}}});
    const GameObject* piece = at({0, 2});
    frames(3);
    EXPECT_EQ(piece->getSprite()->scaleY(), stretch);
    // Ten frames into the fall the piece has landed one cell lower. Its height is below 0.9, yet
    // the lower edge of its box must lie on that of the cell.
    frames(7);
    EXPECT_LT(piece->getSprite()->scaleY(), 0.9f);
    EXPECT_NEAR(piece->getSprite()->box().y, board->getPositionAt({0, 1}).y, 0.01f);
    seconds(0.3f);
    expectAtRest(piece);
  }
}

TEST_F(LandingTest, WhateverOvertakesItThePieceEndsCentredAndInItsOwnSize) {
  using Event = std::function<void(GameObject*)>;
  // Each event takes over the sprite in its own way. Removing the block at 0,0 starts a real fall,
  // while the swaps involve the block at 1,1 too.
  const std::pair<const char*, Event> events[] = {
      {"another landing", [](GameObject* piece) { default_fall_end(piece->getSprite()); }},
      {"another fall",
       [this](GameObject*) {
         board->removeObjectOf({0, 0});
       }},
      {"centring", [this](GameObject* piece) { board->getSpriteOf("object", piece->getPos()); }},
      {"a stop", [](GameObject* piece) { piece->getSprite()->stopAllActions(); }},
      {"a swap",
       [this](GameObject* piece) {
         board->doSwapAction(piece, at({1, 1}));
       }},
      {"a trial swap",
       [this](GameObject* piece) {
         board->isSwapAble(piece, at({1, 1}));
       }},
      {"a refused swap",
       [this](GameObject* piece) {
         board->doUnSwapAction(piece, at({1, 1}));
       }},
      {"a hit", [this](GameObject* piece) { hit(piece->getPos()); }},
  };
  for (const auto& [name, event] : events) {
    // From the very start of the landing to well into it, since the anchor and scale to be
    // restored differ from frame to frame.
    for (const int after : {0, 1, 4, 14}) {
      SCOPED_TRACE(name + (" after frames: " + std::to_string(after)));
      // This obstacle has several stages, so the hit among the events leaves a piece to look at,
      // and the blocks below keep it from falling by itself.
      load({.object = {"m G",  //
                       "X X"},
            .legend = {{'m', "obstacle_03_03"}}});
      GameObject* piece = at({0, 1});
      piece->fallStart(piece->getSprite());
      piece->fallEnd(piece->getSprite());
      frames(after);
      event(piece);
      seconds(1);
      // Every piece is checked, as the partner in a swap may be left out of place just as well.
      for (const GameObject* object : board->getAllObjects()) expectAtRest(object);
    }
  }
}

TEST_F(LandingTest, AFruitThatIsCrushedMeanwhileShrinksToItsMiddle) {
  load({.object = {"R"}});
  // Held beyond the crush, because the sprite is still read after the piece has gone from the
  // board.
  const engine::Held<engine::Sprite> sprite = at({0, 0})->getSprite();
  default_fall_end(sprite.get());
  frames(2);
  board->crashFromChess(at({0, 0}), 1, CrashKind::match, "", "");
  seconds(0.15f);
  // Looked at halfway through the shrinking: with the anchor still at the bottom, the middle of
  // the box would sink as it gets smaller.
  EXPECT_LT(sprite->box().center().distanceTo(middleOf({0, 0})), 0.01f);
  seconds(0.3f);
  EXPECT_EQ(sprite->scaleY(), 0);
}

TEST_F(LandingTest, FruitsThatAreMatchedMeanwhileGatherAlongTheirRow) {
  load({.object = {"R R R R"}});
  const Objects line = board->getObjectOfLine(0);
  for (const auto& piece : line) default_fall_end(piece->getSprite());
  frames(2);
  board->crashShapedFruits(line);
  seconds(0.15f);
  // Only the height is compared, since gathering moves the pieces sideways.
  for (const auto& piece : line) EXPECT_NEAR(piece->getSprite()->box().center().y, middleOf({0, 0}).y, 0.01f);
}

TEST_F(LandingTest, AMissingFileLeavesNoPieceStretched) {
  load({.object = {"R"}});
  GameObject* piece = at({0, 0});
  piece->fallStart(piece->getSprite());
  // The piece is already stretched when the landing fails to load, so its size has to be put right
  // without any animation.
  playLanding(piece->getSprite(), "res/missing.csb");
  frames(1);
  expectAtRest(piece);
}

}  // namespace
