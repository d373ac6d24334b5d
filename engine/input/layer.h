#pragma once

#include <vector>

#include "engine/input/touch.h"
#include "engine/stage/node.h"

namespace engine {

// A full-screen node that can take touches. It has the window's size, stands on its lower left
// corner and scales about its middle.
class Layer : public Node {
 public:
  static Layer* create();
  bool init() override;

  enum class TouchMode { oneByOne, allAtOnce };
  // On twice, or after entering again, is one listener, which keeps the touches it has. One by one
  // swallows what it claims.
  void setTouchEnabled(bool enabled, TouchMode mode = TouchMode::oneByOne);
  bool isTouchEnabled() const { return listener_.get() != nullptr; }
  void setKeysEnabled(bool enabled);

  virtual bool onTouchBegan(const Touch&) { return true; }
  virtual void onTouchMoved(const Touch&) {}
  virtual void onTouchEnded(const Touch&) {}
  virtual void onTouchCancelled(const Touch&) {}
  virtual void onTouchesBegan(const std::vector<Touch>&) {}
  virtual void onTouchesMoved(const std::vector<Touch>&) {}
  virtual void onTouchesEnded(const std::vector<Touch>&) {}
  virtual void onTouchesCancelled(const std::vector<Touch>&) {}
  virtual void onKeyPressed(int /*code*/) {}
  virtual void onKeyReleased(int /*code*/) {}

 private:
  Held<Counted> listener_;
};

}  // namespace engine
