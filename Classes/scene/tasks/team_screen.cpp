/*
 * Gives the team task pages their common frame: a layout file loaded into the page, a close button
 * and a scene to hold it. A page must call initFrame before it touches ui_, which is filled there.
 * Leaving goes back one scene, while entering the player's own group clears the way down to the
 * root first.
 */
#include "Classes/scene/tasks/team_screen.h"

#include "Classes/config/config_team_task.h"
#include "Classes/scene/tasks/task_group_scene.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"

void TeamScreen::setTwice(const Ui& ui, const std::string& name, const std::string& words) {
  for (const char* copy : {"1", "2"}) ui.setText(name + copy, words);
}

engine::Scene* TeamScreen::sceneOf(TeamScreen* screen, const char* name) {
  engine::Scene* scene = engine::Scene::create();
  scene->setName(name);
  scene->addChild(screen);
  return scene;
}

void TeamScreen::leave() { SceneManager::getInstance()->popScene(); }

// Not untagged, as its levels are: a scene can't be pushed over one of its own tag.
void TeamScreen::enterOwnGroup() {
  // Popping to the root first leaves no list or group page beneath, so closing the group leads
  // straight to the main screen.
  SceneManager::getInstance()->popToRootScene();
  SceneManager::getInstance()->pushScene(TaskGroupScene::createScene(), kSceneTeamGroup);
}

void TeamScreen::showRewardsOf(const Ui& ui, const CfgTeamTaskInfo& task) {
  ui.setText("gold", task.getGold());
  ui.setText("diamond", task.getDemand());
}

bool TeamScreen::initFrame(const char* file) {
  if (!EvtLayer::init()) return false;
  ui_ = Ui::load(file, this);
  ui_.onClick("close", leave);
  return true;
}

const CfgTeamTaskInfo* TeamScreen::showTaskName(int taskId) const {
  const CfgTeamTaskInfo* task = ConfigTeamTask::getInstance()->getTeamTaskinfo(taskId);
  if (task) setTwice(ui_, "taskname", translated(task->getName()));
  return task;
}
