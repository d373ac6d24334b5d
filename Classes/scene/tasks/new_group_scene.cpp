/*
 * Lets the player name a new group for a task and asks the server to create it. The gold is
 * checked at the click but taken when the reply comes, after which the screen moves on to the
 * group.
 */
#include "Classes/scene/tasks/new_group_scene.h"

#include "Classes/config/config_team_task.h"
#include "Classes/scene/common/edit_box.h"
#include "logic/logic.h"

namespace {

constexpr int kLongestName = 20;

int cost() { return ConfigTeamTask::getInstance()->getCreatecost(); }

}  // namespace

bool NewGroupScene::init(int taskId) {
  if (!initFrame("ui/zd_newgroup")) return false;
  showTaskName(taskId);
  ui_.setText("cost", cost());
  ui_.onClick("btn_back", leave);
  EditBox* name = EditBox::replace(ui_.find<engine::TextField>("gname"), {.limit = kLongestName});
  name->setPlaceholderColor(name->textColor());
  ui_.onClick("btn_create", [taskId, name] {
    // Gold equal to the cost is enough; with less, the click sends nothing.
    if (logic().player.getGold() >= cost()) logic().nt_newgroup(taskId, name->text(), {});
  });
  return true;
}

void NewGroupScene::initEvt() { listenTo({Command::createTeam}); }

int NewGroupScene::evtListener(int, int, int, const std::string&) {
  logic().task_create_sub_gold(cost());
  enterOwnGroup();
  return 1;
}
