/*
 * Owns one engine listener and forwards its four events to the virtual functions; a set
 * registered_ means that addListener() has run with no removeListener() since.
 */
#include "framework/views/touch_listener.h"

// The callbacks hold a plain this, so the listener has to go before the object does.
TouchListener::~TouchListener() { removeListener(); }

void TouchListener::addListener(engine::Node* node, bool swallows) {
  if (registered_) return;
  registered_ = engine::Held<engine::TouchListener>::adopt(new engine::TouchListener);
  registered_->swallows = swallows;
  registered_->began = [this](const engine::Touch& touch) { return onTouchBegan(touch); };
  registered_->moved = [this](const engine::Touch& touch) { onTouchMoved(touch); };
  registered_->ended = [this](const engine::Touch& touch) { onTouchEnded(touch); };
  registered_->cancelled = [this](const engine::Touch& touch) { ontouchCancelled(touch); };
  engine::Input::get().add(registered_.get(), node);
}

void TouchListener::removeListener() {
  if (!registered_) return;
  engine::Input::get().remove(registered_.get());
  registered_ = nullptr;
}
