#pragma once

#include "Classes/scene/tasks/team_screen.h"

// The groups that gather for a team task. It shows the list that Logic has, and then the next one that comes.
class GroupListScene : public TeamScreen {
 public:
  static engine::Scene* createScene(int taskId) {
    return sceneOf(engine::createWith<GroupListScene>(taskId));
  }
  using TeamScreen::init;
  bool init(int taskId);
  void initEvt() override;
  int evtListener(int event, int value, int, const std::string&) override;

 private:
  void updataList();
};
