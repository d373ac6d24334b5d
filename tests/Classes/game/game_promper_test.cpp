/*
 * Checks the swaps that GamePromper proposes to the player. Each shape has a search of its own,
 * which is tried alone on a tiny board; getBestPrompts then puts the results of the searches and
 * the swaps of special pieces into one ranked list. Lines of three are weighed against each other
 * by count3PromptsScore. Hints are compared as text, so the order of the pieces within a hint is
 * part of what is tested.
 */
#include "Classes/game/game_promper.h"

#include <gmock/gmock.h>

#include "tests/board/board_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// Special pieces of colours that make no lines here.
const Legend kLegend = {{'-', "fruit_04_02"},
                        {'|', "fruit_05_03"},
                        {'d', "fruit_06_04"},
                        {'x', "fruit_03_05"},
                        {'r', "fruit_01_04"}};

// Each hint as its cells: "01 20" is (0, 1), then (2, 0).
Texts textsOf(const GamePromper::Hints& hints) {
  Texts texts;
  for (const auto& hint : hints) {
    std::string& text = texts.emplace_back();
    // The two coordinates are joined without a mark between them, which is only unambiguous while
    // a board has at most ten columns and rows.
    for (const auto& piece : hint)
      text += (text.empty() ? "" : " ") + std::to_string(piece->getPosX()) + std::to_string(piece->getPosY());
  }
  return texts;
}

class PromperTest : public BoardTest {
 public:
  GamePromper& promper() const { return *board->getPromper(); }
  Texts best(unsigned count) const { return textsOf(promper().getBestPrompts(count)); }
};

TEST_F(PromperTest, EachShapeShowsItsPiecesInItsOwnOrder) {
  using P = GamePromper;
  // Rows are drawn from the top, so the last one is y = 0. In the first case 22 drops onto the G
  // at 21 and completes the row from 01 to 41. The piece to be swapped ends the hints of five, L
  // and three, but stands third in the T and leads in the square. A wall stands between the two
  // cells it names; where both sides of the middle cell are walled, no hint at all is expected,
  // not even for the row.
  const struct {
    const char* what;
    P::Hints (P::*search)() const;
    Rows rows;
    Texts hints;
    std::vector<MapObject> walls{};
  } cases[] = {
      // clang-format off
      {"five, from above first", &P::getPriority5,
       {". . R . .",
        "R R G R R",
        ". . R . ."}, {"11 01 31 41 22"}},
      {"five, round a wall", &P::getPriority5,
       {". . R . .",
        "R R G R R",
        ". . R . ."}, {"11 01 31 41 20"}, {wall({2, 1}, {2, 2})}},
      {"five, a closed column hides the row", &P::getPriority5,
       {". . R . .",
        ". . R . .",
        "R R G R R",
        ". . R . .",
        ". . R . ."}, {}, {wall({1, 2}, {2, 2}), wall({2, 2}, {3, 2})}},
      {"L", &P::getPriority6,
       {". R . .",
        ". R . .",
        "R G R R"}, {"11 12 20 30 00"}},
      {"L without a mover", &P::getPriority6,
       {"R . .",
        "R . .",
        "G R R"}, {}},
      {"T", &P::getPriority6_1,
       {". R .",
        ". R .",
        "R G R",
        ". R ."}, {"12 13 10 01 21"}},
      {"T, only the piece opposite the stem makes it", &P::getPriority6_1,
       {". R .",
        ". R .",
        "R G R",
        ". R ."}, {}, {wall({1, 0}, {1, 1})}},
      {"square", &P::getPriority7,
       {". R R",
        "R G R"}, {"00 20 11 21"}},
      {"square with two movers", &P::getPriority7,
       {". R R",
        "R G R",
        ". R ."}, {"01 10 21 12 22"}},
      {"square without a mover", &P::getPriority7,
       {"R R",
        "G R"}, {}},
      {"four in a row", &P::getPriority8,
       {". R . .",
        "R G R R"}, {"00 20 30 11"}},
      {"four in a row, with the square ahead of the move but not the one behind it", &P::getPriority8,
       {"R R . .",
        "R G R R",
        ". R R ."}, {"01 21 31 12 20 10"}},
      {"four in a column", &P::getPriority9,
       {". R .",
        "R G R",
        ". R .",
        ". R ."}, {"13 11 10 02"}},
      {"three, from the far side", &P::getAll3Prompts, {"R R G R"}, {"10 00 30"}},
      {"three, the first of two that are as good", &P::getAll3Prompts,
       {". . R",
        "R R G",
        ". . R"}, {"22 20 11"}},
      {"three, with the special piece", &P::getAll3Prompts,
       {". R .",
        "R G r",
        ". R ."}, {"12 10 21"}},
      {"three, a closed column hides the row", &P::getAll3Prompts,
       {". R .",
        "R G R",
        ". R ."}, {}, {wall({0, 1}, {1, 1}), wall({1, 1}, {2, 1})}},
      // clang-format on
  };
  // Each case gets a fresh board, and calls its one search through the member pointer, so a better
  // shape found by another search can't hide the result.
  for (const auto& row : cases) {
    load({.object = row.rows, .legend = kLegend, .objects = row.walls});
    EXPECT_EQ(textsOf((promper().*row.search)()), row.hints) << row.what;
  }
}

