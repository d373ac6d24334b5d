/*
 * A button owns an engine listener only between entering and leaving the stage, and only while
 * touch is enabled; the setters and the stage hooks keep it so. Touches reach the virtual
 * ccTouchBegan(), ccTouchMoved() and ccTouchEnded(), where a button class uses takes(), the
 * pressed look and call(). That look is a second picture if there is one, otherwise a change made
 * by the style and undone on release.
 */
#include "framework/views/sprite_button.h"

void SpriteButton::setTouchEnabled(bool enabled) {
  // The exchange stores the new flag and yields the old one. Off stage only the flag changes, and
  // onEnter() acts on it later.
  if (std::exchange(touchEnabled_, enabled) == enabled || !isOnStage()) return;
  if (enabled) {
    registerWithTouchDispatcher();
  } else {
    unregister();
  }
}

void SpriteButton::setTouchPriority(int priority) {
  if (std::exchange(touchPriority_, priority) == priority) return;
  if (touchEnabled_ && isOnStage()) registerWithTouchDispatcher();
}

void SpriteButton::setButtomScale(float x, float y) {
  setScale(x, y);
  baseScale_ = {x, y};
  // Zero has no inverse, so the children then keep the scale they had. Otherwise a button scale of
  // 2 gives each present child 0.5; a child added later needs another call.
  if (x == 0 || y == 0) return;
  for (const engine::Held<Node>& child : children()) child->setScale(1 / x, 1 / y);
}

void SpriteButton::setPressedFrame(const engine::Frame& frame) {
  // Takes the picture that shows now, so the normal one must be set first and the button must not
  // be pressed.
  normalFrame_ = {texture(), part()};
  pressedFrame_ = frame;
}

void SpriteButton::_hilight() { showPressed(true); }
void SpriteButton::_restore() { showPressed(false); }

void SpriteButton::showPressed(bool pressed) {
  pressed_ = pressed;
  if (pressedFrame_.texture) {
    const engine::Frame& frame = pressed ? pressedFrame_ : normalFrame_;
    return setPicture(frame.texture.get(), frame.rect);
  }
  const auto grow = [&](float sign) {
    // Dividing by the base scale makes the width change by the same amount at any scale: weight
    // 100 adds about 0.196, so 1 becomes 1.196 and 2 becomes 2.196. The height changes in the same
    // proportion.
    const float growth = pressed && baseScale_.x != 0 ? sign * weight_ / 255 * 0.5f / baseScale_.x : 0;
    setScale(baseScale_.x * (1 + growth), baseScale_.y * (1 + growth));
  };
  switch (style_) {
    case ButtonStyle::none:
      return;
    case ButtonStyle::faded:
      return setOpacity(pressed ? weight_ : 255);
    case ButtonStyle::enlarged:
      return grow(1);
    case ButtonStyle::shrunk:
      return grow(-1);
    case ButtonStyle::darkened:
      return showDarkened(pressed);
  }
}

void SpriteButton::NodeToGray(engine::Node* node, bool dark) {
  if (auto* sprite = dynamic_cast<Sprite*>(node))
    sprite->setShader(dark ? engine::Shader::darkening() : nullptr);
}

// By value: the callback may replace itself.
void SpriteButton::call(Callback callback) {
  // The callback may take the button off the stage and drop its last other owner, so it is held
  // until the call is over.
  const engine::Held<Node> alive = this;
  if (enabled_ && callback) callback(this);
}

bool SpriteButton::isInside(const engine::Touch& touch) const {
  const engine::Vec2 point = touch.pointIn(*this);
  return point.x > 0 && point.x < size().width && point.y > 0 && point.y < size().height;
}

bool SpriteButton::takes(const engine::Touch& touch) const {
  return isVisible() && enabled_ && isInside(touch);
}

// A finger that comes back does not press again.
void SpriteButton::ccTouchMoved(const engine::Touch& touch) {
  // Clearing the pressed state here is what keeps a ZkButton from clicking when the finger lifts
  // outside.
  if (!isInside(touch)) _restore();
}

void SpriteButton::registerWithTouchDispatcher() {
  // Dropping the former listener first keeps one touch from being reported through two.
  unregister();
  listener_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  listener_->swallows = true;
  listener_->began = [this](const engine::Touch& touch) { return ccTouchBegan(touch); };
  listener_->moved = [this](const engine::Touch& touch) { ccTouchMoved(touch); };
  listener_->ended = [this](const engine::Touch& touch) { ccTouchEnded(touch); };
  engine::Input::get().add(listener_.get(), this);
}

void SpriteButton::unregister() {
  engine::Input::get().remove(listener_.get());
  listener_ = nullptr;
}

void SpriteButton::onEnter() {
  Sprite::onEnter();
  if (touchEnabled_) registerWithTouchDispatcher();
}

void SpriteButton::onExit() {
  unregister();
  Sprite::onExit();
}
