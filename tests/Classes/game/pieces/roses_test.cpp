/*
 * Opens the roses of a vine hit by hit until the whole vine goes at once. The line of the map
 * object joins the cells, and each piece under it is held until then. Types 03 and 04 both count
 * as in bloom, and a cell of the vine without a rose keeps it from going.
 */
#include "Classes/game/pieces/roses.h"

#include <gmock/gmock.h>

#include "Classes/splash/board_timings.h"
#include "engine/skeleton/skeleton.h"
#include "tests/board/board_fixture.h"

namespace {

class Roses : public BoardTest {
 public:
  void loadVine(const std::string& roses) {
    load({.object = {"R G B"},
          .top = {roses},
          .legend = {{'1', "top_06_01"}, {'2', "top_06_02"}, {'3', "top_06_03"}, {'4', "top_06_04"}},
          .objects = {{.group = "top", .cell = {0, 0}, .line = {{1, 0}, {2, 0}}}}});
  }
  void hit(int x) {
    board->crashElem(board->getTopOf({x, 0}), DURATION_CRASH, CrashKind::effect, "");
    // Long enough for the opening, and for the vine's departure after the last rose, to play out
    // before anything is compared.
    seconds(3);
  }
  std::string animationAt(int x) const {
    return dynamic_cast<engine::Skeleton&>(*board->getTopOf({x, 0})->paintNode()).currentAnimation(0);
  }
  bool isFree(int x) const {
    const GameObject* piece = at({x, 0});
    return piece->canFall() && piece->canTouch() && piece->isCrashRuleEnable();
  }
};

TEST_F(Roses, OpenHitByHitAndGoTogetherWhenAllAreInBloom) {
  loadVine("1 3 4");
  EXPECT_EQ(board->getGidAt(board->getLayer("top"), {0, 0}), board->getGidByType("top_00_00"));
  EXPECT_EQ(animationAt(0), "01");

  hit(0);
  // This rose is in bloom already, so the hit leaves its type at 3 and starts no animation.
  hit(1);
  EXPECT_EQ(rows("top"), Rows{"2 3 4"});
  EXPECT_EQ(animationAt(0), "02");
  EXPECT_EQ(animationAt(1), "");
  EXPECT_FALSE(isFree(0) || isFree(1) || isFree(2));

  // The first rose goes from 2 to 3 and completes the vine, so it is collected as top_06_03, not
  // under the type it had before.
  hit(0);
  EXPECT_EQ(rows("top"), Rows{". . ."});
  EXPECT_TRUE(isFree(0) && isFree(1) && isFree(2));
  EXPECT_THAT(heard.startingWith("collect"),
              testing::ElementsAre("collect top_06_03 at 0,0", "collect top_06_03 at 1,0",
                                   "collect top_06_04 at 2,0"));
  EXPECT_EQ(board->getPaintLayer("top")->childCount(), 0);
}

TEST_F(Roses, AVineWithACellWithoutARoseNeverGoes) {
  loadVine("2 . 3");
  hit(0);
  EXPECT_EQ(rows("top"), Rows{"3 . 3"});
  // The piece in the gap is held like the others, although no rose lies on it and both roses are
  // in bloom.
  EXPECT_FALSE(isFree(1));
}

}  // namespace
