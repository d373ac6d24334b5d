// From the banner to the dialog of a win, and what the win brings, in each kind of level.

#include "Classes/audio/audio.h"
#include "Classes/config/config_param.h"
#include "Classes/config/level_groups.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/level_hud.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/play/share_code.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "framework/game_tj.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/reported_score.h"

using namespace engine;

namespace {

constexpr int64_t kBannerMillis = 3000;
constexpr int kLevelThatAsksForReview = 21;

// Of a list with an entry for each star.
int rewardFor(const std::vector<int>& rewards, int starsBefore, int stars) {
  // Only stars gained since the earlier pass are paid. With rewards of 10, 20 and 30, going from
  // one star to three brings 20 + 30 = 50, and repeating the same stars brings 0.
  int sum = 0;
  for (int star = std::max(starsBefore, 0); star < stars && star < std::ssize(rewards); ++star)
    sum += rewards[static_cast<size_t>(star)];
  return sum;
}

// Gathers what shareCodeOf decides on. The run of first passes is read from the logic, so winLevel
// has to count this win before it offers to share.
WinFacts factsOf(const BaseGameLayer& play, bool isFirstPass) {
  const int number = play.getLevelInfo().getNum();
  WinFacts win{
      .level = number,
      .mode = play.getLevelInfo().getLevelModeType(),
      .score = play.getScore(),
      .onLastMove = play.getWinStep() == 0,
      .isLastLevel = number == logic().getLvLimit() * kStagesOfTreeLevel,
      .opensMode = isFirstPass && std::ranges::count(ConfigParam::getInstance()->shareLvs, number) > 0,
      .newPassesInARow = logic().getNewPassCounts(),
      .playerId = logic().player.getId(),
      .friends = {}};
  // Without a ranking the list of friends stays empty.
  if (const LvRankRsp* ranking = logic().getRankLv(number, 0))
    for (const LvRank& entry : ranking->entries) win.friends.push_back({entry.id, entry.score});
  return win;
}

void offerShare(BaseGameLayer& play, bool isFirstPass) {
  const int number = play.getLevelInfo().getNum();
  const std::optional<int> code = shareCodeOf(factsOf(play, isFirstPass));
  log(fillText("BaseGameLayer    temp_share_flag = %d ", {code.value_or(-1)}));
  if (!isFirstPass) return;
  // When the question for a review shows, no share is offered for the same win.
  if (number == kLevelThatAsksForReview && level_screens::askForReview()) return;
  if (!code || !logic().is_share()) return;
  // With three stars the offer comes after 3 × 0.4 + 1.5 = 2.7 s.
  const float afterTheStars = static_cast<float>(play.getStars()) * 0.4f + 1.5f;
  play.scheduleOnce("delay_share", afterTheStars, [&play, code, number] {
    if (Node* offer = level_screens::shareOffer(*code, number, play.getScore()))
      play.addChild(offer, LevelZ::dialog + 1);
  });
}

void keepSideScore(int map, int score) {
  // The first score of a map is kept even if it is 0; later only a higher one is, and an equal one
  // changes nothing.
  const auto [entry, isNew] = logic().fxLvData.levels.try_emplace(map);
  FxLvScore& best = entry->second;
  if (!isNew && best.score >= score) return;
  best.lv = map;
  best.score = score;
  // Cleared before saving, so that the stored entry doesn't pass the new score off as already
  // sent.
  best.submited = 0;
  logic().saveFxlvdata();
  logic().nt_FxPassSubmit(map, score);
}

}  // namespace

void BaseGameLayer::showPassAnimation() {
  // -1 means not set yet. A second call keeps the moves that were left when the goal was first
  // reached.
  if (mWinStep == -1) mWinStep = getSteps();
  mGameState = GameState::goalReached;
  scheduleOnce("showPassAnimation_changeGameState", 2, [this] { mGameState = GameState::bonusDue; });
  // afterBanner measures from here, so the dialogs wait for the banner however long the bonus
  // takes.
  mPassTime = wallMillis();
  mHud->showPassBanner();
  voice_complete();
}

// The clock may have been put back meanwhile.
void BaseGameLayer::afterBanner(std::function<void()> step) {
  // If 1200 ms have passed since the banner came, 1800 are left to wait; after 3000 or more the
  // step follows without delay.
  const int64_t millis = kBannerMillis - std::clamp<int64_t>(wallMillis() - mPassTime, 0, kBannerMillis);
  run(sequence({wait(static_cast<float>(millis) / 1000), call(std::move(step))}));
}

