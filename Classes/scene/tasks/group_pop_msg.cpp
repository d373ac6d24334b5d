/*
 * Loads the layout for the kind of popup asked for and wires its buttons. The invitation and the
 * reward are filled from what Logic holds at that moment, so those replies must be in place before
 * the popup is created. Answers go out through Logic; the reward popup then waits for
 * takeTeamReward before it closes.
 */
#include "Classes/scene/tasks/group_pop_msg.h"

#include "Classes/config/config_team_task.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

// By kind
constexpr const char* kFiles[] = {"ui/zd_jsyj", "ui/zd_dwxq", "ui/zd_reward", "ui/zd_lqsb",
                                  "ui/zd_dyxx", "ui/zd_KSRW", "ui/zd_tcdwts"};
constexpr int kDiamonds = 1, kGold = 2;  // kinds of TaskReward
constexpr int kRefuse = 0, kAccept = 1;

// Of the last entry of that kind.
int showAmount(const Ui& icon, const std::vector<TaskReward>& rewards, int kind) {
  // Stays 0 when the kind is absent, and callers use that to hide the icon. Entries are not added
  // up: gold of 50 and then 30 shows 30.
  int amount = 0;
  for (const TaskReward& reward : rewards)
    if (reward.kind == kind) amount = reward.amount;
  icon.setText("numb", amount);
  return amount;
}

}  // namespace

bool GroupPopMsg::init(Kind kind) {
  if (!EvtLayer::init()) return false;
  // The kind is the index into kFiles, so the order there has to follow the enum.
  const Ui ui = Ui::load(kFiles[kind], this);
  ui.onClick(kind == kReward ? "close" : "btn_close", [this] { removeFromParent(); });
  if (kind == kInvitation) initUI_yq(ui);
  if (kind == kReward) initUI_reward(ui);
  // The main screen hears the reply, and takes this scene away.
  if (kind == kGroupInfo)
    ui.onClick("btn_likaijiandui", [] { logic().nt_groupquit(logic().taskList.group.id); });
  return true;
}

void GroupPopMsg::initUI_yq(const Ui& ui) {
  const GetGroupYqMsgRsp& invitation = logic().groupInvites;
  showHead(ui.image("img_wanjiatouxiang"), "", static_cast<unsigned>(genIdHash(invitation.optid)), 96);
  ui.setText("txt_wjxm", invitation.optid);
  // For a task that the config does not know, the two texts stay as the layout has them.
  if (const CfgTeamTaskInfo* task = ConfigTeamTask::getInstance()->getTeamTaskinfo(invitation.taskid)) {
    ui.setText("txt_renwumingcheng", translated(task->getName()));
    ui.setText("txt_renwushichang", totimestr_2(task->getTime()));
  }
  // The id is copied because "invitation" refers to Logic's own data, which a later invitation may
  // replace.
  ui.onClick("btn_tongxizudui", [this, id = invitation.msgid] {
    logic().nt_groupmsgrsp(id, kAccept);
    logic().nt_tasklist();
    removeFromParent();
  });
  ui.onClick("btn_jujue", [this, id = invitation.msgid] {
    removeFromParent();
    logic().nt_groupmsgrsp(id, kRefuse);
  });
}

void GroupPopMsg::initUI_reward(const Ui& ui) {
  const TaskListRsp& tasks = logic().taskList;
  showAmount(ui.part("img_jb1"), tasks.reward, kGold);
  showAmount(ui.part("img_zs1"), tasks.reward, kDiamonds);
  const int firstGold = showAmount(ui.part("img_jb2"), tasks.firstreward, kGold);
  const int firstDiamonds = showAmount(ui.part("img_zs2"), tasks.firstreward, kDiamonds);
  ui.show("img_jb2", firstGold > 0);
  ui.show("img_zs2", firstDiamonds > 0);
  // The heading shows when either first-time reward is there: 0 gold and 5 diamonds are enough.
  ui.show("first_time", firstGold > 0 || firstDiamonds > 0);
  ui.onClick("btn_reward1", [] { logic().nt_taskreward(); });

  // Logic has paid by then, unless the server refused.
  onEvent(Command::takeTeamReward, [this](int) {
    logic().taskList.clearRewards();
    removeFromParent();
    SceneManager& scenes = *SceneManager::getInstance();
    // The scene is popped only if it is the group's own; over another scene the popup alone goes.
    if (scenes.getRunningScene() && scenes.getRunningScene()->name() == "TaskGroupScene") scenes.popScene();
  });
}
