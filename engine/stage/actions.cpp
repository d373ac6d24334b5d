// The timed actions.
#include "engine/stage/actions.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/node.h"

namespace engine {
namespace {

// Exactly the end at share 1.
template <class T>
T between(T from, T to, float share) {
  // At share 1 the sum can miss the end by rounding: from 1e8 to 1 it gives 0 in floats. Shares
  // below 0 or above 1 are not clamped, so an ease can overshoot.
  return share == 1 ? to : from + (to - from) * share;
}

// Does nothing but take up time. Its reverse is therefore a wait of the same length.
class Wait : public TimedAction {
 public:
  void update(float) override {}
  Action* copy() const override { return wait(duration()); }
  Action* reverse() const override { return copy(); }
};

// Moves by a path that starts at (0, 0). What others have moved the node by since the last step
// stays, so that several such moves give their sum.
class PathBy : public TimedAction {
 public:
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    // Both begin at the same point, so the first update sees no foreign movement.
    start_ = last_ = target->position();
  }
  void update(float share) override {
    Node& node = *target();
    // What others moved the node by goes into the start point. With an offset of (10, 0) from (0,
    // 0), share 0.5 puts the node at (5, 0); if another action shifts it to (5, 3), start_ becomes
    // (0, 3) and the path ends at (10, 3).
    start_ += node.position() - last_;
    node.setPosition(start_ + offsetAt(share));
    // Read back from the node, so that only changes made after this line count as foreign in the
    // next step.
    last_ = node.position();
  }

 protected:
  // The whole offset since the start, not the change since the last step. It must depend on the
  // share alone, because update() adds it to start_ afresh each time.
  virtual Vec2 offsetAt(float share) const = 0;

 private:
  Vec2 start_;
  Vec2 last_;
};

class MoveBy : public PathBy {
 public:
  bool init(float seconds, Vec2 offset) {
    offset_ = offset;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return moveBy(duration(), offset_); }
  Action* reverse() const override { return moveBy(duration(), -offset_); }

 private:
  Vec2 offsetAt(float share) const override { return offset_ * share; }
  Vec2 offset_;
};

// Each hop is the parabola 4f(1 - f), which is 0 at both ends and 1 in the middle. With height 20
// and 2 hops, share 0.25 gives fraction 0.5 and the full 20, and share 0.5 gives fraction 0 and
// the ground.
float hopHeight(float share, float height, int hops) {
  const float hop = share * static_cast<float>(hops);
  // With floor the fraction stays at 0 or above even for the negative shares of an ease, so a hop
  // never points the other way.
  const float fraction = hop - std::floor(hop);
  return height * 4 * fraction * (1 - fraction);
}

class JumpBy : public PathBy {
 public:
  bool init(float seconds, Vec2 offset, float height, int hops) {
    offset_ = offset;
    height_ = height;
    hops_ = hops;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return jumpBy(duration(), offset_, height_, hops_); }
  // Only the offset changes its sign. The height keeps its own, so the way back hops to the same
  // side.
  Action* reverse() const override { return jumpBy(duration(), -offset_, height_, hops_); }

 private:
  Vec2 offsetAt(float share) const override {
    return offset_ * share + Vec2{0, hopHeight(share, height_, hops_)};
  }
  Vec2 offset_;
  float height_ = 0;
  int hops_ = 0;
};

// Moves on a path of absolute points.
class PathTo : public TimedAction {
 public:
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    // Read at each start, so a second run sets out from where the node stands then.
    start_ = target->position();
  }
  void update(float share) override { target()->setPosition(pointAt(share)); }

 protected:
  virtual Vec2 pointAt(float share) const = 0;
  Vec2 start_;
};

class MoveTo : public PathTo {
 public:
  bool init(float seconds, Vec2 position) {
    end_ = position;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return moveTo(duration(), end_); }

 private:
  Vec2 pointAt(float share) const override { return between(start_, end_, share); }
  Vec2 end_;
};

class JumpTo : public PathTo {
 public:
  bool init(float seconds, Vec2 position, float height, int hops) {
    end_ = position;
    height_ = height;
    hops_ = hops;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return jumpTo(duration(), end_, height_, hops_); }

 private:
  Vec2 pointAt(float share) const override {
    // At share 1 a whole number of hops has fraction 0, so nothing is added and the node lands
    // exactly on end_.
    return between(start_, end_, share) + Vec2{0, hopHeight(share, height_, hops_)};
  }
  Vec2 end_;
  float height_ = 0;
  int hops_ = 0;
};

