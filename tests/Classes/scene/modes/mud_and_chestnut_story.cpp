/*
 * Plays the levels of a hippo who orders mud and of a squirrel who orders chestnuts. The numbers
 * the customer shows are compared with what really lies on the board, before and after she has
 * come, and on through whole games played by hints. The chestnut tests also ask the level directly
 * which piece it would create next, as this is where it keeps its limits.
 */
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/scene/modes/customer.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

const Start kVeteran{.passed = 48};

Customer& waitForOrder(Player& player) {
  player.node("order");
  player.wait(0.6f);
  return *player.showing<Customer>();
}

// Adds up the hit points and not the tiles, so mud of two layers counts as 2.
int mudLayers(BaseGameLayer& level) {
  int layers = 0;
  for (const auto& mud : level.board().getGameTileList("surface")->all<Mud>()) layers += mud->getHp();
  return layers;
}

TEST(MudLevel, TheHippoWalksInAndCountsEveryLayer) {
  play(kVeteran, [](Player& player) {
    BaseGameLayer& level = levels::open(player, levels::mainLine(12));
    const int layers = mudLayers(level);
    // Makes sure that the level has mud of more than one layer, since otherwise counting tiles
    // would pass just as well.
    ASSERT_GT(layers, tilesOf(player, "surface", "surface_02"));
    EXPECT_EQ(level.getLeftValue(), layers);  // before she has come
    levels::waitForStart(player);
    const Customer& hippo = waitForOrder(player);
    EXPECT_NEAR(hippo.x(), windowCentre().x, 0.1);
    EXPECT_EQ(player.text("order/count"), std::to_string(mudLayers(level)));
    player.picture("mud_level");
    for (GameObject* piece : level.board().getAllObjects()) {
      // Checks both directions for every piece: one that lies on mud but cannot be crushed is no
      // good target, nor is one that lies elsewhere.
      const bool liesOnMud =
          dynamic_cast<Mud*>(level.board().getGameTileOf("surface", piece->getPos())) != nullptr;
      EXPECT_EQ(level.isBestCrashDest(piece), liesOnMud && piece->isCrashRuleEnable());
    }

    // Generous moves let the hints run until none can be played. After each one the remaining
    // order must equal the layers left on the board.
    level.setCountedSteps(99);
    while (levels::playHint(player)) ASSERT_EQ(level.getLeftValue(), mudLayers(level));
    EXPECT_EQ(level.getGameState(), GameState::goalReached);
    player.waitUntil("she dances", [&] { return performs(*hippo.getSkeleton(), "action_7_loop"); });
    EXPECT_EQ(mudLayers(level), 0);
    player.picture("mud_won");
    waitForState(player, GameState::bonus);
    leaveAtOnce(player);
  });
}

TEST(MudLevel, MudThatIsHitBeforeTheHippoComesIsNotOrdered) {
  play(kVeteran, [](Player& player) {
    BaseGameLayer& level = levels::open(player, levels::mainLine(6));
    player.frame(2);
    const int layers = mudLayers(level);
    // The level is open but has not started, so this hit lowers the order that is still to be made
    // and no piece flies to anyone.
    levels::crush(player, level.board().getGameTileList("surface")->all<Mud>().front()->getPos());
    EXPECT_FALSE(player.sees("flyingPiece"));
    levels::waitForStart(player);
    EXPECT_LT(level.getTargetValue(), layers);
    EXPECT_EQ(level.getLeftValue(), mudLayers(level));
  });
}

// Replaces the chestnuts by plain fruits instead of crushing them, so none counts as collected.
void takeChestnutsAway(Player& player) {
  for (const auto& chestnut : levels::current(player).board().getObjectsOfType(TileType(kChestnut)))
    levels::put(player, chestnut->getPos(), "fruit_06_01");
}

