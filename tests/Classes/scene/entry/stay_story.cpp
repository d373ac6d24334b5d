// The game goes back to the title and on from there, in the same process. A stay lasts from one title to the
// next.
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "net/proto_base.h"
#include "tests/Classes/scene/entry/roads.h"
#include "tests/Classes/scene/tree/orchard.h"
#include "tests/story/levels.h"

namespace {

using namespace roads;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Trouble = host::TestServer::Trouble;

// One account on both sides: the phone logs in with it, and in the merge test a rival on the
// server owns it too, so the two must stay equal.
constexpr const char* kAccount = "account-of-robin";
// Ten seconds past three hours. After so long in the background the game comes back by way of the
// title, which begins a new stay.
constexpr int kLongAway = 3 * 3600 + 10;

// The title lets a guest in by itself.
Start guest(int passed = 3) {
  // Without login types the title offers no social login and passes the guest on after loading, so
  // these tests can call reachMainScreen() without tapping a button there.
  return {.passed = passed, .phone = [] { phone::setLoginTypes({}); }};
}

// The restart makes the server forget the session, and the request for the friend list lets the
// game find that out. This returns at the title; a test that needs the main screen goes on with
// reachMainScreen().
void loseSession(Player& player) {
  player.server().restart();
  logic().nt_friendlist();
  player.waitFor<FmScene>();
}

// A failed ASSERT leaves this helper but not the test that called it, which runs on unbound.
void bind(Player& player) {
  phone::setSocialAccount(kAccount);
  logic().nt_wxlogin(&LoadDataScene::followSocialLogin);
  reachMainScreen(player);
  ASSERT_EQ(logic().player.getWxId(), kAccount);
}

auto arrivals(Player& player, int command) { return player.server().arrivals(command); }

TEST(Stay, BeginsWithItsRequestsHoweverLateTheSessionComes) {
  play(guest(), [](Player& player) {
    main_screen::enter(player);
    // The trouble begins before he leaves, so the new stay reaches the main screen without a
    // session. The arrivals are cleared after that has been checked, so what is counted below was
    // sent after mend().
    player.server().cause(Trouble::unreachable);
    player.leaveFor(kLongAway);
    reachMainScreen(player);
    player.letPass(100);
    EXPECT_FALSE(ProtoBase::mayBeSent());
    player.server().forgetArrivals();

    player.server().mend();
    player.letPass(100);
    for (const int command : {Command::systemMail, Command::boardPage, Command::giftWindows,
                              Command::shareSettings, Command::medals, Command::juiceData})
      EXPECT_THAT(arrivals(player, command), testing::Not(IsEmpty())) << command;
    player.server().forgetArrivals();
    player.letPass(660);
    EXPECT_THAT(arrivals(player, Command::submitData), testing::Not(IsEmpty()));
  });
}

TEST(Stay, TakesItsLessonWithIt) {
  Start start = guest(8);
  start.tutorial = true;
  play(start, [](Player& player) {
    FTUEManager& tutorial = *FTUEManager::getInstance();
    main_screen::enter(player);
    ASSERT_TRUE(tutorial.showFTUE(TutorialStep::harvestFirst));
    player.leaveFor(kLongAway);
    reachMainScreen(player);
    // The lesson was cut off in the middle: it no longer runs, yet it is still due.
    EXPECT_FALSE(tutorial.isDoingFTUE());
    EXPECT_TRUE(tutorial.willDoFTUE(TutorialStep::harvestFirst)) << "it was not learnt";
  });
}

TEST(Stay, EndsWithoutTheLevelThatWasAboutToOpen) {
  play(guest(), [](Player& player) {
    main_screen::enter(player);
    player.open(GameReadyLayer::create(4, 0, 0));
    player.tap("btn_kaishi");
    // The closing dialog is still in the scene, so it is asked whether it is open. Going back
    // right then falls between the end of the dialog and the start of the level.
    player.waitUntil("the dialog closes", [&] { return !player.showing<GameReadyLayer>()->isOpen(); });
    Logic::backToTitle();
    player.waitFor<FmScene>();
    EXPECT_THAT(phone::calls("closeAd"), Contains(HasSubstr("load_msg")));
    reachMainScreen(player);
    EXPECT_EQ(GameScene::playLayer(), nullptr);
  });
}

// Or he would go on as a guest, for the stay's end forgets the social account.
TEST(Stay, EndsForWhoIsJustLeavingTheTitle) {
  play({.atTitle = true}, [](Player& player) {
    phone::setSocialAccount(kAccount);
    player.tap("btn_wxdl");
    // The uid shows that the platform has answered while the title is still up. The stay ends a
    // second later, and after five more the title must still stand: the first login may not carry
    // him off. A second tap then has to log in with the same account.
    player.waitUntil("the login is on its way", [] { return !logic().platformUser().getUid().empty(); });
    player.wait(1);
    Logic::backToTitle();
    player.wait(5);
    EXPECT_EQ(sceneTag(), kSceneTitle);
    player.tap("btn_wxdl");
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getWxId(), kAccount);
  });
}

