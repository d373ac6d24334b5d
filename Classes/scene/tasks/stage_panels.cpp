// The middle of the group's screen: a panel for each kind of stage, with the one button by which a member
// works on it. Only the server moves the group on.

#include "Classes/config/all_level_info.h"
#include "Classes/config/config_team_task.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tasks/task_group_scene.h"
#include "Classes/scene/tasks/task_routes.h"
#include "engine/files/file_source.h"
#include "engine/widgets/loading_bar.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// This is a reference into Logic, so a click handler that calls it reads the task as it stands at
// the tap.
const TeamTask& running() { return logic().taskList.ing; }

std::string memberName() {
  const PlayerInfo& player = logic().player;
  return player.getName().empty() ? player.getId() : player.getName();
}

// The product is taken in 64 bits, as done * 100 would overflow an int from about 21.5 million on.
// The division drops the fraction, so 1 of 3 gives 33. A goal of 0 gives 0 instead of a division
// by zero.
float percentOf(int done, int goal) { return goal == 0 ? 0 : static_cast<float>(int64_t{done} * 100 / goal); }

// The nodes of one line of progress
struct Row {
  const char* bar;
  const char* numbers[2];
  const char* icon;
};
constexpr Row kOnlyRow{"progress", {"numb1", "numb2"}, "icon"};
constexpr Row kOrderRows[] = {{"progress1", {"numb1", "numb11"}, "icon1"},
                              {"progress2", {"numb2", "numb22"}, "icon2"},
                              {"progress3", {"numb3", "numb33"}, "icon3"}};

void showRow(const Ui& panel, const Row& row, int done, int goal, const std::string& element = "") {
  panel.find<LoadingBar>(row.bar)->setPercent(percentOf(done, goal));
  for (const char* text : row.numbers) panel.setText(text, fillText("%d/%d", {done, goal}));
  const std::string type = element.empty() ? "" : getFruitTypeByName(element);
  const std::string picture = "ui/zd/" + type + ".png";
  // The icon from the panel's file stays unless there is a picture for the element.
  if (files().exists(picture)) panel.setPicture(row.icon, picture);
}

void spendAllEnergy(const CfgSubTeamTaskInfo& stage, int collected) {
  const int energy = logic().player.getZdEnegy();
  if (energy < 1) return;
  // The energy goes all at once, and is taken and saved before the report is sent. The credit is
  // worked out from the number read above, not from what is left.
  logic().player.addZdEnegy(-energy);
  logic().saveplayer();
  const bool isTime = stage.getType() == team::kTime;
  const team::Credit credit =
      (isTime ? team::creditTime : team::creditPoints)(stage, collected, energy, memberName());
  // At most one of the two amounts is set: seconds for a time stage, points for the other. The
  // four zeros stand where submitState puts the results of a level.
  logic().nt_tasksubmit(running().id, running().subid, credit.message, credit.value,
                        isTime ? credit.amount : 0, isTime ? 0 : credit.amount, 0, 0, 0, 0);
}

Ui startPanel() {
  const Ui panel = Ui::load("ui/zd_group_start");
  panel.onClick("btn_start", [] {
    const Group& group = logic().taskList.group;
    if (group.leader == logic().player.getId()) logic().nt_taststart(group.id);
  });
  return panel;
}

Ui timePanel(const CfgSubTeamTaskInfo& stage) {
  const Ui panel = Ui::load("ui/zd_group_js");
  const int collected = running().ptime;
  auto* bar = panel.find<LoadingBar>("progress");
  bar->setPercent(percentOf(collected, stage.getGoal()));
  // The bar's x is taken as its middle. At 25 percent of a bar 400 wide the markers stand 100 to
  // the left of it, where the filled part ends.
  for (const char* marker : {"img_jt", "img_time3bg"})
    panel.find(marker)->setX(bar->x() + bar->size().width * (bar->percent() / 100 - 0.5f));
  TeamScreen::setTwice(panel, "time", EvtLayer::totimestr_1(collected));
  panel.setText("time3", EvtLayer::totimestr_1(stage.getGoal() - collected));
  // The handler holds a reference to the stage, which must outlive the panel, and a copy of what
  // was collected when the panel was built. A later refresh builds a new panel with the new
  // number.
  panel.onClick("btn_start", [&stage, collected] { spendAllEnergy(stage, collected); });
  return panel;
}

