/*
 * Checks what the board does when a swap ends with two pieces that act together: two special
 * fruits, or a rainbow piece with a fruit or with its like. A test draws a board as text, hands
 * the pair to the board, then advances time and compares the picture and the heard reports.
 * Pictures are drawn from the top down, while cell {0, 0} is at the bottom left. The last tests
 * cover helpers for blasts, squares and anchors.
 */
#include <gmock/gmock.h>

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/game/pieces/fruit.h"
#include "Classes/splash/action_tags.h"
#include "tests/board/board_fixture.h"

namespace {

using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kPinwheel[] = "spine/tsys/fengche.json";

const Legend kSpecials{{'h', "fruit_01_02"}, {'v', "fruit_01_03"}, {'d', "fruit_01_04"},
                       {'x', "fruit_01_05"}, {'b', "fruit_01_06"}, {'s', "fruit_01_07"},
                       {'w', "top_01_01"},   {'W', "top_01_02"},   {'c', "obstacle_06_01"}};

class Combinations : public BoardTest {
 public:
  // The holder of animations is a singleton that outlives a test. Disposing on both sides keeps a
  // skeleton loaded by one test from serving another that puts different text at the same path.
  Combinations() { SkeletonAnimationEx::getInstance()->disposeAnimation(kPinwheel); }
  ~Combinations() override { SkeletonAnimationEx::getInstance()->disposeAnimation(kPinwheel); }

