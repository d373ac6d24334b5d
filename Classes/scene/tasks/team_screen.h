#pragma once

#include <string>

#include "Classes/scene/common/evt_layer.h"

class CfgTeamTaskInfo;
namespace engine {
class Scene;
}

// What the four pages of the team tasks (zu dui: to team up) share. Each is alone in its scene.
class TeamScreen : public EvtLayer {
 public:
  // Their files draw a text twice, as letters and as their shadow: this fills name + "1" and name + "2".
  static void setTwice(const Ui& ui, const std::string& name, const std::string& words);

 protected:
  static engine::Scene* sceneOf(TeamScreen* screen, const char* name = "");
  static void leave();
  static void enterOwnGroup();  // straight above the main screen
  static void showRewardsOf(const Ui& ui, const CfgTeamTaskInfo& task);

  bool initFrame(const char* file);
  const CfgTeamTaskInfo* showTaskName(int taskId) const;  // null, and the file's text, for an unknown one

  Ui ui_;
};
