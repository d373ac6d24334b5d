// Moves and score, and the states through which a level goes while the board rests.

#include "Classes/scene/play/base_game_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_info.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/crush_effects.h"
#include "Classes/scene/play/level_hud.h"
#include "Classes/scene/play/win_bonus.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/stage/stage.h"
#include "framework/names/tutorial_steps.h"
#include "logic/logic.h"

namespace {

constexpr char kCountingTimer[] = "scheduleStep";
constexpr int kFinishScoreTag = 111;  // of a label that a mode may add
constexpr float kBonusSpeed = 1.15f;
constexpr float kIdleSeconds = 4;
constexpr float kSecondsPerIdleFrame = 0.01667f;

}  // namespace

bool BaseGameLayer::isMainLine() const { return mLevelInfo->getClassify() == LevelClassify::mainLine; }

int BaseGameLayer::getLevelNum() const { return Logic::getInstance()->levelKey(); }

// Whole percent, rounded down: 3 left of 8 gives 37. A level without a target value gives 0 rather
// than dividing by it.
int BaseGameLayer::getLeftPercent() {
  return getTargetValue() == 0 ? 0 : getLeftValue() * 100 / getTargetValue();
}

void BaseGameLayer::settimescale(float scale) {
  engine::log(engine::fillText("---BaseGameLayer::settimescale -----  ft = %f ", {scale}));
  engine::Stage::get().setTimeScale(scale);
  if (mHud) mHud->keepBannerPace(scale);
}

void BaseGameLayer::recordUse(int item) {
  constexpr int kUsedInLevel = 2;
  Logic::getInstance()->addFeeTool(kUsedInLevel, item, getLevelNum(), getSteps(), getLeftPercent());
}

void BaseGameLayer::reportFunnel(FunnelStep::InLevel moment, int value) const {
  const std::optional<int> step = FunnelStep::ofLevel(mLevelInfo->getNum(), moment);
  if (step && isMainLine()) Logic::getInstance()->eventTest(*step, value);
}

// --- Moves and score

void BaseGameLayer::onMoveStep() {
  mIdleTime = 0;
  setCountedSteps(mSteps - 1);
  // getSteps() includes moves that are still being counted in, so 0 counted and 3 pending don't
  // end the level. A goal already reached is not overwritten.
  if (getSteps() < 1 && !isWon(mGameState)) mGameState = GameState::outOfMoves;
  if (mSteps <= 4 && mSteps != 0) mHud->warnOfSteps(mSteps);
  mBoosters->recommendFor(mSteps);
  ++mUsedSteps;
  mStepChanged = true;
  if (mSteps == 3) voice_stepless();
  if (mSteps == 4) audio_stepless();

  FTUEManager& tutorial = *FTUEManager::getInstance();
  // A move made during a tutorial step only ends that step; no new one starts with the same move.
  if (tutorial.isDoingFTUE()) return tutorial.finishFTUE(false);
  if (isCanFTUE(4, false, LevelClassify::mainLine)) tutorial.showFTUE(TutorialStep::afterMoveInLevel4);
  if (isCanFTUE(9, false, LevelClassify::mainLine)) tutorial.showFTUE(TutorialStep::afterMoveInLevel9);
}

void BaseGameLayer::setCountedSteps(int steps) {
  mSteps = steps;
  mHud->showSteps(steps);
}

// The moves count for getSteps() at once, while the display follows one every 0.1 s. From 0,
// addSteps(5) shows 1 to 5 in five ticks, and the sixth stops the timer. A second call during the
// count only lengthens the queue.
void BaseGameLayer::addSteps(int count) {
  if (mPendingSteps == 0) mHud->beginCounting();
  mPendingSteps += count;
  schedule(kCountingTimer, engine::TimerPlan::every(0.1f), [this](float) { scheduleStep(); });
  mBoosters->stopRecommending(mSteps + count);
}

void BaseGameLayer::scheduleStep() {
  if (mPendingSteps < 1) {
    unschedule(kCountingTimer);
    return mHud->endCounting(mSteps);
  }
  // One move passes from pending to counted, so their sum, getSteps(), stays the same.
  --mPendingSteps;
  mHud->showCountedSteps(++mSteps);
}

