/*
 * Keeps a stack of tags and scenes in step with the engine's own: each change is noted here first
 * and then passed on. The running entry is held apart from the stack, because clear() empties the
 * stack while that scene still runs.
 */
#include "framework/scene_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/stage/stage.h"

namespace {

engine::Scenes& scenes() { return engine::Stage::get().scenes; }

// The engine does not take a missing scene, so it must leave no trace here either.
bool isMissing(const engine::Scene* scene) {
  if (!scene) engine::log(engine::LogLevel::error, "scenes", "a scene could not be made");
  return !scene;
}

}  // namespace

SceneManager* SceneManager::getInstance() {
  static SceneManager instance;
  return &instance;
}

void SceneManager::runWithScene(engine::Scene* scene, SceneTag tag) {
  if (isMissing(scene)) return;
  running_ = {tag, scene};
  stack_.push_back(running_);
  scenes().run(scene);
}

void SceneManager::replaceScene(engine::Scene* scene, SceneTag tag) {
  if (isMissing(scene)) return;
  // After clear() the running entry is not in the stack; nothing is erased then, and the new scene
  // becomes the root.
  const auto old = std::find(stack_.begin(), stack_.end(), running_);
  if (old != stack_.end()) stack_.erase(old);
  running_ = {tag, scene};
  stack_.push_back(running_);
  scenes().replace(scene);
}

void SceneManager::pushScene(engine::Scene* scene, SceneTag tag) {
  // The tag alone decides, so an untagged scene is not pushed onto another untagged one either.
  if (tag == running_.tag || isMissing(scene)) return;
  running_ = {tag, scene};
  stack_.push_back(running_);
  scenes().push(scene);
}

void SceneManager::popScene() {
  if (!stack_.empty()) stack_.pop_back();
  if (!stack_.empty()) running_ = stack_.back();
  scenes().pop();
}

void SceneManager::popToRootScene() {
  // Without this check resize() would add an empty entry to an empty stack.
  if (stack_.size() > 1) {
    stack_.resize(1);
    running_ = stack_.front();
  }
  scenes().popToRoot();
}

void SceneManager::clear() {
  stack_.clear();
  scenes().popToRoot();
}

engine::Scene* SceneManager::getSceneByTag(SceneTag tag) const {
  const auto found =
      std::find_if(stack_.begin(), stack_.end(), [tag](const Entry& entry) { return entry.tag == tag; });
  return found == stack_.end() ? nullptr : found->scene;
}
