// The levels of ice candies and of popsicles.

#include "Classes/game/game_manage.h"
#include "Classes/scene/modes/hidden_items_layer.h"
#include "Classes/scene/modes/popsicle_effects.h"
#include "framework/scene_manager.h"
#include "tests/Classes/scene/modes/boss_setting.h"
#include "tests/story/levels.h"
#include "tests/story/story.h"

namespace {

// The cast is to a reference, so a level of another mode throws std::bad_cast here instead of
// giving the tests a null layer.
HiddenItemsLayer& enter(Player& player, const BaseLevelInfo& info) {
  return dynamic_cast<HiddenItemsLayer&>(levels::enter(player, info));
}

// Takes the ice off a cell, and leaves the piece on it alone.
void melt(BaseGameLayer& level, Cell cell) {
  // A cell that has no ice is passed over, so melting the same cell twice does no harm. The board
  // is touched in either case.
  if (GameTile* ice = level.board().getGameTileOf("surface", cell)) level.board().removeTile(ice, true);
  level.board().touchChess();
}

// Walks the whole rectangle of the candy from its origin, columns first. The handle is taken by
// value, so it does not depend on the list of the level that it came from.
void uncover(BaseGameLayer& level, engine::Held<IceCandy> candy) {
  for (int x = 0; x < candy->getColumns(); ++x)
    for (int y = 0; y < candy->getRows(); ++y) melt(level, candy->getOrigin() + Cell{x, y});
}

void uncoverAll(HiddenItemsLayer& level) {
  // The loop runs over a copy of the list, because freeing a candy may change the list of the
  // level while its cells are still being melted.
  for (const auto& candy : std::vector(level.getCandies())) uncover(level, candy);
}

void waitForWin(Player& player, BaseGameLayer& level) {
  player.waitUntil(
      "the win is complete", [&] { return level.getGameState() == GameState::won; }, levels::kUntilDialog);
}

// Follows one candy of several cells from its first melted cell to its flight, then frees all the
// others with a single move left. The level has to contain a candy larger than one cell, as the
// search result is used without a check.
TEST(IceCandyLevel, ACandyIsFreeWithItsLastCellAndTheLastCandyWins) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::mainLine(17));
    const int all = level.getLeftValue();
    EXPECT_EQ(all, std::ssize(level.getCandies()));
    EXPECT_EQ(level.getTargetValue(), all);
    player.wait(1);
    player.picture("ice_candy");

    const engine::Held<IceCandy> large = *std::ranges::find_if_not(
        level.getCandies(), [](const auto& candy) { return candy->isSingleCell(); });
    GameTile* above = level.board().getObjectOf(large->getOrigin());
    // The piece over an iced cell of a candy is a preferred target. Once that cell is bare the
    // same piece no longer is, even though the rest of the candy is still frozen.
    EXPECT_TRUE(level.isBestCrashDest(above));
    melt(level, large->getOrigin());
    EXPECT_FALSE(level.isBestCrashDest(above));
    // One melted cell of several frees nothing, so the count may only drop after the next call has
    // bared the remaining cells.
    EXPECT_EQ(level.getLeftValue(), all);
    uncover(level, large);
    EXPECT_EQ(level.getLeftValue(), all - 1);
    player.wait(1.1f);
    player.picture("ice_candy_flight");

    level.setCountedSteps(1);
    uncoverAll(level);
    // The win is decided as soon as the last candy is free, while the count is read as zero only
    // after the wait that follows.
    EXPECT_TRUE(isWon(level.getGameState()));
    player.wait(3.3f);
    EXPECT_EQ(level.getLeftValue(), 0);
    player.picture("ice_candy_won");
    waitForWin(player, level);
  });
}

