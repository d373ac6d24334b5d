/*
 * Checks how a hit on a cell runs its course: which layer takes it, what is reported, when the
 * tile leaves the board and what the hit sets off elsewhere. A test loads a board, hits cells,
 * lets the crushes finish under a lock and compares the layers with the expected pictures. Reports
 * arrive a frame after the hit and the removal follows later, so the tests advance time between
 * the two. Kind effect is heard as 3 and kind match as 1.
 */
#include <gmock/gmock.h>

#include "Classes/game/pieces/fruit.h"
#include "Classes/game/pieces/fruit_pai.h"
#include "Classes/game/pieces/platters.h"
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "tests/board/board_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Crush : public BoardTest {
 public:
  // Starts at the topmost element of the cell, so a cover is hit before the piece below it.
  void hit(Cell cell, const std::string& cause = "") {
    board->crashElem(board->getElemFromTop(cell), DURATION_CRASH, CrashKind::effect, cause);
  }
  // The board stays locked, so the holes stay where they are.
  void finishCrushes() {
    board->lock();
    seconds(0.5f);
  }
};

TEST_F(Crush, ReportsInTheNextFrameAndRemovesAfterTheDelay) {
  play({.object = {"R G G B G"}});
  settle();
  hit({0, 0}, "fruit_02_02");
  hit({0, 0});  // busy
  EXPECT_THAT(heard.reports, IsEmpty());
  EXPECT_TRUE(board->isLock());

  frames(1);
  EXPECT_THAT(heard.reports,
              ElementsAre("crash 3 fruit_01_01 at 0,0 by fruit_02_02", "collect fruit_01_01 at 0,0"));
  frames(10);
  EXPECT_EQ(typeAt({0, 0}), "fruit_01_01");
  EXPECT_LT(at({0, 0})->getSprite()->scale(), 0.5f);
  EXPECT_EQ(board->getUpdateState(), GameManage::State::idle);

  // The tile goes in the next frame. Locking first keeps the board from filling the hole before
  // the cell and the state are read.
  board->lock();
  frames(1);
  EXPECT_EQ(typeAt({0, 0}), "");
  EXPECT_EQ(board->getUpdateState(), GameManage::State::settle);
}

TEST_F(Crush, EachSpecialFruitBlastsItsArea) {
  // The special piece stands at 2,2. fruit_01_05 clears its diagonals to the edge, whereas
  // fruit_01_07 stops after two steps, so they differ in the corner 5,5 alone.
  const std::pair<const char*, Rows> cases[] = {
      {"fruit_01_02", {"GGGGGG", "GGGGGG", "GGGGGG", "......", "GGGGGG", "GGGGGG"}},
      {"fruit_01_03", {"GG.GGG", "GG.GGG", "GG.GGG", "GG.GGG", "GG.GGG", "GG.GGG"}},
      {"fruit_01_04", {"GGGGGG", "GG.GGG", "G...GG", ".....G", "G...GG", "GG.GGG"}},
      {"fruit_01_05", {"GGGGG.", ".GGG.G", "G.G.GG", "GG.GGG", "G.G.GG", ".GGG.G"}},
      {"fruit_01_06", {"GGGGGG", "GGGGGG", "G...GG", "G...GG", "G...GG", "GGGGGG"}},
      {"fruit_01_07", {"GGGGGG", ".GGG.G", "G.G.GG", "GG.GGG", "G.G.GG", ".GGG.G"}},
  };
  for (const auto& [type, left] : cases) {
    load({.object = {"GGGGGG", "GGGGGG", "GGGGGG", "GGsGGG", "GGGGGG", "GGGGGG"}, .legend = {{'s', type}}});
    hit({2, 2});
    finishCrushes();
    Rows found = rows();
    for (std::string& row : found) std::erase(row, ' ');
    EXPECT_EQ(found, left) << type;
  }
}

TEST_F(Crush, BlastsChainAtOnceAndHitEachTileOnce) {
  load({.object = {"G B G", "h G v"}, .legend = {{'h', "fruit_01_02"}, {'v', "fruit_04_03"}}});
  board->crashFromTop(at({0, 0}), DURATION_CRASH, CrashKind::match, "", "");
  frames(1);
  // The whole chain runs within one frame: the row of h reaches v, whose column then takes the G
  // above it. Only the first crush is a match; what a blast hits is crushed as an effect and names
  // the blasting piece as its cause.
  EXPECT_THAT(
      heard.startingWith("crash"),
      ElementsAre("crash 1 fruit_01_02 at 0,0", "crash 3 fruit_02_01 at 1,0 by fruit_01_02",
                  "crash 3 fruit_04_03 at 2,0 by fruit_01_02", "crash 3 fruit_02_01 at 2,1 by fruit_04_03"));
}

