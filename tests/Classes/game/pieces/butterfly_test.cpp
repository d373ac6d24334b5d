/*
 * Checks which tiles a butterfly may fly to and in what order. getButterflyDests ranks the tiles
 * of a board, and targets writes the result as column numbers, so a row of pieces can be compared
 * with a short text. A tile that is useful in two ways can be listed twice.
 */
#include "Classes/game/pieces/butterfly.h"

#include "tests/board/board_fixture.h"

namespace {

class ButterflyTest : public BoardTest {
 public:
  void lay(BoardText text) {
    text.legend = {{'f', "obstacle_25_01"}, {'a', "obstacle_16_05"}, {'b', "obstacle_24_01"},
                   {'m', "obstacle_08_01"}, {'p', "obstacle_09_01"}, {'n', "top_01_01"},
                   {'d', "surface_02_01"},  {'i', "surface_01_01"},  {'w', kWaterMark}};
    load(text);
  }
  // The columns of the targets, in their order.
  std::string targets(int count) {
    std::string columns;
    for (const auto& tile : Butterfly::getButterflyDests(board.get(), count))
      columns += std::to_string(tile->getPosX());
    return columns;
  }
};

TEST_F(ButterflyTest, FliesToTheMostUsefulFirstAndNeverToRainbowsOrItsOwnKind) {
  lay({.object = {"R a * f b m ."}});
  // Columns 2, 4 and 6 are missing: the rainbow, the other butterfly and the empty cell.
  EXPECT_EQ(targets(9), "5310");
  EXPECT_EQ(targets(2), "53");
  EXPECT_EQ(targets(0), "");
}

TEST_F(ButterflyTest, AFruitOnMudOrWaterIsUsefulAndStillAFruit) {
  lay({.object = {"a R"}, .surface = {". d"}});
  // Column 1 appears first for the mud and last as a plain fruit. Ice earns no such extra place,
  // and a web on top removes the later one.
  EXPECT_EQ(targets(9), "101");
  lay({.object = {"a R"}, .surfacecollect = {". w"}});
  EXPECT_EQ(targets(9), "101");
  lay({.object = {"a R"}, .surface = {". i"}});
  EXPECT_EQ(targets(9), "01");
  lay({.object = {"a R"}, .top = {". n"}, .surface = {". d"}});
  EXPECT_EQ(targets(9), "10");
}

TEST_F(ButterflyTest, APlatterIsOneTarget) {
  lay({.object = {"R p p", "* p p"},
       .objects = {{.group = "object", .cell = {1, 0}, .properties = {{"num", "3"}}, .until = {2, 1}}}});
  // The platter covers four cells but is listed once, by its left column.
  EXPECT_EQ(targets(9), "10");
}

TEST_F(ButterflyTest, WhatTheLevelWantsComesFirstButOtherButterfliesOnlySecond) {
  struct Level : RecordingDelegate {
    bool isBestCrashDest(GameTile* tile) override { return tile->getPosX() > 0; }
  } level;
  lay({.object = {"a b R"}, .surface = {". . d"}});
  board->setCrashDelegate(&level);
  // Columns 1 and 2 are both wanted. The butterfly in column 1, otherwise no target, now comes
  // after the fruit.
  EXPECT_EQ(targets(9), "210");
  // level is a local and is destroyed before the fixture's board, which must not keep a pointer to
  // it.
  board->setCrashDelegate(nullptr);
}

TEST_F(ButterflyTest, EachElementHasTheSameChanceHoweverManyThereAre) {
  lay({.object = {"R G G G G G G G G"}});
  int red = 0;
  for (int i = 0; i < 400; ++i) red += targets(1) == "0";
  // One red among eight greens would be picked about 44 times if each piece had the same chance;
  // by element it is half of 400.
  EXPECT_NEAR(red, 200, 40);
}

}  // namespace
