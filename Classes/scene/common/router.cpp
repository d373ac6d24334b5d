// EvtLayer::jumpToScene(): what each key asks of the server and what it opens.
#include <algorithm>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/common/router_screens.h"
#include "engine/stage/stage.h"
#include "framework/names/child_tags.h"
#include "framework/names/events.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

SceneManager& scenes() { return *SceneManager::getInstance(); }
RouterScreens& screens() { return routerScreens(); }

// Each screen comes from a hook that may be unset; then this gives null, as if the hook had made
// nothing. Callers that use the result themselves have to check it.
template <class Hook, class... Arguments>
auto make(const Hook& hook, const Arguments&... arguments) {
  return hook ? hook(arguments...) : nullptr;
}

void push(const RouterScreens::MakeScene& hook, SceneTag tag) {
  if (engine::Scene* scene = make(hook)) scenes().pushScene(scene, tag);
}

// These share a tag, so that only one of them is open.
void openDialog(const RouterScreens::MakeDialog& hook) {
  EvtLayer::addToScene(make(hook), 0, ChildTag::routedDialog);
}

// Does nothing without a running scene or without a dialog.
void addNamed(engine::Node* dialog, int z, const char* name) {
  if (engine::Scene* scene = scenes().getRunningScene(); scene && dialog) scene->addChild(dialog, z, name);
}

// --- Scenes that open over the main screen once their data have arrived

void coverMainScreen(const RouterScreens::MakeScene& hook, SceneTag tag) {
  // The sounds of the main screen are told to stop before the new scene covers it.
  logic().dispatchEventDelay(Event::stopRainSound, 0);
  logic().dispatchEventDelay(Event::stopCrownSound, 0);
  push(hook, tag);
}

void awaitActivity(int state, const std::function<void()>& open) {
  logic().activityProcess(logic().activityWaitPage(nullptr), open, state);
}

void openSideLine(EvtLayer&) {
  // A player whose top level is 2 gets the tip; with 3 he gets in.
  if (logic().player.getToplv() <= 2) return EvtLayer::showtip("fuxian_tip");
  logic().nt_FxDataGet();
  logic().nt_FxPassGet();
  logic().fuxianProcess(
      logic().activityWaitPage(nullptr), [] { coverMainScreen(screens().sideLineScene, kSceneFuXian); },
      Logic::FuXianSubmitType::confirmed);
}

void openJuiceEvent(EvtLayer&) {
  // Back to waiting before the requests go out, so that a state left over from an earlier visit is
  // not taken for their answer.
  logic().setActivitySumbit(SubmitState::waiting);
  logic().nt_getActivityMedal();
  logic().nt_getActivityRankAll();
  logic().nt_getActivity();
  awaitActivity(SubmitState::juiceEvent,
                [] { coverMainScreen(screens().juiceEventScene, kSceneJuiceEvent); });
}

const ActionConfig& activity() { return logic().action.config; }
bool activityRuns() { return activity().getHdState(true) == 1; }  // else a tip says why not

// With id 0 no activity is known yet, so its configuration is fetched first and only the reply can
// tell whether it runs. With a known id that is checked at once, and a closed activity costs no
// request. The opening function is copied into the callback, which runs after this method has
// returned.
void openActivity(EvtLayer&) {
  const auto open = [] { coverMainScreen(screens().activityScene, kSceneActivity); };
  if (activity().getID() == 0) {
    logic().setActivitySumbit(SubmitState::waiting);
    logic().nt_HdActivityConfig();  // its reply asks for the rest
    awaitActivity(SubmitState::activity, [open] {
      if (activityRuns()) open();
    });
  } else if (activityRuns()) {
    logic().setActivitySumbit(SubmitState::waiting);
    logic().nt_HdRankGetToDay();
    logic().nt_HdDataGet();
    awaitActivity(SubmitState::activity, open);
  }
}

// --- What opens at once

void backToMainScreen(EvtLayer&) {
  // Already there, or before the first scene, nothing happens: the main screen is not built a
  // second time.
  if (scenes().getRunningScene() && scenes().getRunningSceneTag() != kSceneMain) showMainScene();
}

void refreshFriends() {
  logic().nt_friends_treetime();
  logic().nt_friendlist_ifneed(nullptr);
}

void openFriends(EvtLayer&) {
  refreshFriends();
  openDialog(screens().friends);
}

void openRanks(EvtLayer&) {
  constexpr int kNationalRanks = 99;
  refreshFriends();
  // Both rank lists are asked for only while they are empty, so opening the screen again shows
  // those already loaded. The friends are refreshed each time.
  if (logic().rankList.entries.empty()) logic().nt_rankListQg(kNationalRanks, "");
  if (logic().rankSpList.entries.empty()) logic().nt_rankListSp();
  addNamed(make(screens().ranks), 100, "phb");
}

void openMail(EvtLayer&) {
  logic().nt_msglist(nullptr);
  openDialog(screens().mail);
}

