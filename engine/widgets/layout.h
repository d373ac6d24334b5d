#pragma once

namespace engine {

// A node that puts its children in order. Between onEnter and onExit it is asked to once a frame,
// in step 7, before anything is drawn.
class LaidOut {
 public:
  virtual void layOut() = 0;

 protected:
  ~LaidOut() = default;
  void startLayouts();  // at the end of onEnter, if the node is on stage then
  void stopLayouts();   // in onExit
};

}  // namespace engine
