// From fingers to swaps, and the lock that keeps fingers out.

#include <cmath>

#include "Classes/game/game_manage.h"
#include "Classes/splash/action_tags.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"

using engine::Held;
using engine::Vec2;

namespace {

constexpr float kSwapSeconds = 0.1f;

constexpr float kBumpSeconds = 0.11f;  // each way
constexpr float kBumpPixels = 30;
constexpr float kBumpFlattened = 0.8f;
constexpr float kBumpWidened = 1.2f;

constexpr int kIndicatorZ = 10;

// No step while the finger is too near its start, or exactly on a diagonal.
Cell directionOf(Vec2 drag, float threshold) {
  const float across = std::abs(drag.x), along = std::abs(drag.y);
  if (across > along && across > threshold) return drag.x > 0 ? kRight : kLeft;
  if (along > across && along > threshold) return drag.y > 0 ? kUp : kDown;
  return kNoStep;
}

void stopSwapActions(const GameObject& piece) {
  piece.getSprite()->stopActionByTag(kSwapTag);
  if (engine::Node* paint = piece.paintNode()) paint->stopActionByTag(kSwapTag);
}

void slide(const GameManage& board, const GameObject& piece, Cell step) {
  stopSwapActions(piece);
  board.moveSpriteBy(piece.getSprite(), step, kSwapSeconds, nullptr)->setTag(kSwapTag);
  if (engine::Node* paint = piece.paintNode())
    board.moveSpriteBy(paint, step, kSwapSeconds, nullptr)->setTag(kSwapTag);
}

engine::Action* thereAndBack(Cell step) {
  const Vec2 offset = Vec2{static_cast<float>(step.x), static_cast<float>(step.y)} * kBumpPixels;
  engine::Action* move = engine::moveBy(kBumpSeconds, offset);
  engine::Action* squash = engine::scaleBy(kBumpSeconds, step.x != 0 ? kBumpFlattened : kBumpWidened,
                                           step.y != 0 ? kBumpFlattened : kBumpWidened);
  return engine::sequence(
      {engine::together({squash, move}), engine::together({squash->reverse(), move->reverse()})});
}

void bump(const GameObject& piece, Cell step) {
  stopSwapActions(piece);
  piece.getSprite()->run(thereAndBack(step), kSwapTag);
  if (engine::Node* paint = piece.paintNode()) paint->run(thereAndBack(step), kSwapTag);
}

}  // namespace

// --- The lock

void GameManage::lock() {
  GameChessLayer::lock();
  gameRecord->setLock(true);
  onlyTouched = false;
}

void GameManage::unlock() {
  GameChessLayer::unlock();
  gameRecord->setLock(false);
}

void GameManage::lockFor(const char* timerKey, float seconds) {
  lock();
  scheduleOnce(timerKey, seconds, [this] { unlock(); });
}

bool GameManage::isLock() const {
  if (GameChessLayer::isLock() || gameRecord->getLock()) return true;
  for (const GameObject* object : getAllObjects())
    if (object->runs(kCrushTag)) return true;
  return false;
}

bool GameManage::isTouchAble() const { return updateState == State::idle && !isLock(); }

// --- Touches

Vec2 GameManage::convertToChessPos(Vec2 inParent) const { return (inParent - position()) / scale(); }

Vec2 GameManage::convertToLayerPos(Cell cell) const { return getPositionAt(cell) * scale() + position(); }

bool GameManage::touchBegan(Vec2 position) {
  engine::log("GameManage::touchBegan::updateState=" + std::to_string(static_cast<int>(updateState)));
  if (!isTouchAble()) return false;
  touchChess();
  onlyTouched = true;
  touchStartPos = position;
  GameObject* piece = getObjectByPosition(position);
  if (!piece || !piece->canTouch()) return false;
  touchedObject = piece;
  return true;
}

void GameManage::touchMove(Vec2 position) {
  forgetLostPieces();
  // A quick swipe comes before the check that its own press has asked for.
  if (!touchedObject || isLock() || (updateState != State::idle && !onlyTouched)) return;
  const Cell direction = directionOf(position - touchStartPos, getTileSize().width / 3);
  if (direction == kNoStep || !canTouchSlideBy(touchedObject.get(), direction)) return;

  const Held<GameObject> piece = std::exchange(touchedObject, nullptr);  // one touch, one move
  GameObject* partner = getObjectOf(piece->getPos() + direction);
  gameObjectsList.clear();
  if (trySwap(piece.get(), partner)) gameObjectsList = {piece, partner};
}