TEST(Stay, EndsWithoutAnotherTry) {
  play(guest(), [](Player& player) {
    levels::useStandInMode();
    levels::enter(player, levels::mainLine(3));
    levels::runOutOfMoves(player);
    player.waitFor<GameStateLayer>(levels::kUntilDialog);
    player.tap("btn_guanbi");
    player.tap("btn_zaishiyici");
    Logic::backToTitle();
    player.waitFor<FmScene>();
    reachMainScreen(player);
    EXPECT_EQ(GameScene::playLayer(), nullptr);
  });
}

TEST(Stay, CreditsWhatTheMainScreenHasNotShown) {
  play(guest(), [](Player& player) {
    const int fruit = logic().player.getFruit(), diamonds = logic().player.getDiamond();
    logic().player.setEnegy(5);
    logic().setStageFruit(100);
    logic().setStageEnegy(2);
    logic().addPendingDiamonds(7);
    // This stops at the title, so the sums below are credited without a main screen: energy, for
    // one, is 5 + 2 = 7.
    loseSession(player);
    EXPECT_EQ(logic().player.getFruit(), fruit + 100);
    EXPECT_EQ(logic().player.getEnegy(), 7);
    EXPECT_EQ(logic().player.getDiamond(), diamonds + 7);
  });
}

// By then the crown is ripe again, and nobody could tell any more whether that harvest was his.
TEST(Stay, EndsOnlyAfterTheAnswersThatCameWhileThePhoneWasLocked) {
  play(guest(12), [](Player& player) {
    main_screen::enter(player);
    orchard::ripenAllTrees(player);
    const int fruit = logic().player.getFruit(), harvest = logic().fruitInfo.numb;
    ASSERT_GT(harvest, 0);
    logic().nt_fruitshou();
    // He leaves right after asking for the harvest, so the answer belongs to the old stay. The
    // fruit must grow by exactly one harvest, neither by nothing nor twice.
    player.leaveFor(40 * 3600);
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getFruit(), fruit + harvest);
  });
}

TEST(Stay, AfterOneABoundPlayerIsStillHimself) {
  play(guest(), [](Player& player) {
    bind(player);
    const std::string id = logic().player.getId();
    logic().player.setFxtoplv(3);
    logic().setUnlimittime(static_cast<uint64_t>(logic().currentTime()) + 9000);
    logic().setNewPassCounts(4);
    // Cleared after the binding, so the single login counted at the end belongs to the new stay.
    player.server().forgetArrivals();
    loseSession(player);
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getId(), id);
    EXPECT_EQ(logic().player.getFxtoplv(), 3);
    EXPECT_EQ(logic().getNewPassCounts(), 4);
    EXPECT_TRUE(logic().isUnlimitEnegy());
    EXPECT_THAT(arrivals(player, Command::login), SizeIs(1)) << "no guest is made on the way";
  });
}

TEST(Stay, SendsSideMapsAndSkinsAgainThatGotLost) {
  Story story;
  story.play(guest(), [](Player& player) {
    // Nothing gets through in this run, so the purchase and the side map live on in the save
    // alone. The second run shares the Story and must send both, once each.
    player.server().cause(Trouble::unreachable);
    SkinItem* skin = logic().skinInfo.getSkinItem(1, 4);
    ASSERT_TRUE(skin);
    skin->setStatus(SkinItem::owned);
    logic().saveSkinInfo();
    logic().nt_skinbuy(1, 4);
    passSideMap(player, 1, 5000);
  });
  story.play(guest(), [](Player& player) {
    player.frame(60);
    EXPECT_EQ(logic().player.getFxtoplv(), 2);
    EXPECT_THAT(arrivals(player, Command::submitSideLevels), SizeIs(1));
    EXPECT_THAT(arrivals(player, Command::buySkin), SizeIs(1));
  });
}

TEST(Stay, GreetsAfterAMergeToo) {
  play({.passed = 3}, [](Player& player) {
    // This player holds the same account with 7 levels against the guest's 3, so the login meets
    // two saves, and btn_qd has to be tapped before it goes on.
    host::Rival(player.server(), "Robin", {.levels = 7, .wxid = kAccount});
    phone::setSocialAccount(kAccount);
    main_screen::enter(player);
    Logic::backToTitle();
    player.waitFor<FmScene>();
    player.tap("btn_wxdl");
    player.tap("btn_qd");
    player.server().forgetArrivals();
    player.waitUntilGone<LoadDataScene>();
    player.waitFor<MainScene>();
    player.wait(1.5f);
    EXPECT_THAT(arrivals(player, Command::systemMail), testing::Not(IsEmpty()));
  });
}

}  // namespace
