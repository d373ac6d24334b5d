#pragma once

#include <array>
#include <vector>

#include "Classes/splash/game_object.h"

class GameChessLayer;

// A cell into which a colour might be moved, with the pieces of that colour that lie around it.
struct Opening {
  enum Side { up, down, left, right };
  static constexpr Side kSides[] = {up, down, left, right};
  static constexpr Cell kTowards[] = {kUp, kDown, kLeft, kRight};  // by side

  const GameChessLayer* board = nullptr;
  Cell cell;
  const TileType* colour = nullptr;
  std::array<int, 4> run{};            // by side: how many of them follow the cell in a straight line
  std::array<GameObject*, 4> mover{};  // by side: the first of those, when it can be swapped into the cell
};

// The shapes that hints look for in an opening.
namespace patterns {

// Each gives the pieces to show, or none. All but the corner set the move to the step by which the mover
// comes in.
Objects five(const Opening& opening, Cell& move);
Objects corner(const Opening& opening, Cell& move);
Objects tee(const Opening& opening, Cell& move);
Objects square(const Opening& opening, Cell& move);
Objects fourInARow(const Opening& opening, Cell& move);
Objects fourInAColumn(const Opening& opening, Cell& move);

std::vector<Objects> threes(const Opening& opening);  // each is two pieces that lie in line, and the mover

// A move may complete a square as well, on the side towards which it goes.
void addSquareAhead(Objects& hint, const Opening& opening, Cell move);

// How many pieces that match a type follow a cell.
int runLength(const GameChessLayer& board, Cell cell, const TileType& type, Cell direction);
// The other three of a square at a cell, the diagonal one first; none unless all match the type.
Objects restOfSquare(const GameChessLayer& board, Cell cell, const TileType& type, Cell diagonal);

}  // namespace patterns
