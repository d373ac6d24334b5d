/*
 * Moves the player to the team tasks and to a friend's tree, following answers that Logic holds. A
 * visit has two halves: prepareVisit() makes the friend the current host and asks for his details,
 * then openVisit() takes the id from that host, asks for his board and visitors, and opens the
 * scene when both flags are on. The second half therefore relies on the first having run.
 */
#include "Classes/scene/hub/roads.h"

#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/hub/hub_screens.h"
#include "Classes/scene/skins/skins.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace roads {
namespace {

SceneManager& scenes() { return *SceneManager::getInstance(); }

bool runs(std::string_view sceneName) {
  const engine::Scene* scene = scenes().getRunningScene();
  return scene && scene->name() == sceneName;
}

// A null scene changes nothing, so the player stays where he is if a page could not be made.
void show(engine::Scene* scene, SceneTag tag, bool replaces = false) {
  if (scene) replaces ? scenes().replaceScene(scene, tag) : scenes().pushScene(scene, tag);
}

// Leaves just the root and the list in the stack. The result may be null, which callers must check
// before they add to it.
engine::Scene* restartAtTaskList() {
  scenes().popToRootScene();
  engine::Scene* list = hub_screens::teamTasks();
  show(list, kSceneTeamTasks);
  return list;
}

// A failed request leaves its flag off, while the pages may still be those of this friend.
void askForVisitedPages(const std::string& id) {
  Logic& logic = *Logic::getInstance();
  // Pages are kept only if they are this friend's and their flag is on. Otherwise the flag is
  // cleared before the request, so that openVisit() cannot take the last friend's answer for the
  // new one.
  if (logic.hyLybGet.optid != id || !logic.getHyMessage()) {
    logic.hyLybPages.clear();
    logic.setHyMessage(false);
    logic.hyLybGet.entries.clear();
    logic.nt_lybget(0, id, 1, false);
  }
  if (logic.hyGrabRecord.optid != id || !logic.getHyGrab()) {
    logic.hyGrabRecordPages.clear();
    logic.setHyGrab(false);
    logic.hyGrabRecord.entries.clear();
    logic.nt_grabrecord(id, 1);
  }
}

}  // namespace

void followTeamTasks() {
  const TaskListRsp& tasks = logic().taskList;
  const bool inGroup = runs("TaskGroupScene");
  if (tasks.hasRewards()) {
    EvtLayer* popup = hub_screens::teamPopup(hub_screens::TeamNews::rewards);
    engine::Scene* list = restartAtTaskList();
    if (list && popup) list->addChild(popup);
  } else if (tasks.isIngValid()) {
    // If a team page is running already, it is replaced, so repeated answers do not pile up pages.
    show(hub_screens::teamGroup(), kSceneTeamGroup, inGroup);
    logic().nt_grouprank(tasks.group.id);
    logic().nt_groupmsglist(tasks.group.id);
  } else {
    show(hub_screens::teamTasks(), kSceneTeamTasks, inGroup || runs("TTaskListScene"));
    logic().nt_getgroupmsg();
  }
}

void leaveTeam() {
  logic().taskList.setquit();
  restartAtTaskList();
}

void showTeamInvitation() {
  if (logic().groupInvites.type == 0)
    EvtLayer::addToScene(hub_screens::teamPopup(hub_screens::TeamNews::invitation), 0, 0);
}

void prepareVisit(const std::string& friendId) {
  const PlayerInfo* host = logic().getHyById(friendId);
  // An unknown friend ends it before the busy page is raised.
  if (!host) return;
  logic().pageLoading(true);
  logic().zfDynamic.clearData();
  logic().hyPlayer = *host;
  if (!logic().getZfInfo(friendId)) return;
  logic().nt_skininfo(friendId);
  logic().nt_fruitinfo(friendId);
}

void openVisit() {
  using namespace engine;
  // A visit that is open already, even if covered, is not opened twice.
  if (scenes().getSceneByTag(kSceneVisit)) return;
  const std::string id = logic().hyPlayer.getId();
  logic().nt_friendslist_other(id);
  if (!logic().getGrabGet()) logic().nt_grabrecord(logic().player.getId(), 1);
  askForVisitedPages(id);

  // The wait is the busy page's, so it ends when the player closes that.
  const auto openWhenReady = [] {
    // Looked at every 0.01 s until both answers are in. The skin is loaded before the scene is
    // built.
    if (!logic().getHyGrab() || !logic().getHyMessage()) return;
    Skins::getInstance()->loadHy();
    logic().pageLoading(false);
    roads::show(hub_screens::visit(), kSceneVisit);
  };
  LoadingLayer::getInstance()->run(repeatForEver(sequence({wait(0.01f), call(openWhenReady)})));
}

}  // namespace roads
