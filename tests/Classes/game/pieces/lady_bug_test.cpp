/*
 * Follows ladybugs through a fall and a match. They are drawn by their skeleton alone, so their
 * cell in the object layer stays without a picture in every frame.
 */
#include "Classes/game/pieces/lady_bug.h"

#include "tests/board/board_fixture.h"

namespace {

using LadyBugTest = BoardTest;

TEST_F(LadyBugTest, FallsAsItsSkeletonAlone) {
  load({.object = {"l", ".", "."}, .legend = {{'l', "fruit_03_08"}}});
  const engine::Held<LadyBug> ladybug = at<LadyBug>({0, 2});
  for (int i = 0; i < 60; ++i, frames(1))
    ASSERT_EQ(board->getTypeByGid(board->getGidAt(board->getLayer("object"), ladybug->getPos())), kNoPicture);
  EXPECT_EQ(ladybug->getPos(), (Cell{0, 0}));
  EXPECT_LT(ladybug->paintNode()->position().distanceTo({45, 45}), 0.1f);
}

TEST_F(LadyBugTest, MatchesWithFruitsOfItsColourOnly) {
  // The ladybug has colour 03, as the blue fruits do, so the left three match while the red pair
  // keeps its own. One drawn ladybug is left.
  play({.object = {"B l B # R l R"}, .legend = {{'l', "fruit_03_08"}}});
  settle();
  EXPECT_EQ(rows(), Rows{". . . # R l R"});
  EXPECT_EQ(board->getPaintLayer("object")->childCount(), 1);
}

}  // namespace
