/*
 * Simulates the bodies found below a node with Box2D and moves their nodes accordingly. In each
 * step, collect pairs every enabled body with a Twin, creating missing ones, and twins that were
 * not met are destroyed. Then follow copies nodes and bodies into Box2D, the world runs, and lead
 * writes the results back. Twin::node links the phases: collect sets it, lead clears it, and null
 * in between means that the body is gone or off. Box2D counts in metres and radians, everything
 * outside in points and degrees.
 */
#include "engine/physics/physics_world.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <list>
#include <numbers>

#include "engine/physics/body.h"
#include "engine/stage/node.h"

namespace engine {

namespace {

constexpr float kPointsAMetre = 100;  // Box2D is tuned for things of 0.1 to 10 m
constexpr float kRadiansADegree = -std::numbers::pi_v<float> / 180;  // nodes turn clockwise
constexpr float kLeastDensity = 0.01f;  // without a mass, a body would neither fall nor be stopped
constexpr int kVelocityIterations = 8, kPositionIterations = 3;

b2Vec2 inMetres(Vec2 points) { return {points.x / kPointsAMetre, points.y / kPointsAMetre}; }
Vec2 inPoints(b2Vec2 metres) { return {metres.x * kPointsAMetre, metres.y * kPointsAMetre}; }

// Box2D's own masks have only 16 bits.
class MaskFilter : public b2ContactFilter {
  // The pointers were set in addFixtures and lead to the Twin's copies of the shapes. One group
  // shared by both decides alone; categories and masks are then not looked at.
  bool ShouldCollide(b2Fixture* first, b2Fixture* second) override {
    const Shape& a = *reinterpret_cast<const Shape*>(first->GetUserData().pointer);
    const Shape& b = *reinterpret_cast<const Shape*>(second->GetUserData().pointer);
    if (a.group != 0 && a.group == b.group) return a.group > 0;
    return (a.category & b.collisionMask) && (b.category & a.collisionMask);
  }
};

// Box2D asserts on a polygon that is next to no area.
bool isSliver(Vec2 a, Vec2 b, Vec2 c) {
  // Twice the area is the longest side times the height over it, so a triangle must be more than 1
  // point high. (0,0), (10,0), (5,1) gives 10 against 10 and is left out; with (5,2) it is 20 and
  // stays. Written as a negation, so that a NaN counts as a sliver too.
  const float twiceArea = std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));
  return !(twiceArea > std::max({a.distanceTo(b), b.distanceTo(c), c.distanceTo(a)}));
}

// Each fixture keeps the address of the shape, which must therefore neither move nor go before the
// fixture does. The forms may be locals, as CreateFixture copies them.
void addFixtures(b2Body& body, const Shape& shape) {
  const auto add = [&](const b2Shape& form) {
    b2FixtureDef fixture;
    fixture.shape = &form;
    fixture.density = std::max(shape.material.density, kLeastDensity);
    fixture.restitution = shape.material.restitution;
    fixture.friction = std::max(shape.material.friction, 0.0f);
    fixture.userData.pointer = reinterpret_cast<uintptr_t>(&shape);
    body.CreateFixture(&fixture);
  };
  const std::vector<Vec2>& points = shape.points;
  switch (shape.kind) {
    case Shape::Kind::circle: {
      b2CircleShape circle;
      circle.m_radius = shape.radius / kPointsAMetre;
      if (!points.empty()) circle.m_p = inMetres(points.front());
      if (shape.radius > 0) add(circle);
      break;
    }
    case Shape::Kind::polygon:  // as a fan, since Box2D takes few corners
      // Corners 0 to 4 give the triangles 0-1-2, 0-2-3 and 0-3-4, which fill the polygon only if
      // it is convex. Fewer than three points give nothing.
      for (size_t i = 2; i < points.size(); ++i) {
        if (isSliver(points[0], points[i - 1], points[i])) continue;
        const b2Vec2 corners[] = {inMetres(points[0]), inMetres(points[i - 1]), inMetres(points[i])};
        b2PolygonShape triangle;
        triangle.Set(corners, 3);
        add(triangle);
      }
      break;
    case Shape::Kind::outline:
      for (size_t i = 0; i < points.size(); ++i) {
        b2EdgeShape edge;
        // The remainder leads from the last point back to the first and so closes the line.
        edge.SetTwoSided(inMetres(points[i]), inMetres(points[(i + 1) % points.size()]));
        add(edge);
      }
      break;
  }
}

}  // namespace

// A body as Box2D has it.
struct PhysicsWorld::Twin {
  Held<Body> body;
  b2Body* simulated = nullptr;
  std::vector<Shape> shapes{};  // to which the fixtures point
  // Below any count that a Body can have, so the first follow places the body and builds its
  // fixtures.
  int shapeChanges = -1;
  Node* node = nullptr;  // only within a step
  Transform parentToSpace{};
  Vec2 place{};  // and turn: of the node, as the last step left them
  float turn = 0;

