/*
 * Gives a sprite a touch listener and turns a press that stays in place into a click.
 * onTouchBegan() decides whether the touch is taken, onTouchMoved() gives the press up when it
 * becomes a drag, and onTouchEnded() clicks if moved_ is still off. Growing and shrinking share
 * one tagged action, which also holds off a new press while it runs.
 */
#include "Classes/scene/tree/sprite_btn.h"

#include <cmath>

#include "Classes/audio/audio.h"
#include "engine/stage/actions.h"

namespace {

constexpr int kPressAction = 30;
constexpr float kSlop = 30;

}  // namespace

SpriteBtn* SpriteBtn::create(const std::string& frameName) {
  auto* button = engine::createWith<SpriteBtn>();
  return button->setFrame(frameName) ? button : nullptr;
}

SpriteBtn* SpriteBtn::createWithFile(const std::string& path) {
  auto* button = engine::createWith<SpriteBtn>();
  return button->setPicture(path) ? button : nullptr;
}

bool SpriteBtn::init() {
  setCascadesOpacity(true);
  return Sprite::init();
}

void SpriteBtn::setTouchEnabled(bool enabled) {
  // Enabling twice would put a new listener in listener_ while the old one is still registered.
  if (enabled == isEnabled()) return;
  if (!enabled) {
    engine::Input::get().remove(listener_.get());
    listener_ = nullptr;
    return;
  }
  listener_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  listener_->began = [this](const engine::Touch& touch) { return onTouchBegan(touch); };
  listener_->moved = [this](const engine::Touch& touch) { onTouchMoved(touch); };
  listener_->ended = [this](const engine::Touch&) { onTouchEnded(); };
  listener_->cancelled = [this](const engine::Touch&) { scaleForPress(1); };
  engine::Input::get().add(listener_.get(), this);
}

bool SpriteBtn::onTouchBegan(const engine::Touch& touch) {
  // At scale 0, as before a marker pops in, no touch point can be converted to the button's own
  // space.
  if (actionByTag(kPressAction) || !isVisibleWithParents() || scaleX() == 0) return false;
  if (!engine::Rect{0, 0, size().width, size().height}.contains(touch.pointIn(*this))) return false;
  moved_ = false;
  scaleForPress(1.2f);
  return true;
}

void SpriteBtn::onTouchMoved(const engine::Touch& touch) {
  const engine::Vec2 way = touch.point - touch.start;
  // The axes are checked apart: 29 across and 29 up is still a click, 30 along either is a drag.
  if (moved_ || (std::abs(way.x) < kSlop && std::abs(way.y) < kSlop)) return;
  moved_ = true;
  scaleForPress(1);
}

void SpriteBtn::onTouchEnded() {
  // The drag has already brought the size back.
  if (moved_) return;
  audio_touch(0);
  scaleForPress(1);
  // Calls a copy, so that the function still exists while it runs if clicked_ goes with the
  // button.
  if (const auto clicked = clicked_) clicked();  // which may remove the button
}

void SpriteBtn::scaleForPress(float factor) {
  if (!growsWhenPressed_) return;
  stopActionByTag(kPressAction);
  // Works from the resting scale, not the present one, so presses don't add up: 0.8 grows to 0.96
  // and returns to 0.8.
  run(engine::scaleTo(0.1f, restingScale_ * factor), kPressAction);
}

bool FruitBtn::init(Kind kind) {
  if (!SpriteBtn::init() || !setFlag(kind)) return false;
  setAnchor({80.f / 147, 26.f / 129});
  return true;
}

bool FruitBtn::setFlag(Kind kind) {
  return setFrame(kind == Kind::current ? "21.png" : kind == Kind::passed ? "22.png" : "20.png");
}