TEST_F(Crush, ACoverTakesTheHitOrShieldsItsCell) {
  load({.object = {"h G B Y"},
        .top = {". w w ."},
        .surface = {"i i i i"},
        .legend = {{'h', "fruit_01_02"}, {'w', "top_01_01"}, {'i', "surface_01_01"}}});
  // This cover cannot be crushed, so it stays and shields both the piece and the surface. The
  // cover at 1,0 does go, but it uses up the hit, so what lies below it stays too.
  at<GameTop>({2, 0}, "top")->crashEffect = false;
  hit({0, 0});
  finishCrushes();
  EXPECT_EQ(rows(), Rows{". G B ."});
  EXPECT_EQ(rows("top"), Rows{". . w ."});
  EXPECT_EQ(rows("surface"), Rows{". i i ."});
}

TEST_F(Crush, OnlyPiecesThatMatchPassTheHitOnAndOnlyToTheUpperSurface) {
  load({.object = {"R m R"},
        .surface = {"i i 2"},
        .surfacecollect = {"w . ."},
        .legend = {{'m', "obstacle_03_01"},
                   {'i', "surface_01_01"},
                   {'2', "surface_04_01"},
                   {'w', "surfacecollect_01_01"}}});
  for (int x = 0; x < 3; ++x) hit({x, 0});
  finishCrushes();
  // No lower surface goes: at 0,0 the upper one takes the hit, at 1,0 the obstacle passes nothing
  // on, and at 2,0 the surface stays but doubles what is collected.
  EXPECT_EQ(rows("surface"), Rows{"i i 2"});
  EXPECT_THAT(heard.startingWith("collect"),
              ElementsAre("collect surfacecollect_01_01 at 0,0", "collect fruit_01_01 at 0,0",
                          "collect obstacle_03_01 at 1,0", "collect fruit_01_01 at 2,0 x2"));
}

TEST_F(Crush, ARainbowPieceClearsTheColourOfWhatHitIt) {
  load({.object = {"R G R R R", "h * G G G"},
        .top = {". . . w c", ". . . . ."},
        .legend = {{'h', "fruit_01_02"}, {'w', "top_01_01"}, {'c', "top_03_01"}}});
  hit({0, 0});
  // The combination is reported during the hit itself, before any frame has passed, unlike the
  // crushes.
  EXPECT_THAT(heard.reports, ElementsAre("combine fruit_11_01 fruit_01_02"));
  finishCrushes();
  // The row of h takes the lower line, and the rainbow piece takes the red of h. The R at 3,1
  // loses its cover but stays, and the one under c at 4,1 is not hit at all.
  EXPECT_EQ(rows(), (Rows{". G . R R", ". . . . ."}));
  EXPECT_EQ(rows("top"), (Rows{". . . . c", ". . . . ."}));
  EXPECT_THAT(heard.reports, testing::Contains("crash 3 fruit_01_01 at 0,1 by fruit_11_01"));
}

TEST_F(Crush, ARainbowPieceTakesAColourOfTheLevelAndIsSparedOnlyDuringItsSwap) {
  const BoardText text{.object = {"* R G"}, .elements = {"fruit_02_01"}};
  load(text);
  // Two pieces in the list mean a swap in progress, which spares the rainbow piece. With one piece
  // or none it goes off and, having no cause to take a colour from, uses one of the level's: G
  // goes although R is on the board.
  board->setGameObjectsList({at({1, 0}), at({0, 0})});
  hit({0, 0});
  finishCrushes();
  EXPECT_EQ(rows(), Rows{"* R G"});

  board->setGameObjectsList({at({0, 0})});  // merely selected
  hit({0, 0});
  finishCrushes();
  EXPECT_EQ(rows(), Rows{". R ."});

  load({.object = {"* R G"}, .elements = {}});
  hit({0, 0});
  finishCrushes();
  EXPECT_EQ(rows(), Rows{". R G"});
}

TEST_F(Crush, AMatchHitsEachNeighbourOnceAndNoneFromUnderACover) {
  load({.object = {"R m G m", "R R R m", "m G m m"},
        .top = {". . . .", ". . w .", ". c . ."},
        .legend = {{'m', "obstacle_03_01"}, {'w', "top_01_01"}, {'c', "top_03_01"}}});
  // The m at 1,2 touches two matched pieces but is listed once. The piece at 2,1 lies under a
  // cover, so its neighbours at 3,1 and 2,0 are left out. At 1,0 the cover is hit in place of the
  // G.
  const Tiles hit = board->getCollisions({at({0, 1}), at({1, 1}), at({2, 1}), at({0, 2})});
  EXPECT_EQ(hit, (Tiles{at({0, 0}), at({1, 2}), at<GameTop>({1, 0}, "top")}));
}