class SplineTo : public PathTo {
 public:
  bool init(float seconds, std::vector<Vec2> points) {
    points_ = std::move(points);
    // Tests the member, since the parameter has been moved from. The other methods rely on at
    // least one point: without it points_.back() and the clamp in point() would have no valid
    // range.
    return !points_.empty() && TimedAction::init(seconds);
  }
  Action* copy() const override { return splineTo(duration(), points_); }
  Action* reverse() const override { return splineTo(duration(), {points_.rbegin(), points_.rend()}); }

 private:
  // Indices just outside the list give the nearest end point. slope() asks for them at both ends,
  // where the slope becomes half the way to the only neighbour.
  Vec2 point(int index) const {
    return points_[static_cast<size_t>(std::clamp(index, 0, static_cast<int>(points_.size()) - 1))];
  }
  // The slope at a point is half the way from its left to its right neighbour.
  Vec2 slope(int index) const { return (point(index + 1) - point(index - 1)) / 2; }

  // A cubic Hermite curve between neighbouring points. With three points, share 0.75 gives along
  // 1.5, so i = 1 and t = 0.5: both points weigh 0.5 and the slopes 0.125 and -0.125. start_ plays
  // no part, so the path begins at the first point wherever the node stood.
  Vec2 pointAt(float share) const override {
    const int stretches = static_cast<int>(points_.size()) - 1;
    // Shares above 1 stay on the last point, and a single point is reached with the first update.
    if (share >= 1 || stretches == 0) return points_.back();
    const float along = std::max(share, 0.0f) * static_cast<float>(stretches);
    const int i = std::min(static_cast<int>(along), stretches - 1);
    const float t = along - static_cast<float>(i), t2 = t * t, t3 = t2 * t;
    return point(i) * (2 * t3 - 3 * t2 + 1) + slope(i) * (t3 - 2 * t2 + t) +
           point(i + 1) * (3 * t2 - 2 * t3) + slope(i + 1) * (t3 - t2);
  }

  std::vector<Vec2> points_;
};

class ScaleTo : public TimedAction {
 public:
  bool init(float seconds, Vec2 scale, bool multiplies) {
    scale_ = scale;
    multiplies_ = multiplies;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return createWith<ScaleTo>(duration(), scale_, multiplies_); }
  Action* reverse() const override {
    // An absolute scale doesn't know what it started from, and a factor of 0 can't be undone, so
    // neither has a reverse. Factors (2, 4) reverse to (0.5, 0.25).
    if (!multiplies_ || scale_.x == 0 || scale_.y == 0) return nullptr;
    return createWith<ScaleTo>(duration(), Vec2{1 / scale_.x, 1 / scale_.y}, true);
  }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    start_ = {target->scaleX(), target->scaleY()};
    // scale_ itself stays as given, for copy() and later runs. A factor of 2 takes a node from 3
    // to 6, and when run again from 6 to 12.
    end_ = multiplies_ ? Vec2{start_.x * scale_.x, start_.y * scale_.y} : scale_;
  }
  void update(float share) override {
    const Vec2 scale = between(start_, end_, share);
    target()->setScale(scale.x, scale.y);
  }

 private:
  Vec2 scale_, start_, end_;
  bool multiplies_ = false;
};

class RotateTo : public TimedAction {
 public:
  bool init(float seconds, float degrees) {
    end_ = degrees;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return rotateTo(duration(), end_); }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    start_ = target->rotation();
  }
  // Goes straight through the numbers and doesn't look for the shorter turn: from 350 to 10 it
  // passes 180.
  void update(float share) override { target()->setRotation(between(start_, end_, share)); }

 private:
  float start_ = 0, end_ = 0;
};

// Adds up with other turns, as moves do.
class RotateBy : public TimedAction {
 public:
  bool init(float seconds, float degrees) {
    degrees_ = degrees;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return rotateBy(duration(), degrees_); }
  Action* reverse() const override { return rotateBy(duration(), -degrees_); }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    start_ = last_ = target->rotation();
  }
  void update(float share) override {
    Node& node = *target();
    // Turns made by others since the last step move the start, as in PathBy::update().
    start_ += node.rotation() - last_;
    node.setRotation(start_ + degrees_ * share);
    last_ = node.rotation();
  }

 private:
  float degrees_ = 0, start_ = 0, last_ = 0;
};

class FadeTo : public TimedAction {
 public:
  bool init(float seconds, int opacity) {
    end_ = opacity;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return fadeTo(duration(), end_); }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    start_ = target->opacity();
  }
  void update(float share) override {
    const float opacity = between(static_cast<float>(start_), static_cast<float>(end_), share);
    // Rounds to the nearest step where a cast would cut off: halfway from 0 to 255 is 127.5 and
    // gives 128.
    target()->setOpacity(static_cast<int>(std::lround(opacity)));
  }

 private:
  int start_ = 0, end_ = 0;
};

