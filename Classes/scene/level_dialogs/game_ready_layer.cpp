/*
 * Prepares the player for a level, takes payment and then opens the level's scene or goes back.
 * init builds the content, the booster picker and the rank dock, then schedules the tutorial or
 * the ad. From there control waits for a tap. start checks the map file, pays, stores an exit
 * callback that launches the level, and lets the flying life close the dialog. giveUp closes it
 * directly, with an exit callback only when a level must be left. Both set isLeaving_, so the
 * first way out that succeeds blocks the other.
 */
#include "Classes/scene/level_dialogs/game_ready_layer.h"

#include "Classes/audio/audio.h"
#include "Classes/config/all_level_info.h"
#include "Classes/scene/level_dialogs/booster_picker.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/lv_rank_layer.h"
#include "Classes/scene/level_dialogs/rank_dock.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "framework/views/toast.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// Pairs a level with the tutorial step that its start dialog shows. Levels that are not in the
// table get the ad instead.
struct Lesson {
  int level;
  int step;
};
constexpr Lesson kLessons[] = {{11, TutorialStep::startBoosterOfLevel11},
                               {18, TutorialStep::startBoosterOfLevel18},
                               {24, TutorialStep::startBoosterOfLevel24}};

constexpr char kTaskBook[] = "tasklayer";
constexpr float kPictureTopAboveMiddle = 416;

FTUEManager& tutorial() { return *FTUEManager::getInstance(); }
Scene* runningScene() { return SceneManager::getInstance()->getRunningScene(); }

// The pop comes first, so that the music and the promotion apply to the map beneath the level.
void returnToMap() {
  SceneManager::getInstance()->popScene();
  audio_play_bg_map();
  promoteOnMap(TreeLayer::m_currentLevel);
}

// The two nodes are taken off the running scene before the new one goes on top, because a pushed
// scene leaves the old one on the stack and they would still be there on return. Over a level the
// scene is replaced instead, so the stack does not grow and a later pop still reaches the map.
void launch(const BaseLevelInfo* level, const std::vector<int>& boosters, bool replacesLevel) {
  logic().dispatchEventDelay(Event::stopRainSound, 0);
  logic().dispatchEventDelay(Event::stopCrownSound, 0);
  runningScene()->removeChildByTag(ChildTag::treeUpgrade);
  runningScene()->removeChildByName("treeupstar");
  Scene* scene = GameScene::createScene(level, boosters, nullptr);
  if (replacesLevel)
    SceneManager::getInstance()->replaceScene(scene, kSceneLevel);
  else
    SceneManager::getInstance()->pushScene(scene, kSceneLevel);
}

}  // namespace

GameReadyLayer* GameReadyLayer::create(int levelNumber, int fromLevel, float delay) {
  return createWith<GameReadyLayer>(levelNumber, fromLevel, delay);
}

GameReadyLayer::GameReadyLayer() = default;
GameReadyLayer::~GameReadyLayer() = default;

bool GameReadyLayer::init(int levelNumber, int fromLevel, float delay) {
  levelNumber_ = levelNumber;
  isOverLevel_ = fromLevel != 0;
  // The delay is set before the base init runs, and getDelay gives it back below for the timer of
  // the tutorial.
  if (delay > 0) setDelay(delay);
  if (!BaseDialog::init()) return false;
  // Levels count from 1 and the index from 0, so level 11 is read at index 10. The result may be
  // null: the dialog still opens then, without a host in the picture, and start does nothing.
  level_ = AllLevelInfo::getInstance()->getBaseLevelInfoByIndex(levelNumber - 1);

  ui_ = loadContent("ui/yxjm_ksyx");
  showLevelTitle(ui_, levelNumber);
  ui_.onClick("btn_guanbi", [this] { giveUp(); });
  ui_.onClick("btn_kaishi", [this] { start(); });
  pulse(ui_.find("btn_kaishi"));
  ui_.setText("btn_kaishi/cost", logic().getEnegyCost());
  // Sets the cost's visibility at once, without waiting for the first frame of scheduleUpdate.
  update(0);
  scheduleUpdate();
  boosters_ = std::make_unique<BoosterPicker>(ui_.part("Panel_nr"), logic().getFailCounts(levelNumber),
                                              [this] { watchVideo(); });

  Node* host = level_ ? createModeHost(level_->getLevelModeType(), 1) : nullptr;
  ranks_ = std::make_unique<RankDock>(
      ui_,
      RankDock::Slide{.boardRise = 320,
                      .parts = {{"zjyidong", 320}, {"Panel_nr", 320}},
                      .frameShrinks = 320,
                      .stencil = replaceLevelPicture(ui_, host),
                      .mask = {-50, 0, 650, 450}},
      [levelNumber](int kind) { return LvRankLayer::create(levelNumber, LvRankLayer::kNoScore, kind); });
  // The dock asks this at the time of use, so it sees a departure that begins after it was built.
  ranks_->isBusy = [this] { return isLeaving_; };
  ranks_->onNationalTab = &closeNativeAd;

  if (const auto step = FunnelStep::ofLevel(levelNumber, FunnelStep::InLevel::start))
    logic().eventTest(*step, FunnelValue::none);
  scheduleOnce("delayshowftue", getDelay(), whileOpen([this] { showTutorialOrAd(); }));
  return true;
}

