/*
 * Finds the box around a transformed rectangle from all four mapped corners, since turning or
 * mirroring changes which of them lie outermost.
 */
#include "engine/base/geometry.h"

#include <algorithm>

namespace engine {

Rect Transform::boxOf(const Rect& r) const {
  const Vec2 p[4] = {apply({r.x, r.y}), apply({r.right(), r.y}), apply({r.x, r.top()}),
                     apply({r.right(), r.top()})};
  const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
  const auto [bottom, top] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
  return {left, bottom, right - left, top - bottom};
}

}  // namespace engine
