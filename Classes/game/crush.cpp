// Every hit on a cell comes through here: it finds the cover, the piece or the platter that takes it, and
// runs the crush on that tile's sprite.

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_pai.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/random_index.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"

using engine::Held;

namespace {

constexpr char kDoubler[] = "surface_04_01";

bool isBusy(const GameTile* tile) { return tile->runs(kCrushTag); }

// A gift box opens to its own colour, and to hits that have none.
bool opensGiftBox(const GiftBox& box, const std::string& cause) {
  if (cause.empty()) return true;
  const TileType type(cause);
  return type.isFruit() && type.kind() == box.getTileType().variant();
}

// A pie takes the colour of every hit, even of those that it is too busy for.
void fillIfPie(GameTile* tile, const std::string& cause) {
  if (auto* pie = dynamic_cast<FruitPai*>(tile)) pie->onAffected(cause);
}

bool isHitByNeighbours(const GameTile* tile) {
  if (const auto* cover = dynamic_cast<const GameTop*>(tile)) return cover->crashCollision;
  const auto* object = dynamic_cast<const GameObject*>(tile);
  return object && object->isCrashCollisionEnable();
}

template <class Kind>
Platter* findPlatter(const std::vector<Held<Kind>>& platters, const GameTile* part) {
  for (const Held<Kind>& platter : platters)
    if (std::find(platter->parts.begin(), platter->parts.end(), part) != platter->parts.end())
      return platter.get();
  return nullptr;
}

void showLeaving(GameTile* tile) {
  if (tile->runs(kGatherTag)) return;
  if (dynamic_cast<Fruit*>(tile)) {
    tile->getSprite()->run(
        engine::together({engine::scaleTo(DURATION_CRASH, 0), engine::fadeOut(DURATION_CRASH)}));
    return;
  }
  tile->getSprite()->setVisible(false);
  if (engine::Node* paint = tile->paintNode()) paint->setVisible(false);
}

}  // namespace

// --- Who takes a hit. Hits are often planned ahead, so a tile may have left the board when its turn comes.

void GameManage::crashElem(GameTile* target, float delay, CrashKind kind, Name cause) {
  if (dynamic_cast<GameTop*>(target))
    crashFromChess(target, delay, kind, "", cause);
  else
    crashObject(dynamic_cast<GameObject*>(target), delay, CrashKind::effect, "", cause);
}

void GameManage::crashFromTop(GameObject* object, float delay, CrashKind kind, Name turnInto, Name cause) {
  if (!object || !isOnBoard(object)) return;
  if (GameTop* cover = getTopOf(object->getPos()))
    crashFromChess(cover, delay, kind, turnInto, cause);
  else
    crashObject(object, delay, kind, turnInto, cause);
}

void GameManage::crashObject(GameObject* object, float delay, CrashKind kind, Name turnInto, Name cause) {
  if (!object || !object->isCrashEffectEnable()) return;
  if (dynamic_cast<Fruit*>(object))
    crashFruit(object, delay, kind, turnInto, cause);
  else
    crashFromChess(object, delay, kind, turnInto, cause);
}

bool GameManage::crashFromChess(GameTile* tile, float delay, CrashKind kind, Name turnInto, Name cause) {
  if (!tile || !isOnBoard(tile)) return false;

  if (dynamic_cast<PlatterPart*>(tile)) {
    const auto* box = dynamic_cast<GiftBox*>(tile);
    if (box && !opensGiftBox(*box, cause)) return false;
    Platter* platter = getPlatterOf(tile);
    crashPlatter(platter, delay, kind);
    return platter != nullptr;
  }

  if (auto* cover = dynamic_cast<GameTop*>(tile)) {
    if (isBusy(cover)) return false;
    if (cover->crashEffect) startCrush(cover, delay, kind, "", "");
    return true;
  }

  auto* object = dynamic_cast<GameObject*>(tile);
  if (!object) return false;
  fillIfPie(object, cause);
  if (isBusy(object)) return false;
  if (object->isCrashRuleEnable()) {
    GameTile* surface = getGameTileOf("surfacecollect", object->getPos());
    if (!surface) surface = getGameTileOf("surface", object->getPos());
    if (surface) startCrush(surface, delay, kind, "", "");
  }
  if (object->isCrashEffectEnable()) startCrush(object, delay, kind, turnInto, cause);
  return true;
}

// --- Blasts. A whole chain of them starts in one call; that a fruit is busy keeps it from going off twice.

void GameManage::crashFruit(GameObject* fruit, float delay, CrashKind kind, Name turnInto, Name cause) {
  if (!fruit) return;
  const std::string type = fruit->getType();
  if (type == kRainbow) return crashRainbow(fruit, delay, kind, cause);
  if (!crashFromChess(fruit, delay, kind, turnInto, cause)) return;
  for (const Held<GameTile>& target : getBlastTargets(fruit))
    if (target.get() != fruit) crashElem(target.get(), delay, CrashKind::effect, type);
}