class Blink : public TimedAction {
 public:
  bool init(float seconds, int times) {
    times_ = times;
    return TimedAction::init(seconds);
  }
  Action* copy() const override { return blink(duration(), times_); }
  Action* reverse() const override { return copy(); }
  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    found_ = target->isVisible();
  }
  void update(float share) override {
    const float blinks = share * static_cast<float>(times_);
    // Each blink is hidden in its first half and visible in its second. With 2 times, share 0.3
    // gives 0.6 and shows the node, 0.6 gives 1.2 and hides it. Share 1 would count as the start
    // of another blink, so it gives back the found flag instead.
    target()->setVisible(share == 1 ? found_ : blinks - std::floor(blinks) >= 0.5f);
  }
  void stop() override {
    // Without this, a stop during a hidden half would leave the node invisible.
    target()->setVisible(found_);
    TimedAction::stop();
  }

 private:
  int times_ = 0;
  bool found_ = true;
};

}  // namespace

bool BezierTo::init(float seconds, const BezierCurve& curve) {
  curve_ = curve;
  return TimedAction::init(seconds);
}
void BezierTo::startWithTarget(Node* target) {
  TimedAction::startWithTarget(target);
  start_ = target->position();
}
void BezierTo::update(float share) {
  const float t = share, u = 1 - t;
  // The four weights add up to 1; at share 0.5 they are 1/8, 3/8, 3/8 and 1/8. At share 1 u is 0,
  // so only the end is left.
  target()->setPosition(start_ * (u * u * u) + curve_.control1 * (3 * u * u * t) +
                        curve_.control2 * (3 * u * t * t) + curve_.end * (t * t * t));
}
// Gives a plain BezierTo, so a derived class needs its own copy() to keep its type.
Action* BezierTo::copy() const { return bezierTo(duration(), curve_); }

bool ValueTween::init(float seconds, std::string key, float from, float to) {
  key_ = std::move(key);
  from_ = from;
  to_ = to;
  return TimedAction::init(seconds);
}
void ValueTween::startWithTarget(Node* target) {
  TimedAction::startWithTarget(target);
  // valueAt() counts back from to_ by this, so an override must call this method first. From 10 to
  // 30 delta_ is 20, and share 0.25 gives 30 - 0.75 * 20 = 15.
  delta_ = to_ - from_;
}
void ValueTween::update(float share) {
  // On a node that is no TweenReceiver the time passes without any effect.
  if (auto* receiver = dynamic_cast<TweenReceiver*>(target())) receiver->onTween(valueAt(share), key_);
}
Action* ValueTween::copy() const { return tween(duration(), key_, from_, to_); }
Action* ValueTween::reverse() const { return tween(duration(), key_, to_, from_); }

Action* wait(float seconds) { return createWith<Wait>(seconds); }
TimedAction* moveBy(float seconds, Vec2 offset) { return createWith<MoveBy>(seconds, offset); }
TimedAction* moveTo(float seconds, Vec2 position) { return createWith<MoveTo>(seconds, position); }
TimedAction* scaleBy(float seconds, float x, float y) {
  return createWith<ScaleTo>(seconds, Vec2{x, y}, true);
}
TimedAction* scaleTo(float seconds, float x, float y) {
  return createWith<ScaleTo>(seconds, Vec2{x, y}, false);
}
TimedAction* rotateBy(float seconds, float degrees) { return createWith<RotateBy>(seconds, degrees); }
TimedAction* rotateTo(float seconds, float degrees) { return createWith<RotateTo>(seconds, degrees); }
TimedAction* fadeTo(float seconds, int opacity) { return createWith<FadeTo>(seconds, opacity); }
// Starts from the opacity the node has, not from 0.
TimedAction* fadeIn(float seconds) { return fadeTo(seconds, 255); }
TimedAction* fadeOut(float seconds) { return fadeTo(seconds, 0); }
TimedAction* jumpBy(float seconds, Vec2 offset, float height, int hops) {
  return createWith<JumpBy>(seconds, offset, height, hops);
}
TimedAction* jumpTo(float seconds, Vec2 position, float height, int hops) {
  return createWith<JumpTo>(seconds, position, height, hops);
}
TimedAction* blink(float seconds, int times) { return createWith<Blink>(seconds, times); }
TimedAction* splineTo(float seconds, std::vector<Vec2> points) {
  return createWith<SplineTo>(seconds, std::move(points));
}
TimedAction* bezierTo(float seconds, const BezierCurve& curve) {
  return createWith<BezierTo>(seconds, curve);
}
TimedAction* tween(float seconds, std::string key, float from, float to) {
  return createWith<ValueTween>(seconds, std::move(key), from, to);
}

}  // namespace engine
