/*
 * Checks two traits of fruits: a bubble set on one by the map travels with it and takes a hit in
 * its place, and likeness depends on colour alone.
 */
#include "Classes/game/pieces/fruit.h"

#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

using FruitTest = PieceTest;

TEST_F(FruitTest, ABubbleFallsWithItsFruitAndTakesTheFirstHit) {
  load({.object = {"R G",  //
                   ". X"},
        .objects = {{.group = "object", .cell = {0, 1}, .tile = "obstacle_00_02"},
                    {.group = "object", .cell = {1, 1}, .tile = "obstacle_11_01"}}});
  // Another tile on the same layer of map objects must not count as a bubble.
  EXPECT_FALSE(at<Fruit>({1, 1})->hasBubble());
  // Row 0 is the bottom one, so this fruit starts above the empty cell. The pointer follows it
  // down to 0,0.
  const Fruit* fruit = at<Fruit>({0, 1});
  settle();
  ASSERT_TRUE(fruit->hasBubble());
  EXPECT_EQ(fruit->paintNode()->position(), middleOf({0, 0}));

  hit({0, 0}, CrashKind::match);
  EXPECT_FALSE(fruit->hasBubble());
  EXPECT_TRUE(heard.startingWith("collect").empty());
  hit({0, 0}, CrashKind::match);
  EXPECT_EQ(typeAt({0, 0}), "");
  EXPECT_EQ(heard.startingWith("collect"), Rows{"collect fruit_01_01 at 0,0"});
}

TEST_F(FruitTest, IsSimilarToAllOfItsColour) {
  load({.object = {"B"}});
  EXPECT_TRUE(at({0, 0})->isSimilar(TileType("fruit_03_04")));
  EXPECT_FALSE(at({0, 0})->isSimilar(TileType("fruit_04_01")));
  EXPECT_FALSE(at({0, 0})->isSimilar(TileType("obstacle_03_01")));
}

}  // namespace
