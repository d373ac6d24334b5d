/*
 * Checks the mail dialog and the rewards that arrive by push messages. Rivals on the test server
 * send requests, lives and letters; the game fetches them, the dialog sorts them onto pages, and a
 * test answers them cell by cell or all together. Results are read on both sides: in the global
 * logic for what the player gained, and at the server for what was sent. Several tests make the
 * server refuse or hold an answer, or close the dialog early, to see that each reward is granted
 * exactly once.
 */
#include <deque>

#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/entry/setting_scene.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/mail/ph_award_layer.h"
#include "engine/widgets/list_view.h"
#include "framework/names/child_tags.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::HasSubstr;
using Trouble = host::TestServer::Trouble;

std::string me() { return logic().player.getId(); }
int lifeDrinks() { return logic().gettoolnum(Item::smallEnergyDrink); }
int diamonds() { return logic().player.getDiamond(); }

// So many players, each of whom does this.
std::deque<host::Rival> others(Player& player, size_t count, const std::function<void(host::Rival&)>& act) {
  // The count goes on from call to call, so names do not repeat: after the first seven a number is
  // added, and the eighth rival is Ann7. A test that expects certain names relies on the count
  // starting at 0.
  static size_t made = 0;
  constexpr const char* kNames[] = {"Ann", "Bo", "Cleo", "Dan", "Evangelina", "Finn", "Gus"};
  // A deque keeps its elements in place while it grows at the end, so references to earlier rivals
  // stay valid.
  std::deque<host::Rival> rivals;
  for (size_t i = 0; i < count; ++i, ++made)
    act(rivals.emplace_back(player.server(), kNames[made % 7] + (made < 7 ? "" : std::to_string(made))));
  return rivals;
}

void askToBeFriends(host::Rival& rival) { rival.askToBeFriends(me()); }
void sendLife(host::Rival& rival) {
  rival.befriend(me());
  rival.sendLife(me());
}

// Both lists are requested and given half a second before the dialog is made, so it opens with its
// letters present. The tag is the one that dialogs opened by routing carry.
MsgScene& openMail(Player& player) {
  logic().nt_XtPost();
  logic().nt_msglist();
  player.wait(0.5f);
  MsgScene* mail = MsgScene::create();
  mail->setTag(ChildTag::routedDialog);
  return *player.open(mail, 0);
}

// Looks at the page shown now, so the right page must be open before a row is asked for. Rows
// count from 0.
engine::Node* inCell(MsgScene& mail, int row, const char* name) {
  return Ui(mail.list(mail.page())->row(row)).find(name);
}

// Cells close with a delay after an answer, so their number is waited for and not read at once.
void waitForCells(Player& player, MsgScene& mail, MsgScene::Page page, int count) {
  player.waitUntil("cells have closed", [&] { return mail.getVisibleCell(page) == count; });
}

// With posts on the server the dialog would open on the page of posts. Tests that start with the
// requests need this.
const auto withoutPosts = [](host::TestServer& server) { server.setOperatorData(R"({"posts": []})"); };

TEST(Mail, EmptyPagesLeadToFriendsAndTurnBySwipes) {
  play({.server = withoutPosts}, [](Player& player) {
    MsgScene& mail = openMail(player);
    EXPECT_TRUE(player.sees("txt_hy"));
    EXPECT_FALSE(player.sees("xuxian"));
    player.picture("mail_no_requests");
    phone::forgetCalls();
    player.tap("Button_87");
    EXPECT_THAT(phone::calls(), testing::Contains(HasSubstr("share")));
    // A swipe back from the first page must stay there.
    player.drag({200, 500}, {400, 500});
    EXPECT_EQ(mail.page(), MsgScene::friendRequests);
    player.drag({400, 500}, {200, 500});
    player.wait(0.2f);
    player.picture("mail_no_lives");
    player.drag({400, 500}, {200, 500});
    player.waitToRead(EvtLayer::getzhstr("mail_no_gifts"));
    // The first of these swipes reaches the tree help and the second goes past the end, where the
    // page must not change.
    for (int i = 0; i < 2; ++i) player.drag({400, 500}, {200, 500});
    EXPECT_EQ(mail.page(), MsgScene::treeHelp);
    player.wait(0.2f);
    player.picture("mail_no_help");
    player.tap("btn_tjhy");
    EXPECT_TRUE(player.sees("txt_gg"));
    player.tap("btn_hdjl");
    player.wait(0.2f);
    player.picture("mail_no_rewards");

    // It waits for the first list only.
    others(player, 6, askToBeFriends);
    logic().nt_msglist();
    waitForCells(player, mail, MsgScene::friendRequests, 6);
    EXPECT_EQ(mail.page(), MsgScene::friendRequests);
    others(player, 1, [](host::Rival& rival) { rival.befriend(me()), rival.askForLives(me()); });
    // Friends and letters have changed on the server only, so both lists must be fetched again
    // before the request for lives can be seen.
    logic().nt_friendlist();
    logic().nt_msglist();
    player.wait(0.5f);
    player.tap("btn_tlqq");
    player.tap("ask/pass");
    player.waitFor<EnegyHelp>();
  });
}

