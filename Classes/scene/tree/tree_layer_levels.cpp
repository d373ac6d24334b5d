// From the map into a level, and what follows on the map when a level was won.
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/tree/sprite_btn.h"
#include "Classes/scene/tree/stage_markers.h"
#include "Classes/scene/tree/tree_gift.h"
#include "Classes/scene/tree/tree_heads.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/tree_screens.h"
#include "Classes/scene/tree/tree_upgrade.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "Classes/scene/visit/zao_fang_layer.h"
#include "engine/base/log.h"
#include "engine/files/key_value_store.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "framework/names/switches.h"
#include "framework/scene_manager.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

namespace {

// Looked up anew at each call and possibly null, so code below tests it before use.
engine::Scene* mainScene() { return SceneManager::getInstance()->getSceneByTag(kSceneMain); }

// Null both when the main scene is missing and when its tagged child is no EvtLayer. A result
// other than null therefore also proves that mainScene() is there.
EvtLayer* mainLayer() {
  return mainScene() ? dynamic_cast<EvtLayer*>(mainScene()->childByTag(ChildTag::sceneLayer)) : nullptr;
}

// The wait runs as an action of the clock node. Steps that capture the map pass the map itself as
// the clock.
void after(engine::Node& clock, float seconds, std::function<void()> step) {
  clock.run(engine::sequence({engine::wait(seconds), engine::call(std::move(step))}));
}

// A new player meets each way of signing in once, on the way to a certain level.
struct SignInLesson {
  // The level about to be opened, not the one just won.
  int stage;
  // Any value but 0 under this key in the settings means that the lesson was shown.
  const char* seenKey;
  bool (*isDue)();
  BaseDialog* (*create)();
};
constexpr SignInLesson kSignInLessons[] = {
    {2, "First_finish_1",
     [] { return !logic().is_continueSign() && logic().buttonControl.isOpen(Switch::loginRewards); },
     &treeScreens::loginCalendar},
    {4, "First_finish_3", [] { return !logic().is_sign(); }, &treeScreens::monthlySignIn},
};

// True means that the sign-in dialog took the place of the level's dialog, so the caller must not
// open the level too; closing the sign-in does that. The end of the table is tested first because
// the later conditions read the lesson.
bool showsSignInBefore(int stage) {
  const auto lesson = std::ranges::find(kSignInLessons, stage, &SignInLesson::stage);
  engine::KeyValueStore& preferences = engine::settings();
  if (lesson == std::end(kSignInLessons) || preferences.integer(lesson->seenKey, 0) != 0 ||
      !lesson->isDue() || !logic().signInfo.isKnown || !mainLayer() ||
      mainScene()->childByTag(ChildTag::signIn))
    return false;
  BaseDialog* dialog = lesson->create();
  if (!dialog) return false;
  dialog->setCloseFunc([stage](bool) { treeScreens::openLevel(stage, 0, ChildTag::levelReady); });
  // Marked as seen only after the dialog was made, so a failed creation leaves the lesson for
  // another time.
  preferences.setInteger(lesson->seenKey, 1);
  preferences.save();
  mainLayer()->removeChildByTag(ChildTag::signIn);
  mainLayer()->addChild(dialog, 0, ChildTag::signIn);
  return true;
}

// Features that are introduced once, after a certain level.
struct Introduction {
  // The level just won, compared with m_currentLevel, unlike the stage of a SignInLesson.
  int stage;
  // Once getPageOpenState() is true for this page, the introduction no longer comes.
  int page;
  int feature;
  engine::Node* (*create)(int nextStage);
};
constexpr Introduction kIntroductions[] = {
    {13, 1, Switch::decorations, &treeScreens::decorationsIntroduction},
    {25, ZaoFangLayer::kPage, Switch::visitFriends,
     [](int nextStage) -> engine::Node* { return ZaoFangLayer::create(nextStage); }},
};

}  // namespace

// --- Into a level ---

void TreeLayer::onStageTapped(int stage) {
  if (!busy_) gotoStage(stage, 0);
}

// A delay above 0 is what allows a sign-in lesson. gotoStageFromGame(2, true) passes 1, so level 2
// may show the login calendar first, while a tap on the marker passes 0 and goes straight to the
// level's dialog.
void TreeLayer::gotoStage(int stage, float delay) {
  m_currentLevel = stage;
  if (FTUEManager::getInstance()->isDoingFTUE()) FTUEManager::getInstance()->finishFTUE(false);
  if (!mainScene()) return engine::log("error ----- TAG_SCENE_MAIN is null ");
  if (mainScene()->childByTag(ChildTag::levelReady) || (delay > 0 && showsSignInBefore(stage))) return;
  treeScreens::openLevel(stage, delay, ChildTag::levelReady);
}

// Reads currStage_ when the quarter second is over, not at the call. It bypasses gotoStage(), so
// neither m_currentLevel changes nor a sign-in comes between.
void TreeLayer::openCurrentStageSoon() {
  after(*this, 0.25f, [this] { treeScreens::openLevel(currStage_, 0.1f, ChildTag::levelReady); });
}

// --- Chests ---

void TreeLayer::onStageAdded(int stage, engine::Vec2 chestPlace) {
  if (!isStagePrizeWaiting(stage)) return;
  TreeGift* chest = TreeGift::create(stage);
  chest->setPosition(chestPlace);
  chest->setName("chest" + std::to_string(stage));
  chest->addClickEventListener([this, stage] { onChestTapped(stage); });
  // The stage is also the chest's tag, by which takeStageReward() finds and removes it.
  gifts_->addChild(chest, 0, stage);
}

