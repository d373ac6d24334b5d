/*
 * Makes shapes and bodies and ties a body to its node as a component. Nothing here touches the
 * simulation: PhysicsWorld reads the bodies at its next step.
 */
#include "engine/physics/body.h"

#include <numbers>

#include "engine/stage/node.h"

namespace engine {

Shape Shape::circle(float radius, Material material, Vec2 centre) {
  return {.kind = Kind::circle, .material = material, .radius = radius, .points = {centre}};
}

Shape Shape::box(Size size, Material material) {
  const float x = size.width / 2, y = size.height / 2;
  return polygon({{-x, -y}, {x, -y}, {x, y}, {-x, y}}, material);
}

Shape Shape::polygon(std::vector<Vec2> points, Material material) {
  return {.kind = Kind::polygon, .material = material, .points = std::move(points)};
}

// The corners are spread evenly over a full turn, starting at (radius, 0); with 4 they are 90
// degrees apart. The first is not repeated at the end, since the world joins the last to it.
Shape Shape::ring(float radius, int corners, Material material) {
  Shape ring{.kind = Kind::outline, .material = material};
  for (int i = 0; i < corners; ++i)
    ring.points.push_back(Vec2{radius, 0}.rotated({}, 2 * std::numbers::pi_v<float> * i / corners));
  return ring;
}

Body* Body::create(std::vector<Shape> shapes) {
  auto* body = new Body;
  body->shapes_ = std::move(shapes);
  body->autorelease();
  return body;
}

Body* Body::of(const Node& node) { return node.component<Body>(); }

void Body::attachTo(Node& node) {
  // When this body is already the node's own, removing it could drop the last reference before it
  // is added again.
  const Held<Body> alive = this;
  node.removeComponent(of(node));
  node.addComponent(this);
}

void Body::setShapes(std::vector<Shape> shapes) {
  shapes_ = std::move(shapes);
  // The world compares this count with the one it saw last, and rebuilds the fixtures only when
  // they differ.
  ++shapeChanges_;
}

}  // namespace engine
