// The ways out of a level: again, on to the next, back to the map.

#include "Classes/audio/audio.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/config/level_groups.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/game_tj.h"
#include "framework/names/events.h"
#include "framework/names/tutorial_steps.h"
#include "logic/logic.h"

namespace {

using Attributes = std::unordered_map<std::string, std::string>;

// On the way back from these, the tutorial goes on at the tree.
constexpr int kLevelBeforeHarvest = 8;
constexpr int kLevelBeforeRain = 11;

// A level was almost won with less than this left.
struct NearMiss {
  LevelModeType mode;
  // Exclusive: with a bound of 11, a rest of 10 is a near miss and a rest of 11 isn't.
  int bound;
  bool inPercent;
};
constexpr NearMiss kNearMisses[] = {
    {LevelModeType::order, 11, true},     {LevelModeType::mud, 6, true},
    {LevelModeType::iceCandy, 3, false},  {LevelModeType::chestnut, 2, false},
    {LevelModeType::boss, 16, true},      {LevelModeType::juice, 16, true},
    {LevelModeType::popsicles, 3, false}, {LevelModeType::ladybug, 6, false},
    {LevelModeType::path, 4, false},      {LevelModeType::bossForward, 16, true}};

// Asked by nextLevel, to hold back the next level, and by handOverWin, to start the tutorial step.
// Both have to use the same conditions, or a next level would be announced on top of the tutorial.
bool leadsToTreeTutorial(const BaseGameLayer& play, int level) {
  return isWon(play.getGameState()) && play.isCanFTUE(level, true, LevelClassify::mainLine) &&
         Logic::getNetState() > 0;
}

// Fills the tree in both places that hold its fruit, the fruit info and the player, before the
// event tells listeners to refresh.
void ripenTree() {
  FruitInfo& crown = logic().fruitInfo;
  crown.numb = crown.max;
  logic().player.settreeFruit(crown.max);
  crown.setGrab(1);
  logic().dispatchEventDelay(Event::treeFruitRefreshed, 0);
}

void reportToTeam(const BaseLevelInfo& level) {
  const auto* orders = dynamic_cast<const OrderLevelInfo*>(&level);
  std::vector<int> counts = orders && level.getLevelModeType() == LevelModeType::order
                                ? orders->getTargetCounts()
                                : level.getTaskTarget().getTargetCounts();
  // Three counts are read below, so a shorter list is filled up with zeros and a longer one is
  // cut: {5, 2} becomes {5, 2, 0}.
  counts.resize(3);
  logic().task_stage(level.getId(), true, counts[0], counts[1], counts[2]);
}

void reportSideLoss(BaseGameLayer& play) {
  const int steps = play.getCountedSteps();
  // With steps left, the rest of the target is filed as a retry, along with the steps; with none,
  // as a fail.
  Attributes loss{{steps > 0 ? "target_num_retry" : "target_num_fail", std::to_string(play.getLeftValue())},
                  {"prop_num_fail", std::to_string(play.boosters().usedCount())}};
  if (steps > 0) loss["step_retry"] = std::to_string(steps);
  GameTJ::event(engine::fillText("elv_%d", {play.getLevelInfo().getNum()}), loss);
}

}  // namespace

void BaseGameLayer::startGame(const BaseLevelInfo* level) { level_screens::openStart(level->getNum()); }

// Only levels of the main line and of the side line have a dialog from which they can begin again.
void BaseGameLayer::restartLevel() {
  if (isMainLine()) {
    startGame(mLevelInfo);
    // Beginning again counts as a failed attempt. In the last branch nothing is reported here,
    // since leave does it for a level that isn't won.
    reportFailure(mLevelInfo->getNum());
  } else if (mLevelInfo->getClassify() == LevelClassify::sideLine) {
    level_screens::openSideStart(logic().getCurrentLevel());
    reportFailure(mLevelInfo->getId());
  } else {
    backToMain();
  }
}