TEST(IceCandyLevel, CandiesFreedBeforeThePenguinsComeAreNotAskedFor) {
  play([](Player& player) {
    // Opens the level without waiting for its start, which leaves time to free a candy before the
    // orders are made. Of the 4 candies 3 are then left to ask for.
    auto& level = dynamic_cast<HiddenItemsLayer&>(levels::open(player, levels::mainLine(4)));
    ASSERT_EQ(level.getLeftValue(), 4);
    uncover(level, level.getCandies().front());
    levels::waitForStart(player);
    player.wait(1);
    EXPECT_EQ(level.getLeftValue(), 3);
    EXPECT_EQ(player.all("customer").size(), 4u);  // with the one that has the bubble
    uncoverAll(level);
    waitForWin(player, level);
  });
}

TEST(IceCandyLevel, AWaitingPenguinTakesThePlaceOfOneThatIsServed) {
  play([](Player& player) {
    const auto candidates = levels::ofMode(LevelModeType::iceCandy);
    // Picks the first level of this mode that asks for more than 5 candies, so that the row of six
    // customers is full from the start.
    const auto crowded = std::ranges::find_if(candidates, [](const BaseLevelInfo* info) {
      return info->getTaskTarget().getTargetCounts().at(0) > 5;
    });
    ASSERT_NE(crowded, candidates.end());
    HiddenItemsLayer& level = enter(player, **crowded);
    player.wait(1);
    EXPECT_EQ(player.all("customer").size(), 6u);
    uncover(level, level.getCandies().front());
    // The drop to 5 has to be seen first. Six customers are there already, so waiting for 6 alone
    // would succeed at once and prove nothing about the newcomer.
    player.waitUntil("one has left", [&] { return player.all("customer").size() == 5; });
    player.waitUntil("the next has come", [&] { return player.all("customer").size() == 6; });
  });
}

TEST(IceCandyLevel, ACandyRidesWithItsIceAndBlinksWhileThePlayerIdles) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::mainLine(17));
    // Looks for a candy whose conveyor leads on to another cell. Each candy of this level is
    // expected to lie on a conveyor, since the result is used without a null check.
    const auto onBelt = std::ranges::find_if(level.getCandies(), [&](const auto& candy) {
      return level.board().getConveyorOf(candy->getOrigin())->getOffsetOut() != kNoStep;
    });
    ASSERT_NE(onBelt, level.getCandies().end());
    const engine::Held<IceCandy> rider = *onBelt;
    const engine::Node& overlay = *rider->children().front();
    player.waitUntil(
        "it blinks", [&] { return overlay.opacity() == 255; }, 5);

    // Both cells are worked out before the move, because the origin of the rider changes with it.
    const Cell from = rider->getOrigin(), to = from + level.board().getConveyorOf(from)->getOffsetOut();
    levels::calmBoard(player);
    // Leaves a gap at column 2 of row 7. The swap brings the fruit from column 3 into it, which
    // makes a match of columns 0 to 2 and thus exactly one planned move.
    for (const Cell cell : {Cell{0, 7}, Cell{1, 7}, Cell{3, 7}}) levels::put(player, cell, "fruit_06_01");
    levels::swap(player, {3, 7}, {2, 7});
    levels::settle(player);
    EXPECT_EQ(rider->getOrigin(), to);
    // The cell and the drawn position are kept apart, so both are checked: the node must stand
    // within one unit of the middle of its new cell.
    EXPECT_LT(rider->position().distanceTo(level.board().middleOf(to)), 1);
    EXPECT_TRUE(rider->containPos(to));
    EXPECT_TRUE(level.board().getGameTileOf("surface", to));
  });
}