Tiles GameManage::getBlastTargets(const GameObject* fruit) const {
  const std::string& variant = fruit->getTileType().variant();
  const Cell cell = fruit->getPos();
  if (variant == fruit::kRow) return getElemOfLine(cell.y);
  if (variant == fruit::kColumn) return getElemOfRow(cell.x);
  if (variant == fruit::kDiamond) return getTargetsAround(cell, 2, 2);
  if (variant == fruit::kDiagonals) return getElemOfDiagonal(cell);
  if (variant == fruit::kBlock) return getTargetsAround(cell, 1, 2);
  if (variant == fruit::kShortDiagonals) return getElemOfDiagonal(cell, 2);
  return {};
}

Tiles GameManage::getTargetsAround(Cell cell, int reach, int steps) const {
  Tiles targets;
  for (int y = reach; y >= -reach; --y) {
    for (int x = -reach; x <= reach; ++x) {
      const Cell offset{x, y};
      if (offset.length() > steps) continue;
      if (GameTile* target = getCrashElemOfPos(cell + offset)) targets.emplace_back(target);
    }
  }
  return targets;
}

// It clears the colour of what hit it, or any colour of the level when that has none.
void GameManage::crashRainbow(GameObject* rainbow, float delay, CrashKind kind, Name cause) {
  const bool isSwapped = gameObjectsList.size() == 2 && contains(gameObjectsList, rainbow);
  if (isSwapped || !crashFromChess(rainbow, delay, kind, "", cause)) return;
  if (cause.empty() && elements.empty()) return;

  const TileType colour(cause.empty() ? elements[randomIndexByRemainder(elements.size())] : cause);
  const Objects targets = getCrashObjectsOfType(colour);
  if (targets.empty()) return;
  for (const Held<GameObject>& target : targets)
    crashFromTop(target.get(), DURATION_CRASH, kind, "", kRainbow);
  if (crashDelegate) crashDelegate->onSwapEffectCrash(rainbow, targets.front().get());
}

// --- The neighbours of a match

Tiles GameManage::getCollisions(const Objects& group) const {
  std::set<Cell> seen;
  for (const Held<GameObject>& member : group) seen.insert(member->getPos());

  Tiles hit;
  for (const Held<GameObject>& member : group) {
    if (getTopOf(member->getPos())) continue;
    for (const Cell step : {kUp, kDown, kLeft, kRight}) {
      const Cell cell = member->getPos() + step;
      GameTile* neighbour = getElemFromTop(cell);
      if (isHitByNeighbours(neighbour) && seen.insert(cell).second) hit.emplace_back(neighbour);
    }
  }
  return hit;
}

void GameManage::crashCollisionFromChess(GameTile* tile, float delay, Name turnInto, Name cause) {
  if (!tile || !isOnBoard(tile)) return;
  fillIfPie(tile, cause);
  if (isBusy(tile)) return;
  if (dynamic_cast<GameTop*>(tile))
    startCrush(tile, delay, CrashKind::neighbour, "", "");
  else if (dynamic_cast<GameObject*>(tile))
    startCrush(tile, delay, CrashKind::neighbour, turnInto, cause);
}

// --- Platters

Platter* GameManage::getPlatterOf(const GameTile* part) const {
  Platter* platter = findPlatter(fruitPlatters, part);
  return platter ? platter : findPlatter(giftPlatters, part);
}

void GameManage::crashPlatter(Platter* platter, float delay, CrashKind kind) {
  const Held<GameTile> main = platter ? platter->mainPart() : nullptr;
  if (!main || !isOnBoard(main.get()) || isBusy(main.get())) return;
  main->getSprite()->run(
      engine::sequence(
          {engine::call([this, main, kind] { crashTileFunc(main.get(), kind, "", ""); }), engine::wait(delay),
           engine::call([this, held = Held(platter), kind] { removePlatter(held.get(), kind); })}),
      kCrushTag);
}

void GameManage::removePlatter(Platter* platter, CrashKind) {
  if (!platter) return;
  const Held<Platter> held = platter;
  --platter->num;
  platter->freshPlatter();
  if (platter->num > 0) return;

  // A platter counts once, as its main part.
  onRemoveTile(platter->mainPart(), true);
  for (const Held<GameTile>& part : platter->parts)
    if (isOnBoard(part.get())) removeGameTile(part.get());
  const auto isThis = [platter](const auto& listed) { return listed.get() == platter; };
  std::erase_if(fruitPlatters, isThis);
  std::erase_if(giftPlatters, isThis);
  settleIfIdle();
}

// --- The crush itself. Its sprite belongs to the cell, not to the tile: the crush ends early when the cell
// is cleared, and goes on when another tile takes the cell over. So each step asks whether its tile is there.

void GameManage::startCrush(GameTile* tile, float delay, CrashKind kind, Name turnInto, Name cause) {
  const Held<GameTile> held = tile;
  const auto hit = [this, held, kind, turnInto, cause] { crashTileFunc(held.get(), kind, turnInto, cause); };
  const auto end = [this, held, turnInto] { removeTileFunc(held.get(), turnInto); };
  tile->getSprite()->run(engine::sequence({engine::call(hit), engine::wait(delay), engine::call(end)}),
                         kCrushTag);
}

