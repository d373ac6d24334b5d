#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"

namespace engine {

class Node;

struct Material {
  float density = 0.1f;
  float restitution = 0.5f;
  float friction = 0.5f;
};

// A part of a body. It counts from its node's position and turns with the node, but is not scaled with it.
struct Shape {
  enum class Kind {
    circle,
    polygon,  // convex and filled
    outline,  // a closed line that is solid from both sides; for bodies that stand still
  };

  static Shape circle(float radius, Material material = {}, Vec2 centre = {});
  static Shape box(Size size, Material material = {});
  static Shape polygon(std::vector<Vec2> points, Material material = {});
  static Shape ring(float radius, int corners, Material material = {});  // an outline

  Kind kind = Kind::circle;
  Material material{};
  float radius = 0;
  std::vector<Vec2> points{};  // of a circle, its centre

  // Two shapes of one group always meet when it is above 0, and never when it is below. All others meet when
  // each one's category has a bit in the other's mask.
  int group = 0;
  uint32_t category = ~0u;
  uint32_t collisionMask = ~0u;
  // The caller's own marks
  uint32_t contactTestMask = 0;
  int tag = 0;
};

// What makes a node a thing in a PhysicsWorld. All of it may be changed at any time, and counts from the
// world's next step.
class Body : public Counted {
 public:
  static constexpr float kNoLimit = std::numeric_limits<float>::infinity();

  static Body* create(std::vector<Shape> shapes = {});
  static Body* of(const Node& node);  // null when it has none
  void attachTo(Node& node);          // in place of the one that it has

  const std::vector<Shape>& shapes() const { return shapes_; }
  void setShapes(std::vector<Shape> shapes);

  bool enabled = true;  // off: it neither moves nor is in the way
  bool dynamic = true;  // off: only its node moves it
  bool falls = true;
  bool turns = true;
  Vec2 velocity;  // points a second
  float linearDamping = 0;
  float angularDamping = 0;
  float velocityLimit = kNoLimit;
  float angularVelocityLimit = kNoLimit;  // radians a second

 private:
  friend class PhysicsWorld;
  std::vector<Shape> shapes_;
  int shapeChanges_ = 0;
};

}  // namespace engine
