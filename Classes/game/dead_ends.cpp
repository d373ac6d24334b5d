// Whether a move is left, and the reshuffle for when none is.

#include <algorithm>
#include <iterator>

#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/random_index.h"

namespace {

constexpr Cell kDirections[] = {kUp, kDown, kLeft, kRight};
constexpr Cell kDiagonals[] = {{1, 1}, {-1, 1}, {1, -1}, {-1, -1}};

// Two thirds of a line, seen from its left or lower piece.
struct OpenLine {
  Cell partner;
  Cell gap;
};
// Each line is listed from one end only, since isCrashAble asks every piece and so meets that end
// too. With the piece at x = 3, the first entry means a partner at 4 and a gap at 2.
constexpr OpenLine kOpenLines[] = {
    {kRight, kLeft}, {kRight, kRight * 2}, {kRight * 2, kRight},  // _XX  XX_  X_X
    {kUp, kDown},    {kUp, kUp * 2},       {kUp * 2, kUp},
};

bool isRainbowPiece(const GameObject& piece) { return piece.getTileType().name() == kRainbow; }
bool canMatch(const GameObject* piece) { return piece && piece->isCrashRuleEnable(); }

// The moves in which one piece takes part.
class MovesOf {
 public:
  MovesOf(const GameManage& board, const GameObject& piece) : board_(board), piece_(piece) {}

  // A rainbow piece without the flag for matching makes no line, but can still be swapped with a fruit.
  bool any() const {
    return canMatch(&piece_) ? makeLine() || keepSquare() || combine() : isRainbowPiece(piece_) && combine();
  }

 private:
  bool makeLine() const {
    return std::ranges::any_of(kOpenLines, [&](const OpenLine& line) {
      const GameObject* partner = at(line.partner);
      if (!canMatch(partner) || !piece_.isSimilar(partner->getTileType())) return false;
      return std::ranges::any_of(kDirections, [&](Cell step) {
        // Asks the four neighbours of the gap for a third alike piece. The piece itself and its
        // partner are left out, as moving either would break the pair: a gap at kRight * 2 with
        // step kRight leads back to a partner at kRight.
        const Cell from = line.gap - step;
        return from != kNoStep && from != line.partner && slidesIn(from, step);
      });
    });
  }

  // Only a square that stands already. One that a move would make needs no test of its own where nothing is
  // in the way: a piece of the square can slide into the same gap and make a line.
  bool keepSquare() const {
    return std::ranges::any_of(kDiagonals, [&](Cell diagonal) {
      const Cell across{diagonal.x, 0}, along{0, diagonal.y};
      // The square outlasts the move because a fifth alike piece takes this corner's place. For
      // the diagonal (1, 1) the square also has (1, 0) and (0, 1), and the fifth piece comes from
      // (0, -1) or (-1, 0).
      return isAlike(diagonal) && isAlike(across) && isAlike(along) &&
             (slidesIn(-along, along) || slidesIn(-across, across));
    });
  }

  bool combine() const {
    return std::ranges::any_of(kDirections, [&](Cell direction) {
      const GameObject* other = at(direction);
      return board_.getPromper()->canSlideWith(&piece_, other) &&
             GameManage::canCombine(piece_.getTileType(), other->getTileType());
    });
  }

  const GameObject* at(Cell offset) const { return board_.getObjectOf(piece_.getPos() + offset); }
  bool isAlike(Cell offset) const {
    const GameObject* other = at(offset);
    return canMatch(other) && other->isSimilar(piece_.getTileType());
  }
  bool slidesIn(Cell from, Cell step) const {
    return isAlike(from) && board_.getPromper()->canSlideBy(at(from), step);
  }

  const GameManage& board_;
  const GameObject& piece_;
};

// What a reshuffle moves.
Objects looseFruitsOf(const GameManage& board) {
  Objects fruits;
  for (GameObject* piece : board.getAllObjects())
    if (piece->canTouch() && GameManage::isBaseFruit(piece)) fruits.emplace_back(piece);
  return fruits;
}

// Each fruit changes places with one other; of an odd number, one stays.
void swapInRandomPairs(GameManage& board, Objects& fruits) {
  // Draws from the fruits not yet placed: of five, i = 2 picks one of the indices 2 to 4. The
  // random index must stay below its argument, or this would read past the end.
  for (size_t i = 0; i < fruits.size(); ++i)
    std::swap(fruits[i], fruits[i + randomIndexByRemainder(fruits.size() - i)]);
  // The 1 is added on the left, since size() - 1 would wrap round for an empty list.
  for (size_t i = 0; i + 1 < fruits.size(); i += 2) board.swapObject(fruits[i].get(), fruits[i + 1].get());
}

std::set<std::string> typesOf(const Objects& pieces) {
  std::set<std::string> types;
  for (const auto& piece : pieces) types.insert(piece->getType());
  return types;
}

}  // namespace

bool GameManage::isCrashAble() const {
  for (const GameObject* piece : getAllObjects())
    if (MovesOf(*this, *piece).any()) return true;
  return false;
}

