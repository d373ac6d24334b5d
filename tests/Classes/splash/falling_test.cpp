/*
 * Plays small boards frame by frame and checks how pieces fall, slide past obstacles, pass pipes
 * and portals, and how new ones come in. Model and picture are looked at apart: rows() tells where
 * the board has a piece, expectShownAt where its sprite is drawn. The model moves first and the
 * sprite follows at 0.1 seconds a cell, which is 6 frames, and many of the frame counts below are
 * made from that number. Maps are written upper row first, while y counts from the bottom.
 */
#include <gmock/gmock.h>

#include <set>

#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "tests/board/board_fixture.h"

namespace {

using engine::Vec2;

const Legend kPipe{{'|', "obstacle_15_01"}};  // others fall through it
const Legend kIce{{'i', "top_02_01"}};

MapObject spawning(Cell cell, const std::string& fallType = "default") {
  return {"ground", cell, {{"fallType", fallType}}};
}

class FallingTest : public BoardTest {
 public:
  // In cells, so that the middle of a cell reads as the cell.
  Vec2 placeOf(const engine::Node* node) const {
    // The place that a sprite with the same anchor has in cell (0, 0) is taken off, so nodes with
    // different anchors can be compared. One width serves both axes because the cells are square.
    const Vec2 place = node->position() - board->spritePositionAt({0, 0}, node->anchor());
    return place / board->getTileSize().width;
  }
  void expectShownAt(const engine::Node* node, Vec2 place) const {
    EXPECT_LT(placeOf(node).distanceTo(place), 0.02f)
        << "it is at " << placeOf(node).x << ", " << placeOf(node).y;
  }
  void expectAllAtHome() const {
    for (const GameObject* object : board->getAllObjects())
      expectShownAt(object->getSprite(), {1.f * object->getPosX(), 1.f * object->getPosY()});
  }
  // Takes the cell where the piece will land, since the model has it there from the start of its
  // fall. Frames that ran before the call are not counted.
  int framesOfFall(Cell cell) {
    int count = 0;
    for (; board->isFalling(at(cell)); ++count) frames(1);
    return count;
  }
  // The double of a piece that slides in hangs in a clipping node of its own, so the one that the
  // board keeps has to be passed over. Null when nothing slides in.
  engine::Node* slider() const {
    for (const auto& child : board->children())
      if (dynamic_cast<engine::ClippingNode*>(child.get()) && child != board->getClippingNode())
        return child->children().front().get();
    return nullptr;
  }
};

// Two cases need a closer look. Where another will come down, R in (0, 1) may not slide to (1, 0),
// because B slides from (0, 2) to (1, 1) and drops on from there. Where only the portal feeds its
// way out, (2, 0) stays empty with B right above it, since its one source (0, 0) holds bricks.
TEST_F(FallingTest, WherePiecesComeToRest) {
  const struct {
    const char* what;
    BoardText before;
    Rows after;
  } cases[] = {
      {"a column keeps its order", {.object = {"R", ".", "G", "."}}, {".", ".", "R", "G"}},
      {"a hole holds them", {.object = {"R", "#", "."}}, {"R", "#", "."}},
      {"a wall holds them", {.object = {"R", ".", "."}, .objects = {wall({0, 0}, {0, 1})}}, {".", "R", "."}},
      {"a cover holds its piece", {.object = {"R", "."}, .top = {"i", "."}, .legend = kIce}, {"R", "."}},
      {"an empty cover takes none", {.object = {"R", "."}, .top = {".", "i"}, .legend = kIce}, {"R", "."}},
      {"past bricks", {.object = {"R X", "G ."}}, {". X", "G R"}},
      {"past a hole", {.object = {"# R", ". G"}}, {"# .", "R G"}},
      {"straight before sideways", {.object = {"R X", ". ."}}, {". X", "R ."}},
      {"under a wall", {.object = {"R B", "G ."}, .objects = {wall({1, 0}, {1, 1})}}, {". B", "G R"}},
      {"not past a closed corner",
       {.object = {"R X", "G ."}, .objects = {wall({0, 0}, {1, 0}), wall({0, 1}, {1, 1})}},
       {"R X", "G ."}},
      {"not where another will come down", {.object = {"B X", "R .", "G ."}}, {". X", "R .", "G B"}},
      {"through pipes", {.object = {"R", "|", "|", ".", "."}, .legend = kPipe}, {".", "|", "|", ".", "R"}},
      {"not through a pipe behind a wall",
       {.object = {"R", "|", "."}, .legend = kPipe, .objects = {wall({0, 1}, {0, 2})}},
       {"R", "|", "."}},
      {"through two portals",
       {.object = {"R # . # .", ". # . # ."}, .objects = {portal({0, 0}, {2, 1}), portal({2, 0}, {4, 1})}},
       {". # . # .", ". # . # R"}},
      {"only the portal feeds its way out",
       {.object = {"# R B", "X G ."}, .objects = {portal({0, 0}, {2, 0})}},
       {"# R B", "X G ."}},
      {"new ones fill all that they reach",
       {.object = {". . .", ". X .", ". . .", "X X X", ". . ."}, .refill = "R"},
       {"R R R", "R X R", "R R R", "X X X", ". . ."}},
      {"new ones come in order", {.object = {".", ".", "."}, .refill = "RGB"}, {"B", "G", "R"}},
      {"new ones come through a pipe",
       {.object = {"|", "|", ".", "."}, .legend = kPipe, .refill = "RG"},
       {"|", "|", "G", "R"}},
  };
  for (const auto& [what, before, after] : cases) {
    SCOPED_TRACE(what);
    load(before);
    settle();
    EXPECT_EQ(rows(), after);
    seconds(1);  // the bounce
    expectAllAtHome();
  }
}

TEST_F(FallingTest, TheModelChangesFirstAndPiecesFollowOneCellApart) {
  load({.object = {"R", ".", ".", "."}, .refill = "G"});
  frames(1);
  // R already counts as being in (0, 0), although its sprite has not left (0, 3).
  EXPECT_EQ(rows(), (Rows{"G", ".", ".", "R"}));
  EXPECT_TRUE(board->isFalling());
  EXPECT_TRUE(board->isLock());
  expectShownAt(at({0, 0})->getSprite(), {0, 3});

  frames(5);
  EXPECT_EQ(rows(), (Rows{"G", ".", ".", "R"}));
  frames(1);
  // The top cell takes 6 frames to clear. In the 7th the first G goes on to (0, 1) and another
  // enters behind it, which keeps the sprites one cell apart.
  EXPECT_EQ(rows(), (Rows{"G", ".", "G", "R"}));
  expectShownAt(at({0, 0})->getSprite(), {0, 2});
  expectShownAt(at({0, 1})->getSprite(), {0, 3});
  // R is drawn in (0, 2) and has two cells of 6 frames to go.
  EXPECT_EQ(framesOfFall({0, 0}), 12);
  settle();
  EXPECT_FALSE(board->isFalling());
}

TEST_F(FallingTest, AColumnStartsInOneFrame) {
  load({.object = {"B", "G", "R", ".", "."}});
  frames(1);
  // Nobody waits for the piece below to clear its cell, so all three have moved by two cells in
  // the model at once.
  EXPECT_EQ(rows(), (Rows{".", ".", "B", "G", "R"}));
}

TEST_F(FallingTest, AccelerationShortensTheLaterCellsButNotPortals) {
  ACCELERATION_FALL = 10;
  load({.object = {"R", ".", ".", ".", "."}});
  frames(1);
  // At an even pace four cells would take 0.4 seconds. Here the fall ends between 350 and 354
  // milliseconds, a span that only such short frames can tell apart.
  frames(350, 0.001f);
  EXPECT_TRUE(board->isFalling(at({0, 0})));
  frames(4, 0.001f);
  EXPECT_FALSE(board->isFalling(at({0, 0})));

  load({.object = {"R # .", "# # ."}, .objects = {portal({0, 1}, {2, 1})}});
  frames(1);
  // 12 frames for the portal, 6 to leave and 6 to come out, and 6 for the cell below it: the same
  // as without acceleration.
  EXPECT_EQ(framesOfFall({2, 0}), 12 + 6);
}

TEST_F(FallingTest, TheSidesTakeTurns) {
  for (const auto& [turn, after] : {std::pair{0, Rows{"R X .", "Y B Y"}}, {1, Rows{". X B", "Y R Y"}}}) {
    load({.object = {"R X B", "Y . Y"}});
    // Has to be set before the first frame, in which the side is chosen: turn 0 takes the piece
    // from the right, turn 1 the one from the left.
    GameChessLayer::diagonalTurn = turn;
    frames(1);
    EXPECT_EQ(rows(), after);
    // A slanting step takes as long as a straight one.
    EXPECT_EQ(framesOfFall({1, 0}), 6);
  }
}

TEST_F(FallingTest, FailedTriesCountAsTurnsAndUpperRowsTryFirst) {
  load({.object = {". X X", "R X B", "Y . Y"}});
  frames(1);
  // The empty cell (0, 2) tries first and finds nothing, which moves the turn from 0 to 1. So (1,
  // 0) takes R from the left instead of B from the right, and its own try makes the turn 2.
  EXPECT_EQ(rows(), (Rows{". X X", ". X B", "Y R Y"}));
  EXPECT_EQ(GameChessLayer::diagonalTurn, 2u);
}

TEST_F(FallingTest, APieceLeavesAPortalDownwardsAndComesOutFromAbove) {
  load({.object = {"# # .", "R # #"}, .objects = {portal({0, 0}, {2, 1})}, .refill = "G"});
  engine::Node* paint = engine::Node::create();
  at({0, 0})->addPaintNode(paint);
  // Put off the middle of the cell on purpose: the portal has to carry the paint node along by (2,
  // 1) and keep its offset, so it ends at (2.5, 1.25).
  paint->setPosition(board->spritePositionAt({0, 0}, {0.5f, 0.25f}));
  frames(1);
  ASSERT_EQ(rows(), (Rows{"# # R", ". # #"}));

  frames(3);
  // Half of the way out is over, and the sprite is half a cell below (0, 0). Six frames later it
  // has changed places and hangs half a cell above (2, 1).
  expectShownAt(at({2, 1})->getSprite(), {0, -0.5f});
  frames(6);
  expectShownAt(at({2, 1})->getSprite(), {2, 1.5f});
  EXPECT_EQ(framesOfFall({2, 1}), 3);
  expectShownAt(paint, {2.5f, 1.25f});
}

TEST_F(FallingTest, ANewPieceIsUnseenWhileItsDoubleSlidesIn) {
  load({.object = {"."}, .refill = "R"});
  int landings = 0;
  board->setMoveFunction([&](GameObject*) { ++landings; });
  frames(1 + 3);
  ASSERT_TRUE(slider());
  expectShownAt(slider(), {0, 0.5f});
  // The real sprite is in its cell all the time and only hidden, so that the piece is not seen
  // twice. It must be back at 255 when the double goes.
  EXPECT_EQ(at({0, 0})->getSprite()->opacity(), 0);

  EXPECT_EQ(framesOfFall({0, 0}), 3);
  EXPECT_FALSE(slider());
  EXPECT_EQ(at({0, 0})->getSprite()->opacity(), 255);
  // Coming in is not a move: the function is not called for a piece that enters its cell directly.
  // After a fall through a pipe, as in the next test, it is called once.
  EXPECT_EQ(landings, 0);
}

TEST_F(FallingTest, ANewPieceFallsThroughAPipeWithItsPaintNode) {
  load({.object = {"|", "."}, .legend = {{'|', "obstacle_15_01"}, {'L', "fruit_01_08"}}, .refill = "L"});
  std::vector<Cell> landings;
  board->setMoveFunction([&](GameObject* object) { landings.push_back(object->getPos()); });
  frames(1);
  ASSERT_TRUE(at({0, 0}) && at({0, 0})->paintNode());
  // The model has the piece below the pipe, while the sprite starts above the board, two cells
  // over its goal.
  expectShownAt(at({0, 0})->getSprite(), {0, 2});
  EXPECT_EQ(framesOfFall({0, 0}), 12);
  EXPECT_THAT(landings, testing::ElementsAre(Cell{0, 0}));
  EXPECT_EQ(board->postion2Pos(at({0, 0})->paintNode()->position()), (Cell{0, 0}));
}

// Each case asks about (0, 0), the lowest cell. Without settings of its own it must have no ground
// anywhere above it. With settings it is enough that bricks, a cover, a wall or a gap shut it off
// from above, but not that a piece or an empty cell is there, as pieces could still come down that
// way.
TEST_F(FallingTest, WhereNewPiecesComeIn) {
  const MapObject own = spawning({0, 0});
  const struct {
    const char* what;
    BoardText text;
    bool comesIn;
  } cases[] = {
      {"at the top", {.object = {"#", "."}}, true},
      {"not under a gap", {.object = {".", "#", "."}}, false},
      {"not in a hole", {.object = {"#"}, .objects = {own}}, false},
      {"not where the map forbids it", {.object = {"."}, .objects = {spawning({0, 0}, "not")}}, false},
      {"not out of a portal", {.object = {". ."}, .objects = {own, portal({1, 0}, {0, 0})}}, false},
      {"with settings, under a gap", {.object = {".", "#", "."}, .objects = {own}}, true},
      {"with settings, under bricks", {.object = {"X", "."}, .objects = {own}}, true},
      {"with settings, under a cover",
       {.object = {".", "."}, .top = {"i", "."}, .legend = kIce, .objects = {own}},
       true},
      {"with settings, under a wall", {.object = {"R", "."}, .objects = {own, wall({0, 0}, {0, 1})}}, true},
      {"not under a piece that falls", {.object = {"R", "."}, .objects = {own}}, false},
      {"not under an empty cell", {.object = {".", "."}, .objects = {own}}, false},
  };
  // Copied and not referred to, because the refill is added to the text of a constant case.
  for (auto [what, text, comesIn] : cases) {
    text.refill = "R";
    load(text);
    EXPECT_EQ(board->isFreshPos({0, 0}), comesIn) << what;
  }
}

TEST_F(FallingTest, CellsWithSettingsAskTheSecondGenerator) {
  load({.object = {". . . ."},
        .objects = {spawning({1, 0}),
                    {"ground", {2, 0}, {{"fallType", "default"}, {"chestnutArray", "2"}}},
                    {"ground", {3, 0}, {{"fallType", "loopQueue"}, {"fallCube", "pear"}}}},
        .refill = "R"});
  board->setGenarateFunctionEx([this](const FallParam& cell) {
    note(std::to_string(cell.cell.x) + ' ' + cell.fallCube + std::to_string(cell.chestnutArray));
    return "fruit_02_01";
  });
  frames(1);
  EXPECT_EQ(rows(), Rows{"R R G G"});
  // Only the last two cells ask here: a fallType of default without further settings leaves (1, 0)
  // with the first generator. The 2 after the space is the chestnutArray of a cell without
  // fallCube.
  EXPECT_EQ(notes, "2 2, 3 pear0");
}

TEST_F(FallingTest, AnyFruitComesInForNoTypeAndForOneWithoutAPicture) {
  engine::setLogLevel(engine::LogLevel::silent);
  for (const char* type : {"", "obstacle_99_01"}) {
    load({.object = Rows(6, ". . . . . ."), .refill = "X"});
    // Replaces the generator that load made from the refill, so an X among the letters would mean
    // that the old one was still asked.
    board->setGenarateFunction([type] { return type; });
    settle();
    std::set<char> letters;
    for (const std::string& row : rows()) letters.insert(row.begin(), row.end());
    // The space comes from between the cells of a row. No dot is among the letters, so the board
    // has filled up.
    EXPECT_EQ(std::string(letters.begin(), letters.end()), " BGOPRY") << type;
  }
}

TEST_F(FallingTest, NothingFallsWhileTheBoardIsLockedOrActs) {
  load({.object = {"R", "."}});
  board->lock();
  frames(3);
  board->unlock();
  board->run(engine::wait(3 * kFrame));
  frames(2);
  // The lock is gone, but the wait that runs on the board holds the fall back until its third
  // frame.
  EXPECT_EQ(rows(), (Rows{"R", "."}));
  frames(1);
  EXPECT_EQ(rows(), (Rows{".", "R"}));

  board->lock();
  // The piece has had time to land, but a locked board does not look again whether anything falls,
  // so the last answer stays.
  seconds(1);
  EXPECT_TRUE(board->isFalling()) << "it is not asked again";
  EXPECT_FALSE(board->isFalling(nullptr));
}

TEST_F(FallingTest, ALockedCellWaitsAndItsLockEndsWithItsBoard) {
  load({.object = {"R", "."}});
  board->autoLockPos({0, 0}, 0.5f);
  // 0.5 seconds are 30 frames, so the cell is free in the 30th and not before.
  frames(29);
  EXPECT_EQ(rows(), (Rows{"R", "."}));
  frames(1);
  EXPECT_EQ(rows(), (Rows{".", "R"}));

  load({.object = {"R", "."}});  // while the fall has that cell locked
  frames(1);
  EXPECT_EQ(rows(), (Rows{".", "R"}));
}

TEST_F(FallingTest, TheBoardIsNotAtRestWhileAnEmptyCellWaitsForItsLock) {
  load({.object = {"."}, .refill = "RG"});
  frames(1);
  // The cell is still locked by the piece that has just come in, so the next one cannot enter yet.
  // The board must not take this pause for rest.
  board->removeObjectOf({0, 0});
  frames(1);
  EXPECT_TRUE(board->isLock());
}

TEST_F(FallingTest, LoopsOfPortalsHoldUpNoFrame) {
  const std::vector<MapObject> loop{portal({0, 0}, {0, 2})};
  Cell source = GameChessLayer::INVALID_POS;
  load({.object = {".", ".", "."}, .objects = loop});
  // The way up from (0, 1) leads to (0, 2), from there by the portal to (0, 0) and back to (0, 1).
  // The search has to notice that it has been there and give up.
  EXPECT_TRUE(board->isObstaclePos({0, 1}));
  EXPECT_FALSE(board->canBeFilledVertical({0, 1}));

  load({.object = {"|", "|", "."}, .legend = kPipe, .objects = {portal({0, 1}, {0, 2})}});
  // The two pipes feed each other, so following them upwards from (0, 0) never meets a piece.
  EXPECT_FALSE(board->getObjectFilledInto({0, 0}, source, true));

  load({.object = {"R", ".", ".", ".", "."}, .objects = loop});
  frames(1);
  // In one frame R passes the way out of the portal and gets to its entrance, where the model
  // stops instead of going round again.
  EXPECT_EQ(rows(), (Rows{".", ".", ".", ".", "R"}));
}

TEST_F(FallingTest, APieceGoesRoundALoopOnceAndThenRestsUntilTheNextLock) {
  load({.object = {". #", "R ."}, .objects = {portal({0, 0}, {0, 1})}});
  settle();
  EXPECT_EQ(rows(), (Rows{". #", "R ."}));

  // Locking and unlocking lets the board look for falls afresh, and the same round begins once
  // more.
  board->lock();
  board->unlock();
  frames(1);
  EXPECT_TRUE(board->isFalling());
}

TEST_F(FallingTest, ACellIsBlockedWhenNothingCanReachIt) {
  load({.object = {"X X X .",  //
                   "X X . X",  //
                   ". . X R"},
        .refill = "R"});
  std::string blocked;
  // Goes from the upper row down, so the text reads like the map. (1, 0) is open because a new
  // piece can come by (3, 2) and (2, 1), while (0, 0) has nothing but bricks above it and beside
  // that.
  for (int y = 2; y >= 0; --y)
    for (int x = 0; x < 4; ++x) blocked += board->isObstaclePos({x, y}) ? 'b' : '.';
  EXPECT_EQ(blocked,
            "bbb."
            "bb.b"
            "b.b.");
  EXPECT_TRUE(board->isObstaclePos({0, 3}));

  // With up to three ways into each cell the paths multiply from row to row. The search can end
  // only if it does not go through a cell again for every path.
  load({.object = Rows(40, ". . . . .")});  // more ways up than anybody could try one by one
  EXPECT_TRUE(board->isObstaclePos({2, 0}));
}

TEST_F(FallingTest, ForecastsOfWhatWillBeFilled) {
  load({.object = {"R X . X X",  //
                   "| . . . .",  //
                   ". . . . ."},
        .legend = kPipe,
        .refill = "R"});
  std::string fromAbove, filled;
  for (int x = 0; x < 5; ++x) {
    fromAbove += board->canBeFilledVertical({x, 0}) ? 'y' : 'n';
    filled += board->isPosBeFilled({x, 0}) ? 'y' : 'n';
  }
  // Column 0 gets R through the pipe and column 2 a new piece from the top. Columns 3 and 4 lie
  // under bricks and can count on the side only, which the second forecast includes.
  EXPECT_EQ(fromAbove, "ynynn");
  EXPECT_EQ(filled, "ynyyy");
}

TEST_F(FallingTest, WhatFollowsASlideComesOneFrameAfterIt) {
  load({.object = {"R ."}});
  engine::Node* sprite = at({0, 0})->getSprite();
  board->moveSpriteBy(sprite, kRight, 0.1f, engine::call([this] { note("after"); }));
  // 0.1 seconds are 6 frames: the sprite has arrived, but the call has to wait for the 7th.
  frames(6);
  expectShownAt(sprite, {1, 0});
  EXPECT_EQ(notes, "");
  frames(1);
  EXPECT_EQ(notes, "after");
}

}  // namespace