// Lays thick ice on two cells between two layers and checks that the arriving layer, which has
// thinner ice or none there, does not take it away.
TEST(PopsiclesLevel, LayerFollowsLayerAndNoCellLosesItsIce) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::sideLine(3, 1));
    GameManage& board = level.board();
    EXPECT_EQ(player.text("layers_to_come"), "2");
    player.picture("popsicles");

    // Thick ice where the next layer has thin ice, and where it has none.
    const engine::TileLayer* next = board.getLayerByPriority("surface", 1);
    std::vector<Cell> thick;
    // Finds one cell for each of the two kinds and stops at the first hit. Cells without a
    // conveyor are skipped, and the assertion below makes sure that both kinds were found.
    for (const std::string wanted : {"surface_01_01", ""})
      for (int tag = 0; tag < 72; ++tag) {
        const Cell cell = board.tag2Pos(tag);
        if (!board.getConveyorOf(cell) || board.getTypeByGid(board.getGidAt(next, cell)) != wanted) continue;
        thick.push_back(cell);
        break;
      }
    ASSERT_EQ(thick.size(), 2u);

    uncoverAll(level);
    player.wait(0.6f);
    player.picture("popsicles_free");
    player.waitUntil("the layer is empty", [&] { return level.getLeftValue() == 0; });
    // The old layer is empty and the board is locked but idle at this moment. Ice that was laid
    // earlier would have been at risk from the melting, and ice laid after the new layer has come
    // would prove nothing.
    player.waitUntil(
        "the seal blows",
        [&] { return board.getGameRecord()->getLock() && board.getUpdateState() == GameManage::State::idle; },
        20);
    for (const Cell cell : thick) levels::put(player, cell, "surface_01_02");
    player.wait(1.3f);
    player.picture("popsicles_blizzard");
    player.wait(1.3f);
    EXPECT_EQ(player.text("layers_to_come"), "1");
    EXPECT_EQ(level.getLeftValue(), 2);
    // Type and strength are both compared, since a tile could keep its name and still have lost
    // one of its 2 hit points.
    for (const Cell cell : thick) {
      const auto* ice = dynamic_cast<GameSurface*>(board.getGameTileOf("surface", cell));
      ASSERT_TRUE(ice);
      EXPECT_EQ(ice->getType(), "surface_01_02");
      EXPECT_EQ(ice->getHp(), 2);
    }
    levels::settle(player);
    player.wait(0.5f);
    player.picture("popsicles_second_layer");
  });
}

// Plays the same level twice. First the moves run out on the first layer, so the second must
// arrive before the offer. Then they run out on the last layer, where freeing everything wins.
TEST(PopsiclesLevel, TheLastMoveBringsTheNextLayerBeforeTheOfferAndWinsOnTheLastLayer) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::sideLine(1, 2));
    levels::runOutOfMoves(player);
    player.wait(0.2f);
    uncoverAll(level);
    player.waitUntil(
        "the offer is due", [&] { return level.getGameState() == GameState::offerDue; }, 30);
    EXPECT_EQ(player.text("layers_to_come"), "0");
    EXPECT_GT(level.getLeftValue(), 0);
    SceneManager::getInstance()->popScene();
    player.frame(2);

    HiddenItemsLayer& again = enter(player, levels::sideLine(1, 2));
    uncoverAll(again);
    // The moves may only be used up once the last layer has come, otherwise this would repeat the
    // first half of the test.
    player.waitUntil(
        "the last layer is there", [&] { return player.text("layers_to_come") == "0"; }, 30);
    levels::runOutOfMoves(player);
    player.wait(0.2f);
    uncoverAll(again);
    waitForWin(player, again);
  });
}

// Puts a map without popsicles into a copy of the level. An empty list must not count as a win: a
// hint can still be played, and the end of the moves leads to the offer.
TEST(PopsiclesLevel, AMapWithoutPopsiclesIsPlayedUntilTheMovesRunOut) {
  play([](Player& player) {
    SnackLevelInfo& info = copyOf<SnackLevelInfo>(levels::sideLine(1, 2));
    info.mapPathVec = {"TileMap/main_07.tmx"};
    player.expectLog("no popsicles");
    HiddenItemsLayer& level = enter(player, info);
    EXPECT_TRUE(level.getCandies().empty());
    EXPECT_TRUE(levels::playHint(player));
    levels::runOutOfMoves(player);
    waitForState(player, GameState::offerDue);
  });
}

