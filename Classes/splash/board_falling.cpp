// Falling and refill. In each frame two passes go over the empty cells: the first, from the bottom up, lets
// pieces fall straight and come in; the second, from the top down, lets them slide in from an upper corner
// where nothing can come straight down.
//
// The model changes first: a falling piece is already listed at the cell where it will land.
#include <algorithm>
#include <cstdlib>

#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "Classes/splash/game_chess_layer.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"

namespace {

constexpr float kUsualPortalTime = -1;

std::string anyFruit() {
  constexpr const char* kFruits[] = {"fruit_01_01", "fruit_02_01", "fruit_03_01",
                                     "fruit_04_01", "fruit_05_01", "fruit_06_01"};
  return kFruits[static_cast<size_t>(std::rand()) % std::size(kFruits)];
}

// A fall would give it another sprite, and its crush would be lost with the old one.
bool isBeingCrushed(const GameObject& object) { return object.runs(kCrushTag); }

bool areOneRowApart(Cell a, Cell b) { return a.x == b.x && std::abs(a.y - b.y) == 1; }

// Each move of a fall counts as one cell, at the speed that the time before it has built up. Trips through
// portals are no plain moves and keep their time.
void accelerate(const std::vector<engine::Action*>& steps) {
  float fallen = 0;
  for (engine::Action* step : steps) {
    auto* move = dynamic_cast<engine::TimedAction*>(step);
    if (!move) continue;
    move->setDuration(1 / (1 / DURATION_FALL_UNIT + fallen * ACCELERATION_FALL));
    fallen += move->duration();
  }
}

}  // namespace

void GameChessLayer::setDurationFallUnit(float seconds) {
  if (seconds > 0) DURATION_FALL_UNIT = seconds;
}

void GameChessLayer::setAccerationFall(float acceleration) {
  if (acceleration > 0) ACCELERATION_FALL = acceleration;
}

// --- The two passes

void GameChessLayer::update(float seconds) {
  if (locked_ || runningActions() > 0) return;
  TileMap::update(seconds);

  falling_ = false;
  for (const GameObject* object : getAllObjects()) falling_ = falling_ || isFalling(object);

  const auto fillRow = [this](int y, bool (GameChessLayer::*fill)(Cell)) {
    for (Cell cell{0, y}; cell.x < layerSize_.width; ++cell.x) {
      if (!isEmptyPos(cell)) continue;
      if (lockedCells_.contains(cell)) {
        falling_ = true;  // it is filled next, also when a blast has just taken all that was falling
      } else if ((this->*fill)(cell)) {
        falling_ = true;
        autoLockPos(cell, DURATION_FALL_UNIT);  // keeps the next piece one cell behind
      }
    }
  };
  for (int y = 0; y < layerSize_.height; ++y) fillRow(y, &GameChessLayer::fillFromAbove);
  for (int y = layerSize_.height - 1; y >= 0; --y) fillRow(y, &GameChessLayer::fillFromCorner);
}

bool GameChessLayer::fillFromAbove(Cell cell) {
  if (isFreshPos(cell)) {
    freshAndFallObject(cell);
    return !isEmptyPos(cell);
  }
  Cell source = INVALID_POS;
  GameObject* object = getObjectFilledInto(cell, source, false);
  if (!object) return source != INVALID_POS && freshThrough(source, cell);
  if (isFalling(object) || isBeingCrushed(*object) || !mayMove(*object, object->getPos(), cell)) return false;
  fallAllTheWay(object, cell);
  return true;
}

bool GameChessLayer::fillFromCorner(Cell cell) {
  Cell source = INVALID_POS;
  GameObject* object = getObjectFilledInto(cell, source, true);
  if (!object || isFalling(object) || isBeingCrushed(*object)) return false;
  const Cell step = cell - object->getPos();
  if (step.y != -1 || std::abs(step.x) != 1) return false;
  shiftObjectTo(object, cell);
  fallObject(object, {_fallActionBy(step)});
  return true;
}

void GameChessLayer::fallAllTheWay(GameObject* object, Cell first) {
  const auto portalTo = [&](Cell cell) {
    return _conveyAction(object, cell, kDown, kDown, kUsualPortalTime);
  };
  std::vector<engine::Action*> steps{areOneRowApart(object->getPos(), first) ? _fallActionBy(kDown)
                                                                             : portalTo(first)};
  Cell last = first;
  beginWalk();
  isNewToWalk(first);
  for (Cell next = getNextPos(last); isEmptyPos(next) && isLinkable(last, next) && isNewToWalk(next);
       next = getNextPos(last)) {
    if (!mayMove(*object, last, next)) break;
    steps.push_back(areOneRowApart(last, next) ? _fallActionBy(next - last) : portalTo(next));
    last = next;
  }
  shiftObjectTo(object, last);
  fallObject(object, steps);
}

