/*
 * Runs the rain cloud as a gesture that can be broken off and taken up again. A touch starts
 * runMoveToCenter(); a lift either sends the clouds back with runMoveToBorder() or, late enough,
 * locks touches and lets the gathering run on to Logic::rainstart(). No timer is kept: the
 * position of the first small cloud tells how far things have come, and both directions take their
 * durations from it. The owner then calls showlight() and, at the end, runEndAction(), which
 * unlocks and hides the cloud.
 */
#include "Classes/scene/hub/main_cloud.h"

#include <cmath>

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/draw/color_layer.h"
#include "engine/stage/actions.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

using namespace engine;

namespace {

struct SmallCloud {
  Vec2 home;
  Vec2 path;  // from there to its place in the big one
};
// The first one starts at (516, -31) and ends at (-14, -28). Its path must not be zero, since
// gatheredSeconds() divides by its length.
constexpr SmallCloud kSmallClouds[] = {
    {{516, -31}, {-530, 3}},   {{-506, -54}, {597, -23}}, {{565, 91}, {-528, -31}},
    {{-527, 120}, {618, -13}}, {{-504, 27}, {294, 0}},    {{639, -81}, {-663, 0}},
};

// In seconds of the gathering
constexpr float kGathered = 2;
// That is 0.8 seconds.
constexpr float kCommitted = 0.4f * kGathered;  // a finger may be lifted from here on
// The small ones darken for 4/3 seconds and then fade out in the remaining 2/3, so that the big
// cloud alone is left.
constexpr float kSmallOnesDark = 4.f / 3;
constexpr float kSmallOnesFade = kGathered - kSmallOnesDark;

constexpr int kLightningTag = 666;

// In these steps the cloud has to answer even when the crown could do without rain.
bool tutorialTeachesRain() {
  const FTUEData* step = FTUEManager::getInstance()->currentStep();
  return step && (step->id == TutorialStep::rainExtra ||
                  (step->id >= TutorialStep::rainFirst && step->id <= TutorialStep::rainLast));
}

}  // namespace

void MainCloud::Shades::stop() const {
  white->stopAllActions();
  dark->stopAllActions();
}

bool MainCloud::init() {
  if (!Sprite::init()) return false;
  // Added first, so that it lies behind the cloud's pictures, and stretched to reach beyond the
  // screen.
  dimming_ = ColorLayer::create({0, 0, 0, 0});
  dimming_->setScale(3, 50);
  addChild(dimming_, 0, 720);

  const auto add = [this](const char* file, int z, int tag) {
    Sprite* picture = Sprite::create(file);
    if (!picture) picture = Sprite::create();
    addChild(picture, z, tag);
    return picture;
  };
  big_.white = add("ui/tree/baiyun.png", 0, 1);
  big_.dark = add("ui/tree/wuyun.png", 0, 2);
  for (int i = 0; Shades & cloud : small_) {
    cloud.dark = add("ui/tree/wuyun1.png", 10, 20 + i);
    cloud.white = add("ui/tree/baiyun1.png", 10, 10 + i++);
  }
  initCloud();
  scheduleUpdate();
  return true;
}

void MainCloud::initCloud() {
  const auto whiten = [](const Shades& cloud, Vec2 place) {
    cloud.white->setOpacity(255);
    cloud.dark->setOpacity(0);
    cloud.white->setPosition(place);
    cloud.dark->setPosition(place);
  };
  whiten(big_, {});
  for (size_t i = 0; i < small_.size(); ++i) whiten(small_[i], kSmallClouds[i].home);
}

void MainCloud::onEnter() {
  Sprite::onEnter();
  // Read only here, so setNoTouch() has no effect on a cloud that has already entered.
  if (noTouch_) return;
  touchListener_ = Held<engine::TouchListener>::adopt(new engine::TouchListener);
  touchListener_->began = [this](const Touch& touch) { return onTouchBegan(touch); };
  touchListener_->ended = touchListener_->cancelled = [this](const Touch&) { onTouchEnded(); };
  Input::get().add(touchListener_.get(), this);
}

void MainCloud::onExit() {
  Input::get().remove(touchListener_.get());
  Sprite::onExit();
}

void MainCloud::updateScale() {
  const Vec2 zoom = parent() ? parent()->worldScale() : Vec2{1, 1};
  // Cancels the zoom of the map: under a parent at 0.5 the cloud gets scale 2. A zoom of zero is
  // skipped, as it can't be divided by.
  if (zoom.x != 0 && zoom.y != 0) setScale(1 / zoom.x, 1 / zoom.y);
}

bool MainCloud::onTouchBegan(const Touch& touch) {
  if (!isVisible() || isTouchLocked_) return false;
  // The white picture serves as the touch area, also while it is faded out, because opacity isn't
  // checked.
  const Vec2 point = touch.pointIn(*big_.white);
  const Size size = big_.white->size();
  if (point.x <= 0 || point.x >= size.width || point.y <= 0 || point.y >= size.height) return false;
  Logic& logic = *Logic::getInstance();
  // Fruit that waits to be picked makes rain pointless, so the touch is turned down and the event
  // tells of it.
  if (logic.fruitInfo.isGrab() && !tutorialTeachesRain()) {
    logic.dispatchEventDelay(Event::rainNotNeeded, 0);
    return false;
  }
  runMoveToCenter();
  return true;
}