void GameManage::crashTileFunc(GameTile* tile, CrashKind kind, Name turnInto, Name cause) {
  if (!tile || !isOnBoard(tile)) return;
  const Held<GameTile> held = tile;
  if (crashDelegate) crashDelegate->onCrash(kind, tile, cause);
  if (turnInto.empty() && isOnBoard(tile)) tile->onCrash(kind, cause);
  if (!isOnBoard(tile)) settleIfIdle();  // the last step may never come
}

void GameManage::removeTileFunc(GameTile* tile, Name turnInto) {
  if (!tile) return;
  settleIfIdle();
  const bool leaves = tile->crashMark == CrashMark::removed;
  if (leaves) tile->crashMark = CrashMark::none;
  if (!isOnBoard(tile)) return;
  if (leaves) return removeGameTile(tile);
  if (turnInto.empty()) return;

  // A matched piece that stayed as it is would be matched again for ever.
  if (getGidByType(turnInto) == 0)
    removeTile(tile, true);
  else
    _transformObject(dynamic_cast<GameObject*>(tile), turnInto, true);
}

void GameManage::settleIfIdle() {
  onlyTouched = false;
  if (updateState == State::idle) updateState = State::settle;
}

// --- Leaving the board

void GameManage::markTileRemoved(GameTile* tile) {
  if (!tile || tile->crashMark == CrashMark::removed) return;
  const Held<GameTile> held = tile;
  onRemoveTile(tile, true);
  showLeaving(tile);
  tile->crashMark = CrashMark::removed;
  if (isBusy(tile)) return;

  // A pie is full before its crush starts, and none may follow. This does not make it busy, so one still can.
  tile->getSprite()->run(engine::sequence(
      {engine::wait(DURATION_CRASH), engine::call([this, held] { removeTileFunc(held.get(), ""); })}));
}

void GameManage::removeTile(GameTile* tile, bool collect) {
  if (!tile || !isOnBoard(tile)) return;
  const Held<GameTile> held = tile;
  onRemoveTile(tile, collect);
  if (isOnBoard(tile)) removeGameTile(tile);
}

void GameManage::onRemoveTile(GameTile* tile, bool collect) {
  if (!tile) return;
  const Held<GameTile> held = tile;
  if (collect) onCollectTile(tile);
  for (Objects& group : autoCrashGroups)
    std::erase_if(group, [tile](const Held<GameObject>& queued) { return queued.get() == tile; });
}

void GameManage::onCollectTile(GameTile* tile) {
  if (!tile || !crashDelegate) return;
  const GameTile* surface = getGameTileOf("surface", tile->getPos());
  crashDelegate->onCollect(tile, surface && surface->getTileType().name() == kDoubler ? 2 : 1);
}

// --- Crushes that no move starts

bool GameManage::checkColorClear(GameTile* surface) {
  if (gameRecord && gameRecord->getLock()) return false;
  if (!dynamic_cast<ColorClear*>(surface)) {
    engine::logAssertion("GameManage", "GameManage::checkColorClear", __LINE__, "no colour clearer");
    return false;
  }
  auto* fruit = dynamic_cast<Fruit*>(getElemFromTop(surface->getPos()));
  if (!fruit || fruit->getTileType().kind() != surface->getTileType().variant()) return false;
  if (isFalling(fruit) || isBusy(fruit)) return false;
  crashObject(fruit, 0, CrashKind::effect, "", surface->getType());
  return isBusy(fruit);  // not so when effects can't reach it: the board must come to rest all the same
}

bool GameManage::autoCrashObjects() {
  if (autoCrashPending && autoCrashGroups.empty()) {
    for (int y = getLayerSize().height - 1; y >= 0; --y) {
      Objects row = getObjectOfLine(y);
      std::erase_if(row, [](const Held<GameObject>& object) {
        return !object->getTileType().isFruit() || object->crashMark != CrashMark::queued;
      });
      if (!row.empty()) autoCrashGroups.push_back(std::move(row));
    }
  }
  if (autoCrashGroups.empty()) {
    autoCrashPending = false;
    return false;
  }

  const Objects group = std::move(autoCrashGroups.front());
  autoCrashGroups.pop_front();
  if (autoCrashGroups.empty()) autoCrashPending = false;
  // A fruit in a bubble survives its turn, and must not go off again with the next rainbow piece.
  for (const Held<GameObject>& object : group)
    if (object->crashMark == CrashMark::queued) object->crashMark = CrashMark::none;
  crashAutoObjects(group, CrashKind::effect);
  return true;
}

void GameManage::crashAutoObjects(const Objects& objects, CrashKind kind) {
  for (const Held<GameObject>& object : objects) {
    if (!isOnBoard(object.get())) continue;
    crashFromChess(getTopOf(object->getPos()), DURATION_CRASH, CrashKind::effect, "", "");
    crashObject(object.get(), DURATION_CRASH, kind, "", kRainbow);
  }
}
