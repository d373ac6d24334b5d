/*
 * Checks how the board tells whether a move is left, and how it reshuffles when there is none. The
 * quick test and the hints are compared with a slow search that tries every swap. Other tests
 * cover boards that no reshuffle can help, the colours allowed in a cell and the reshuffle itself,
 * with and without new colours. Reshuffles draw on chance, so those tests check properties of the
 * result and not one fixed picture.
 */
#include <algorithm>
#include <random>

#include "Classes/game/game_promper.h"
#include "tests/board/board_fixture.h"

namespace {

const Legend kLegend = {
    {'r', "fruit_01_02"}, {'g', "fruit_02_04"}, {'b', "fruit_03_05"}, {'c', "surface_05_03"}};

class DeadEndsTest : public BoardTest {
 public:
  // Tries every swap as a player would.
  bool playerFindsAMove() {
    // Steps to the right and up are enough, since they visit each pair of neighbours once.
    for (GameObject* piece : board->getAllObjects())
      for (const Cell step : {kRight, kUp})
        if (board->canTouchSlideBy(piece, step) && board->isSwapAble(piece, at(piece->getPos() + step)))
          return true;
    return false;
  }

  // The model and the pictures tell the same.
  void expectWhole() {
    for (GameObject* piece : board->getAllObjects()) {
      EXPECT_TRUE(board->isOnBoard(piece));
      EXPECT_EQ(board->getTypeByGid(board->getGidAt(board->getLayer("object"), piece->getPos())),
                piece->getType());
    }
  }
};

// Small boards, so that many have one move or none.
TEST_F(DeadEndsTest, TheMoveTestAndTheHintsAgreeWithTryingEverySwap) {
  std::mt19937 random(7);
  int with = 0, without = 0;
  for (int map = 0; map < 40; ++map) {
    // Repeating a letter makes it likelier: each of the four main colours has 4 chances in 25, a
    // special fruit, a blocked cell or a gap just one.
    const std::string letters = "RRRRGGGGBBBBYYYYPPOOrgbX.";
    Rows picture(4);
    for (std::string& row : picture)
      for (int x = 0; x < 4; ++x) row += letters[random() % letters.size()];
    if (map % 8 == 0) picture[0][0] = '*';
    load({.object = picture, .legend = kLegend});
    Objects pieces;
    for (GameObject* piece : board->getAllObjects()) pieces.emplace_back(piece);

    for (int round = 0; round < 60; ++round) {
      // Swapping neighbours in a shuffled list rearranges the same pieces without loading a new
      // board. With an odd number the last one sits out the round.
      std::ranges::shuffle(pieces, random);
      for (size_t i = 0; i + 1 < pieces.size(); i += 2)
        board->swapObject(pieces[i].get(), pieces[i + 1].get());
      // A picture that already holds a match is not a board at rest, so the question does not
      // arise.
      if (!board->getShapeCrashObjects().empty()) continue;
      const bool exists = playerFindsAMove();
      ++(exists ? with : without);
      ASSERT_EQ(board->isCrashAble(), exists) << testing::PrintToString(rows());
      ASSERT_EQ(!board->getPromper()->getBestPrompts(5).empty(), exists) << testing::PrintToString(rows());
    }
  }
  // Guards against an empty success: both answers must have come up often enough for the agreement
  // to mean something.
  EXPECT_GT(with, 200);
  EXPECT_GT(without, 200);
}

TEST_F(DeadEndsTest, AWallOrAPieceThatCannotBeTouchedPreventsAMove) {
  // The one move in each row swaps cells 2 and 3: it makes a line, combines two special fruits, or
  // joins a rainbow piece with a fruit. A wall there, or either piece held, leaves none.
  for (const char* row : {"R R G R", "G B r g", "G B Y *"}) {
    SCOPED_TRACE(row);
    load({.object = {row}, .legend = kLegend, .objects = {wall({2, 0}, {3, 0})}});
    EXPECT_FALSE(board->isCrashAble());
    for (const int x : {2, 3}) {
      load({.object = {row}, .legend = kLegend});
      EXPECT_TRUE(board->isCrashAble());
      at({x, 0})->setCanTouch(false);
      EXPECT_FALSE(board->isCrashAble());
    }
  }
}

TEST_F(DeadEndsTest, ALineOfRainbowPiecesIsNoMove) {
  load({.object = {"* * c *"}, .top = {"n n . ."}, .legend = {{'c', "obstacle_14_01"}, {'n', "top_01_01"}}});
  EXPECT_FALSE(board->isSwapAble(at({2, 0}), at({3, 0})));
  EXPECT_FALSE(board->isCrashAble());
}

TEST_F(DeadEndsTest, ASquareAloneDoesNotSpareTheBoardAReshuffle) {
  // Swapping the G with the R below it makes a square of four R but no line. The wall rules out
  // the other swap of the G, which would line up three in the left column.
  load({.object = {"R R", "G R", "R ."}, .objects = {wall({0, 1}, {1, 1})}});
  EXPECT_TRUE(playerFindsAMove());
  EXPECT_FALSE(board->isCrashAble());
}

TEST_F(DeadEndsTest, ADeadEndLacksThreeLooseFruitsOfAColourOrRoomToMoveThem) {
  // The first row has three loose R. The third has only two, as the special r does not count, and
  // in the fourth the X cells leave its three R no room to move.
  const std::pair<Rows, bool> cases[] = {
      {{"R G R G B R"}, false}, {{"R G R G B B"}, true}, {{"R G R G B r"}, true},
      {{"R X R X R ."}, true},  {{"X X r"}, true},
  };
  for (const auto& [picture, deadEnd] : cases) {
    load({.object = picture, .legend = kLegend});
    EXPECT_EQ(board->isDeadEnd(), deadEnd) << picture[0];
  }
  load({.object = cases[0].first, .elements = {"fruit_02_01", "fruit_03_01"}});
  EXPECT_TRUE(board->isDeadEnd()) << "only the level's own colours count";
}

TEST_F(DeadEndsTest, TheRangeOfACellLacksTheColoursThatWouldMatchThere) {
  const std::string red = "fruit_01_01", green = "fruit_02_01", blue = "fruit_03_01";
  // A colour drops out if it would complete a line, also with the cell in the middle or with a
  // special fruit, or a square, as in the fourth picture. In the last one the gap at 2,0 separates
  // the two R from the cell, so every colour stays.
  const struct {
    Rows rows;
    Cell cell;
    std::set<std::string> range;
  } cases[] = {
      {{"R r O G G"}, {2, 0}, {blue}},
      {{"B", "B", "O", "G", "R"}, {0, 2}, {red, green}},
      {{". G .", "r O R", ". G ."}, {1, 1}, {blue}},
      {{"R R .", "R O G", ". G G"}, {1, 1}, {blue}},
      {{"R R . O B"}, {3, 0}, {red, green, blue}},
  };
  for (const auto& row : cases) {
    load({.object = row.rows, .legend = kLegend});
    EXPECT_EQ(board->_genFruitTypeRange(row.cell, {red, green, blue}), row.range) << row.rows[0];
  }
  load({.object = {"O"}, .surface = {"c"}, .legend = kLegend});
  // The surface under the cell rules out its own colour as well, here blue, 03.
  EXPECT_EQ(board->_genFruitTypeRange({0, 0}, {red, blue}), std::set{red});
}

TEST_F(DeadEndsTest, AReshuffleMovesOnlyLooseFruitsUntilThereIsAMove) {
  for (unsigned seed = 0; seed < 20; ++seed) {
    const bool recolour = seed % 2 == 0;
    load({.object = {"R G B Y",  //
                     "B Y r X",  //
                     "R G B Y",  //
                     "B Y R G"},
          .legend = kLegend});
    GameObject* held = at({0, 0});
    held->setCanTouch(false);
    const auto letters = [&] {
      std::multiset<char> all;
      for (const std::string& row : rows()) all.insert(row.begin(), row.end());
      return all;
    };
    const auto before = letters();
    ASSERT_FALSE(board->isCrashAble());

    std::srand(seed);
    board->resortChess(recolour);
    const bool hasMatch = !board->getShapeCrashObjects().empty();
    if (recolour) {
      EXPECT_TRUE(board->isCrashAble() && !hasMatch) << seed;
    } else {
      // Without new colours a match may be left over, but the letters must be the same as before.
      // With new colours the result must have a move and no match.
      EXPECT_TRUE(board->isCrashAble() || hasMatch) << seed;
      EXPECT_EQ(letters(), before);
    }
    EXPECT_EQ(at({0, 0}), held);
    EXPECT_EQ(typeAt({2, 2}), "fruit_01_02");
    expectWhole();
  }
}

TEST_F(DeadEndsTest, ABubbleGoesToTheCellThatAReshuffleGivesItsFruit) {
  load({.object = {"R G B Y", "B Y R G", "R G B Y"},
        .objects = {{.group = "object", .cell = {0, 0}, .tile = "obstacle_00_02"}}});
  const GameObject* fruit = at({0, 0});
  // Chance may leave the fruit where it was, so the reshuffle is repeated until it moves, ten
  // times at most.
  for (int tries = 0; tries < 10 && fruit->getPos() == Cell{0, 0}; ++tries) board->resortChess(true);
  ASSERT_NE(fruit->getPos(), (Cell{0, 0}));
  EXPECT_EQ(board->postion2Pos(fruit->paintNode()->position()), fruit->getPos());
}

TEST_F(DeadEndsTest, AReshuffleThatCannotSucceedGivesUp) {
  // No run between the X cells is longer than two. The count of three R still keeps this from
  // being a dead end, so the reshuffle has to stop by itself.
  const Rows pairs = {"R G X R B X Y R"};  // three of a colour, but no room for a line
  load({.object = pairs});
  const GameObject* first = at({0, 0});
  board->resortChess(false);
  EXPECT_EQ(rows(), pairs);
  EXPECT_EQ(at({0, 0}), first);
  EXPECT_FALSE(board->isDeadEnd());

  board->resortChess(true);
  EXPECT_TRUE(board->isDeadEnd());
  expectWhole();
}

}  // namespace
