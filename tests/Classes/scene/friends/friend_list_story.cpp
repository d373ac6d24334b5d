/*
 * Tests the friend list and what belongs to it: ranking and opening rows, visits and grabs,
 * deleting and adding friends, the head card and the star rankings. makeFriends() creates rivals
 * on the test server, befriends them and fetches the list, so the screens show what the server
 * answered. The tests then tap rows and buttons, whose names begin with a player's id, and compare
 * texts, heights and the requests that arrived. Held, refused or replaced answers show how a
 * screen behaves while it waits or is turned down.
 */
#include "Classes/scene/friends/add_wxhy_succ_tip.h"
#include "Classes/scene/friends/head_detail.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_del_scene.h"
#include "Classes/scene/friends/hy_rank.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/tree/head_btn.h"
#include "Classes/scene/visit/visit_main_scene.h"
#include "engine/files/file_source.h"
#include "logic/logic.h"
#include "source/pelora/core/encoding.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using Trouble = host::TestServer::Trouble;
using Ids = std::vector<std::string>;

// The wait gives the answer time to arrive, so that callers can read logic().friends right after.
void fetchFriends(Player& player) {
  logic().nt_friendlist();
  player.wait(0.2f);
}

// One for each number of levels, with three stars in each.
Ids makeFriends(Player& player, const std::vector<int>& levels) {
  // Indexed by the friends made so far in this call, so at most nine levels may be passed in, and
  // another call begins with Ann again. The ids come back in the order of the levels, which is how
  // the tests tell the rows apart.
  constexpr const char* kNames[] = {"Ann", "Bartholomew", "小果果", "Dora", "Emil",
                                    "Fay", "Gus",         "Hana",   "Ivo"};
  logic().nt_submitdata(true, true);
  player.wait(0.2f);
  Ids ids;
  for (const int passed : levels) {
    host::Rival rival(player.server(), kNames[ids.size()], {.levels = passed});
    rival.befriend(logic().player.getId());
    ids.push_back(rival.id());
  }
  fetchFriends(player);
  return ids;
}

float heightOf(Player& player, const std::string& name) { return Player::middleOf(player.node(name)).y; }

void tapRow(Player& player, const std::string& id) {
  player.tapAt(Player::middleOf(player.node(id + "/name")));
  player.wait(0.1f);
}

TEST(FriendList, RanksThePlayerOpensRowsInPlaceAndLeadsToAVisit) {
  play({.passed = 26}, [](Player& player) {
    // With 26 levels of his own he stands behind 40, 30 and 28 and ties with the fourth friend, so
    // he is 4th and ids[3] is 5th.
    const Ids ids = makeFriends(player, {40, 30, 28, 26, 9, 8, 7, 6});
    const std::string me = logic().player.getId();
    main_screen::enter(player);
    main_screen::tapInSideMenu(player, ButtonId::friends);
    player.waitFor<HyScene>();
    EXPECT_THAT(player.text("txt_hy"), testing::HasSubstr("8/"));
    EXPECT_EQ(player.text(me + "/idn_zj"), "4") << "he comes before a friend with as many stars";
    EXPECT_EQ(player.text(ids[3] + "/idn"), "5");
    EXPECT_FALSE(player.sees(me + "/btn_zaofang"));

    // An open row pushes those below it down by 137 and stays in place itself. Tapping his own row
    // next closes the friend's, which brings him back to his old height; tapping it again closes
    // his own.
    const float second = heightOf(player, ids[1] + "/name"), own = heightOf(player, me + "/name");
    tapRow(player, ids[1]);
    EXPECT_FLOAT_EQ(heightOf(player, ids[1] + "/name"), second);
    EXPECT_FLOAT_EQ(heightOf(player, me + "/name"), own - 137);
    EXPECT_EQ(player.text("gk_2"), "30");
    player.picture("friend_list");
    tapRow(player, me);
    EXPECT_FLOAT_EQ(heightOf(player, me + "/name"), own);
    EXPECT_FALSE(player.sees("qmd"));
    tapRow(player, me);
    EXPECT_FALSE(player.sees("bgdown"));
    EXPECT_FLOAT_EQ(heightOf(player, ids[1] + "/name"), second);

    player.tap(ids[0] + "/btn_zaofang");
    player.waitFor<VisitMainScene>();
    EXPECT_EQ(logic().hyPlayer.getId(), ids[0]);
  });
}

