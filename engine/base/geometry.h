#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

// Design units, y up, unless a caller says otherwise.
struct Vec2 {
  float x = 0;
  float y = 0;

  friend constexpr bool operator==(const Vec2&, const Vec2&) = default;
  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
  friend constexpr Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
  constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
  constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  float length() const { return std::hypot(x, y); }
  float distanceTo(Vec2 other) const { return (other - *this).length(); }
  // Turned about the pivot, counter-clockwise.
  Vec2 rotated(Vec2 pivot, float radians) const {
    const Vec2 d = *this - pivot;
    const float c = std::cos(radians), s = std::sin(radians);
    return {pivot.x + d.x * c - d.y * s, pivot.y + d.x * s + d.y * c};
  }
};

struct Size {
  float width = 0;
  float height = 0;
  friend constexpr bool operator==(const Size&, const Size&) = default;
};

// Named by its lower left corner; the edges belong to it.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  friend constexpr bool operator==(const Rect&, const Rect&) = default;
  constexpr float right() const { return x + width; }
  constexpr float top() const { return y + height; }
  constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
  constexpr bool intersects(const Rect& o) const {
    return x <= o.right() && o.x <= right() && y <= o.top() && o.y <= top();
  }
};

struct Color {
  uint8_t r = 255;
  uint8_t g = 255;
  uint8_t b = 255;
  uint8_t a = 255;
  friend constexpr bool operator==(const Color&, const Color&) = default;
};

// Maps (x, y) to (a·x + c·y + tx, b·x + d·y + ty).
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  friend constexpr bool operator==(const Transform&, const Transform&) = default;
  constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // First inner, then this one.
  constexpr Transform operator*(const Transform& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // A flat transform (a scale of 0) has no inverse: then everything maps to a point far away,
  // so that nothing is ever hit.
  constexpr Transform inverse() const {
    const float det = a * d - b * c;
    if (det == 0) return {0, 0, 0, 0, 1e30f, 1e30f};
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
  }
  // The smallest upright rectangle around the transformed one.
  Rect boxOf(const Rect& r) const;
};

}  // namespace engine