Ui pointPanel(const CfgSubTeamTaskInfo& stage) {
  const Ui panel = Ui::load("ui/zd_group_jx");
  const int collected = running().pjx;
  showRow(panel, kOnlyRow, collected, stage.getGoal());
  panel.onClick("btn_start", [&stage, collected] { spendAllEnergy(stage, collected); });
  return panel;
}

}  // namespace

void TaskGroupScene::updataMid() {
  // The member is emptied first, so it holds no removed panel even if nothing new is built below.
  if (panel_.root()) std::exchange(panel_, {}).root()->removeFromParent();
  const TaskListRsp& tasks = logic().taskList;
  const CfgSubTeamTaskInfo* stage = tasks.getIngSubTaskCfg();
  // This also keeps updateLight from being reached without the task's row, which it reads
  // unchecked.
  if (!tasks.getIngTaskCfg() || !stage) return;

  if (!tasks.isGroupStart()) {
    panel_ = startPanel();
  } else if (stage->getType() == team::kTime) {
    panel_ = timePanel(*stage);
  } else if (stage->getType() == team::kPoints) {
    panel_ = pointPanel(*stage);
  } else if (stage->getType() == team::kLevel) {
    panel_ = levelPanel(stage->getGoal());
  }
  if (panel_.root()) addChild(panel_.root());
  updateLight();
}

Ui TaskGroupScene::levelPanel(int levelId) {
  const BaseLevelInfo* level = AllLevelInfo::getInstance()->getBaseLevelInfoById(levelId);
  if (!level) return {};
  // A copy of the stage is kept because submitState runs after the level has ended and must credit
  // the results against the goals and progress shown here.
  level_ = {running().id, running().subid, level->getTaskTarget(), running().stages};
  const LevelModeType mode = level_->target.levelMode;
  const team::Amounts goals = team::goalsOf(level_->target);
  const std::vector<std::string>& kinds = level_->target.targetTypes;

  Ui panel;
  if (mode == LevelModeType::order) {
    panel = Ui::load("ui/zd_group_ks3");
    for (size_t kind = 0; kind < goals.size(); ++kind) {
      panel.show(fillText("row%d", {static_cast<int>(kind) + 1}), kind < kinds.size());
      // An order level with two kinds fills row1 and row2 and hides row3, and the test keeps kinds
      // from being read past its end.
      if (kind < kinds.size()) showRow(panel, kOrderRows[kind], level_->done[kind], goals[kind], kinds[kind]);
    }
  } else {
    const bool isBoss = mode == LevelModeType::boss;
    panel = Ui::load(isBoss ? "ui/zd_group_ks" : "ui/zd_group_sj");
    panel.show("row", !kinds.empty());
    showRow(panel, kOnlyRow, level_->done[0], goals[0], isBoss || kinds.empty() ? "" : kinds[0]);
  }
  panel.onClick("btn_start", [this, levelId] { gotoState(levelId); });
  return panel;
}

void TaskGroupScene::gotoState(int levelId) const {
  const BaseLevelInfo* level = AllLevelInfo::getInstance()->getBaseLevelInfoById(levelId);
  // The order matters: task_sub_enegy isn't called for a level that can't be entered. A negative
  // answer from it stops the entry.
  if (!isPlayable(level) || logic().task_sub_enegy(1) < 0) return;
  // The level gets a pointer into level_, so this screen has to stay alive beneath it, which
  // pushing the scene instead of replacing it allows.
  SceneManager::getInstance()->pushScene(GameScene::createScene(level, &level_->target), kSceneUntagged);
}

void TaskGroupScene::submitState() const {
  if (!level_) return;
  const team::Amounts results{logic().getTaskrst1(), logic().getTaskrst2(), logic().getTaskrst3()};
  const team::Credit credit = team::creditLevel(level_->target, level_->done, results, memberName());
  const int kinds = static_cast<int>(std::min(level_->target.targetCounts.size(), results.size()));
  // The results go out as they were played. creditLevel caps them at what was still needed, but
  // only for the value and the message.
  logic().nt_tasksubmit(level_->taskId, level_->number, credit.message, credit.value, 0, 0, kinds, results[0],
                        results[1], results[2]);
}
