#pragma once

#include "Classes/scene/tasks/team_screen.h"

// All team tasks: the running one, the open and the locked ones, and last those that are finished.
class TTaskListScene : public TeamScreen {
 public:
  static engine::Scene* createScene() { return sceneOf(create(), "TTaskListScene"); }
  static TTaskListScene* create() { return engine::createWith<TTaskListScene>(); }
  bool init() override;
  void initEvt() override;
  int evtListener(int, int, int, const std::string&) override;

 private:
  enum class State { open = 1, finished, locked };

  void updataList();
  void addRow(const CfgTeamTaskInfo* task, State state);
};
