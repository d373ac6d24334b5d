/*
 * Dyes fruits in two ways, from a changer beneath them or by drops from a burst pot. Each handle
 * collects its sources, starts the animations and takes one named lock that lasts as long as they
 * do; it returns false if nothing began. A fruit's new type is its old one with only the kind
 * swapped for the variant of the dyeing piece. Under a changer the type changes at once and the
 * picture follows, while a drop changes both as it lands.
 */
#include "Classes/game/processes/recolouring_processes.h"

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/juice_pot.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/game/processes/topmost.h"
#include "Classes/game/skeletons.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"

namespace {

constexpr Cell kDiagonals[] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
constexpr int kDropZ = 10;
constexpr float kRestAfterSplash = 0.1f;

// Null passes through the cast as null, so callers can hand in the content of an empty cell.
Fruit* asDyeable(GameTile* tile) {
  auto* found = dynamic_cast<Fruit*>(tile);
  return found && !fruit::isRainbow(found->getTileType()) ? found : nullptr;
}

// The fruit sinks into the changer, and drops back into its cell with the picture of its new type.
void dip(GameManage* board, Fruit* fruit) {
  constexpr float kDepth = 15;
  constexpr float kHeight = 12;
  const auto redraw = [board, fruit = engine::Held(fruit)] {
    // This runs 0.3 seconds after the start. Held keeps the fruit alive until then, but not on the
    // board.
    if (!board->isOnBoard(fruit.get())) return;
    board->changeGameTile(fruit.get(), fruit->getType());
    fruit->getSprite()->setY(fruit->getSprite()->y() + kHeight);
  };
  fruit->getSprite()->run(
      engine::sequence({engine::moveBy(0.2f, {0, -kDepth}), engine::fadeOut(0), engine::wait(0.1f),
                        engine::fadeIn(0), engine::call(redraw), engine::moveBy(0.1f, {0, -kHeight})}));
}

// A drop flies from the pot to a cell, and dyes the fruit there when it lands.
void splash(GameManage* board, const JuicePot& pot, Cell cell) {
  const GameTop* cover = board->getTopOf(cell);
  Fruit* fruit = asDyeable(board->getObjectOf(cell));
  if (!fruit || (cover && cover->canCover)) return;
  // A pot of variant 03 turns a fruit of kind 01 into kind 03 and leaves the fruit's variant
  // alone.
  const std::string dyed = fruit->getTileType().withKind(pot.getTileType().variant()).name();
  engine::Sprite* drop = board->createSpriteByType(dyed);
  if (!drop) return;  // there is no fruit of that colour

  drop->setPosition(board->spritePositionAt(pot.getPos(), drop->anchor()));
  drop->setScale(0.7f);
  board->addChild(drop, kDropZ);
  // The type is worked out at launch, so two drops on one fruit both start from its old type, and
  // the one that lands last decides.
  const auto dye = [board, fruit = engine::Held(fruit), dyed] {
    if (!board->isOnBoard(fruit.get())) return;
    fruit->setType(dyed);
    board->changeGameTile(fruit.get(), dyed);
  };
  const engine::Vec2 there = board->middleOf(cell);
  drop->run(engine::sequence(
      {engine::moveTo(DURATION_ACTION_GUOZHIHU, there), engine::call(dye), engine::removeSelf()}));
  // Runs beside the flight and for the same time, so the drop reaches full size as it arrives.
  drop->run(engine::scaleTo(DURATION_ACTION_GUOZHIHU, 1));
}

void burst(GameManage* board, const engine::Held<JuicePot>& pot) {
  pot->getSprite()->run(engine::call([board, pot] {
    if (board->isOnBoard(pot.get())) board->removeTile(pot.get(), true);
  }));
  for (const Cell step : kDiagonals) splash(board, *pot, pot->getPos() + step);
}

}  // namespace

bool HuanseqiProcess::isEnable() const {
  for (const GameTile* surface : *board->getGameTileList("surface"))
    if (dynamic_cast<const Huanseqi*>(surface)) return true;
  return false;
}

bool HuanseqiProcess::handle() {
  bool changed = false;
  for (const engine::Held<Huanseqi>& changer : board->getGameTileList("surface")->all<Huanseqi>()) {
    Fruit* fruit = asDyeable(board->getCrashElemOfPos(changer->getPos()));
    if (!fruit) continue;
    audio_hsq();
    if (auto* skeleton = skeletonOf(*changer)) skeleton->play(0, "hsq", false);
    // The type must be set before the dip gets to its redraw, which reads the fruit's type only
    // then.
    fruit->setType(fruit->getTileType().withKind(changer->getTileType().variant()).name());
    dip(board, fruit);
    changed = true;
  }
  if (changed) board->lockFor("ColorChange", DURATION_CHANGE_COLOR);
  return changed;
}

bool JuicepotProcess::isEnable() const { return anyTopmost<JuicePot>(*board); }

bool JuicepotProcess::handle() {
  if (!board->getLayer("object")) engine::logAssertion("MyProcesses", "handle", 585);
  bool anyBurst = false;
  for (const engine::Held<JuicePot>& pot : allTopmost<JuicePot>(*board)) {
    if (!pot->isTriggerd()) continue;
    burst(board, pot);
    anyBurst = true;
  }
  // One lock covers all the pots, since their drops fly at the same time.
  if (anyBurst) board->lockFor("Guozhihu", DURATION_ACTION_GUOZHIHU + kRestAfterSplash);
  return anyBurst;
}
