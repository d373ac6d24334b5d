/*
 * Picks a move by giving each possible swap a number and keeping the highest. A judge tries a swap
 * on the live board, adds up what the matches and the blasts they set off would hit, and puts the
 * pieces back. Combinations of special pieces are valued without a trial. Tiles already counted
 * for a swap are remembered, so the values of one swap depend on a set that is cleared before the
 * next.
 */
#include "host/level_report/bot.h"

#include <set>

#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/scene/modes/juice_cup.h"
#include "Classes/scene/play/base_game_layer.h"

namespace host {
namespace {

// What a move is worth, in plain fruits that nobody wants.
constexpr int kTarget = 8;
constexpr int kObstacle = 4;
constexpr int kCombination = 100;
constexpr int kChestnutStep = 8;
constexpr int kChestnutFreed = 60;

int worthOf(Shape shape) {
  switch (shape) {
    case Shape::plain:
      return 0;
    case Shape::line:
    case Shape::square:
      return 12;
    case Shape::corner:
    case Shape::tee:
      return 16;
    case Shape::five:
      return 40;
  }
  return 0;
}

Tiles blastOf(const GameManage& board, const GameTile& piece) {
  const TileType& type = piece.getTileType();
  const Cell cell = piece.getPos();
  if (!type.isFruit()) return {};
  if (type.variant() == fruit::kRow) return board.getElemOfLine(cell.y);
  if (type.variant() == fruit::kColumn) return board.getElemOfRow(cell.x);
  if (type.variant() == fruit::kDiamond) return board._getRhombicObjects(cell);
  return type.variant() == fruit::kDiagonals ? board.getElemOfDiagonal(cell) : Tiles{};
}

// Much cheaper than a look at the whole board, which most swaps are not worth.
bool hasMatchAt(const GameManage& board, Cell cell) {
  // Where a match that includes the cell can begin, seen from its lower left piece: up to two
  // cells to the left for a row, up to two below for a column, and (-1,-1) for a square with the
  // cell at its upper right.
  constexpr Cell kBeginnings[] = {{0, 0}, {-1, 0}, {-2, 0}, {0, -1}, {0, -2}, {-1, -1}};
  return std::ranges::any_of(kBeginnings, [&](Cell offset) {
    GameObject* first = board.getObjectOf(cell + offset);
    return first && first->isCrashRuleEnable() && !board.getCrashObjectsOf(first, {1, 1}).empty();
  });
}

class Judge {
 public:
  explicit Judge(BaseGameLayer& level) : level_(level), board_(level.board()) {
    // Collected once for each judge, so a judge should not be kept from one move to the next: a
    // cup may have been hidden since.
    for (const auto& child : level.children())
      if (auto* cup = dynamic_cast<const JuiceCup*>(child.get()); cup && cup->isVisible())
        cups_.push_back(cup);
  }

  // 0 for a swap that the board would refuse.
  int worthOfSwap(GameObject* a, GameObject* b) {
    hit_.clear();
    if (GameManage::canCombine(a->getTileType(), b->getTileType())) return worthOfCombining(*a, *b);
    // Before the swap, because it reads where the pieces and what lies below them are now.
    const int ofChestnuts = chestnutGain(*a, b->getPos()) + chestnutGain(*b, a->getPos());
    // This changes the real board. Nothing may return before the second swapObject(), or the
    // pieces stay exchanged.
    board_.swapObject(a, b);
    int worth = 0;
    // At least 1, since 0 means a refused swap. Three unwanted fruits are worth 3; if the swap
    // also lifts a chestnut by one row, that is 3 - 8, and the result is 1.
    if (hasMatchAt(board_, a->getPos()) || hasMatchAt(board_, b->getPos()))
      worth = std::max(1, worthOfMatches() + ofChestnuts);
    board_.swapObject(a, b);
    return worth;
  }

