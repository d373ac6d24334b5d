#pragma once

#include <span>
#include <vector>

#include "engine/draw/painter.h"
#include "engine/stage/node.h"

namespace engine {

// Plain shapes in the node's own space. Clearing and drawing again each frame is cheap.
class DrawNode : public Node {
 public:
  static DrawNode* create(float lineWidth = 2);

  // A convex polygon; the border lies half inside and half outside its edge.
  void polygon(std::span<const Vec2> points, Color fill, float borderWidth = 0, Color border = {});
  void polygon(std::initializer_list<Vec2> points, Color fill, float borderWidth = 0, Color border = {}) {
    polygon(std::span(points.begin(), points.size()), fill, borderWidth, border);
  }
  void rectangle(const Rect& rect, Color fill);
  void line(Vec2 from, Vec2 to, Color color);
  void clear() { triangles_.clear(); }

  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  void triangle(Vec2 a, Vec2 b, Vec2 c, Color color);
  void stroke(Vec2 from, Vec2 to, float width, Color color);

  float lineWidth_ = 2;
  std::vector<Vertex> triangles_;
  std::vector<Vertex> placed_;  // kept between frames for its memory
};

}  // namespace engine
