/*
 * One spinner layer is moved to whichever scene runs. startIndicator() puts it there unseen and
 * sets two timers under the key clock(): one reveals it after half a second, the other carries it
 * along when the scene changes. stop() cancels both before it hides and removes the layer, so a
 * short wait never shows a spinner.
 */
#include "Classes/scene/common/activity_indicator.h"

#include "Classes/scene/common/ui.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "framework/scene_manager.h"

namespace {

constexpr int kTag = 8080;
constexpr int kTurningTag = 1;

engine::Scene* runningScene() { return SceneManager::getInstance()->getRunningScene(); }
engine::Timers& timers() { return engine::Stage::get().timers; }

}  // namespace

ActivityIndicator* ActivityIndicator::getInstance() {
  // This reference is never given up, so the layer outlives its removal from a scene and can be
  // started again.
  static const auto& indicator = *new engine::Held<ActivityIndicator>(create());
  return indicator.get();
}

ActivityIndicator::~ActivityIndicator() { timers().cancelAll(clock()); }

bool ActivityIndicator::init() {
  if (!ColorLayer::init({0, 0, 0, 125})) return false;
  setAnchor({0, 0});
  spinner_ = engine::Image::create("common/Indicator.png");
  spinner_->setPosition(windowCentre());
  spinner_->setVisible(false);
  spinner_->run(engine::sequence({engine::wait(0.5f), engine::show()}));
  addChild(spinner_, 2);
  animate();
  // The first start can find the layer here at z 1; joinRunningScene() then only lifts it to 1000.
  if (engine::Scene* scene = runningScene()) scene->addChild(this, 1, kTag);
  return true;
}

void ActivityIndicator::startIndicator() {
  ActivityIndicator* indicator = getInstance();
  indicator->setVisible(false);
  if (!runningScene()) return;
  indicator->joinRunningScene();
  indicator->checkaction();
  timers().set(indicator->clock(), "show", engine::TimerPlan::once(0.5f), [indicator](float) {
    indicator->setVisible(true);
    indicator->spinner_->setVisible(true);
  });
}

void ActivityIndicator::cancelIndicator() { getInstance()->stop(); }

void ActivityIndicator::stop() {
  timers().cancelAll(clock());
  setVisible(false);
  removeFromParent();
}

void ActivityIndicator::joinRunningScene() {
  engine::Scene* scene = runningScene();
  if (!scene) return;
  if (parent() == scene) return setZ(1000);
  removeFromParent();
  scene->addChild(this, 1000);
  animate();
}

void ActivityIndicator::checkaction() {
  timers().set(clock(), "watchdog", engine::TimerPlan::every(0.02f), [this](float) {
    // While the layer is still hidden a change of scene is left alone; the first tick after it
    // shows moves it over.
    if (isVisible() && parent() != runningScene()) joinRunningScene();
  });
}

void ActivityIndicator::animate() {
  // A second turning action on top of the first would double the speed of one turn a second.
  spinner_->stopActionByTag(kTurningTag);
  spinner_->run(engine::repeatForEver(engine::rotateBy(1, -360)), kTurningTag);
}

void ActivityIndicator::onEnter() {
  ColorLayer::onEnter();
  // Made anew on each entry, since onExit() drops it whenever the layer leaves its scene.
  listener_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  listener_->began = [this](const engine::Touch& touch) { return onTouchBegan(touch); };
  engine::Input::get().add(listener_.get(), -129);
}

void ActivityIndicator::onExit() {
  engine::Input::get().remove(listener_.get());
  listener_ = nullptr;
  ColorLayer::onExit();
}

void ActivityIndicator::onKeyReleased(int code) {
  if (code == engine::kKeyBack) stop();
}