void GameManage::touchEnd(Vec2 position) {
  forgetLostPieces();
  if (!std::exchange(touchedObject, nullptr)) return;
  // A quick tap ends before the check that it has asked for, so the board need not be idle. But it may have
  // got busy while the finger was down.
  if (isLock() || updateState == State::processes || gameObjectsList.size() >= 2) return;
  GameObject* piece = getObjectByPosition(position);
  if (!piece || !piece->canTouch()) return;

  if (!gameObjectsList.empty()) {
    const Held<GameObject> selected = gameObjectsList.front();
    const Cell step = piece->getPos() - selected->getPos();
    if (step == kNoStep) return;
    if (step.length() == 1 && canTouchSlideBy(selected.get(), step)) {
      gameObjectsList.clear();
      if (trySwap(piece, selected.get())) gameObjectsList = {selected, piece};
      return;
    }
  }
  gameObjectsList = {piece};
  showIndicatorIn(piece->getPos());
}

void GameManage::touchChess() {
  gameRecord->setUnTouchClock(0);
  stopDoPrompts();
  settleIfIdle();
}

void GameManage::touchOutSide() {
  if (gameObjectsList.size() < 2) gameObjectsList.clear();  // a swap that has begun stays a move
}

// Boosters and reshuffles go on while a piece is selected, or under a finger.
void GameManage::forgetLostPieces() {
  if (touchedObject && !isOnBoard(touchedObject.get())) touchedObject = nullptr;
  if (gameObjectsList.size() != 1) return;
  if (!isOnBoard(gameObjectsList.front().get())) {
    gameObjectsList.clear();
    hideIndicator();
  } else if (indicator) {
    showIndicatorIn(gameObjectsList.front()->getPos());
  }
}

// --- Swaps

bool GameManage::canTouchSlideBy(GameObject* piece, Cell direction) const {
  GameObject* partner = piece ? getObjectOf(piece->getPos() + direction) : nullptr;
  if (!partner) return false;
  if (crashDelegate &&
      !(crashDelegate->isObjectBeHandled(piece) && crashDelegate->isObjectBeHandled(partner)))
    return false;
  return piece->canTouch() && partner->canTouch();
}

bool GameManage::isSwapAble(GameObject* a, GameObject* b) {
  if (!isLinkable(a->getPos(), b->getPos())) return false;
  // A settled board has no match, so any that shows now comes from this swap.
  swapObject(a, b);
  const bool matches = !getShapeCrashObjects().empty();
  swapObject(a, b);
  return matches || canCombine(a->getTileType(), b->getTileType());
}

bool GameManage::trySwap(GameObject* moved, GameObject* partner) {
  stopDoPrompts();  // they come back under a finger that rests for long
  const bool accepted = isSwapAble(moved, partner);
  if (accepted)
    doSwapAction(moved, partner);
  else
    doUnSwapAction(moved, partner);
  return accepted;
}

// The board's own timers end a swap and a bump: an action would go with a piece that is taken away.
void GameManage::doSwapAction(GameObject* moved, GameObject* partner) {
  hideIndicator();
  lock();
  const Cell step = partner->getPos() - moved->getPos();
  slide(*this, *partner, -step);
  slide(*this, *moved, step);
  scheduleOnce(
      "swap", kSwapSeconds + engine::Stage::get().frameInterval(),
      [this, moved = Held(moved), partner = Held(partner)] { finishSwap(moved.get(), partner.get()); });
}

void GameManage::finishSwap(GameObject* moved, GameObject* partner) {
  unlock();
  const auto isUnharmed = [this](const GameObject* piece) {
    return isOnBoard(piece) && !piece->runs(kCrushTag) && piece->crashMark != CrashMark::removed;
  };
  if (isUnharmed(moved) && isUnharmed(partner)) {
    swapObject(partner, moved);
    return checkSwapCrash();
  }
  // One was hit or taken away on its way: no move.
  for (const GameObject* piece : {moved, partner})
    if (isOnBoard(piece)) putAtRest(*piece);
  gameObjectsList.clear();
  touchChess();
}

void GameManage::doUnSwapAction(GameObject* moved, GameObject* partner) {
  hideIndicator();
  lockFor("bump", 2 * kBumpSeconds);
  const Cell step = partner->getPos() - moved->getPos();
  bump(*moved, step);
  bump(*partner, -step);
}

void GameManage::swapObject(GameObject* a, GameObject* b) {
  GameChessLayer::swapObject(a, b);
  a->onConvey();
  b->onConvey();
}

// --- The frame (kuang) around the selected piece

void GameManage::showIndicatorIn(Cell cell) {
  if (!indicator) {
    indicator = engine::Sprite::create("images/kuang.png");
    if (!indicator) indicator = engine::Sprite::create();
    addChild(indicator, kIndicatorZ, "indicator");
    indicator->run(engine::repeatForEver(
        engine::sequence({engine::fadeIn(0.3f), engine::fadeOut(0.5f), engine::wait(0.5f)})));
  }
  indicator->setPosition(spritePositionAt(cell, indicator->anchor()));
}

void GameManage::hideIndicator() {
  if (indicator) std::exchange(indicator, nullptr)->removeFromParent();
}
