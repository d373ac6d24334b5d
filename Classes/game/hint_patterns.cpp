/*
 * Works out which pieces a hint shows when a neighbour slides into the cell of an opening and
 * completes a shape there. The pattern functions read the runs and movers that
 * GamePromper::findOpenings has filled in, and return an empty list when the shape cannot be made.
 * Most of them also report the direction of the slide in move, which addSquareAhead then uses to
 * add a square that the same slide completes. Runs and movers must still fit the board, since the
 * pieces are fetched from it again.
 */
#include "Classes/game/hint_patterns.h"

#include <algorithm>
#include <optional>

#include "Classes/splash/game_chess_layer.h"

namespace patterns {
namespace {

using Side = Opening::Side;
using enum Opening::Side;

// The order decides which square is shown, because both searches stop at the first complete one.
constexpr Cell kDiagonals[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
// The entries rely on the sides being numbered up, down, left, right.
constexpr Side kOpposite[] = {down, up, right, left};  // by side

// Two opposite sides, and the two from which a piece can be moved between them, the preferred one first.
struct Line {
  Side ends[2];
  Side entries[2];
};
constexpr Line kColumn{{up, down}, {left, right}};
constexpr Line kRow{{left, right}, {up, down}};

bool matches(const GameObject* piece, const TileType& type) {
  return piece && piece->isCrashRuleEnable() && piece->isSimilar(type);
}

GameObject* pieceOf(const Opening& opening, Side side, int distance = 1) {
  return opening.board->getObjectOf(opening.cell + Opening::kTowards[side] * distance);
}

// A piece that enters from the left moves right, so the direction is the reverse of the side's.
Cell moveFrom(Side side) { return -Opening::kTowards[side]; }

void addRun(Objects& hint, const Opening& opening, Side side) {
  for (int distance = 1; distance <= opening.run[side]; ++distance)
    hint.emplace_back(pieceOf(opening, side, distance));
}

void addMissing(Objects& hint, const Objects& pieces) {
  for (const auto& piece : pieces)
    if (!contains(hint, piece.get())) hint.push_back(piece);
}

// The caller must have checked that this entry has a mover. It goes last, and
// GamePromper::count3PromptsScore relies on the runs standing before it.
Objects runsAndMover(const Opening& opening, std::initializer_list<Side> runs, Side entry) {
  Objects hint;
  for (const Side side : runs) addRun(hint, opening, side);
  hint.emplace_back(opening.mover[entry]);
  return hint;
}

Objects closeLine(const Opening& opening, const Line& line, Cell& move) {
  for (const Side entry : line.entries) {
    if (!opening.mover[entry]) continue;
    move = moveFrom(entry);
    return runsAndMover(opening, {line.ends[0], line.ends[1]}, entry);
  }
  return {};
}

Objects four(const Opening& opening, const Line& line, Cell& move) {
  // The mover is the fourth piece: 1 on the left and 2 on the right make 3 without it.
  if (opening.run[line.ends[0]] + opening.run[line.ends[1]] != 3) return {};
  return closeLine(opening, line, move);
}

// The second arm stands at right angles to the first. Two arms of 2 and the cell between them make
// five.
std::optional<Side> secondArm(const Opening& opening, Side first) {
  constexpr Side kChoices[][2] = {{left, right}, {left, right}, {up, down}, {down, up}};  // by the first
  for (const Side second : kChoices[first])
    if (opening.run[second] >= 2) return second;
  return {};
}

}  // namespace

int runLength(const GameChessLayer& board, Cell cell, const TileType& type, Cell direction) {
  // The starting cell is not counted, whatever stands on it. Without the test for kNoStep, a
  // matching piece there would keep the loop running for ever.
  int length = 0;
  while (direction != kNoStep && matches(board.getObjectOf(cell += direction), type)) ++length;
  return length;
}

Objects restOfSquare(const GameChessLayer& board, Cell cell, const TileType& type, Cell diagonal) {
  GameObject* const pieces[] = {board.getObjectOf(cell + diagonal),
                                board.getObjectOf(cell + Cell{diagonal.x, 0}),
                                board.getObjectOf(cell + Cell{0, diagonal.y})};
  if (!std::ranges::all_of(pieces, [&](const GameObject* piece) { return matches(piece, type); })) return {};
  return Objects(std::begin(pieces), std::end(pieces));
}

// A column that is long enough decides, also when nothing can be moved into it.
Objects five(const Opening& opening, Cell& move) {
  for (const Line& line : {kColumn, kRow})
    if (opening.run[line.ends[0]] >= 2 && opening.run[line.ends[1]] >= 2)
      return closeLine(opening, line, move);
  return {};
}

Objects corner(const Opening& opening, Cell&) {
  for (const Side first : Opening::kSides) {
    if (opening.run[first] < 2) continue;
    const std::optional<Side> second = secondArm(opening, first);
    if (!second) continue;
    // A mover out of either arm would break that arm, so only the two other sides will do. If
    // neither has one, the search goes on with another first arm.
    for (const Side entry : Opening::kSides)
      if (entry != first && entry != *second && opening.mover[entry])
        return runsAndMover(opening, {first, *second}, entry);
  }
  return {};
}

// The mover comes from opposite the stem. The hint shows the whole run on its side too.
Objects tee(const Opening& opening, Cell& move) {
  if (std::ranges::count(opening.run, 0) > 0) return {};
  // There is no break, so the last stem that fits sets move. With 2 above and 1 on each other
  // side, the piece from below moves up and completes the T. The test after the loop needs move to
  // come in as kNoStep.
  for (const Side stem : Opening::kSides)
    if (opening.run[stem] == 2 && opening.mover[kOpposite[stem]]) move = moveFrom(kOpposite[stem]);
  if (move == kNoStep) return {};
  Objects hint;
  for (const Side side : Opening::kSides) addRun(hint, opening, side);
  return hint;
}

// Only the first square that lacks nothing but this cell is tried. Both movers are shown, if it has two.
Objects square(const Opening& opening, Cell& move) {
  for (const Cell diagonal : kDiagonals) {
    const Side across = diagonal.x > 0 ? right : left;
    const Side along = diagonal.y > 0 ? up : down;
    if (opening.run[across] == 0 || opening.run[along] == 0) continue;
    const Objects rest = restOfSquare(*opening.board, opening.cell, *opening.colour, diagonal);
    if (rest.empty()) continue;

    Objects hint;
    // Only the sides outside the square can supply a piece. With two movers, move keeps the
    // direction of the second.
    for (const Side entry : {kOpposite[across], kOpposite[along]}) {
      if (!opening.mover[entry]) continue;
      hint.emplace_back(opening.mover[entry]);
      move = moveFrom(entry);
    }
    if (hint.empty()) return hint;
    // Whole runs are shown, also where they reach beyond the square. They already hold its two
    // straight neighbours, so only the diagonal piece is added after them.
    addRun(hint, opening, across);
    addRun(hint, opening, along);
    addMissing(hint, rest);
    return hint;
  }
  return {};
}

Objects fourInARow(const Opening& opening, Cell& move) { return four(opening, kRow, move); }

Objects fourInAColumn(const Opening& opening, Cell& move) { return four(opening, kColumn, move); }

std::vector<Objects> threes(const Opening& opening) {
  std::vector<Objects> found;
  for (const Side pair : Opening::kSides) {
    if (opening.run[pair] != 2) continue;
    for (const Side entry : Opening::kSides)
      if (entry != pair && opening.mover[entry]) found.push_back(runsAndMover(opening, {pair}, entry));
  }

  // Between two single pieces: into a column from either side, or else into a row from one.
  if (opening.run[up] == 1 && opening.run[down] == 1) {
    for (const Side entry : kColumn.entries)
      if (opening.mover[entry]) found.push_back(runsAndMover(opening, {up, down}, entry));
  } else if (opening.run[left] == 1 && opening.run[right] == 1) {
    // Needed only for the call; lines of three do not report their direction.
    Cell move;
    if (Objects hint = closeLine(opening, kRow, move); !hint.empty()) found.push_back(std::move(hint));
  }
  return found;
}

void addSquareAhead(Objects& hint, const Opening& opening, Cell move) {
  for (const Cell diagonal : kDiagonals) {
    // Keeps the two diagonals on the side towards which the piece moves. For a move of {1, 0}
    // these are {1, 1} and {1, -1}; the squares behind would include the cell that the mover
    // leaves.
    if (diagonal.x != move.x && diagonal.y != move.y) continue;
    const Objects rest = restOfSquare(*opening.board, opening.cell, *opening.colour, diagonal);
    if (!rest.empty()) return addMissing(hint, rest);
  }
}

}  // namespace patterns
