// The course of a move: the swap, settling, the processes with settling between them, and waiting again.

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/processes/process_manager.h"
#include "Classes/splash/board_timings.h"
#include "engine/stage/actions.h"

using engine::Held;

namespace {

constexpr float kSecondsBeforeHints = 4;
constexpr float kSecondsPerHint = 3;

}  // namespace

// One state runs per update, and none while the board is locked. A counted move goes from settle
// to processes, back to settle, then to idle.
void GameManage::updateLogic(float seconds) {
  if (isLock()) return;
  const Held<GameManage> alive = this;  // the delegate may end the level
  switch (updateState) {
    case State::idle:
      return updateIdle(seconds);
    case State::settle:
      return updateSettling(seconds);
    case State::processes:
      return updateProcesses(seconds);
  }
}

void GameManage::updateIdle(float seconds) {
  if (crashDelegate) crashDelegate->onUpdate();
  gameRecord->updateUnTouchClock(seconds);
  // True on every idle update once four seconds have passed; startDoPrompts returns at once while
  // its hints are already up.
  if (promptsEnabled && gameRecord->getUnTouchClock() >= kSecondsBeforeHints) startDoPrompts(kSecondsPerHint);
}

void GameManage::updateSettling(float seconds) {
  // A crash ends the update here, so the steps below wait until the board yields no more matches.
  if (checkAllCrash(seconds)) return;
  // Reading the flag also clears it: the first calm after a counted move starts the processes, the
  // second goes on to the checks before idle.
  if (std::exchange(processesPending, false)) {
    firstProcess = processManager->startProcess();
    updateState = State::processes;
    return;
  }
  resetAllObjPos();
  forgetLostPieces();
  if (checkUnmoves()) return;
  gameRecord->setUnTouchClock(0);
  updateState = State::idle;
}

// A process has had its turn when the board is unlocked again.
void GameManage::updateProcesses(float seconds) {
  // Once a process has been handled, the next update moves on to the following one. Otherwise the
  // current one is asked for again, as when the crash check below took its turn.
  GameProcess* process =
      std::exchange(processHandled, false) ? processManager->nextProcess() : processManager->currentProcess();
  if (!process) {
    updateState = State::settle;
    return;
  }
  // The first process skips the check because settling has just found no crash. A later one may
  // meet a board that an earlier process changed.
  if (process != firstProcess && checkAllCrash(seconds)) return;
  process->handle();
  processHandled = true;
}

void GameManage::checkSwapCrash() {
  if (gameObjectsList.size() != 2) return;
  jamCrashed = false;
  guojCrashed = false;
  // When the effect swap succeeds, ordinary matches are left for settling to find.
  if (checkEffectSwapCrash()) {
    countMove();
  } else if (checkAllCrash(0)) {
    for (const Held<GameObject>& piece : gameObjectsList) checkLiziCollected(piece.get());
    countMove();
  } else {
    audio_switch_fail();
  }
  gameObjectsList.clear();
}

void GameManage::countMove() {
  processesPending = true;
  reshuffleFailed = false;
  if (crashDelegate) crashDelegate->onMoveStep();
  updateState = State::settle;
  ++moveCount;
}

bool GameManage::checkUnmoves() {
  if (!needsMoves || isCrashAble()) return false;
  lock();
  if (crashDelegate) crashDelegate->onNoMoves(isDeadEnd());
  // The state is still settle, so after unlocking the board is tested for moves again before it
  // can go idle.
  return true;
}

bool GameManage::checkLiziCollected(GameObject* object) {
  if (!object || object->getTileType().name() != kChestnut) return false;
  if (std::ranges::count(liziCollectCells, object->getPos()) == 0) return false;
  // The board's own action: nothing falls meanwhile, so the chestnut stays in its basket.
  run(engine::sequence({engine::wait(DURATION_CRASH), engine::call([this, chestnut = Held(object)] {
                          if (isOnBoard(chestnut.get())) removeTile(chestnut.get(), true);
                        })}));
  return true;
}

// A piece with a running action is left alone, since snapping it to its cell would cut across that
// motion.
void GameManage::resetAllObjPos() {
  for (const GameObject* object : getAllObjects())
    if (object->getSprite() && object->getSprite()->runningActions() == 0) putAtRest(*object);
}

void GameManage::putAtRest(const GameTile& tile) const {
  engine::Sprite* sprite = tile.getSprite();
  sprite->setPosition(spritePositionAt(tile.getPos(), sprite->anchor()));
  sprite->setRotation(0);
  engine::Node* paint = tile.paintNode();
  if (paint && paint->runningActions() == 0)
    paint->setPosition(spritePositionAt(tile.getPos(), paint->anchor()));
}
