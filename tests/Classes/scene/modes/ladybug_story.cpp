/*
 * Plays levels in which ladybugs are collected for a bear, new ones appear by a countdown, and
 * those that reach the top attack fruits below. The tests change a copy of the level's settings,
 * then either make real moves or call the level's own hooks for a finished move and for a ladybug
 * at the top. The hooks leave the ladybugs in place, which keeps the counts predictable.
 */
#include "Classes/config/element_catalogue.h"
#include "Classes/scene/modes/ladybug_level_layer.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

constexpr char kRedLadybug[] = "fruit_01_08";

LadybugLevelInfo& gardenLevel() { return copyOf<LadybugLevelInfo>(levels::ofMap("side_03")); }

// Returns a list of cells taken at the time of the call, so a caller can replace the pieces while
// it goes through the result.
std::vector<Cell> ladybugs(Player& player) {
  std::vector<Cell> cells;
  for (const GameObject* piece : levels::current(player).board().getAllObjects())
    if (levels::current(player).isCustomType(piece->getTileType())) cells.push_back(piece->getPos());
  return cells;
}

// They stay where they are, as the board hears of no move.
void pass(Player& player, int moves = 1) {
  // Tells only the level that a move is over and lets the board settle after each one, so that new
  // ladybugs have landed before the next count.
  for (int i = 0; i < moves; ++i) {
    levels::current(player).onMoveStep();
    levels::settle(player);
  }
}

void turnBack(Player& player, Cell ladybug) {
  // Keeps the kind of the fruit and changes only its variant, so the ladybug disappears without
  // being crushed or collected.
  levels::put(player, ladybug, TileType(typeAt(player, ladybug)).withVariant(fruit::kPlain).name());
}

void reportAtTop(Player& player, Cell cell) {
  // The tile is a local one that is never put on the board, so a test can report a ladybug from
  // any cell it likes.
  GameTile ladybug(cell, nullptr, {{"type", kRedLadybug}});
  levels::current(player).onMessage(BoardMessage::ladybugAtTop, 0, 0, &ladybug);
}

TEST(LadybugLevel, CrushedOnesFlyToTheBearUntilHeHasAll) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, gardenLevel());
    const int wanted = level.getTargetValue();
    EXPECT_EQ(wanted, gardenLevel().targetCounts);
    player.picture("ladybug_level");
    levels::crush(player, ladybugs(player).at(0));
    player.wait(1);
    player.picture("ladybug_flies_to_bear");
    player.waitUntil("it has arrived", [&] { return level.getLeftValue() < wanted; });
    levels::settle(player);

    level.setCountedSteps(1);
    // The single remaining move collects one more than the full target, so the surplus has to be
    // ignored and the goal must still be reached.
    moveCollecting(player, kRedLadybug, wanted + 1);
    EXPECT_EQ(level.getGameState(), GameState::goalReached);
    waitForState(player, GameState::bonusPause);
    EXPECT_EQ(level.getLeftValue(), 0);
    player.picture("ladybug_won");
  });
}

// With a countdown of 3, two come at a time and at most 3 may be there. An empty board gets its 2
// after a single move.
TEST(LadybugLevel, NewOnesComeByTheCountdownOrWhenNoneIsLeftAndNeverTooMany) {
  play([](Player& player) {
    LadybugLevelInfo& info = gardenLevel();
    info.flushCD = 3;
    info.flushCounts = 2;
    info.flushMax = 3;
    BaseGameLayer& level = levels::enter(player, info);
    for (const Cell cell : ladybugs(player)) turnBack(player, cell);
    pass(player);
    ASSERT_EQ(ladybugs(player).size(), 2u);
    const std::vector<PriorityCell> cells = readPriorities(level.board(), "ladybuglyPriority");
    // Compares with the priority of the second entry instead of with fixed cells, as cells of
    // equal priority can stand in for each other.
    for (const Cell cell : ladybugs(player)) {
      const auto entry = std::ranges::find(cells, cell, &PriorityCell::cell);
      ASSERT_NE(entry, cells.end());
      EXPECT_LE(entry->priority, cells[1].priority);
    }

    pass(player, 2);
    EXPECT_EQ(ladybugs(player).size(), 2u);
    // The third move ends the countdown. Two more would make 4, so the limit lets only one in.
    pass(player);
    EXPECT_EQ(ladybugs(player).size(), 3u);
    pass(player, 3);  // full, but the countdown begins again
    turnBack(player, ladybugs(player).at(0));
    pass(player, 2);
    EXPECT_EQ(ladybugs(player).size(), 2u);
    pass(player);
    EXPECT_EQ(ladybugs(player).size(), 3u);
  });
}

