/*
 * Drops bodies into a small world and checks where they come to rest. The fixture builds nodes
 * with bodies under one space node, and run() steps the world over that space. The tests read
 * results from the nodes' positions, which are relative to their parents, and from the bodies'
 * velocities.
 */
#include "engine/physics/physics_world.h"

#include <gtest/gtest.h>

#include "engine/physics/body.h"
#include "engine/stage/node.h"

namespace engine {
namespace {

constexpr Material kDull{0, 0, 1};  // and without a density, which must not keep it from falling

class Physics : public testing::Test {
 protected:
  ~Physics() override { drainAutoreleased(); }

  Node& add(Shape shape, Vec2 place, bool dynamic, Node* parent = nullptr) {
    Node* node = Node::create();
    node->setPosition(place);
    (parent ? parent : space)->addChild(node);
    Body* body = Body::create({std::move(shape)});
    body->dynamic = dynamic;
    body->attachTo(*node);
    return *node;
  }
  Node& addFloor() { return add(Shape::box({400, 20}, kDull), {0, -10}, false); }
  void run(int frames) {
    // Three steps of 1/180 s make one frame of 1/60 s, so run(60) is one second.
    for (int i = 0; i < frames; ++i) world.step(*space, 1 / 180.0f, 3);
  }

  Node* space = Node::create();
  PhysicsWorld world;
};

TEST_F(Physics, ABallFallsByGravityAndRestsOnAFloorUnderAnotherParent) {
  addFloor();
  Node* shifted = Node::create();
  shifted->setPosition(50, 100);
  space->addChild(shifted);
  Node& ball = add(Shape::circle(20, kDull), {0, 400}, true, shifted);
  run(30);
  // 30 frames are 0.5 s: the ball drops 980 * 0.5² / 2 = 122.5 and reaches a speed of 980 * 0.5 =
  // 490.
  EXPECT_NEAR(ball.y(), 400 - 980 / 8.0f, 3);
  EXPECT_NEAR(Body::of(ball)->velocity.y, -490, 1);
  run(120);
  // The floor's top is at 0 and the parent at 100, so a ball of radius 20 rests at 20 - 100 = -80.
  EXPECT_NEAR(ball.y(), 20 - 100, 2);

  Body::of(ball)->setShapes({Shape::circle(10, kDull)});
  run(60);
  EXPECT_NEAR(ball.y(), 10 - 100, 2);
}

TEST_F(Physics, AFloorHoldsNoLongerWhenItIsOffGoneMovedOrOfAnotherCategory) {
  const std::function<void(Node&)> changes[] = {[](Node& floor) { Body::of(floor)->enabled = false; },
                                                [](Node& floor) { floor.removeFromParent(); },
                                                [](Node& floor) { floor.setX(1000); },
                                                [](Node& floor) {
                                                  Shape shape = Body::of(floor)->shapes().front();
                                                  shape.category = 1;
                                                  Body::of(floor)->setShapes({shape});
                                                }};
  for (const auto& change : changes) {
    space->removeAllChildren();
    Shape round = Shape::circle(20, kDull);
    // The mask accepts the category a shape starts with, but not category 1, which the last change
    // gives the floor.
    round.collisionMask = 1 << 20;
    Node &floor = addFloor(), &ball = add(round, {0, 20}, true);
    run(60);
    ASSERT_NEAR(ball.y(), 20, 2);
    change(floor);
    run(60);
    EXPECT_LT(ball.y(), -100);
  }
}

TEST_F(Physics, ARingKeepsAFastBallIn) {
  add(Shape::ring(100, 50), {}, false);
  Node& ball = add(Shape::circle(10, {0.1f, 1, 0}), {30, 0}, true);
  for (int frame = 0; frame < 300; ++frame) {
    // A speed of 4100 covers about 23 units in a step of 1/180 s, more than the ball's own
    // diameter of 20.
    if (frame % 20 == 0) Body::of(ball)->velocity = {900, 4000};
    run(1);
    ASSERT_LT(ball.position().length(), 100);
  }
}

TEST_F(Physics, KeepsToTheSpeedLimitAndPutsUpWithShapesWithoutArea) {
  add(Shape::polygon({{0, 0}, {10, 0}, {20, 0}}), {500, 0}, false);
  Body& body = *Body::of(add(Shape::circle(10), {}, true));
  body.velocityLimit = 100;
  run(60);
  // Unlimited, a second of falling would give -980.
  EXPECT_NEAR(body.velocity.y, -100, 0.1);
}

}  // namespace
}  // namespace engine
