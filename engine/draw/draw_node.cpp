/*
 * Collects shapes as coloured triangles in the node's space and hands them to the painter in one
 * call. Polygons become fans, and lines and borders become thin rectangles of two triangles. They
 * stay until they are cleared.
 */
#include "engine/draw/draw_node.h"

namespace engine {

DrawNode* DrawNode::create(float lineWidth) {
  DrawNode* node = createWith<DrawNode>();
  if (node) node->lineWidth_ = lineWidth;
  return node;
}

void DrawNode::triangle(Vec2 a, Vec2 b, Vec2 c, Color color) {
  triangles_.insert(triangles_.end(), {{a, {}, color}, {b, {}, color}, {c, {}, color}});
}

void DrawNode::polygon(std::span<const Vec2> points, Color fill, float borderWidth, Color border) {
  // A fan around the first point, which covers the shape correctly only if it is convex.
  for (size_t i = 2; i < points.size(); ++i) triangle(points[0], points[i - 1], points[i], fill);
  if (borderWidth <= 0) return;
  for (size_t i = 0; i < points.size(); ++i) {
    stroke(points[i], points[(i + 1) % points.size()], borderWidth, border);
  }
}

void DrawNode::rectangle(const Rect& rect, Color fill) {
  polygon({{rect.x, rect.y}, {rect.right(), rect.y}, {rect.right(), rect.top()}, {rect.x, rect.top()}}, fill);
}

void DrawNode::line(Vec2 from, Vec2 to, Color color) { stroke(from, to, lineWidth_, color); }

// Half a width longer at both ends, so that the sides of a border meet in its corners.
void DrawNode::stroke(Vec2 from, Vec2 to, float width, Color color) {
  const float length = from.distanceTo(to);
  // A line without length has no direction, and the division below would fail.
  if (length <= 0) return;
  // From (0, 0) to (10, 0) with width 2, along is (1, 0) and across (0, 1): the rectangle spans -1
  // to 11 and -1 to 1.
  const Vec2 along = (to - from) * (width / 2 / length);
  const Vec2 across{-along.y, along.x};
  from = from - along;
  to = to + along;
  triangle(from - across, to - across, from + across, color);
  triangle(from + across, to - across, to + across, color);
}

void DrawNode::draw(Painter& painter, const Transform& toWorld, float opacity) {
  if (triangles_.empty()) return;
  // Works on a copy, so the stored shapes keep their own positions and colours for the next frame.
  placed_ = triangles_;
  for (Vertex& vertex : placed_) {
    vertex.position = toWorld.apply(vertex.position);
    vertex.color = tinted(vertex.color, color(), opacity);
  }
  painter.triangles(nullptr, placed_);
}

}  // namespace engine
