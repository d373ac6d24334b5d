/*
 * Checks how a crushed match leaves a special piece behind, and how such pieces go off, change
 * type or are produced elsewhere. Most tests load a board, crush its match through the fixture and
 * then step the time to just before or after a change. The board is kept locked there, so the rows
 * show the bare result of the crush with no falling or refilling. Reports recorded along the way
 * tell which pieces were hit, in what order and by what.
 */
#include <gmock/gmock.h>

#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "tests/board/board_fixture.h"

namespace {

using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;

// The first four letters are special red fruits; '*', which a straight five makes, comes from the
// fixture.
const Legend kLetters{{'h', "fruit_01_02"}, {'v', "fruit_01_03"}, {'d', "fruit_01_04"},
                      {'x', "fruit_01_05"}, {'w', "top_01_01"},   {'c', "obstacle_06_01"}};

// Crushes one match directly, without the pass that would normally find it, so that a test
// controls what happens before and after.
class SpecialPieces : public BoardTest {
 public:
  // The board stays locked, so nothing falls.
  void crushTheMatch() {
    board->lock();
    // Only the first group is crushed, so the board must hold a match, and any second one stays
    // untouched.
    board->crashShapedFruits(board->devideObjects(board->getShapeCrashObjects()).at(0));
  }
};

// In a straight line the place is the middle, rounded down: index 1 of 4, counted from the left or
// from the bottom, and index 2 of 5. In the bent shapes it is the cell where both arms meet. A row
// of four makes 'v', a column of four 'h'.
TEST_F(SpecialPieces, InACascadeTheCentralPieceBecomesThatOfTheShape) {
  const struct {
    Rows before, after;
    const char* report;
  } cases[] = {
      {{"R R R"}, {". . ."}, "shape 0 of 3"},
      {{"R R R R"}, {". v . ."}, "shape 1 of 4"},
      {{"R", "R", "R", "R"}, {".", ".", "h", "."}, "shape 1 of 4"},
      {{"R . .", "R . .", "R R R"}, {". . .", ". . .", "d . ."}, "shape 3 of 5"},
      {{". R .", ". R .", "R R R"}, {". . .", ". . .", ". x ."}, "shape 4 of 5"},
      {{"R R R R R"}, {". . * . ."}, "shape 5 of 5"},
  };
  for (const auto& [before, after, report] : cases) {
    load({.object = before, .legend = kLetters});
    crushTheMatch();
    EXPECT_THAT(heard.reports, ElementsAre(report));
    seconds(0.25f);
    EXPECT_EQ(rows(), after);
    // Each piece crushed by the match is collected once, including the one whose cell gets the
    // special piece.
    EXPECT_EQ(heard.startingWith("collect").size(), heard.startingWith("crash 1").size());
  }
}

// The first swapped piece that belongs to the match gets the special one: with 4,3 the G at 4 is
// passed over and 3 is taken. A pair outside the match, as 4,5, yields nothing. With transEnabled
// off a swapped piece still counts, but the central one no longer steps in when there is none.
TEST_F(SpecialPieces, InASwapTheSwappedPieceDoesAndAfterTheLevelOnlyThat) {
  const struct {
    std::vector<int> swapped;
    bool transEnabled;
    const char* after;
  } cases[] = {
      {{3, 2}, true, ". . . v G B"}, {{4, 3}, true, ". . . v G B"},  {{4, 5}, true, ". . . . G B"},
      {{}, false, ". . . . G B"},    {{0, 1}, false, "v . . . G B"},
  };
  for (const auto& [swapped, transEnabled, after] : cases) {
    load({.object = {"R R R R G B"}, .legend = kLetters});
    Objects pair;
    for (int x : swapped) pair.emplace_back(at({x, 0}));
    // Must be set before the crush, which looks up the swapped pieces there.
    board->setGameObjectsList(pair);
    board->setTransEnabled(transEnabled);
    crushTheMatch();
    seconds(0.25f);
    EXPECT_EQ(rows(), Rows{after});
  }
}

// The first fruit is held by a net and the second by a bubble, so neither flies. The fourth may
// fly but refuses the crush, so it has to come back to its cell.
TEST_F(SpecialPieces, FreeFruitsFlyIntoItAndThoseThatSurviveStayInTheirCells) {
  load({.object = {"R R R R R"}, .top = {"w . . . ."}, .legend = kLetters});
  at<Fruit>({1, 0})->addBubble();
  at({3, 0})->setCrashEffect(false);
  // Turns a sprite's x into a column: tiles are 90 wide with the sprite in the middle, so 45 gives
  // 0.
  const auto xOf = [&](int x) { return at({x, 0})->getSprite()->x() / 90 - 0.5f; };
  crushTheMatch();
  seconds(0.1f);
  EXPECT_NEAR(xOf(0), 0, 0.01f);
  EXPECT_NEAR(xOf(1), 1, 0.01f);
  // Halfway after 0.1 s: from column 4 towards column 2.
  EXPECT_NEAR(xOf(4), 3, 0.01f);
  EXPECT_EQ(at({4, 0})->getSprite()->scale(), 1);
  seconds(0.15f);
  EXPECT_EQ(rows(), Rows{"R R * R ."});
  EXPECT_NEAR(xOf(3), 3, 0.01f);
}

// The special fruit gets no message, and it is crushed after the plain two even though it stands
// first in the row. Its line then hits G, which is reported with another crash number and with the
// fruit that caused it.
TEST_F(SpecialPieces, ASpecialMemberGoesOffAfterThePlainOnesWhichAreReported) {
  load({.object = {"h R R G"}, .legend = kLetters});
  crushTheMatch();
  EXPECT_THAT(heard.startingWith("message"),
              ElementsAre("message 2 fruit_01_01 at 1,0", "message 2 fruit_01_01 at 2,0"));
  frames(1);
  EXPECT_THAT(heard.startingWith("crash"),
              ElementsAre("crash 1 fruit_01_01 at 1,0", "crash 1 fruit_01_01 at 2,0",
                          "crash 1 fruit_01_02 at 0,0", "crash 3 fruit_02_01 at 3,0 by fruit_01_02"));
}

// The blast of 'h' runs along the bottom row into '*', which takes over its red colour. The only
// other red piece is 'v', and that one clears the right column, Y included. The remaining G, B and
// P are not red and stay.
TEST_F(SpecialPieces, ABlastThatReachesTheRainbowPieceSetsOffAllOfItsColour) {
  load({.object = {"G B v", "G P Y", "h * B"}, .legend = kLetters});
  board->lock();
  board->crashFromTop(at({0, 0}), DURATION_CRASH, CrashKind::match, "", "");
  seconds(1);
  EXPECT_EQ(rows(), (Rows{"G B .", "G P .", ". . ."}));
}

// The destination is the 'h' at index 1. G vanishes although it is not in the match, which proves
// that 'h' went off before 'v' took its cell.
TEST_F(SpecialPieces, ASpecialDestinationStillGoesOff) {
  load({.object = {"R h R R G"}, .legend = kLetters});
  crushTheMatch();
  seconds(0.25f);
  EXPECT_EQ(rows(), Rows{". v . . ."});
}

// Of the two reds outside the square the upper one is under a net, so the lower one must be
// chosen.
TEST_F(SpecialPieces, ASquareMakesALinePieceOfAFreeFruitOfItsColourElsewhere) {
  load({.object = {"R R G R", "R R B R"}, .top = {". . . w", ". . . ."}, .legend = kLetters});
  const int children = board->childCount();
  crushTheMatch();
  seconds(0.35f);
  EXPECT_EQ(rows(), (Rows{". . G R", ". . B R"}));
  seconds(0.1f);
  // Either direction is allowed for the line piece, so the test accepts both.
  EXPECT_THAT(rows(), ElementsAre(". . G R", AnyOf(". . B h", ". . B v")));
  EXPECT_TRUE(at({3, 0})->runs(kTransformTag));
  // The sparkle has removed itself from the board by now.
  EXPECT_EQ(board->childCount(), children);
}

// The target is taken away while the sparkle is under way. A green fruit put in its place turns
// red; an empty cell stays empty.
TEST_F(SpecialPieces, TheSparkleTurnsWhateverStandsOnItsCellOrNothing) {
  for (const bool replaced : {true, false}) {
    load({.object = {"R R X X", "R R X R"}});
    crushTheMatch();
    seconds(0.3f);
    board->removeObjectOf({3, 0});
    if (replaced) board->insertObject({3, 0}, "fruit_02_01");
    seconds(0.3f);
    // Compares just the colour part, as the line piece may have either direction.
    EXPECT_EQ(typeAt({3, 0}).substr(0, 8), replaced ? "fruit_01" : "");
  }
}

// No plain red is there: 'h' is red but special. G is held by the net and 'c' is no fruit, which
// leaves B, and after its removal nothing.
TEST_F(SpecialPieces, WithoutItsColourTheSparkleTakesAnyFreePlainFruit) {
  load({.object = {"G B h c"}, .top = {"w . . ."}, .legend = kLetters});
  EXPECT_EQ(board->_getTianDest("fruit_01_01", {}), at({1, 0}));
  board->removeObjectOf({1, 0});
  EXPECT_EQ(board->_getTianDest("fruit_01_01", {}), nullptr);
}

TEST_F(SpecialPieces, APlainFruitChangesInPlaceAndOthersAreReplaced) {
  load({.object = {"R c R"}, .legend = kLetters});
  // Holds on to the pieces, so a replaced one keeps its address and the comparisons below stay
  // meaningful.
  const Objects before = board->getObjectOfLine(0);
  EXPECT_EQ(board->transformObject({0, 0}, 1, "fruit_01_04"), before[0].get());
  // The tile layer must follow the change too, not just the piece.
  EXPECT_EQ(board->getGidAt(board->getLayer("object"), {0, 0}), board->getGidByType("fruit_01_04"));
  board->transformObject({0, 0}, 1, "fruit_01_05");  // it still spins
  EXPECT_EQ(typeAt({0, 0}), "fruit_01_04");

  EXPECT_TRUE(dynamic_cast<CoconutJuice*>(board->_transformObject(at({1, 0}), "obstacle_06_02", false)));
  EXPECT_NE(board->_transformObject(at({2, 0}), "fruit_01_08", true), before[2].get());
  // The coconut is missing here because its last argument was false, and the ignored second change
  // of the first fruit adds no entry.
  EXPECT_THAT(heard.reports, ElementsAre("collect fruit_01_01 at 0,0", "collect fruit_01_01 at 2,0"));
}

TEST_F(SpecialPieces, ATypeWithoutAPictureChangesNothingButACrushStillEndsThePiece) {
  load({.object = {"R c"}, .legend = kLetters});
  for (const char* type : {"", "fruit_09_02"})
    for (int x : {0, 1}) board->_transformObject(at({x, 0}), type, true);
  EXPECT_EQ(rows(), Rows{"R c"});
  EXPECT_THAT(heard.reports, IsEmpty());

  // The type to change into has no picture, so the piece is simply crushed and still collected.
  board->crashFromTop(at({1, 0}), DURATION_CRASH, CrashKind::match, "obstacle_06_09", "");
  settle();
  EXPECT_EQ(rows(), Rows{"R ."});
  EXPECT_THAT(heard.startingWith("collect"), ElementsAre("collect obstacle_06_01 at 1,0"));
}

// At 0.45 s of a 0.5 s flight the target is unchanged, while extra nodes are on the board. Later R
// has replaced G, and the child count must be back at its start.
TEST_F(SpecialPieces, AProducedFruitArrivesAfterItsFlightAndLeavesNothingBehind) {
  load({.object = {"X . G"}});
  const int children = board->childCount();
  board->produceFruit(at({0, 0}), "fruit_01_01", {2, 0}, 0.5f);
  seconds(0.45f);
  EXPECT_EQ(rows(), Rows{"X . G"});
  EXPECT_GT(board->childCount(), children);
  seconds(3);
  EXPECT_EQ(rows(), Rows{"X . R"});
  EXPECT_EQ(board->childCount(), children);
}

}  // namespace
