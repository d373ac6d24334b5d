/*
 * Wraps a timed action so that its progress speeds up, slows down or overshoots while its length
 * stays the same. The functions at the end build an Ease, which holds the inner action, takes over
 * its duration and passes start, stop and abandon on to it. On each update the share goes through
 * bend(), and the inner action sees only the result.
 */
#include <cmath>
#include <numbers>

#include "engine/stage/actions.h"

namespace engine::ease {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

enum class Kind { in, out, sineIn, sineInOut, backIn, backOut };

float bend(Kind kind, float t, float rate) {
  const float u = t - 1;
  switch (kind) {
    case Kind::in:
      return std::pow(t, rate);
    case Kind::out:
      return std::pow(t, 1 / rate);
    case Kind::sineIn:
      return 1 - std::cos(kPi * t / 2);
    case Kind::sineInOut:
      return (1 - std::cos(kPi * t)) / 2;
    case Kind::backIn:
      // Dips below 0 first: t = 0.3 gives 0.09 * (0.81 - 1.7), about -0.08.
      return t * t * (2.7f * t - 1.7f);
    case Kind::backOut:
      return 1 + u * u * (2.7f * u + 1.7f);
  }
  return t;
}

class Ease : public TimedAction {
 public:
  bool init(Action* action, Kind kind, float rate) {
    inner_ = dynamic_cast<TimedAction*>(action);
    kind_ = kind;
    rate_ = rate;
    // Fails for null and for an action that isn't timed, as the cast gives null for both.
    return inner_ && TimedAction::init(inner_->duration());
  }
  Action* copy() const override { return createWith<Ease>(inner_->copy(), kind_, rate_); }
  Action* reverse() const override {
    switch (kind_) {
      case Kind::in:
        return reversed(Kind::out);
      case Kind::out:
        return reversed(Kind::in);
      case Kind::sineIn:
        // No Kind here mirrors this curve.
        return nullptr;
      case Kind::sineInOut:
        return reversed(Kind::sineInOut);
      case Kind::backIn:
        return reversed(Kind::backOut);
      case Kind::backOut:
        return reversed(Kind::backIn);
    }
    return nullptr;
  }

  void startWithTarget(Node* target) override {
    TimedAction::startWithTarget(target);
    inner_->startWithTarget(target);
  }
  // Share 1 skips the curve, whose rounding could miss the exact 1 that inner actions compare
  // with.
  void update(float share) override { inner_->update(share == 1 ? 1 : bend(kind_, share, rate_)); }
  void stop() override {
    inner_->stop();
    TimedAction::stop();
  }
  void abandon() override {
    inner_->abandon();
    TimedAction::abandon();
  }

 private:
  Action* reversed(Kind kind) const { return createWith<Ease>(inner_->reverse(), kind, rate_); }

  Held<TimedAction> inner_;
  Kind kind_ = Kind::in;
  float rate_ = 1;
};

}  // namespace

TimedAction* in(TimedAction* action, float rate) { return createWith<Ease>(action, Kind::in, rate); }
TimedAction* out(TimedAction* action, float rate) { return createWith<Ease>(action, Kind::out, rate); }
TimedAction* sineIn(TimedAction* action) { return createWith<Ease>(action, Kind::sineIn, 1.0f); }
TimedAction* sineInOut(TimedAction* action) { return createWith<Ease>(action, Kind::sineInOut, 1.0f); }
TimedAction* backIn(TimedAction* action) { return createWith<Ease>(action, Kind::backIn, 1.0f); }
TimedAction* backOut(TimedAction* action) { return createWith<Ease>(action, Kind::backOut, 1.0f); }

}  // namespace engine::ease
