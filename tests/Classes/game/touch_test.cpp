/*
 * Drives the board with touches, as drags, taps and swipes, and checks which pairs slide, swap or
 * bounce back. Most tests use one small board on which a single known swap makes a line. They
 * press, move and lift a finger, step some frames, and then compare the selection, the running
 * slides, the selection frame and the rows. Rows change only once a slide is over, so the tests
 * look at sprites and at the board's rows separately. Others take pieces away in the middle of a
 * touch or a slide, which must leave nothing selected and everything at rest.
 */
#include "Classes/splash/action_tags.h"
#include "Classes/splash/board_timings.h"
#include "tests/board/board_fixture.h"

namespace {

using engine::Vec2;

// The red fruit in the middle makes a line when it goes down.
const BoardText kOneMove{.object = {"G B Y P",  //
                                    "B R G Y",  //
                                    "R G R B"},
                         .refill = "OPO"};
// Swapping 1,1 with 1,0 makes the bottom row R R R B. The three reds go, their columns drop by
// one, and O, P, O from the refill enter at the top from left to right.
const Rows kAfterTheMove{"O P O P", "G B Y Y", "B G G B"};

// Its helpers turn the board's state into plain cells, so that a failed check shows where a piece
// is and not a pointer.
class TouchTest : public BoardTest {
 public:
  void start(const BoardText& text = kOneMove) {
    play(text);
    settle();
  }
  Vec2 middle(Cell cell) const { return board->spritePositionAt(cell, GameManage::kMiddle); }
  // Lets the effects of the press run out before the finger moves. Tests of quick swipes call
  // touchBegan themselves to skip this wait.
  void putFingerOn(Cell cell) {
    ASSERT_TRUE(board->touchBegan(middle(cell)));
    settle();
  }
  // In the order of picking, unlike sliding(), which follows the board from the bottom row up.
  std::vector<Cell> selection() const {
    std::vector<Cell> cells;
    for (const auto& piece : board->getGameObjectsList()) cells.push_back(piece->getPos());
    return cells;
  }
  std::vector<Cell> sliding() const {
    std::vector<Cell> cells;
    for (const GameObject* piece : board->getAllObjects())
      if (piece->runs(kSwapTag)) cells.push_back(piece->getPos());
    return cells;
  }
  // Empty when no frame is shown. The cell comes from where the frame is drawn, so this also
  // checks its position.
  std::optional<Cell> framed() const {
    const engine::Node* frame = board->childByName("indicator");
    return frame ? std::optional(board->postion2Pos(frame->position())) : std::nullopt;
  }
};

using Cells = std::vector<Cell>;

// A tile is 90 wide, so a drag must exceed 30: exactly 30 does nothing and 31 slides. The longer
// axis decides, hence -31, 30 goes left and 35, 40 goes up, while the tie 40, 40 goes nowhere.
// However long the drag, the partner is the direct neighbour.
TEST_F(TouchTest, ADragCountsBeyondAThirdOfATileInItsMainDirection) {
  const struct {
    Vec2 drag;
    Cells pair;
  } cases[] = {{{30, 0}, {}},
               {{31, 0}, {{1, 1}, {2, 1}}},
               {{-31, 30}, {{0, 1}, {1, 1}}},
               {{40, 40}, {}},
               {{35, 40}, {{1, 1}, {1, 2}}},
               {{0, -30}, {}},
               {{0, -200}, {{1, 0}, {1, 1}}}};
  for (const auto& [drag, pair] : cases) {
    start();
    putFingerOn({1, 1});
    board->touchMove(middle({1, 1}) + drag);
    EXPECT_EQ(sliding(), pair) << drag.x << ", " << drag.y;
  }
}

TEST_F(TouchTest, ADragSlidesThePiecesAndOnlyThenSwapsThem) {
  start();
  drag({1, 1}, {1, 0});
  EXPECT_EQ(selection(), (Cells{{1, 1}, {1, 0}}));
  frames(6);
  // After six frames the sprites have traded places but the board has not; the seventh makes the
  // swap real and counts the move.
  EXPECT_EQ(rows(), kOneMove.object);
  EXPECT_NEAR(at({1, 1})->getSprite()->y(), middle({1, 0}).y, 0.01);
  EXPECT_NEAR(at({1, 0})->getSprite()->y(), middle({1, 1}).y, 0.01);
  // No new touch is taken while the pieces slide.
  EXPECT_FALSE(board->touchBegan(middle({3, 2})));
  board->touchOutSide();  // too late to call the move off

  frames(1);
  EXPECT_EQ(rows()[2], "R R R B");
  EXPECT_EQ(board->getMoveCount(), 1);
  EXPECT_EQ(selection(), Cells{});
  settle();
  EXPECT_EQ(rows(), kAfterTheMove);
}

TEST_F(TouchTest, AFingerMayTurnAwayFromTheEdgeButMovesOnlyOnce) {
  start();
  putFingerOn({0, 0});
  // There is no cell to the left, so nothing starts and the same finger may still choose another
  // direction.
  board->touchMove(middle({-1, 0}));
  EXPECT_FALSE(board->isLock());
  board->touchMove(middle({0, 1}));
  EXPECT_EQ(sliding(), (Cells{{0, 0}, {0, 1}}));
  settle();
  // The finger is still down, but its one slide is used up.
  board->touchMove(middle({1, 0}));
  board->touchEnd(middle({1, 0}));
  EXPECT_EQ(sliding(), Cells{});
  EXPECT_EQ(selection(), Cells{});
}

TEST_F(TouchTest, TapsSelectAndThenSwapWithANeighbour) {
  start();
  tap({2, 2});
  // A second tap on the selected piece neither drops it nor adds it twice.
  tap({2, 2});
  EXPECT_EQ(selection(), (Cells{{2, 2}}));
  EXPECT_EQ(framed(), (Cell{2, 2}));
  tap({1, 1});  // diagonal
  // A diagonal piece is no neighbour, so it replaces the selection instead of swapping.
  EXPECT_EQ(selection(), (Cells{{1, 1}}));
  EXPECT_EQ(framed(), (Cell{1, 1}));

  // Down and up within one frame.
  ASSERT_TRUE(board->touchBegan(middle({1, 0})));
  board->touchEnd(middle({1, 0}));
  EXPECT_EQ(selection(), (Cells{{1, 1}, {1, 0}}));
  EXPECT_EQ(framed(), std::nullopt);
  settle();
  EXPECT_EQ(rows(), kAfterTheMove);
  EXPECT_EQ(board->getMoveCount(), 1);
}

// The two pieces form no line in each other's place. They move towards each other by a third of a
// tile, get squeezed and return, and the board refuses touches until they are back.
TEST_F(TouchTest, ARefusedSwapBumpsAndLeavesAllAsItWas) {
  start();
  tap({2, 2});
  tap({3, 2});
  EXPECT_EQ(selection(), Cells{});
  EXPECT_EQ(framed(), std::nullopt);
  frames(1);
  // One frame of odd length brings the time to exactly 0.11 s, where the pieces are closest.
  frames(1, 0.11f - kFrame);
  const engine::Sprite* sprite = at({2, 2})->getSprite();
  EXPECT_NEAR(sprite->x(), middle({2, 2}).x + 30, 0.01);
  EXPECT_NEAR(at({3, 2})->getSprite()->x(), middle({3, 2}).x - 30, 0.01);
  EXPECT_NEAR(sprite->scaleX(), 0.8, 0.001);
  EXPECT_NEAR(sprite->scaleY(), 1.2, 0.001);
  frames(6);
  EXPECT_FALSE(board->touchBegan(middle({1, 1})));
  frames(1);
  EXPECT_TRUE(board->isTouchAble());
  EXPECT_NEAR(sprite->x(), middle({2, 2}).x, 0.01);
  EXPECT_NEAR(sprite->scaleX(), 1, 0.001);
  EXPECT_EQ(rows(), kOneMove.object);
  EXPECT_TRUE(heard.reports.empty());
}

// Special fruits swap without a line when both are special; one beside a plain fruit still needs a
// line. The rainbow piece goes with any plain fruit from either side, but not with a coconut. A
// wall between the cells forbids even a swap that would match.
TEST_F(TouchTest, WhichSwapsAreAccepted) {
  const Legend legend{{'-', "fruit_01_02"}, {'+', "fruit_02_04"}, {'c', "obstacle_06_01"}};
  const struct {
    const char* row;
    bool accepted;
    std::vector<MapObject> walls{};
  } cases[] = {{"R G R R", true},  {"R G R R", false, {wall({0, 0}, {1, 0})}},
               {"R G R B", false}, {"c G c c", true},
               {"- + B Y", true},  {"- G B Y", false},
               {"* G B Y", true},  {"G * B Y", true},
               {"* c B Y", false}};
  for (const auto& [row, accepted, walls] : cases) {
    load({.object = {row}, .legend = legend, .objects = walls});
    EXPECT_EQ(board->isSwapAble(at({0, 0}), at({1, 0})), accepted) << row;
    // Asking must leave the board as it was, whatever trial the answer takes.
    EXPECT_EQ(rows(), Rows{row});
  }
}

// The net on 1,2 and the level's veto on 2,1 must each stop a slide from both ends: when that
// piece is moved and when it is the partner.
TEST_F(TouchTest, HeldPiecesAndThoseTheLevelForbidsDoNotSlide) {
  struct : RecordingDelegate {
    bool isObjectBeHandled(GameObject* piece) override { return piece->getPos() != Cell{2, 1}; }
  } level;
  BoardText text = kOneMove;
  text.top = {". n . .", ". . . .", ". . . ."};
  text.legend = {{'n', "top_01_01"}};
  start(text);
  board->setCrashDelegate(&level);
  EXPECT_TRUE(board->canTouchSlideBy(at({1, 1}), kLeft));
  EXPECT_FALSE(board->canTouchSlideBy(at({1, 1}), kUp));
  EXPECT_FALSE(board->canTouchSlideBy(at({1, 2}), kDown));
  EXPECT_FALSE(board->canTouchSlideBy(at({1, 1}), kRight));
  EXPECT_FALSE(board->canTouchSlideBy(at({2, 1}), kLeft));
  EXPECT_FALSE(board->touchBegan(middle({1, 2})));
}

// The new piece has the same type and cell, so only a comparison of the pieces themselves can tell
// that the chosen one is gone. A tap then starts a fresh selection.
TEST_F(TouchTest, APieceThatHasLeftTheBoardIsNotSwappedBackIn) {
  for (const bool dragged : {true, false}) {
    start();
    if (dragged)
      putFingerOn({1, 1});
    else
      tap({1, 1});
    board->insertObject({1, 1}, "fruit_01_01");  // its twin
    if (dragged)
      board->touchMove(middle({1, 0}));
    else
      tap({1, 0});
    EXPECT_EQ(sliding(), Cells{});
    EXPECT_EQ(selection(), (dragged ? Cells{} : Cells{{1, 0}}));
  }
}

TEST_F(TouchTest, ASwipeWithinOneFrameSwaps) {
  start();
  ASSERT_TRUE(board->touchBegan(middle({1, 1})));
  board->touchMove(middle({1, 0}));
  board->touchEnd(middle({1, 0}));
  settle();
  EXPECT_EQ(rows(), kAfterTheMove);
}

// A single further touchChess after the press is enough to keep the swipe from sliding.
TEST_F(TouchTest, ASwipeWaitsWhenMoreThanItsPressHasHappened) {
  start();
  ASSERT_TRUE(board->touchBegan(middle({1, 1})));
  board->touchChess();
  board->touchMove(middle({1, 0}));
  EXPECT_EQ(sliding(), Cells{});
}

// Partner 1,0 makes a line and is a true swap, while 2,1 makes none and is a bump. Each is cut
// short by losing either piece, crushed or plainly removed, which gives eight cases.
TEST_F(TouchTest, LosingEitherPieceCallsASwapOrABumpOffAndLeavesAllAtRest) {
  BoardText text = kOneMove;
  for (const Cell cell : {Cell{1, 1}, Cell{1, 0}, Cell{2, 1}})
    text.objects.push_back({.group = "object", .cell = cell, .tile = "obstacle_00_02"});
  for (const Cell partner : {Cell{1, 0}, Cell{2, 1}}) {
    for (const Cell lost : {Cell{1, 1}, partner}) {
      for (const bool crushed : {true, false}) {
        SCOPED_TRACE(testing::Message() << partner.x << " " << lost.x << "," << lost.y << " " << crushed);
        start(text);
        at(lost)->paintNode()->removeFromParent();
        drag({1, 1}, partner);
        // Far enough for the slide to run, too early for the swap to be made.
        frames(2);
        if (crushed)
          board->crashObject(at(lost), DURATION_CRASH, CrashKind::effect, "", "");
        else
          board->removeTile(at(lost), true);
        settle();
        EXPECT_EQ(board->getMoveCount(), 0);
        EXPECT_EQ(selection(), Cells{});
        for (const GameObject* piece : board->getAllObjects()) {
          EXPECT_EQ(piece->getSprite()->opacity(), 255);
          const engine::Node* bubble = piece->paintNode();
          // A bubble is drawn by a node of its own, which must have come back along with its
          // fruit. Pieces without one pass with 0.
          EXPECT_LT(bubble ? bubble->position().distanceTo(middle(piece->getPos())) : 0, 0.1f);
        }
      }
    }
  }
}

TEST_F(TouchTest, TheFrameFollowsItsPieceAndGoesWithIt) {
  start();
  tap({3, 2});
  // Crushing the piece below makes the selected one fall to 3,1, and the frame has to come along.
  board->crashObject(at({3, 1}), 0.2f, CrashKind::effect, "", "");
  settle();
  EXPECT_EQ(framed(), (Cell{3, 1}));
  board->crashObject(at({3, 1}), 0.2f, CrashKind::effect, "", "");
  settle();
  EXPECT_EQ(framed(), std::nullopt);
  EXPECT_EQ(selection(), Cells{});
}

// The second piece is being crushed when the finger lifts, so the tap that would complete the pair
// must not count.
TEST_F(TouchTest, AFingerThatLiftsWhileTheBoardIsBusySwapsNothing) {
  start();
  tap({1, 1});
  putFingerOn({1, 0});
  board->crashObject(at({1, 0}), 0.2f, CrashKind::effect, "", "");
  board->touchEnd(middle({1, 0}));
  EXPECT_EQ(sliding(), Cells{});
}

// Loading a new board drops the old one during the slide. The count of 1 is the test's own hold,
// so no unfinished action may still keep the piece.
TEST_F(TouchTest, ABoardCanGoInMidSwap) {
  start();
  drag({1, 1}, {1, 0});
  frames(2);
  const engine::Held<GameObject> piece = at({1, 1});
  load(kOneMove);
  seconds(1);
  EXPECT_EQ(piece->referenceCount(), 1);
}

TEST_F(TouchTest, PositionsFollowTheBoardsPlaceAndScale) {
  load(kOneMove);
  board->setPosition(100, 40);
  board->setScale(0.5f);
  // Cell 2,1 starts at 180, 90 on the board. Halved and moved by 100, 40 that is 190, 85, and the
  // second call reverses it.
  EXPECT_EQ(board->convertToLayerPos({2, 1}), (Vec2{190, 85}));
  EXPECT_EQ(board->convertToChessPos({190, 85}), (Vec2{180, 90}));
}

}  // namespace
