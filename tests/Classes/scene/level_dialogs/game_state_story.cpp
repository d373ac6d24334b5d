/*
 * Plays whole levels through a simulated player and checks the dialogs a level shows when it is
 * paused, out of moves, lost or won. A typical test enters a level, runs out of moves or wins,
 * waits for the dialog in the expected state, taps a button and then reads the moves, items or
 * diamonds that result. The helpers keep that order, because moves are read only once the dialog
 * has gone. Offers live in the shared revive configuration and possessions in the global logic, so
 * tests set both directly before the dialog that depends on them is opened.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/level_dialogs/box_gift_reward.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/level_dialogs/more_moves.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/game_scene.h"
#include "engine/stage/stage.h"
#include "framework/names/items.h"
#include "framework/qm_user_default.h"
#include "logic/config_revive.h"
#include "logic/logic.h"
#include "tests/Classes/scene/common/gift_windows.h"
#include "tests/Classes/scene/shop/shopping.h"
#include "tests/story/levels.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using State = GameStateLayer::State;
using testing::Contains;
using testing::HasSubstr;

BaseGameLayer& enter(Player& player, const BaseLevelInfo& level) {
  levels::useStandInMode();
  return levels::enter(player, level);
}

// Compares the state as well as the type, because a dialog of another state may still be showing,
// such as out of moves while lost is expected. The condition asks for the dialog first, since
// there may be none yet.
void waitForState(Player& player, State state) {
  player.waitUntil(
      "the dialog of that state shows",
      [&] { return player.showing<GameStateLayer>() && player.showing<GameStateLayer>()->state() == state; },
      levels::kUntilDialog);
  player.waitFor<GameStateLayer>();
}

// The default state suits main line levels. Juice stages and side lines report the same event with
// states of their own, which their tests pass in.
void runOut(Player& player, State state = State::outOfMoves) {
  levels::runOutOfMoves(player);
  waitForState(player, state);
}

// Expects the total of moves left, not a gain. After runOut the two are the same: 5 for an item, a
// voucher or diamonds, 3 for a video or a share. The count is read 1.5 seconds after the dialog
// has gone, so the moves have time to arrive.
void expectMoves(Player& player, int moves) {
  player.waitUntilGone<GameStateLayer>();
  player.wait(1.5f);
  EXPECT_EQ(levels::current(player).getSteps(), moves);
}

void waitUntilLeft(Player& player) {
  player.waitUntil("the level is left", [] { return GameScene::playLayer() == nullptr; });
}

// As the Java side is told of it: width, height, left and top in the screen's pixels.
std::string nativeAdOver(const engine::Node& picture) {
  // The width alone gives the scale for both directions. With a frame of 1080 pixels and a window
  // 720 wide it is 1.5, so a length of 101 becomes 151, as the cast drops the fraction.
  const float pixels = engine::Stage::get().frameSize().width / windowSize().width;
  const auto inPixels = [pixels](float length) { return static_cast<int>(length * pixels); };
  const engine::Size size = picture.size();
  const engine::Vec2 middle = Player::middleOf(&picture);
  // The middle of a node is measured from the bottom of the window, but the top from above, so the
  // height is turned round. In a window 1280 high, a picture 200 high with its middle at 700 has
  // its top at 1280 - 700 - 100 = 480, before scaling.
  return engine::fillText("openAd(\"load_msg\", %d, %d, %d, %d)",
                          {inPixels(size.width), inPixels(size.height), inPixels(middle.x - size.width / 2),
                           inPixels(windowSize().height - middle.y - size.height / 2)});
}

// addtool takes a change, not a total, so the amount already held is subtracted: going from 3 to 1
// passes -2. The result does not depend on what the player owned before.
void ownRescues(int items, int vouchers) {
  logic().addtool(Item::fiveMoves, items - logic().gettoolnum(Item::fiveMoves), true, 0);
  logic().addtool(Item::firstRescue, vouchers - logic().gettoolnum(Item::firstRescue), true, 0);
}

// Switches off all other offers of a lost level.
CfgReviveItem& offerOnly(int id) {
  // Every id from 3001 to 3005 must exist, as the result is used without a check. Calling this
  // again in the middle of a level is allowed and decides what the next dialog offers.
  for (int each = 3001; each <= 3005; ++each)
    ConfigRevive::getInstance()->getCfgById(each)->setSwitch(each == id);
  CfgReviveItem& offer = *ConfigRevive::getInstance()->getCfgById(id);
  offer.setLimit3({});
  // An owned item or voucher would be used before the offer gets its turn. A test that wants
  // rescues must therefore call ownRescues after this, not before.
  ownRescues(0, 0);
  return offer;
}

TEST(Pause, SwitchesRetriesAndQuits) {
  play({.passed = 6}, [](Player& player) {
    enter(player, levels::mainLine(7));
    player.pressBack();
    waitForState(player, State::paused);
    player.tap("ck_music_0");
    EXPECT_FALSE(logic().isMusicOn());
    EXPECT_TRUE(player.sees("ck_music_0/off"));
    player.picture("pause");
    EXPECT_THAT(phone::openedAds(), Contains("pause"));
    // Forgets the calls made so far, so that a closeAd found below can only come from resuming.
    phone::forgetCalls();
    player.tap("btn_resume");
    player.waitUntilGone<GameStateLayer>();
    player.frame();
    EXPECT_THAT(phone::calls("closeAd"), Contains(HasSubstr("load_msg")));
    EXPECT_TRUE(player.hasLogged("pause_cancel,7"));
    EXPECT_TRUE(levels::current(player).waitsForMove());

    // A back press while a page loads must be dropped and not kept for later. The flag is lifted
    // before the check, and the next press opens the dialog as usual.
    logic().pageLoading(true);
    player.pressBack();
    logic().pageLoading(false);
    EXPECT_FALSE(player.showing<GameStateLayer>()) << "it would open below";
    player.pressBack();
    player.tap("btn_chongwan");
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 7);
    player.pressBack();
    EXPECT_FALSE(player.showing<GameStateLayer>()) << "it would open below";
    player.tap("btn_guanbi");
    waitUntilLeft(player);

    BaseGameLayer& level = enter(player, levels::mainLine(7));
    logic().addtool(Item::hammer, 1, true, 0);
    // While a booster is armed, the back press must not bring up the pause dialog.
    level.boosters().onClicked(Item::hammer);
    EXPECT_TRUE(level.boosters().isArmed());
    player.pressBack();
    EXPECT_FALSE(player.showing<GameStateLayer>());
    // No dialog is made for the number 5; create answers with null, which callers must expect.
    EXPECT_EQ(GameStateLayer::create(&level, 5), nullptr);
    // A gift window comes with the one dialog for which it lists the level.
    install({giftWindow(10020, [](CfgWindowItem& window) { window.setPopout4({7}); })});
    // Paused has to come last. Its gift window stays open, so a state tried after it would find a
    // window that it did not bring. The dialogs are only created here, not added to the level, as
    // creation alone opens the window.
    for (const State state : {State::won, State::lost, State::outOfMoves, State::paused}) {
      GameStateLayer::create(&level, static_cast<int>(state));
      EXPECT_EQ(player.showing<PopupWindowLayer>() != nullptr, state == State::paused);
    }
    player.waitFor<PopupWindowLayer>()->removeFromParent();
    level.addChild(GameStateLayer::create(&level, static_cast<int>(State::quitting)), 100);
    waitForState(player, State::quitting);
    player.picture("quit");
    player.tap("btn_tuichuyouxi");
    waitUntilLeft(player);
  });
}

// One voucher, one item and the diamonds for a single purchase are held together, so each of the
// three rounds shows which one goes first. After round one the item is still there, and after
// round two only diamonds are left.
TEST(OutOfMoves, UsesTheVoucherThenAnItemThenDiamonds) {
  play({.passed = 6}, [](Player& player) {
    offerOnly(3001);
    ownRescues(1, 1);
    logic().player.setDiamond(shopping::priceOf(Item::fiveMoves));
    enter(player, levels::mainLine(7));
    runOut(player);
    player.picture("moves_voucher");
    player.tap("btn_jxyx");
    expectMoves(player, 5);
    EXPECT_EQ(logic().gettoolnum(Item::firstRescue), 0);
    EXPECT_EQ(logic().gettoolnum(Item::fiveMoves), 1);

    runOut(player);
    EXPECT_EQ(player.text("tishi_yj_1/txt"), "1");
    player.tap("btn_jxyx");
    expectMoves(player, 5);
    EXPECT_EQ(logic().gettoolnum(Item::fiveMoves), 0);

    runOut(player);
    player.picture("moves_diamonds");
    // The place is remembered before the first tap, because the button may be gone by the second.
    // Two quick taps must pay once and give 5 moves, not 10.
    const engine::Vec2 button = Player::middleOf(player.node("btn_jixuyouxi"));
    player.tap("btn_jixuyouxi");
    player.tapAt(button);
    expectMoves(player, 5);
    EXPECT_EQ(logic().player.getDiamond(), 0);
  });
}

// A video or a share gives 3 moves, a purchase 5, so the count tells which rescue was used.
TEST(OutOfMoves, AVideoHelpsOnceAndAShareUpToItsLimit) {
  play({.passed = 6}, [](Player& player) {
    offerOnly(3001);
    logic().player.setDiamond(shopping::priceOf(Item::fiveMoves));
    enter(player, levels::mainLine(7));
    runOut(player);
    player.wait(1.1f);
    player.tap("btn_shiping");
    expectMoves(player, 3);
    // The use of a video is noted for the level: its number 7 is stored behind a comma.
    EXPECT_EQ(QMUserDefault::getInstance()->getStringForKey("s_level_fail_mfzs"), ",7");

    // Changes the offer from the video to a share that is allowed once. The next time out of moves
    // can use it, the one after that cannot.
    offerOnly(3002).setShare_limit(1);
    runOut(player);
    player.picture("moves_share");
    player.tap("btn_share");
    expectMoves(player, 3);

    runOut(player);
    EXPECT_FALSE(player.sees("down"));
    player.tap("btn_jixuyouxi");
    expectMoves(player, 5);
    // Goes back to the video offer. It was used in this level already, so it must stay hidden
    // although it is switched on again.
    offerOnly(3001);
    runOut(player);
    EXPECT_FALSE(player.sees("down"));
  });
}

TEST(OutOfMoves, MoneyThatComesLateBecomesAnItem) {
  play({.passed = 6}, [](Player& player) {
    offerOnly(3004);
    logic().player.setDiamond(0);
    enter(player, levels::mainLine(7));
    runOut(player);
    player.picture("moves_money");
    // A failed payment must leave the dialog open and its button usable, so the same button is
    // tapped again once payments succeed.
    phone::answerPayments(phone::Answer::failure);
    player.tap("btn_jixuyouxi_0");
    player.wait(4);
    EXPECT_TRUE(player.showing<GameStateLayer>()->isOpen());
    phone::answerPayments(phone::Answer::success);
    player.tap("btn_jixuyouxi_0");
    expectMoves(player, 5);

    runOut(player);
    // The payment now stays unanswered while the player closes both dialogs and leaves. When the
    // answer comes there is no level to give moves to, so the purchase must turn into one item.
    // The count started at 0, which makes that item the only one.
    phone::answerPayments(phone::Answer::held);
    player.tap("btn_jixuyouxi_0");
    player.wait(1);
    player.tap("btn_guanbi");
    waitForState(player, State::lost);
    player.tap("btn_guanbi");
    waitUntilLeft(player);
    // Fails at once if no answer was being held, since the count below would then prove nothing.
    ASSERT_TRUE(phone::releaseAnswer());
    player.wait(1);
    EXPECT_EQ(logic().gettoolnum(Item::fiveMoves), 1);
  });
}

TEST(OutOfMoves, APackBringsItsGoodsAndABrokenOneIsNotOffered) {
  play({.passed = 6}, [](Player& player) {
    CfgReviveItem& pack = offerOnly(3003);
    logic().player.setDiamond(0);
    BaseGameLayer& level = enter(player, levels::mainLine(7));
    runOut(player);
    player.picture("moves_pack");
    player.tap("btn_ljgm");
    // Diamonds and items both started at 0, so 60 and 2 are what the pack leaves after the moves
    // have been granted.
    expectMoves(player, 5);
    EXPECT_EQ(logic().player.getDiamond(), 60);
    EXPECT_EQ(logic().gettoolnum(Item::fiveMoves), 2);

    // Takes the goods of the pack away again, so that they cannot change what the next dialogs
    // offer.
    ownRescues(0, 0);
    logic().player.setDiamond(0);
    // Builds a dialog without showing it and looks for the button. It needs create to return a
    // dialog; the last check, where none is made, calls create itself.
    const auto offers = [&level](const char* button) {
      return GameStateLayer::create(&level, 0)->findByName(button) != nullptr;
    };
    // The changes build on each other. First a single count no longer matches the list of items,
    // then the lengths match but 9999 is unknown, and the hammer finally makes the pack whole.
    pack.setNum({1});
    EXPECT_FALSE(offers("btn_ljgm"));
    pack.setItem({9999});
    EXPECT_FALSE(offers("btn_ljgm"));
    pack.setItem({Item::hammer});
    EXPECT_TRUE(offers("btn_ljgm"));
    pack.setFee_id(0);  // no store sells it
    EXPECT_EQ(GameStateLayer::create(&level, 0), nullptr);
  });
}

TEST(Lost, AVideoBringsOneGiftAndRetryOpensTheStart) {
  play({.passed = 6, .diamonds = 100}, [](Player& player) {
    offerOnly(3001);
    logic().nt_dzp();
    enter(player, levels::mainLine(7));
    // With one entry left the draw has one outcome, so the gain below is exactly 3.
    logic().turntable.entries.resize(1);  // which gives three diamonds
    runOut(player);
    player.tap("btn_guanbi");
    waitForState(player, State::lost);
    player.picture("lost");
    EXPECT_THAT(phone::openedAds(), Contains("level_fail"));
    // The native ad has to cover the picture Image_20, so its expected place is worked out from
    // that node and not written down as numbers.
    EXPECT_THAT(phone::calls(), Contains(HasSubstr(nativeAdOver(*player.node("Image_20")))));
    EXPECT_TRUE(player.hasLogged("relive_cancel,7"));

    const int diamonds = logic().player.getDiamond();
    player.wait(1.1f);
    player.tap("btn_video");
    player.waitFor<BoxGiftReward>();
    player.wait(1);
    player.picture("gift_box");
    player.tapAt(windowCentre());
    player.wait(0.5f);
    player.tapAt(windowCentre());
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(logic().player.getDiamond(), diamonds + 3);
    // The button stays on the dialog but is disabled, so one lost level brings at most one gift.
    EXPECT_FALSE(static_cast<engine::Button*>(player.node("btn_video"))->isEnabled());
    player.tap("btn_zaishiyici");
    player.waitFor<GameReadyLayer>();
  });
}

TEST(GiftBox, DrawsByTheChancesOfAFreeTurn) {
  std::vector<DzpItem> prizes(3);
  for (int index = 0; const int chance : {50, 30, 10}) {
    prizes[index].item = Item::hammer + index;
    prizes[index++].prob_free = chance;
  }
  // The chances add up to 50, 80 and 90, and the first sum that reaches the lot wins: 50 still
  // belongs to the first prize and 60 to the second. 95 lies above the whole sum of 90 and falls
  // back to a diamond.
  EXPECT_EQ(BoxGiftReward::prizeFor(prizes, 50).id, Item::hammer);
  EXPECT_EQ(BoxGiftReward::prizeFor(prizes, 60).id, Item::hammer + 1);
  EXPECT_EQ(BoxGiftReward::prizeFor(prizes, 95).id, Item::diamond);
}

// Uses two starts of one story: the first wins online and remembers the score, the second reads it
// back without a connection.
TEST(Won, ShowsStarsRewardsAndRanksAndKeepsTheScore) {
  Story story;
  story.play({.passed = 6, .neighbours = true}, [&story](Player& player) {
    logic().nt_dzp();
    const BaseGameLayer& level = enter(player, levels::mainLine(7));
    levels::win(player, 2);
    waitForState(player, State::won);
    player.wait(2.1f);
    player.tap("btn_guanbi");  // of the offer to share a win with the last move
    const std::vector<int>& fruit = levels::mainLine(7).reward;
    // Stops the test if the stars differ, because the sum below adds the first two rewards and is
    // right for two stars only.
    ASSERT_EQ(level.getStars(), 2);
    EXPECT_EQ(player.text("Panel/sz"), "/" + std::to_string(fruit[0] + fruit[1]));
    EXPECT_EQ(player.text("df_sz"), std::to_string(level.getScore()));
    EXPECT_EQ(player.text("ListView/txt_fs"), std::to_string(level.getScore()));
    player.picture("won");
    EXPECT_THAT(phone::openedAds(), Contains("level_win"));
    story.remember("score", std::to_string(level.getScore()));

    player.tap("btn_qgph");
    player.wait(1.5f);
    // Choosing the other ranking hides this node by its opacity. It can be found in both cases, so
    // its presence alone would say nothing.
    EXPECT_EQ(player.node("js_di")->opacity(), 0);
    player.picture("won_nation");
    player.tap("btn_hyph");
    EXPECT_EQ(player.node("js_di")->opacity(), 255);
    player.tap("btn_xy");
    waitUntilLeft(player);
  });
  // Offline, the ranking cannot come from the server, so a matching score must have been kept by
  // the game itself.
  story.play({.online = false}, [&story](Player&) {
    const LvRankRsp* ranking = logic().getRankLv(7, 0);
    ASSERT_NE(ranking, nullptr);
    EXPECT_EQ(std::to_string(ranking->rank.score), story.recall("score"));
  });
}

TEST(Won, APrivilegeAddsItsBonusAndATeamLevelRanksNoScore) {
  play([](Player& player) {
    Logic::setIsAli();
    logic().turntable.entries.clear();
    BaseGameLayer& level = enter(player, levels::teamTask(1));
    GameStateLayer* dialog = GameStateLayer::create(&level, 1);
    // No level was won here, so the numbers of the win are handed over by hand, and before the
    // dialog is added to the level. Despite the 54321, the rank of a team level must keep the
    // score 0.
    dialog->setWinAtt(54321, 0, 120, 1);
    level.addChild(dialog, 100);
    player.wait(1.5f);
    EXPECT_EQ(player.text("sz3"), "/6");
    player.picture("won_privilege");
    EXPECT_EQ(logic().lvRanks[level.getLevelInfo().getNum()].rank.score, 0);
  });
}

TEST(Won, OffersLivesToWhoLacksThemForTheNextLevel) {
  for (const bool isUnlimited : {false, true}) {
    play({.passed = 6}, [isUnlimited](Player& player) {
      enter(player, levels::mainLine(7));
      // One life less than a level costs, so the next level could not be started unless lives are
      // unlimited.
      logic().player.setEnegy(logic().getEnegyCost() - 1);
      if (isUnlimited) logic().addtool(Item::unlimitedEnergy1h, 1, true, 0);
      levels::win(player);
      waitForState(player, State::won);
      player.wait(2.5f);
      // Covers both runs at once: the tip must be missing exactly when lives are unlimited.
      EXPECT_EQ(player.showing<EnegyTip>() == nullptr, isUnlimited);
    });
  }
}

// The end dialogs are put on the level directly, without playing it. For these kinds of level the
// button must leave the level and open no start dialog, unlike retry on the main line.
TEST(LevelState, NoLastButtonLeavesAFrozenBoard) {
  struct Case {
    const BaseLevelInfo& (*level)(int);
    State state;
    const char* button;
  };
  for (const Case& each : {Case{&levels::juiceStage, State::lost, "btn_zaishiyici"},
                           Case{&levels::teamTask, State::lost, "btn_zaishiyici"},
                           Case{&levels::activity, State::won, "btn_xy"}}) {
    play([each](Player& player) {
      BaseGameLayer& level = enter(player, each.level(1));
      level.addChild(GameStateLayer::create(&level, static_cast<int>(each.state)), 100);
      player.tap(each.button);
      waitUntilLeft(player);
      EXPECT_EQ(player.showing<GameReadyLayer>(), nullptr);
    });
  }
}

TEST(JuiceEventLevel, PausesAndUsesARevivalForEachRescue) {
  play({.passed = 20, .diamonds = more_moves::kDiamondsOnOtherLines}, [](Player& player) {
    ownRescues(0, 0);
    enter(player, levels::juiceStage(3));
    // Two rescues follow, one by video and one by diamonds, and each uses up a revival, which
    // leaves 3 - 2 = 1.
    logic().setActionResurrection(3);
    player.pressBack();
    waitForState(player, State::paused);
    player.picture("juice_pause");
    player.tap("btn_guanbi");
    player.waitUntilGone<GameStateLayer>();

    runOut(player, State::juiceOutOfMoves);
    player.picture("juice_moves");
    player.wait(1.1f);
    player.tap("btn_shiping");
    expectMoves(player, 3);
    runOut(player, State::juiceOutOfMoves);
    // The video was used in the first round, so the second round must be paid. The diamonds given
    // at the start cover exactly one such purchase and end at 0.
    EXPECT_FALSE(player.sees("btn_shiping"));
    player.tap("btn_go");
    expectMoves(player, 5);
    EXPECT_EQ(logic().player.getDiamond(), 0);
    EXPECT_EQ(logic().getActionResurrection(), 1);
  });
}

TEST(SideLineLevel, GoesOnForAnItemAndShowsItsStagesWhenLost) {
  play({.passed = 6}, [](Player& player) {
    ownRescues(1, 0);
    enter(player, levels::sideLine(2, 2));
    runOut(player, State::sideOutOfMoves);
    player.tap("btn_go");
    expectMoves(player, 5);
    // The only item went into the first rescue, so this time the dialog is closed and the level is
    // lost.
    runOut(player, State::sideOutOfMoves);
    player.picture("side_moves");
    player.tap("btn_guanbi");
    waitForState(player, State::sideLost);
    EXPECT_EQ(player.text("Image_tg3/txt_sz"), "2/3");
    EXPECT_EQ(player.all("img_yl").size(), 1u);
    player.picture("side_lost");
    player.tap("btn_guanbi");
    waitUntilLeft(player);
  });
}

}  // namespace
