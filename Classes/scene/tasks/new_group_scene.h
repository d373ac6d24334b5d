#pragma once

#include "Classes/scene/tasks/team_screen.h"

// Founds a group for a team task. That costs gold, which is taken once the server has agreed.
class NewGroupScene : public TeamScreen {
 public:
  static engine::Scene* createScene(int taskId) { return sceneOf(engine::createWith<NewGroupScene>(taskId)); }
  using TeamScreen::init;
  bool init(int taskId);
  void initEvt() override;
  int evtListener(int, int, int, const std::string&) override;
};
