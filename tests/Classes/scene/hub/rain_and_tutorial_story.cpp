/*
 * Plays the rain cloud and the tutorial on the main screen, with touches timed to fractions of a
 * second. The cloud tests fly to the cloud, hold a finger on it and look for the rain node, the
 * tree's fruit and the requests that reached the server. The tutorial tests first win the level
 * that sets off a lesson, then go through its steps in order, since a step begins only after the
 * touch that ends the one before. Both read the same logic() and MainScene, and a few tests change
 * the fruit state there directly.
 */
#include "Classes/scene/hub/main_cloud.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "framework/names/child_tags.h"
#include "tests/Classes/scene/hub/hub.h"
#include "tests/story/levels.h"

using namespace hub;

namespace {

// Must equal the tag that the game gives its rain node, as rains() has no other way to find it.
constexpr int kRainTag = 666;

// Turns the cloud's own origin into a screen point for the finger. The point is taken once, after
// the cloud has appeared, and does not follow it later.
engine::Vec2 flyToCloud(Player& player) {
  main_screen::enter(player);
  main_screen::jumpTo(player, "cloud");
  return player.waitFor<MainCloud>()->worldPoint({});
}

void hold(Player& player, engine::Vec2 point, float seconds) {
  player.press(point);
  player.wait(seconds);
  player.lift();
}

bool rains() { return MainScene::find()->childByTag(kRainTag) != nullptr; }
FTUEManager& tutorial() { return *FTUEManager::getInstance(); }

// Until its speech has been typed.
void awaitStep(Player& player, int step) {
  player.waitUntil(
      "step " + std::to_string(step) + " runs", [step] { return tutorial().isDoingFTUE(step); }, 20);
  player.wait(6);
  player.picture("tutorial_" + std::to_string(step));
}

// Touches the point where the node stands instead of the node itself, so the touch goes through
// the tutorial's cover as a real finger's would.
void tapThrough(Player& player, const char* name) { player.tapAt(Player::middleOf(player.node(name))); }

// Taps it as if the tutorial did not cover it.
bool opensNothing(Player& player, const char* button) {
  // A screen or dialog that opens adds a child to one of these two nodes, so an unchanged sum
  // means that nothing opened.
  const auto shown = [&player] { return player.scene()->childCount() + MainScene::find()->childCount(); };
  const int before = shown();
  // The handle keeps the cover alive while it has no parent.
  const engine::Held<engine::Node> cover = player.scene()->childByTag(ChildTag::tutorial);
  cover->removeFromParent(false);
  player.tap(button);
  // Put back before the second count, because the first one included it; otherwise an opened
  // dialog and the absent cover would cancel out.
  player.scene()->addChild(cover.get());
  player.wait(0.5f);
  // The star panel can slide out without adding a child, so its button is checked separately.
  return shown() == before && !player.sees("btn_lq");
}

// Wins a level that has no lesson of its own left, and goes back to the map.
void comeBackFrom(Player& player, int level) {
  main_screen::enter(player);
  levels::useStandInMode();

  // The level's own lesson is started and finished at once, so it cannot get in the way of the
  // win.
  if (tutorial().showFTUE(TutorialStep::ofLevel(level))) tutorial().finishFTUE(true);
  levels::enter(player, levels::mainLine(level));
  levels::win(player);
  player.waitFor<GameStateLayer>(levels::kUntilDialog);
  player.wait(3);
  if (player.sees("btn_xyyx")) player.tap("btn_guanbi");  // the offer to share the win
  player.wait(0.5f);
  player.tap("btn_xy");
}

}  // namespace

TEST(RainCloud, GoesHomeWhenLetGoEarlyAndRainsWhenHeld) {
  play({.passed = 3}, [](Player& player) {
    const engine::Vec2 cloud = flyToCloud(player);
    EXPECT_TRUE(player.sees("btn_xx/red"));
    player.picture("cloud");
    hold(player, cloud, 0.7f);
    player.wait(2.5f);
    EXPECT_FALSE(rains());

    // 0.6 seconds held less 0.1 let go leaves 0.5, and 0.5 more makes 1.0. That is enough for
    // rain, while the 0.7 above was not.
    hold(player, cloud, 0.6f);
    player.wait(0.1f);
    hold(player, cloud, 0.5f);  // goes on from half a second
    player.wait(0.3f);
    player.picture("cloud_gathering");
    EXPECT_FALSE(rains());
    player.wait(0.8f);
    EXPECT_TRUE(rains());
    player.wait(1);
    raise(player, Event::lightning);
    player.wait(0.18f);
    player.picture("rain");

    player.waitUntilGone<MainCloud>(60);
    EXPECT_FALSE(rains());
    EXPECT_GT(logic().player.gettreeFruit(), 0);
    // The holds that were let go early must not have asked the server for rain.
    EXPECT_EQ(asked(player, Command::rain), 1u);
  });
}

