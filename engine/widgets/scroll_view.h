#pragma once

#include "engine/widgets/panel.h"

namespace engine {

// A window onto a larger inner container, which a finger drags. What it shows are the children of
// inner(); they count from the inner container's lower left corner.
//
// The container is never smaller than the view. Its y runs from view - inner height, where the top
// shows, to 0, where the end shows; its x from 0, where the left shows, down. Setting its place
// clamps.
class ScrollView : public Panel {
 public:
  enum class Direction { vertical, horizontal, both };

  static ScrollView* create(Size size = {}, Direction direction = Direction::vertical);
  ~ScrollView() override;
  bool init() override;

  virtual Node* inner();
  Size innerSize() { return inner()->size(); }
  void setInnerSize(Size size);  // what shows at the top and the left stays there
  Direction direction() const { return direction_; }
  void setDirection(Direction direction) { direction_ = direction; }
  // Lets a finger pull the container beyond its ends; it springs back.
  void setBounces(bool bounces) { bounces_ = bounces; }

  void jumpToPercent(float percent);  // 0 is the top or the left

  void setSize(Size size) override;
  bool isScrollingView() const override { return true; }
  void followTouch(TouchPhase phase, const Touch& touch) override;

 protected:
  Widget* makeAlike() const override { return create(); }
  void copyFrom(const Widget& other) override;
  bool answersClicks() const override { return false; }

  virtual void onScrolled() {}
  // Where a glide towards this place comes to rest.
  virtual Vec2 restingPlace(Vec2 place) const { return place; }
  // Draws the inner container with what it holds.
  virtual void visitInner(Painter& painter, const Transform& toWorld, float opacity);
  Node* container() const { return inner_.get(); }
  void resizeInner(Size size);
  // Moves the inner container, within its ends or a little beyond them.
  void moveInner(Vec2 place, bool mayPull = false);
  bool followsFinger() const { return finger_ != kNoFinger; }
  Vec2 clamped(Vec2 place, float beyond = 0) const;

 private:
  class Inner;
  class Glide;
  float fromTop() const;  // how far the top is scrolled out of the view, as a number up to 0
  void drag(const Touch& touch);
  void letGo();

  Held<Node> inner_;
  Direction direction_ = Direction::vertical;
  bool bounces_ = false;
  static constexpr int kNoFinger = -1;
  int finger_ = kNoFinger;  // the one that is down
  bool dragging_ = false;
  Vec2 speed_;  // of the finger, in units a second
  int64_t lastMove_ = 0;
};

}  // namespace engine