void MainCloud::onTouchEnded() {
  if (isTouchLocked_) return;
  if (gatheredSeconds() < kCommitted) return runMoveToBorder();
  // The running actions are left alone, so the clouds go on gathering and the rain starts without
  // the finger. The lock keeps a new touch from restarting them.
  isTouchLocked_ = true;
}

// Read from where a cloud is, so that a new touch goes on from there.
float MainCloud::gatheredSeconds() const {
  const auto length = [](Vec2 way) { return std::hypot(way.x, way.y); };
  const SmallCloud& first = kSmallClouds[0];
  // Halfway along the path gives 1 second. This holds because the clouds move at an even speed in
  // both directions.
  return kGathered * length(small_[0].white->position() - first.home) / length(first.path);
}

void MainCloud::runMoveToCenter() {
  const float gathered = gatheredSeconds();
  const float left = kGathered - gathered;
  // After 0.5 seconds gathered, 1.5 are left and 0.83 remain until the small ones are darkest.
  const float untilDark = kSmallOnesDark - gathered;

  big_.stop();
  for (Sprite* shade : {big_.white, big_.dark}) shade->run(sequence({wait(untilDark), scaleTo(left, 1.1f)}));
  big_.white->run(fadeOut(left));
  big_.dark->run(fadeIn(left));
  for (size_t i = 0; i < small_.size(); ++i) {
    const Shades& cloud = small_[i];
    cloud.stop();
    for (Sprite* shade : {cloud.white, cloud.dark})
      shade->run(moveBy(left, kSmallClouds[i].path * (left / kGathered)));
    cloud.white->run(fadeOut(untilDark < 0 ? left : untilDark));
    cloud.dark->run(untilDark < 0 ? fadeOut(left) : sequence({fadeIn(untilDark), fadeOut(kSmallOnesFade)}));
  }
  big_.white->run(sequence({wait(left), call([this] {
                              // Needed for a finger that is still down after two seconds, since
                              // onTouchEnded() has not set the lock then.
                              isTouchLocked_ = true;
                              Logic::getInstance()->rainstart();
                            })}));
  dimSky(left, 128);
}

void MainCloud::runMoveToBorder() {
  const float gathered = gatheredSeconds();
  // Takes a function instead of an action, because each of the two pictures needs an action of its
  // own. The way back lasts as long as the gathering did: after 0.5 seconds, a quarter of the path
  // in 0.5 seconds.
  const auto whiten = [gathered](const Shades& cloud, const std::function<Action*()>& meanwhile) {
    cloud.stop();  // and with the big one, the start of the rain
    cloud.white->run(together({meanwhile(), fadeIn(gathered)}));
    cloud.dark->run(together({meanwhile(), fadeOut(gathered)}));
  };
  whiten(big_, [&] { return scaleTo(gathered, 1); });
  for (size_t i = 0; i < small_.size(); ++i)
    whiten(small_[i], [&] { return moveBy(gathered, kSmallClouds[i].path * (-gathered / kGathered)); });
  dimSky(gathered, 0);
}

void MainCloud::showlight() {
  // The skeleton is made at the first flash and found by its tag from then on.
  auto* lightning = static_cast<Skeleton*>(childByTag(kLightningTag));
  if (!lightning) {
    lightning = SkeletonAnimationEx::getInstance()->create("spine/dian/ld.json", "spine/dian/ld.atlas", 1);
    lightning->setPosition(0, -0.6f * windowSize().height);
    addChild(lightning, 10, kLightningTag);
  }
  lightning->play(0, "dian", false);
  // The white cloud lies behind the dark one and shows through while that blinks. It is made
  // invisible again once the blinking is over.
  big_.white->setOpacity(255);
  big_.dark->run(sequence({blink(0.2f, 2), call([this] { big_.white->setOpacity(0); })}));
}

// Expects the small clouds at the end of their paths, for it moves them back by the whole path
// wherever they are.
void MainCloud::runEndAction() {
  big_.stop();
  big_.dark->setVisible(true);  // a flash may have been cut short
  big_.white->run(together({scaleTo(kSmallOnesFade, 1), fadeIn(kGathered)}));
  big_.dark->run(together({scaleTo(kSmallOnesFade, 1), fadeOut(kGathered)}));
  for (size_t i = 0; i < small_.size(); ++i) {
    const Shades& cloud = small_[i];
    cloud.stop();
    for (Sprite* shade : {cloud.white, cloud.dark}) shade->run(moveBy(kGathered, kSmallClouds[i].path * -1));
    cloud.white->run(sequence({wait(kSmallOnesFade), fadeIn(kSmallOnesDark)}));
    cloud.dark->run(sequence({fadeIn(kSmallOnesFade), fadeOut(kSmallOnesDark)}));
  }
  // Two seconds for the breaking up and half a second to fade away. Touches are unlocked only
  // then, together with hiding, so a half-dissolved cloud can't be grabbed.
  big_.white->run(sequence({wait(kGathered), fadeOut(0.5f), call([this] {
                              isTouchLocked_ = false;
                              setVisible(false);
                            })}));
  dimSky(kGathered, 0);
}

void MainCloud::dimSky(float seconds, int opacity) {
  // Without a main scene the sky keeps its brightness, although the clouds move as usual.
  if (!SceneManager::getInstance()->getSceneByTag(kSceneMain)) return;
  dimming_->stopAllActions();
  dimming_->run(fadeTo(seconds, opacity));
}