TEST(LadybugLevel, OneThatReachesTheTopAttacksAFruitInItsColumn) {
  play([](Player& player) {
    LadybugLevelInfo& info = gardenLevel();
    // The first name is unknown, so the attack has to pass on to the net. The check at the end
    // that there is no block shows that it stops there.
    info.atkTypes = {{"no such thing", "net", "mutBlock"}};
    BaseGameLayer& level = levels::enter(player, info);
    const Cell top{2, level.board().getLayerSize().height - 1};
    levels::put(player, top, "fruit_06_08");  // nothing else is orange, and the move is far below
    // Rows 0 and 1 get their fruit in column 5 and row 2 in column 6. The swap completes the
    // column of three.
    for (int y = 0; y < 3; ++y) levels::put(player, {5 + (y == 2), y}, "fruit_06_01");
    levels::swap(player, {6, 2}, {5, 2});
    player.node("escaped_ladybug");
    player.wait(1.4f);
    player.picture("ladybug_attacks");
    levels::settle(player);

    EXPECT_FALSE(player.sees("escaped_ladybug"));
    EXPECT_EQ(level.getLeftValue(), level.getTargetValue());
    ASSERT_EQ(tilesOf(player, "top", getFruitTypeByName("net")), 1);
    EXPECT_EQ((*level.board().getGameTileList("top")->begin())->getPosX(), top.x);
    EXPECT_EQ(tilesOf(player, "object", getFruitTypeByName("mutBlock")), 0);
  });
}

TEST(LadybugLevel, AnAttackTakesTheNearestColumnAndAFlyerWithoutOneGoes) {
  play([](Player& player) {
    LadybugLevelInfo& info = gardenLevel();
    info.atkTypes = {{"net"}};
    BaseGameLayer& level = levels::enter(player, info);
    for (const Cell cell : ladybugs(player))
      if (cell.y == 0) turnBack(player, cell);
    // From row 1 only row 0 lies below. The first attack covers column 3, so the second finds
    // nothing left there and takes the neighbouring column 2.
    for (const Cell covered : {Cell{3, 0}, Cell{2, 0}}) {
      reportAtTop(player, {3, 1});
      levels::settle(player);
      EXPECT_TRUE(level.board().getTopOf(covered));
    }

    // The level reads the same settings object, so new groups take effect while it runs. The 2
    // tiles expected on top are those of the two attacks above; a third would mean that something
    // was hit.
    const auto attacksNothing = [&](Cell from, const LadybugLevelInfo::Attacks& groups) {
      info.atkTypes = groups;
      reportAtTop(player, from);
      EXPECT_TRUE(levels::settle(player));
      EXPECT_FALSE(player.sees("escaped_ladybug"));
      EXPECT_EQ(tilesOf(player, "top", "top"), 2);
    };
    // In turn: no cell below the ladybug, no groups, a group without entries, and a group with an
    // unknown name only.
    attacksNothing({3, 0}, {{"net"}});
    attacksNothing({3, 5}, {});
    attacksNothing({3, 5}, {{}});
    attacksNothing({3, 5}, {{"no such thing"}});

    // Leaves the level half a second after a valid attack has begun, while it is still under way.
    info.atkTypes = {{"net"}};
    reportAtTop(player, {3, 5});
    player.wait(0.5f);
    leaveAtOnce(player);
  });
}

}  // namespace
