/*
 * Moves nodes over time: the engine calls update() with the share of the duration that has passed,
 * and each action sets the node's position from it. Two differ: Shake picks random places, and
 * CircleBy counts its own updates. The actions that follow a curve also turn the node, for which
 * they must note its position before moving it. The factories return null when the engine can't
 * make the action.
 */
#include "framework/views/actions.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

#include "engine/stage/stage.h"

using engine::Vec2;

namespace {

constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

// Turns the node's upper side the way it has just come from `before`.
void faceAlongPath(engine::Node& node, Vec2 before, float offset = 0) {
  // A step upwards has heading 90 and gives rotation 0; one to the right has heading 0 and gives
  // 90. Without any movement atan2 gives 0 too, so the node turns as if it went right.
  const Vec2 step = node.position() - before;
  float heading = std::atan2(step.y, step.x) * 360 / kFullTurn;
  if (heading < 0) heading += 360;
  node.setRotation(offset + 90 - heading);
}

// The difference is cut to whole units: from 10.2 to 5.9 is 4.
float wholeWidth(Vec2 from, Vec2 to) { return std::abs(std::trunc(to.x - from.x)); }

}  // namespace

float fgRangeRand(float low, float high) {
  // Rounding to float can land on `high` itself; the next float toward `low` keeps it out of the
  // range. When both bounds are equal, that value is returned.
  const auto value = static_cast<float>((high - low) * engine::randShare() + low);
  return value == high ? std::nextafter(high, low) : value;
}

QMBezierTo* QMBezierTo::create(float seconds, const engine::BezierCurve& curve, float rotationOffset) {
  QMBezierTo* action = engine::createWith<QMBezierTo>(seconds, curve);
  return action && action->initWithDuration(seconds, curve, rotationOffset) ? action : nullptr;
}

bool QMBezierTo::initWithDuration(float seconds, const engine::BezierCurve& curve, float rotationOffset) {
  rotationOffset_ = rotationOffset;
  return BezierTo::init(seconds, curve);
}

void QMBezierTo::update(float share) {
  if (!target()) return;
  const Vec2 before = target()->position();
  BezierTo::update(share);
  faceAlongPath(*target(), before, rotationOffset_);
}

SineMoveTo* SineMoveTo::create(float seconds, Vec2 from, Vec2 to, float amplitude) {
  // Picks at random to which side the wave swings first.
  return create(seconds, from, to, amplitude, std::rand() % 2 == 0 ? 1 : -1);
}

SineMoveTo* SineMoveTo::create(float seconds, Vec2 from, Vec2 to, float amplitude, int direction) {
  SineMoveTo* action = engine::createWith<SineMoveTo>(seconds);
  if (!action) return nullptr;
  action->from_ = from;
  action->distance_ = from.distanceTo(to);
  action->heading_ = std::atan2(to.y - from.y, to.x - from.x);
  // Without an amplitude the swing is a seventh, an eighth or a ninth of the distance: 100, 87.5
  // or about 77.8 for 700.
  if (amplitude <= 0) amplitude = action->distance_ / static_cast<float>(std::rand() % 3 + 7);
  action->swing_ = amplitude * static_cast<float>(direction);
  return action;
}

void SineMoveTo::update(float share) {
  if (!target()) return;
  const Vec2 before = target()->position();
  // The wave is laid out along the x axis and then turned about its start toward the goal. At a
  // share of 0.25 it is a quarter of the way along and at full swing; at 0.5 and 1 the sine is
  // back at 0, so the path ends on the goal.
  const Vec2 level = from_ + Vec2{distance_ * share, swing_ * std::sin(kFullTurn * share)};
  target()->setPosition(level.rotated(from_, heading_));
  faceAlongPath(*target(), before);
}

Shake* Shake::create(float seconds, float strengthX, float strengthY) {
  Shake* action = engine::createWith<Shake>(seconds);
  if (action) action->strength_ = {strengthX, strengthY};
  return action;
}

void Shake::startWithTarget(engine::Node* target) {
  TimedAction::startWithTarget(target);
  // Taken at the start and not in create(), as the node may have moved in between.
  startPosition_ = target->position();
}

void Shake::update(float) {
  const float x = fgRangeRand(-strength_.x, strength_.x);
  const float y = fgRangeRand(-strength_.y, strength_.y);
  // Each offset counts from the start position, so the shakes don't add up and carry the node
  // away.
  if (target()) target()->setPosition(startPosition_ + Vec2{x, y});
}

