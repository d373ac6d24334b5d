/*
 * Plays juice levels, in which crushed fruits send drops into cups. Most tests order their own mix
 * of fruits on a borrowed map and then either report single crushes straight to the level or make
 * a real match. A reported crush leaves the board held, so a test that wants play to go on has to
 * unlock it. Drops need time to arrive, which is why the counts are read after a wait.
 */
#include "Classes/game/game_manage.h"
#include "engine/skeleton/skeleton.h"
#include "tests/story/levels.h"
#include "tests/story/story.h"

namespace {

// A juice level on a board without clearers.
const BaseLevelInfo& ordering(std::vector<std::string> elements, std::vector<int> counts) {
  // There is one static object, and each call overwrites it. A reference from an earlier call
  // therefore shows the newest order, so only one such level can be in use at a time.
  static OrderLevelInfo info;
  info = dynamic_cast<const OrderLevelInfo&>(levels::sideLine(1, 1));
  info.mapPathVec = levels::mainLine(7).mapPathVec;
  info.targetTypes = std::move(elements);
  info.targetCounts = std::move(counts);
  return info;
}

// The board stays locked, so that nothing else happens.
void hit(Player& player, const std::string& type, CrashKind kind, const std::string& cause) {
  // Reports the crush directly, which lets a test choose kind and cause freely. The piece is put
  // down anew each time, so whatever an earlier hit left in the cell does not matter.
  BaseGameLayer& level = levels::current(player);
  level.holdBoard();
  levels::put(player, {3, 3}, type);
  level.onCrash(kind, level.board().getObjectOf({3, 3}), cause);
}

TEST(JuiceLevel, OnlySomeCrushesGiveADrop) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, ordering({"cherry"}, {30}));
    // The causes decide here: a plain match or an effect of the wrong fruit gives nothing. Five of
    // the ten cases give one drop, so the 30 ordered end at 25.
    const struct {
      const char* type;
      CrashKind kind;
      const char* cause;
      int drops;
    } kCases[] = {
        {"fruit_01_01", CrashKind::match, "", 0},
        {"fruit_01_01", CrashKind::effect, "", 0},
        {"fruit_01_01", CrashKind::effect, "fruit_02_02", 0},
        {"fruit_01_01", CrashKind::effect, "obstacle_19_02", 0},
        {"fruit_02_02", CrashKind::effect, "fruit_01_02", 0},
        {"fruit_01_01", CrashKind::effect, "fruit_01_03", 1},
        {"fruit_01_01", CrashKind::effect, "fruit_11_01", 1},
        {"fruit_01_01", CrashKind::effect, "surface_05_01", 1},
        {"fruit_01_01", CrashKind::fullScreen, "", 1},
        {"fruit_01_02", CrashKind::neighbour, "", 1},
    };
    for (const auto& each : kCases) {
      const int left = level.getLeftValue();
      hit(player, each.type, each.kind, each.cause);
      // The drop must have been counted before the difference is taken, or it would be credited to
      // the next case.
      player.wait(1.8f);
      EXPECT_EQ(left - level.getLeftValue(), each.drops) << each.type << " by " << each.cause;
    }
    EXPECT_EQ(player.text("drops"), "25");
  });
}

TEST(JuiceLevel, AMatchWithASpecialFruitGivesADropForEachOfIt) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, ordering({"carrot"}, {10}));  // none falls in
    levels::calmBoard(player);
    // With the swap the three pieces stand in columns 1 to 3 of row 7, one of them special. Each
    // of the three gives a drop, and 10 falls to 7.
    levels::put(player, {1, 7}, "fruit_06_03");
    levels::put(player, {2, 7}, "fruit_06_01");
    levels::put(player, {4, 7}, "fruit_06_01");
    levels::swap(player, {4, 7}, {3, 7});
    player.wait(0.9f);
    player.picture("juice_drops");
    player.wait(2);
    EXPECT_EQ(level.getLeftValue(), 7);
    EXPECT_EQ(dynamic_cast<engine::Skeleton*>(player.node("glass"))->currentAnimation(101), "stand1");
  });
}

TEST(JuiceLevel, CupsThatFillTogetherAreDrunkInTurnAndThenTheLevelIsWon) {
  play([](Player& player) {
    // Four elements are ordered but only three cups stand, because the net gets none and is left
    // out of the target, too.
    BaseGameLayer& level = levels::enter(player, ordering({"cherry", "net", "pear", "grape"}, {1, 5, 1, 1}));
    EXPECT_EQ(player.all("cup").size(), 3u);
    EXPECT_EQ(level.getTargetValue(), 3);
    for (const char* type : {"fruit_01_01", "fruit_02_01", "fruit_05_01"})
      hit(player, type, CrashKind::fullScreen, "");
    EXPECT_EQ(level.getGameState(), GameState::goalReached);
    level.board().touchChess();
    level.board().unlock();
    // Each round waits for one cup to go and then half a second more, so two cups taken together
    // would fail. The win sequence must not begin before the last one, hence the step of -1
    // throughout.
    for (const size_t cups : {2u, 1u, 0u}) {
      player.waitUntil(
          "a cup is taken", [&] { return player.all("cup").size() == cups; }, 3);
      player.wait(0.5f);
      EXPECT_EQ(player.all("cup").size(), cups);
      EXPECT_EQ(level.getWinStep(), -1);
      if (cups == 2) player.picture("juice_drinking");
    }
    player.waitUntil(
        "the banner shows", [&] { return level.getWinStep() >= 0; }, 1.2f);
  });
}

TEST(JuiceLevel, TheClearersOfAFinishedColourDissolve) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, ordering({"carrot", "cherry"}, {1, 40}));
    // One carrot drop completes its order of 1. The clearer with the same number as that fruit,
    // 06, has to vanish, while the one with 02 stays.
    levels::put(player, {0, 0}, "surface_05_06");
    levels::put(player, {7, 0}, "surface_05_02");
    hit(player, "fruit_06_01", CrashKind::fullScreen, "");
    level.board().unlock();
    player.waitUntil(
        "it is gone",
        [&] {
          return !level.board().getGameTileOf("surface", {0, 0});
        },
        20);
    EXPECT_TRUE(level.board().getGameTileOf("surface", {7, 0}));
    EXPECT_TRUE(levels::settle(player));
  });
}

TEST(JuiceLevel, ShowsACupForEachFruit) {
  play([](Player& player) {
    levels::enter(player, levels::sideLine(4, 2));
    EXPECT_EQ(player.all("cup").size(), 3u);
    for (int i = 0; i < 3; ++i) levels::playHint(player);
    player.picture("juice");
  });
}

}  // namespace
