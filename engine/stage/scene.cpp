/*
 * Keeps the stack of scenes apart from the scene that is on stage. Calls that alter the stack only
 * move scenes between it and a list of dropped ones; change() later compares the top with the
 * scene on stage, lets the old one leave, cleans up what was dropped and enters the new top. The
 * dropped list holds its scenes until then.
 */
#include "engine/stage/scene.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/stage/stage.h"

namespace engine {

Scene* Scene::create() { return createWith<Scene>(); }

bool Scene::init() {
  if (!Node::init()) return false;
  setIgnoresAnchorForPosition(true);
  setAnchor({0.5f, 0.5f});
  setSize(Stage::get().windowSize());
  return true;
}

struct Scenes::State {
  std::vector<Held<Scene>> stack;
  Held<Scene> onStage;
  std::vector<Held<Scene>> dropped;  // taken off the stack, not yet cleaned up

  bool isStacked(const Held<Scene>& scene) const {
    return std::find(stack.begin(), stack.end(), scene) != stack.end();
  }
  void drop() {
    dropped.push_back(std::move(stack.back()));
    stack.pop_back();
  }
};

Scenes::Scenes() : state_(std::make_unique<State>()) {}
Scenes::~Scenes() = default;

void Scenes::replace(Scene* scene) {
  const Held<Scene> held = scene;
  if (scene && !state_->stack.empty()) state_->drop();
  push(scene);
}

void Scenes::push(Scene* scene) {
  if (!scene) return logAssertion("scene.cpp", "push", __LINE__, "no scene");
  state_->stack.push_back(scene);
}

void Scenes::pop() {
  if (state_->stack.size() < 2) return log(LogLevel::warning, "stage", "the last scene stays");
  state_->drop();
}

void Scenes::popToRoot() {
  while (state_->stack.size() > 1) state_->drop();
}

Scene* Scenes::top() const { return state_->stack.empty() ? nullptr : state_->stack.back().get(); }
Scene* Scenes::onStage() const { return state_->onStage.get(); }
int Scenes::depth() const { return static_cast<int>(state_->stack.size()); }

void Scenes::change() {
  if (top() != onStage()) leaveStage();
  cleanUpDropped();
  // Read after leaving and cleaning up, since their callbacks may have altered the stack.
  const Held<Scene> next = top();
  if (onStage() || !next) return;
  state_->onStage = next;
  next->stageRoot_ = true;
  next->enter();
}

void Scenes::leaveStage() {
  const Held<Scene> old = onStage();
  if (!old) return;
  old->stageRoot_ = false;
  old->leave();
  // Only now, so that callbacks run by leave() still find the old scene in onStage().
  state_->onStage = nullptr;
}

void Scenes::cleanUpDropped() {
  // The list is emptied first: a scene dropped during a cleanUp() goes to a new list and waits for
  // the next call.
  for (const Held<Scene>& scene : std::exchange(state_->dropped, {})) {
    // A scene dropped and pushed again in the meantime is still in use and keeps its actions and
    // timers.
    if (!state_->isStacked(scene)) scene->cleanUp();
  }
}

void Scenes::clear() {
  leaveStage();
  while (!state_->stack.empty()) state_->drop();
  cleanUpDropped();
}

}  // namespace engine
