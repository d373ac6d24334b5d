/*
 * Plays the juice event from its entry to its payouts: runs of five stages, lives, tier and rank
 * rewards, and a store's own ranking. A run goes from the event screen through a ready dialog
 * before every stage and ends in a ceremony or in ActionOverLayer, which also serves for quitting,
 * rules and rank rewards. The event's progress lives in record() and the purse in logic(), and
 * tests set both directly where playing there would take too long. Balances and prices are read
 * before the tap that changes them, since the expectations are differences.
 */
#include "Classes/build_settings.h"
#include "Classes/scene/common/medal_ceremony.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/juice_event/action_medal.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/lottery/action_twist.h"
#include "Classes/scene/shop/add_fruit.h"
#include "framework/names/commands.h"
#include "framework/names/items.h"
#include "logic/juice_event.h"
#include "tests/Classes/scene/juice_event/juice_visit.h"
#include "tests/story/levels.h"
#include "tests/story/phone.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

using namespace juice_visit;

TEST(JuiceEvent, AWholeRunCostsALifeAndPaysJuiceAndAMedal) {
  play(veteran(), [](Player& player) {
    levels::useStandInMode();
    enterEvent(player);
    const int lives = record().getLife();
    player.picture("juice_main");
    player.tap("btn_qg");
    // Winning a stage brings the ready dialog of the next one by itself, so the loop only has to
    // start and win. After the fifth the ceremony comes instead.
    for (int stage = 1; stage <= 5; ++stage) {
      player.waitFor<ActionReadyLayer>(levels::kUntilDialog);
      if (stage == 3) {
        player.wait(2.2f);
        player.picture("juice_ready");
      }
      player.tap("btn_go");
      // Waiting for the old dialog to go keeps the next waitFor from finding it again.
      player.waitUntilGone<ActionReadyLayer>();
      levels::waitForStart(player);
      levels::win(player);
    }
    player.waitFor<MedalCeremony>(levels::kUntilDialog);
    player.wait(0.8f);
    player.picture("juice_ceremony");
    player.tap("btn_guanbi_0");
    player.picture("juice_cleared");
    // Read before the button hands the juice in, so that the total in the record can be compared
    // with it.
    const int juice = logic().getJuiceCounts();
    EXPECT_GE(juice, 160);
    EXPECT_EQ(player.text("tool1/txt_sl"), "/" + std::to_string(juice));
    player.tap("btn_go");
    player.waitFor<ActionScene>();
    EXPECT_EQ(record().getTotalJuice(), juice);
    EXPECT_EQ(record().getLife(), lives - 1);
    EXPECT_EQ(logic().activityMedal.info.getMedal(), 1);

    player.tap("btn_xz");
    player.waitFor<ActionMedal>();
    EXPECT_EQ(player.text("jdt_frame/num"), "0/4");
    player.picture("juice_medals");
  });
}

TEST(JuiceEvent, ALostRunPaysNothingWithoutAnAnswerAndDoubleForAVideo) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    // Sets up a run in its third stage with 30 juice instead of playing to it.
    logic().setCurrentLevel(3);
    logic().setJuiceCounts(30);
    player.open(ActionOverLayer::create(ActionOverLayer::kQuit, 0));
    player.picture("juice_quit");
    // Closes the question and keeps the run: its 30 juice still count below.
    player.tap("btn_2");
    player.waitUntilGone<ActionOverLayer>();
    logic().dispatchEventDelay(Event::juiceLevelEnded, 0);
    player.waitFor<ActionOverLayer>();
    player.picture("juice_result");

    // Only the first submission fails. The time that passes next lets it run out, and the dialog
    // must stay open for another try.
    player.server().cause(host::TestServer::Trouble::unreachable, Command::submitJuiceData, 1);
    player.tap("btn_go");
    player.letPass(12);
    EXPECT_EQ(record().getJuice(), 0);
    player.tap("btn_go_0");
    player.waitUntilGone<ActionOverLayer>();
    // Twice 30 for the video. The failed attempt has added nothing, or the sum would be higher.
    EXPECT_EQ(record().getJuice(), 60);
  });
}

