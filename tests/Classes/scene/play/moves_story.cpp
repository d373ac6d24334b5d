/*
 * Plays single situations on a level's board and checks what becomes of the score, the move
 * counter, the effects, the banners and the board's lock. Each test enters a level, lays the
 * pieces it needs, sets them off by a swap, a crush or a direct call, and lets a measured time
 * pass before it looks. Those waits are part of the checks: too short and an effect has not begun,
 * too long and it has removed itself. Tests with several rounds on one level carry its score and
 * moves along, so they compare differences or settle the board in between.
 */
#include "Classes/scene/play/crush_effects.h"
#include "engine/draw/progress_node.h"
#include "engine/skeleton/skeleton.h"
#include "tests/Classes/scene/play/level_setting.h"

namespace {

constexpr int kBannerTag = 8899;

// Swapping (3, 1) down makes a row of so many carrots from (1, 0) on.
void prepareRow(Player& player, int length) {
  // The board is calmed first, because the fruits are laid over what that leaves.
  levels::calmBoard(player);
  // The fruit of column 3 is laid one row off and leaves a gap. For length 5 the cells are (1, 0),
  // (2, 0), (3, 1), (4, 0) and (5, 0), and the swap closes the row.
  for (int x = 1; x <= length; ++x) levels::put(player, {x, x == 3 ? 1 : 0}, "fruit_06_01");
}

std::string bannerOf(BaseGameLayer& level) {
  // A missing child and a child of another type both give null here, so an empty result means that
  // no banner is up.
  auto* banner = dynamic_cast<engine::Skeleton*>(level.childByTag(kBannerTag));
  return banner ? banner->currentAnimation(0) : "";
}

TEST(LevelMoves, AMatchCostsAMoveAndScoresByItsShape) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // The points do not grow evenly with the length: 100 a fruit for three, 110 for four and 300
    // for five.
    for (const auto& [length, points] : {std::pair{3, 300}, {4, 440}, {5, 1500}}) {
      prepareRow(player, length);
      // Both values run on from round to round, so they are read before each swap and only the
      // change is checked.
      const int moves = level.getSteps(), score = level.getScore();
      levels::swap(player, {3, 1}, {3, 0});
      player.wait(0.25f);
      EXPECT_EQ(level.getScore() - score, points) << length;
      EXPECT_EQ(player.text("score"), std::to_string(level.getScore()));
      EXPECT_EQ(player.text("moves"), std::to_string(moves - 1));
      if (length == 3) player.picture("level_match");
      levels::settle(player);
    }
    // Every effect has to remove itself; a single child left after this wait fails the test.
    player.wait(2);
    EXPECT_EQ(level.effectLayer().childCount(), 0u);
  });
}

TEST(LevelMoves, TwoSpecialFruitsShowOneEffectThatLeavesNothingBehind) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    const std::pair<const char*, const char*> kPairs[] = {{"fruit_01_02", "fruit_02_03"},
                                                          {"fruit_03_04", "fruit_02_02"},
                                                          {"fruit_04_04", "fruit_01_04"},
                                                          {"fruit_05_05", "fruit_01_05"},
                                                          {"fruit_11_01", "fruit_02_01"}};
    // The index is raised before use, so the pictures are numbered from 1 to 5.
    for (int index = 0; const auto& [moved, partner] : kPairs) {
      levels::calmBoard(player);
      levels::put(player, {3, 3}, moved);
      levels::put(player, {4, 3}, partner);
      levels::swap(player, {3, 3}, {4, 3});
      player.wait(0.25f);
      player.picture("level_combination_" + std::to_string(++index));
      levels::settle(player);
    }
    player.wait(2);
    EXPECT_EQ(level.effectLayer().childCount(), 0u);
  });
}