// The ranks run from two rainbows through a rainbow with a diamond, diagonals or a line piece,
// then the pairs among those three, to a rainbow with a plain fruit. The stronger piece is named
// first wherever it lies: "10 00" has the rainbow on the right, "72 62" too. The empty rows in
// between keep pieces from being swapped up or down.
TEST_F(PromperTest, SwapsOfSpecialPiecesComeByRankWithTheStrongerPieceFirst) {
  load({.object = {"R * . - | . | x",  //
                   ". . . . . . . .",  //
                   "x x . - d . x d",  //
                   ". . . . . . . .",  //
                   "d d . | * . x *",  //
                   ". . . . . . . .",  //
                   "d * . * * . X *"},
        .legend = kLegend});
  // "30 40" is listed twice: first as a pair of rainbows, and again near the end among the swaps
  // of a rainbow with any fruit.
  EXPECT_THAT(best(99), ElementsAre("30 40", "10 00", "72 62", "42 32", "02 12", "74 64", "44 34", "04 14",
                                    "76 66", "36 46", "30 40", "16 06"));
  // The count cuts the list off after ranking, but a count of 0 still gives the best hint, as the
  // next check shows.
  EXPECT_THAT(best(2), ElementsAre("30 40", "10 00"));
  EXPECT_THAT(best(0), ElementsAre("30 40"));
}

TEST_F(PromperTest, ShapesRankBetweenTheRainbowsSwapsAndTheOthersAndLinesOfThreeComeLast) {
  load({.object = {"B B Y B . * -",  //
                   ". . . . . . .",  //
                   ". R . . . d x",  //
                   "R G R R . . .",  //
                   ". . . . . . .",  //
                   "P P O P . . ."},
        .legend = kLegend});
  // The four in a row, "02 22 32 13", comes after the rainbow's swap and before the diamond's. Its
  // pieces also yield the three "22 32 13". Among the threes the lowest row comes first and the
  // top row last.
  EXPECT_THAT(best(9), ElementsAre("55 65", "02 22 32 13", "53 63", "10 00 30", "22 32 13", "15 05 35"));
}

// In each of these rows the only swap is between cells 2 and 3. Blocking either one must remove
// the hint, even where it is just the G that would be pushed aside.
TEST_F(PromperTest, NoHintNeedsAPieceThatCannotBeTouched) {
  for (const char* row : {"R R G R", "G B d x", "G B Y *"})
    for (const int x : {2, 3}) {
      load({.object = {row}, .legend = kLegend});
      // Shows that there is a hint before the piece is blocked; otherwise the empty list below
      // would prove nothing.
      EXPECT_EQ(best(5).size(), 1u) << row;
      at({x, 0})->setCanTouch(false);
      EXPECT_THAT(best(5), IsEmpty()) << row;
    }
}

TEST_F(PromperTest, ScoresSpecialPiecesWantedPiecesAndDepth) {
  // Six empty rows on top make the board nine high, which matters because the score depends on
  // depth.
  Rows picture(6, ". . . .");
  picture.insert(picture.end(), {"G d x -", "G R . .", "B G R R"});
  load({.object = picture, .legend = kLegend});
  // A second finder on the same board, which differs from the board's own only in the pieces it
  // takes as wanted.
  const GamePromper wantsRed(board.get(), [](const TileType& type) { return type.kind() == "01"; });
  const auto score = [&](const GamePromper& finder, const std::vector<Cell>& cells) {
    GamePromper::Hint hint;
    for (const Cell cell : cells) hint.emplace_back(at(cell));
    return finder.count3PromptsScore(hint);
  };
  EXPECT_EQ(score(promper(), {{2, 0}, {3, 0}, {1, 1}}), 17);
  // The same three pieces as above, now wanted: each adds 50, so 17 becomes 167. The green ones in
  // the next check get nothing from this finder's wish.
  EXPECT_EQ(score(wantsRed, {{2, 0}, {3, 0}, {1, 1}}), 167);
  EXPECT_EQ(score(wantsRed, {{0, 1}, {0, 2}, {1, 0}}), 24);
  // Written as a sum to keep the 900 for the three special pieces apart from the 13 that remain.
  EXPECT_EQ(score(promper(), {{1, 2}, {2, 2}, {3, 2}}), 400 + 300 + 200 + 13);
  // Fewer than three pieces score nothing, even though both are special.
  EXPECT_EQ(score(promper(), {{1, 2}, {2, 2}}), 0);
}

}  // namespace
