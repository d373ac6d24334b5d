#pragma once

#include "Classes/scene/common/evt_layer.h"

// A panel that waits beside the screen and slides in with a small bounce. A touch beside its buttons closes
// it, and one beside the panel still reaches what is there.
class SlidingPanel : public EvtLayer {
 public:
  bool init() override;
  bool onTouchBegan(const engine::Touch&) override;

  void doAction();  // opens or closes it; nothing while it slides
  bool hideMenu();  // whether it was open
  bool isOut() const { return state_ == State::open; }

 protected:
  SlidingPanel(float wayIn, float closingSeconds) : wayIn_(wayIn), closingSeconds_(closingSeconds) {}

  void setGround(engine::Widget* ground);  // shows only while the panel is open or slides
  engine::Widget* ground() const { return ground_; }
  virtual void onSlide(bool opening) = 0;  // as it begins

 private:
  enum class State { closed, open, sliding };

  const float wayIn_;  // to the right
  const float closingSeconds_;
  State state_ = State::closed;
  engine::Widget* ground_ = nullptr;
};