TEST(Mail, AnswersEveryKindOfLetterFromTheMainScreen) {
  play({.passed = 30, .server = withoutPosts}, [](Player& player) {
    auto friends = others(player, 2, [](host::Rival& rival) {
      sendLife(rival);
      rival.askForLives(me());
      rival.askForTreeHelp(me());
    });
    others(player, 3, askToBeFriends);
    main_screen::enter(player);
    main_screen::tapInSideMenu(player, ButtonId::mail);
    MsgScene& mail = *player.waitFor<MsgScene>();
    EXPECT_EQ(player.text("btn_tlqq/txt"), "2");
    // The tab of the page that is open shows no number, while the other tabs do.
    EXPECT_FALSE(player.sees("btn_hysq/txt"));
    player.picture("mail_requests");

    // Refuses the first request, which is Cleo's, and then accepts the rest together, so the
    // message names only Dan and Evangelina.
    player.tap(inCell(mail, 0, "Button"));
    player.tap("btn_qbty");
    player.waitToRead(engine::fillText(EvtLayer::getzhstr("msg_hy2"), {"Dan", "Evangelina"}));
    player.waitUntil("they are friends", [&] { return logic().getHySortList().size() == 5; });

    // Once a page has no open letters left, the dialog goes on to the next page by itself.
    EXPECT_EQ(mail.page(), MsgScene::livesAsked);
    player.wait(4);
    player.picture("mail_lives_asked");
    player.tap(inCell(mail, 0, "pass"));
    // Follows at once on the answer to row 0 and must still reach the second friend. The mail of
    // both friends shows afterwards that the first got a life and the second did not.
    player.tap(inCell(mail, 1, "Button"));
    waitForCells(player, mail, MsgScene::livesAsked, 0);
    // Asks the server as that rival, so it sees what was delivered and not what the game believes
    // it sent.
    const auto livesFor = [](host::Rival& rival) {
      return std::ranges::count(rival.ask(Command::mailList).each("", "type"), "4") > 0;
    };
    EXPECT_TRUE(livesFor(friends[0]));
    EXPECT_FALSE(livesFor(friends[1]));

    const int before = lifeDrinks();
    player.wait(0.2f);
    player.picture("mail_lives_given");
    player.tap("btn_qbhl");  // gifts can't be ignored
    player.wait(0.3f);
    player.tap("btn_qbty");
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(lifeDrinks(), before + 2);

    EXPECT_EQ(mail.page(), MsgScene::treeHelp);
    player.picture("mail_tree_help");
    player.tap(inCell(mail, 1, "pass"));
    player.waitToRead(engine::fillText(EvtLayer::getzhstr("msg_treeup1"), {"Bo"}));
    player.tap("btn_qbhl");
    player.node("txt_yj_1");
    EXPECT_EQ(logic().rpnumb_msg(), 0);
  });
}