void BaseGameLayer::nextLevel() {
  reportFunnel(FunnelStep::InLevel::endSelect, FunnelValue::next);
  const int number = mLevelInfo->getNum();
  // The tree's level limits how far the player may go. If kStagesOfTreeLevel were 15, a tree of
  // level 2 would stop the player after level 30.
  if (number >= logic().player.getTreeLv() * kStagesOfTreeLevel) {
    engine::log("BaseGameLayer::nextLevel -----------------  fail");  // the map tells the player why
  } else if (!leadsToTreeTutorial(*this, kLevelBeforeHarvest) &&
             !leadsToTreeTutorial(*this, kLevelBeforeRain)) {
    // Only noted here; handOverWin sends it with the event when a main-line level is left.
    mNextLevelNum = number + 1;
  }
  backToMain();
}

void BaseGameLayer::backToMain() {
  // Put off to a timer, so the scene doesn't change in the middle of the call that asked for it.
  scheduleOnce("delay_back_to_main", 0, [this] { leave(); });
}

// Changes the scene first and reports afterwards, because the tutorial, the events and
// promoteOnMap address the scene that follows. The layer's members are still read after the
// change, so it must not destroy the layer at once. In the juice event the change waits for one
// more timer, so the loading page comes up before the work begins.
void BaseGameLayer::leave() {
  const bool inJuiceEvent = logic().getSceneJion() == SCENE_JION_JUICE_EVENT;
  if (inJuiceEvent) {
    logic().pageLoading(true);  // its scene takes a while to build
    scheduleOnce("ranklayer", 0, [this] {
      logic().pageLoading(false);
      leaveLevelScene();
      // Carries -1 when the player left with moves remaining and 0 when they were used up.
      if (!isWon(mGameState)) logic().dispatchEventDelay(Event::juiceLevelEnded, 0, mSteps > 0 ? -1 : 0, "");
    });
  } else {
    leaveLevelScene();
  }
  audio_play_bg_map();

  if (isWon(mGameState)) {
    handOverWin();
  } else if (mLevelInfo->getClassify() == LevelClassify::sideLine) {
    reportSideLoss(*this);
    reportFailure(mLevelInfo->getId());
  } else {
    reportFailure(inJuiceEvent ? -1 : mLevelInfo->getNum());
  }
  if (isMainLine()) promoteOnMap(mLevelInfo->getNum());
}

// To the map, which is the running scene by now.
void BaseGameLayer::handOverWin() {
  if (leadsToTreeTutorial(*this, kLevelBeforeHarvest)) {
    FTUEManager::getInstance()->showFTUE(TutorialStep::harvestFirst);
    ripenTree();
  }
  if (leadsToTreeTutorial(*this, kLevelBeforeRain)) {
    FTUEManager::getInstance()->showFTUE(TutorialStep::rainFirst);
    logic().setcloudDt(0);
  }
  if (mLevelInfo->getClassify() == LevelClassify::teamTask || mTaskTarget)
    reportToTeam(*mLevelInfo);
  else if (isMainLine())
    logic().dispatchEventDelay(Event::backFromLevel, 0, mNextLevelNum, "");
}

void BaseGameLayer::reportFailure(int levelId) {
  logic().nopass_state(levelId, mSteps, getLeftValue(), mBoosters->usedCount());
  extraTj();
}

void BaseGameLayer::extraTj() {
  const auto rule = std::ranges::find(kNearMisses, mLevelInfo->getLevelModeType(), &NearMiss::mode);
  // Modes without a rule are never reported. In an order level 10 percent left passes, while in an
  // ice candy level 3 left is already too much.
  if (rule == std::end(kNearMisses) || (rule->inPercent ? getLeftPercent() : getLeftValue()) >= rule->bound)
    return;
  const int id = mLevelInfo->getId();
  // The way the level was entered chooses the event's name and which number goes into it: the
  // level's id, its place on the side line, or its number.
  const SCENE_JION family = logic().getSceneJion();
  const std::string event =
      family == SCENE_JION_JUICE_EVENT ? engine::fillText("lv_%d", {id})
      : family == SCENE_JION_SIDE_LINE
          ? engine::fillText("extralv_%d", {ConfigFuXian::getInstance()->getLevelByLevelId(id)})
          : engine::fillText("level_%d", {mLevelInfo->getNum()});
  GameTJ::event(event, Attributes{{"level_data", "4"}});
}