void Shake::stop() {
  // Puts the node back before the base class ends the action, while the target is still at hand.
  if (target()) target()->setPosition(startPosition_);
  TimedAction::stop();
}

GhostMoveAction* GhostMoveAction::make(float seconds, float gravity, float launchSpeed, Vec2 from, Vec2 to) {
  GhostMoveAction* action = engine::createWith<GhostMoveAction>(seconds);
  if (!action) return nullptr;
  action->endX_ = to.x;
  action->width_ = wholeWidth(from, to);
  action->gravity_ = gravity;
  action->launchSpeed_ = launchSpeed;
  return action;
}

GhostMoveAction* GhostMoveAction::create(float horizontalSpeed, float gravity, Vec2 from, Vec2 to) {
  // The flight lasts at least half a second, also when the speed is 0 or less. The launch speed
  // solves rise = speed * t - gravity * t * t / 2. A level throw over 300 at speed 200 takes 1.5
  // seconds, and with gravity 1000 it starts upwards at 750.
  const float seconds = std::max(horizontalSpeed > 0 ? wholeWidth(from, to) / horizontalSpeed : 0, 0.5f);
  return make(seconds, gravity, (to.y - from.y) / seconds + gravity * seconds / 2, from, to);
}

GhostMoveAction* GhostMoveAction::createWithTop(float gravity, float topY, Vec2 from, Vec2 to) {
  topY = std::max({topY, from.y, to.y});  // no throw peaks below one of its ends
  // Each time follows from height = gravity * t * t / 2, so gravity must be above 0. With gravity
  // 200, a start at 0, a top at 100 and an end at 75, the rise takes 1 second and the fall 0.5;
  // the launch speed is 200.
  const float rise = std::sqrt(2 * (topY - from.y) / gravity);
  const float fall = std::sqrt(2 * (topY - to.y) / gravity);
  return make(rise + fall, gravity, rise * gravity, from, to);
}

void GhostMoveAction::startWithTarget(engine::Node* target) {
  TimedAction::startWithTarget(target);
  // The flight begins where the node stands now. Width and launch speed come from the `from` of
  // the factory, so the node must stand there for the throw to end at `to`.
  start_ = target->position();
}

void GhostMoveAction::update(float share) {
  if (!target()) return;
  const float seconds = duration() * share;
  // width_ has no sign; the side on which endX_ lies decides the direction.
  target()->setX(start_.x + (start_.x < endX_ ? width_ : -width_) * share);
  target()->setY(start_.y + launchSpeed_ * seconds - gravity_ * seconds * seconds / 2);
}

CircleBy* CircleBy::create(float secondsPerTurn, Vec2 center, float degrees) {
  return engine::createWith<CircleBy>(secondsPerTurn, center, degrees);
}

bool CircleBy::init(float secondsPerTurn, Vec2 center, float degrees) {
  center_ = center;
  secondsPerTurn_ = secondsPerTurn;
  degrees_ = degrees;
  frameCount_ = 0;
  // At 60 frames a second and 2 seconds a turn, each frame moves 1/120 of a turn, which is 3
  // degrees.
  const float turnsPerFrame = secondsPerTurn > 0 ? engine::Stage::get().frameInterval() / secondsPerTurn : 0;
  stepAngle_ = (degrees < 0 ? -kFullTurn : kFullTurn) * turnsPerFrame;
  // Only whole degrees count for the duration: 90.7 at 2 seconds a turn lasts 0.5 seconds.
  return TimedAction::init(std::abs(std::trunc(degrees)) * secondsPerTurn / 360);
}

void CircleBy::update(float) {
  if (!target()) return;
  // The radius and the first angle need the node's position, so they wait for the first update.
  if (frameCount_ == 0) {
    const Vec2 arm = target()->position() - center_;
    radius_ = arm.length();
    startAngle_ = std::atan2(arm.y, arm.x);
  }
  // The angle depends on the number of updates and not on the time passed, so skipped frames
  // shorten the arc. Positive degrees lessen the angle.
  const float angle = startAngle_ - stepAngle_ * static_cast<float>(++frameCount_);
  target()->setPosition(center_ + Vec2{std::cos(angle), std::sin(angle)} * radius_);
}
