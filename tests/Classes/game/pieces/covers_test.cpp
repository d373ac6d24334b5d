/*
 * Hits covers on the top layer of the board one stage at a time and watches the piece beneath.
 * Each case lists its stages from first to last; the first is loaded and every hit must bring up
 * the next. While a stage is left the piece can neither fall nor be touched, and when the last one
 * goes its flags come back.
 */
#include "Classes/game/pieces/covers.h"

#include <gmock/gmock.h>

#include "Classes/splash/board_timings.h"
#include "tests/board/board_fixture.h"

namespace {

class Covers : public BoardTest {
 public:
  void hit() {
    board->crashElem(board->getTopOf({0, 0}), DURATION_CRASH, CrashKind::effect, "");
    settle();
  }
  std::string pictureOfCover() const {
    return board->getTypeByGid(board->getGidAt(board->getLayer("top"), {0, 0}));
  }
};

TEST_F(Covers, HoldTheirPieceUntilTheirLastStageIsGone) {
  const struct {
    std::vector<std::string> stages;
    bool stillMatches;
  } cases[] = {{{"top_01_02", "top_01_01"}, true},
               {{"top_02_03", "top_02_02", "top_02_01"}, false},
               {{"top_03_01"}, false},
               {{"top_04_01"}, false}};
  for (const auto& [stages, stillMatches] : cases) {
    SCOPED_TRACE(stages.front());
    load({.object = {"R"}, .top = {"c"}, .legend = {{'c', stages.front()}}});
    const GameObject* piece = at({0, 0});
    // Counted before the first hit, so that what the hits add to the board must be gone again
    // three seconds after the last.
    const int children = board->childCount();
    for (const std::string& stage : stages) {
      EXPECT_EQ(typeAt({0, 0}, "top"), stage);
      EXPECT_EQ(pictureOfCover(), stage);
      EXPECT_FALSE(piece->canFall() || piece->canTouch());
      EXPECT_EQ(piece->isCrashRuleEnable(), stillMatches);
      hit();
    }
    EXPECT_EQ(typeAt({0, 0}, "top"), "");
    EXPECT_TRUE(piece->canFall() && piece->canTouch() && piece->isCrashRuleEnable());
    // However many stages there were, one collection is heard, under the name of the last: two
    // hits on top_01_02 give just "collect top_01_01 at 0,0".
    EXPECT_THAT(heard.startingWith("collect"), testing::ElementsAre("collect " + stages.back() + " at 0,0"));
    EXPECT_EQ(board->getGuojCrashed(), stages.front() == "top_04_01");
    seconds(3);
    EXPECT_EQ(board->childCount(), children);  // no splinters are left
  }
}

TEST_F(Covers, GiveBackTheFlagsOfTheTileSetNotThoseFromBefore) {
  const struct {
    const char* type;
    bool falls, matches;
  } cases[] = {
      {"obstacle_03_01", true, false}, {"fruit_02_01_07", true, true}, {"fruit_09_09", false, false}};
  for (const auto& [type, falls, matches] : cases) {
    load({.object = {"R"}, .top = {"c"}, .legend = {{'c', "top_03_01"}}});
    // The type changes while the cover still holds the piece, so flags saved on covering would be
    // those of the red fruit. For obstacle_03_01 the piece must come out falling but not matching.
    at({0, 0})->setType(type);
    hit();
    EXPECT_EQ(at({0, 0})->canFall(), falls) << type;
    EXPECT_EQ(at({0, 0})->isCrashRuleEnable(), matches) << type;
  }
}

TEST_F(Covers, NeedNoPieceUnderThem) {
  load({.object = {"."}, .top = {"c"}, .legend = {{'c', "top_03_01"}}});
  hit();
  EXPECT_TRUE(board->isEmptyPos({0, 0}));
}

}  // namespace