TEST(FriendList, CountsDownToAGrabAndMarksANewFriendForOneOpening) {
  play({.passed = 26}, [](Player& player) {
    makeFriends(player, {3});
    const std::string id = makeFriends(player, {30})[0];
    logic().nt_friends_treetime();
    player.open(HyScene::create());
    // Minutes are rounded up: 3599 s give 60', 61 s give 2'. A full hour shows nothing, nor does
    // less than a minute. At 0 s the hand appears in state 0 but not in state 2.
    const struct {
      int state, seconds;
      const char* mark;
    } cases[] = {{0, 3600, ""}, {0, 3599, "60'"}, {0, 61, "2'"}, {0, 59, ""}, {2, 0, ""}, {0, 0, "hand"}};
    for (const auto& [state, seconds, mark] : cases) {
      logic().treeTime.setItem(id, state, seconds);
      logic().dispatchEvent(Event::backFromVisit, 0);
      const std::string shown = player.sees(id + "/zq_di1")   ? "hand"
                                : player.sees(id + "/zq_di2") ? player.text(id + "/Label_40")
                                                              : "";
      EXPECT_EQ(shown, mark) << seconds;
    }
    player.picture("friend_list_grab");
    logic().treeTime.setItem(id, 0, 600);
    // Ten seconds leave about 590, which rounded up is still 10'.
    player.wait(10);
    EXPECT_EQ(player.text(id + "/Label_40"), "10'");
    // The mark of a new friend lasts for this opening; the list created below must come without
    // it.
    EXPECT_TRUE(player.sees(id + "/pao_xin"));
    player.tap("close");
    player.waitUntilGone<HyScene>();

    player.open(HyScene::create());
    EXPECT_FALSE(player.sees("pao_xin"));
    player.tap("btn_mftl");
    player.waitFor<EnegyHelp>();
  });
}

TEST(FriendList, DeletesTheTickedFriendsButNoneOfTheSocialPlatform) {
  play({.passed = 26,
        .server = [](host::TestServer& server) { server.setOperatorData(R"({"switchesOff": [3]})"); }},
       [](Player& player) {
         makeFriends(player, {9, 8, 7, 6, 5, 4, 3, 2});
         // Copied, because the test still needs the old order to name the rows after some of them
         // are deleted.
         const Ids ids = logic().friends.loginOrder;
         // A friend from the social platform gets no tick, so this row cannot be chosen and has to
         // remain.
         logic().getHyById(ids[1])->setIsWxFd(1);
         player.open(HyScene::create(), 0);
         EXPECT_FALSE(player.sees("btn_zaofang"));
         player.tap("btn_schy");
         player.waitFor<HyDelScene>();
         EXPECT_FALSE(player.sees(ids[1] + "/tick"));
         player.tap("btn_schy_0");
         EXPECT_TRUE(player.server().arrivals(Command::deleteFriends).empty());

         const float top = heightOf(player, ids[0] + "/tick");
         // Three of eight go, which leaves the 5 that is waited for. The second row moves to where
         // the first one stood, hence the comparison with top.
         for (const size_t row : {0, 2, 3}) player.tap(ids[row] + "/tick");
         player.picture("friends_delete");
         player.tap("btn_schy_0");
         player.waitToRead("5/");
         EXPECT_FLOAT_EQ(heightOf(player, ids[1] + "/logintime"), top);
         player.tap("btn_qxsc");
         player.waitUntilGone<HyDelScene>();
         // Fetched anew, so that the check goes by what the server has kept and not by what the
         // dialog took away.
         fetchFriends(player);
         EXPECT_THAT(logic().friends.starOrder,
                     testing::UnorderedElementsAre(ids[1], ids[4], ids[5], ids[6], ids[7]));
         EXPECT_FALSE(player.sees(ids[0]));
         player.picture("friend_list_without_visits");
       });
}

