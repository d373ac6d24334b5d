/*
 * Follows a level from its opening to the first moment it takes a move, and checks the goal tip,
 * the chosen boosters, the border and the place of the upper labels. The start runs in a fixed
 * order: boosters, tip, buttons, board. ZkButton::m_touchFlag is shared by all buttons, so a level
 * that turns it off has to turn it on again, even if it goes before its start is over. Tests that
 * visit several levels pop each scene and run two frames before they open the next.
 */
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/play/start_boosters.h"
#include "engine/java/system_properties.h"
#include "framework/scene_manager.h"
#include "framework/views/zk_button.h"
#include "tests/Classes/scene/play/level_setting.h"

namespace {

TEST(LevelStart, TheTipHoldsThenTheBoardAndTheButtonsOpen) {
  play([](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::open(player, levels::mainLine(3));
    player.tapAt(windowCentre());  // too early to send it off
    // The early tap must have had no effect, so the tip still stands after almost two seconds.
    player.wait(1.9f);
    EXPECT_THAT(player.text("txt_1"), testing::HasSubstr("3"));
    EXPECT_TRUE(player.sees("img_1"));
    EXPECT_FALSE(player.sees("img_2"));
    player.picture("level_goal");

    player.waitUntilGone<GameTargetTip>(0.8f);
    // The buttons come back in the first 0.6 seconds after the tip has gone and the board in the
    // next 0.6, so there is a moment when buttons work but no move is taken yet.
    EXPECT_FALSE(ZkButton::m_touchFlag);
    player.wait(0.6f);
    EXPECT_TRUE(ZkButton::m_touchFlag);
    EXPECT_FALSE(level.waitsForMove());
    player.wait(0.6f);
    EXPECT_TRUE(level.waitsForMove());
    EXPECT_EQ(player.text("moves"), std::to_string(level.getLevelInfo().getStep()));
    EXPECT_EQ(player.text("level_name"), engine::fillText(EvtLayer::getzhstr("levelnum"), {3}));
    player.picture("level");
  });
}

TEST(LevelStart, EachModeHasItsTip) {
  play([](Player& player) {
    for (int mode = 0; mode <= 10; ++mode) {
      GameTargetTip* tip = GameTargetTip::create(static_cast<LevelModeType>(mode), 4);
      int downCalls = 0;
      // The callback refers to a local of this round, which works because the round waits until
      // the tip is gone.
      tip->setDownCall([&downCalls] { ++downCalls; });
      tip->startMove();
      player.open(tip);
      player.wait(0.5f);
      player.picture("level_goal_" + std::to_string(mode));
      player.tapAt(windowCentre());
      // The second tap meets a tip that is already leaving and must not report it again.
      player.tapAt(windowCentre());
      player.waitUntilGone<GameTargetTip>(0.3f);
      EXPECT_EQ(downCalls, 1);
    }
  });
}

TEST(LevelStart, ChosenBoostersFlyInBeforeTheTip) {
  play([](Player& player) {
    levels::useStandInMode();
    BaseGameLayer& level = levels::open(
        player, levels::mainLine(7),
        {.boosters = {StartBooster::twoMoves, StartBooster::specialFruit, StartBooster::rainbowFruit}});
    player.wait(0.55f);
    EXPECT_FALSE(player.showing<GameTargetTip>());
    player.picture("level_start_boosters");
    levels::waitForStart(player);
    // The two extra moves come on top of the level's own number, before any move is made.
    EXPECT_EQ(player.text("moves"), std::to_string(level.getLevelInfo().getStep() + 2));
    EXPECT_EQ(piecesThat(player, fruit::isRainbow), 1);
    // The rainbow fruit and the one special fruit each take the place of a plain one: 62 + 1 + 1 =
    // 64.
    EXPECT_EQ(piecesThat(player, fruit::isPlain), 62);
  });
}

TEST(LevelStart, ALevelWithoutABoardSaysSoAndLeadsBack) {
  play([](Player& player) {
    // Static, because the scene is handed its address and may use it after this function has
    // returned.
    static BaseLevelInfo broken = levels::mainLine(1);
    broken.levelModeType = LevelModeType::classic;
    broken.mapPathVec = {"TileMap/nowhere.tmx"};
    player.expectLog("nowhere.tmx");
    SceneManager::getInstance()->pushScene(GameScene::createScene(&broken, nullptr), kSceneLevel);
    player.waitForTip("level_broken");
    EXPECT_EQ(SceneManager::getInstance()->getRunningSceneTag(), kSceneMain);
  });
}

TEST(LevelStart, ALevelThatGoesEarlyLeavesTheButtonsOn) {
  play([](Player& player) {
    levels::useStandInMode();
    levels::open(player, levels::mainLine(1));
    // Without this the last check would prove nothing, as the flag might never have been off.
    ASSERT_FALSE(ZkButton::m_touchFlag);
    SceneManager::getInstance()->popScene();
    player.frame(2);
    EXPECT_TRUE(ZkButton::m_touchFlag);
  });
}

TEST(LevelStart, TheBorderFollowsAnyShape) {
  play([](Player& player) {
    levels::useStandInMode();
    for (const int number : {14, 26, 37}) {
      // The board belongs to the level's scene, so this reference must not be used after popScene
      // below.
      const GameManage& board = levels::enter(player, levels::mainLine(number)).board();
      // The middle of a corner piece is 25 from its edges, that of all others nearer.
      for (const auto& piece : board.childByName("chessBorder")->children()) {
        const engine::Vec2 point = board.ownPoint(Player::middleOf(piece.get()));
        // The distance to the nearest multiple of 90, the side of a cell: 115 gives 25, and 85
        // gives 5.
        const auto fromEdge = [](float along) { return std::abs(std::remainder(along, 90.f)); };
        // Being near an edge in one direction is enough, hence the smaller distance. The limit of
        // 26 leaves one unit for rounding.
        EXPECT_LT(std::min(fromEdge(point.x), fromEdge(point.y)), 26) << number;
      }
      player.picture("level_border_" + std::to_string(number));
      SceneManager::getInstance()->popScene();
      player.frame(2);
    }
  });
}

TEST(LevelStart, UnderANotchTheNameAndTheOrdersStandLower) {
  play({.phone = [] { engine::java::setSystemProperty("ro.product.model", "iPhone X"); }},
       [](Player& player) {
         const auto belowTop = [](const engine::Node* node) {
           // Measures from the window's top down to the node's upper edge, as y grows upwards.
           return windowSize().height - node->worldPoint({0, node->size().height}).y;
         };
         for (int mode = 1; mode <= 10; ++mode) {
           // Takes the first level of the mode, so there must be at least one for each mode from 1
           // to 10.
           levels::enter(player, *levels::ofMode(static_cast<LevelModeType>(mode)).front());
           player.wait(2);
           for (const char* name : {"level_name", "order", "CollectBG", "BossDamageBG"})
             for (const engine::Node* node : player.all(name)) EXPECT_GT(belowTop(node), 35) << name << mode;
           player.picture("notch_" + std::to_string(mode));
           SceneManager::getInstance()->popScene();
           player.frame(2);
         }
       });
}

}  // namespace