// Counts loose fruits alone, so a board without them is a dead end too. So is one with two fruits
// in each of five colours, as a line needs three.
bool GameManage::isDeadEnd() const {
  if (reshuffleFailed) return true;
  const Objects fruits = looseFruitsOf(*this);
  const auto slides = [&](const auto& piece) {
    return std::ranges::any_of(kDirections,
                               [&](Cell step) { return promper->canSlideBy(piece.get(), step); });
  };
  const auto isEnoughForALine = [&](const std::string& element) {
    const TileType colour(element);
    return std::ranges::count_if(fruits, [&](const auto& piece) { return piece->isSimilar(colour); }) >= 3;
  };
  return std::ranges::none_of(fruits, slides) || std::ranges::none_of(elements, isEnoughForALine);
}

// Takes away the candidates that would complete a line or a square at the cell with its present
// neighbours. The result can be empty.
std::set<std::string> GameManage::_genFruitTypeRange(Cell cell,
                                                     const std::set<std::string>& candidates) const {
  std::set<std::string> range = candidates;
  if (const auto* clearer = dynamic_cast<const ColorClear*>(getGameTileOf("surface", cell)))
    range.erase(TileType("fruit_01_01").withKind(clearer->getTileType().variant()).name());

  const auto fruitAt = [&](Cell offset) -> const GameObject* {
    const GameObject* piece = getObjectOf(cell + offset);
    return piece && piece->getTileType().isFruit() && piece->isCrashRuleEnable() ? piece : nullptr;
  };
  const auto areAlike = [&](Cell a, Cell b) {
    return fruitAt(a) && fruitAt(b) && fruitAt(a)->isSimilar(fruitAt(b)->getTileType());
  };
  // Call it only where areAlike has held for the offset, which proves that a fruit is there. The
  // plain name is erased, so a fruit of another variant bars its colour as well.
  const auto forbidColourAt = [&](Cell offset) {
    range.erase(fruitAt(offset)->getTileType().withVariant(fruit::kPlain).name());
  };

  for (const Cell side : kDirections)
    if (areAlike(side, side * 2)) forbidColourAt(side);
  // Here the cell is the middle of the line. kDown and kRight would only test the same two pairs
  // again.
  for (const Cell side : {kUp, kLeft})
    if (areAlike(side, -side)) forbidColourAt(side);
  for (const Cell diagonal : kDiagonals) {
    const Cell across{diagonal.x, 0}, along{0, diagonal.y};
    if (areAlike(diagonal, across) && areAlike(across, along)) forbidColourAt(diagonal);
  }
  return range;
}

void GameManage::avoidMatchAt(GameObject* piece, const std::set<std::string>& colours) {
  const std::set<std::string> range = _genFruitTypeRange(piece->getPos(), colours);
  // With an empty range the piece keeps its type, even if that makes a match.
  if (range.empty() || range.contains(piece->getType())) return;
  const std::string& type =
      *std::next(range.begin(), static_cast<std::ptrdiff_t>(randomIndexByRemainder(range.size())));
  piece->setType(type);
  setSpriteOf(piece->getPos(), type);
}

// Without recolouring, a pass will do if it leaves a move or a ready match, and failure puts every
// fruit back. With recolouring only a move counts, and failure keeps the last arrangement and
// makes isDeadEnd true.
void GameManage::resortChess(bool recolour) {
  Objects fruits = looseFruitsOf(*this);
  std::vector<std::pair<GameObject*, Cell>> places;
  for (const auto& piece : fruits) places.emplace_back(piece.get(), piece->getPos());
  // Shifts each bubble by the way from its old cell to the new one, so it must run just once,
  // after the last pass.
  const auto moveBubbles = [&] {  // the caller moves only the sprites
    for (const auto& [piece, cell] : places)
      if (engine::Node* bubble = piece->paintNode())
        bubble->setPosition(bubble->position() + getPositionAt(piece->getPos() - cell));
  };

  for (int pass = 0; pass < kMostPasses; ++pass) {
    swapInRandomPairs(*this, fruits);
    if (recolour) {
      // Collected before the loop below changes a type, so a pass brings in no colour that the
      // fruits did not have.
      const std::set<std::string> colours = typesOf(fruits);
      for (const auto& piece : fruits) avoidMatchAt(piece.get(), colours);
    }
    if (isCrashAble() || (!recolour && !getShapeCrashObjects().empty())) return moveBubbles();
  }

  if (recolour) {
    reshuffleFailed = true;  // or the level would ask for one reshuffle after the other
    return moveBubbles();
  }
  // Each swap brings a piece home for good, as no two share a home cell. If A, B, C lie as C, A,
  // B, the first swap gives A, C, B and the second A, B, C. The bubbles have not moved yet, so
  // they need no undoing.
  for (const auto& [piece, cell] : places)
    if (piece->getPos() != cell) swapObject(piece, getObjectOf(cell));
}
