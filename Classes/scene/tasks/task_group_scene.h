#pragma once

#include <optional>

#include "Classes/scene/tasks/team_credit.h"
#include "Classes/scene/tasks/team_screen.h"

// The home of the player's group: how far it is, a panel with the stage at which it works, its messages and
// each member's share. It shows what Logic has, and goes on listening while its level covers it.
class TaskGroupScene : public TeamScreen {
 public:
  static engine::Scene* createScene() { return sceneOf(create(), "TaskGroupScene"); }
  static TaskGroupScene* create() { return engine::createWith<TaskGroupScene>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int event, int value, int, const std::string&) override;

 private:
  // The level stage as its panel last showed it; results are credited against that.
  struct LevelStage {
    int taskId;
    int number;
    TaskTarget target;
    team::Amounts done;
  };

  // --- task_group_scene.cpp
  void refresh();
  void selectTab(bool ofMessages) const;
  void showMessages() const;
  void showShares() const;
  void updateLight() const;

  // --- stage_panels.cpp
  void updataMid();
  Ui levelPanel(int levelId);
  void gotoState(int levelId) const;
  void submitState() const;

  Ui panel_;
  std::optional<LevelStage> level_;
};
