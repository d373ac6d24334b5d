/*
 * Plays levels whose road runs over several maps, and checks what shows when one page gives way to
 * the next. Emptying the road sends the koala off, which lowers the count of pages left and brings
 * up another board; on the last page it wins the level. As level.board() is a different board
 * after each change, the helpers ask for it anew.
 */
#include "Classes/game/processes/placing.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/play/board_border.h"
#include "tests/Classes/scene/modes/boss_setting.h"

namespace {

// Works on a copy of side_04a's info, with its pages replaced: "side_04b" becomes
// "TileMap/side_04b.tmx". Whether such a map exists is not checked here, which one test makes use
// of.
SnackLevelInfo& pathOver(std::vector<std::string> maps) {
  SnackLevelInfo& info = copyOf<SnackLevelInfo>(levels::ofMap("side_04a"));
  for (std::string& map : maps) map = "TileMap/" + map + ".tmx";
  info.mapPathVec = maps;
  return info;
}

// Discards the tiles directly instead of by moves. A test that needs a spent move has to call
// onMoveStep itself, before the road is cleared.
void clearRoad(Player& player) {
  GameManage& board = levels::current(player).board();
  for (const char* layer : {"surfacecollect", "top"})
    for (GameTile* tile : *board.getGameTileList(layer)) discardTile(board, tile);
  board.touchChess();
}

void expectKoalaOnThePageInView(BaseGameLayer& level) {
  EXPECT_LT(level.board().position().distanceTo(getChessPosition(level.board())), 0.5f);
  // A failed assertion leaves only this helper, which keeps the next line from using a null koala;
  // the calling test goes on.
  ASSERT_TRUE(level.board().getCoala());
  EXPECT_TRUE(level.board().getCoala()->paintNode()->isVisible());
}

TEST(PathLevel, TheViewPansOverAllPagesAndTheKoalaWalksThemInTurn) {
  play([](Player& player) {
    BaseGameLayer& level = levels::open(player, levels::ofMap("side_09a"));
    const engine::Vec2 home = getChessPosition(level.board());
    const engine::Vec2 away = level.board().position();
    // With three pages the first board starts 2 * 640 = 1280 to the left of its resting place, so
    // that the last page is in view.
    EXPECT_EQ(away, (home - engine::Vec2{2 * 640, 0}));  // both exits are on the right
    EXPECT_EQ(level.getTargetValue(), 3);
    player.waitUntil("the view pans", [&] { return level.board().position() != away; });
    player.wait(2.2f);
    EXPECT_FALSE(level.waitsForMove());
    player.picture("path_preview");
    levels::waitForStart(player);
    player.wait(0.5f);
    player.picture("path_level");

    for (const int left : {2, 1}) {
      expectKoalaOnThePageInView(level);
      // The old board is held because level.board() already gives the next one when its koala and
      // its parent are asked for below.
      const engine::Held<GameManage> old = &level.board();
      clearRoad(player);
      player.waitUntil("the koala leaves", [&] { return old->getCoala()->paintNode()->scale() < 0.9f; });
      EXPECT_FALSE(level.waitsForMove());
      player.waitUntil("the next page is due", [&] { return level.getLeftValue() == left; });
      player.wait(0.6f);
      player.picture("path_change_" + std::to_string(left));
      levels::settle(player);
      EXPECT_FALSE(old->parent());

      // The new page counts moves and is refilled.
      const int steps = level.getSteps();
      // The hinted swap takes pieces away, so a count that is no lower afterwards shows that the
      // page was refilled.
      const int pieces = tilesOf(player, "object", "");
      levels::playHint(player);
      EXPECT_EQ(level.getSteps(), steps - 1);
      EXPECT_GE(tilesOf(player, "object", ""), pieces);
    }
    expectKoalaOnThePageInView(level);
    clearRoad(player);
    waitForState(player, GameState::bonusPause);
    player.picture("path_won");
  });
}

TEST(PathLevel, TheLastMoveMayChangeThePageAndExtraMovesCheerTheKoalaUp) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, pathOver({"side_04a", "side_04b"}));
    // The only step is spent before the road is cleared, so the page changes with no moves left.
    // One of two pages remains, and the offer of more moves comes instead of a win.
    level.setCountedSteps(1);
    level.onMoveStep();
    clearRoad(player);
    waitForState(player, GameState::offerDue);
    EXPECT_EQ(level.getLeftValue(), 1);
    const engine::Skeleton& koala = *skeletonOf(*level.board().getCoala());
    EXPECT_THAT(koala.currentAnimation(0), testing::StartsWith("lose"));
    buyFiveMoves(player);
    EXPECT_EQ(koala.currentAnimation(0), "stand");
    player.wait(1);

    // The same last move on the last page wins, and with no step left over the win step is 0.
    level.setCountedSteps(1);
    level.onMoveStep();
    clearRoad(player);
    waitForState(player, GameState::won);
    EXPECT_EQ(level.getWinStep(), 0);
  });
}

TEST(PathLevel, APageThatDoesNotLoadIsLeftOutAndASecondArrivalIsIgnored) {
  play([](Player& player) {
    player.expectLog("missing");
    BaseGameLayer& level = levels::enter(player, pathOver({"side_04a", "missing"}));
    EXPECT_EQ(level.getTargetValue(), 1);
    player.wait(0.5f);
    expectKoalaOnThePageInView(level);
    levels::win(player);
    // The level is already won here, so this repeats the koala's arrival; the level must still
    // reach its won state.
    level.onMessage(BoardMessage::coalaAtExit, 0, 0, level.board().getCoala());
    waitForState(player, GameState::won);
  });
}

TEST(PathLevel, APageWithoutAKoalaCanBePlayedAndLeft) {
  play([](Player& player) {
    BaseGameLayer& level = levels::open(player, pathOver({"main_07", "side_04a", "side_04b"}));
    EXPECT_GT(level.board().y(), 720);  // without an exit, the next page lies below
    levels::waitForStart(player);
    EXPECT_TRUE(levels::playHint(player));
    // With no koala to walk off, the message is sent by hand, with null in the koala's place.
    level.onMessage(BoardMessage::coalaAtExit, 0, 0, nullptr);
    player.frame(2);
    levels::settle(player);
    expectKoalaOnThePageInView(level);

    clearRoad(player);
    // The count goes from 3 over 2 to 1, and the level is left right then, without waiting for the
    // new page to settle.
    player.waitUntil("the view pans on", [&] { return level.getLeftValue() == 1; });
    leaveAtOnce(player);
  });
}

TEST(PathLevel, ButterfliesPreferPiecesOnTheRocksInTheRoad) {
  play([](Player& player) {
    BaseGameLayer& level = levels::enter(player, levels::ofMap("side_04a"));
    const GameManage& board = level.board();
    // Only the piece at {3, 3} is preferred: its neighbours are not, nor is the road's own tile in
    // the same cell.
    EXPECT_TRUE(level.isBestCrashDest(board.getObjectOf({3, 3})));
    EXPECT_FALSE(level.isBestCrashDest(board.getObjectOf({5, 3})));
    EXPECT_FALSE(level.isBestCrashDest(board.getObjectOf({3, 4})));
    EXPECT_FALSE(level.isBestCrashDest(board.getGameTileOf("surfacecollect", {3, 3})));
  });
}

}  // namespace