  void follow() {
    const bool isNew = shapeChanges < 0;
    const Vec2 now = parentToSpace.apply(node->position());
    // Box2D's own position stands unless the node or something above it was moved since the last
    // step. Moving just the parent shows as well, since the place is compared in the space's
    // coordinates.
    if (isNew || now != place || node->rotation() != turn)
      simulated->SetTransform(inMetres(now), node->rotation() * kRadiansADegree);
    if (shapeChanges != body->shapeChanges_) {
      while (b2Fixture* fixture = simulated->GetFixtureList()) simulated->DestroyFixture(fixture);
      // Only now, when no fixture is left that points to the old shapes.
      shapes = body->shapes();
      shapeChanges = body->shapeChanges_;
      for (const Shape& shape : shapes) addFixtures(*simulated, shape);
    }
    simulated->SetType(body->dynamic ? b2_dynamicBody : b2_staticBody);
    simulated->SetGravityScale(body->falls ? 1 : 0);
    simulated->SetFixedRotation(!body->turns);
    simulated->SetLinearDamping(body->linearDamping);
    simulated->SetAngularDamping(body->angularDamping);
    // Must come after SetType: Box2D creates the body as a static one, and on those setting a
    // velocity does nothing. The turning speed has no field in Body and lives on in Box2D from
    // step to step.
    simulated->SetLinearVelocity(inMetres(body->velocity));
  }

  void keepLimits() const {
    const float speed = inPoints(simulated->GetLinearVelocity()).length();
    // A limit below 0 counts by its size, which also keeps the bounds of the clamp in order.
    const float fastest = std::abs(body->velocityLimit), fastestTurn = std::abs(body->angularVelocityLimit);
    // Shortens the velocity and keeps its direction: (30, 40) is 50 points a second, so a limit of
    // 25 halves it to (15, 20). With kNoLimit the test never holds.
    if (speed > fastest) simulated->SetLinearVelocity(fastest / speed * simulated->GetLinearVelocity());
    simulated->SetAngularVelocity(std::clamp(simulated->GetAngularVelocity(), -fastestTurn, fastestTurn));
  }

  void lead() {
    body->velocity = inPoints(simulated->GetLinearVelocity());
    if (body->dynamic) {
      // From the space back to the parent's coordinates: under a parent that is merely shifted by
      // (100, 0), a body at 1.5 m, or 150 points, puts its node at x = 50.
      node->setPosition(parentToSpace.inverse().apply(inPoints(simulated->GetPosition())));
      node->setRotation(simulated->GetAngle() / kRadiansADegree);
    }
    // Computed from the node again, just as follow does it. Taken straight from Box2D, the value
    // could differ by a rounding error and look like a move in the next step.
    place = parentToSpace.apply(node->position());
    turn = node->rotation();
    node = nullptr;
  }
};

struct PhysicsWorld::State {
  // Declared before the world, which holds a pointer to it, and so destroyed after it.
  MaskFilter filter;
  // 980 points are 9.8 m, the pull of the earth, downwards.
  b2World world{inMetres({0, -980})};
  std::list<Twin> twins;
};

PhysicsWorld::PhysicsWorld() : state_(std::make_unique<State>()) {
  state_->world.SetContactFilter(&state_->filter);
  state_->world.SetAllowSleeping(false);  // a sleeper would not notice that its floor has gone
}

PhysicsWorld::~PhysicsWorld() = default;

Vec2 PhysicsWorld::gravity() const { return inPoints(state_->world.GetGravity()); }
void PhysicsWorld::setGravity(Vec2 gravity) { state_->world.SetGravity(inMetres(gravity)); }

// Walks the tree below parent, carrying the transform from the parent's coordinates to those of
// the space. The starting node's own body is not looked at. Children of a node whose body is off
// are still searched.
void PhysicsWorld::collect(Node& parent, const Transform& parentToSpace) {
  std::list<Twin>& twins = state_->twins;
  for (const Held<Node>& child : parent.children()) {
    if (Body* body = Body::of(*child); body && body->enabled) {
      auto twin = std::ranges::find_if(twins, [body](const Twin& known) { return known.body == body; });
      if (twin == twins.end()) {
        const b2BodyDef plain;
        // The default definition will do, as follow sets place, type and fixtures before the world
        // runs.
        twin = twins.insert(twin, {.body = body, .simulated = state_->world.CreateBody(&plain)});
      }
      twin->node = child.get();
      twin->parentToSpace = parentToSpace;
    }
    if (child->childCount() > 0) collect(*child, parentToSpace * child->toParent());
  }
}

void PhysicsWorld::step(Node& space, float seconds, int times) {
  std::list<Twin>& twins = state_->twins;
  collect(space, {});
  twins.remove_if([this](const Twin& twin) {
    // The Box2D body goes first, while the shapes that its fixtures point to are still there; the
    // list drops the Twin afterwards.
    if (!twin.node) state_->world.DestroyBody(twin.simulated);
    return !twin.node;
  });
  for (Twin& twin : twins) twin.follow();
  // seconds is the length of one round, not of all: 1/60 with times 2 moves the world on by 1/30.
  // With 0 rounds nothing is simulated, but the steps around the loop still run.
  for (int i = 0; i < times; ++i) {
    state_->world.Step(seconds, kVelocityIterations, kPositionIterations);
    // After each round, so that the next one starts within the limits.
    for (const Twin& twin : twins) twin.keepLimits();
  }
  for (Twin& twin : twins) twin.lead();
}

}  // namespace engine
