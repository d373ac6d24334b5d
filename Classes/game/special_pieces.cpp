// What a matched group of fruits becomes, and how a piece turns into another type.

#include <algorithm>
#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/random_index.h"
#include "Classes/game/skeletons.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/stage/actions.h"

using engine::Held;

namespace {

// The picture flies one layer above its trail and the leaves.
constexpr int kFlightZ = 10;
constexpr int kTrailZ = 9;
constexpr int kFirstVariantOfOtherClass = 8;  // the ladybug: up to there, fruits differ only in their blast

// The empty case is caught first, since a remainder by zero is undefined.
GameObject* anyOf(const std::vector<GameObject*>& pieces) {
  return pieces.empty() ? nullptr : pieces[randomIndexByRemainder(pieces.size())];
}

// For the shapes that make their special piece within the group.
TileType specialTypeOf(const TileType& type, Shape shape, const Objects& group) {
  // The one shape here that changes the kind too: fruit_03_01 becomes fruit_11_01, the rainbow
  // piece. The others keep the kind and change the variant.
  if (shape == Shape::five) return type.withKind(fruit::kRainbowKind).withVariant(fruit::kPlain);
  if (shape == Shape::tee) return type.withVariant(fruit::kDiagonals);
  if (shape == Shape::corner) return type.withVariant(fruit::kDiamond);
  // What remains here is a line. Its first two members tell its direction, so the group needs at
  // least two. The new piece clears at right angles to the match: four in a row make a column
  // piece.
  const bool horizontal = group[0]->getPosY() == group[1]->getPosY();
  return type.withVariant(horizontal ? fruit::kColumn : fruit::kRow);
}

bool isFreeToFly(const GameObject* member) {
  const auto* fruit = dynamic_cast<const Fruit*>(member);
  return fruit && fruit->canTouch() && !fruit->hasBubble();
}

// Tells the delegate which plain members went together with a special one. It has to run after the
// crashes, because a member counts by its running crush action; those that withstood the hit are
// left out. A group of plain pieces alone reports nothing.
void reportCrushedWithSpecial(CrashDelegate& delegate, const Objects& group) {
  Objects plain;
  bool withSpecial = false;
  for (const Held<GameObject>& member : group) {
    if (!member->runs(kCrushTag)) continue;
    if (GameManage::_getEffectType(member->getTileType()) == EffectType::none)
      plain.push_back(member);
    else
      withSpecial = true;
  }
  if (!withSpecial) return;
  for (const Held<GameObject>& member : plain)
    delegate.onMessage(BoardMessage::crushedWithSpecial, 0, 0, member.get());
}

}  // namespace

float GameManage::crashShapedFruits(const Objects& group) {
  const Shape shape = checkEffectType(group);
  if (crashDelegate) crashDelegate->onShapeCrash(shape, static_cast<int>(group.size()));

  // Chosen before the first crash, while the members still stand as they were matched.
  GameObject* destination = getSpecialDestination(group, shape);
  if (destination && shape == Shape::square) {
    raiseSparkle(group, destination->getTileType());
    // With no destination the loop below crashes the whole square and gathers nobody, for the new
    // piece arises elsewhere.
    destination = nullptr;
  } else if (destination) {
    // The type is worked out before the crash, which is given its name as the piece to leave
    // behind.
    const TileType special = specialTypeOf(destination->getTileType(), shape, group);
    crashFromTop(destination, DURATION_CRASH, CrashKind::match, special.name(), "");
  }

  // The plain ones first, so that they go as matched and not by the blast of a special member.
  for (const bool plain : {true, false}) {
    for (const Held<GameObject>& member : group) {
      // The first pass takes the base fruits, the second the rest. The destination has had its
      // crash already.
      if (member == destination || isBaseFruit(member.get()) != plain) continue;
      crashFromTop(member.get(), DURATION_CRASH, CrashKind::match, "", "");
      if (destination && isFreeToFly(member.get())) gatherAt(*member, destination->getPos());
    }
  }
  if (crashDelegate) reportCrushedWithSpecial(*crashDelegate, group);
  return DURATION_CRASH;
}

