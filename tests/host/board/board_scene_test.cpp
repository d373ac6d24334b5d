/*
 * Plays small boards through the real scene, with made-up touches, and reads the rows back from
 * the board. A test calls show first, which writes the map file, creates the player and adds it to
 * the scene; the other helpers need that player. Time passes just when a test runs frames or
 * seconds, so the waits set how soon the board has to be done. Refill is tested on its own,
 * without a scene.
 */
#include "host/board/board_scene.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/log.h"
#include "host/board/refill.h"
#include "tests/board/board_fixture.h"

namespace host {
namespace {

using engine::TouchPhase;
using engine::Vec2;

// Too wide for the screen, so that the board is scaled. Its only move takes (2, 1) down.
const Rows kOneMove{"G B R Y P O G B Y P",  //
                    "R R Y P O G B Y P O"};

struct BoardSceneTest : BoardTest {
  void show(const BoardText& text, bool autoplay = false) {
    folder.put("TileMap/test.tmx", mapFileOf(text));
    player = BoardPlayer::create({"TileMap/test.tmx", {"cherry", "pear"}, {0.5f, 0.5f}}, autoplay);
    scene->addChild(player);
  }
  Rows shown() const { return rowsOf(*player->board(), "object", {}); }

  // Goes through the board's own conversion, so the point is right at any scale, and cells outside
  // the board work too.
  Vec2 onScreen(Cell cell) const {
    return player->board()->worldPoint(player->board()->spritePositionAt(cell, GameManage::kMiddle));
  }
  void finger(TouchPhase phase, Vec2 point) {
    engine::Input::get().touch(phase, 0, point);
    frames(3);
  }
  void tapAt(Vec2 point) {
    finger(TouchPhase::began, point);
    finger(TouchPhase::ended, point);
  }
  // The R from (2, 1) trades places with the Y below it and completes R R R in the bottom row.
  // These vanish, and G B Y fall from above into the gap. Row 1 of the text is the bottom one.
  void expectTheMoveMade() {
    seconds(0.7f);
    EXPECT_EQ(shown().at(1), "G B Y P O G B Y P O");
  }

  // Null until show has run.
  BoardPlayer* player = nullptr;
};

TEST_F(BoardSceneTest, TakesADrag) {
  show({.object = kOneMove});
  frames(3);
  // Without a scaled board the touches would not test the conversion from the screen.
  EXPECT_LT(player->board()->scale(), 0.7f);
  finger(TouchPhase::began, onScreen({2, 1}));
  finger(TouchPhase::moved, onScreen({2, 0}));
  finger(TouchPhase::ended, onScreen({2, 0}));
  expectTheMoveMade();
}

TEST_F(BoardSceneTest, TakesTwoTapsButNoneBesideTheBoard) {
  show({.object = kOneMove});
  frames(3);
  // Row -1 lies just below the board. The tap must select nothing, or it would count as the first
  // of the two taps that follow.
  tapAt(onScreen({0, -1}));
  EXPECT_TRUE(player->board()->getGameObjectsList().empty());
  tapAt(onScreen({2, 1}));
  tapAt(onScreen({2, 0}));
  expectTheMoveMade();
}

TEST_F(BoardSceneTest, PlaysByItself) {
  show({.object = kOneMove}, true);
  frames(6);
  expectTheMoveMade();
}

TEST_F(BoardSceneTest, ReshufflesWithoutAMove) {
  // No swap here makes three in a line, but R occurs four times, so another order of the same
  // pieces can offer a move.
  show({.object = {"R G B R", "B Y P G", "R G B R"}});
  GameManage* const first = player->board();
  seconds(0.5f);
  ASSERT_FALSE(first->isCrashAble());
  seconds(1.2f);
  // The pieces were rearranged on the same board, not on a new one.
  ASSERT_EQ(player->board(), first);
  EXPECT_TRUE(first->isCrashAble());
  EXPECT_TRUE(first->isTouchAble());
}

TEST_F(BoardSceneTest, BeginsAnewAtADeadEnd) {
  // Four pieces of four colours never make three alike, however they are shuffled, so only a new
  // board helps.
  show({.object = {"R G", "B Y"}});
  // Holding the first board keeps it alive after its removal, so it can still be asked for its
  // parent, and the new one cannot get the same address.
  const engine::Held<GameManage> first = player->board();
  seconds(1);
  EXPECT_NE(player->board(), first.get());
  EXPECT_EQ(first->parent(), nullptr);
}

TEST_F(BoardSceneTest, OpensEveryShippedMapAndNothingElse) {
  const auto maps = playableMaps();
  for (const char* place : {"assets/TileMap", "assets/activity/TileMap"}) {
    // Files with another extension pass by the first half of the condition.
    for (const auto& file : std::filesystem::directory_iterator(place))
      EXPECT_TRUE(file.path().extension() != ".tmx" || maps.contains(file.path().stem())) << file;
  }
  EXPECT_NE(createBoardScene({}), nullptr);
  engine::setLogLevel(engine::LogLevel::silent);
  // The last name is refused although its path leads back into a folder of maps.
  for (const char* name : {"", "nowhere", "../TileMap/main_01"})
    EXPECT_EQ(createBoardScene({name}), nullptr) << name;
}

TEST(Refill, GoesThroughTheListOfACellAndThenByTheLevel) {
  Refill refill({"", {"cherry", "pear"}, {1, 0}});
  const engine::ValueMap settings{{"fallType", "listQueue"}, {"fallCube", "coconut,pear"}, {"fallNum", 3}};
  std::vector<std::string> given;
  // Cell 0 gets coconut, pear and, as the list starts over, coconut again. That makes the 3 of
  // fallNum, and its fourth piece comes from the level, where {1, 0} leaves cherry. Cell 1 is
  // asked in between and begins the list for itself.
  for (const int x : {0, 0, 1, 0, 0}) given.push_back(refill.nextAt({{x, 0}, settings}));
  EXPECT_THAT(given, testing::ElementsAre("obstacle_06_01", "fruit_02_01", "obstacle_06_01", "obstacle_06_01",
                                          "fruit_01_01"));
}

}  // namespace
}  // namespace host