TEST(Mail, EachAnswerClosesItsOwnCellAndBringsItsOwnLife) {
  play({.passed = 30}, [](Player& player) {
    others(player, 3, sendLife);
    MsgScene& mail = openMail(player);
    const int before = lifeDrinks();
    // Refuses one answer only. Row 0 must therefore stay open and can be told from the two rows
    // answered next.
    player.server().cause(Trouble::refused, Command::answerMail, 1);
    player.tap(inCell(mail, 0, "pass"));
    player.wait(0.3f);

    // Holds the answers so that two are on their way together. When they are released, each must
    // close the cell it belongs to; only row 0 stays, and two lives are added.
    player.server().cause(Trouble::held, Command::answerMail);
    player.tap(inCell(mail, 1, "pass"));
    player.tapAt(Player::middleOf(inCell(mail, 2, "pass")));
    player.server().mend();
    waitForCells(player, mail, MsgScene::livesGiven, 1);
    EXPECT_TRUE(mail.list(MsgScene::livesGiven)->row(0)->isVisible());
    EXPECT_EQ(lifeDrinks(), before + 2);
  });
}

TEST(Mail, ALetterThatIsStillOnItsWayShowsAfterAnsweredOnes) {
  play({.server = withoutPosts}, [](Player& player) {
    others(player, 1, askToBeFriends);
    MsgScene& mail = openMail(player);
    player.tap(inCell(mail, 0, "pass"));
    waitForCells(player, mail, MsgScene::friendRequests, 0);
    mail.removeFromParent();

    others(player, 1, askToBeFriends);
    // The dialog is opened without waiting for this list. The letter that arrives late must
    // appear, and the one answered before must not return, so one cell is expected and not two.
    logic().nt_msglist();
    waitForCells(player, *player.open(MsgScene::create(), 0), MsgScene::friendRequests, 1);
  });
}

TEST(Mail, ALongListKeepsItsPlaceAndAFullListOfFriendsKeepsTheRequest) {
  play([](Player& player) {
    others(player, 11, askToBeFriends);
    MsgScene& mail = openMail(player);
    engine::ListView* list = mail.list(MsgScene::friendRequests);
    player.scrollTo(list->row(6));
    player.wait(1);
    const float y = list->inner()->y();
    player.tap(inCell(mail, 5, "Button"));
    waitForCells(player, mail, MsgScene::friendRequests, 10);
    // Closing a cell above moves the list by the 106 that it took up, so that the rows in view
    // stay in place. It stops at 0: from -500 it goes to -394, but from -50 only to 0.
    EXPECT_NEAR(list->inner()->y(), std::min(y + 106, 0.0f), 0.5);

    // Replies once that the list of friends is full. The request must then stay open, so 10 are
    // still counted on the tab.
    player.server().replyWith(Command::answerMail, {{"result", 3}, {"type", 1}}, 1);
    player.tap(inCell(mail, 6, "pass"));
    player.waitForTip("hy_limittip2");
    player.wait(4);
    // Another page has to be open for the number on the first tab to show.
    player.tap("btn_hylw");
    EXPECT_EQ(player.text("btn_hysq/tishi_hy2/txt"), "10");
    player.wait(0.2f);
    player.picture("mail_badge");
  });
}

TEST(Mail, PostsOpenTheirTargetsAndARewardIsCollectedOnce) {
  const auto posts = [](host::TestServer& server) {
    // The third post names three rewards but only two counts, so just two are shown. Its title
    // contains a percent sign that must appear as written and not be used as a format.
    server.setOperatorData(R"({"posts": [
        {"type": 1, "picurl": "{files}/post_turntable.png", "tourl": "setting"},
        {"type": 2, "picurl": "", "tourl": "https://example.org/news"},
        {"type": 3, "id": "a", "rewardid": "102,24,5", "rewardnum": "20,1", "title": "100%s", "comment": "Hi"}]})");
  };
  Story story;
  story.play({.server = posts}, [](Player& player) {
    MsgScene& mail = openMail(player);
    EXPECT_EQ(mail.page(), MsgScene::posts);
    // Posts are not counted as something to do; the one counted is the reward.
    EXPECT_EQ(logic().rpnumb_msg(), 1);
    player.picture("mail_posts");
    player.tap(inCell(mail, 1, "urlimage"));
    EXPECT_THAT(phone::calls(), testing::Contains(HasSubstr("https://example.org/news")));

    player.tap("btn_hdjl");
    EXPECT_EQ(player.text("Label_2"), "100%s");
    EXPECT_EQ(player.all("img_wp").size(), 2u);
    const int before = diamonds();
    // The first claim is refused, so no diamonds may be added and the reward must stay to be
    // claimed again.
    player.server().cause(Trouble::refused, Command::takeMailReward, 1);
    player.tap("pass_0");
    player.wait(10);
    player.waitForTip("net_busy");
    EXPECT_EQ(diamonds(), before);

    player.tap("pass_0");
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(diamonds(), before + 20);
    EXPECT_EQ(mail.page(), MsgScene::posts);
    player.tap(inCell(mail, 0, "urlimage"));
    player.waitFor<SettingScene>();
  });
  // The server still sends the same reward after a new start, so the game itself must remember
  // that it was collected.
  story.play({.server = posts},
             [](Player& player) { EXPECT_EQ(openMail(player).getVisibleCell(MsgScene::rewards), 0); });
}

