/*
 * Shows the state of the group that Logic holds and redraws it as answers arrive. A refresh
 * rebuilds the stage panel, the messages and the shares together, while answers about messages or
 * ranks redraw just their own list. When a level ends its results are sent first, and the screen
 * changes only with the answer to them.
 */
#include "Classes/scene/tasks/task_group_scene.h"

#include "Classes/config/config_team_task.h"
#include "Classes/scene/tasks/group_pop_msg.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// The answers to a credit, but for those that only move the group on
constexpr int kRefused = 1, kTaskOver = 2;
constexpr float kRowGap = 6;

ListView& emptied(const Ui& ui, const char* name) {
  ListView& list = *ui.find<ListView>(name);
  list.removeAllRows();
  list.setGap(kRowGap);
  return list;
}

Node* createBubble(const std::string& message) {
  Text* label = Text::create(message, "", 20);
  label->setBox({460, 0});
  label->setTextColor({84, 42, 8, 255});
  // The size is read after the box is set, because the bubble is fitted to the text as laid out in
  // that box.
  const Size letters = label->size();

  Image* bubble = Image::create("ui/zd/GY_TANKUANG_zi_kuang_2.png");
  bubble->setNineSlice({12, 12, 4, 1});
  // Low texts share a height of 40 and higher ones get a margin of 10: letters 30 high give 40,
  // letters 50 high give 60.
  bubble->setSize({letters.width + 20, letters.height < 40 ? 40 : letters.height + 10});
  label->setPosition(bubble->size().width / 2, bubble->size().height / 2);
  bubble->addChild(label);
  return bubble;
}

}  // namespace

bool TaskGroupScene::init() {
  if (!initFrame("ui/zd_group")) return false;
  ui_.onClick("help", [] { addToScene(GroupPopMsg::create(GroupPopMsg::kGroupInfo), 0, 0); });
  ui_.onClick("btn_msg", [this] { selectTab(true); });
  ui_.onClick("btn_rank", [this] { selectTab(false); });
  selectTab(true);
  refresh();
  return true;
}

void TaskGroupScene::initEvt() {
  listenTo({Command::startTeamTask, Command::submitTeamProgress, Event::teamLevelEnded, Command::teamRank,
            Command::teamMessages});
}

int TaskGroupScene::evtListener(int event, int value, int, const std::string&) {
  switch (event) {
    case Command::startTeamTask:
      // Logic has to be told before the refresh, because updataMid asks it whether to show the
      // start panel or the stage.
      logic().taskList.setGroupStart();
      refresh();
      return 1;
    case Command::submitTeamProgress:
      // A refusal leaves the screen as it is. The end of the task redraws it and also asks for the
      // task list again.
      if (value != kRefused) refresh();
      if (value == kTaskOver) logic().nt_tasklist();
      break;
    case Event::teamLevelEnded:
      submitState();
      break;
    case Command::teamRank:
      if (value == 0) showShares();
      break;
    case Command::teamMessages:
      if (value == 0) showMessages();
      break;
  }
  return 0;
}

void TaskGroupScene::refresh() {
  updataMid();
  showMessages();
  showShares();
}

void TaskGroupScene::selectTab(bool ofMessages) const {
  // The button of the open tab is disabled, so just the other one can be tapped.
  ui_.widget("btn_msg")->setEnabled(!ofMessages);
  ui_.widget("btn_rank")->setEnabled(ofMessages);
  ui_.show("list_msg", ofMessages);
  ui_.show("list_rank", !ofMessages);
}

void TaskGroupScene::showMessages() const {
  ListView& list = emptied(ui_, "list_msg");
  for (const TaskMsg& message : logic().taskGroupMsgs.messages) list.append(createBubble(message.msg));
}

void TaskGroupScene::showShares() const {
  ListView& list = emptied(ui_, "list_rank");
  for (const TaskRank& member : logic().taskRank.rank) {
    const Ui row = Ui::load("ui/zd_group_rank_cell");
    setTwice(row, "name", member.id);
    showHead(row.image("head"), "", static_cast<unsigned>(genIdHash(member.id)), 96);
    row.setText("gxd2", fillText("%d%%", {static_cast<int>(std::clamp(member.rate, 0.0, 100.0))}));
    // The row isn't in the list yet, so count() + 1 is its rank: the first gets 1. The order is
    // the one in which Logic holds the members.
    row.setText("ranknumb", list.count() + 1);
    list.append(row.root());
  }
}

// Only with a task whose rows the tables have.
void TaskGroupScene::updateLight() const {
  const TaskListRsp& tasks = logic().taskList;
  // Stages count from 1 and the current one isn't passed yet: at stage 3 of 5 the light goes to
  // 2/5 of the width. With rewards waiting it goes to the end.
  const float passed =
      static_cast<float>(tasks.ing.subid - 1) / static_cast<float>(tasks.getIngTaskCfg()->getMax());
  const float share = tasks.hasRewards() ? 1 : std::min(passed, 1.f);
  Node* light = ui_.find("img_light");
  light->run(moveTo(0.2f, {share * ui_.find("img_light_bg")->size().width, light->y()}));
}
