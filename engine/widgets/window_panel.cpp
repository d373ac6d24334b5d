/*
 * Sizes a screen's root to the window and, in its first layout pass, moves each marked child by
 * its share of the excess. The pass is requested on entering the stage and dropped on leaving, so
 * a panel that leaves too early asks again at its next entry.
 */
#include "engine/widgets/window_panel.h"

#include "engine/stage/stage.h"
#include "engine/widgets/action_number.h"

namespace engine {

bool WindowPanel::init() {
  if (!Panel::init()) return false;
  setSize(Stage::get().windowSize());
  return true;
}

void WindowPanel::onEnter() {
  Panel::onEnter();
  if (isOnStage() && !fitted_) startLayouts();
}

void WindowPanel::onExit() {
  stopLayouts();
  Panel::onExit();
}

void WindowPanel::layOut() {
  fitted_ = true;
  stopLayouts();
  const Size window = Stage::get().windowSize();
  for (const Held<Node>& child : children()) {
    // Held keeps the mark alive after its removal below, while its share is still read.
    const Held<WindowHold> hold = child->component<WindowHold>();
    if (!hold) continue;
    child->removeComponent(hold.get());
    // In a window 720 wide, a share of 0.5 moves the child by (720 - 640) * 0.5 = 40.
    const Vec2 shift{(window.width - kDesign.width) * hold->share.x,
                     (window.height - kDesign.height) * hold->share.y};
    child->setPosition(child->position() + shift);
    if (auto* number = child->component<ActionNumber>()) number->shift += shift;
  }
}

void WindowPanel::copyFrom(const Widget& other) {
  Panel::copyFrom(other);
  // The children of a fitted panel are copied at their moved places, so the copy must not ask for
  // a pass either.
  fitted_ = static_cast<const WindowPanel&>(other).fitted_;
}

}  // namespace engine