TEST(JuiceEvent, QuittingBetweenTwoStagesOrInThePauseForfeitsTheRun) {
  play(veteran(), [](Player& player) {
    levels::useStandInMode();
    enterEvent(player);
    const int lives = record().getLife(), fruit = logic().player.getFruit();
    player.tap("btn_qg");
    player.waitFor<ActionReadyLayer>();
    // The price is read from the label, so the test does not depend on its value.
    const int price = std::stoi(player.text("tool2/txt_jinbi"));
    player.tap("tool2");
    player.picture("juice_first_stage");
    // One fruit short is the edge at which the start must be refused and the offer of fruit shown.
    logic().player.setFruit(price - 1);
    player.tap("btn_go");
    player.waitFor<AddFruit>()->removeFromParent();
    EXPECT_THAT(player.server().arrivals(Command::submitJuiceData), testing::IsEmpty()) << "no life is taken";
    logic().player.setFruit(fruit);
    player.tap("btn_go");
    player.waitUntilGone<ActionReadyLayer>();
    levels::waitForStart(player);
    // The item chosen before the refusal is still chosen, so the start now takes its price once.
    EXPECT_EQ(logic().player.getFruit(), fruit - price);
    levels::win(player);
    player.waitFor<ActionReadyLayer>(levels::kUntilDialog);
    // The first stage is won by now, yet giving up here forfeits its juice as well.
    player.tap("btn_guanbi");
    player.waitFor<ActionOverLayer>();
    player.tap("btn_1");
    player.waitFor<ActionScene>();

    player.tap("btn_qg");
    player.waitFor<ActionReadyLayer>();
    player.tap("btn_go");
    levels::waitForStart(player);
    // The second way to quit: out of the pause of a running stage.
    player.pressBack();
    player.tap("btn_tuichu");
    player.waitFor<ActionOverLayer>();
    player.tap("btn_1");
    player.waitFor<ActionScene>();
    EXPECT_EQ(record().getTotalJuice(), 0);
    // Two runs were begun, and a forfeited one does not give its life back.
    EXPECT_EQ(record().getLife(), lives - 2);

    player.tap("btn_qgph");
    player.wait(1);
    EXPECT_TRUE(player.sees("btn_down/down"));
    player.picture("juice_ranks_friends");
    player.tap("btn_tjhy");
    player.waitFor<HyAddScene>()->removeFromParent();
    // The page button shows "down" at the top of the list and has to turn to "up" once the list is
    // dragged.
    player.drag({320, 700}, {320, 500});
    player.wait(1);
    EXPECT_TRUE(player.sees("btn_down/up"));
  });
}

TEST(JuiceEvent, RunningOutOfMovesWithoutARevivalPaysTheStagesBefore) {
  play(veteran(), [](Player& player) {
    levels::useStandInMode();
    enterEvent(player);
    player.tap("btn_qg");
    // Wins the first stage and loses the second, so there is one finished stage to pay for.
    for (const bool wins : {true, false}) {
      player.waitFor<ActionReadyLayer>(levels::kUntilDialog);
      player.tap("btn_go");
      player.waitUntilGone<ActionReadyLayer>();
      levels::waitForStart(player);
      // Leaves no revival, so running out of moves ends the run at once. Set after the stage has
      // started and before it is played out.
      logic().setActionResurrection(0);
      wins ? levels::win(player) : levels::runOutOfMoves(player);
    }
    player.waitFor<ActionOverLayer>(levels::kUntilDialog);
    player.tap("btn_go");
    player.waitFor<ActionScene>();
    player.wait(2);
    // The two seconds give a second payout dialog time to appear, if one were to come.
    EXPECT_FALSE(player.showing<ActionOverLayer>()) << "a run pays once";
    // The first entry is the pay for one stage; the lost second stage adds nothing, and an
    // unfinished run earns no medal.
    EXPECT_EQ(record().getTotalJuice(), Logic::getActivityRewardById(1).front());
    EXPECT_EQ(logic().activityMedal.info.getMedal(), 0);
  });
}

