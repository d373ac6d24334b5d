/*
 * Asks a loaded board about its cells while nothing on it moves: which are empty or uppermost,
 * where portals lead, what an effect strikes and which piece lies at a point. Maps are written as
 * text with the upper row first, while cells count from the bottom, so in three rows the first
 * string is y = 2.
 */
#include "tests/Classes/splash/plain_board.h"

namespace {

using BoardQueries = PlainBoardTest;
using Cells = std::vector<Cell>;

template <class List>
Cells cellsOf(const List& tiles) {
  Cells cells;
  for (const auto& tile : tiles) cells.push_back(tile->getPos());
  return cells;
}

TEST_F(BoardQueries, TellEmptyAndUppermostCells) {
  load({.object = {". #", "# .", "R ."}, .top = {". #", "# .", ". n"}, .legend = {{'n', "top_02_01"}}});
  EXPECT_TRUE(board->isEmptyPos({1, 1}));
  // In turn: a piece, a cover with no piece under it, a hole and a cell off the board.
  for (const Cell cell : {Cell{0, 0}, {1, 0}, {0, 1}, {2, 1}}) EXPECT_FALSE(board->isEmptyPos(cell));
  EXPECT_TRUE(board->isTopPos({1, 1}));
  EXPECT_FALSE(board->isTopPos({0, 0})) << "there is ground beyond the hole";
}

TEST_F(BoardQueries, FollowPortals) {
  load({.object = {"R R R", "R R R"},
        .objects = {portal({2, 0}, {0, 1}), portal({1, 0}, {0, 1}), {"mark", {2, 1}, {{"toPos", "0,0,0"}}}}});
  EXPECT_EQ(board->getNextPos({2, 0}), (Cell{0, 1}));
  // The portal from (2, 0) is listed first in the map, yet (1, 0) is the answer.
  EXPECT_EQ(board->getFrontPos({0, 1}), (Cell{1, 0})) << "of two sources the left one";
  // toPos on its own makes no portal, so the next cell is the one below and not (0, 0).
  EXPECT_EQ(board->getNextPos({2, 1}), (Cell{2, 0}));
  // The cell above is given even where the board ends: y = 2 lies over a board of two rows.
  EXPECT_EQ(board->getFrontPos({1, 1}), (Cell{1, 2}));
}

TEST_F(BoardQueries, LetEffectsHitTheCoverInPlaceOfThePiece) {
  load({.object = {"R R R R"}, .top = {". n s ."}, .legend = {{'n', "top_02_01"}, {'s', "top_00_00"}}});
  board->getObjectOf({3, 0})->setCrashEffect(false);
  // Two of the four are left out: (2, 0) for its top_00_00 cover and (3, 0) because its crash
  // effect is off.
  EXPECT_TRUE(board->getElemOfLine(0) == (Tiles{board->getObjectOf({0, 0}), board->getTopOf({1, 0})}));
  EXPECT_EQ(board->getObjectOfLine(0).size(), 4u);
  EXPECT_EQ(board->getElemFromTop({2, 0}), board->getTopOf({2, 0}));
}

TEST_F(BoardQueries, ListWhatEffectsHitInTheirOrder) {
  load({.object = {"R R R R", "R R . R", "R R R G"}});
  // The row of an effect is a column of the map: x = 2 from below, without the empty (2, 1).
  EXPECT_EQ(cellsOf(board->getElemOfRow(2)), (Cells{{2, 0}, {2, 2}}));
  // The line comes first without the centre, which the column then brings, so it is listed once.
  EXPECT_EQ(cellsOf(board->getElemOfCross({1, 1})), (Cells{{0, 1}, {3, 1}, {1, 0}, {1, 1}, {1, 2}}));
  EXPECT_EQ(cellsOf(board->getElemOfDiagonal({1, 1})), (Cells{{1, 1}, {0, 2}, {0, 0}, {2, 0}, {2, 2}}));
  EXPECT_EQ(cellsOf(board->getElemOfDiagonal({0, 0})), (Cells{{0, 0}, {1, 1}, {2, 2}}));
  EXPECT_EQ(cellsOf(board->getElemOfDiagonal({0, 0}, 1)), (Cells{{0, 0}, {1, 1}}));
  EXPECT_EQ(cellsOf(board->getObjectsOfType(TileType("fruit_02_01"))), (Cells{{3, 0}}));
  for (const Tiles& outside : {board->getElemOfLine(-1), board->getElemOfLine(3), board->getElemOfRow(4)})
    EXPECT_TRUE(outside.empty());
}

TEST_F(BoardQueries, RoundPositionsTowardsZero) {
  load({.object = {"R G"}});
  // -10 / 90 is -0.11 and is cut to 0, so a point just left of the board still finds column 0; -90
  // gives -1 and finds nothing.
  EXPECT_EQ(board->getObjectByPosition({-10, 35}), board->getObjectOf({0, 0}));
  EXPECT_EQ(board->getObjectByPosition({90, 89.9f}), board->getObjectOf({1, 0}));
  // 1e30 and NAN fit no int, and C++ leaves their conversion undefined, so they must be turned
  // away before it.
  for (const float x : {-90.f, 180.f, 1e30f, NAN})
    EXPECT_EQ(board->getObjectByPosition({x, 35}), nullptr) << x;
}

}  // namespace
