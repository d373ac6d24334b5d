/*
 * Fills a list with the groups that Logic holds, and offers to join one or to create a new one. A
 * click on join merely sends the request; the reply comes back through evtListener(), which enters
 * the group. A fresh list from the server rebuilds all rows.
 */
#include "Classes/scene/tasks/group_list_scene.h"

#include "Classes/scene/tasks/new_group_scene.h"
#include "engine/widgets/list_view.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

bool GroupListScene::init(int taskId) {
  if (!initFrame("ui/zd_glist")) return false;
  if (const CfgTeamTaskInfo* task = showTaskName(taskId)) showRewardsOf(ui_, *task);
  ui_.onClick("btn_create", [taskId] {
    SceneManager::getInstance()->replaceScene(NewGroupScene::createScene(taskId), kSceneUntagged);
  });
  updataList();
  return true;
}

void GroupListScene::initEvt() { listenTo({Command::openTeams, Command::joinTeam}); }

int GroupListScene::evtListener(int event, int value, int, const std::string&) {
  if (event == Command::openTeams) updataList();
  // Only the value 0 leads into the group; with another value the screen stays as it is.
  if (event == Command::joinTeam && value == 0) enterOwnGroup();
  return event == Command::openTeams;
}

void GroupListScene::updataList() {
  auto* list = ui_.find<engine::ListView>("list");
  list->removeAllRows();
  for (const auto& [id, group] : Logic::getInstance()->groupList.groups) {
    const Ui row = Ui::load("ui/zd_glist_cell");
    row.root()->setName(id);
    setTwice(row, "name", group.name);
    row.setText("numb", group.numb);
    row.fill("allnumb", {group.max});
    const bool isFull = group.numb == group.max;
    row.show("img_full", isFull);
    for (const char* ofJoining : {"img_join", "btn_join"}) row.show(ofJoining, !isFull);
    // The handler keeps its own copy of the id, since it outlives the loop and Logic's list may
    // change meanwhile.
    row.onClick("btn_join", [id = id] { Logic::getInstance()->nt_joinGroup(id); });
    list->append(row.root());
  }
  ui_.show("nobody", list->count() == 0);
}