TEST(AddFriends, ChecksATypedIdAndAsksItsPlayer) {
  play([](Player& player) {
    HyScene* list = player.open(HyScene::create());
    EXPECT_TRUE(player.sees("alone"));
    player.picture("friend_list_alone");
    // This friend arrives while the list is open, and the list has to drop its sign of being empty
    // without being opened again.
    const std::string known = makeFriends(player, {1})[0];
    EXPECT_FALSE(player.sees("alone"));
    list->removeFromParent();
    host::Rival ann(player.server(), "Ann");
    // Nothing typed, not a number, his own id, a friend already, and at last somebody who can be
    // asked. Just the last may reach the server, hence the one arrival counted below.
    const std::pair<std::string, const char*> cases[] = {{"", "addhy_empty"},
                                                         {"1a", "input_tip"},
                                                         {logic().player.getId(), "addhy_error"},
                                                         {known, "addhy_exit"},
                                                         {ann.id(), "already_send"}};
    for (const auto& [typed, tip] : cases) {
      HyAddScene* dialog = player.open(HyAddScene::create(HyAddScene::kById));
      player.tap("input_0_box");
      player.type(typed);
      if (typed == ann.id()) player.picture("add_by_id");
      player.tap("yq");
      player.waitForTip(tip);
      dialog->removeFromParent();
      // Taken away so that the next wait is for a new tip and is not met by this one.
      player.scene()->removeChildByName("tipbox");
    }
    EXPECT_EQ(player.server().arrivals(Command::addFriend).size(), 1u);
    ann.answerMail();
    fetchFriends(player);
    EXPECT_TRUE(logic().friends.has(ann.id()));

    player.open(HyAddScene::create(HyAddScene::kById));
    player.tap("btn_fz");
    player.waitForTip("set_copy_tip");
    EXPECT_THAT(phone::calls("setStringToPasterBoard").back(), testing::HasSubstr(logic().player.getId()));
    // Brings the friend list to exactly its limit. Then create() must give a tip and null instead
    // of a dialog.
    logic().friends.starOrder.resize(static_cast<size_t>(logic().get_hy_limit(0)));
    player.scene()->removeChildByName("tipbox");
    EXPECT_EQ(HyAddScene::create(HyAddScene::kById), nullptr);
    player.waitForTip("hy_limittip");
  });
}

TEST(AddFriends, MarksOnlyTheProposalWhoseRequestWasAnswered) {
  play({.neighbours = true}, [](Player& player) {
    player.open(HyAddScene::create(HyAddScene::kProposed));
    player.node("add");
    auto proposal = logic().autoFriends.playerMap.begin();
    // Two different proposals, in the order of the map. The first request is refused and the
    // second goes through, so the answer has to mark the row it belongs to and leave the other
    // open for another try.
    const std::string lost = proposal->first, asked = (++proposal)->first;
    player.server().cause(Trouble::refused, Command::addFriend, 1);
    player.tap(lost + "/add");
    player.tap(asked + "/add");
    player.node(asked + "/yfs");
    EXPECT_TRUE(player.sees(lost + "/add"));
    EXPECT_FALSE(logic().autoFriends.has(asked));
    player.wait(3.5f);
    player.picture("add_proposed");

    player.tap("btn_an");
    player.server().replyWith(Command::addFriend, {{"result", 3}});
    player.tap("input_0_box");
    player.type("77");
    player.tap("yq");
    player.waitForTip("hy_limittip2");
  });
}

TEST(AddFriends, InvitesFriendsOfThePlatformAlsoWhenTheAnswerIsLate) {
  play({.edition = Edition::english}, [](Player& player) {
    HyAddScene* dialog = player.open(HyAddScene::create(HyAddScene::kSocial));
    player.picture("add_social_login");
    player.tap("btn_facebook");
    player.waitUntil("he is logged in", [] { return logic().isBindedWx(); });
    main_screen::enter(player);
    logic().nt_UpdateSocialInviteInfo();
    dialog = player.open(HyAddScene::create(HyAddScene::kSocial));
    player.waitToRead("Hazel");
    EXPECT_EQ(player.all("CheckBox").size(), 5u);
    player.waitUntil("her picture has come", [] {
      // getHeadImg() reports through this argument whether the picture is there, so it is asked
      // again until the value is no longer 0.
      int isDownloaded = 0;
      EvtLayer::getHeadImg("?oh=Hazel", 0, isDownloaded);
      return isDownloaded != 0;
    });
    player.tap(player.all("CheckBox")[0]);
    player.picture("add_social");
    player.tap("fs");
    player.waitUntil("one has left the list", [&] { return player.all("CheckBox").size() == 4; });

    // The answer is held back until the dialog has been removed, so it comes when the one that
    // asked is gone and must not rely on it.
    phone::answerShares(phone::Answer::held);
    player.tap("btn_zrkj_0");
    player.tap("fs");
    dialog->removeFromParent();
    player.frame(2);
    phone::releaseAnswer();
    player.frame(3);
    EXPECT_EQ(logic().socialFriendIds.size(), 5u);

    // An address without either of the platform's marks is a friend's key as a whole.
    const std::string address =
        player.server().offerFile("zoe.png", engine::files().read("ui/touxiang/tx_01.png").value_or(""));
    // The address serves as the friend's key as well, so the picture has to be found below under
    // the md5 of the whole address.
    logic().socialFriends = {{address, {"Zoe", address}}};
    player.open(HyAddScene::create(HyAddScene::kSocial));
    player.waitUntil("her picture has come", [&address] {
      int isDownloaded = 0;
      EvtLayer::getHeadImg(pelora::md5Hex(address.c_str()), 0, isDownloaded);
      return isDownloaded != 0;
    });
  });
}