TEST(PopsiclesLevel, APopsicleRidesItsRaft) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::ofMap("side_12"));
    const engine::Held<IceCandy> rider = level.getCandies().back();
    const Cell from = rider->getOrigin();
    // Two moves carry the rider one cell to the right, not two. Each round builds row 7, columns 5
    // to 7, by swapping the fruit at column 7 up from row 6.
    for (int moves = 0; moves < 2; ++moves) {
      levels::calmBoard(player);
      for (const Cell cell : {Cell{5, 7}, Cell{6, 7}, Cell{7, 6}}) levels::put(player, cell, "fruit_06_01");
      levels::swap(player, {7, 6}, {7, 7});
      levels::settle(player);
    }
    EXPECT_EQ(rider->getOrigin(), from + kRight);
    EXPECT_LT(rider->position().distanceTo(level.board().middleOf(from + kRight)), 1);
    player.picture("popsicles_raft");
  });
}

TEST(PopsiclesLevel, SpecialPopsiclesCrushTheirCells) {
  play([](Player& player) {
    HiddenItemsLayer& level = enter(player, levels::mainLine(4));  // 7 x 7
    // Places and sizes are in cells. On this board a line takes 7 pieces, and the 2 x 2 one takes
    // 14. The boom reaches one cell around itself: in the corner 2 x 2 = 4 remain, while the 2 x 1
    // one gets 4 x 3 = 12.
    const struct {
      const char* type;
      int x, y, columns, rows;
      int crushed;
    } kCases[] = {{"lolly", 2, 2, 1, 2, 0},        {"lollyLine", 2, 2, 1, 2, 7},
                  {"lollyLine", 2, 6, 2, 1, 7},    {"lollyLine", 2, 2, 2, 2, 14},
                  {"lollyBoom", 0, 0, 1, 1, 4},    {"lollyBoom", 2, 2, 2, 1, 12},
                  {"lollyRainbow", 2, 2, 1, 1, 10}};
    for (const auto& candy : level.getCandies()) candy->onConvey(nullptr, {20, 20});  // out of harm's way
    for (const auto& each : kCases) {
      SCOPED_TRACE(testing::Message() << each.type << " " << each.columns << "x" << each.rows);
      levels::calmBoard(player);
      // The object is described in map units, 90 to a cell. A popsicle at cell 2, 2 of size 1 x 2
      // gets x and y 180, width 90 and height 180.
      const engine::ValueMap object{{"type", each.type},
                                    {"x", each.x * 90},
                                    {"y", each.y * 90},
                                    {"width", each.columns * 90},
                                    {"height", each.rows * 90}};
      const engine::Held<IceCandy> popsicle =
          IceCandy::create(object, level.board(), IceCandy::Kind::popsicle);
      ASSERT_TRUE(popsicle);
      // The pieces are noted before the effect, so that those which vanish can be counted
      // afterwards by asking the board for each.
      const auto before = level.board().getGameTileList("object")->all<GameObject>();
      const int score = level.getScore();
      // While the board is held nothing falls in, and the count shows the effect alone. It is
      // unlocked at the end of each case, before the next one calms the board.
      level.holdBoard();
      removeOnePopsicle(level, *popsicle, "fruit_02_01");
      // The score is 100 for each cell covered, whatever the type: 400 for 2 x 2. It is read
      // before any time passes, so the crushed pieces have no share in it.
      EXPECT_EQ(level.getScore() - score, 100 * each.columns * each.rows);
      player.wait(0.15f);
      if (each.crushed >= 12) player.picture(std::string("popsicle_") + each.type);
      player.wait(0.8f);
      EXPECT_EQ(std::ranges::count_if(
                    before, [&](const auto& piece) { return !level.board().isOnBoard(piece.get()); }),
                each.crushed);
      level.board().touchChess();
      level.board().unlock();
      levels::settle(player);
    }
  });
}

}  // namespace