TEST(JuiceEvent, ThePlayButtonSellsTheLastWayToALifeAndThenGoesGrey) {
  for (const bool forDiamonds : {true, false}) {
    play(veteran(), [forDiamonds](Player& player) {
      enterEvent(player);
      record().setLife(0);
      record().setShareTime(0);
      record().setVideoTime(0);
      // The flag becomes a count: true leaves one purchase for diamonds and none for fruit, false
      // the reverse. With sharing and videos at 0, a single way to a life remains.
      record().setDiamondTime(forDiamonds);
      record().setFruitTime(!forDiamonds);
      // The setters do not redraw the screen, so the buttons are brought up to date by hand.
      player.showing<ActionScene>()->updateBtn();
      const auto purse = [forDiamonds] { return forDiamonds ? diamonds() : logic().player.getFruit(); };
      // Worked out before the tap, as the purse and perhaps the price differ after it.
      const int left = purse() - (forDiamonds ? logic().getPriceByDiamond() : logic().getPriceByGuise());
      EXPECT_FALSE(player.sees("btn_qg"));
      if (forDiamonds) player.picture("juice_main_for_diamonds");
      player.tap(forDiamonds ? "btn_zuanshi" : "btn_guozi");
      player.waitFor<ActionReadyLayer>();
      EXPECT_EQ(purse(), left);
      EXPECT_EQ(record().getLife(), 1);

      // The purchase above used up the last way, so without a life the grey button must take the
      // place of the two that sell.
      record().setLife(0);
      player.showing<ActionScene>()->updateBtn();
      EXPECT_TRUE(player.sees("btn_hui"));
      EXPECT_FALSE(player.sees("btn_zuanshi") || player.sees("btn_guozi"));
    });
  }
}

TEST(JuiceEvent, OpensFromTheMainScreenAndLeadsToRulesAndCapsules) {
  play(veteran(), [](Player& player) {
    main_screen::enter(player);
    player.tap(ButtonId::juiceEvent);
    player.waitFor<ActionScene>();
    player.tap("btn_tip");
    player.waitFor<ActionOverLayer>();
    // The rules share their layer with other dialogs; which texts are visible tells that it was
    // opened as the right one.
    EXPECT_TRUE(player.sees("txt2_1"));
    EXPECT_FALSE(player.sees("txt_1"));
    player.picture("juice_rules");
    player.tap("btn_guanbi");
    player.waitUntilGone<ActionOverLayer>();
    player.wait(1);
    player.tap("btn_mrnd");
    player.waitFor<ActionTwist>();
  });
}

TEST(JuiceEvent, SellsEntryAndLives) {
  play({.passed = 10, .diamonds = 100, .fruit = 1500}, [](Player& player) {
    enterEvent(player);
    // With this at 0 the play button leads to the offer of entry, which costs 50 diamonds.
    record().setNewHand(0);
    const int before = diamonds();
    player.tap("btn_qg");
    player.picture("juice_entry");
    player.tap("btn_go");
    player.waitFor<ActionReadyLayer>();
    EXPECT_EQ(diamonds(), before - 50);
    player.tap("btn_guanbi");
    player.waitUntilGone<ActionReadyLayer>();

    // Both prices are noted before any life is bought.
    const int fruitLeft = logic().player.getFruit() - logic().getPriceByGuise();
    const int price = logic().getPriceByDiamond();
    for (const std::string way : {"tool1", "tool2", "tool3", "tool4"}) {
      // Emptied in every round, because the offer of lives comes only to a player who has none.
      record().setLife(0);
      player.wait(1);
      player.tap("btn_qg");
      player.waitFor<ActionGetLife>();
      if (way == "tool1") player.picture("juice_lives");
      player.tap(way + "/btn_go");
      player.waitUntilGone<ActionGetLife>();
      EXPECT_EQ(record().getLife(), 1) << way;
    }
    // Four lives were gained, but diamonds and fruit were each charged once, so the other two ways
    // cost neither.
    EXPECT_EQ(diamonds(), before - 50 - price);
    EXPECT_EQ(logic().player.getFruit(), fruitLeft);
  });
}

