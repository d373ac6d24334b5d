/*
 * Keeps one busy page and moves it from scene to scene. startIndicator and pageShow both end in
 * joinRunningScene, which attaches the page and starts its timed sequence; cancelIndicator, the
 * close button and the back key take it off again. While no scene holds the page, the static
 * holder in getInstance keeps it alive.
 */
#include "Classes/scene/common/loading_layer.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "engine/draw/color_layer.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"

namespace {

constexpr int kZ = 1000;
constexpr char kName[] = "loadinglayer";

engine::Scene* runningScene() { return SceneManager::getInstance()->getRunningScene(); }

}  // namespace

LoadingLayer* LoadingLayer::getInstance() {
  static const auto& page = *new engine::Held<LoadingLayer>(create());
  return page.get();
}

bool LoadingLayer::init() {
  if (!EvtLayer::init()) return false;
  engine::ColorLayer* overlay = engine::ColorLayer::create({0, 0, 0, 178});
  overlay->setScale(2);
  addChild(overlay, 0);

  spine_ = SkeletonAnimationEx::getInstance()->create("spine/loading_export/jiazai.json",
                                                      "spine/loading_export/jiazai.atlas", 1);
  spine_->play(1, "stand", true);
  pauseSpine();
  addChild(spine_, 2);

  closeButton_ = engine::Button::create("ui/guanbi1.png");
  closeButton_->setScale(1.5f);
  closeButton_->setPosition(480, 698);
  closeButton_->setClickHandler([this](engine::Widget*) { closeByPlayer(); });
  addChild(closeButton_, 0, "btn_close_busy");

  engine::Text* text = engine::Text::create(getzhstr("loading_to_visit"), "", 24);
  text->setPosition(320, 439);
  addChild(text, 0);

  // A joinRunningScene that follows at once finds the page in place and returns before it hides
  // anything.
  if (engine::Scene* scene = runningScene()) scene->addChild(this, kZ, kName);
  setAnchor({0, 0});
  setPosition(centringOffset());
  setTouchDefault(true);
  return true;
}

void LoadingLayer::startIndicator(std::function<void()> closed) {
  LoadingLayer* page = getInstance();
  if (closed) page->closed_ = std::move(closed);
  page->joinRunningScene(false);
}

void LoadingLayer::pageShow() { getInstance()->joinRunningScene(true); }

void LoadingLayer::joinRunningScene(bool visibleAtOnce) {
  using namespace engine;
  Scene* scene = runningScene();
  // A page that already lies in this scene keeps its sequence, so a second request does not start
  // the half second anew.
  if (!scene || parent() == scene) return;
  removeFromParent();
  scene->addChild(this, kZ, kName);

  stopAllActions();
  pauseSpine();
  setVisible(visibleAtOnce);
  showCloseButton(false);
  // The button comes after 0.5 + 2.5 = 3 s. The animation stands still until the page becomes
  // visible.
  run(sequence({wait(0.5f), show(), call([this] { resumeSpine(); }), wait(2.5f),
                call([this] { showCloseButton(true); })}));
}

void LoadingLayer::cancelIndicator() {
  LoadingLayer* page = getInstance();
  page->removeFromParent();
  page->stopAllActions();
  page->pauseSpine();
}

void LoadingLayer::pauseSpine() { spine_->pauseTracks(); }
void LoadingLayer::resumeSpine() { spine_->resumeTracks(); }

void LoadingLayer::closeByPlayer() {
  // Called through a copy, since the callback may itself start a new wait and so replace closed_
  // while it runs.
  if (const auto closed = closed_) closed();
  removeFromParent();
}

void LoadingLayer::onKeyReleased(int code) {
  // Unlike the close button, the back key does not call closed_.
  if (code == engine::kKeyBack) removeFromParent();
}

void LoadingLayer::cleanUp() {
  setTouchesWhileHidden(false);  // one wait's wish does not hold for the next
  EvtLayer::cleanUp();
}
