/*
 * Checks the animations of the koala and its goals. The fixture loads one koala and two variants
 * of the goal, and keeps the koala's skeleton, whose current animation tells what it is doing.
 * Time passes frame by frame, so lengths are measured by counting frames until the animation's
 * name changes.
 */
#include "Classes/game/pieces/coala.h"

#include "Classes/splash/action_tags.h"
#include "engine/skeleton/skeleton.h"
#include "tests/board/board_fixture.h"

namespace {

class CoalaTest : public BoardTest {
 public:
  CoalaTest() {
    load({.object = {"k 1 2"},
          .legend = {{'k', "obstacle_20_01"}, {'1', "obstacle_21_01"}, {'2', "obstacle_21_02"}}});
    koala = at<Coala>({0, 0});
    skeleton = dynamic_cast<engine::Skeleton*>(koala->paintNode());
  }
  std::string shown() const { return skeleton->currentAnimation(0); }
  float secondsOfThisAnimation() {
    const std::string animation = shown();
    // Counts from now, not from the animation's start, so call it right after a change to get the
    // full length. The cap of 3600 frames ends the wait for an animation that loops forever.
    const int first = frame;
    while (shown() == animation && frame < first + 3600) frames(1);
    return static_cast<float>(frame - first) * kFrame;
  }
  std::string pictureAt(Cell cell) const {
    return board->getTypeByGid(board->getGidAt(board->getLayer("object"), cell));
  }

  Coala* koala;
  engine::Skeleton* skeleton;
};

TEST_F(CoalaTest, FidgetsAfterThreeToSixPassesAgainAndAgain) {
  const float pass = skeleton->play(0, "stand", true);
  ASSERT_GT(pass, 0);
  for (int round = 0; round < 5; ++round) {
    ASSERT_EQ(shown(), "stand");
    // 4.5 plus or minus 1.6 allows 2.9 to 6.1 passes, which is three to six with a little room for
    // whole frames.
    EXPECT_NEAR(secondsOfThisAnimation() / pass, 4.5f, 1.6f);
    ASSERT_EQ(shown(), "stand2");
    secondsOfThisAnimation();
  }
}

TEST_F(CoalaTest, FacesTheWayItWalks) {
  // The order of the rows matters: walking up, or without a step, keeps the mirrored side left by
  // the row before, until a step to the right turns the koala back.
  const struct {
    Cell step;
    const char* animation;
    bool mirrored;
  } steps[] = {{kLeft, "walk", true},
               {kUp, "walk3", true},
               {kNoStep, "walk", true},
               {kRight, "walk", false},
               {kDown, "walk2", false}};
  for (const auto& [step, animation, mirrored] : steps) {
    koala->walk(step);
    EXPECT_EQ(shown(), animation);
    EXPECT_EQ(skeleton->isMirroredX(), mirrored);
  }
  // Repeating the walk that is already shown must let it run on; any new start within the next
  // frames fails the test.
  skeleton->setStartListener([](int) { ADD_FAILURE() << "the walk begins anew"; });
  koala->walk(kDown);
  frames(2);
}

TEST_F(CoalaTest, LosesAndStandsUpAgain) {
  koala->lose();
  EXPECT_EQ(shown(), "lose_start");
  // Waits for the opening animation to end, after which the loop must follow by itself.
  secondsOfThisAnimation();
  EXPECT_EQ(shown(), "lose_loop");
  koala->standby();
  EXPECT_EQ(shown(), "stand");
}

TEST_F(CoalaTest, WhatHasASkeletonShowsNoPictureAndThePlainGoalBobsUntilItIsMoved) {
  EXPECT_EQ(pictureAt({0, 0}), kNoPicture);
  EXPECT_EQ(pictureAt({1, 0}), "obstacle_21_01");
  EXPECT_EQ(pictureAt({2, 0}), kNoPicture);
  EXPECT_EQ(at({2, 0})->paintNode()->position(), (engine::Vec2{225, 0}));
  // The plain goal is moved by an action on its sprite, which must stop when a belt takes the
  // piece along.
  seconds(0.5f);
  EXPECT_NEAR(at({1, 0})->getSprite()->y(), 50, 0.1f);
  at({1, 0})->onConvey();
  EXPECT_FALSE(at({1, 0})->runs(kIdleTag));
}

}  // namespace