// The native ad takes the banner's place.
void GameReadyLayer::onEnter() {
  EvtLayer::onEnter();
  closeBanner();
}

// Unlimited lives may begin or run out while the dialog is open.
void GameReadyLayer::update(float) { ui_.show("btn_kaishi/cost", !logic().isUnlimitEnegy()); }

void GameReadyLayer::closeLayer() {
  BaseDialog::closeLayer();
  closeNativeAd();
}

void GameReadyLayer::showTutorialOrAd() {
  // The search gives the end of the table when no lesson fits, so the end is tested before the
  // step is read. Level 18 finds the second entry; level 12 finds none and goes on to the ad. A
  // lesson that showFTUE declines leads to the ad too.
  const Lesson* lesson = std::ranges::find(kLessons, levelNumber_, &Lesson::level);
  if (lesson != std::end(kLessons) && tutorial().showFTUE(lesson->step)) return closeNativeAd();
  openNativeAd(ui_.find("img_guankatu")->size(), windowCentre().y - kPictureTopAboveMiddle);
}

void GameReadyLayer::watchVideo() {
  // Only the choice in the picker depends on the dialog. The reward callback holds no pointer to
  // it otherwise, so the item is credited even if the dialog has closed during the video.
  const auto choose = whileOpen([this] { boosters_->chooseEarned(); });
  logic().showVedioAd(AdPosition::startBoosterVideo, "0", [choose] {
    logic().up_bonus_tool(Item::startMoves, 1, 10, "");
    logic().addtool(Item::startMoves, 1, false, 0);
    choose();
  });
}

void GameReadyLayer::giveUp() {
  // The exchange reads and sets the flag in one step, so a second tap, or a tap after start has
  // paid, ends here.
  if (std::exchange(isLeaving_, true)) return;
  const Scene* scene = runningScene();
  // Over a level the player goes back to the map, unless the scene holds the task book or the tree
  // upgrade; then the dialog merely closes and the scene stays.
  if (isOverLevel_ && !scene->childByName(kTaskBook) && !scene->childByTag(ChildTag::treeUpgrade))
    setExitCallback(inThisScene(&returnToMap));
  closeLayer();
}

void GameReadyLayer::start() {
  if (!level_ || isLeaving_) return;
  // This check stands before the payment, so a missing map file costs the player nothing.
  if (!hasMapFile(*level_)) return Toast::showText("File is not Eixt!");
  // A failed payment leaves isLeaving_ false, so the player can get what he lacks and tap again.
  if (!payForStart()) return closeNativeAd();

  isLeaving_ = true;
  ui_.widget("btn_kaishi")->setTouchEnabled(false);
  TreeLayer::m_currentLevel = levelNumber_;
  // The tutorial ends only after the payment, because payForStart asks whether it is running to
  // limit the cost.
  if (tutorial().isDoingFTUE()) tutorial().finishFTUE(false);
  ranks_->stopFilling();
  // The callback copies the level, the boosters and the flag, since it runs when the dialog and
  // its picker may be gone.
  setExitCallback(inThisScene([level = level_, boosters = boosters_->chosen(), replaces = isOverLevel_] {
    runningScene()->run(sequence({wait(0.01f), call([=] { launch(level, boosters, replaces); })}));
  }));
  flyLifeToButton();
}

// All or nothing. The tutorial never fails for want of lives.
bool GameReadyLayer::payForStart() {
  // The boosters are checked first and charged last, with the lives between, so a failure at
  // either test takes no payment for boosters. In the tutorial the cost is capped at the lives in
  // hand: with a cost of 5 and 3 lives, 3 are taken.
  if (!boosters_->checkFruit()) return false;
  const int cost = logic().getEnegyCost();
  if (logic().stage_sub_enegy(tutorial().isDoingFTUE() ? std::min(cost, logic().getenegy()) : cost) < 0) {
    openLivesDialog();
    return false;
  }
  boosters_->pay("GameReadyLayer start use");
  return true;
}

// The burst is what closes the dialog and so sets off the launch. The listener ignores the other
// tracks, as the looping flight also reports completions.
void GameReadyLayer::flyLifeToButton() {
  constexpr int kFlying = 0, kLanding = 1, kBursting = 2;  // tracks
  Skeleton* life = addSkeleton(*content(), "spine/tili/tili", kLifeCounter, 2);
  life->play(kFlying, "tili1", true);
  audio_enegy(0);
  life->setCompleteListener([this](int track, int) {
    if (track != kBursting) return;
    closeLayer();
    runningScene()->removeChildByName(kTaskBook);
  });
  const auto [move, seconds] = lifeFlightTo(*ui_.find("btn_kaishi"), {99, 1});
  life->run(sequence({move, call([life] { life->queue(kBursting, "tili3", false); })}));
  // The landing starts 0.1 seconds before the flight ends, so a flight of 0.6 seconds has it begin
  // at 0.5. The burst waits for the whole move.
  life->run(sequence({wait(seconds - 0.1f), call([life] { life->play(kLanding, "tili2", false); })}));
}
