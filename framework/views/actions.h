#pragma once

#include "engine/stage/actions.h"

// The game's own kinds of moves. They are run, and put into sequences, like the engine's.

// A number from low up to, but without, high. It draws from rand().
float fgRangeRand(float low, float high);

// A Bézier move that turns the node's upper side along its path. Its copy does not turn.
class QMBezierTo : public engine::BezierTo {
 public:
  static QMBezierTo* create(float seconds, const engine::BezierCurve& curve, float rotationOffset = 0);
  virtual bool initWithDuration(float seconds, const engine::BezierCurve& curve, float rotationOffset);
  void update(float share) override;

 private:
  float rotationOffset_ = 0;
};

// Along a line with one full wave sideways, the node's upper side along its path. No copy, no reverse.
class SineMoveTo : public engine::TimedAction {
 public:
  // An amplitude of 0 or less becomes a seventh to a ninth of the way. Direction +1 swings to the left
  // of the line first, -1 to the right; without one it is drawn.
  static SineMoveTo* create(float seconds, engine::Vec2 from, engine::Vec2 to, float amplitude);
  static SineMoveTo* create(float seconds, engine::Vec2 from, engine::Vec2 to, float amplitude,
                            int direction);
  void update(float share) override;

 private:
  engine::Vec2 from_;
  float heading_ = 0;  // radians
  float distance_ = 0;
  float swing_ = 0;  // the amplitude, with the direction's sign
};

// Puts the node somewhere else around its place each frame, and back there in the end, also an early one.
class Shake : public engine::TimedAction {
 public:
  static Shake* create(float seconds, float strength) { return create(seconds, strength, strength); }
  static Shake* create(float seconds, float strengthX, float strengthY);

  Action* copy() const override { return create(duration(), strength_.x, strength_.y); }
  Action* reverse() const override { return create(duration(), -strength_.x, -strength_.y); }
  void startWithTarget(engine::Node* target) override;
  void update(float share) override;
  void stop() override;

 private:
  engine::Vec2 strength_;
  engine::Vec2 startPosition_;
};

// A throw: even speed sideways, over whole points only, and a fall under gravity. The arc is worked out
// for `from` but starts where the node then stands. No copy, no reverse.
class GhostMoveAction : public engine::TimedAction {
 public:
  // It lasts half a second at least.
  static GhostMoveAction* create(float horizontalSpeed, float gravity, engine::Vec2 from, engine::Vec2 to);
  // With its highest point at topY.
  static GhostMoveAction* createWithTop(float gravity, float topY, engine::Vec2 from, engine::Vec2 to);

  void startWithTarget(engine::Node* target) override;
  void update(float share) override;

 private:
  static GhostMoveAction* make(float seconds, float gravity, float launchSpeed, engine::Vec2 from,
                               engine::Vec2 to);

  engine::Vec2 start_;
  float endX_ = 0;
  float width_ = 0;
  float gravity_ = 0;
  float launchSpeed_ = 0;
};

// Around a centre, clockwise for a positive angle. It turns by the same step each frame, so it falls
// short when frames are late.
class CircleBy : public engine::TimedAction {
 public:
  static CircleBy* create(float secondsPerTurn, engine::Vec2 center, float degrees);
  bool init(float secondsPerTurn, engine::Vec2 center, float degrees);

  Action* copy() const override { return create(secondsPerTurn_, center_, degrees_); }
  Action* reverse() const override { return create(secondsPerTurn_, center_, -degrees_); }
  void update(float share) override;

 private:
  engine::Vec2 center_;
  float secondsPerTurn_ = 0;
  float degrees_ = 0;
  float stepAngle_ = 0;  // radians
  int frameCount_ = 0;
  float radius_ = 0;  // this and the next are measured in the first frame
  float startAngle_ = 0;
};
