/*
 * Plays the booster bar on a plain board. Boosters that need a target lay a mask over the level
 * until a cell is tapped, while the others act on the tap itself. Each story sets the stock in
 * logic() before it enters the level, then compares stock, badges, moves and pieces afterwards.
 */
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/tool_mask_layer.h"
#include "framework/names/items.h"
#include "tests/Classes/scene/play/level_setting.h"

namespace {

// Adds the difference to what is there, so the stock ends at exactly this count: with 3 in stock,
// own(tool, 2) adds -1.
void own(int tool, int count) { logic().addtool(tool, count - logic().gettoolnum(tool), true, 0); }

void tapBooster(Player& player, int tool) {
  player.wait(0.45f);  // quicker taps are dropped
  player.tap("booster_" + std::to_string(tool));
}

// The tag of the badge that shows on a booster's frame.
BoosterBar::Badge badgeOf(Player& player, int tool) {
  // A booster's frame has the tag 100 plus its tool number, and its badges are children tagged 10
  // to 13. The lowest visible one is returned.
  const engine::Node* frame = levels::current(player).childByTag(100 + tool);
  for (int tag = 10; tag <= 13; ++tag)
    if (frame->childByTag(tag)->isVisible()) return static_cast<BoosterBar::Badge>(tag);
  player.fail("no badge shows");
}

TEST(Boosters, EachThatIsAimedCrushesItsCellsAndCostsNoMove) {
  play([](Player& player) {
    for (const int tool : kBoosters) own(tool, 2);
    BaseGameLayer& level = enterPlainLevel(player);
    // The counts are for an aim at cell 3, 3 on the 8 x 8 board. The cross bomb clears a row and a
    // column that share one cell: 8 + 8 - 1 = 15.
    const struct {
      int tool;
      size_t crushed;
      float untilPicture;
    } kCases[] = {{Item::hammer, 1, 0.55f}, {Item::crossBomb, 15, 0.7f}, {Item::magicWand, 13, 0.75f}};
    for (const auto& [tool, crushed, untilPicture] : kCases) {
      levels::calmBoard(player);
      // The pieces are listed before the tap, so those that drop in later can't be counted as
      // crushed.
      const auto before = level.board().getGameTileList("object")->all<GameObject>();
      tapBooster(player, tool);
      ASSERT_TRUE(player.showing<ToolMaskLayer>());
      player.picture("booster_mask_" + std::to_string(tool));
      levels::tapCell(player, {3, 3});
      EXPECT_FALSE(player.showing<ToolMaskLayer>());
      // One of the two is paid for as soon as the cell is accepted, before the strike is seen.
      EXPECT_EQ(logic().gettoolnum(tool), 1);
      player.wait(untilPicture);
      player.picture("booster_" + std::to_string(tool));
      const auto gone = [&] {
        return static_cast<size_t>(std::ranges::count_if(
            before, [&](const auto& piece) { return piece->crashMark == CrashMark::removed; }));
      };
      // Waits for the first removed piece only. The full number is expected at that same moment,
      // so all the cells must go together and not one after another.
      player.waitUntil(
          "it has struck", [&] { return gone() > 0; }, 2);
      EXPECT_EQ(gone(), crushed) << tool;
      EXPECT_TRUE(levels::settle(player));
    }
    // Three boosters were used, and the level still has all the moves it began with.
    EXPECT_EQ(level.getSteps(), level.getLevelInfo().getStep());
    EXPECT_EQ(level.boosters().usedCount(), 3);
  });
}

TEST(Boosters, ARefusedCellAndATouchBesideTheBoardCostNothing) {
  play([](Player& player) {
    own(Item::magicWand, 1);
    BaseGameLayer& level = enterPlainLevel(player);
    // A rainbow piece is a target the wand refuses. The booster stays armed after that, and the
    // player may aim again.
    levels::put(player, {3, 3}, kRainbow);
    tapBooster(player, Item::magicWand);
    levels::tapCell(player, {3, 3});
    player.waitForTip("toolerror");
    EXPECT_TRUE(level.boosters().isArmed());
    // This point lies beside the board. Touching it puts the booster away, and the level waits for
    // a move again with the stock unchanged.
    player.tapAt({320, 1000});
    player.waitUntilGone<ToolMaskLayer>(0.2f);
    EXPECT_TRUE(level.waitsForMove());
    EXPECT_EQ(logic().gettoolnum(Item::magicWand), 1);
  });
}

TEST(Boosters, ThreeMovesAndTheShuffleActAtOnce) {
  play([](Player& player) {
    own(Item::threeMoves, 1);
    own(Item::shuffle, 150);
    BaseGameLayer& level = enterPlainLevel(player);
    const int moves = level.getSteps();
    tapBooster(player, Item::threeMoves);
    EXPECT_EQ(logic().gettoolnum(Item::threeMoves), 0);
    EXPECT_EQ(badgeOf(player, Item::threeMoves), BoosterBar::Badge::buy);
    player.wait(0.4f);
    player.picture("booster_three_moves");
    levels::settle(player);
    EXPECT_EQ(level.getSteps(), moves + 3);

    // After long thought, a tap must not break into the whirlwind.
    levels::playHint(player);
    player.letPass(15);
    tapBooster(player, Item::shuffle);
    levels::tapCell(player, {1, 1});
    // The lock keeps the tapped cell from starting a move while the pieces are whirled about.
    EXPECT_TRUE(level.board().isLock());
    // A second tap during the shuffle must not cost another: 150 become 149, not 148.
    tapBooster(player, Item::shuffle);
    EXPECT_TRUE(levels::settle(player));
    EXPECT_EQ(logic().gettoolnum(Item::shuffle), 149);
  });
}

TEST(Boosters, ATimedOneIsUsedBeforeThoseInStock) {
  play([](Player& player) {
    own(Item::hammer, 2);
    // The timed hammer is an item of its own but shares the hammer's button. Using it leaves the 2
    // in stock, and the badge then changes from timed to count.
    logic().addtool(Item::timedHammer, 1, true, 0);
    enterPlainLevel(player);
    EXPECT_EQ(badgeOf(player, Item::hammer), BoosterBar::Badge::timed);
    player.picture("booster_timed");
    tapBooster(player, Item::hammer);
    levels::tapCell(player, {3, 3});
    EXPECT_TRUE(levels::settle(player));
    EXPECT_EQ(logic().gettoolnum(Item::hammer), 2);
    EXPECT_EQ(badgeOf(player, Item::hammer), BoosterBar::Badge::count);
  });
}

}  // namespace