 private:
  int worthOfCombining(const GameObject& a, const GameObject& b) {
    // With a rainbow the other piece decides. If that one has an effect, the value is flat; a
    // plain one is valued by all the pieces of its type on the board.
    const GameObject& partner = fruit::isRainbow(a.getTileType()) ? b : a;
    if (GameManage::_getEffectType(partner.getTileType()) != EffectType::none) return kCombination;
    int worth = 1;
    // Juice is added here because worthOfHit() counts it only for pieces that have a blast.
    for (const auto& piece : board_.getCrashObjectsOfType(partner.getTileType()))
      worth += worthOfHit(piece.get()) + worthOfJuice(*piece);
    return worth;
  }

  int worthOfMatches() {
    int worth = 0;
    for (const Objects& group : board_.devideObjects(board_.getShapeCrashObjects())) {
      const int ofShape = worthOf(board_.checkEffectType(group));
      // A shape in a colour that a cup takes counts three times: a line is then worth 36 instead
      // of 12.
      worth += worthOfJuice(*group.front()) > 0 ? 3 * ofShape : ofShape;
      // The topmost tile of the cell counts, which may be something that covers the piece.
      for (const auto& piece : group) worth += worthOfHit(board_.getElemFromTop(piece->getPos()));
      for (const auto& neighbour : board_.getCollisions(group)) worth += worthOfHit(neighbour.get());
    }
    return worth;
  }

  // With all that it sets off. A tile counts once in a move.
  int worthOfHit(GameTile* tile) {
    // This also ends the recursion when two special pieces lie in each other's blast.
    if (!tile || !hit_.insert(tile).second) return 0;
    int worth = level_.isBestCrashDest(tile) ? kTarget : tile->getTileType().isFruit() ? 1 : kObstacle;
    const Tiles blast = blastOf(board_, *tile);
    if (!blast.empty()) worth += 4 * worthOfJuice(*tile);
    for (const auto& reached : blast) worth += worthOfHit(reached.get());
    return worth;
  }

  // Only special pieces press juice, so the level does not name its colours as targets.
  int worthOfJuice(const GameTile& tile) const {
    const auto takes = [&tile](const JuiceCup* cup) { return cup->isCollectType(tile.getType()); };
    return std::ranges::any_of(cups_, takes) ? kTarget : 0;
  }

  // Downwards, or aside from a cell from which it can't fall.
  int chestnutGain(const GameObject& piece, Cell to) const {
    if (piece.getType() != kChestnut) return 0;
    // Each row down is worth 8; a move up is negative by as much.
    if (to.y != piece.getPosY()) return kChestnutStep * (piece.getPosY() - to.y);
    const GameObject* below = board_.getObjectOf(board_.getNextPos(piece.getPos()));
    // A cell without an object below counts as stuck too.
    return below && (below->canFall() || below->canPass()) ? 0 : kChestnutFreed;
  }

  BaseGameLayer& level_;
  GameManage& board_;
  std::vector<const JuiceCup*> cups_;  // that are not drunk yet
  std::set<const GameTile*> hit_;
};

}  // namespace

// Of equal swaps the lowest, since it stirs most of the board.
std::optional<Swap> bestSwap(BaseGameLayer& level) {
  GameManage& board = level.board();
  Judge judge(level);
  std::optional<Swap> best;
  int most = 0;
  for (const auto& piece : board.getGameTileList("object")->all<GameObject>()) {
    // Two directions are enough: the swap to the left or down is the same pair seen from its other
    // piece.
    for (const Cell step : {kRight, kUp}) {
      const Swap swap{piece->getPos(), piece->getPos() + step};
      GameObject* partner = board.getObjectOf(swap.to);
      // worthOfSwap() dereferences both pieces, so this test has to come first.
      if (!board.getPromper()->canSlideWith(piece.get(), partner)) continue;
      const int worth = judge.worthOfSwap(piece.get(), partner);
      // Only a higher value replaces the best, so among equals the order of the tile list decides.
      // A value of 0 is never chosen.
      if (worth <= most) continue;
      most = worth;
      best = swap;
    }
  }
  return best;
}

}  // namespace host
