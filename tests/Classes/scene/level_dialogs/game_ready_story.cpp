/*
 * Takes the page before a level through its boosters, its start button and its rank boards. The
 * GameReady stories set stock, fruit and lives to known amounts, tap, and compare what was taken
 * with the prices in ConfigParam; a start that fails may take nothing. The LevelRanks stories
 * first put nine friends on the server and then check how the boards list them and the player.
 */
#include "Classes/config/config_param.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

const ConfigParam& prices() { return *ConfigParam::getInstance(); }

void openReady(Player& player, int level) { player.open(GameReadyLayer::create(level, 0, 0)); }

// Adds the difference, so the stock ends at exactly count: with 5 in hand, own(item, 2) adds -3.
void own(int item, int count) { logic().addtool(item, count - logic().gettoolnum(item), true, 0); }

TEST(GameReady, TakesLivesFruitAndOwnedBoostersAndOpensTheLevel) {
  play({.passed = 6, .fruit = 5000}, [](Player& player) {
    levels::useStandInMode();
    own(Item::startMoves, 2);
    own(Item::startRainbowFruit, 0);
    const int lives = logic().getenegy(), fruit = logic().player.getFruit();
    openReady(player, 7);
    EXPECT_THAT(phone::calls(), testing::Contains(testing::HasSubstr("load_msg")));
    player.picture("ready");
    // tool2 is chosen and then dropped, so its fruit must come back. That leaves tool3, paid with
    // fruit at price 3, and tool1, taken from the stock of two.
    for (const char* cell : {"tool2", "tool3", "tool1", "tool2"}) player.tap(cell);
    player.picture("ready_chosen");

    // The place is noted before the first tap, since two more follow at once: a second start and a
    // close. Neither may take the cost twice or stop the level.
    const engine::Vec2 start = Player::middleOf(player.node("btn_kaishi"));
    player.tap("btn_kaishi");
    player.tapAt(start);
    player.tapAt(Player::middleOf(player.node("btn_guanbi")));
    const BaseGameLayer& level = levels::waitForStart(player);
    EXPECT_EQ(level.getLevelInfo().getNum(), 7);
    EXPECT_EQ(level.getSteps(), levels::mainLine(7).getStep() + 2);
    EXPECT_EQ(logic().getenegy(), lives - logic().getEnegyCost());
    EXPECT_EQ(logic().player.getFruit(), fruit - prices().getPrice3());
    EXPECT_EQ(logic().gettoolnum(Item::startMoves), 1);
  });
}

TEST(GameReady, TheStartButtonTellsItsPriceWhileItHasOne) {
  play({.passed = 6}, [](Player& player) {
    openReady(player, 7);
    EXPECT_EQ(player.text("btn_kaishi/cost"), std::to_string(logic().getEnegyCost()));

    logic().addtool(Item::unlimitedEnergy1h, 1, true, 0);
    player.wait(0.1f);
    EXPECT_FALSE(player.sees("btn_kaishi/cost"));
    player.picture("ready_unlimited");
    player.letPass(3600);
    EXPECT_TRUE(player.sees("btn_kaishi/cost"));
  });
}

TEST(GameReady, ARefusedStartTakesNothing) {
  for (const bool lacksFruit : {true, false}) {
    play({.passed = 6}, [lacksFruit](Player& player) {
      own(Item::startMoves, 1);
      own(Item::startSpecialFruit, 0);
      // The bool is subtracted as 0 or 1, so exactly one thing is short by one: either fruit for
      // tool2 or lives for the start. In the second case lives + 1 is the full cost, which the
      // message has to name.
      logic().player.setFruit(prices().getPrice2() - lacksFruit);
      logic().player.setEnegy(logic().getEnegyCost() - !lacksFruit);
      const int lives = logic().getenegy(), fruit = logic().player.getFruit();
      openReady(player, 7);
      for (const char* name : {"tool1", "tool2", "btn_kaishi"}) player.tap(name);
      player.wait(2.5f);
      if (!lacksFruit) player.waitToRead(engine::fillText(EvtLayer::getzhstr("lives_cost"), {lives + 1}));
      EXPECT_EQ(GameScene::playLayer(), nullptr);
      EXPECT_EQ(logic().getenegy(), lives);
      EXPECT_EQ(logic().player.getFruit(), fruit);
      EXPECT_EQ(logic().gettoolnum(Item::startMoves), 1);
    });
  }
}

TEST(GameReady, AVideoEarnsTheFirstBooster) {
  play({.passed = 6}, [](Player& player) {
    own(Item::startMoves, 0);
    player.wait(1);
    openReady(player, 7);
    player.picture("ready_video");
    // With the answer held, the booster must be neither given nor marked as chosen until the video
    // has been confirmed.
    phone::answerVideos(phone::Answer::held);
    player.tap("tool1");
    player.wait(0.5f);
    EXPECT_FALSE(player.sees("tool1/img_yixuanze"));
    ASSERT_TRUE(phone::releaseAnswer());
    player.node("tool1/img_yixuanze");
    EXPECT_EQ(logic().gettoolnum(Item::startMoves), 1);
    player.tap("btn_kaishi");
    EXPECT_EQ(logic().gettoolnum(Item::startMoves), 0);
  });
}

