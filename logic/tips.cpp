/*
 * Builds texts that carry a name, and shows a tip from a repeating timer that ends itself once it
 * has shown it.
 */
#include "logic/tips.h"

#include "engine/base/text_format.h"
#include "engine/stage/node.h"
#include "framework/common_util.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"

std::string textWithName(const std::string& key, const std::string& name) {
  return engine::fillText(CommonUtil::getInstance()->getString(key), {name});
}

void showTipInGame(Logic& logic, const std::string& tip) {
  static constexpr const char* kTimer = "BindSuccessTips";
  logic.timerNode->schedule(kTimer, engine::TimerPlan::every(2), [&logic, tip](float) {
    // Returning here leaves the timer scheduled, so the scene is looked at again on the next tick.
    if (SceneManager::getInstance()->getRunningSceneTag() <= kSceneTitle) return;
    screenHooks().showtip(tip);
    logic.timerNode->unschedule(kTimer);
  });
}