bool GameChessLayer::mayMove(const GameObject& object, Cell from, Cell to) {
  return to.y < from.y || rises_.insert({object.HashStr(), to}).second;
}

void GameChessLayer::fallObject(GameObject* object, const std::vector<engine::Action*>& steps) {
  if (ACCELERATION_FALL > 0) accelerate(steps);

  const engine::Held<GameObject> piece = object;
  std::vector<engine::Action*> fall{
      engine::callWithNode([piece](engine::Node* sprite) { piece->fallStart(sprite); })};
  fall.insert(fall.end(), steps.begin(), steps.end());
  if (moveFunction_)
    fall.push_back(engine::call([this, piece] {
      if (moveFunction_ && isOnBoard(piece.get())) moveFunction_(piece.get());
    }));
  fall.push_back(engine::callWithNode([piece](engine::Node* sprite) { piece->fallEnd(sprite); }));
  object->getSprite()->run(engine::sequence(std::move(fall)), kFallTag);

  if (engine::Node* paint = object->paintNode()) {
    std::vector<engine::Action*> copies;
    for (const engine::Action* step : steps) copies.push_back(step->copy());
    paint->run(engine::sequence(std::move(copies)));
  }
}

bool GameChessLayer::isFalling(const GameObject* object) const { return object && object->runs(kFallTag); }

void GameChessLayer::autoLockPos(Cell cell, float seconds) {
  if (!checkPosEft(cell)) return;  // its tag would be that of another cell
  lockedCells_.insert(cell);
  scheduleOnce("lockPos:" + std::to_string(pos2Tag(cell)), seconds,
               [this, cell] { lockedCells_.erase(cell); });
}

// --- Where the piece for a cell comes from

GameObject* GameChessLayer::getObjectFilledInto(Cell cell, Cell& source, bool diagonal) {
  if (!isEmptyPos(cell)) return nullptr;
  Cell above = cell + kUp;
  const bool belowPortal = getStartPosConveyTo(cell, above);

  if (belowPortal || isLinkable(above, cell)) {
    beginWalk();
    while (GameObject* object = getObjectOf(above)) {
      if (!object->canPass()) {
        if (object->canFall()) return object;
        break;
      }
      if (isFreshPos(above)) {
        source = above;
        return nullptr;
      }
      const Cell further = getFrontPos(above);
      if (!isNewToWalk(above) || !isLinkable(further, above)) break;
      above = further;
    }
  }
  return diagonal && !belowPortal ? getObjectFromCorner(cell) : nullptr;
}

GameObject* GameChessLayer::getObjectFromCorner(Cell cell) {
  const Cell above = cell + kUp;
  const Cell firstSide = diagonalTurn++ % 2 == 0 ? kRight : kLeft;
  for (Cell side : {firstSide, -firstSide}) {
    if (isEmptyPos(cell + side)) continue;  // the piece above that cell falls straight
    GameObject* object = getObjectOf(above + side);
    if (object && object->canFall() && isLinkable(above + side, cell) &&
        (!isLinkable(above, cell) || isObstaclePos(above)))
      return object;
  }
  return nullptr;
}

bool GameChessLayer::isFreshPos(Cell cell) const {
  if (!getConveyorOf(cell) || isConveyDest(cell)) return false;
  const engine::ValueMap& ground = getPropertiesOf("ground", cell);
  const auto fallType = ground.find("fallType");
  if (fallType == ground.end()) return isTopPos(cell);
  if (fallType->second.asText() == "not") return false;
  const Cell above = cell + kUp;
  return stopsFalls(above) || !isLinkable(cell, above);
}

bool GameChessLayer::stopsFalls(Cell cell) const {
  const GameObject* object = getObjectOf(cell);
  return !getConveyorOf(cell) || getTopOf(cell) || (object && !object->canFall());
}

bool GameChessLayer::isObstaclePos(Cell cell) const {
  beginWalk();
  return !canSupplyPiece(cell);
}