TEST(GameReady, TheTutorialsBoosterIsFreeAndRefundsNothing) {
  play({.passed = 17, .fruit = 5000, .tutorial = true}, [](Player& player) {
    own(Item::startSpecialFruit, 0);
    own(Item::startRainbowFruit, 0);
    const int fruit = logic().player.getFruit();
    openReady(player, 18);
    player.wait(2.5f);
    EXPECT_TRUE(FTUEManager::getInstance()->isDoingFTUE(TutorialStep::startBoosterOfLevel18));
    player.picture("ready_tutorial");
    player.tap("tool2");
    EXPECT_TRUE(player.sees("tool2/img_yixuanze"));
    FTUEManager::getInstance()->finishFTUE(true);
    player.wait(0.5f);
    // Tapping tool2 again drops the booster that the tutorial gave for nothing. A refund of its
    // price would show in the sum, which may differ by the price of tool3 alone.
    for (const char* name : {"tool2", "tool3", "btn_kaishi"}) player.tap(name);
    EXPECT_EQ(logic().player.getFruit(), fruit - prices().getPrice3());
  });
}

TEST(GameReady, ShowsTheHostOfEachMode) {
  play([](Player& player) {
    for (const LevelModeType mode :
         {LevelModeType::mud, LevelModeType::iceCandy, LevelModeType::chestnut, LevelModeType::boss}) {
      const int number = levels::ofMode(mode).front()->getNum();
      openReady(player, number);
      EXPECT_EQ(static_cast<engine::Skeleton*>(player.node("host"))->currentAnimation(1), "stand");
      player.picture("ready_level_" + std::to_string(number));
      player.tap("btn_guanbi");
      player.waitUntilGone<GameReadyLayer>();
    }
    // The page opens for 999 as well, but without a host, and its start button takes no lives.
    openReady(player, 999);
    EXPECT_FALSE(player.sees("host"));
    const int lives = logic().getenegy();
    player.tap("btn_kaishi");
    EXPECT_EQ(logic().getenegy(), lives);
  });
}

// Nine friends who are all better than the player
void meetBetterFriends(Player& player) {
  // The friends have three levels each, so they are ranked on level 3 and missing on level 7.
  // Scores fall by 7300 from 892700 for Ann to 834300 for Ivy. The friend list is fetched last,
  // when all nine are in it.
  logic().player.setTreeLv(4);
  logic().nt_submitdata(true, true);
  player.wait(0.2f);
  int score = 900000;
  for (const char* name : {"Ann", "Benedict the Great", "Cleo", "Dan", "Eve", "Finn", "Gus", "Hal", "Ivy"})
    host::Rival(player.server(), name, {.levels = 3, .score = score -= 7300})
        .befriend(logic().player.getId());
  logic().nt_friendlist();
  player.wait(0.2f);
}

TEST(LevelRanks, PinThePlayersCellWhileItIsOutOfSight) {
  play({.passed = 6}, [](Player& player) {
    meetBetterFriends(player);
    openReady(player, 3);
    player.node("wjzj_diy");
    auto* list = static_cast<engine::ListView*>(player.node("ListView"));
    EXPECT_EQ(list->count(), 10);
    player.picture("ranks_friends");

    // The same ranks arrive a second time and must replace the first: still nine friends and the
    // player, and one pinned cell.
    logic().nt_lvrank(3, 0);
    player.wait(0.3f);
    EXPECT_EQ(list->count(), 10);
    EXPECT_EQ(player.node("wjzj_diy")->childCount(), 1);
    // At the end of the list the player's own cell is in view, so the pinned one has to go.
    list->jumpToPercent(100);
    player.wait(0.1f);
    EXPECT_FALSE(player.sees("wjzj_diy"));
    EXPECT_FALSE(player.sees("wjzj_diz"));
  });
}

TEST(LevelRanks, SayWhenNoFriendHasBeatenTheLevel) {
  play({.passed = 6}, [](Player& player) {
    meetBetterFriends(player);
    openReady(player, 7);
    player.waitForTip("guanka_noone");
    EXPECT_FALSE(player.sees("btn_yqhy"));
    const engine::Node* list = Ui(player.scene()).find("ListView");
    EXPECT_NEAR(Player::middleOf(player.node("txt_ts_0")).y, Player::middleOf(list).y, 15);
    player.picture("ranks_nobody");
  });
}

TEST(LevelRanks, TheNationalBoardSlidesAndLeavesEverythingInItsPlace) {
  play({.passed = 6}, [](Player& player) {
    meetBetterFriends(player);
    openReady(player, 3);
    const engine::Node *panel = player.node("Panel_nr"), *frame = player.node("di_shang");
    const float rest = panel->y(), height = frame->size().height;

    player.tap("btn_qgph");
    player.wait(1.2f);
    EXPECT_FLOAT_EQ(panel->y(), rest + 320);
    // Three winners and seven rows make ten: the nine friends and the player.
    EXPECT_EQ(player.node("winners")->childCount(), 3);
    EXPECT_EQ(static_cast<engine::ListView*>(player.node("ListView"))->count(), 7)
        << "the player stands there once";
    player.picture("ranks_nation");
    player.tap("btn_yqhy");
    player.wait(0.6f);
    EXPECT_FLOAT_EQ(panel->y(), rest);
    player.picture("ranks_nation_lowered");

    // The friends' board is called 0.1 seconds into the slide. Panel and frame must still end
    // where they began, not where the interrupted movement left them.
    player.tap("btn_yqhy");
    player.wait(0.1f);
    player.tapAt(Player::middleOf(player.node("btn_hyph")));
    player.wait(0.6f);
    EXPECT_FLOAT_EQ(panel->y(), rest);
    EXPECT_FLOAT_EQ(frame->size().height, height);
  });
}

}  // namespace