  // As at the end of a swap that has brought the pieces to these cells.
  bool combine(Cell moved, Cell partner) {
    // The check takes no arguments and finds its pair in this list. The moved piece goes first, as
    // the area is centred on it and named after it.
    board->setGameObjectsList({at(moved), at(partner)});
    const bool combined = board->checkEffectSwapCrash();
    board->setGameObjectsList({});
    return combined;
  }
  float secondsUntilUnlocked() {
    // The limit of 600 frames makes a lock that is never released fail the comparison instead of
    // hanging the run.
    const int start = frame;
    while (board->getGameRecord()->getLock() && frame < start + 600) frames(1);
    return static_cast<float>(frame - start) * kFrame;
  }
  void givePinwheel(const std::string& skeleton) {
    folder.put("spine/tsys/fengche.atlas", "../../TileMap/mark.png\n");
    folder.put(kPinwheel, skeleton);
  }
};

TEST_F(Combinations, TwoSpecialFruitsClearAnAreaAroundTheMovedOne) {
  // The star is the row, the column and both diagonals through the centre. The wide cross makes
  // each diagonal three cells wide: in the second row columns 0 to 2 and 4 to 6 go.
  const Rows star{".GG.GG.", "G.G.G.G", "GG...GG", ".......", "GG...GG", "G.G.G.G", ".GG.GG."};
  const Rows threeRows{"GGGGGGG", "GGGGGGG", ".......", ".......", ".......", "GGGGGGG", "GGGGGGG"};
  const Rows wideCross{"..GGG..", "...G...", "G.....G", "GG...GG", "G.....G", "...G...", "..GGG.."};
  const std::pair<std::string, Rows> cases[] = {
      {"hh", {"GGG.GGG", "GGG.GGG", "GGG.GGG", ".......", "GGG.GGG", "GGG.GGG", "GGG.GGG"}},
      {"hd", threeRows},
      {"dh", threeRows},
      {"dv", Rows(7, "GG...GG")},
      {"vx", star},
      {"xh", star},
      {"xx", star},
      {"dd", {"GGG.GGG", "GG...GG", "G.....G", ".......", "G.....G", "GG...GG", "GGG.GGG"}},
      {"dx", wideCross},
      {"xd", wideCross},
  };
  for (const auto& [pair, left] : cases) {
    Rows pieces(7, "GGGGGGG");
    pieces[3].replace(3, 2, pair);
    load({.object = pieces, .legend = kSpecials});
    ASSERT_TRUE(combine({3, 3}, {4, 3}));
    // The lock lasts about 0.31 seconds, so at 0.28 the crushed tiles are gone but nothing has
    // fallen into the holes yet.
    seconds(0.28f);
    Rows found = rows();
    for (std::string& row : found) std::erase(row, ' ');
    EXPECT_EQ(found, left) << pair;
  }
}

TEST_F(Combinations, ThePairGoesFirstAndTheAreaInTheNameOfTheMovedOne) {
  load({.object = {"G v h"}, .legend = kSpecials});
  combine({1, 0}, {2, 0});
  EXPECT_THAT(heard.reports, ElementsAre("combine fruit_01_03 fruit_01_02"));
  EXPECT_NEAR(secondsUntilUnlocked(), 0.31f, kFrame);
  // The G shares a row with the pair but not the column that fruit_01_03 clears alone, yet the
  // report still names the moved piece.
  EXPECT_THAT(heard.startingWith("crash"),
              ElementsAre("crash 4 fruit_01_03 at 1,0", "crash 4 fruit_01_02 at 2,0",
                          "crash 3 fruit_02_01 at 0,0 by fruit_01_03"));
}

TEST_F(Combinations, OtherPairsAreLeftToMatching) {
  for (const char* pair : {"R h", "d R", "b h", "x s", "* c", "R R"}) {
    load({.object = {pair}, .legend = kSpecials});
    EXPECT_FALSE(combine({0, 0}, {1, 0})) << pair;
    EXPECT_FALSE(board->isLock());
    EXPECT_THAT(heard.reports, IsEmpty());
  }
}

TEST_F(Combinations, ARainbowPieceClearsTheColourOfAPlainFruitAfterAMoment) {
  load({.object = {"G G G B G", "R * G v R"}, .top = {". . . . .", ". . . . w"}, .legend = kSpecials});
  combine({0, 0}, {1, 0});
  seconds(0.28f);
  EXPECT_THAT(heard.startingWith("crash"), ElementsAre("crash 4 fruit_11_01 at 1,0"));
  seconds(0.3f);
  // The red pieces go in a second wave: R at 0,0, and v at 3,0, which takes the B above it along.
  // At 4,0 the cover w takes the hit, so its R stays.
  EXPECT_EQ(rows(), (Rows{"G G G . G", ". . G . R"}));
  EXPECT_EQ(typeAt({4, 0}, "top"), "");
  EXPECT_THAT(heard.reports, Contains("crash 3 fruit_01_01 at 0,0 by fruit_11_01"));
  EXPECT_NEAR(secondsUntilUnlocked(), 0.61f - 0.58f, kFrame);
}

TEST_F(Combinations, ARainbowPieceMakesTheColourOfASpecialFruitSpecial) {
  const std::pair<const char*, testing::Matcher<std::string>> cases[] = {
      {"* d R x G", "fruit_01_06"},
      {"* x R x G", "fruit_01_07"},
      {"* h R x G", AnyOf("fruit_01_02", "fruit_01_03")},
  };
  for (const auto& [pieces, converted] : cases) {
    load({.object = {pieces}, .legend = kSpecials});
    combine({0, 0}, {1, 0});
    // The special partner is converted too, not just the plain R, while the x at 3,0 keeps its
    // type. The report of the combination names the new type.
    EXPECT_THAT(typeAt({1, 0}), converted);
    EXPECT_THAT(typeAt({2, 0}), converted);
    EXPECT_EQ(typeAt({3, 0}), "fruit_01_05");
    EXPECT_THAT(heard.reports, Contains("combine fruit_11_01 " + typeAt({1, 0})));
    for (int x : {1, 2, 3}) EXPECT_TRUE(at({x, 0})->runs(kTransformTag));

    EXPECT_NEAR(secondsUntilUnlocked(), 0.98f, kFrame);
    EXPECT_THAT(heard.startingWith("crash"), ElementsAre("crash 4 fruit_11_01 at 0,0"));
    for (int x : {1, 2, 3}) EXPECT_EQ(at({x, 0})->crashMark, CrashMark::queued);
  }
}

TEST_F(Combinations, ConvertedFruitsGoOffRowByRowFromTheTop) {
  load({.object = {"R X X R", "X X X X", "X X X X", "X X X R", "X X X X", "* d X X"}, .legend = kSpecials});
  combine({0, 0}, {1, 0});
  secondsUntilUnlocked();
  // Locked by hand, so that the rows go off only when the test asks for them and nothing falls in
  // between.
  board->lock();
  const auto nextRow = [&] {
    heard.reports.clear();
    EXPECT_TRUE(board->autoCrashObjects());
    seconds(0.3f);
    return heard.startingWith("crash");
  };
  EXPECT_THAT(nextRow(), ElementsAre("crash 3 fruit_01_06 at 0,5 by fruit_11_01",
                                     "crash 3 fruit_01_06 at 3,5 by fruit_11_01"));
  board->removeTile(at({3, 2}), false);
  // The row of the removed piece still takes its turn: the call returns true but crushes nothing,
  // and the last row follows in the next call.
  EXPECT_THAT(nextRow(), IsEmpty());
  EXPECT_THAT(nextRow(), ElementsAre("crash 3 fruit_01_06 at 1,0 by fruit_11_01"));
  EXPECT_FALSE(board->autoCrashObjects());
}

TEST_F(Combinations, ConvertedFruitsUnderANetStayHeldAndOneInABubbleGoesOffOnce) {
  load({.object = {"* d X R X x X R"}, .top = {". . . W . W . ."}, .legend = kSpecials});
  at<Fruit>({7, 0})->addBubble();
  combine({0, 0}, {1, 0});
  EXPECT_FALSE(at({3, 0})->canFall());
  EXPECT_FALSE(at({5, 0})->canFall());  // a new object

  secondsUntilUnlocked();
  board->autoCrashObjects();
  settle();
  // Each net loses one layer, W to w, while the fruit under it goes. The bubble saves the fruit at
  // 7,0, which stays as a converted b.
  EXPECT_EQ(rows(), Rows{". . X . X . X b"});
  EXPECT_EQ(rows("top"), Rows{". . . w . w . ."});
  EXPECT_EQ(at({7, 0})->crashMark, CrashMark::none);
}

TEST_F(Combinations, ThePinwheelSpreadsInRingsUntilItsAnimationEnds) {
  givePinwheel(R"({"bones": [{"name": "root"}], "animations": {"tsx": {"time": 1.38}}})");
  load({.object = {"G G G G", "G h G G", "* * G G"}, .legend = kSpecials});
  const int children = board->childCount();
  combine({0, 0}, {1, 0});
  const auto ringsAfter = [&](float time) {
    seconds(time);
    return heard.startingWith("crash 5").size();
  };
  EXPECT_EQ(ringsAfter(0.55f), 0u);  // the first ring is the rainbow piece itself
  // Rings are squares around 0,0, and the counts add up. The first has three cells, less the
  // rainbow piece at 1,0, which makes 2; the next adds 5, the last 3, and 10 is the whole board
  // without the pair.
  EXPECT_EQ(ringsAfter(0.1f), 2u);
  EXPECT_EQ(ringsAfter(0.4f), 7u);
  EXPECT_EQ(ringsAfter(0.3f), 7u);
  EXPECT_EQ(ringsAfter(0.1f), 10u);
  EXPECT_THAT(heard.startingWith("crash 3"), IsEmpty());  // the line piece did not go off
  settle();
  EXPECT_EQ(rows(), Rows(3, ". . . ."));
  EXPECT_EQ(board->childCount(), children);
}

TEST_F(Combinations, ThePinwheelClearsTheBoardWithoutItsAnimation) {
  givePinwheel("broken");
  load({.object = {"G G G G", "G * * G"}});
  combine({1, 0}, {2, 0});
  settle();
  EXPECT_EQ(rows(), Rows(2, ". . . ."));
}

TEST_F(Combinations, ABlastAroundACellSparesItAndKeepsPiecesFromFalling) {
  load({.object = {"B B B B", "G G G G", "G R G G", "G G G G"}});
  board->crashJiugongge({1, 1});
  // The running action is what holds the upper pieces while the eight neighbours of 1,1 are
  // crushed.
  EXPECT_GT(board->runningActions(), 0);
  settle();
  EXPECT_EQ(heard.startingWith("crash 3 fruit_02_01").size(), 8u);
  EXPECT_EQ(heard.startingWith("crash").size(), 8u);
}

TEST_F(Combinations, SquaresListEachTargetOnce) {
  load({.object = Rows(4, "G G G G")});
  EXPECT_EQ(board->getSquareCrashElemOf({1, 1}, 1, false), Tiles{at({1, 1})});
  // Without the last flag just the outline counts: size 2 is the ring one cell away, cut off by
  // the board's edge. With it the square is filled, so size 3 around 1,1 covers all 16 cells.
  EXPECT_EQ(board->getSquareCrashElemOf({0, 0}, 2, false), (Tiles{at({1, 0}), at({0, 1}), at({1, 1})}));
  EXPECT_EQ(board->getSquareCrashElemOf({1, 1}, 3, true).size(), 16u);
}

TEST_F(Combinations, ANewAnchorLeavesTheNodeInPlace) {
  engine::Node* node = addNode();
  node->setSize({90, 40});
  const engine::Rect before = node->box();
  // A new anchor alone would shift the box by the change times the size, 45 for half of this
  // width, so the position has to make up for it.
  GameManage::setAnchorIgnorePosition(node, {0.5f, 1});
  EXPECT_EQ(node->anchor(), (engine::Vec2{0.5f, 1}));
  EXPECT_EQ(node->box(), before);
}

}  // namespace
