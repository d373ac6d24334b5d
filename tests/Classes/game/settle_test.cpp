/*
 * Runs single passes of the board's crush check on small boards written as text, then lets them
 * come to rest and compares what is left. checkAllCrash tells through its result whether the pass
 * was busy, and settle() carries the board on to its end state. The tests then read rows, types
 * and sprite positions, or the recorded reports where the order of the hits matters. What a pass
 * starts, such as flights and the lock, has to be looked at before settle(), because it is over
 * afterwards.
 */
#include <algorithm>

#include "Classes/splash/action_tags.h"
#include "tests/board/board_fixture.h"

namespace {

using Reports = std::vector<std::string>;
using SettleTest = BoardTest;

// Letters used below but missing here, such as R, G, B, Y and *, are known to the fixture. Note
// that '-' is a red fruit too, of type fruit_01_02.
const Legend kLegend{{'c', "obstacle_06_01"}, {'j', "obstacle_06_02"}, {'y', "obstacle_13_01"},
                     {'x', "obstacle_13_02"}, {'d', "obstacle_19_01"}, {'o', "obstacle_19_02"},
                     {'w', "obstacle_02_01"}, {'g', "obstacle_07_01"}, {'p', "obstacle_09_01"},
                     {'k', "obstacle_01_02"}, {'-', "fruit_01_02"},    {'n', "top_01_01"},
                     {'1', "top_05_01"},      {'2', "top_05_02"},      {'s', "surface_05_02"}};

// Each case gives the row, the letter it turns into, how many of those remain, and how many pieces
// fly together. For "cccc" three pieces fly, two 'j' remain and two cells end up empty.
TEST_F(SettleTest, MatchedObstaclesMergeByTheirOwnRules) {
  const struct {
    std::string row;
    char result;
    int results;
    int gathering;
  } cases[] = {{"ccc", 'j', 1, 2},  {"cccc", 'j', 2, 3}, {"ccccc", 'j', 3, 4}, {"cccccc", 'j', 3, 5},
               {"ddd", 'o', 1, 2},  {"dddd", 'o', 2, 2}, {"ddddd", 'o', 2, 3}, {"yyy", 'x', 3, 0},
               {"yyyy", 'x', 0, 0}, {"www", 'w', 0, 0}};
  for (const auto& [row, result, results, gathering] : cases) {
    SCOPED_TRACE(row);
    load({.object = {row}, .legend = kLegend});
    EXPECT_TRUE(board->checkAllCrash(0));
    EXPECT_EQ(heard.reports, Reports{"shape 0 of " + std::to_string(row.size())});
    int flying = 0;
    // Counted straight after the pass, while the gathering actions still run.
    for (const GameObject* piece : board->getAllObjects()) flying += piece->runs(kGatherTag);
    EXPECT_EQ(flying, gathering);

    settle();
    const std::string left = rows()[0];
    EXPECT_EQ(std::ranges::count(left, result), results) << left;
    // Results and empty cells must fill the row between them, so no unmerged piece is left:
    // "ccccc" gives 3 and 2.
    EXPECT_EQ(std::ranges::count(left, '.'), std::ssize(row) - results) << left;
    for (const GameObject* piece : board->getAllObjects())
      EXPECT_EQ(piece->getSprite()->position(),
                board->spritePositionAt(piece->getPos(), GameManage::kMiddle));
  }
}

// The net 'n' lies on the first coconut, so that piece outlives the merge and its sprite pointer
// stays good to the end.
TEST_F(SettleTest, ACoconutThatItsNetSavesFliesToTheCentreAndIsBack) {
  load({.object = {"c c c"}, .top = {"n . ."}, .legend = kLegend});
  const engine::Sprite* sprite = at({0, 0})->getSprite();
  board->checkAllCrash(0);
  seconds(0.1f);
  // The cell middles are at 45 and 135, so 90 is half of the way to the centre.
  EXPECT_NEAR(sprite->x(), 90, 0.01);
  settle();
  EXPECT_EQ(rows(), Rows{"c j ."});
  EXPECT_EQ(sprite->position(), (engine::Vec2{45, 45}));
}

// The lock must hold through frame 21 and be gone after frame 22. The second pass finds nothing to
// do and must not lock the board again.
TEST_F(SettleTest, ABusyPassLocksTheBoardForTheCrushAndAPause) {
  load({.object = {"R R R"}});
  EXPECT_TRUE(board->checkAllCrash(0));
  frames(21);
  EXPECT_TRUE(board->isLock());
  frames(1);  // 0.36 s
  EXPECT_FALSE(board->isLock());
  EXPECT_FALSE(board->checkAllCrash(0));
  EXPECT_FALSE(board->isLock());
}

TEST_F(SettleTest, NeighboursAreHitBeforeTheMatchAndJellyTakesItsPlainColour) {
  load({.object = {"k R R R g"}, .legend = kLegend});
  board->checkAllCrash(0);
  settle();
  const Reports crushes = heard.startingWith("crash");
  // Two neighbours and three fruits. This has to be an assertion, since the next check reads the
  // first two entries.
  ASSERT_EQ(crushes.size(), 5u);
  // A set, because the order between the two neighbours does not matter, just that both come
  // before the match.
  EXPECT_EQ((std::set{crushes[0], crushes[1]}),
            (std::set<std::string>{"crash 2 obstacle_01_02 at 0,0 by fruit_01_01",
                                   "crash 2 obstacle_07_01 at 4,0 by fruit_01_01"}));
  EXPECT_EQ(typeAt({4, 0}), "fruit_01_01");

  // The match consists of fruit_01_02, yet the jelly turns into a plain R, which then drops into
  // the emptied cell below.
  load({.object = {"# # g", "- - -"}, .legend = kLegend});
  board->checkAllCrash(0);
  settle();
  EXPECT_EQ(rows(), (Rows{"# # .", ". . R"}));

  // A match of 'w' has no fruit colour to pass on, so the jelly stays as it is.
  load({.object = {"w w w g"}, .legend = kLegend});
  board->checkAllCrash(0);
  settle();
  EXPECT_EQ(rows(), Rows{". . . g"});
}

TEST_F(SettleTest, AnyMatchHitsAFruitPlatterButOnlyItsColourAGift) {
  // Covers the cells 0,0 to 1,1, both included, which makes a piece of two by two in the given
  // layer.
  const auto rectangle = [](const char* group) {
    return MapObject{.group = group, .cell = {0, 0}, .properties = {{"num", "1"}}, .until = {1, 1}};
  };
  load({.object = {"p p . . .", "p p y y y"}, .legend = kLegend, .objects = {rectangle("object")}});
  board->checkAllCrash(0);
  settle();
  EXPECT_EQ(rows(), (Rows{". . . . .", ". . x x x"}));

  // Drops are of kind "02", as green fruits are.
  for (const auto& [match, opens] : {std::pair{"G G G", true}, {"R R R", false}, {"w w w", false}}) {
    // The match lies beside the lower right cell of the gift. B and Y alternate beneath it so that
    // they form no match of their own.
    load({.object = {"B Y . . .", std::string("Y B ") + match},
          .top = {"2 2 . . .", "2 2 . . ."},
          .legend = kLegend,
          .objects = {rectangle("top")}});
    board->checkAllCrash(0);
    settle();
    EXPECT_EQ(rows("top"), Rows(2, opens ? ". . . . ." : "2 2 . . .")) << match;
  }
}

// Neither board holds three of a kind, yet both passes are busy. The open fruit takes the
// neighbour on each side and leaves Y, two cells away; the surface takes G and spares B.
TEST_F(SettleTest, OpenDragonFruitsAndColourClearersNeedNoMatch) {
  load({.object = {"R o B Y"}, .legend = kLegend});
  EXPECT_TRUE(board->checkAllCrash(0));
  settle();
  EXPECT_EQ(rows(), Rows{". . . Y"});

  load({.object = {"G B"}, .surface = {"s s"}, .legend = kLegend});
  EXPECT_TRUE(board->checkAllCrash(0));
  settle();
  EXPECT_EQ(rows(), Rows{". B"});
}

TEST_F(SettleTest, AQuietPassWaitsForMovingPiecesButNotForEver) {
  load({.object = {"R G"}});
  engine::Sprite* sprite = at({1, 0})->getSprite();
  // An action with the idle tag does not count as movement, so the pass is quiet at once.
  sprite->run(engine::wait(100), kIdleTag);
  EXPECT_FALSE(board->checkAllCrash(0.3f));

  sprite->run(engine::wait(100));
  // With an untagged action the pass reports busy twice and then gives up waiting. The second
  // round shows that the count starts anew after that.
  for (int round = 0; round < 2; ++round) {
    EXPECT_TRUE(board->checkAllCrash(0.3f));
    EXPECT_TRUE(board->checkAllCrash(0.3f));
    EXPECT_FALSE(board->checkAllCrash(0.3f));
  }
}

}  // namespace
