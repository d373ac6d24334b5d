/*
 * Builds the loading page from two random picture numbers and takes it down again by its tag. The
 * numbers are static and outlive the page, which is how a second page can look like the first.
 */
#include "Classes/scene/common/load_bridge_layer.h"

#include <algorithm>

#include "Classes/scene/common/evt_layer.h"
#include "engine/base/random.h"
#include "engine/stage/scene.h"
#include "framework/scene_manager.h"

namespace {

constexpr int kPageTag = 321;

}  // namespace

LoadBridgeLayer* LoadBridgeLayer::create(int mode) { return engine::createWith<LoadBridgeLayer>(mode); }

bool LoadBridgeLayer::init(int mode) {
  using engine::fillText;
  if (!TouchSwallowLayer::init()) return false;
  if (mode != kSamePictures) {
    mRandomBg = engine::randShare() > 0.5 ? 1 : 2;
    // A share below 1/13 is cut to 0, and max lifts that to 1.
    mRandomTips = std::max(1, static_cast<int>(13 * engine::randShare()));
  }

  const Ui ui = Ui::load("ui/jaizaiye", this);  // jia zai ye: loading page
  ui.root()->setPosition(centringOffset());
  engine::Image* backdrop = ui.image("Image_1");
  backdrop->load(fillText("ui/jaizaiye/bj%d.png", {mRandomBg}));
  // The larger ratio wins, so that a picture made for 640 by 1136 leaves no bare edge in a longer
  // or wider window.
  backdrop->setScale(backdrop->scale() * std::max(windowSize().width / 640, windowSize().height / 1136));
  ui.setPicture("Image_3", fillText("ui/jaizaiye/jzwz1%d.png", {mRandomBg}));
  ui.setPicture("Image_2", fillText("ui/jaizaiye/%02d.png", {mRandomTips}));
  ui.setText("Label_4", EvtLayer::getzhstr(fillText("loading_tip%d", {mRandomTips})));
  setTag(kPageTag);
  return true;
}

void LoadBridgeLayer::closeLoadLayer() {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  // Another kind of node with the same tag is left alone.
  if (auto* page = dynamic_cast<LoadBridgeLayer*>(scene ? scene->childByTag(kPageTag) : nullptr))
    page->doCloseAction(true);
}

void LoadBridgeLayer::doCloseAction(bool) {
  if (!std::exchange(closing_, true)) removeFromParent();
}
