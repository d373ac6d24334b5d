/*
 * Drives the animated creatures frame by frame and checks what they play and how they take hits.
 * playOut measures how long an animation lasts, and the other cases compare types, crash marks and
 * the board's jam flag. A creature's paint node is its skeleton, with track 0 holding both idling
 * and its interruptions.
 */
#include "Classes/game/pieces/creatures.h"

#include <set>

#include "tests/Classes/game/pieces/piece_fixture.h"

namespace {

struct CreaturesTest : PieceTest {
  // Long frames, since idling takes its time. Gives the seconds until something else plays.
  float playOut(const engine::Skeleton* skeleton, const std::string& animation) {
    constexpr float kLongFrame = 0.05f;
    EXPECT_EQ(skeleton->currentAnimation(0), animation);
    float time = 0;
    // The limit of 60 seconds ends the wait for an animation that nothing replaces. The result may
    // be up to one long frame above the true time.
    for (; time < 60 && skeleton->currentAnimation(0) == animation; time += kLongFrame) frames(1, kLongFrame);
    return time;
  }
};

TEST_F(CreaturesTest, TheyPlayTheirVariationAfterThreeToSixIdleLoops) {
  const struct {
    const char *type, *idle, *variation;
  } creatures[] = {{"obstacle_08_02", "niguai_daiji22", "niguai_daiji2"},
                   {"obstacle_04_01", "ji_daiji12", "ji_daiji1"}};
  for (const auto& [type, idle, variation] : creatures) {
    load({.object = {"X c"}, .legend = {{'c', type}}});
    engine::Skeleton* skeleton = skeletonAt({1, 0});
    EXPECT_EQ(skeleton->position(), middleOf({1, 0}));
    // Starting the idle loop by hand yields its length, the divisor below, so zero has to stop the
    // test here.
    const float loop = skeleton->play(0, idle, true);
    ASSERT_GT(loop, 0) << "no animation " << idle;

    std::set<long> loops;
    for (int round = 0; round < 30; ++round) {
      // Rounding takes away the overshoot of a frame: with a loop of 2 seconds, 8.05 seconds count
      // as 4 loops.
      loops.insert(std::lround(playOut(skeleton, idle) / loop));
      playOut(skeleton, variation);
    }
    // The set drops repeats, so thirty rounds must show each of the four counts at least once and
    // no other.
    EXPECT_EQ(loops, (std::set<long>{3, 4, 5, 6})) << type;
  }
}

TEST_F(CreaturesTest, OnlyASmallMonsterDiesAndThatStopsTheSpreading) {
  load({.object = {"s L"}, .legend = {{'s', "obstacle_08_01"}, {'L', "obstacle_08_02"}}});
  EXPECT_FALSE(at({0, 0})->paintNode());
  // The large one is hit directly and must stay unmarked without setting the jam flag; the small
  // one afterwards does both: it goes and sets the flag.
  at({1, 0})->onCrash(CrashKind::effect, "");
  EXPECT_EQ(at({1, 0})->crashMark, CrashMark::none);
  EXPECT_FALSE(board->getJamCrashed());

  hit({0, 0}, CrashKind::neighbour);
  EXPECT_EQ(rows(), Rows{". L"});
  EXPECT_TRUE(board->getJamCrashed());
}

TEST_F(CreaturesTest, AChickenLaysAnEggAtEachHitAndIdlesAgain) {
  load({.object = {"c"}, .legend = {{'c', "obstacle_04_01"}}});
  for (int hits = 0; hits < 2; ++hits) {
    at({0, 0})->onCrash(CrashKind::neighbour, "");
    playOut(skeletonAt({0, 0}), "ji_xiadan");
    EXPECT_EQ(skeletonAt({0, 0})->currentAnimation(0), "ji_daiji12");
  }
  EXPECT_EQ(at({0, 0})->crashMark, CrashMark::none);
}

}  // namespace
