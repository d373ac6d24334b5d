/*
 * Sets up a node of the window's size and passes touches and keys from Input to its virtual
 * methods. listener_ is both the switch and the memory of the mode, which is read back from its
 * dynamic type.
 */
#include "engine/input/layer.h"

#include "engine/stage/stage.h"

namespace engine {

Layer* Layer::create() { return createWith<Layer>(); }

bool Layer::init() {
  if (!Node::init()) return false;
  setIgnoresAnchorForPosition(true);
  setAnchor({0.5f, 0.5f});
  setSize(Stage::get().windowSize());
  return true;
}

void Layer::setTouchEnabled(bool enabled, TouchMode mode) {
  // Also false without a listener. The next line therefore tests listener_ too, or turning on
  // allAtOnce for the first time would look already done.
  const bool oneByOne = dynamic_cast<TouchListener*>(listener_.get());
  if (enabled && listener_ && oneByOne == (mode == TouchMode::oneByOne)) return;
  Input& input = Input::get();
  // The old listener goes first, so a change of mode never leaves two; a null one is ignored.
  input.remove(listener_.get());
  listener_ = nullptr;
  if (!enabled) return;
  if (mode == TouchMode::oneByOne) {
    auto listener = Held<TouchListener>::adopt(new TouchListener);
    listener->swallows = true;
    listener->began = [this](const Touch& touch) { return onTouchBegan(touch); };
    listener->moved = [this](const Touch& touch) { onTouchMoved(touch); };
    listener->ended = [this](const Touch& touch) { onTouchEnded(touch); };
    listener->cancelled = [this](const Touch& touch) { onTouchCancelled(touch); };
    input.add(listener.get(), this);
    listener_ = listener;
  } else {
    auto listener = Held<TouchesListener>::adopt(new TouchesListener);
    listener->began = [this](const std::vector<Touch>& touches) { onTouchesBegan(touches); };
    listener->moved = [this](const std::vector<Touch>& touches) { onTouchesMoved(touches); };
    listener->ended = [this](const std::vector<Touch>& touches) { onTouchesEnded(touches); };
    listener->cancelled = [this](const std::vector<Touch>& touches) { onTouchesCancelled(touches); };
    input.add(listener.get(), this);
    listener_ = listener;
  }
}

void Layer::setKeysEnabled(bool enabled) {
  if (!enabled) return Input::get().ignoreKeys(this);
  // A node has one key handler, so turning keys on twice replaces it instead of adding a second.
  Input::get().listenToKeys(this, [this](int code, bool pressed) {
    if (pressed) {
      onKeyPressed(code);
    } else {
      onKeyReleased(code);
    }
  });
}

}  // namespace engine