void BaseGameLayer::setScore(int score) {
  mScore = score;
  // Goes star by star, so that a score that jumps from none to two stars shows both, 0 and then 1.
  // A lower score takes none back.
  for (const int stars = mLevelInfo->starsFor(score); mStars < stars; ++mStars) mHud->showStar(mStars);
  mHud->showScore(score, mStars);

  // Relies on the order of GameState: past bonusDue the score still grows, but mFinishScore keeps
  // its value from before the bonus.
  if (mGameState > GameState::bonusDue) return;
  mFinishScore = score;
  if (auto* label = dynamic_cast<engine::Label*>(childByTag(kFinishScoreTag)))
    label->setText(std::to_string(score));
}

// --- Each frame

void BaseGameLayer::update(float seconds) { board().updateLogic(seconds); }

// update() drives the board's logic, so unscheduling it stops the board as well as locking it.
void BaseGameLayer::freeze() {
  mFrozen = true;
  unscheduleUpdate();
  board().lock();
}

void BaseGameLayer::thaw() {
  mFrozen = false;
  board().unlock();
  scheduleUpdate();
}

void BaseGameLayer::updateEliminate() {
  // The counter starts at -1, so a rest without a match gives 0 groups and a counter of 2 gives 3.
  const int groups = std::exchange(mComboCount, -1) + 1;
  if (mGameState == GameState::playing) mHud->praise(groups);
}

// Also replaces outOfMoves or a waiting offer, so a goal reached by the last crushes still wins.
bool BaseGameLayer::setWillWin() {
  if (isWon(mGameState)) return false;
  mGameState = GameState::goalReached;
  return true;
}

void BaseGameLayer::onUpdate() {
  mEffects->forgetCombination();
  updateEliminate();
  if (std::exchange(mStepChanged, false)) updateStep();
  mCreashCounts = 0;
  // Checked after updateStep(), in which a mode may reach its goal. The states then stand still
  // until the banner leads on.
  if (mGameState == GameState::goalReached) return;
  advanceGameState();

  // Time is counted in calls, not by a clock: 240 of them make the four seconds. Each move starts
  // the count anew.
  if (mGameState == GameState::playing && (mIdleTime += kSecondsPerIdleFrame) >= kIdleSeconds) {
    free3SecondCall();
    mIdleTime = 0;
  }
  board().setPromptsEnabled(!FTUEManager::getInstance()->isDoingFTUE());
}

void BaseGameLayer::advanceGameState() {
  // A win, or extra moves, may come while the step waits.
  const auto goOnTo = [this](GameState state, const char* key, float seconds, void (BaseGameLayer::*step)()) {
    // Set before the timer starts: the next call then finds a state without a case of its own, and
    // doesn't schedule the step twice.
    mGameState = state;
    scheduleOnce(key, seconds, [this, state, step] {
      if (mGameState == state) (this->*step)();
    });
  };
  switch (mGameState) {
    case GameState::bonusDue:
      board().setTransEnabled(false);
      settimescale(kBonusSpeed);
      if (mLevelInfo->getLevelModeType() != LevelModeType::order) audio_play_reward_game();
      if (mSteps >= 1) mBonus->delayWin();
      // For one second no case applies, so the bonus can't begin before the pause is over.
      mGameState = GameState::bonusPause;
      scheduleOnce("delay_changesate", 1, [this] { mGameState = GameState::bonus; });
      return reportFunnel(FunnelStep::InLevel::complete);
    case GameState::bonus:
      // Reached anew at each rest of the board. Special pieces go first, then the moves left are
      // converted, and only when neither remains is the level won.
      if (mBonus->isConverting() || mBonus->crashAllEffectFruit()) return;
      if (mSteps >= 1) return mBonus->delayWin();
      mGameState = GameState::won;
      return scheduleOnce("showwin", 1.3f, [this] { showGameWinLayer(); });
    case GameState::outOfMoves:
      return goOnTo(GameState::offerDue, "stepover", 1.2f, &BaseGameLayer::showStepZero);
    case GameState::lastCrushes:
      board().setTransEnabled(false);
      // While special pieces are still being set off the state stays, and the next rest tries
      // again; the loss follows when none is left.
      if (mBonus->crashAllEffectFruit()) return;
      return goOnTo(GameState::lost, "showGameFile", 0.4f, &BaseGameLayer::showGameFailedLayer);
    default:
      return;
  }
}
