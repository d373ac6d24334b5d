// One settle pass: crushes whatever is due on a board on which nothing falls any more.

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/splash/board_timings.h"

using engine::Held;

namespace {

constexpr float kCrushMargin = 0.01f;  // the lock outlasts the crushes
constexpr float kPauseAfterCrush = 0.15f;
constexpr float kLongestShakeWait = 0.8f;

// --- What goes off without a match

bool burstOpenDragonFruits(GameManage& board) {
  bool burst = false;
  for (GameObject* object : board.getAllObjects()) {
    if (object->getTileType().name() != kOpenDragonFruit || !object->isCrashEffectEnable()) continue;
    board.crashObject(object, DURATION_CRASH, CrashKind::effect, "", "");
    burst = true;
  }
  return burst;
}

bool clearColours(GameManage& board) {
  bool cleared = false;
  // Does not stop at the first success, so all that are due go off in the same pass.
  for (GameTile* surface : *board.getGameTileList("surface"))
    if (dynamic_cast<ColorClear*>(surface) && board.checkColorClear(surface)) cleared = true;
  return cleared;
}

// --- The neighbours of a match

void hitPlatterOf(GameManage& board, const GameTile* part) {
  if (Platter* platter = board.getPlatterOf(part))
    board.crashPlatter(platter, DURATION_CRASH, CrashKind::neighbour);
}

// Sorts the neighbour by class. A gift box answers only to its own colour: fruits of kind 03 hit a
// box of variant 03. A Guodong answers to any fruit and is also given the name of that fruit's
// plain form. Other tiles get an empty name and decide for themselves.
void hitNeighbour(GameManage& board, GameTile* tile, const TileType& matched) {
  if (dynamic_cast<Pinpan*>(tile)) {
    hitPlatterOf(board, tile);
  } else if (dynamic_cast<GiftBox*>(tile)) {
    if (matched.isFruit() && matched.kind() == tile->getTileType().variant()) hitPlatterOf(board, tile);
  } else if (dynamic_cast<Guodong*>(tile)) {
    if (matched.isFruit())
      board.crashCollisionFromChess(tile, DURATION_CRASH, matched.withVariant(fruit::kPlain).name(),
                                    matched.name());
  } else {
    board.crashCollisionFromChess(tile, DURATION_CRASH, "", matched.name());
  }
}

// --- Matches of obstacles

void crushMatched(GameManage& board, GameObject* piece, const char* turnInto) {
  board.crashFromTop(piece, DURATION_CRASH, CrashKind::match, turnInto, "");
}

// Some of the group, from its centre outwards, become something else; the others are crushed.
struct Merge {
  const char* result;
  size_t mostResults;  // three pieces give one, and each further piece one more
  bool resultsGather;  // they too fly to the centre
};
// Five coconuts or more give three results, and all of the group fly together.
constexpr Merge kCoconutMerge{kCoconutJuice, 3, true};
// Four dragon fruits or more give two results, which stay on their own cells while the others fly.
constexpr Merge kDragonFruitMerge{kOpenDragonFruit, 2, false};

void merge(GameManage& board, const Objects& group, const Merge& rule) {
  const GameObject* middle = GameManage::_getCentre(group);  // a huge group has none
  const Cell centre = (middle ? middle : group.front().get())->getPos();
  // Sizes are unsigned, so the group counts as three at least before 2 is taken off. Four coconuts
  // give min(4 - 2, 3) = 2.
  const size_t results = std::min(std::max<size_t>(group.size(), 3) - 2, rule.mostResults);
  Objects crushed = group;
  // The centre is found anew among those that are left, so the results are picked from the middle
  // outwards.
  for (size_t i = 0; i < results; ++i) std::erase(crushed, GameManage::_getCentre(crushed));

  for (const Held<GameObject>& piece : group) {
    const bool turns = !contains(crushed, piece.get());
    crushMatched(board, piece.get(), turns ? rule.result : "");
    if (piece->getPos() != centre && (!turns || rule.resultsGather)) board.gatherAt(*piece, centre);
  }
}

void crushObstacles(GameManage& board, const Objects& group, const TileType& type) {
  const auto isWhole = [&type](const char* kind) { return type.kind() == kind && type.variant() == "01"; };
  constexpr char kCoconut[] = "06", kCorn[] = "13", kDragonFruit[] = "19";

  if (CrashDelegate* delegate = board.getCrashDelegate())
    delegate->onShapeCrash(Shape::plain, static_cast<int>(group.size()));
  if (isWhole(kCoconut)) return merge(board, group, kCoconutMerge);
  if (isWhole(kDragonFruit)) return merge(board, group, kDragonFruitMerge);
  // Exactly three whole corns leave cobs. A larger group is crushed without any.
  const bool leavesCobs = isWhole(kCorn) && group.size() == 3;
  for (const Held<GameObject>& piece : group) crushMatched(board, piece.get(), leavesCobs ? kCornCob : "");
}

// Such as the bounce of a landing. What lasts for ever has a tag of its own, and does not count.
bool isAnyPieceMoving(const GameManage& board) {
  for (const GameObject* object : board.getAllObjects())
    if (object->getSprite() && object->runs(object->getSprite()->tag())) return true;
  return false;
}

}  // namespace

// Returns true while the board is busy, either with a crush or with something still to wait for.
// The later checks are made only on a pass that crushed nothing.
bool GameManage::checkAllCrash(float seconds) {
  bool crushed = burstOpenDragonFruits(*this);
  crushed |= clearColours(*this);

  float lasts = DURATION_CRASH;
  for (const Objects& group : devideObjects(getShapeCrashObjects())) {
    // A copy, since crushing the group may change the type of its first piece while it is still
    // needed.
    const TileType type = group.front()->getTileType();
    // The neighbours are hit before the group itself is crushed.
    for (const Held<GameTile>& neighbour : getCollisions(group)) hitNeighbour(*this, neighbour.get(), type);
    if (type.isFruit())
      lasts = crashShapedFruits(group);
    else
      crushObstacles(*this, group, type);
    crushed = true;
  }
  crushed |= autoCrashPending && autoCrashObjects();

  if (!crushed) return isObjectShakeing(seconds) || checkOther();
  // When lasts equals DURATION_CRASH, the lock holds for that time plus 0.01 and 0.15 seconds.
  lockFor("crashObjects", std::max(DURATION_CRASH + kCrushMargin, lasts) + kPauseAfterCrush);
  return true;
}

bool GameManage::isObjectShakeing(float seconds) {
  shakeWaitTime += seconds;
  if (shakeWaitTime <= kLongestShakeWait && isAnyPieceMoving(*this)) return true;
  shakeWaitTime = 0;
  return false;
}

// The delegate is optional, and is asked only if checkCoala had nothing to do.
bool GameManage::checkOther() { return checkCoala() || (crashDelegate && crashDelegate->checkOtherCrush()); }
