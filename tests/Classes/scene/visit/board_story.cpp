/*
 * Plays the message board of the player's own tree against a test server. Rivals befriend the
 * player and write notes or grab fruit on the server, then the board is opened and its rows are
 * compared with what was sent. Several tests control when an answer comes, because notes can be
 * written before the first page arrives and both have to end up in one list. The rest cover the
 * daily quota, loading page by page and the way from a grab to the tree of whoever did it.
 */
#include "Classes/scene/visit/composer.h"
#include "Classes/scene/visit/dm_layer.h"
#include "Classes/scene/visit/lyb_scene.h"
#include "Classes/scene/visit/visit_main_scene.h"
#include "engine/widgets/table_view.h"
#include "tests/Classes/scene/tree/orchard.h"

using namespace orchard;

namespace {

void openBoard(Player& player) {
  main_screen::tapInSideMenu(player, ButtonId::messageBoard);
  player.waitFor<LybScene>();
}

TEST(OwnBoard, TakesQuickAndTypedMessagesWithinTheQuota) {
  // A quota of two is used up by one quick and one typed message, so the third attempt below has
  // to show the tip instead of the composer.
  play(
      {.passed = 26, .server = [](auto& server) { server.setOperatorData(R"({"tree": {"notesADay": 2}})"); }},
      [](Player& player) {
        main_screen::enter(player);
        player.open(LybScene::create(me()));
        EXPECT_TRUE(player.sees("lyjl"));
        player.picture("board_empty");

        player.tap("btn_kjly");
        player.waitFor<Composer>();
        player.picture("board_quick");
        player.tap("3");
        EXPECT_EQ(player.text("duihuakuang/txt"), EvtLayer::getzhstr("quick_own_3"));
        EXPECT_FALSE(player.sees("lyjl"));

        player.tap("btn_ghyly");
        player.waitFor<Composer>();
        player.tap("btn_fashong");
        EXPECT_TRUE(player.showing<Composer>()) << "nothing is typed";
        player.tap("duihua/txt");
        std::string words;
        // Twelve times five characters make sixty, which brings the countdown of what may still be
        // typed to 0.
        for (int i = 0; i < 12; ++i) words += "果园真好看";
        player.type(words);
        EXPECT_EQ(player.text("num_daoshu"), "0");
        player.picture("board_typing");
        player.tap("btn_fashong");
        player.frame(10);
        EXPECT_EQ(player.all("duihuakuang").size(), 2u);
        EXPECT_EQ(player.server().arrivals(Command::writeOnBoard).size(), 2u);
        player.picture("board_own");

        player.tap("btn_kjly");
        player.waitToRead(engine::fillText(EvtLayer::getzhstr("ly_tip2"), {2}));
        EXPECT_FALSE(player.showing<Composer>());
      });
}

// In English there is no button on the tree.
TEST(OwnBoard, AnnouncesNewsAndShowsThemPageByPage) {
  play({.passed = 26, .edition = Edition::chinese}, [](Player& player) {
    constexpr int kNotes = 24;
    host::Rival ann(player.server(), "Ann"), bob(player.server(), "Bob");
    ann.befriend(me());
    bob.befriend(me());
    refreshFriends(player);
    main_screen::enter(player);
    // Ann writes the odd notes and Bob the even ones. The clock moves on by a minute before each,
    // so no two share a time and Note 24 is the newest.
    for (int i = 1; i <= kNotes; ++i) {
      player.server().advance(60);
      (i % 2 ? ann : bob).writeOnBoard(me(), "Note " + std::to_string(i));
    }
    // The first page is requested while the main screen is showing, so the news has to appear
    // there without the board being opened.
    logic().nt_lybget(0, me(), 1, false);
    player.waitFor<DmLayer>();
    player.wait(6);
    EXPECT_TRUE(player.reads("Note 24"));
    player.picture("board_drifting");

    main_screen::jumpTo(player, "top");
    player.tapAt(Player::middleOf(player.node("lynbtn")));
    player.waitFor<LybScene>();
    player.picture("board_messages");
    EXPECT_EQ(logic().haveNewMessage(), 0);
    // The table is found three parents above a cell and the cast is unchecked, so another nesting
    // of the rows would break this line.
    auto* table = static_cast<engine::TableView*>(player.all("cell").front()->parent()->parent()->parent());
    // Each round scrolls and runs a frame first, so that the row for more is laid out before it is
    // looked for. The loop ends when that row no longer appears.
    while (table->jumpToPercent(0), player.frame(), player.sees("more")) {
      player.tapAt(Player::middleOf(player.node("more")));
      player.frame(10);
    }
    EXPECT_GT(logic().lybGet.maxpage, 1);
    // 24 rows of 140 make 3360, so a lost note, a repeated one or a leftover row would change the
    // height.
    EXPECT_EQ(table->innerSize().height, kNotes * 140);
  });
}

TEST(OwnBoard, TakesAFirstPageThatComesAfterTheRanking) {
  play({.passed = 26}, [](Player& player) {
    host::Rival ann(player.server(), "Ann");
    ann.befriend(me());
    ann.writeOnBoard(me(), "Late");
    player.open(LybScene::create(me()));
    player.waitToRead("Late");
  });
}

TEST(OwnBoard, KeepsNotesThatAreWrittenBeforeItsFirstPageComes) {
  play({.passed = 26}, [](Player& player) {
    host::Rival ann(player.server(), "Ann");
    ann.befriend(me());
    ann.writeOnBoard(me(), "Late");
    // The answer has to be held before the board opens, or the first page could arrive ahead of
    // the two notes.
    player.server().cause(host::TestServer::Trouble::held, Command::boardPage);
    LybScene* board = player.open(LybScene::create(me()));
    for (const char* note : {"3", "2"}) {
      player.tap("btn_kjly");
      player.waitFor<Composer>();
      player.tap(note);
    }
    // Going to the other tab and back builds the list again, and the two notes must survive that
    // without the page.
    for (const char* tab : {"btn_hyly", "btn_zrly"}) player.tap(tab);
    const auto notes = [&player] { return player.all("duihuakuang").size(); };
    EXPECT_EQ(notes(), 2u);
    player.server().mend();
    player.waitToRead("Late");
    // Ann's note joins the two already shown: the late page neither replaces them nor adds them a
    // second time.
    EXPECT_EQ(notes(), 3u);
    board->closeLayer();
    player.waitUntilGone<LybScene>();
    // A board opened anew must show the same three, so the merged list can't depend on the closed
    // scene.
    player.open(LybScene::create(me()));
    EXPECT_EQ(notes(), 3u);
  });
}

TEST(OwnBoard, ListsWhoGrabbedAndLeadsToTheirTrees) {
  const auto lucky = [](auto& server) {
    // With a single multiplier in the list the draw has only one outcome, which keeps the amounts
    // predictable.
    server.setOperatorData(R"({"tree": {"multipliers": [{"times": 3, "weight": 1}]}})");
  };
  play({.passed = 26, .server = lucky}, [](Player& player) {
    host::Rival ann(player.server(), "Ann", {.levels = 30, .treeLevel = 3});
    host::Rival bob(player.server(), "Bob", {.levels = 30, .treeLevel = 3});
    ann.befriend(me());
    bob.befriend(me());
    refreshFriends(player);
    ripenAllTrees(player);
    // Fruit has to be ripe before anyone can grab it, and the minute between the two grabs gives
    // them different times.
    ann.grabFruit(me());
    player.server().advance(60);
    bob.grabFruit(me());
    logic().nt_friends_treetime();
    main_screen::enter(player);
    openBoard(player);
    EXPECT_TRUE(player.sees("frame_1")) << "only grabs are new";
    EXPECT_TRUE(player.reads(engine::fillText(EvtLayer::getzhstr("grab_fruit_times"), {1400})));
    player.picture("board_grabs");

    player.tap("btn_3");
    EXPECT_EQ(player.all("frame_zaiqu").size(), 2u);
    player.picture("board_rank");
    // The front button belongs to Ann, who grabbed first, and it must lead to her tree rather than
    // to Bob's.
    player.tap(player.all("btn_zaofang_0").front());
    player.waitFor<VisitMainScene>();
    EXPECT_EQ(player.text("name"), "Ann");
  });
}

}  // namespace
