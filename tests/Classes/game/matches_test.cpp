/*
 * Checks how the board finds pieces to crush and what it makes of them. getShapeCrashObjects scans
 * the board, devideObjects splits the find into groups, and checkEffectType and _getCentre then
 * judge each group. The order in which the scan delivers pieces is tested too, since it passes on
 * into the groups. The last tests cover the comparison of types on which matching rests.
 */
#include <gmock/gmock.h>

#include "tests/board/board_fixture.h"

namespace {

using testing::ElementsAre;

class MatchesTest : public BoardTest {
 public:
  std::vector<Objects> groups() const { return board->devideObjects(board->getShapeCrashObjects()); }
};

std::vector<Cell> cellsOf(const Objects& pieces) {
  std::vector<Cell> cells;
  for (const auto& piece : pieces) cells.push_back(piece->getPos());
  return cells;
}

TEST_F(MatchesTest, AGroupHasAShapeAndACentre) {
  // Where several shapes fit, the table fixes which one counts: five beats tee, tee and square
  // beat a line of four, and corner beats square. For example "R R . ." above "R R R R" holds both
  // a line and a square and is a square. The centre is a cell of the group: for the upright five
  // it is the middle one, {0, 2}, and for the 2 by 2 square the upper left, {0, 1}.
  const struct {
    Rows rows;
    size_t pieces;
    Shape shape;
    Cell centre;
  } cases[] = {
      {{"R R R G"}, 3, Shape::plain, {1, 0}},
      {{"R R R R"}, 4, Shape::line, {1, 0}},
      {{"R", "R", "R", "R", "R"}, 5, Shape::five, {0, 2}},
      {{"R R", "R R"}, 4, Shape::square, {0, 1}},
      {{"R . .", "R . .", "R R R"}, 5, Shape::corner, {0, 0}},
      {{"R R R", ". R .", ". R ."}, 5, Shape::tee, {1, 2}},
      {{". R .", "R R R", ". R ."}, 5, Shape::tee, {1, 1}},
      // A piece that only touches a match is not part of it.
      {{". R .", "R R R"}, 3, Shape::plain, {1, 0}},
      // Of two shapes, the better one counts.
      {{". . R . .", ". . R . .", "R R R R R"}, 7, Shape::five, {2, 0}},
      {{". R . .", ". R . .", "R R R R"}, 6, Shape::tee, {1, 0}},
      {{"R . .", "R R .", "R R R"}, 6, Shape::corner, {0, 0}},
      {{"R R . .", "R R R R"}, 6, Shape::square, {1, 0}},
      // Lines that touch at their ends are one group, of no shape.
      {{". . R R R", "R R R . ."}, 6, Shape::plain, {2, 0}},
      // Five in one row count also with a gap between them.
      {{". . R R R . .", "R R R . R R R"}, 9, Shape::five, {2, 0}},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(testing::PrintToString(row.rows));
    load({.object = row.rows});
    const std::vector<Objects> found = groups();
    // A failed assertion ends the test here, before found[0] is read from an empty list.
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].size(), row.pieces);
    EXPECT_EQ(board->checkEffectType(found[0]), row.shape);
    EXPECT_EQ(board->_getCentre(found[0])->getPos(), row.centre);
  }
}

// The two rows touch, yet stay two groups because their colours differ, while the special red
// piece joins the plain ones. The groups come from the top row down, and each begins with its
// middle piece.
TEST_F(MatchesTest, ColoursPartGroupsAndEffectsDoNot) {
  load({.object = {"G G G",  //
                   "R r R"},
        .legend = {{'r', "fruit_01_04"}}});
  const std::vector<Objects> found = groups();
  ASSERT_EQ(found.size(), 2u);
  EXPECT_THAT(cellsOf(found[0]), ElementsAre(Cell{1, 0}, Cell{2, 0}, Cell{0, 0}));
  EXPECT_THAT(cellsOf(found[1]), ElementsAre(Cell{1, 1}, Cell{2, 1}, Cell{0, 1}));
}

// Traced from the corner piece {0, 0}: its row gives {1, 0} and {2, 0}, its column {0, 1} and {0,
// 2}, the square adds {1, 1}, and the piece itself comes last. No piece is listed twice, though
// several belong to more than one shape.
TEST_F(MatchesTest, TheScanTakesTheRowThenTheColumnThenTheSquareThenThePieceItself) {
  load({.object = {"R . .",  //
                   "R R .",  //
                   "R R R"}});
  EXPECT_THAT(cellsOf(board->getShapeCrashObjects()),
              ElementsAre(Cell{1, 0}, Cell{2, 0}, Cell{0, 1}, Cell{0, 2}, Cell{1, 1}, Cell{0, 0}));
  // The result is a position on the board, not a cell: that of {1, 1}, the upper right cell of the
  // square.
  EXPECT_EQ(board->getTianCentre(groups()[0]), board->getPositionAt({1, 1}));
}

TEST_F(MatchesTest, GapsAndPiecesThatCannotMatchBreakALine) {
  // Only the three B can be crushed. Three rainbows in a row are no match, the reds are parted by
  // a gap, and the Y by another piece.
  load({.object = {"X X X # * * *",  //
                   "R R . R R G G",  //
                   "B B B Y Y # Y"}});
  // Switching off any one of the three must break the line, so the rule is restored before the
  // next piece has its turn.
  for (const int x : {0, 1, 2}) {
    at({x, 0})->setCrashRule(false);
    EXPECT_TRUE(board->getShapeCrashObjects().empty()) << x;
    at({x, 0})->setCrashRule(true);
  }
  EXPECT_EQ(board->getShapeCrashObjects().size(), 3u);
  EXPECT_TRUE(board->getCrashObjectsOf(nullptr, {1, 1}).empty());
}

TEST_F(MatchesTest, TellsEffectsAndPlainFruits) {
  const std::pair<const char*, EffectType> cases[] = {
      {"fruit_01_01", EffectType::none},      {"fruit_01_02", EffectType::line},
      {"fruit_02_03", EffectType::line},      {"fruit_03_04", EffectType::diamond},
      {"fruit_04_05", EffectType::diagonals}, {"fruit_05_06", EffectType::none},
      {"fruit_11_01", EffectType::rainbow},   {"obstacle_01_02", EffectType::none},
  };
  for (const auto& [type, effect] : cases) {
    EXPECT_EQ(GameManage::_getEffectType(TileType(type)), effect) << type;
    load({.object = {"t"}, .legend = {{'t', type}}});
    // This compares the pointers, not the texts, and so holds in the first round only: of all
    // these types just "fruit_01_01" is a plain fruit. "fruit_05_06" has no effect either, but
    // isn't plain.
    EXPECT_EQ(GameManage::isBaseFruit(at({0, 0})), type == cases[0].first) << type;
  }
  EXPECT_FALSE(GameManage::isBaseFruit(nullptr));
}

TEST(CompareTileType, IgnoresTheVariantOfFruitsAndPineapplesOnly) {
  const auto same = [](const char* a, const char* b) {
    return GameManage::compareTileType(TileType(a), TileType(b));
  };
  EXPECT_TRUE(same("fruit_01_01", "fruit_01_04"));
  EXPECT_TRUE(same("obstacle_16_09", "obstacle_16_02"));
  EXPECT_TRUE(same("obstacle_06_01", "obstacle_06_01"));
  EXPECT_FALSE(same("obstacle_06_01", "obstacle_06_02"));
  EXPECT_FALSE(same("fruit_01_01", "fruit_02_01"));
  // A type without a variant matches nothing, not even itself.
  EXPECT_FALSE(same("fruit_01", "fruit_01"));
}

}  // namespace
