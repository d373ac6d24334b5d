/*
 * Follows the seats in the tree house from both sides: the player invites a friend, reads the
 * report on her and moves her out, and in the second story accepts a seat that a friend offers.
 * The friend acts through the server, so messages and friends are fetched before the dialogs can
 * show them.
 */
#include "Classes/scene/tree/tree_hy_report.h"
#include "Classes/scene/tree/treeyq.h"
#include "Classes/scene/tree/treeyq_tip.h"
#include "tests/Classes/scene/tree/orchard.h"

using namespace orchard;

TEST(TreeHouse, AFriendIsInvitedReportedOnAndMovedOut) {
  play([](Player& player) {
    host::Rival ann(player.server(), "Ann");
    ann.befriend(me());
    // Empties Ann's mailbox, so that the one mail counted later is the invitation.
    ann.answerMail();
    player.open(Treeyq::create())->setpos(1);
    refreshFriends(player);
    player.picture("seat_invite");
    player.tap("add");
    player.frame(10);
    EXPECT_EQ(ann.answerMail(), 1);
    player.tap("close");
    TreeState& seat = logic().treeState.seats[1];
    seat.setRate(10);
    // One day, 2 hours, 3 minutes and 4 seconds. The report drops the seconds.
    seat.setTime(86400 + 2 * 3600 + 184);
    seat.setGeta(50);
    seat.setGetb(20);

    TreeHyReport* report = TreeHyReport::create();
    // The seat must be chosen before initUI, which fills the report from it.
    report->setPos(1);
    report->initUI();
    player.open(report);
    EXPECT_EQ(player.text("name"), "Ann");
    EXPECT_EQ(player.text("rate"), "10%");
    EXPECT_EQ(player.text("time"), "01T:02h:03m");
    player.picture("seat_report");
    player.tap("refuse");
    player.waitUntilGone<TreeHyReport>();
    EXPECT_FALSE(logic().isSwhy(ann.id()));
  });
}

TEST(TreeHouse, AnInvitationIsAnsweredOnTheMainScreen) {
  play({.passed = 2}, [](Player& player) {
    main_screen::enter(player);
    host::Rival ann(player.server(), "Ann");
    ann.befriend(me());
    ann.offerSeat(me());
    logic().nt_msglist();
    // The id is copied now, because the dialog is gone by the time the message is looked up.
    const std::string message = player.waitFor<TreeyqTip>()->getMsgid();
    player.picture("seat_offer");
    player.tap("pass");
    player.waitUntilGone<TreeyqTip>();
    EXPECT_EQ(logic().getMsgById(message)->handled, Msg::accepted);
  });
}