// The sprite is back at once, for whatever stays on its cell.
void GameManage::gatherAt(const GameObject& piece, Cell centre) {
  const Cell home = piece.getPos();
  // The difference of two cells, put through getPositionAt, serves as an offset in pixels. From
  // (2, 3) to (4, 3) it is that of cell (2, 0).
  engine::Action* there = engine::moveBy(DURATION_CRASH, getPositionAt(centre - home));
  // Holds the cell and not the piece, which may be gone when the flight ends; the sprite is handed
  // in by the action.
  engine::Action* back = engine::callWithNode(
      [this, home](engine::Node* sprite) { sprite->setPosition(spritePositionAt(home, sprite->anchor())); });
  piece.getSprite()->run(engine::sequence({there, back}), kGatherTag);
}

// Picks the member that turns special. After a swap two pieces are listed, and the first of them
// found in the group is taken, so the new piece appears where the player moved. A group that holds
// neither gets none. Without a swap the centre is used, provided transEnabled is set.
GameObject* GameManage::getSpecialDestination(const Objects& group, Shape shape) const {
  if (shape == Shape::plain) return nullptr;
  if (gameObjectsList.size() != 2) return transEnabled ? _getCentre(group) : nullptr;
  for (const Held<GameObject>& swapped : gameObjectsList)
    if (contains(group, swapped.get())) return swapped.get();
  return nullptr;
}

// --- The square: a sparkle rises from it and makes a line piece of another fruit

void GameManage::raiseSparkle(const Objects& square, const TileType& colour) {
  engine::Node* sparkle = engine::Particles::createFromFile("particle/fashelizi.plist");
  sparkle->setPosition(getTianCentre(square));
  // Invisible at first, it fades in for as long as the square takes to crash and is sent off after
  // that.
  sparkle->setOpacity(0);
  addChild(sparkle, kFlightZ);
  // The copied group holds its pieces, so sendSparkle can still compare against them once they
  // have left the board.
  const auto send = [this, sparkle, square, colour] { sendSparkle(sparkle, square, colour); };
  sparkle->run(engine::sequence({engine::fadeIn(DURATION_CRASH), engine::call(send)}));
}

void GameManage::sendSparkle(engine::Node* sparkle, const Objects& square, const TileType& colour) {
  audio_create_effect(static_cast<int>(Shape::square));
  // A plain fruit of the square's own kind is wanted; failing that, _getTianDest gives a random
  // base fruit, and null if there is none.
  const GameObject* target = _getTianDest(colour.withVariant(fruit::kPlain).name(), square);
  if (!target) {
    sparkle->run(engine::removeSelf());
    return;
  }

  // It flies to the cell, and turns whatever stands there when it arrives.
  const Cell cell = target->getPos();
  // Built from the target's type and not from colour, since the random substitute may be of
  // another kind. An odd number gives a row piece, an even one a column piece.
  const TileType line = target->getTileType().withVariant(std::rand() % 2 ? fruit::kRow : fruit::kColumn);
  sparkle->run(engine::sequence({engine::moveTo(DURATION_CRASH, middleOf(cell)), engine::removeSelf()}));
  const auto arrive = [this, cell, line] {
    transformObject(cell, DURATION_TRANSFORM, line.name());
    audio_create_effect(static_cast<int>(Shape::line));
  };
  // The board keeps this timer, because the sparkle removes itself after the same DURATION_CRASH.
  run(engine::sequence({engine::wait(DURATION_CRASH), engine::call(arrive)}));
}

GameObject* GameManage::_getTianDest(const std::string& type, const Objects& group) const {
  std::vector<GameObject*> candidates;
  for (GameObject* object : getAllObjects()) {
    if (object->getTileType().name() == type && object->canTouch() && !contains(group, object) &&
        !object->runs(kCrushTag))
      candidates.push_back(object);
  }
  return candidates.empty() ? _getRandomBaseFruit() : anyOf(candidates);
}

GameObject* GameManage::_getRandomBaseFruit() const {
  std::vector<GameObject*> candidates;
  for (GameObject* object : getAllObjects())
    if (object->canTouch() && isBaseFruit(object)) candidates.push_back(object);
  return anyOf(candidates);
}