TEST(LevelMoves, EveryCrushHasItsAnimationAndTwoStartInAFrame) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // Kinds 2 to 15 make 14 requests in one go. At two a frame they need seven frames, so after
    // four frames some are still waiting, and nine frames are enough for all.
    for (int kind = 2; kind <= 15; ++kind)
      level.effects().addCreashEffect({320, 400}, static_cast<EffectKind>(kind), CrushEffects::kAnyColour);
    player.frame(4);
    const size_t started = level.effectLayer().childCount();
    player.frame();
    EXPECT_EQ(level.effectLayer().childCount(), started + 2);
    player.frame(4);
    EXPECT_EQ(level.effectLayer().childCount(), 15u);  // the star is two
    // The layer must be empty again, since the checks below count its children from one.
    player.wait(2);

    int shown = 0;
    for (const char* type : {"surface_01_01",        "top_01_01",      "top_04_01",
                             "obstacle_01_01",       "obstacle_02_01", "obstacle_03_01",
                             "obstacle_05_03",       "obstacle_06_02", "obstacle_07_01",
                             "obstacle_08_01",       "obstacle_13_02", "obstacle_16_02",
                             "obstacle_18_01",       "obstacle_19_02", "obstacle_22_01",
                             "obstacle_09_01",       "top_05_02",      "surfacecollect_02_01",
                             "surfacecollect_02_03", "obstacle_12_01"}) {
      // Spreads the 20 types over columns 0, 2, 4, 6 and rows 0, 1, 3, 5, 7. The tenth, with shown
      // at 9, gets column 9 % 4 * 2 = 2 and row 9 / 4 * 7 / 4 = 3 in whole numbers.
      level.effects().addCreashEleEffect(level.convertTileToLayerPos({shown % 4 * 2, shown / 4 * 7 / 4}),
                                         TileType(type));
      // No frame passes between request and check: these effects start at once, unlike the queued
      // ones above.
      EXPECT_EQ(level.effectLayer().childCount(), static_cast<size_t>(++shown)) << type;
    }
    player.wait(0.2f);
    player.picture("level_breakings");
  });
}

TEST(LevelMoves, LongCascadesArePraised) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    for (const auto& [groups, banner] :
         {std::pair{3, ""}, {5, "zxm_ts_zan"}, {6, "zxm_ts_wm"}, {8, "zxm_ts_bukesiyi"}}) {
      // The crashes of a round are reported without a frame between them, so they count as one
      // cascade.
      for (int i = 0; i < groups; ++i) level.onShapeCrash(Shape::plain, 3);
      player.wait(0.5f);
      EXPECT_EQ(bannerOf(level), banner);
      // An empty name marks the round too short for praise, which has nothing to picture.
      if (*banner) player.picture(std::string("level_praise_") + banner);
    }
    player.wait(1.2f);
    EXPECT_EQ(bannerOf(level), "");
  });
}

TEST(LevelMoves, StarsFlyToTheBar) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    const std::vector<int> ranks = level.getLevelInfo().getRank();
    const auto* bar = dynamic_cast<engine::ProgressNode*>(player.node("progress"));
    // The star pictures are siblings of the bar, with tags 20 to 22 for stars 0 to 2.
    const auto isLit = [&](int star) { return bar->parent()->childByTag(20 + star)->isVisible(); };
    level.setScore(ranks[0] / 2);
    EXPECT_NEAR(bar->percent(), 17.5, 0.1);
    level.setScore((ranks[1] + ranks[2]) / 2);
    EXPECT_NEAR(bar->percent(), 84, 0.1);
    EXPECT_EQ(level.getStars(), 2);
    // The score already counts two stars, but their pictures light up only once the flight is
    // over: still dark after 0.4 seconds, lit after 1.8.
    player.wait(0.4f);
    EXPECT_FALSE(isLit(0));
    player.picture("level_star");
    player.wait(1.4f);
    EXPECT_TRUE(isLit(0) && isLit(1) && !isLit(2));

    level.setCountedSteps(5);
    levels::playHint(player);
    player.picture("level_few_moves");
  });
}

