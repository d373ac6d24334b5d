#pragma once

#include "engine/input/touch.h"

// Gives a node class the touches of one finger at a time as virtual functions. It stands beside the
// class's engine base. Its touches come also while the node is hidden.
class TouchListener {
 public:
  // Touches come in the order of this node's place in the scene, until the node is destroyed. A second
  // call changes nothing.
  void addListener(engine::Node* node, bool swallows);

  virtual bool onTouchBegan(const engine::Touch& touch) = 0;  // true claims the touch
  virtual void onTouchEnded(const engine::Touch&) {}
  virtual void onTouchMoved(const engine::Touch&) {}
  virtual void ontouchCancelled(const engine::Touch&) {}

 protected:
  ~TouchListener();
  void removeListener();  // addListener() may follow again

 private:
  engine::Held<engine::TouchListener> registered_;
};
