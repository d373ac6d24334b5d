#include "Classes/scene/common/pop_window_manager.h"

#include <algorithm>

#include "Classes/scene/common/tip_box.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"

namespace {

constexpr int kMostInARow = 4;

// Only while it runs. A window that leaves with it would bring up the next one on another screen.
engine::Scene* mainScene() {
  const SceneManager& scenes = *SceneManager::getInstance();
  return scenes.getRunningSceneTag() == kSceneMain ? scenes.getRunningScene() : nullptr;
}

}  // namespace

void PopWindowManager::addWindowToMainScene(EvtLayer* layer, PopWindowOrder order, int z, int tag) {
  const auto place = std::ranges::lower_bound(queue_, order, {}, &StrWindow::order);
  const bool isQueued = place != queue_.end() && place->order == order;
  if (!layer || isQueued || order == currentOrder_) return;
  shownCount_ = 0;
  queue_.insert(place, {layer, order, z, tag});
}

void PopWindowManager::showOneWindow() {
  engine::Scene* scene = mainScene();
  if (queue_.empty() || shownCount_ >= kMostInARow || !scene) return;
  if (isGuarded(*scene)) return showOneWindowSoon(*scene);
  // The books are done first: a window may use the queue while it enters.
  const StrWindow window = std::move(queue_.front());
  queue_.pop_front();
  currentOrder_ = window.order;
  ++shownCount_;
  scene->addChild(window.layer.get(), window.z, window.tag);
}

void PopWindowManager::showOneWindowSoon(engine::Node& scene) {
  scene.scheduleOnce("next_popup", 0.6f,
                     [this, &scene] { holdsRealDialog(scene) ? showOneWindowSoon(scene) : showOneWindow(); });
}

void PopWindowManager::clearWindows() {
  queue_.clear();
  shownCount_ = 0;
  currentOrder_ = PopWindowOrder::none;
}