TEST(LevelMoves, AButterflyFliesToItsTargetAndFreesTheBoardEvenWhenThatIsGone) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    for (const bool losesTarget : {false, true}) {
      levels::calmBoard(player);
      levels::put(player, {0, 7}, "obstacle_24_01");
      levels::put(player, {6, 0}, "obstacle_01_01");
      levels::put(player, {7, 7}, "fruit_11_01");  // a move is left
      levels::crush(player, {0, 7});
      // Long enough for the butterfly to be under way, short enough that its target still stands.
      // Both are asserted, because the rest of the round means nothing otherwise.
      player.wait(1);
      ASSERT_TRUE(level.board().isLock());
      ASSERT_EQ(typeAt(player, {6, 0}), "obstacle_01_01");
      // In this round the cell holds a fruit in any case, so what counts is that the board settles
      // though the target went during the flight.
      if (losesTarget) levels::put(player, {6, 0}, "fruit_06_01");
      if (!losesTarget) player.picture("level_butterfly");
      EXPECT_TRUE(levels::settle(player));
      EXPECT_NE(typeAt(player, {6, 0}), "obstacle_01_01");
    }
  });
}

TEST(LevelMoves, AButterflyWithoutAnyTargetDoesNotHoldTheBoard) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    // Chestnuts on all 64 cells leave the butterfly nothing to fly to.
    for (int tag = 0; tag < 64; ++tag) levels::put(player, level.board().tag2Pos(tag), kChestnut);
    levels::put(player, {0, 7}, "obstacle_24_01");
    level.onCrash(CrashKind::effect, level.board().getObjectOf({0, 7}), "");
    levels::put(player, {0, 7}, kChestnut);
    EXPECT_TRUE(level.checkOtherCrush());
    EXPECT_FALSE(level.board().isLock());
  });
}

TEST(LevelMoves, ABoardWithoutAMoveIsReshuffled) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    const int moves = level.getSteps();
    levels::calmBoard(player);
    // The calmed board offers no move, and touching it sets off the search that finds this out.
    level.board().touchChess();
    player.wait(0.5f);
    player.picture("level_no_moves");
    player.wait(0.8f);
    player.picture("level_reshuffle");
    player.wait(1.3f);
    EXPECT_FALSE(level.waitsForMove());
    EXPECT_TRUE(levels::settle(player));
    EXPECT_TRUE(level.board().isCrashAble());
    EXPECT_EQ(level.getSteps(), moves);
    // The reshuffle moves and fades the pieces, so each must end within one unit of its cell's
    // middle and fully opaque.
    for (const GameObject* piece : level.board().getAllObjects()) {
      EXPECT_LT(piece->getSprite()->position().distanceTo(level.board().middleOf(piece->getPos())), 1);
      EXPECT_EQ(piece->getSprite()->opacity(), 255);
    }
  });
}

TEST(LevelMoves, ATapBreaksALockOnlyAfterElevenSecondsOfIt) {
  play([](Player& player) {
    BaseGameLayer& level = enterPlainLevel(player);
    levels::playHint(player);
    // Time before the lock must not count. If it did, the first tap would come after 29 seconds
    // and break the lock too early; counted from the lock it comes after 9, and the second after
    // 11.
    player.letPass(20);
    level.holdBoard();
    player.letPass(9);
    levels::tapCell(player, {1, 1});
    EXPECT_TRUE(level.board().isLock());
    player.letPass(2);
    levels::tapCell(player, {1, 1});
    EXPECT_FALSE(level.board().isLock());
  });
}

TEST(LevelMoves, JuiceFliesToItsCounter) {
  play([](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::enter(player, levels::juiceStage(1));
    levels::calmBoard(player);
    for (const Cell cell : {Cell{2, 3}, Cell{4, 3}}) levels::put(player, cell, "obstacle_17_01");
    // Both are crushed with no wait between them, so two flights run together and each must count
    // once.
    for (const Cell cell : {Cell{2, 3}, Cell{4, 3}}) levels::crush(player, cell);
    player.wait(0.3f);
    EXPECT_EQ(level.getJuiceCounts(), 2);
    EXPECT_EQ(logic().getJuiceCounts(), 2);
    player.wait(1.2f);
    player.picture("level_juice_counter");
  });
}

}  // namespace
