/*
 * Runs conveyor turns on still boards and checks where belts, portals, paired magic cells and
 * rafts carry the tiles. A test lays a map from letters, start() lets the process begin its step
 * and lock the board, and finish() runs frames until the lock is gone and checks that each tile is
 * listed and shown at its own cell. The sprites travel first and the board's lists change at the
 * end, so tests that look at a step halfway use start() and frames() instead of convey().
 */
#include "Classes/game/processes/convey_process.h"

#include <random>

#include "Classes/game/pieces/juice_pot.h"
#include "Classes/splash/action_tags.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "tests/Classes/game/processes/process_fixture.h"

namespace {

const Legend kLegend{
    {'^', "conveyor_02_01"}, {'>', "conveyor_02_02"},       {'v', "conveyor_02_03"}, {'<', "conveyor_02_04"},
    {'r', "conveyor_05_01"}, {'m', "conveyor_06_01"},       {'n', "conveyor_06_02"}, {'i', "top_02_01"},
    {'s', "surface_01_01"},  {'w', "surfacecollect_01_01"}, {'l', "fruit_01_08"},    {'t', "obstacle_05_01"},
    {'p', "obstacle_12_01"}, {'c', "obstacle_14_01"},       {'h', "surface_03_01"},  {'Z', "obstacle_01_02"}};

MapObject exitTo(Cell belt, const std::string& target) { return {"conveyor", belt, {{"toPos", target}}}; }

// The raft follows the line by as many cells in a turn as moves says, and steps says after how
// many player moves it has a turn. With the line ending at 1,0 and moves = 2, a raft at 0,0 goes
// there and comes back.
MapObject route(Cell raft, std::vector<Cell> line, int moves = 1, int steps = 1) {
  return {.group = "conveyor",
          .cell = raft,
          .properties = {{"moves", std::to_string(moves)}, {"steps", std::to_string(steps)}},
          .line = std::move(line)};
}

class ConveyTest : public ProcessTest {
 public:
  void lay(BoardText text) {
    text.legend = kLegend;
    loadStill(text);
  }
  bool convey() { return turn<ConveyProcess>(); }
};

TEST_F(ConveyTest, ARingTurnsEveryLayerByOneAndTheModelChangesOnlyAtTheEnd) {
  lay({.object = {"R l", ". t"},
       .top = {"i .", ". ."},
       .surface = {". h", "s ."},
       .surfacecollect = {". .", ". w"},
       .conveyor = {"> v", "^ <"}});
  const engine::Held<GameObject> ladybug = at({1, 1});
  ASSERT_TRUE(start<ConveyProcess>());
  EXPECT_EQ(heard.reports,
            (Reports{"convey 0,0 to 0,1", "convey 1,0 to 0,0", "convey 0,1 to 1,1", "convey 1,1 to 1,0"}));
  // The sprite of the ladybug has reached the middle of cell 1,0, at 135,45 with cells 90 wide,
  // but the rows are still the old ones. They change together when the step ends.
  frames(12);
  EXPECT_EQ(rows(), (Rows{"R l", ". t"}));
  EXPECT_EQ(ladybug->getSprite()->position(), (engine::Vec2{135, 45}));

  EXPECT_NEAR(finish(), 0.05f, kAboutAFrame);
  EXPECT_EQ(rows(), (Rows{". R", "t l"}));
  EXPECT_EQ(rows("top"), (Rows{". i", ". ."}));
  EXPECT_EQ(rows("surface"), (Rows{"s .", ". h"}));
  EXPECT_EQ(rows("surfacecollect"), (Rows{". .", "w ."}));
  EXPECT_EQ(ladybug, at({1, 0}));
  EXPECT_FALSE(at({1, 1})->canTouch());
  EXPECT_EQ(pictureAt({1, 1}), "fruit_01_01");
  // A piece that is drawn by a paint node leaves its map picture empty, and a tree's picture has
  // another name than its type.
  EXPECT_EQ(pictureAt({1, 0}), kNoPicture);
  EXPECT_EQ(pictureAt({0, 0}), "obstacle_05_00");
}

// A target cell is overwritten even by a gap: R . l on two belts becomes . R . and the l is lost.
// When two belts push into one cell, a piece beats a gap, and of two pieces the one from the later
// cell stays. A belt whose target is a hole, off the board or unreadable keeps its piece.
TEST_F(ConveyTest, WhereThingsEndUp) {
  const struct {
    const char* name;
    BoardText text;
    Rows after;
  } cases[] = {
      {"the start gets nothing", {.object = {"R G ."}, .conveyor = {"> > ."}}, {". R G"}},
      {"the end pushes onto a piece", {.object = {"R G l"}, .conveyor = {"> > ."}}, {". R G"}},
      {"the end pushes a gap onto a piece", {.object = {"R . l"}, .conveyor = {"> > ."}}, {". R ."}},
      {"off the board on the right", {.object = {". .", "R G"}, .conveyor = {". .", ". >"}}, {". .", "R G"}},
      {"off the board on the left", {.object = {"R G"}, .conveyor = {"< ."}}, {"R G"}},
      {"into a hole", {.object = {"R #"}, .conveyor = {"> ."}}, {"R #"}},
      {"a portal",
       {.object = {"R G l"}, .conveyor = {"> > >"}, .objects = {exitTo({2, 0}, "0,0")}},
       {"l R G"}},
      {"a portal to itself",
       {.object = {"l ."}, .conveyor = {"> ."}, .objects = {exitTo({0, 0}, "0,0")}},
       {"l ."}},
      {"a portal to a hole",
       {.object = {"R . #"}, .conveyor = {"> . ."}, .objects = {exitTo({0, 0}, "2,0")}},
       {"R . #"}},
      {"a portal to nonsense",
       {.object = {"R ."}, .conveyor = {"> ."}, .objects = {exitTo({0, 0}, "1")}},
       {"R ."}},
      {"two belts meet", {.object = {"l . G"}, .conveyor = {"> . <"}}, {". G ."}},
      {"a piece meets a gap", {.object = {"R G ."}, .conveyor = {"> . <"}}, {". R ."}},
      {"magic pairs", {.object = {"R B l ."}, .conveyor = {"m n m n"}}, {"l . R B"}},
      {"a magic cell alone", {.object = {"R G"}, .conveyor = {"m n"}}, {"R G"}},
      {"three magic cells", {.object = {"R G B"}, .conveyor = {"m m m"}}, {"G R B"}},
      {"a raft",
       {.object = {"l # #"}, .conveyor = {"r . ."}, .objects = {route({0, 0}, {{2, 0}}, 2)}},
       {"# # l"}},
      {"a raft follows another",
       {.object = {"R . #"},
        .conveyor = {"r r ."},
        .objects = {route({0, 0}, {{1, 0}}), route({1, 0}, {{2, 0}})}},
       {"# R ."}},
      {"a raft goes there and back",
       {.object = {"l #"}, .conveyor = {"r ."}, .objects = {route({0, 0}, {{1, 0}}, 2)}},
       {"l #"}},
      {"a raft would leave the board",
       {.object = {"# #", "# R"}, .conveyor = {". .", ". r"}, .objects = {route({1, 0}, {{2, 0}})}},
       {"# #", "# R"}},
      {"a raft without a line",
       {.object = {"R #"}, .conveyor = {"r ."}, .objects = {{"conveyor", {0, 0}, {{"steps", "1"}}}}},
       {"R #"}},
      {"a belt feeds a raft that leaves",
       {.object = {"l . #"}, .conveyor = {"> r ."}, .objects = {route({1, 0}, {{2, 0}})}},
       {". # ."}},
  };
  // Magic cells of one type swap in pairs: in R B l . the cells 0 and 2 swap, then 1 and 3, which
  // gives l . R B. A third cell of the same type finds no partner. A raft takes its ground along
  // and leaves a hole, so a piece that a belt pushes onto the cell it leaves is lost.
  for (const auto& [name, text, after] : cases) {
    SCOPED_TRACE(name);
    lay(text);
    convey();
    EXPECT_EQ(rows(), after);
  }
}

TEST_F(ConveyTest, APortalLetsOutOnOneSideAndInOnTheOther) {
  lay({.object = {". . .", ". . R"}, .conveyor = {"v . .", ". . >"}, .objects = {exitTo({2, 0}, "0,1")}});
  const engine::Held<engine::Sprite> sprite = at({2, 0})->getSprite();
  start<ConveyProcess>();
  EXPECT_EQ(heard.reports.front(), "convey 2,0 to 0,1 by portal");
  frames(3);
  // Cell 2,0 has its middle at x = 225, so the sprite first leaves to the right, as its belt
  // points. It then comes in above y = 135, the middle of 0,1, because the belt there runs down.
  EXPECT_GT(sprite->x(), 225);
  frames(3);
  EXPECT_FLOAT_EQ(sprite->x(), 45);
  EXPECT_GT(sprite->y(), 135);
}

TEST_F(ConveyTest, LayersAreClippedForTheStepAndThenDrawnAsBefore) {
  lay({.object = {"R G"}, .conveyor = {"> <"}});
  const auto before = board->children();
  // The second round shows that the layers went back to the same places in the drawing order, so
  // that another step can start from there.
  for (int round = 0; round < 2; ++round) {
    start<ConveyProcess>();
    EXPECT_EQ(board->getLayer("top")->parent(), board->getClippingNode());
    EXPECT_EQ(board->getPaintLayer("object")->parent(), board->getClippingNode());
    EXPECT_EQ(board->getHideLayer()->parent(), board->getClippingNode());
    finish();
    EXPECT_EQ(board->children(), before);
    EXPECT_EQ(board->getLayer("object")->parent(), board->getClippingNode());
  }
}

TEST_F(ConveyTest, AShakeGoesWithItsPotAndAChestnutIsCollected) {
  lay({.object = {"p R c"}, .conveyor = {"> > >"}, .objects = {exitTo({2, 0}, "0,0"), basket({0, 0})}});
  // The shake is an action on the piece, so it has to run at 1,0 after the step and not on the
  // chestnut that arrives at 0,0 through the portal.
  at<JuicePot>({0, 0})->triggleBomb();
  convey();
  EXPECT_TRUE(at({1, 0})->runs(kIdleTag));
  EXPECT_FALSE(at({0, 0})->runs(kIdleTag));
  settle();
  EXPECT_EQ(heard.startingWith("collect"), Reports{"collect obstacle_14_01 at 0,0"});
  EXPECT_EQ(rows(), Rows{". p R"});
}

TEST_F(ConveyTest, APieceThatIsCrushedOnItsWayIsGoneAndTheBoardUnlocks) {
  // The short delay runs out during the step, the long one after it. In both cases G arrives at
  // 0,0 and the crushed R must not come back at 1,0.
  for (const float delay : {0.05f, 1.0f}) {
    lay({.object = {"R G"}, .conveyor = {"> <"}});
    start<ConveyProcess>();
    board->crashFromTop(at({0, 0}), delay, CrashKind::effect, "", "");
    finish();
    EXPECT_EQ(rows(), Rows{"G ."}) << delay;
  }
}

TEST_F(ConveyTest, ABoardMayGoInMidStep) {
  lay({.object = {"R l"}, .conveyor = {"> <"}});
  const engine::Held<GameObject> piece = at({1, 0});
  start<ConveyProcess>();
  frames(3);
  lay({.object = {"R"}});
  frames(30);
  // The fixture still holds the process of the old board, so a count of one shows that neither
  // that process nor a running action keeps the piece.
  EXPECT_EQ(piece->referenceCount(), 1);
}

TEST_F(ConveyTest, WallsCountWhereARaftHasBroughtGround) {
  lay({.object = {"R # # #"},
       .conveyor = {"r . . ."},
       .objects = {route({0, 0}, {{2, 0}}, 2), wall({2, 0}, {3, 0})}});
  // At first both cells are holes and the wall between them has no effect. The raft then brings
  // ground to 2,0, and from that moment the wall separates the cells.
  EXPECT_TRUE(board->isLinkable({2, 0}, {3, 0}));
  start<ConveyProcess>();
  // Each cell of the path takes 0.18 s and the step ends 0.1 s later: 0.46 s for two cells,
  // announced by one report for the whole path.
  EXPECT_NEAR(finish(), 2 * 0.18f + 0.1f, kAboutAFrame);
  EXPECT_EQ(heard.reports, Reports{"path 0,0 to 2,0"});
  EXPECT_FALSE(board->isLinkable({2, 0}, {3, 0}));
}

// Swapping the last two of R R G R makes R R R, and the refill leaves G G R G. The same swap then
// makes G G G, and the second refill restores R R G R.
TEST_F(ConveyTest, RaftsAndMagicCellsWaitForTheirMove) {
  // The upper row offers the same swap again and again.
  play({.object = {"R R G R", "# # # #", "X # X Z", "X # # #"},
        .conveyor = {". . . .", ". . . .", "r . m m", "r . . ."},
        .legend = kLegend,
        .objects = {route({0, 1}, {{1, 1}}, 1, 2),
                    route({0, 0}, {{1, 0}}, 1, 0),
                    {"conveyor", {3, 1}, {{"steps", "3"}}}},
        .refill = "GGR RRG"});
  // The raft with steps = 2 moves after moves 2 and 4, back on the second occasion, and the magic
  // cells with steps = 3 swap after move 3. The raft with steps = 0 stays in the bottom row.
  for (const char* expected : {"X # X Z", "# X X Z", "# X Z X", "X # Z X"}) {
    move({2, 3}, {3, 3});
    EXPECT_EQ(rows()[2], expected) << "move " << board->getMoveCount();
    EXPECT_EQ(rows()[3], "X # # #");
  }
}

TEST_F(ConveyTest, AnyMixLeavesASoundBoard) {
  constexpr int kSide = 4;
  engine::setLogLevel(engine::LogLevel::silent);  // these maps are full of mistakes
  std::mt19937 random(5);
  const auto anyRows = [&](const std::string& letters) {
    Rows made(kSide);
    for (std::string& row : made)
      while (row.size() < kSide) row += letters[random() % letters.size()];
    return made;
  };
  // Coordinates run from 0 to 4 on a board of 4 by 4, so some targets lie just outside it.
  const auto anyCell = [&] { return Cell{int(random() % (kSide + 1)), int(random() % (kSide + 1))}; };

  for (int round = 0; round < 40 && !HasFailure(); ++round) {
    BoardText text{.object = anyRows("RGl.."),
                   .top = anyRows("i.."),
                   .surface = anyRows("hs.."),
                   .conveyor = anyRows("^>v<rrmn.##")};
    for (int tag = 0; tag < kSide * kSide; ++tag) {
      const int row = tag / kSide, x = tag % kSide;
      // The tag counts the text rows from the top, whereas y counts from the bottom.
      const Cell cell{x, kSide - 1 - row}, target = anyCell();
      const char ground = text.conveyor[row][x];
      // A hole carries no tiles, so whatever the random rows put there is taken out before
      // loading.
      if (ground == '#') text.object[row][x] = text.top[row][x] = text.surface[row][x] = '.';
      if (ground == 'r') text.objects.push_back(route(cell, {target}, 1 + int(random() % 3)));
      if (ground == '>')
        text.objects.push_back(exitTo(cell, std::to_string(target.x) + ',' + std::to_string(target.y)));
    }
    SCOPED_TRACE(round);
    lay(text);
    const engine::Held process = ConveyProcess::create(board.get());
    // One process takes four turns in a row, so anything it failed to reset after a step would
    // show in the next. A turn without movement sets no lock, and finish() then returns at once.
    for (int step = 0; step < 4; ++step) {
      process->handle();
      finish();
      for (const GameObject* piece : board->getAllObjects()) {
        EXPECT_EQ(piece->canTouch(), !board->getTopOf(piece->getPos()));
        EXPECT_EQ(pictureAt(piece->getPos()), piece->paintNode() ? kNoPicture : piece->getType());
      }
    }
  }
}

}  // namespace
