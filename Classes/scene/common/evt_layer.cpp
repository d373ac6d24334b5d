/*
 * Ties a screen's event listeners, touches and late answers to its life. init() lets initEvt()
 * register listeners, and cleanUp() takes them off again. The token open_ is what whileOpen()
 * watches: cleanUp() drops it, and onEnter() makes a new one if it is gone. The static functions
 * serve screens with the running scene, screen files and texts.
 */
#include "Classes/scene/common/evt_layer.h"

#include "Classes/scene/common/pop_window_manager.h"
#include "engine/base/log.h"
#include "engine/stage/scene.h"
#include "engine/widgets/ui_file.h"
#include "framework/common_util.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

// The listeners hold a plain pointer to this layer, so they must go even if cleanUp() never ran.
EvtLayer::~EvtLayer() { Logic::getInstance()->removeAllEventListenersForTarget(this); }

bool EvtLayer::init() {
  if (!Layer::init()) return false;
  initEvt();
  return true;
}

// A new token doesn't revive callables that whileOpen() wrapped before the clean-up: their weak
// pointers stay expired.
void EvtLayer::onEnter() {
  if (!open_) open_ = std::make_shared<char>();  // a page that is used again after its clean-up
  Layer::onEnter();
  if (statisticsName_) Logic::getInstance()->up_ui_evt(statisticsName_, 0);
}

void EvtLayer::onExit() {
  // Set this late, it replaces an exit callback that was set while the screen was open.
  if (popsNextWindows_) setExitCallback([] { PopWindowManager::getInstance()->showOneWindow(); });
  Layer::onExit();
  if (statisticsName_) Logic::getInstance()->up_ui_evt(statisticsName_, 1);
}

void EvtLayer::cleanUp() {
  // Comes first, so that an answer arriving during the clean-up already finds the screen closed.
  markClosed();
  deinitEvt();
  Layer::cleanUp();
}

void EvtLayer::deinitEvt() { Logic::getInstance()->removeAllEventListenersForTarget(this); }

void EvtLayer::addEvtListener(int eventId, int param, std::string name, LogicEvt::Callback callback) {
  if (!callback) callback = std::bind_front(&EvtLayer::evtListener, this);
  Logic::getInstance()->addEventListener(
      eventId, param, std::move(name), this,
      [this, callback = std::move(callback)](int event, int value, int number, const std::string& text) {
        const engine::Held<EvtLayer> alive = this;  // a listener may take its own screen off the stage
        return callback(event, value, number, text);
      });
}

int EvtLayer::evtListener(int, int, int, const std::string&) { return 0; }

void EvtLayer::listenTo(std::initializer_list<int> events) {
  for (const int event : events) addEvtListener(event, 0, "", nullptr);
}

void EvtLayer::onEvent(int event, std::function<void(int)> handler) {
  // Returning 0 keeps the listener registered, whatever the handler does.
  addEvtListener(event, 0, "", [handler = std::move(handler)](int, int value, int, const std::string&) {
    handler(value);
    return 0;
  });
}

void EvtLayer::setTouchDefault(bool swallows) {
  // Later calls reuse the one listener and can change whether it swallows.
  if (!defaultTouch_) defaultTouch_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  engine::TouchListener& listener = *defaultTouch_;
  listener.swallows = swallows;
  // Only the beginning is checked: a touch that began while the layer was visible is still
  // followed to its end if the layer is hidden meanwhile.
  listener.began = [this](const engine::Touch& touch) {
    return (touchesWhileHidden_ || isVisibleWithParents()) && onTouchBegan(touch);
  };
  listener.moved = [this](const engine::Touch& touch) { onTouchMoved(touch); };
  listener.ended = [this](const engine::Touch& touch) { onTouchEnded(touch); };
  listener.cancelled = [this](const engine::Touch& touch) { onTouchCancelled(touch); };
  engine::Input::get().add(&listener, this);
}

void EvtLayer::addToScene(engine::Node* node, int z, int tag) {
  engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  // In these cases the node is not added, and the caller is not told.
  if (!node || !scene || (tag != 0 && scene->childByTag(tag))) return;
  scene->addChild(node, z, tag);
}

engine::Panel* EvtLayer::loadByccs(const std::string& name) { return loadCsbFile(name + ".csb"); }

engine::Panel* EvtLayer::loadCsbFile(const std::string& path) {
  engine::Panel* root = engine::loadUiPanel(path);
  if (root) Ui::noteFile(*root, path);
  return root;
}

std::string EvtLayer::getzhstr(const std::string& key) {
  std::string text = CommonUtil::getInstance()->getString(key);
  if (text.empty()) engine::log(engine::LogLevel::warning, "texts", "no text: " + key);
  return text;
}
