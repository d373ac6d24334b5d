/*
 * Holds awards back while FmScene or FirstScene runs, and hands them to Logic one per call, the
 * last pushed first.
 */
#include "Classes/scene/mail/ph_award_manger.h"

#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

void PHAwardManger::pushToV(const Award& award) {
  if (award.empty()) return;
  queue_.push_back(award);
  if (checkSceneEnabel()) showPHAward();
}

void PHAwardManger::showPHAward() {
  if (queue_.empty()) return;
  // Off the queue before Logic gets it, so a nested call takes another.
  const Award award = std::move(queue_.back());
  queue_.pop_back();
  Logic::getInstance()->showPushAward(award);
}

bool PHAwardManger::checkSceneEnabel() {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  return scene && scene->name() != "FmScene" && scene->name() != "FirstScene";
}
