/*
 * Plays visits to a friend's tree, from the crown that is tapped to grab fruit to the panel with
 * messages, feed and records. A rival is set up on the test server, the friend list is refreshed,
 * and the visit is opened through the player's own board. From there the tests follow a grab
 * through its popup to the player's fruit, including failed, late and repeated ones, after which
 * the way back to the main scene must be open. The last test covers the popup that introduces
 * visiting.
 */
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/skins/skins.h"
#include "Classes/scene/tree/tree_hy_detail.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/visit/board_rows.h"
#include "Classes/scene/visit/composer.h"
#include "Classes/scene/visit/dm_layer.h"
#include "Classes/scene/visit/lyb_scene.h"
#include "Classes/scene/visit/visit_grab_succ.h"
#include "Classes/scene/visit/visit_main_scene.h"
#include "Classes/scene/visit/zao_fang_layer.h"
#include "tests/Classes/scene/tree/orchard.h"

using namespace orchard;

namespace {

constexpr int kGrabbed = 700;  // a tenth of what a tree of level 3 holds

// The only entry in the list is sure to be drawn, and the player starts with no fruit, so the
// fruit after one grab is exactly 700 times the multiplier.
Start withMultiplier(int times) {
  return {.passed = 26, .fruit = 0, .server = [times](host::TestServer& server) {
            server.setOperatorData(R"({"tree": {"multipliers": [{"weight": 1, "times": )" +
                                   std::to_string(times) + "}]}}");
          }};
}

// The friendship is made on the server, so the client's list is refreshed before the rival is
// returned and can be visited.
host::Rival newFriend(Player& player, const std::string& name, int levels = 30) {
  host::Rival rival(player.server(), name, {.levels = levels, .treeLevel = 3});
  rival.befriend(me());
  refreshFriends(player);
  return rival;
}

// The host must already be a friend. The returned crown belongs to the visit scene, so the
// reference is good only while that scene is open. The pause lets the scene settle before anything
// is tapped.
const Crown& visit(Player& player, const host::Rival& host) {
  main_screen::enter(player);
  player.open(LybScene::create(me()));
  askForVisit(host.id());
  player.waitFor<VisitMainScene>();
  player.wait(1.2f);
  return *static_cast<Crown*>(player.node("crown"));
}

TEST(Visit, ShowsTheFriendsTreeInHerSkinsAndGrabsOnce) {
  play(withMultiplier(1), [](Player& player) {
    host::Rival ann = newFriend(player, "Ann");
    // This rival is a temporary that is gone after the line, but the friendship it made stays on
    // the server.
    host::Rival(player.server(), "Bob", {.levels = 33, .treeLevel = 3}).befriend(ann.id());
    ann.ask(Command::useSkin, {{"type", 1}, {"optid", 2}});
    ripenAllTrees(player);
    const Crown& crown = visit(player, ann);
    // The skins are shared by all scenes: a visit sets them to the host's choice, here 2, and the
    // return to the main scene has to bring back 1.
    EXPECT_EQ(Skins::getInstance()->fruit_id, 2);
    EXPECT_TRUE(player.sees("tips"));
    EXPECT_EQ(player.all("frame_danmu").size(), 5u) << "an empty board greets";
    player.picture("visit");
    player.tapAt(Player::middleOf(player.node("seat2")));
    player.waitFor<TreeHyDetail>();
    EXPECT_EQ(player.text("name"), "Ann");
    player.tapAt({20, 500});

    tapCrown(player);
    player.waitFor<VisitGrabSucc>();
    player.wait(2.2f);
    player.picture("visit_grab");
    player.waitToRead(engine::fillText(EvtLayer::getzhstr("zf_tip4"), {kGrabbed}), 20);
    EXPECT_EQ(player.text("amount"), std::to_string(kGrabbed));
    player.waitUntilGone<VisitGrabSucc>();
    player.wait(4);
    // The fruit only moves from one side to the other: the player has 700 and the host's tree goes
    // from 7000 to 6300.
    EXPECT_EQ(logic().player.getFruit(), kGrabbed);
    EXPECT_EQ(player.text("cmnum_0"), "6300/7000");
    EXPECT_EQ(player.text("vs_sz_0"), std::to_string(kGrabbed));
    player.picture("visit_grabbed");

    // A second tap on the same tree must end quietly and without a request, so the server still
    // counts one.
    tapCrown(player);
    waitForCalm(player, crown);
    EXPECT_EQ(player.server().arrivals(Command::grabFruit).size(), 1u);
    player.tap("btn_jl");
    player.wait(3);
    EXPECT_EQ(player.all("cell").size(), 1u);
    player.picture("visit_records");
    player.tap("colus_0");
    player.waitFor<MainScene>();
    EXPECT_EQ(Skins::getInstance()->fruit_id, 1);
  });
}

TEST(Visit, ALuckyGrabClimbsThroughItsMultipliersAndIsShared) {
  for (const int times : {5, 7}) {  // the second has no picture
    play(withMultiplier(times), [times](Player& player) {
      const host::Rival ann = newFriend(player, "Ann");
      ripenAllTrees(player);
      visit(player, ann);
      tapCrown(player);
      player.waitFor<VisitGrabSucc>();
      // The text climbs from 700 to the full amount. The limit of 1050 lies between 700 and 1400,
      // so it is passed once the first doubling is under way.
      player.waitUntil(
          "it is doubled", [&] { return std::stoi(player.text("amount")) > kGrabbed * 3 / 2; }, 20);
      if (times == 5) player.picture("visit_multiplier");
      player.waitUntil("it can be closed", [&] { return player.sees("btn_guanbi"); });
      // The climb has to end on the exact product, 3500 for five times and 4900 for seven times.
      EXPECT_EQ(player.text("amount"), std::to_string(kGrabbed * times));
      EXPECT_EQ(logic().player.getFruit(), kGrabbed * times);
      if (times == 5) player.picture("visit_lucky");
      // The other button is used only in the round with five and only if it is there; either way
      // the popup must close.
      player.tap(times == 5 && player.sees("btn_xyyx") ? "btn_xyyx" : "btn_guanbi");
      player.waitUntilGone<VisitGrabSucc>();
    });
  }
}

TEST(Visit, AGrabThatFailsOrIsAnsweredLateNeverLocksThePlayerIn) {
  play(withMultiplier(2), [](Player& player) {
    const host::Rival ann = newFriend(player, "Ann");
    ripenAllTrees(player);
    const Crown& crown = visit(player, ann);
    // The server refuses the grab with a result other than success, so the crown must come to rest
    // without a popup.
    player.server().replyWith(Command::grabFruit, {{"result", 9}}, 1);
    tapCrown(player);
    waitForCalm(player, crown);
    EXPECT_FALSE(player.showing<VisitGrabSucc>());

    // While the answer is held, the way back is disabled. After thirty seconds the crown has to
    // calm down by itself, or the player would be stuck in the visit.
    player.server().cause(host::TestServer::Trouble::held, Command::grabFruit);
    tapCrown(player);
    player.frame(2);
    EXPECT_FALSE(static_cast<engine::Widget*>(player.node("colus_0"))->isEnabled());
    player.letPass(30);
    waitForCalm(player, crown);
    // The answer now comes after the wait was given up. It still opens the popup, which must be
    // closable and must leave the way back usable.
    player.server().mend();
    player.waitUntil(
        "it can be closed", [&] { return player.sees("btn_guanbi"); }, 20);
    player.tap("btn_guanbi");
    player.tap("colus_0");
    player.waitFor<MainScene>();
  });
}

TEST(Visit, ASecondTapWhileTheFirstGrabIsLateChangesNothing) {
  play(withMultiplier(2), [](Player& player) {
    const host::Rival ann = newFriend(player, "Ann");
    ripenAllTrees(player);
    const Crown& crown = visit(player, ann);
    player.server().cause(host::TestServer::Trouble::held, Command::grabFruit);
    // Each tap is followed by its own thirty seconds, so the second comes when the crown is free
    // again although the first grab is still unanswered.
    for (int tap = 0; tap < 2; ++tap) {
      tapCrown(player);
      player.letPass(30);
      waitForCalm(player, crown);
    }
    player.server().mend();
    player.waitFor<VisitGrabSucc>();
    player.waitUntil(
        "it can be closed", [&] { return player.sees("btn_guanbi"); }, 20);
    // Closing one popup has to be enough to reach the button behind it, so the two taps may not
    // leave a second one on top.
    player.tap("btn_guanbi");
    player.tap("colus_0");
    player.waitFor<MainScene>();
  });
}

TEST(Visit, ThePanelShowsTheFeedAndTakesMessages) {
  play({.passed = 26}, [](Player& player) {
    host::Rival ann = newFriend(player, "Ann");
    host::Rival bob(player.server(), "Bob");
    bob.befriend(ann.id());
    // The last argument makes the note private between Bob and Ann, so the visiting player must
    // not get to read it.
    bob.writeOnBoard(ann.id(), "Secret", true);
    player.server().advance(5);
    bob.writeOnBoard(ann.id(), "Your tree has grown so tall since I was last here!");
    visit(player, ann);
    tapCrown(player);
    // The tree was not ripened here, so the tap gives the remaining time in whole hours and
    // minutes. With 7500 seconds, 7500 / 3600 is 2 and the remaining 300 / 60 is 5.
    const int left = logic().hyFruitInfo.time;
    player.waitToRead(
        engine::fillText(EvtLayer::getzhstr("fruit_no_full1"), {left / 3600, left % 3600 / 60}));
    player.wait(4);

    player.drag({320, 100}, {320, 500}, 0.15f);
    player.tap("btn_ly");
    EXPECT_FALSE(player.reads("Secret"));
    player.tap("btn_kjly");
    player.waitFor<Composer>();
    player.tap("2");
    player.tap("btn_gtly");
    player.waitFor<Composer>();
    player.type("Just for you");
    player.tap("btn_zrkj");
    player.picture("visit_typing");
    player.tap("btn_fashong");
    player.frame(10);
    // The three rows are Bob's open note and the player's two messages; the secret note would make
    // a fourth.
    EXPECT_EQ(player.all("cell").size(), 3u);
    player.picture("visit_board");
    const auto sent = player.server().arrivals(Command::writeOnBoard);
    ASSERT_EQ(sent.size(), 2u);
    // Arrivals are in the order of sending, so index 1 is the typed message, the one for which the
    // private box was tapped.
    EXPECT_EQ(sent[1].body.number("priv"), 1);

    player.tap("btn_dt");
    EXPECT_EQ(player.all("Label_15").size(), 3u);
    EXPECT_EQ(player.all("Label_12").size(), 1u);
    player.picture("visit_feed");
    player.tap("btn_down");
    player.wait(0.7f);
    EXPECT_TRUE(player.sees("btn_down/up"));

    // The page is requested again, so the quick message found in it is what the server has stored
    // and not just a row added on the screen.
    logic().nt_lybget(0, ann.id(), 1, false);
    player.frame(10);
    EXPECT_THAT(logic().hyLybGet.entries,
                testing::Contains(testing::Field(&LybItem::info, EvtLayer::getzhstr("quick_friend_2"))));
  });
}

TEST(Visit, IsIntroducedOnceAfterLevel25) {
  play({.passed = 24}, [](Player& player) {
    constexpr int kDecorationsPage = 1;
    logic().player.setTreeLv(3);
    main_screen::enter(player);
    // The finished level has to be recorded before the event tells the main screen of the way
    // back, and the introduction then comes ahead of the dialog for level 26.
    TreeLayer::m_currentLevel = 25;
    logic().pass_stage(25, 3, 9000, 0, 0, 0, 0, 0, -1, -1);
    logic().dispatchEventDelay(Event::backFromLevel, 0, 26, "");
    player.waitFor<ZaoFangLayer>();
    player.picture("visit_intro");
    player.tap("btn_guanbi");
    EXPECT_EQ(player.waitFor<GameReadyLayer>()->levelNumber(), 26);
    // The page is now marked as seen, which keeps the introduction from coming a second time.
    EXPECT_TRUE(logic().getPageOpenState(ZaoFangLayer::kPage));
    main_screen::clearPopups(player);

    // Who has missed it finds it among the popups of a login.
    logic().pageOpen = {};
    // With the marks emptied the introduction counts as unseen again. The other page gets its mark
    // back so that it doesn't take the place of the expected popup.
    logic().setPageOpenState(kDecorationsPage, 1);
    logic().dispatchEvent(Command::switches, 0);
    PopWindowManager::getInstance()->showOneWindow();
    player.waitFor<ZaoFangLayer>();
    player.tap("btn_go");
    player.waitFor<HyScene>();
  });
}

}  // namespace
