/*
 * Plays whole moves and checks the order in which the board goes through its states: swap, crush,
 * fall and refill, then the processes, then idle. What happens is read from the reports that the
 * recording delegate collects, and from the rows left at the end. The tests also cover what ends
 * or delays a state, such as a lock, a touch, a level that is still busy, or a new board begun in
 * mid-turn.
 */
#include "Classes/splash/action_tags.h"
#include "tests/board/board_fixture.h"

namespace {

using Reports = std::vector<std::string>;

// Moving the R at {1, 1} down to {1, 0} completes the bottom row, "R R R". The three refills are
// chosen so that no second line follows.
const BoardText kOneMove{.object = {"G B Y P",  //
                                    "B R G Y",  //
                                    "R G R B"},
                         .refill = "OPO"};

class MoveStatesTest : public BoardTest {
 public:
  // Leaves out the reports for single pieces, so that the sequence of larger steps can be compared
  // as a whole.
  Reports shapesAndMoves() const {
    Reports found = heard.reports;
    std::erase_if(found,
                  [](const std::string& r) { return r.starts_with("crash") || r.starts_with("collect"); });
    return found;
  }
  bool showsAHint() const {
    for (const GameObject* piece : board->getAllObjects())
      if (piece->runs(kHintTag)) return true;
    return false;
  }
};

TEST_F(MoveStatesTest, AMoveIsReportedAsShapeMoveCrushesAndThenWhatFollows) {
  play(kOneMove);
  move({1, 1}, {1, 0});
  // One shape, one move, and a crash and a collect for each of three pieces make 8. It is an
  // assertion because the lines below index into the list.
  ASSERT_EQ(heard.reports.size(), 8u) << testing::PrintToString(heard.reports);
  EXPECT_EQ(heard.reports[0], "shape 0 of 3");
  EXPECT_EQ(heard.reports[1], "move");
  for (size_t i = 2; i < 8; i += 2) {
    EXPECT_TRUE(heard.reports[i].starts_with("crash 1 fruit_01_01")) << heard.reports[i];
    EXPECT_TRUE(heard.reports[i + 1].starts_with("collect fruit_01_01")) << heard.reports[i + 1];
  }
  EXPECT_TRUE(board->isTouchAble());
}

// After the bottom "R R R" is crushed, the pieces above fall and the bottom row reads "B G G G".
// The green line is crushed in turn, hence two shape reports but one move.
TEST_F(MoveStatesTest, ACascadeIsOneMoveAndEndsWithEverySpriteOnItsCell) {
  play({.object = {"Y P B Y",  //
                   "B R G P",  //
                   "R G R G"},
        .refill = "ORO YOY"});
  move({1, 1}, {1, 0});
  EXPECT_EQ(heard.startingWith("shape"), Reports(2, "shape 0 of 3"));
  EXPECT_EQ(heard.startingWith("collect fruit_02_01").size(), 3u);
  EXPECT_EQ(board->getMoveCount(), 1);
  // Once all is quiet no sprite may be left between cells or with an action still running.
  for (const GameObject* piece : board->getAllObjects()) {
    EXPECT_EQ(piece->getSprite()->position(), board->spritePositionAt(piece->getPos(), GameManage::kMiddle));
    EXPECT_EQ(piece->getSprite()->runningActions(), 0);
  }
}

TEST_F(MoveStatesTest, TwoSpecialPiecesMakeAMoveWithoutAMatch) {
  play({.object = {"- | B Y"}, .legend = {{'-', "fruit_01_02"}, {'|', "fruit_02_03"}}});
  move({0, 0}, {1, 0});
  // The pair is reported as "combine" in place of a shape, and still counts as a move.
  EXPECT_EQ(shapesAndMoves(), (Reports{"combine fruit_01_02 fruit_02_03", "move", "dead end"}));
}

TEST_F(MoveStatesTest, ASwapThatCrushesNothingIsNoMove) {
  play(kOneMove);
  settle();
  // The flags and the list are filled by hand, so that the checks below can tell that settling
  // clears them even when nothing was crushed.
  board->setJamCrashed(true);
  board->setGuojCrashed(true);
  board->setGameObjectsList({at({2, 2}), at({3, 2})});
  board->doSwapAction(at({2, 2}), at({3, 2}));
  settle();
  // The first row is the top one. Y and P remain swapped, as doSwapAction is called directly here
  // and not through a drag.
  EXPECT_EQ(rows()[0], "G B P Y");
  EXPECT_EQ(heard.reports, Reports{});
  EXPECT_TRUE(board->getGameObjectsList().empty());
  EXPECT_FALSE(board->getJamCrashed() || board->getGuojCrashed());
}

// The belt takes the first turn and brings a line together. That is crushed before the colour changer's turn,
// which would have spoilt it; and the line that the colour changer makes is crushed before the move is over.
TEST_F(MoveStatesTest, ProcessesTakeTurnsAndTheBoardSettlesAfterEach) {
  play({.object = {"R G R R # . B B # Y Y P",  //
                   "# # # # # # # # # # # #",  //
                   "B . B B # # # # # # # #"},
        .surface = {". . . . . . . . . . . y",  //
                    ". . . . . . . . . . . .",  //
                    ". . . y . . . . . . . ."},
        .conveyor = {". . . . . . . . . . . .",  //
                     ". . . . . . . . . . . .",  //
                     "> . . . . . . . . . . ."},
        .legend = {{'y', "surface_03_04"}, {'>', "conveyor_02_02"}}});
  settle();
  seconds(1);
  EXPECT_EQ(heard.reports, Reports{});  // only a move sets them going

  // The three shapes reported are the reds of this swap, then the B that the belt carries from {0,
  // 0} to {1, 0} beside two others, and last the Y that the colour changer makes of the P.
  move({0, 2}, {1, 2});
  EXPECT_EQ(shapesAndMoves(), (Reports{"shape 0 of 3", "move", "convey 0,0 to 1,0", "shape 0 of 3",
                                       "shape 0 of 3", "dead end"}));
  EXPECT_EQ(rows(), (Rows{"G . . . # . B B # . . .", "# # # # # # # # # # # #", ". . . . # # # # # # # #"}));
}

// The comb's variant serves as a counter, as it rises by one with each turn of its process. The
// two halves of the row, parted by #, offer one independent move each.
TEST_F(MoveStatesTest, EachProcessRunsOnceAMoveAlsoAfterABoardWasLeftInMidTurn) {
  const BoardText text{.object = {"R G R R # B Y B B # c"}, .legend = {{'c', "obstacle_18_01"}}};
  play(text);
  settle();
  drag({0, 0}, {1, 0});
  // Stops at the first frame in which the comb has had its turn. The limit of 600 frames keeps a
  // comb that never changes from hanging the test.
  for (int i = 0; i < 600 && typeAt({10, 0}) == "obstacle_18_01"; ++i) frames(1);
  ASSERT_EQ(board->getUpdateState(), GameManage::State::processes);

  // Begins a new board without letting the old one settle. If the old turn's progress were kept,
  // the comb would not stand at exactly 02 after the first move.
  play(text);
  move({0, 0}, {1, 0});
  EXPECT_EQ(typeAt({10, 0}), "obstacle_18_02");
  move({5, 0}, {6, 0});
  EXPECT_EQ(typeAt({10, 0}), "obstacle_18_03");
}

TEST_F(MoveStatesTest, WithoutAMoveTheBoardSaysSoOnceAndStaysLocked) {
  play({.object = {"R R G G R"}});
  seconds(2);
  EXPECT_EQ(heard.reports, Reports{"no moves"});
  // The touch is refused because the board remains locked after its report.
  EXPECT_FALSE(board->touchBegan({45, 45}));

  // The new piece makes no move possible either. Once unlocked, the board looks again and now
  // reports "dead end" instead of a second "no moves".
  board->insertObject({4, 0}, "fruit_03_01");
  board->unlock();
  seconds(2);
  EXPECT_EQ(heard.reports, (Reports{"no moves", "dead end"}));
}

TEST_F(MoveStatesTest, ABoardPlaysWithoutADelegate) {
  play(kOneMove);
  board->setCrashDelegate(nullptr);
  move({1, 1}, {1, 0});
  EXPECT_EQ(board->getMoveCount(), 1);
}

TEST_F(MoveStatesTest, HintsComeAfterFourQuietSecondsAndGoAtATouch) {
  play(kOneMove);
  settle();
  seconds(3.9f);
  EXPECT_FALSE(showsAHint());
  seconds(0.2f);
  EXPECT_TRUE(showsAHint());

  const auto middle = [&](Cell cell) { return board->spritePositionAt(cell, GameManage::kMiddle); };
  // The finger goes down and stays. This ends the hint and starts the four seconds again, and the
  // next hint appears even though the finger was not lifted.
  board->touchBegan(middle({1, 1}));
  seconds(3.9f);
  EXPECT_FALSE(showsAHint());
  seconds(0.2f);
  ASSERT_TRUE(showsAHint());
  board->touchMove(middle({1, 0}));  // the finger has rested all the while
  EXPECT_FALSE(showsAHint());

  board->setPromptsEnabled(false);
  seconds(10);
  EXPECT_FALSE(showsAHint());
}

TEST_F(MoveStatesTest, TheLevelIsUpdatedOnlyWhileIdleAndCanKeepTheBoardSettling) {
  struct : RecordingDelegate {
    void onUpdate() override { ++updates; }
    // While this answers true the board doesn't become idle, so onUpdate is not called.
    bool checkOtherCrush() override { return busy; }
    int updates = 0;
    bool busy = true;
  } level;
  play(kOneMove);
  board->setCrashDelegate(&level);
  frames(10);
  EXPECT_EQ(level.updates, 0);
  level.busy = false;
  frames(4);
  // Four frames bring three updates: the first one is spent on becoming idle.
  EXPECT_EQ(level.updates, 3);
  board->lock();
  frames(4);
  EXPECT_EQ(level.updates, 3);
}

TEST_F(MoveStatesTest, AChestnutIsCollectedOnceInABasket) {
  const Legend legend{{'c', "obstacle_14_01"}};
  play({.object = {"X c X X", "R B R R"}, .legend = legend, .objects = {basket({1, 0})}});
  move({0, 0}, {1, 0});
  // The reds below it are crushed, and the chestnut drops from {1, 1} into the basket at {1, 0}.
  EXPECT_EQ(heard.startingWith("collect obstacle"), Reports{"collect obstacle_14_01 at 1,0"});  // it fell in
  EXPECT_EQ(rows(), (Rows{"X . X X", "B . . ."}));

  play({.object = {"R c R R"}, .legend = legend, .objects = {basket({0, 0})}});
  move({0, 0}, {1, 0});
  // Here the swap itself carries the chestnut into the basket, and no fall is needed.
  EXPECT_EQ(heard.startingWith("collect obstacle"), Reports{"collect obstacle_14_01 at 0,0"});  // swapped in

  load({.object = {"c R"}, .legend = legend, .objects = {basket({0, 0}), basket({1, 0})}});
  EXPECT_FALSE(board->checkLiziCollected(nullptr));
  // A basket under a plain fruit collects nothing; it takes a chestnut as well.
  EXPECT_FALSE(board->checkLiziCollected(at({1, 0})));
  EXPECT_TRUE(board->checkLiziCollected(at({0, 0})));
  // Asking again still answers true, but the single report below shows that the chestnut is
  // collected once.
  EXPECT_TRUE(board->checkLiziCollected(at({0, 0})));
  settle();
  EXPECT_EQ(heard.reports, Reports{"collect obstacle_14_01 at 0,0"});
}

}  // namespace