TEST(ChestnutLevel, ChestnutsComeBackWithinTheLimitUntilTheSquirrelHasAll) {
  play(kVeteran, [](Player& player) {
    auto& info = copyOf<SnackLevelInfo>(levels::mainLine(9));
    // The shares add up to 1: five times 0.14 and 0.3 for the last entry, which is the chestnut.
    info.fallProb = {0.14f, 0.14f, 0.14f, 0.14f, 0.14f, 0.3f};
    BaseGameLayer& level = levels::enter(player, info);
    const Customer& squirrel = waitForOrder(player);
    EXPECT_EQ(player.text("order/count"), "3");
    player.picture("chestnut_level");

    level.setCountedSteps(200);
    while (levels::playHint(player)) {
      // There is one chestnut on the board at least, and never more than the limit or than the
      // squirrel still needs.
      const int onBoard = tilesOf(player, "object", kChestnut);
      ASSERT_GE(onBoard, 1);
      ASSERT_LE(onBoard, std::min(info.flushMax, level.getLeftValue()));
    }
    player.waitUntil("it cheers", [&] { return performs(*squirrel.getSkeleton(), "action_7"); });
    player.wait(0.3f);
    player.picture("chestnut_won");
    waitForState(player, GameState::bonus);
    leaveAtOnce(player);
  });
}

TEST(ChestnutLevel, AnEmptyBoardGetsOneAndAFullOneNoneWhateverIsDrawn) {
  play(kVeteran, [](Player& player) {
    auto& info = copyOf<SnackLevelInfo>(levels::mainLine(9));
    // Every draw now points to a chestnut, so any other result comes from the limit. With none or
    // one on the board it is granted, with two a plain fruit takes its place.
    info.fallProb = {0, 0, 0, 0, 0, 1};
    BaseGameLayer& level = levels::open(player, info);  // no squirrel yet
    takeChestnutsAway(player);
    EXPECT_EQ(level.onCreateObject(), kChestnut);
    levels::put(player, {2, 4}, kChestnut);
    EXPECT_EQ(level.onCreateObject(), kChestnut);
    levels::put(player, {3, 4}, kChestnut);
    EXPECT_EQ(level.onCreateObject(), "fruit_01_01");

    // Crushing helps only below a chestnut. They lie at row 4 of columns 2 and 3: row 1 of column
    // 2 helps, row 5 is above, and column 4 has none. A cover in between, at row 3, ends the help.
    const auto helps = [&level](Cell cell) { return level.isBestCrashDest(level.board().getObjectOf(cell)); };
    EXPECT_TRUE(helps({2, 1}));
    EXPECT_FALSE(helps({2, 5}));
    EXPECT_FALSE(helps({4, 1}));
    levels::put(player, {2, 3}, "top_01_01");
    EXPECT_FALSE(helps({2, 1}));
  });
}

TEST(ChestnutLevel, ANumberedChestnutComesBackAtACellOfItsNumber) {
  play(kVeteran, [](Player& player) {
    BaseGameLayer& level = levels::enter(player, levels::mainLine(23));
    const FallParam first({0, 20}, {{"chestnutArray", 7}}), second({1, 20}, {{"chestnutArray", 8}});
    takeChestnutsAway(player);
    // Nothing has been collected yet, so neither cell owes a chestnut even though the board has
    // none.
    for (const FallParam* cell : {&first, &second}) EXPECT_NE(level.onCreateObjectEx(*cell), kChestnut);

    ChestnutObject chestnut({2, 0}, nullptr, {{"type", kChestnut}});
    chestnut.setNo(8);
    level.onCollect(&chestnut, 1);
    // The cell with number 7 is asked first and must not use up the chestnut that belongs to 8.
    // The second cell then gives it once and not again.
    EXPECT_NE(level.onCreateObjectEx(first), kChestnut);
    EXPECT_EQ(level.onCreateObjectEx(second), kChestnut);
    EXPECT_NE(level.onCreateObjectEx(second), kChestnut);
    leaveAtOnce(player);
  });
}

TEST(ChestnutLevel, ATeamsLevelOrdersTheChestnutsOfItsTarget) {
  play(kVeteran, [](Player& player) {
    const BaseLevelInfo& info = *levels::ofMode(LevelModeType::chestnut).back();
    // The target is changed to 7 and passed beside the level's own settings. The bubble then
    // counts up from 0 towards it, instead of down.
    TaskTarget target = info.getTaskTarget();
    target.targetCounts = {7};
    EXPECT_EQ(levels::enter(player, info, {.target = &target}).getLeftValue(), 7);
    waitForOrder(player);
    EXPECT_EQ(player.text("order/count"), "0/7");
  });
}

}  // namespace