TEST(Mail, WhatEventsOweIsGrantedOnceAlsoWithoutTheDialog) {
  play([](Player& player) {
    logic().nt_HdActivityConfig();
    logic().nt_getActivity();
    player.wait(0.5f);
    logic().activityMedal.info.setRewardLiqu(0);
    logic().actionInfo.setLastTotalJuice(100000);
    oweReward(logic(), OwedBy::juiceEvent, 1, 7, {{4, 1}, {5, 1}, {6, 1}, {7, 1}, {24, 2}, {102, 50}});
    oweReward(logic(), OwedBy::juiceEvent, 2, 1200, {{102, 5}, {103, 3000}});
    oweReward(logic(), OwedBy::activity, 3, 2, {{102, 300}});
    MsgScene& mail = openMail(player);
    player.tap("btn_hdjl");
    player.wait(0.2f);
    player.picture("mail_rewards");
    const int before = diamonds();
    // The tag joins the event and the number of its reward: 101 and 102 are the first two of the
    // juice event, 203 is the third of the activity.
    const auto collect = [&](int tag) {
      player.tap(Ui(mail.list(MsgScene::rewards)->rowByTag(tag)).find("pass_0"));
    };

    collect(101);
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(diamonds(), before + 50);
    EXPECT_EQ(logic().activityMedal.info.getRewardLiqu(), 1);

    logic().actionData.rewards.assign(7, 1);  // as the rank dialog leaves it
    collect(203);
    waitForCells(player, mail, MsgScene::rewards, 2);

    player.server().replyWith(Command::takeJuiceReward, {{"result", 0}});
    collect(102);
    // The dialog goes away before the answer has been dealt with. The 5 diamonds must arrive all
    // the same, which makes 50 + 5 in all.
    mail.removeFromParent();
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(diamonds(), before + 55);

    for (XtReward& owed : logic().xtRewards) owed.setState(0);  // the events' own records still tell
    EXPECT_EQ(MsgScene::create()->getVisibleCell(MsgScene::rewards), 1);
  });
}

// The next one would take the claim for a cycle of its own.
TEST(Mail, WhatAnActivityNoLongerOwesLeavesTheOpenBoxWithATap) {
  play([](Player& player) {
    logic().nt_HdActivityConfig();
    player.wait(0.5f);
    oweReward(logic(), OwedBy::activity, 1, 2, {{102, 300}});
    MsgScene& mail = openMail(player);
    logic().action.config.setID(1);  // the next visit finds another one
    logic().nt_HdActivityConfig();
    player.wait(0.5f);
    // Counted before the tap and compared with one less, so other rewards on the page do not
    // matter.
    const int rows = mail.getVisibleCell(MsgScene::rewards);
    player.tap("btn_hdjl");
    player.tap(Ui(mail.list(MsgScene::rewards)->rowByTag(201)).find("pass_0"));
    waitForCells(player, mail, MsgScene::rewards, rows - 1);
    // The tap only clears the row; nothing may be sent to the server for an activity that is over.
    EXPECT_THAT(player.server().arrivals(Command::submitActivityData), testing::IsEmpty());
  });
}

