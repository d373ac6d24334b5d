/*
 * Puts together the actions with which a piece leaves its place, and works out the curve and the
 * time of a flight. The caller gives the path in a PieceFlight; hopAndFly adds the crouch before
 * it and the changes of shape during it.
 */
#include "Classes/scene/play/piece_flight.h"

#include "Classes/scene/common/ui.h"
#include "engine/base/random.h"

using namespace engine;

Action* hopAndFly(const PieceFlight& flight) {
  const auto shape = [&flight](float seconds, float x, float y) {
    return scaleTo(seconds, flight.scale * x, flight.scale * y);
  };
  const auto sink = [&shape](float seconds, float depth, float x, float y) {
    return together({moveBy(seconds, {0, -depth}), shape(seconds, x, y)});
  };
  Action* stretch = sequence(
      {shape(0.08f, 1, 1.5f), shape(0.0533333f, 1, 1), scaleTo(flight.scaleSeconds, flight.endScale)});
  Action* turn = flight.turnSeconds > 0 ? rotateTo(flight.turnSeconds, 0) : nullptr;
  // The sinks add up to 16 + 26 + 11 = 53, the drop in kHop, so the path has to begin there.
  return sequence({wait(flight.wait), sink(0.0266667f, 16, 1, 1.2f), sink(0.08f, 26, 1, 1.3f),
                   sink(0.08f, 11, 1.5f, 0.85f), wait(0.05f), together({flight.path, stretch, turn})});
}

BezierCurve swingingCurve(Vec2 from, Vec2 to) {
  const float distance = from.distanceTo(to);
  const auto swing = [distance](float rise) {
    const auto aside = static_cast<float>(2 * randShare() - 1) * 50;
    return Vec2{aside, static_cast<float>(randShare()) * rise * distance};
  };
  const auto inWindow = [width = windowSize().width](Vec2 point) {
    // Mirrors a point at the edge that it crossed: in a window 640 wide, 660 becomes 620 and -30
    // becomes 30.
    return Vec2{point.x < 0 ? -point.x : point.x > width ? 2 * width - point.x : point.x, point.y};
  };
  const Vec2 first = from + swing(0.3f);
  const Vec2 second = first + swing(0.5f);
  return {to, inWindow(first), inWindow(second)};
}

// At speed 700, a way of 70 takes 0.1 + 0.63 = 0.73 seconds and one of 1400 takes 2 - 0.7 = 1.3.
float flightSeconds(float distance, float speed) { return distance / speed + (speed - distance) * 0.001f; }