// --- Transformation

GameObject* GameManage::transformObject(Cell cell, float duration, const std::string& type) {
  // An empty cell gives null. A piece that is turning or leaving comes back unchanged, so two
  // sparkles on one cell transform it once.
  GameObject* piece = getObjectOf(cell);
  // One that is leaving was counted already.
  if (!piece || piece->runs(kTransformTag) || piece->crashMark == CrashMark::removed) return piece;
  piece = _transformObject(piece, type, false);
  // The full turn runs on the successor's sprite, and its tag is what holds off a second
  // transformation meanwhile.
  if (piece) piece->getSprite()->run(engine::rotateBy(duration, -360), kTransformTag);
  return piece;
}

// Turns a piece into another type in one of two ways and returns the piece that stands there
// afterwards. Callers must go on with that result, as the old pointer may no longer be on the
// board. The flag collect matters just where the piece is replaced.
GameObject* GameManage::_transformObject(GameObject* piece, const std::string& type, bool collect) {
  if (!piece || !isOnBoard(piece)) return nullptr;
  // Keeps the piece alive through removeTile.
  const Held<GameObject> held = piece;
  const TileType wanted(type);
  piece->getSprite()->setVisible(true);
  if (type.empty() || getGidByType(type) == 0) {
    engine::logAssertion("GameManage", "_transformObject", __LINE__, "no picture for \"" + type + '"');
    return piece;
  }

  const Cell cell = piece->getPos();
  // Same class before and after: the object stays and gets a new picture and type. So fruit_03_01
  // to fruit_03_02 happens in place, while fruit_03_08 needs a new object below.
  if (isBaseFruit(piece) && wanted.isFruit() && wanted.variantNumber() < kFirstVariantOfOtherClass) {
    // Comes before setType, so the old type is the one collected.
    onCollectTile(piece);
    setSpriteOf(cell, type);
    piece->setType(type);
    return piece;
  }

  // The cell must be empty before the new tile goes in, and it was copied above since the piece is
  // leaving it.
  removeTile(piece, collect);
  insertGameTile(cell, wanted.name());
  GameObject* successor = getObjectOf(cell);
  if (!successor) return nullptr;
  successor->setType(wanted.name());
  bindCoveredPiece(*this, cell);
  return successor;
}

// --- Pieces that fly onto the board

void GameManage::produceFruit(GameTile* source, const std::string& type, Cell to, float duration) {
  if (!source) return;
  const auto fly = [this, from = source->getPos(), type, to, duration] {
    produceEffectFunc(from, type, to, duration);
  };
  const auto land = [this, type, to] { insertGameTile(to, type); };
  // The wait equals the flight time, so the real tile is inserted as its flying picture vanishes.
  // The sequence hangs on the source's sprite, so the source has to stay until the landing.
  source->getSprite()->run(engine::sequence({engine::call(fly), engine::wait(duration), engine::call(land)}));
}

void GameManage::produceEffectFunc(Cell from, const std::string& type, Cell to, float duration) {
  // For a type without a picture nothing flies, but the leaves still play.
  if (engine::Sprite* picture = createSpriteByType(type)) {
    // Picture and trail share this path, both placed by the picture's anchor, so that they stay
    // together. Capturing by reference is fine as it is called only within this block.
    const auto fly = [&](engine::Node* node, int z) {
      node->setPosition(spritePositionAt(from, picture->anchor()));
      addChild(node, z);
      engine::TimedAction* flight = engine::moveTo(duration, spritePositionAt(to, picture->anchor()));
      node->run(engine::sequence({engine::ease::out(flight, 1.5f), engine::removeSelf()}));
    };
    fly(picture, kFlightZ);
    auto* trail = engine::Particles::createFromFile(type == kWaterMark ? "particle/water.plist"
                                                                       : "particle/yztw.plist");
    trail->setRemoveWhenFinished(true);
    fly(trail, kTrailZ);
  }

  engine::Skeleton* leaves = createSkeleton("spine/tsys/shuye", middleOf(from));
  addChild(leaves, kTrailZ);
  // The leaves stay at the starting cell and remove themselves at their end.
  playOnce(leaves, "shuye");
}
