#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/random.h"
#include "engine/stage/action.h"

// The kinds of actions. Every function gives a new action with an automatic release pending.
namespace engine {

// Instant ones: done within their first step.
Action* call(std::function<void()> function);
Action* callWithNode(std::function<void(Node*)> function);  // gets the node on which it runs
Action* show();
Action* hide();
// Takes the node off its parent. Instant steps right behind it in a sequence still run.
Action* removeSelf();

Action* wait(float seconds);

// "By" moves and turns of one node add up; "to" kinds write absolute values and end exactly on
// them. Of two on one property the later started wins while it runs.
TimedAction* moveBy(float seconds, Vec2 offset);
TimedAction* moveTo(float seconds, Vec2 position);
TimedAction* scaleBy(float seconds, float x, float y);
TimedAction* scaleTo(float seconds, float x, float y);
inline TimedAction* scaleBy(float seconds, float factor) { return scaleBy(seconds, factor, factor); }
inline TimedAction* scaleTo(float seconds, float factor) { return scaleTo(seconds, factor, factor); }
TimedAction* rotateBy(float seconds, float degrees);
TimedAction* rotateTo(float seconds, float degrees);
TimedAction* fadeTo(float seconds, int opacity);
TimedAction* fadeIn(float seconds);
TimedAction* fadeOut(float seconds);
TimedAction* jumpBy(float seconds, Vec2 offset, float height, int hops);
TimedAction* jumpTo(float seconds, Vec2 position, float height, int hops);
TimedAction* blink(float seconds, int times);  // ends with the visible flag it found
// Through absolute points with equal time per stretch.
TimedAction* splineTo(float seconds, std::vector<Vec2> points);

// A cubic Bézier move to an absolute end; also a base for curves that turn the node.
struct BezierCurve {
  Vec2 end;
  Vec2 control1;
  Vec2 control2;
};
class BezierTo : public TimedAction {
 public:
  bool init(float seconds, const BezierCurve& curve);
  void startWithTarget(Node* target) override;
  void update(float share) override;
  Action* copy() const override;

 protected:
  BezierCurve curve_;
  Vec2 start_;
};
TimedAction* bezierTo(float seconds, const BezierCurve& curve);

// Receives the values of a ValueTween that runs on it.
class TweenReceiver {
 public:
  virtual ~TweenReceiver() = default;
  virtual void onTween(float value, const std::string& key) = 0;
};

// Tweens a named value and hands it to the node when that is a TweenReceiver. Also a base for tweens
// that hand it to somebody else.
class ValueTween : public TimedAction {
 public:
  bool init(float seconds, std::string key, float from, float to);
  void startWithTarget(Node* target) override;
  void update(float share) override;
  Action* copy() const override;
  Action* reverse() const override;

 protected:
  float valueAt(float share) const { return to_ - (1 - share) * delta_; }

  std::string key_;
  float from_ = 0;
  float to_ = 0;
  float delta_ = 0;
};
TimedAction* tween(float seconds, std::string key, float from, float to);

// Groups run the given actions themselves, not copies. Nulls in a list are left out. Time that a
// step or a round leaves over goes to the next one. A round that is shorter than a frame comes
// several times a frame, as often as a timer of that interval would.
Action* sequence(std::vector<Action*> steps);
Action* together(std::vector<Action*> members);
Action* repeat(Action* action, unsigned times);
Action* repeatForEver(Action* action);

// Eases bend the share of a timed action. The reverse of an ease-out is the ease-in of the reverse.
namespace ease {
TimedAction* in(TimedAction* action, float rate);
TimedAction* out(TimedAction* action, float rate);
TimedAction* sineIn(TimedAction* action);
TimedAction* sineInOut(TimedAction* action);
TimedAction* backIn(TimedAction* action);
TimedAction* backOut(TimedAction* action);
}  // namespace ease

}  // namespace engine