// The search ends with the first cell that can. One that it meets again has therefore failed, or is part of
// a loop of portals.
bool GameChessLayer::canSupplyPiece(Cell cell) const {
  if (!isEmptyPos(cell)) return !stopsFalls(cell);
  if (!isNewToWalk(cell)) return false;
  if (isFreshPos(cell)) return true;
  const auto comesFrom = [&](Cell other) { return isLinkable(other, cell) && canSupplyPiece(other); };
  const Cell above = getFrontPos(cell);
  return comesFrom(above) || (!isConveyDest(cell) && (comesFrom(above + kRight) || comesFrom(above + kLeft)));
}

bool GameChessLayer::canBeFilledVertical(Cell cell) const {
  beginWalk();
  while (getConveyorOf(cell) && !getTopOf(cell) && isNewToWalk(cell)) {
    if (const GameObject* object = getObjectOf(cell); object && !object->canPass()) return object->canFall();
    if (isFreshPos(cell)) return true;
    const Cell above = getFrontPos(cell);
    if (!isLinkable(above, cell)) break;
    cell = above;
  }
  return false;
}

bool GameChessLayer::isPosBeFilled(Cell cell) const {
  if (!isEmptyPos(cell)) return false;
  const Cell above = getFrontPos(cell);
  if (!isEmptyPos(above) || isConveyDest(above)) return true;
  if (isFreshPos(above)) return false;
  for (Cell side : {kNoStep, kLeft, kRight}) {
    const Cell further = getFrontPos(above) + side;
    const GameObject* object = getObjectOf(further);
    if (object && object->canFall() && isLinkable(further, above)) return false;
  }
  return true;
}

void GameChessLayer::beginWalk() const {
  walked_.assign(static_cast<size_t>(layerSize_.width * layerSize_.height), false);
}

bool GameChessLayer::isNewToWalk(Cell cell) const {
  const auto tag = static_cast<size_t>(pos2Tag(cell));
  if (walked_[tag]) return false;
  walked_[tag] = true;
  return true;
}

// --- New pieces

std::string GameChessLayer::genarateType(Cell cell, const engine::ValueMap& ground) {
  const std::string fallType = engine::valueAt(ground, "fallType").asText();
  const bool hasSettings = (!fallType.empty() && fallType != "default") ||
                           !engine::valueAt(ground, "chestnutArray").asText().empty();
  std::string type;
  if (hasSettings && generatorEx_)
    type = generatorEx_(FallParam(cell, ground));
  else if (generator_)
    type = generator_();
  return type.empty() ? anyFruit() : type;
}

GameObject* GameChessLayer::insertFreshObject(Cell source, Cell cell) {
  GameObject* object = insertObject(cell, genarateType(source, getPropertiesOf("ground", source)));
  return object ? object : insertObject(cell, anyFruit());
}

// The piece's own sprite waits unseen while a double slides in, which shows only within the cell.
void GameChessLayer::freshAndFallObject(Cell cell) {
  const engine::Held<GameObject> object = insertFreshObject(cell, cell);
  if (!object) return;

  if (engine::Sprite* slider = createSpriteByType(object->getType())) {
    const engine::Vec2 corner = getPositionAt(cell);
    engine::DrawNode* shape = engine::DrawNode::create();
    shape->rectangle({corner.x, corner.y, tileSize().width, tileSize().height}, engine::Color{});
    engine::Node* window = engine::ClippingNode::create(shape);
    addChild(window, objectLayer_->z());
    window->addChild(slider);
    slider->setPosition(middleOf(cell + kUp));
    object->fallStart(slider);
    slider->run(
        engine::sequence({_fallActionBy(kDown), engine::call([window] { window->removeFromParent(); })}));
  }

  const auto appear = [object](engine::Node* sprite) {
    sprite->setOpacity(255);
    object->fallEnd(sprite);
  };
  object->getSprite()->setOpacity(0);
  object->getSprite()->run(engine::sequence({engine::wait(DURATION_FALL_UNIT), engine::callWithNode(appear)}),
                           kFallTag);
}

// The cell where pieces come in holds something that lets them pass, so this one falls on from above it.
bool GameChessLayer::freshThrough(Cell source, Cell cell) {
  GameObject* object = insertFreshObject(source, cell);
  if (!object) return false;
  const Cell start = source + kUp;
  object->getSprite()->setPosition(middleOf(start));
  if (engine::Node* paint = object->paintNode())
    paint->setPosition(paint->position() + getPositionAt(start - cell));
  fallObject(object, {_fallActionBy(cell - start)});
  return true;
}
