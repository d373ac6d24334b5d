/*
 * Checks the custom movements and effects by running them on nodes in a scene and comparing
 * positions, rotations or corners at chosen moments. Time passes only through frame() and wait(),
 * so each expectation belongs to a known point of the action. Most expected values follow from
 * simple geometry or from the law of falling bodies.
 */
#include "framework/views/actions.h"

#include "framework/views/effect.h"
#include "framework/views/sprite_ext.h"
#include "tests/framework/views/views_fixture.h"

namespace {

struct Moves : ViewsTest {
  engine::Node* start(engine::Action* action, Vec2 position = {}) {
    engine::Node* node = add(engine::Node::create(), position);
    node->run(action);
    return node;
  }
};

TEST_F(Moves, ACurveTurnsItsNodeAlongThePath) {
  const struct {
    Vec2 end;
    float rotation;
  } cases[] = {{{90, 0}, 100}, {{0, 90}, 10}, {{0, -90}, -170}};
  for (const auto& c : cases) {
    const engine::Node* node = start(QMBezierTo::create(0.2f, {c.end, c.end / 3, c.end / 2}, 10));
    wait(0.2f);
    EXPECT_EQ(node->position(), c.end);
    EXPECT_NEAR(node->rotation(), c.rotation, 0.01);
  }
}

TEST_F(Moves, AWaveSwingsToOneSideOfItsLineAndThenToTheOther) {
  const engine::Node* left = start(SineMoveTo::create(1, {100, 100}, {100, 180}, 5, 1));
  // A width of 0 does not mean a straight line but a swing of about ten points, here to the other
  // side.
  const engine::Node* right = start(SineMoveTo::create(1, {100, 100}, {100, 180}, 0, -1));
  wait(0.25f);
  // After a quarter of the time the node is 20 of the 80 points up and at the peak of its swing, 5
  // to the left. There the path runs parallel to the line, hence no rotation.
  EXPECT_THAT(left->position(), IsAt(95, 120));
  EXPECT_THAT(right->x() - 100, testing::AllOf(testing::Gt(8.8), testing::Lt(11.5)));
  EXPECT_NEAR(left->rotation(), 0, 2);
  wait(0.5f);
  EXPECT_THAT(left->position(), IsAt(105, 160));
  wait(0.25f);
  EXPECT_THAT(left->position(), IsAt(100, 180));
}

TEST_F(Moves, AShakeStaysWithinItsStrengthAndPutsItsNodeBack) {
  engine::Node* whole = start(Shake::create(0.3f, 15, 2), {50, 50});
  // This shake would last 9 seconds, so only stopping it can put its node back.
  engine::Node* stopped = start(Shake::create(9, 15), {50, 50});
  float furthest = 0;
  for (int i = 0; i < 18; ++i) {
    frame();
    furthest = std::max(furthest, std::abs(whole->x() - 50));
    EXPECT_NEAR(whole->y(), 50, 2);
  }
  // The lower bound matters too: a shake that never moved its node would pass everything else.
  EXPECT_THAT(furthest, testing::AllOf(testing::Gt(5), testing::Le(15)));
  stopped->stopAllActions();
  EXPECT_THAT(whole->position(), IsAt(50, 50));
  EXPECT_THAT(stopped->position(), IsAt(50, 50));
}

TEST_F(Moves, AThrowLandsOnItsTargetInWholePoints) {
  // The time is the horizontal way divided by 1000, so 900 points take 0.9 seconds. The short
  // throw would take 0.1 and is held at 0.5. Its target of 100.7 loses the fraction.
  const struct { float toX, seconds, landsAt; } cases[] = {{100.7f, 0.5f, 100}, {-900, 0.9f, -900}};
  for (const auto& c : cases) {
    GhostMoveAction* jump = GhostMoveAction::create(1000, 1300, {0, 0}, {c.toX, 40});
    EXPECT_FLOAT_EQ(jump->duration(), c.seconds);
    const engine::Node* node = start(jump);
    wait(c.seconds);
    EXPECT_THAT(node->position(), IsAt(c.landsAt, 40));
  }
}

TEST_F(Moves, AThrowWithATopPeaksThere) {
  for (const float toX : {-200.f, 0.f}) {
    // With a gravity of 800, rising 100 takes 0.5 seconds and falling 400 takes 1. The peak thus
    // comes after a third of the time and of the horizontal way.
    const engine::Node* node = start(GhostMoveAction::createWithTop(800, 100, {0, 0}, {toX, -300}));
    wait(0.5f);
    EXPECT_THAT(node->position(), IsAt(toX / 3, 100));
    wait(1);
    EXPECT_THAT(node->position(), IsAt(toX, -300));
  }
  // No arc can peak below its own target, but the throw must still arrive there.
  const engine::Node* tooLow = start(GhostMoveAction::createWithTop(800, -50, {0, 0}, {10, 100}));
  wait(1);
  EXPECT_THAT(tooLow->position(), IsAt(10, 100));
}

TEST_F(Moves, ACircleStartsWhereItsNodeStands) {
  const struct {
    Vec2 from;
    float degrees;
    // Positive degrees turn clockwise, so from the right of the centre a quarter leads below it.
    // Each side is tried because the starting angle comes from the node's position; at the centre
    // itself there is no radius and the node stays.
    Vec2 to;
  } cases[] = {{{50, 0}, 90.7f, {0, -50}}, {{-50, 0}, 90, {0, 50}},  {{30, 40}, -90, {-40, 30}},
               {{0, 50}, 90, {50, 0}},     {{0, -50}, 90, {-50, 0}}, {{0, 0}, 90, {0, 0}}};
  const Vec2 centre{300, 300};
  for (const auto& c : cases) {
    const engine::Node* node = start(CircleBy::create(2, centre, c.degrees), centre + c.from);
    wait(0.6f);
    EXPECT_THAT(node->position() - centre, IsAt(c.to.x, c.to.y)) << c.from.x << " " << c.from.y;
  }
}

TEST_F(Moves, ASwayTiltsTheUpperEdgeAndDiesAway) {
  using testing::ElementsAre;
  SpriteExt* plant = add(SpriteExt::create(picture("plant.png", 100, 60)));
  plant->updateTweenAction(0.5f, "A");
  // Corners come as upper left, lower left, upper right, lower right. A moves the upper edge while
  // the lower one keeps its place; B, below, lifts the upper edge by 10 and draws the lower one in
  // by 6 on both sides.
  EXPECT_THAT(plant->corners(), ElementsAre(IsAt(11, 56), IsAt(0, 0), IsAt(97, 64), IsAt(100, 0)));
  plant->stopBB();
  plant->run(engine::tween(0, "B", 0, 10));
  frame();
  EXPECT_THAT(plant->corners(), ElementsAre(IsAt(0, 70), IsAt(6, 4), IsAt(100, 70), IsAt(94, 4)));

  plant->startBB(0.1f, 80, 1);
  // Half the difference in height of the upper corners: with the corners of A above, (64 - 56) / 2
  // is 4.
  const auto tilt = [plant] { return (plant->corners()[2].y - plant->corners()[0].y) / 2; };
  wait(0.1f);
  const float first = tilt();
  // Only the size of the first tilt is checked, and the next peak, 0.2 seconds later, is measured
  // against its sign. The peaks shrink from 9 to 2 before the plant stands still and its action
  // ends.
  EXPECT_EQ(std::abs(first), 9);
  wait(0.2f);
  EXPECT_EQ(tilt(), -first);
  wait(2);
  EXPECT_EQ(std::abs(tilt()), 2);
  wait(0.1f);
  EXPECT_EQ(tilt(), 0);
  EXPECT_EQ(plant->runningActions(), 0);
}

TEST_F(Moves, AnEffectShadesTheChildrenButNotTheSprite) {
  EXPECT_EQ(Effect::create("missing.frag"), nullptr);
  folder.put("red.frag", "void main() { gl_FragColor = vec4(1., 0., 0., 1.); }");
  engine::Sprite* sprite = add(engine::Sprite::create());
  engine::Sprite* child = engine::Sprite::create();
  sprite->addChild(child);
  // A child that is no sprite must not disturb the effect.
  sprite->addChild(engine::Node::create());
  Effect::create("red.frag")->setTarget(sprite);
  frame();  // the effect is gone
  EXPECT_EQ(sprite->shader(), nullptr);
  ASSERT_NE(child->shader(), nullptr);
  EXPECT_THAT(child->shader()->fragment(), testing::HasSubstr("1., 0., 0."));
}

}  // namespace
