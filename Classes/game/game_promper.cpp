/*
 * Searches the board for moves worth suggesting and ranks them. Swaps of two fruits are looked up
 * directly on the pieces. For shapes, findOpenings first notes for each touchable piece's cell how
 * far each neighbouring colour runs on the four sides and which neighbour could slide in; the
 * functions in patterns then turn these openings into hints. getBestPrompts goes through
 * kPriorities by rank and fills up with scored lines of three. Openings point into the pieces, so
 * they must not be kept once the board changes.
 */
#include "Classes/game/game_promper.h"

#include <algorithm>
#include <iterator>

#include "Classes/game/game_manage.h"
#include "Classes/game/hint_patterns.h"

namespace {

using Hint = GamePromper::Hint;
using Hints = GamePromper::Hints;

bool hasVariant(const TileType& type, std::string_view variant) { return type.variant() == variant; }
bool rainbow(const TileType& type) { return type.name() == std::string_view(kRainbow); }
bool diamond(const TileType& type) { return hasVariant(type, fruit::kDiamond); }
bool diagonals(const TileType& type) { return hasVariant(type, fruit::kDiagonals); }
bool line(const TileType& type) { return hasVariant(type, fruit::kRow) || hasVariant(type, fruit::kColumn); }
bool plainOrRainbow(const TileType& type) { return hasVariant(type, fruit::kPlain); }

// Either two fruits to swap, or a shape to make.
struct Priority {
  bool (*first)(const TileType&) = nullptr;
  bool (*second)(const TileType&) = nullptr;
  // When this is set, hintsOfRank uses it alone and ignores the two tests.
  Hint (*shape)(const Opening&, Cell& move) = nullptr;
};

// By rank.
constexpr Priority kPriorities[] = {
    {rainbow, rainbow},
    {rainbow, diamond},
    {rainbow, diagonals},
    {rainbow, line},
    {.shape = patterns::five},
    {.shape = patterns::corner},
    {.shape = patterns::tee},
    {.shape = patterns::square},
    {.shape = patterns::fourInARow},
    {.shape = patterns::fourInAColumn},
    {diamond, diamond},
    {diamond, diagonals},
    {diamond, line},
    {diagonals, diagonals},
    {diagonals, line},
    {line, line},
    {rainbow, plainOrRainbow},
};

// Counted for each piece, so a wanted line of three gains 150, still less than the 200 of a single
// line piece.
constexpr int kWantedPieceScore = 50;

int specialPieceScore(const TileType& type) {
  if (diamond(type)) return 400;
  if (diagonals(type)) return 300;
  return line(type) ? 200 : 0;
}

// The types of the pieces around a cell that can match, each colour once. Null fills the rest.
std::array<const TileType*, 4> coloursAround(const GameManage& board, Cell cell) {
  std::array<const TileType*, 4> colours{};
  // Only the entries before end are compared, so the null ones are never dereferenced.
  auto end = colours.begin();
  for (const Cell direction : Opening::kTowards) {
    const GameObject* piece = board.getObjectOf(cell + direction);
    if (piece && piece->isCrashRuleEnable() &&
        std::none_of(colours.begin(), end, [&](const TileType* known) { return piece->isSimilar(*known); }))
      *end++ = &piece->getTileType();
  }
  return colours;
}

Hints shapesIn(const std::vector<Opening>& openings, const GamePromper::Pattern& pattern) {
  Hints hints;
  for (const Opening& opening : openings) {
    Cell move = kNoStep;
    Hint hint = pattern(opening, move);
    if (hint.size() < 3) continue;
    // The corner pattern and the lines of three leave move at kNoStep, so their hints are not
    // extended by a square.
    if (hint.size() > 3 && move != kNoStep) patterns::addSquareAhead(hint, opening, move);
    hints.push_back(std::move(hint));
  }
  return hints;
}

}  // namespace

