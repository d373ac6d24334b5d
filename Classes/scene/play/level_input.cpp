// Fingers on the board, the pause button and the back key.

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "framework/names/child_tags.h"
#include "logic/logic.h"

namespace {

// An armed booster ignores touches at or below this height, where the buttons of the boosters lie.
constexpr float kBoosterBarHeight = 100;
constexpr int kSecondsOfAStuckLock = 11;
constexpr int kPauseButton = 111;  // among the boosters, for the statistics

}  // namespace

// True only when the board has taken the touch. An armed booster uses up the touch here and gets
// false, so no drag starts from it.
bool BaseGameLayer::onTouchBegan(const engine::Touch& touch) {
  if (mGameState != GameState::playing || mTouchBlock || childByTag(ChildTag::boosterPurchase)) return false;
  if (mBoosters->isArmed()) {
    if (board().isTouchAble() && touch.point.y > kBoosterBarHeight) mBoosters->useToolEffect(touch.point);
    return false;
  }
  // The board would round what lies just left of it or below it into its first cells.
  const engine::Vec2 position = board().convertToChessPos(touch.point);
  if (position.x < 0 || position.y < 0) return false;
  if (board().touchBegan(position)) return true;

  const int now = Logic::getInstance()->currentTime();
  // Zero means that no touch has been refused yet, so the first one only starts the clock. Refused
  // at 100, a locked board stays locked for a touch at 110 and is unlocked by one at 111. That
  // touch is still refused, and the next one can play.
  if (mRefusedTouchTime == 0) {
    mRefusedTouchTime = now;
  } else if (now - mRefusedTouchTime >= kSecondsOfAStuckLock && board().isLock()) {
    board().unlock();
    mRefusedTouchTime = now;
  }
  return false;
}

void BaseGameLayer::onTouchMoved(const engine::Touch& touch) {
  if (mGameState == GameState::playing) board().touchMove(board().convertToChessPos(touch.point));
}

void BaseGameLayer::onTouchEnded(const engine::Touch& touch) {
  if (mGameState == GameState::playing) board().touchEnd(board().convertToChessPos(touch.point));
}

bool BaseGameLayer::waitsForMove() const {
  return mGameState == GameState::playing && !mTouchBlock && !mBoosters->isArmed() && board().isTouchAble();
}

// Restarting the clock matters: with an old refusal on it, the next touch would take this lock for
// a stuck one and undo it at once.
void BaseGameLayer::holdBoard() {
  board().lock();
  mRefusedTouchTime = Logic::getInstance()->currentTime();
}

void BaseGameLayer::onKeyReleased(int code) {
  if (code != engine::kKeyBack || mGameState != GameState::playing) return;
  // Dialogs of other features hang beside this layer under its parent, while the level's own
  // dialog is a child found by tag. Both places have to be searched.
  const bool isCovered =
      isGuarded(*parent()) ||
      std::ranges::any_of(parent()->children(), [](const auto& child) { return isRealDialog(*child); });
  if (!isCovered && !mBoosters->isArmed() && !FTUEManager::getInstance()->isDoingFTUE() &&
      !childByTag(ChildTag::levelDialog))
    clickedPause();
}

void BaseGameLayer::clickedPause() {
  audio_touch(0);
  // The pause button comes here without the checks of the back key, so the state is tested again.
  // The tip with the target carries the same tag, which keeps the pause dialog away while it
  // shows.
  if (mGameState != GameState::playing || childByTag(ChildTag::levelDialog) || board().isLock()) return;
  if (BaseDialog* dialog = level_screens::stateDialog(*this, level_screens::State::paused))
    addChild(dialog, LevelZ::dialog, ChildTag::levelDialog);
  Logic::getInstance()->up_click_gametool(kPauseButton, 0);
}
