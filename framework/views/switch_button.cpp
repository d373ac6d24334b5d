/*
 * Keeps two sprites in one node and shows the one that state_ names. On stage a listener hands
 * each new touch to ccTouchBegan(), which tests the visible sprite, flips the state, refreshes the
 * pictures and then reports the new state. Code that calls _switchState() itself has to call
 * updateState() for the change to be seen.
 */
#include "framework/views/switch_button.h"

SwitchButton* SwitchButton::create(const std::string& firstFile, const std::string& secondFile,
                                   SwitchEventType state) {
  engine::TextureCache& textures = engine::TextureCache::get();
  return create(textures.load(firstFile), textures.load(secondFile), state);
}

SwitchButton* SwitchButton::create(engine::Texture* first, engine::Texture* second, SwitchEventType state) {
  return engine::createWith<SwitchButton>(first, second, state);
}

bool SwitchButton::init(engine::Texture* first, engine::Texture* second, SwitchEventType state) {
  // Checked before anything is built, so the other methods can use both sprites without asking.
  if (!first || !second || !Node::init()) return false;
  first_ = engine::Sprite::create(first);
  second_ = engine::Sprite::create(second);
  addChild(second_);
  addChild(first_);
  state_ = state;
  updateState();
  return true;
}

void SwitchButton::_switchState() {
  state_ = state_ == SwitchEventType::first ? SwitchEventType::second : SwitchEventType::first;
}

void SwitchButton::updateState() {
  first_->setVisible(state_ == SwitchEventType::first);
  second_->setVisible(state_ == SwitchEventType::second);
}

bool SwitchButton::ccTouchBegan(const engine::Touch& touch) {
  const engine::Sprite* shown = state_ == SwitchEventType::first ? first_ : second_;
  const auto [width, height] = shown->size();
  // The sprites stay at the node's origin, so the anchor alone shifts the area: 80 by 40 with
  // anchor 0.5 spans -40 to 40 and -20 to 20.
  const engine::Rect area{-shown->anchor().x * width, -shown->anchor().y * height, width, height};
  if (!area.contains(touch.pointIn(*this))) return false;

  _switchState();
  updateState();
  const engine::Held<Node> alive = this;
  // A copy is called, since the callback may set another target; the hold above covers its
  // removing the button.
  if (const Callback callback = callback_) callback(this, state_);
  return true;
}

void SwitchButton::onEnter() {
  Node::onEnter();
  listener_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  listener_->began = [this](const engine::Touch& touch) { return ccTouchBegan(touch); };
  engine::Input::get().add(listener_.get(), 1);
}

void SwitchButton::onExit() {
  engine::Input::get().remove(listener_.get());
  listener_ = nullptr;
  Node::onExit();
}