GamePromper::GamePromper(GameManage* board, TypeTest test)
    : gameManage(board), customTypeTest(std::move(test)) {}

Hints GamePromper::getBestPrompts(unsigned count) const {
  const size_t wanted = std::max(count, 1u);
  const Openings openings = findOpenings();
  Hints best;
  const auto take = [&](Hints found) {
    // Cuts the batch to the places still free. Since best never outgrows wanted, the subtraction
    // cannot wrap: with 3 wanted and 2 listed, one hint of the batch stays.
    found.resize(std::min(found.size(), wanted - best.size()));
    std::ranges::move(found, std::back_inserter(best));
  };

  for (size_t rank = 0; rank < std::size(kPriorities); ++rank) {
    take(hintsOfRank(rank, openings));
    if (best.size() == wanted) return best;
  }
  Hints threes = linesOfThree(openings);
  // Stable, so lines with equal scores keep the order in which the board was searched.
  std::stable_sort(threes.begin(), threes.end(),
                   [this](const Hint& a, const Hint& b) { return comparePrompts(a, b); });
  take(std::move(threes));
  return best;
}

bool GamePromper::canSlideWith(const GameObject* a, const GameObject* b) const {
  return a && b && a->canTouch() && b->canTouch() && gameManage->isLinkable(a->getPos(), b->getPos());
}

bool GamePromper::canSlideBy(const GameObject* piece, Cell direction) const {
  // The piece is tested here as well, because its position is read before canSlideWith could
  // reject a null.
  return piece && canSlideWith(piece, gameManage->getObjectOf(piece->getPos() + direction));
}

Hints GamePromper::hintsOfRank(size_t rank) const { return hintsOfRank(rank, findOpenings()); }

Hints GamePromper::hintsOfRank(size_t rank, const Openings& openings) const {
  // The rank is a plain index, and the getPriority methods in the header pass fixed numbers. A row
  // added or moved in kPriorities shifts what they find.
  const Priority& priority = kPriorities[rank];
  if (priority.shape) return shapesIn(openings, priority.shape);
  return swapsOf(priority.first,
                 [&](const TileType&, const TileType& other) { return priority.second(other); });
}

// --- Swaps of two fruits

Hints GamePromper::swapsOf(const TypeTest& first, const PairTest& pair) const {
  Hints hints;
  for (GameObject* piece : gameManage->getAllObjects()) {
    const TileType& type = piece->getTileType();
    if (!first(type) || !type.isFruit()) continue;
    for (const Cell direction : {kUp, kDown, kRight, kLeft}) {
      GameObject* other = gameManage->getObjectOf(piece->getPos() + direction);
      // canSlideWith has to come first: it turns away a null neighbour before its type is read.
      if (!canSlideWith(piece, other) || !other->getTileType().isFruit() || !pair(type, other->getTileType()))
        continue;
      // Two neighbouring diamonds A and B are met twice, as {A, B} from A and as {B, A} from B;
      // the second is dropped here. All four directions are still needed, since with unlike types
      // only one of the two passes the first test.
      if (Hint hint{piece, other}; !_hasSwapPrompt(hints, hint)) hints.push_back(std::move(hint));
    }
  }
  return hints;
}

Hints GamePromper::_getRainbowSwapPrompt(const TypeTest& partner) const {
  return swapsOf(rainbow, [&](const TileType&, const TileType& other) { return partner(other); });
}

Hints GamePromper::_getEffectSwapPrompt(const PairTest& pair) const {
  return swapsOf([](const TileType&) { return true; }, pair);
}

bool GamePromper::_hasSwapPrompt(const Hints& listed, const Hint& pair) {
  // The comparison reads as many pieces from the listed hint as the pair has, so that hint must
  // hold at least two. Their order does not matter.
  return pair.size() == 2 && std::ranges::any_of(listed, [&](const Hint& hint) {
           return hint.size() >= 2 && std::is_permutation(pair.begin(), pair.end(), hint.begin());
         });
}