void TreeLayer::onChestTapped(int stage) {
  if (busy_) return;
  // No stars at all means not passed yet; the chest then just names the stage that is needed.
  if (!starsOf(stage)) return showtip(getzhstr("stage_reward"), stage);
  const StagePrize prize = prizeOfStage(stage);
  CommonRewardLayer::create(prize.item, prize.count);
  takeStageReward(stage);
}

// Stages without a prize come through here too: they are marked and saved like the others, but
// items are added only while a prize is waiting. That test has to come before the stage is marked.
void TreeLayer::takeStageReward(int stage) {
  const StagePrize prize = prizeOfStage(stage);
  if (prize.item != 0 && isStagePrizeWaiting(stage)) {
    logic().addtool(prize.item, prize.count, true, 0);
    logic().up_bonus_tool(prize.item, prize.count, 4, "");
  }
  logic().stageReward.set(stage, 1);
  logic().saveStageReward();
  gifts_->removeChildByTag(stage);
}

// --- Back from a level ---

// What the level gave flies from its marker to the counters. Gives how long the rest is to wait.
float TreeLayer::showanim() {
  const int lives = logic().getStageEnegy();
  const FruitBtn* marker = markers_->fruit(m_currentLevel);
  EvtLayer* main = mainLayer();
  if (logic().getStageFruit() <= 0 || lives <= 0 || !marker || !main) {
    // With nothing to fly, the arrival of both items is reported at once, and the 0 lets the rest
    // go on without a wait.
    for (const int item : {Item::fruit, Item::energyFlight})
      logic().dispatchEvent(Event::rewardArrived, 0, item, "");
    return 0;
  }
  const engine::Vec2 from = marker->worldPoint({80, 26});
  for (const float delay : {0.1f, 0.15f, 0.2f}) main->get_anim(Item::fruit, 1, from, 0, delay);
  // At most five fly, however many lives were won: 7 lives give five flights, with delays from 0.1
  // to 0.5 seconds.
  for (int i = 1; i <= std::min(lives, 5); ++i)
    main->get_anim(Item::energyFlight, 1, from, 0, 0.1f * static_cast<float>(i));
  return 1.5f;
}

void TreeLayer::updatePassHeight(float delay, int nextStage) {
  // Kept in members because the reward popup may stand between this step and updatePassHeight2(),
  // which needs both values after it closes.
  passDelay_ = delay;
  passNextStage_ = nextStage;
  updateStageNode(m_currentLevel);
  isStagePrizeWaiting(m_currentLevel) ? showStageReward(m_currentLevel)
                                      : showStageRewardCallback(m_currentLevel);
}

void TreeLayer::showStageReward(int stage) {
  const StagePrize prize = prizeOfStage(stage);
  CommonRewardLayer* popup = prize.item != 0 ? CommonRewardLayer::create(prize.item, prize.count) : nullptr;
  // Without a popup no closing would call the next step, so it is called here.
  if (!popup) return updatePassHeight2(passDelay_, passNextStage_);
  popup->setCloseFunc(whileOpen([this](bool) { onStageRewardClosed(); }));
  logic().eventTest(FunnelStep::chestPopup, FunnelValue::none);
}

void TreeLayer::onStageRewardClosed() {
  logic().eventTest(FunnelStep::chestAnswer, FunnelValue::none);
  showStageRewardCallback(m_currentLevel);
}

void TreeLayer::showStageRewardCallback(int stage) {
  takeStageReward(stage);
  updatePassHeight2(passDelay_, passNextStage_);
}

// Last step after a win: moves the current stage on, then chooses one of the tree's upgrade, a
// feature's introduction or the next level.
void TreeLayer::updatePassHeight2(float delay, int nextStage) {
  const int lastOfTree = lastStageOf(owner().getTreeLv());
  // Winning an older stage again moves nothing, nor does winning the last stage of the tree.
  if (currStage_ == m_currentLevel && currStage_ < lastOfTree) {
    // Raised before drawing, since updateStageNode() marks a stage as current by comparing it with
    // currStage_.
    updateStageNode(++currStage_);
    updataHeadSp(heads_->ownerId(), delay);
    after(*this, delay, [this] { logic().dispatchEventDelay(Event::showStage, 0, currStage_, ""); });
    after(*this, delay + 0.6f, [this] { resetHeadOrder(); });
    // Leaves the head time to jump before the next dialog: a delay of 1 becomes 2.2.
    delay += 1.2f;
  }

  // Not reached after the step above, which left currStage_ one past m_currentLevel.
  if (currStage_ == m_currentLevel && currStage_ == lastOfTree && nextStage == 0) {
    if (!logic().canup()) return showtip("up_limit");
    return after(*this, logic().starCanUp() ? 0.7f : 0.1f, [] { offerTreeUpgrade(UpgradeOffer::now); });
  }
  if (introducesFeature(nextStage)) return;
  // A delay of 0 becomes 0.1 because gotoStage() takes 0 for a tap on the map and would skip the
  // sign-in lessons.
  if (nextStage >= 1 && nextStage <= lastStageOf(logic().getLvLimit()))
    gotoStage(nextStage, delay == 0 ? 0.1f : delay);
}

// True keeps the next level from opening, even when a running tutorial or an introduction already
// on show holds this one back. Otherwise the new screen gets nextStage.
bool TreeLayer::introducesFeature(int nextStage) {
  const auto due = std::ranges::find(kIntroductions, m_currentLevel, &Introduction::stage);
  if (due == std::end(kIntroductions) || logic().getPageOpenState(due->page) ||
      !logic().buttonControl.isOpen(due->feature))
    return false;
  if (mainScene() && !mainScene()->childByTag(ChildTag::featureIntro) &&
      !FTUEManager::getInstance()->isDoingFTUE())
    after(*this, 0.1f, [due, nextStage] { addToScene(due->create(nextStage), 0, 0); });
  return true;
}