TEST(Mail, ACyclesRewardComesAfterThePhoneCheckAndAShareIfAsked) {
  play([](Player& player) {
    logic().nt_HdActivityConfig();
    player.wait(0.5f);
    oweReward(logic(), OwedBy::activity, 1, 2, {{102, 300}});
    oweReward(logic(), OwedBy::activity, 2, 1, {{503, 1}});  // a T-shirt
    player.server().replyWith(Command::submitActivityData, {{"result", 0}});
    MsgScene& mail = openMail(player);
    const int before = diamonds();
    player.tap("btn_hdjl");
    player.tap(inCell(mail, 0, "pass_0"));
    waitForCells(player, mail, MsgScene::rewards, 2);
    EXPECT_EQ(diamonds(), before + 300);
    // The phone check must have been sent once before the reward was paid out.
    EXPECT_EQ(player.server().arrivals(Command::phoneState).size(), 1u);
    player.waitUntilGone<CommonRewardLayer>();

    // From here on a share comes before the reward. While its answer is held, the cell must stay
    // open.
    logic().action.config.setRevicewardtype(2);
    phone::answerShares(phone::Answer::held);
    player.tap(inCell(mail, 1, "pass_0"));
    player.wait(1);
    EXPECT_EQ(mail.getVisibleCell(MsgScene::rewards), 2);
    ASSERT_TRUE(phone::releaseAnswer());
    player.waitFor<ActivityOverLayer>();  // asks for the phone number
    EXPECT_EQ(mail.getVisibleCell(MsgScene::rewards), 1);
    // A T-shirt is no item of the game, so it must not be added to the player's items.
    EXPECT_EQ(logic().gettoolnum(503), 0);
  });
}

TEST(PushReward, IsGrantedAtOnceAndUnknownItemsAreLeftOut) {
  play([](Player& player) {
    const int before = logic().gettoolnum(Item::shuffle);
    // A message lists pairs of item and count. Neither pair here names a known item, so no reward
    // may be shown at all. In the next message the unknown one is left out and the 3 shuffles are
    // still granted.
    phone::tapPushMessage("9999=1,x=2");
    player.wait(0.5f);
    EXPECT_EQ(player.showing<CommonRewardLayer>(), nullptr);
    phone::tapPushMessage("5=3,9999=1");
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(logic().gettoolnum(Item::shuffle), before + 3);
  });
}

TEST(PushReward, WaitsOnTheTitleAndEachMainScreenShowsTheNewest) {
  play([](Player& player) {
    const int shuffles = logic().gettoolnum(Item::shuffle), bombs = logic().gettoolnum(Item::crossBomb);
    Logic::backToTitle();
    player.frame(2);
    phone::tapPushMessage("5=3");
    // Two messages are tapped on the title and nothing is granted there. Each arrival on the main
    // screen then takes one, the latest first: the cross bombs, then the shuffles.
    phone::tapPushMessage("6=2");
    player.frame(3);
    EXPECT_EQ(logic().gettoolnum(Item::crossBomb), bombs);
    main_screen::arrive(player);
    player.wait(1.2f);
    EXPECT_EQ(logic().gettoolnum(Item::crossBomb), bombs + 2);
    EXPECT_EQ(logic().gettoolnum(Item::shuffle), shuffles);
    main_screen::arrive(player);
    player.wait(1.2f);
    EXPECT_EQ(logic().gettoolnum(Item::shuffle), shuffles + 3);
  });
}

TEST(PushReward, ItsOwnLayerGrantsAndLeaves) {
  play([](Player& player) {
    const int before = diamonds(), hammers = logic().gettoolnum(Item::hammer);
    player.open(PHAwardLayer::create())->addReward({{"4", "2"}, {"102", "9"}, {"9999", "1"}});
    // The goods are there as soon as addReward returns, without waiting for the layer to close.
    EXPECT_EQ(diamonds(), before + 9);
    EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 2);
    // The layer must still show after 1.9 seconds and be gone within 0.2 more, which puts its end
    // at about two seconds.
    player.wait(1.9f);
    EXPECT_NE(player.showing<PHAwardLayer>(), nullptr);
    player.waitUntilGone<PHAwardLayer>(0.2f);
  });
}

}  // namespace
