/*
 * Lists the team tasks as rows and leads from an open one to the groups that work on it. The whole
 * list is built anew from Logic and the task table, at the start and on each event listened to, so
 * rows keep no state of their own. The player's tree level decides between open and locked.
 */
#include "Classes/scene/tasks/t_task_list_scene.h"

#include "Classes/config/config_team_task.h"
#include "Classes/scene/tasks/group_list_scene.h"
#include "engine/widgets/list_view.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

void openGroups(int taskId) {
  logic().nt_grouplist(taskId);
  SceneManager::getInstance()->pushScene(GroupListScene::createScene(taskId), kSceneUntagged);
}

}  // namespace

bool TTaskListScene::init() {
  if (!initFrame("ui/zd_tlist")) return false;
  updataList();
  return true;
}

void TTaskListScene::initEvt() { listenTo({Command::openTeams}); }

int TTaskListScene::evtListener(int, int, int, const std::string&) {
  updataList();
  return 1;
}

void TTaskListScene::updataList() {
  const TaskListRsp& tasks = logic().taskList;
  // The rows go first, since a refresh would otherwise append a second set below the old one.
  ui_.find<engine::ListView>("list")->removeAllRows();
  if (const CfgTeamTaskInfo* running = tasks.getIngTaskCfg()) addRow(running, State::open);
  for (const auto& [id, task] : ConfigTeamTask::getInstance()->tasks.records()) {
    if (tasks.isFinished(&task)) continue;
    addRow(&task, TaskListRsp::isOpend(&task, logic().player.getTreeLv()) ? State::open : State::locked);
  }
  for (const CfgTeamTaskInfo* finished : tasks.getFinishTaskCfg()) addRow(finished, State::finished);
}

void TTaskListScene::addRow(const CfgTeamTaskInfo* task, State state) {
  const Ui row = Ui::load("ui/zd_tlist_cell");
  ui_.find<engine::ListView>("list")->append(row.root());
  if (!task) return;
  row.root()->setName(engine::fillText("task%d", {task->getId()}));
  row.show("new", logic().player.getTreeLv() == task->getLv());
  // The numbers of State are part of the node names, name_bg1 to name_bg3, so the enum can't be
  // reordered without the file. One background is left visible.
  for (const State each : {State::open, State::finished, State::locked})
    row.show(engine::fillText("name_bg%d", {static_cast<int>(each)}), each == state);
  setTwice(row, "name", translated(task->getName()));
  showRewardsOf(row, *task);
  row.setText("time", task->getTime());
  row.fill("unlock", {task->getLv()});
  row.show("unlock", state == State::locked);
  for (const char* ofTime : {"time", "timelb"}) row.show(ofTime, state != State::locked);
  // Locked and finished rows get no handler. The handler copies the id, so it doesn't depend on
  // the task's row.
  if (state == State::open)
    static_cast<engine::Widget*>(row.root())->setClickHandler([id = task->getId()](engine::Widget*) {
      openGroups(id);
    });
}