TEST_F(Crush, APlatterLosesOneLayerForEachCrushAndIsCollectedOnce) {
  load({.object = {"p p", "p p"},
        .legend = {{'p', "obstacle_09_01"}},
        .objects = {{.group = "object", .cell = {0, 0}, .properties = {{"num", "2"}}, .until = {1, 1}}}});
  hit({1, 1});
  hit({0, 1});  // the main part is busy
  finishCrushes();
  EXPECT_THAT(heard.reports, ElementsAre("crash 3 obstacle_09_01 at 0,0"));
  EXPECT_EQ(board->getFruitPlatters().at(0)->num, 1);

  hit({1, 0});
  finishCrushes();
  EXPECT_EQ(rows(), (Rows{". .", ". ."}));
  EXPECT_THAT(heard.startingWith("collect"), ElementsAre("collect obstacle_09_01 at 0,0"));
  EXPECT_THAT(board->getFruitPlatters(), IsEmpty());
}

TEST_F(Crush, AGiftOpensToItsColourOrToNoneAndFreesItsPieces) {
  load({.object = {"R G", "B Y"},
        .top = {"g g", "g g"},
        .legend = {{'g', "top_05_02"}},
        .objects = {{.group = "top", .cell = {0, 0}, .properties = {{"num", "2"}}, .until = {1, 1}}}});
  // The gift needs two hits that count. Of these three only the last has its colour, 02, so it
  // stays closed, and the hit without a cause then opens it.
  for (const char* cause : {"fruit_01_02", "obstacle_02_01", "fruit_02_04"}) {
    hit({1, 1}, cause);
    finishCrushes();
  }
  EXPECT_EQ(rows("top"), (Rows{"g g", "g g"}));
  hit({1, 1});
  finishCrushes();
  EXPECT_EQ(rows("top"), (Rows{". .", ". ."}));
  EXPECT_TRUE(at({1, 1})->canTouch());
}

TEST_F(Crush, TheLastPlatterLayerAndAPieceReplacedByItsHitWakeAnIdleBoard) {
  for (const Cell cell : {Cell{0, 0}, Cell{2, 0}}) {
    play({.object = {"p p X X X X", "p p c G B G", "X X X X X X"},
          .legend = {{'p', "obstacle_09_01"}, {'c', "obstacle_06_01"}},
          .objects = {{.group = "object", .cell = {0, 1}, .properties = {{"num", "1"}}, .until = {1, 2}}}});
    // Swapping this G with the B below it would line up three, so the board can come to rest
    // before the hit.
    board->insertObject({4, 2}, "fruit_02_01");  // a move exists
    settle();
    ASSERT_EQ(board->getUpdateState(), GameManage::State::idle);
    hit(cell + kUp);
    finishCrushes();
    EXPECT_EQ(board->getUpdateState(), GameManage::State::settle) << cell.x;
  }
}

TEST_F(Crush, NeverTouchesATileThatHasTakenOverTheCell) {
  for (const char* turnInto : {"", "fruit_01_02"}) {
    load({.object = {"R"}});
    // The handle keeps the old tile alive after it has left the board, so that the calls below can
    // still be made with it. They must notice that its cell now belongs to another tile.
    const engine::Held<GameObject> old = at({0, 0});
    board->crashObject(old.get(), DURATION_CRASH, CrashKind::match, turnInto, "");
    frames(2);
    board->insertObject({0, 0}, "fruit_02_01");
    finishCrushes();
    heard.reports.clear();
    board->crashFromTop(old.get(), DURATION_CRASH, CrashKind::effect, "", "");
    board->crashCollisionFromChess(old.get(), DURATION_CRASH, "", "");
    board->removeTile(old.get(), true);
    finishCrushes();
    EXPECT_EQ(rows(), Rows{"G"}) << turnInto;
    EXPECT_THAT(heard.reports, IsEmpty());
  }
}

TEST_F(Crush, APieceDoesNotFallAwayFromItsCrush) {
  load({.object = {"R", "G"}});
  hit({0, 1});
  board->removeObjectOf({0, 0});
  settle();
  EXPECT_EQ(rows(), (Rows{".", "."}));
}

TEST_F(Crush, AFullPieLeavesWithOrWithoutACrush) {
  for (const bool crushed : {true, false}) {
    load({.object = {"p"}, .legend = {{'p', "obstacle_10_01"}}, .elements = {"fruit_01_01"}});
    // The flag decides only whether a crush is reported; the pie is collected and removed either
    // way.
    at({0, 0})->setCrashEffect(crushed);
    board->crashFromChess(at({0, 0}), DURATION_CRASH, CrashKind::effect, "", "fruit_01_02");
    seconds(0.25f);
    EXPECT_EQ(rows(), Rows{"."});
    EXPECT_EQ(heard.startingWith("crash").size(), crushed ? 1u : 0u);
    EXPECT_THAT(heard.startingWith("collect"), ElementsAre("collect obstacle_10_01 at 0,0"));
  }
}

TEST_F(Crush, ABoardThatGoesInMidCrushLetsGoOfItsTiles) {
  load({.object = {"R"}});
  const engine::Held<GameObject> piece = at({0, 0});
  hit({0, 0});
  frames(2);
  load({.object = {"G"}});
  seconds(0.5f);
  // One reference means that only this handle is left: neither the replaced board nor its
  // unfinished crush still holds the piece.
  EXPECT_EQ(piece->referenceCount(), 1);
}

}  // namespace
