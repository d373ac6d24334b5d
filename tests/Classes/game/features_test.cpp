/*
 * Checks features that act on the board over time: vines of roses that clear once all are in
 * bloom, a koala that walks along a road, the step of a ladybug and travel along a path. For the
 * vine and the koala a test loads the layers as text and starts the feature, then compares model,
 * pictures and reports at chosen moments. The koala's model changes at once while its pictures
 * follow, so the two are checked separately.
 */
#include "tests/board/board_fixture.h"

namespace {

using Reports = std::vector<std::string>;

// --- Vines

class VineTest : public BoardTest {
 public:
  const Legend legend{{'1', "top_06_01"}, {'2', "top_06_02"}, {'3', "top_06_03"}};
  void hitRose(Cell cell) { board->crashFromTop(at(cell), 0.2f, CrashKind::effect, "", ""); }
};

TEST_F(VineTest, TheLastBloomClearsTheVineRoseByRose) {
  load({.object = {"R G B Y P"},
        .top = {"3 3 1 3 3"},
        .legend = legend,
        .objects = {{.group = "top", .cell = {0, 0}, .line = {{1, 0}, {2, 0}, {3, 0}, {4, 0}}}}});
  // The first hit only turns stage 1 into 2. The next one brings the last rose into bloom, and
  // that clears the whole vine.
  hitRose({2, 0});
  settle();
  EXPECT_EQ(rows("top"), Rows{"3 3 2 3 3"});
  EXPECT_FALSE(at({0, 0})->canTouch());

  hitRose({2, 0});
  // The roses go 0.1 seconds apart. Starting half a step late puts each look at the board between
  // two removals, away from the moment of change.
  seconds(0.05f);
  for (const char* left : {". 3 3 3 3", ". . 3 3 3", ". . . 3 3", ". . . . 3", ". . . . ."}) {
    EXPECT_EQ(rows("top"), Rows{left});
    seconds(0.1f);
  }
  EXPECT_EQ(heard.startingWith("crash 1").back(), "crash 1 top_06_03 at 4,0 by clear");
  EXPECT_EQ(heard.startingWith("collect").size(), 5u);
  EXPECT_TRUE(at({0, 0})->canTouch());

  const auto lastStem = [&] { return board->getPaintLayer("top")->childByName("RoseVine:x=4,y=0"); };
  // The last stem outlives its rose: it is still there about 0.3 seconds after the first look at
  // the empty row and gone a step later.
  seconds(0.2f);
  EXPECT_NE(lastStem(), nullptr);
  seconds(0.1f);
  EXPECT_EQ(lastStem(), nullptr);
}

TEST_F(VineTest, FreedPiecesMatchOnlyOnceTheirRosesAreGone) {
  // The three R lie under the last three roses, so they can match only when the rose at 8,0 is
  // gone. The free G and rainbow piece at the right end offer a move all the while.
  play({.object = {"* G B Y P O R R R G *"},
        .top = {". 2 3 3 3 3 3 3 3 . ."},
        .legend = legend,
        .objects = {{.group = "top",
                     .cell = {1, 0},
                     .line = {{2, 0}, {3, 0}, {4, 0}, {5, 0}, {6, 0}, {7, 0}, {8, 0}}}}});
  settle();
  hitRose({1, 0});
  seconds(3);
  EXPECT_EQ(heard.startingWith("shape"), Reports{"shape 0 of 3"});
  EXPECT_EQ(heard.startingWith("crash 1 top").size(), 8u);
  EXPECT_EQ(rows(), Rows{"* G B Y P O . . . G *"});
}

TEST_F(VineTest, OneVineGoesAtATimeAndARoseOnlyOnce) {
  // Both vines are in full bloom, but one check clears only the first in the list. Its line names
  // the starting cell 2,0 again, and still just two roses are collected.
  load({.object = {"R G B Y"},
        .top = {"3 3 3 3"},
        .legend = legend,
        .objects = {{.group = "top", .cell = {2, 0}, .line = {{3, 0}, {2, 0}}},
                    {.group = "top", .cell = {0, 0}, .line = {{1, 0}}}}});
  const engine::Held<GameTile> rose = board->getTopOf({2, 0});
  board->checkRoseVine();
  seconds(1);
  EXPECT_EQ(rows("top"), Rows{"3 3 . ."});
  EXPECT_EQ(heard.startingWith("collect").size(), 2u);
  EXPECT_EQ(rose->referenceCount(), 1);
  board->checkRoseVine();
  seconds(1);
  EXPECT_EQ(rows("top"), Rows{". . . ."});
}

// --- The koala

class KoalaTest : public BoardTest {
 public:
  // The surface is a road of five cells from s to e. The pair of numbers after a type in the
  // legend is the direction in which that tile leads.
  BoardText road(const std::string& pieces) const {
    return {.object = {pieces},
            .surface = {"s - - - e"},
            .legend = {{'k', "obstacle_20_01"},
                       {'E', "obstacle_21_01"},
                       {'b', "obstacle_11_01"},
                       {'n', "top_01_01"},
                       {'r', "surfacecollect_02_01"},
                       {'s', "surface_06_01 1,0"},
                       {'-', "surface_06_03"},
                       {'|', "surface_06_04"},
                       {'e', "surface_06_02 -1,0"}}};
  }
};

TEST_F(KoalaTest, ItWalksUntilSomethingIsInItsWay) {
  BoardText covered = road("k . . R ."), rocky = road("k . . . ."), broken = rocky;
  covered.top = {". . . n ."};
  rocky.surfacecollect = {". . r . ."};
  broken.surface = {"s | - - e"};
  broken.objects = {{.group = "surface", .cell = {0, 0}, .properties = {{"leadTo", "1,0"}}}};
  // As the koala passes, what lies on its way moves back one cell, gaps included. It stops before
  // an obstacle, a covered piece or a cell with r, and a broken road keeps it from setting out.
  const std::pair<BoardText, std::string> cases[] = {{road("k R . G B"), "R . G B k"},
                                                     {road("k R b . E"), "R k b . E"},
                                                     {covered, ". . k R ."},
                                                     {rocky, ". k . . ."},
                                                     {broken, "k . . . ."}};
  for (const auto& [text, after] : cases) {
    SCOPED_TRACE(after);
    load(text);
    const bool moves = after != text.object[0];
    EXPECT_EQ(board->checkCoala(), moves);
    EXPECT_EQ(board->isLock(), moves);
    // Read before any frame has passed: the model already shows the end of the walk, and only the
    // pictures are still on their way.
    EXPECT_EQ(rows(), Rows{after});
    settle();
    seconds(0.5f);  // over empty cells it walks on after the lock
    for (const GameObject* piece : board->getAllObjects()) {
      const float x = board->spritePositionAt(piece->getPos(), GameManage::kMiddle).x;
      EXPECT_NEAR(piece->getSprite()->x(), x, 0.01);
      if (piece->paintNode()) {
        EXPECT_NEAR(piece->paintNode()->x(), x, 0.01);
      }
    }
    EXPECT_FALSE(board->checkCoala());
  }
}

TEST_F(KoalaTest, PiecesGiveWayInStepAndTheExitIsReportedAfterAStepForEachWalker) {
  play(road("k . R . E"));
  frames(1);
  EXPECT_EQ(rows(), Rows{". R . k E"});
  const engine::Sprite* fruit = at({1, 0})->getSprite();
  seconds(0.25f);
  // Cells are 90 wide, so 225 is the middle of cell 2. The fruit waits there until the koala has
  // taken its first step, and is in cell 1, at 135, after the second.
  EXPECT_NEAR(fruit->x(), 225, 0.01);
  seconds(0.2f);
  EXPECT_TRUE(board->isLock());
  EXPECT_EQ(heard.reports, Reports{});
  seconds(0.05f);
  EXPECT_NEAR(fruit->x(), 135, 0.01);
  // Two walkers, the koala and the fruit, make two steps of about 0.25 seconds. The message comes
  // then, although the koala's picture reaches the exit later.
  EXPECT_EQ(heard.startingWith("message"), Reports{"message 1 obstacle_20_01 at 4,0"});
  EXPECT_EQ(rows(), Rows{". R . . k"});
  seconds(0.5f);
  EXPECT_NEAR(board->getCoala()->paintNode()->x(), 405, 0.01);
}

TEST_F(KoalaTest, TheCoverThatItLeavesHoldsThePieceThatGivesWay) {
  BoardText text = road("k R b . .");
  text.top = {"h . . . ."};
  text.legend['h'] = "top_03_01";
  load(text);
  ASSERT_TRUE(board->checkCoala());
  EXPECT_EQ(rows(), Rows{"R k b . ."});
  // The cover belongs to the cell and not to the koala, so the R that moves in under it is held.
  EXPECT_FALSE(at({0, 0})->canTouch());
}

TEST_F(KoalaTest, ItStaysOnARingOfRoadAndOffTheRoad) {
  BoardText text = road(". k . . .");
  // This makes the road turn back from cell 3 to cell 2, so following it never reaches an end. The
  // check has to return false instead of going round forever.
  text.objects = {{.group = "surface", .cell = {3, 0}, .properties = {{"leadTo", "-1,0"}}}};
  load(text);
  EXPECT_FALSE(board->checkCoala());

  text = road("k . . . .");
  text.surface = {". s - - e"};
  load(text);
  EXPECT_FALSE(board->checkCoala());
}

// --- Ladybugs and paths

using FeaturesTest = BoardTest;

TEST_F(FeaturesTest, ALadybugGoesUpOrTowardsTheNearestWayUp) {
  // The ladybug stands at 2,0. A gap, an obstacle, another ladybug or a wall above closes the way
  // up, and then the nearest open column counts. In the fifth case columns 0 and 4 are equally
  // near and the left one wins; in the sixth a ladybug blocks the left side.
  const struct {
    Rows rows;
    Cell step;
    std::vector<MapObject> walls{};
  } cases[] = {
      {{"R G B Y P", "G B L P R"}, kUp},
      {{"R G . Y P", "G B L P R"}, kLeft},
      {{"R G l Y P", "G B L P R"}, kLeft},
      {{"R b b Y P", "G B L P R"}, kRight},
      {{"R b b b P", "G B L P R"}, kLeft},
      {{"R G b b P", "G l L P R"}, kRight},
      {{"R G B Y P", "G B L P R"}, kRight, {wall({2, 0}, {2, 1}), wall({1, 0}, {1, 1})}},
      {{"R G b Y P", "G B L b R"}, kNoStep, {wall({1, 0}, {2, 0})}},
      {{"b b b b b", "G B L P R"}, kNoStep},
  };
  for (const auto& [pieces, step, walls] : cases) {
    load({.object = pieces,
          .legend = {{'L', "fruit_01_08"}, {'l', "fruit_02_08"}, {'b', "obstacle_11_01"}},
          .objects = walls});
    EXPECT_EQ(board->getLadyBugOffset(at({2, 0})), step) << pieces[0] << " / " << pieces[1];
    at({2, 0})->setCanTouch(false);
    EXPECT_EQ(board->getLadyBugOffset(at({2, 0})), kNoStep);
  }
}

TEST_F(FeaturesTest, APathIsTravelledCellByCell) {
  load({.object = {"R G"}});
  engine::Node* node = addNode();
  node->run(board->getPathConveyAction({kRight, kDown}));
  // A cell takes 0.18 seconds, so after 18 frames of 0.01 the node has finished the step to the
  // right and not yet begun to go down.
  frames(18, 0.01f);
  EXPECT_LT(node->position().distanceTo({90, 0}), 0.01);
  frames(18, 0.01f);
  EXPECT_LT(node->position().distanceTo({90, -90}), 0.01);
}

}  // namespace