TEST(RainCloud, TakesNoFruitAwayWhenTheServerTellsItsNumberMeanwhile) {
  play({.passed = 3, .fruit = 0}, [](Player& player) {
    const engine::Vec2 cloud = flyToCloud(player);
    int onTree = logic().player.gettreeFruit();
    // std::exchange stores the new number and returns the old one, so every call compares with the
    // call before it. Equal is allowed, less is not.
    const auto watchTree = [&onTree] {
      const int before = std::exchange(onTree, logic().player.gettreeFruit());
      EXPECT_GE(onTree, before);
    };
    hold(player, cloud, 2.2f);
    player.wait(9);
    watchTree();
    logic().addfruitdelay(100, 0);  // a harvest that is still being counted
    logic().nt_fruitinfo("");
    player.wait(1);
    EXPECT_TRUE(rains());
    // The comma runs the fruit check at every poll and then yields the condition, so a brief drop
    // during the rain is noticed too.
    const auto isOver = [&] { return watchTree(), !player.showing<MainCloud>(); };
    player.waitUntil("the rain is over", isOver, 60);
    player.wait(1);
    watchTree();
    // The start was 0 fruit, so the 100 of the pending harvest must have survived the number told
    // by the server.
    EXPECT_EQ(logic().player.getFruit(), 100);
  });
}

TEST(RainCloud, IsNotNeededOverARipeCrown) {
  play([](Player& player) {
    const engine::Vec2 cloud = flyToCloud(player);
    logic().fruitInfo.setGrab(1);
    // Not lifted afterwards: the finger rests on the cloud through the whole wait, longer than
    // rain needs, and still none may fall.
    player.press(cloud);
    player.waitForTip("no_need_rain");
    player.wait(2.5f);
    EXPECT_FALSE(rains());
  });
}

TEST(RainCloud, BreaksUpUnderAFingerThatIsLiftedLate) {
  play([](Player& player) {
    const engine::Vec2 cloud = flyToCloud(player);
    // Answers a single rain request with zeros; the second hold gets the server's ordinary reply.
    player.server().replyWith(Command::rain, {{"result", 0}, {"time", 0}, {"numb", 0}}, 1);
    hold(player, cloud, 3.7f);
    player.waitUntilGone<MainCloud>(2);
    raise(player, Event::cloudReady);
    // A second request shows that the late lift left the cloud usable: the new one can be held at
    // the same point.
    hold(player, cloud, 2.2f);
    EXPECT_EQ(asked(player, Command::rain), 2u);
  });
}

TEST(Tutorial, WelcomesAtTheCrownAndGlidesDownToTheFirstLevel) {
  play({.tutorial = true}, [](Player& player) {
    const ScrollLayer& map = *main_screen::arrive(player).getScrollLayer();
    awaitStep(player, TutorialStep::welcome);
    // The crown lies below -1500 and the first level near 0, so the glide has to raise the offset
    // past -100.
    EXPECT_LT(map.getOffset(), -1500);
    player.tapAt({320, 800});
    player.wait(1);
    player.tapAt({320, 800});  // must not stop it
    player.wait(5);
    EXPECT_FALSE(tutorial().isDoingFTUE());
    EXPECT_GT(map.getOffset(), -100);
    player.picture("newcomer");
    // With the tutorial over, the map follows the finger again: 300 down takes the offset from
    // above -100 to below -300.
    player.drag({320, 800}, {320, 500});
    EXPECT_LT(map.getOffset(), -300);
  });
}

TEST(Tutorial, TeachesTheHarvestAfterLevel8) {
  play({.passed = 7, .fruit = 0, .tutorial = true}, [](Player& player) {
    comeBackFrom(player, 8);
    awaitStep(player, TutorialStep::harvestFirst);
    // Some steps accept a touch anywhere, as here; others want the node they point at, which
    // tapThrough hits.
    player.tapAt({320, 800});
    awaitStep(player, 1092);
    tapThrough(player, "btn_xx");
    awaitStep(player, 1093);
    tapThrough(player, "top");
    awaitStep(player, 1094);
    player.tapAt({320, 800});
    awaitStep(player, TutorialStep::harvest);
    // While the step waits for the harvest, these buttons must do nothing even when the touch
    // reaches them.
    for (const char* button : {ButtonId::shop, ButtonId::sideLine, ButtonId::signIn, "but_tili", "btn_xx"})
      EXPECT_TRUE(opensNothing(player, button)) << button;
    const int before = logic().player.getFruit();
    player.tapAt({320, 660});
    awaitStep(player, 1096);
    // The harvest pays the full crown, on top of what the player had before.
    EXPECT_EQ(logic().player.getFruit(), before + logic().player.getTreeFruitMax());
    tapThrough(player, "btn_xx");
    awaitStep(player, 1097);
    tapThrough(player, "trunk");
    EXPECT_FALSE(tutorial().isDoingFTUE());
  });
}

TEST(Tutorial, TeachesTheRainAfterLevel11) {
  play({.passed = 10, .tutorial = true}, [](Player& player) {
    comeBackFrom(player, 11);
    awaitStep(player, TutorialStep::rainFirst);
    tapThrough(player, "btn_xx");
    awaitStep(player, 1115);
    tapThrough(player, "cloud");
    awaitStep(player, TutorialStep::rain);
    logic().fruitInfo.setGrab(1);  // no reason to refuse the finger now
    // The cloud's point is asked for now, as this test came here through the lesson and not
    // through flyToCloud.
    hold(player, player.showing<MainCloud>()->worldPoint({}), 2.2f);
    EXPECT_TRUE(rains());
    awaitStep(player, 1117);
    player.tapAt({320, 800});
    EXPECT_FALSE(tutorial().isDoingFTUE());
  });
}