void BaseGameLayer::showGameWinLayer() {
  if (logic().getSceneJion() == SCENE_JION_JUICE_EVENT) return showActivityWinLayer();
  // offerMoreMoves can come here before the state says that the level is won, so it is set now.
  if (!isWon(mGameState)) mGameState = GameState::bonusPause;
  freeze();
  if (logic().getSceneJion() == SCENE_JION_SIDE_LINE) return afterBanner([this] { winSideLevel(); });
  reportFunnel(FunnelStep::InLevel::end);
  afterBanner([this] { winLevel(); });
}

// Levels of teams and activities have numbers of their own, and must not pass for those of the main line.
void BaseGameLayer::winLevel() {
  settimescale(1);
  audio_stop_bg();
  audio_gamewin();
  // There only the score counts.
  if (logic().getSceneJion() == SCENE_JION_ACTIVITY) return showActivityResult();
  const auto showDialog = [this](int fruit, int energy) {
    if (BaseDialog* dialog = level_screens::winDialog(*this, fruit, energy)) addChild(dialog, LevelZ::dialog);
  };
  if (!isMainLine()) return showDialog(0, 0);

  const int number = mLevelInfo->getNum();
  // Read before pass_stage is told of this win, because the rewards and the first pass depend on
  // how things stood earlier.
  const PassRec* earlier = logic().passList.findPassrec(number);
  const bool isFirstPass = !earlier;
  const int starsBefore = earlier ? earlier->getStar() : 0;
  if (isFirstPass) {
    if (number == 1) logic().addtool(Item::firstRescue, 1, true, 0);
    // Has to precede offerShare, which reads this count.
    logic().setNewPassCounts(logic().getNewPassCounts() + 1);
  }
  int fruit = rewardFor(mLevelInfo->reward, starsBefore, mStars);
  const int energy = rewardFor(mLevelInfo->rewardEnergy, starsBefore, mStars);
  showDialog(fruit, energy);
  // The dialog has already been given the plain amount; the extra twentieth goes only into
  // pass_stage. Fractions are cut off, so 50 becomes 52.
  if (Logic::isAliPrivilege()) fruit += static_cast<int>(fruit * 0.05);
  offerShare(*this, isFirstPass);
  logic().pass_stage(number, mStars, mScore, energy, fruit, mUsedSteps, mFinishScore, mBoosters->usedCount(),
                     -1, -1);
}

void BaseGameLayer::winSideLevel() {
  GameTJ::event(fillText("elv_%d", {mLevelInfo->getNum()}),
                std::unordered_map<std::string, std::string>{
                    {"score_finish", inThousands(mFinishScore)},
                    {"score_final", inThousands(mScore)},
                    {"star_num", std::to_string(mStars)},
                    {"step_finish", std::to_string(mUsedSteps)},
                    {"prop_num_finish", std::to_string(mBoosters->usedCount())}});
  // Before the last stage of a map only the event above is sent and the next stage offered. The
  // score is kept and the pass reported once, at the end of the map.
  if (logic().getFxLevelInner() < kStagesOfASideMap) return level_screens::openSideNext(*this);
  keepSideScore(logic().getCurrentLevel(), mScore);
  logic().pass_stage(mLevelInfo->getId(), mStars, mScore, 0, 0, mUsedSteps, mFinishScore,
                     mBoosters->usedCount(), -1, -1);
  level_screens::openSideWin(*this);
}

// Of the juice event.
void BaseGameLayer::showActivityWinLayer() {
  freeze();
  // Reported before the wait, while the current level is still the stage just won. The last two
  // values are given here, where the other kinds of level pass -1.
  logic().pass_stage(mLevelInfo->getId(), mStars, mScore, 0, 0, mUsedSteps, mFinishScore,
                     mBoosters->usedCount(), mJuiceCounts, mAllFailCounts);
  afterBanner([] {
    // Moves the run on by one stage. Past the last stage the result opens; otherwise an ad may
    // come first, asked for with the number of the next stage, and then that stage's start dialog
    // opens.
    const int stage = logic().getCurrentLevel() + 1;
    logic().setCurrentLevel(stage);
    if (stage > kStagesOfAJuiceRun) return level_screens::openJuiceResult(level_screens::JuiceEnd::allWon);
    if (logic().isAd(AdPosition::juiceLevelWon, stage, 0))
      logic().showAd(AdPosition::juiceLevelWon, std::to_string(stage), true);
    level_screens::openJuiceStart(stage);
  });
}