void openFruitShop(EvtLayer&) {
  openDialog(screens().fruitShop);
  logic().nt_resetshop_if(1);
}

void openSkins(EvtLayer&) {
  // The scene on the engine's stage is looked at apart from the manager's running scene. The
  // latter is used without a check, which holds because the route needs the main screen and
  // jumpToScene() has made sure of it.
  const engine::Scene* onStage = engine::Stage::get().scenes.onStage();
  engine::Node* mainMap = scenes().getRunningScene()->childByTag(ChildTag::sceneLayer);
  if (!mainMap || (onStage && onStage->childByTag(ChildTag::skinsGuard))) return;
  if (screens().hideSideMenu) screens().hideSideMenu(*mainMap);
  logic().touchChange(0.2f);
  engine::Node* skins = make(screens().skins);
  // Listeners hear of the screen after it is built but before it is added to the scene.
  logic().dispatchEvent(Event::skinScreenOpened, 0);
  EvtLayer::addToScene(skins, 1000, ChildTag::skins);
}

// The scene takes long to build: the indicator gets a frame first.
void openInvitations(EvtLayer& caller) {
  LoadingLayer::startIndicator();
  caller.scheduleOnce("HyYqLayer_createScene", 0.01f,
                      [] { push(screens().invitationScene, kSceneInvitation); });
}

void openWheel(EvtLayer&) {
  // Until the wheel's entries are loaded, the key does nothing and gives no tip.
  if (!logic().turntable.entries.empty()) openDialog(screens().wheel);
}

void openActivityRank(EvtLayer&) {
  if (activity().getID() >= 1) EvtLayer::addToScene(make(screens().activityRank), 0, 0);
}

void askForReview(EvtLayer&) {
  // This hook returns nothing, so it cannot go through make().
  if (screens().askForReview) screens().askForReview();
}

// What must hold before a route opens. Away from the main screen a route that needs it is dropped
// silently, while a missing network gives a tip.
enum class Needs { nothing, mainScreen, mainScreenAndNetwork };

struct Route {
  std::string_view key;
  Needs needs;
  // A plain function pointer, so the lambdas in the table cannot capture; what they need comes
  // from the caller or from the global objects.
  void (*open)(EvtLayer& caller);
};

// A new destination needs one row here. The search stops at the first match, so a key must not
// occur twice.
constexpr Route kRoutes[] = {
    {"mainscene", Needs::nothing, backToMainScreen},
    {"fuxian", Needs::mainScreenAndNetwork, openSideLine},
    {"gzkh", Needs::mainScreenAndNetwork, openJuiceEvent},
    {"activity", Needs::mainScreenAndNetwork, openActivity},
    {"shop", Needs::nothing,
     [](EvtLayer&) { EvtLayer::addToScene(make(screens().shop), 2, ChildTag::shop); }},
    {"hy", Needs::nothing, openFriends},
    {"msg", Needs::nothing, openMail},
    {"bag", Needs::nothing, [](EvtLayer&) { openDialog(screens().bag); }},
    {"setting", Needs::nothing, [](EvtLayer&) { openDialog(screens().settings); }},
    {"dhm", Needs::nothing, [](EvtLayer&) { openDialog(screens().giftCode); }},
    {"sgsc", Needs::nothing, openFruitShop},
    {"lyb", Needs::nothing,
     [](EvtLayer&) { addNamed(make(screens().messageBoard, logic().player.getId()), 0, "lybscene"); }},
    {"phb", Needs::nothing, openRanks},
    {"zb", Needs::mainScreen, openSkins},
    {"hyyq", Needs::nothing, openInvitations},
    {"dzp", Needs::nothing, openWheel},
    {"pj", Needs::nothing, askForReview},
    {"actrank", Needs::nothing, openActivityRank},
};

}  // namespace

// Looks the key up, checks what its route needs and opens it; an unknown key is ignored. The main
// screen is checked before the network, so "fuxian" asked for elsewhere without a network shows no
// tip.
void EvtLayer::jumpToScene(const std::string& key) {
  const Route* route = std::ranges::find(kRoutes, key, &Route::key);
  if (route == std::end(kRoutes)) return;
  const bool onMainScreen = scenes().getRunningScene() && scenes().getRunningSceneTag() == kSceneMain;
  if (route->needs != Needs::nothing && !onMainScreen) return;
  if (route->needs == Needs::mainScreenAndNetwork && Logic::getNetState() == 0)
    return showtip("activity_enter");
  route->open(*this);
}

void EvtLayer::addBottomMenu(int kind) {
  if (engine::Node* menu = make(screens().bottomMenu, kind)) addChild(menu);
}

void showMainScene() {
  // The new scene is made before the old ones are cleared: when its hook is unset, the player
  // stays where he is instead of losing all scenes.
  engine::Scene* scene = make(screens().mainScene);
  if (!scene) return;
  scenes().clear();
  scenes().replaceScene(scene, kSceneMain);
}