// --- Shapes

// Gathered once for all the searches. Every shape needs its colour on two sides at least.
GamePromper::Openings GamePromper::findOpenings() const {
  Openings openings;
  for (const GameObject* piece : gameManage->getAllObjects()) {
    if (!piece->canTouch()) continue;
    const Cell cell = piece->getPos();
    for (const TileType* colour : coloursAround(*gameManage, cell)) {
      if (!colour) break;
      Opening opening{gameManage, cell, colour};
      for (const Opening::Side side : Opening::kSides)
        opening.run[side] = patterns::runLength(*gameManage, cell, *colour, Opening::kTowards[side]);
      // With the colour on one side only, the piece to slide in would have to come from the very
      // run that it should extend.
      if (std::ranges::count(opening.run, 0) > 2) continue;
      for (const Opening::Side side : Opening::kSides) {
        GameObject* neighbour = gameManage->getObjectOf(cell + Opening::kTowards[side]);
        // A run counts matching pieces even if they cannot be moved. The mover stays null in that
        // case, so patterns must check it separately.
        if (opening.run[side] > 0 && canSlideWith(neighbour, piece)) opening.mover[side] = neighbour;
      }
      openings.push_back(opening);
    }
  }
  return openings;
}

Hints GamePromper::_getPromptsOf(const Pattern& pattern) const { return shapesIn(findOpenings(), pattern); }

Hints GamePromper::getAll3Prompts() const { return linesOfThree(findOpenings()); }

Hints GamePromper::linesOfThree(const Openings& openings) const {
  return shapesIn(
      openings, [this](const Opening& opening, Cell&) { return getBest3Prompt(patterns::threes(opening)); });
}

Objects GamePromper::getSimilarObjectsOf(Cell cell, const TileType& type, Cell direction) const {
  Objects run;
  const int length = patterns::runLength(*gameManage, cell, type, direction);
  for (int distance = 1; distance <= length; ++distance)
    run.emplace_back(gameManage->getObjectOf(cell + direction * distance));
  return run;
}

Objects GamePromper::getSimilarObjectsOfTian(Cell cell, const TileType& type, Cell diagonal) const {
  return patterns::restOfSquare(*gameManage, cell, type, diagonal);
}

// --- Scores of lines of three

int GamePromper::count3PromptsScore(const Hint& hint) const {
  if (hint.size() != 3) return 0;
  // The first piece answers for the whole line. An empty test means that nothing is wanted.
  const bool isWanted = customTypeTest && customTypeTest(hint[0]->getTileType());
  int score = 0;
  for (const auto& piece : hint)
    score += specialPieceScore(piece->getTileType()) + (isWanted ? kWantedPieceScore : 0);

  const auto rowOf = [&](size_t index) { return gameManage->iPos2TilePos(hint[index]->getPos()).y; };
  const bool isHorizontal = rowOf(0) == rowOf(1) || rowOf(0) == rowOf(2);
  // The mover stands last in the hint, so a horizontal line is rated by the row of a piece already
  // in it: row 5 adds 2 * 5 + 1 = 11. A vertical line takes the largest row of all three, mover
  // included: rows 3, 4 and 6 add 3 * 6 = 18.
  return score + (isHorizontal ? 2 * rowOf(1) + 1 : 3 * std::max({rowOf(0), rowOf(1), rowOf(2)}));
}

bool GamePromper::comparePrompts(const Hint& a, const Hint& b) const {
  return count3PromptsScore(a) > count3PromptsScore(b);
}

Hint GamePromper::getBest3Prompt(const Hints& hints) const {
  const auto best =
      std::ranges::min_element(hints, [this](const Hint& a, const Hint& b) { return comparePrompts(a, b); });
  // The order puts higher scores first, so the minimum is the best hint. Without candidates the
  // result is empty, and shapesIn drops it.
  return best == hints.end() ? Hint{} : *best;
}