TEST(HeadDetail, OffersAStrangerAsAFriendOnce) {
  play({.passed = 3, .neighbours = true}, [](Player& player) {
    main_screen::enter(player);
    logic().nt_autofriendlist({}, false);
    player.wait(0.3f);
    player.tap(player.waitFor<HeadBtn>());
    player.waitFor<HeadDetail>();
    player.wait(0.3f);
    player.picture("head_detail");
    logic().dispatchEvent(Event::closeHeadBubbles, 0);
    player.waitUntilGone<HeadDetail>();

    // A card for this id is put up directly, without a head to tap. One tap on it must change the
    // button, note the request and send it once.
    const std::string id = logic().autoFriends.playerMap.begin()->first;
    HeadDetail* card = HeadDetail::create(id);
    card->setPosition(200, 600);
    player.open(card, 100);
    player.tap("add");
    EXPECT_TRUE(player.sees("yfs"));
    EXPECT_TRUE(logic().issendadd(id));
    EXPECT_EQ(player.server().arrivals(Command::addFriend).size(), 1u);
  });
}

TEST(NewSocialFriends, AreTheNewOnesWithAnAccount) {
  play([](Player& player) {
    const Ids ids = makeFriends(player, {5, 4, 3, 2, 1});
    for (const std::string& id : ids) logic().friends.setNewFriend(id, 1);
    // All five are new but none has an account yet, so there is nobody to show. The window appears
    // after four of them have been given one.
    EXPECT_EQ(AddWxhySuccTip::show(), nullptr);
    for (size_t i = 0; i < 4; ++i) logic().getHyById(ids[i])->setWxId("account");
    AddWxhySuccTip::show();
    player.waitFor<AddWxhySuccTip>();
    EXPECT_EQ(player.all("name1").size(), 2u);
    EXPECT_EQ(player.all("name2").size(), 1u);
    player.picture("new_social_friends");
    player.tap("btn_zdl");
    player.waitUntilGone<AddWxhySuccTip>();
  });
}

TEST(StarRanking, TellsThePlaceAmongFriendsAndFillsTheNationWhenItComes) {
  play({.passed = 8, .neighbours = true}, [](Player& player) {
    // He has 8 levels: one friend is ahead, and the two with as many stand behind him, which makes
    // him 2nd.
    makeFriends(player, {10, 8, 8, 2});
    main_screen::enter(player);
    // With no old entries and the answer held back, the page of the nation has to do with its
    // plain text and no crown. mend() lets the answer through, and the page must fill without
    // being opened again.
    logic().rankList.entries.clear();
    player.server().cause(Trouble::held, Command::starRank);
    main_screen::tapInSideMenu(player, ButtonId::ranking);
    player.waitFor<HyRank>();
    EXPECT_EQ(player.text("txt_hy"), Logic::getStringByInt(EvtLayer::getzhstr("activity_rank_2"), 2));
    EXPECT_FALSE(player.sees("btn_qdph"));
    player.picture("rank_friends");
    player.tap("btn_qgph");
    EXPECT_EQ(player.text("txt_qg"), EvtLayer::getzhstr("activity_rank_1"));
    EXPECT_FALSE(player.sees("cell/crown"));
    player.server().mend();
    player.node("cell/crown");
    EXPECT_NE(player.text("txt_qg"), EvtLayer::getzhstr("activity_rank_1"));
    player.picture("rank_nation");
  });
}

TEST(StarRanking, AStoreWithItsOwnRankingListsOnlyItsPlayers) {
  // Given to both the phone and the rival, so that they count as players of one store. Ann has
  // more levels, 20 against 12, but was made without this package and must stay out of the list.
  constexpr const char* kStore = "com.quimbel.game.nearme.gamecenter";
  play({.passed = 8,
        .edition = Edition::chinese,
        .phone = [] { phone::answer("Utils.get_package_name", kStore); }},
       [](Player& player) {
         makeFriends(player, {20});
         host::Rival(player.server(), "Momo", {.levels = 12, .package = kStore});
         main_screen::enter(player);
         main_screen::tapInSideMenu(player, ButtonId::ranking);
         player.waitFor<HyRank>();
         EXPECT_FALSE(player.sees("btn_qgph") || player.sees("btn_qdph_2"));
         player.tap("btn_qdph");
         player.waitToRead("Momo");
         EXPECT_FALSE(player.reads("Ann"));
         player.picture("rank_store");
       });
}

}  // namespace