TEST(JuiceEvent, HandsOutTiersAndWhatTheLastEventOwes) {
  play(veteran(), [](Player& player) {
    enterEvent(player);
    logic().addActivityJuice(230);
    player.wait(0.3f);
    // 300 juice from the last event with no tier taken is a debt, and the exchange has to show it
    // before the tiers of the current event.
    record().setLastTotalJuice(300);
    record().setLastRewardLevel(0);
    const int before = diamonds();
    player.tap("btn_jldh");
    EXPECT_EQ(player.waitFor<ActionExchange>()->getRecentLevel(), 5);
    player.wait(0.6f);
    player.picture("juice_last_tiers");
    player.tap("btn_1");
    player.wait(2.5f);
    EXPECT_EQ(diamonds(), before + 17);
    player.picture("juice_tiers");
    for (int taps = 0; taps < 2; ++taps) {
      // The claim button is found beside txt_duan, in the same parent, and looked up anew for
      // every tap, since the list may have changed after the first.
      player.tapAt(Player::middleOf(player.node("txt_duan")->parent()->childByName("btn_claim")));
      player.wait(2);
    }
    // 17 came from the last event's tiers, and the two taps add 7 from the current ones.
    EXPECT_EQ(diamonds(), before + 17 + 7);
    EXPECT_EQ(record().getRewardLevel(), 2);
    player.picture("juice_tiers_taken");
    player.tap("btn_guanbi");
    player.waitUntilGone<ActionExchange>();

    record().setLastRank(2);
    // Marks the reward for last time's second rank as not yet taken.
    logic().activityMedal.info.setRewardLiqu(0);
    player.tap("btn_down");
    player.wait(1.1f);
    player.picture("juice_ranks");
    player.tap("btn_phjl");
    player.waitFor<ActionOverLayer>();
    player.picture("juice_rank_rewards");
    player.tap("btn_go");
    player.waitUntil("it is taken", [] { return !owesRankReward(logic()); });
    // The rank pays 120, so the payouts of this test come to 17 + 7 + 120 = 144.
    EXPECT_EQ(diamonds(), before + 17 + 7 + 120);
    player.tap("btn_guanbi");
    player.waitUntilGone<ActionOverLayer>();

    record().setPckLastRank(2);
    player.open(ActionOverLayer::create(ActionOverLayer::kChannelReward, 0));
    player.picture("juice_channel");
    player.tap("btn_lxkf");
    player.picture("juice_contact");
    player.tap("btn_2");
    player.waitForTip("activity_copy");
    // The second button has to copy the second contact, index 1, to the phone's clipboard.
    EXPECT_THAT(phone::calls("setStringToPasterBoard"), ElementsAre(HasSubstr(supportContacts()[1])));
  });
}

TEST(JuiceEvent, AStoreWithItsOwnRankingGreetsLastWeeksWinner) {
  // The package name that the phone reports decides which store the game believes it came from, so
  // it is set as part of the start.
  const Start inStore{.passed = 30, .edition = Edition::chinese, .phone = [] {
                        phone::answer("Utils.get_package_name", "com.quimbel.game.nearme.gamecenter");
                      }};
  // One story spans both plays, so the juice earned in the first is still known in the second.
  Story story;
  story.play(inStore, [](Player& player) {
    enterEvent(player);
    logic().addActivityJuice(40);
    player.wait(0.5f);
  });
  // 7 * 86400 is 604800 seconds, a full week, which carries the player into the next ranking.
  story.away(7 * 86400);
  story.play(inStore, [](Player& player) {
    enterEvent(player);
    player.waitFor<ActionOverLayer>();  // by itself
    const int before = diamonds();
    player.tap("btn_go");
    // The payment arrives with the server's answer, so it is waited for and not checked right
    // after the tap.
    player.waitUntil("it is paid", [before] { return diamonds() == before + 200; });
    player.tap("btn_guanbi");
    player.waitUntilGone<ActionOverLayer>();
    EXPECT_FALSE(player.sees("btn_qgph") || player.sees("btn_qdph_2"));
    player.tap("btn_qdph_1");
    player.wait(3);
    player.picture("juice_ranks_store");

    // Contacts come from the environment. With the group removed before the dialog opens, its line
    // must be hidden while the next one stays.
    unsetenv("GAME_CONTACT_GROUP");
    player.tap("btn_phjl");
    player.tap("btn_lxkf");
    EXPECT_FALSE(player.sees("way1"));
    EXPECT_TRUE(player.sees("way2"));
    player.showing<ActionOverLayer>()->removeFromParent();
    // With the remaining two gone as well, the dialog must come without its contact button.
    unsetenv("GAME_CONTACT_PHONE");
    unsetenv("GAME_CONTACT_ACCOUNT");
    player.wait(1);
    player.tap("btn_phjl");
    player.waitFor<ActionOverLayer>();
    EXPECT_FALSE(player.sees("btn_lxkf")) << "there is nobody to contact";
    player.tap("btn_know");
    player.waitUntilGone<ActionOverLayer>();
  });
}

}  // namespace
