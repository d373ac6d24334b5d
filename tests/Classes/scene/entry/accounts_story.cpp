// A guest binds a social account, which may have a player of its own.
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/entry/setting_scene.h"
#include "tests/Classes/scene/entry/roads.h"

namespace {

using namespace roads;
using Trouble = host::TestServer::Trouble;

// The phone signs in with this account, and a Rival created with it is the player that the server
// already has for it. That match is what leads to the question of merging.
constexpr const char* kAccount = "account-of-robin";

// A start at the title on the named device, with the social account ready on the phone. A name
// used before finds the save that the earlier session left there.
Start titleOf(const std::string& device) {
  return {.atTitle = true, .device = device, .phone = [] { phone::setSocialAccount(kAccount); }};
}

// The top level and the list of records are stored separately, and a merge has to carry both.
void expectLevels(int count) {
  EXPECT_EQ(logic().player.getToplv(), count);
  EXPECT_EQ(logic().passList.records.size(), static_cast<size_t>(count));
}

// What the server has for the account is what a new phone gets.
void expectLevelsOnAnotherPhone(Story& story, int count) {
  // This device has no save, so the levels can only come from the server. A merge that succeeded
  // just locally would show here.
  story.play(titleOf("another"), [count](Player& player) {
    player.tap("btn_wxdl");
    reachMainScreen(player);
    expectLevels(count);
  });
}

// The account is set after the main screen is reached, so the player is there as a guest first. It
// returns right after the tap; what follows, a binding or the question of merging, is for the
// caller to await.
void bindByPrompt(Player& player) {
  main_screen::enter(player);
  phone::setSocialAccount(kAccount);
  player.open(BindWxLayer::create());
  player.tap("btn_go");
}

// Has to run before the guest binds, or the account would be free and simply become his.
std::string giveAccountAPlayer(Player& player, int levels) {
  return host::Rival(player.server(), "Robin", {.levels = levels, .wxid = kAccount}).id();
}

void openChestWithNineLives(Player& player) {
  // The record is fetched before it is changed, and the frames let the reply arrive; a late reply
  // would overwrite the nine lives and the chest.
  logic().nt_FxDataGet();
  player.frame(20);
  logic().fxBase.setLife(9);
  logic().fxBase.giftGet(1);
  logic().nt_FxDataSubmit(false);
  player.frame(20);
}

// Asks the server directly as another phone of the same account, so nothing that exists only on
// the player's device can satisfy it. The nine lives and chest 1 are the marks that
// openChestWithNineLives left.
void expectSideLineOnAnotherPhone(Player& player, const std::vector<std::string>& scores) {
  host::Rival otherPhone(player.server(), "", {.wxid = kAccount});
  EXPECT_EQ(otherPhone.ask(Command::sideLevels).each("data", "score"), scores);
  const host::JsonText record = otherPhone.ask(Command::sideLineData);
  EXPECT_EQ(record.number("life"), 9);
  EXPECT_EQ(record.text("giftget"), "1");
}

TEST(Binding, AtTheTitleKeepsTheProgressAndNeedsNoTapLater) {
  Story story;
  story.play({.passed = 4}, [](Player&) {});
  story.play(titleOf("first"), [](Player& player) {
    const std::string id = logic().player.getId();
    const int diamonds = logic().player.getDiamond();
    player.tap("btn_wxdl");
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getWxId(), kAccount);
    EXPECT_EQ(logic().player.getId(), id);
    expectLevels(4);
    // The 30 diamonds come with a later reply than the main screen, so they are waited for and not
    // read at once.
    player.waitUntil("the reward is there", [&] { return logic().player.getDiamond() == diamonds + 30; });
  });
  story.play(titleOf("first"), [](Player& player) {
    reachMainScreen(player);
    EXPECT_TRUE(logic().getIsLogin());
    // The second start signs in without a tap and without asking the phone's social login again.
    EXPECT_THAT(phone::calls("SocialManagerNative.login"), testing::IsEmpty());
    expectLevels(4);
  });
  expectLevelsOnAnotherPhone(story, 4);
}

TEST(Binding, ANewcomerFindsThePromisedDiamondsOnTheMainScreen) {
  play(titleOf("first"), [](Player& player) {
    player.tap("btn_wxdl");
    reachMainScreen(player);
    player.wait(5);
    // Read from the label on the screen: a newcomer has no other diamonds, so the reward alone
    // makes 30.
    EXPECT_EQ(player.text("zsnum"), "30");
  });
}

// His device has a save, but no account. The login makes one first, and binds it with a second request.
TEST(Binding, WhoHasOnlyPlayedWithoutANetworkIsBoundHoweverLateTheAnswers) {
  Story story;
  story.play({.atTitle = true}, [](Player& player) {
    player.server().cause(Trouble::unreachable);
    player.tap("btn_ykdl");
    reachMainScreen(player);
    // The level is passed while the server is out of reach, so it exists only in this device's
    // save.
    logic().pass_stage(1, 3, 1000, 0, 0, 0, 0, 0, -1, -1);
  });
  story.play(titleOf("first"), [](Player& player) {
    // The login that has to make the player is kept waiting for five seconds. The binding can
    // follow only after it, and must not get lost meanwhile.
    player.server().cause(Trouble::held, Command::login);
    player.tap("btn_wxdl");
    player.wait(5);
    player.server().mend();
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getWxId(), kAccount);
    expectLevels(1);
  });
}

TEST(Binding, ByThePromptEndsOnANewMainScreen) {
  Story story;
  story.play({.passed = 5}, [](Player& player) {
    // A cancelled login leaves the prompt open, and the same button must work a second time.
    phone::answerLogins(phone::Answer::cancel);
    bindByPrompt(player);
    player.wait(0.5f);
    player.picture("bind_prompt");
    phone::answerLogins(phone::Answer::success);
    player.tap("btn_go");
    reachMainScreen(player);
    EXPECT_EQ(logic().player.getWxId(), kAccount);
    expectLevels(5);
  });
  expectLevelsOnAnotherPhone(story, 5);
}

TEST(Binding, FromTheSettingsOnTheChannelThatHasIt) {
  play(onChannel("vivo", false), [](Player& player) {
    main_screen::enter(player);
    player.open(SettingScene::create());
    player.picture("settings_vivo");
    player.tap("btn_bdvivo");
    reachMainScreen(player);
    EXPECT_TRUE(logic().isBindedWx());
    main_screen::clearPopups(player);
    player.open(SettingScene::create());
    // Once the account is bound there is nothing left to bind, so the new settings page has no
    // button for it.
    EXPECT_FALSE(player.sees("btn_bdvivo"));
  });
}

TEST(Binding, ThatTheServerDoesNotAnswerCostsTheGuestNothing) {
  Story story;
  story.play({.passed = 4}, [](Player& player) {
    player.server().cause(Trouble::unreachable);
    bindByPrompt(player);
    player.node("txt_sync");
    player.picture("loading_page_waiting");
    // The first attempt is struck from the server's list, so that the check below sees only a
    // login caused by showing the page once more.
    player.server().forgetArrivals();
    LoadDataScene::show(LoadDataScene::kSocial, 1);
    // After 38 seconds the page still waits over the main scene. Shortly after, it gives up with a
    // tip and goes back to the title.
    player.letPass(38);
    EXPECT_THAT(player.server().arrivals(Command::socialAccountState), testing::IsEmpty())
        << "no second login";
    EXPECT_EQ(sceneTag(), kSceneMain);
    player.waitForTip("get_data_error");
    player.wait(0.3f);
    player.picture("title_with_tip");
    EXPECT_EQ(sceneTag(), kSceneTitle);

    player.server().mend();
    player.tap("btn_ykdl");
    reachMainScreen(player);
    EXPECT_FALSE(logic().isBindedWx());
  });
  // Without a network the four levels can only come from the device, so the failed binding has not
  // touched the save.
  story.play({.online = false}, [](Player&) { expectLevels(4); });
}

// The server has bound the guest by then, and makes the device another one.
TEST(Binding, WhoseReplyIsLostTakesTheGuestsSideMapsWithHim) {
  play({.passed = 4}, [](Player& player) {
    passSideMap(player, 1, 5000);
    const std::string guest = logic().player.getId();
    // The server carries the binding out, but the device does not learn of it and still takes
    // itself for the guest.
    player.server().cause(Trouble::replyLost, Command::login, 1);
    bindByPrompt(player);
    player.letPass(60);
    // Earlier submissions are forgotten, so the one found below was sent for the new guest. Its
    // text is the map and the score: 1#5000.
    player.server().forgetArrivals();
    player.tap("btn_ykdl");
    reachMainScreen(player);
    player.wait(1);
    EXPECT_NE(logic().player.getId(), guest);
    const auto sent = player.server().arrivals(Command::submitSideLevels);
    ASSERT_FALSE(sent.empty());
    EXPECT_EQ(sent.back().body.text("subdata"), "1#5000");
  });
}

TEST(Merge, GoesOnInTheSocialAccountWithTheProgressThatIsFurther) {
  // The guest is behind in the first round and ahead in the second. Both must end in the account's
  // player with seven levels, the larger of 3 and 7.
  for (const auto& [ofGuest, ofAccount] : {std::pair{3, 7}, {7, 3}}) {
    SCOPED_TRACE(ofGuest);
    Story story;
    story.play({.passed = ofGuest, .diamonds = 777}, [guest = ofGuest, account = ofAccount](Player& player) {
      const std::string id = giveAccountAPlayer(player, account);
      bindByPrompt(player);
      player.waitFor<MergeUserTip>();
      // The question is already open; showing it again must not put a second one on top, hence the
      // single button expected below.
      MergeUserTip::show();
      player.letPass(60);
      player.picture("merge");
      EXPECT_EQ(player.all("btn_qd").size(), 1u);
      EXPECT_EQ(player.text("weixin/num"), std::to_string(account));
      EXPECT_EQ(player.text("youke/num"), std::to_string(guest));
      // The dialog shows the holdings of the side that is further, so the guest's 777 diamonds
      // appear only in the round with 7 levels against 3.
      EXPECT_EQ(player.text("f_1/num") == "777", guest > account);
      EXPECT_THAT(player.text("Label_77"), testing::HasSubstr(id));

      player.tap("btn_qd");
      player.waitUntilGone<LoadDataScene>();
      player.waitFor<MainScene>();
      player.wait(1.5f);
      EXPECT_EQ(logic().player.getId(), id);
      expectLevels(7);
    });
    expectLevelsOnAnotherPhone(story, 7);
  }
}

// Opened chests must stay open, or they would pay again. A new installation has none of it on the device.
TEST(Merge, AtTheTitleTakesTheGuestsSideLineWithHim) {
  // The account is once behind the guest's seven levels and once ahead of them. His side line has
  // to come along either way, from a device with his save and from a blank one.
  for (const int levelsOfAccount : {3, 9}) {
    for (const char* device : {"first", kInstalledAgain}) {
      SCOPED_TRACE(testing::Message() << levelsOfAccount << ", " << device);
      Story story;
      story.play({.passed = 7, .phone = useOnePhone}, [=](Player& player) {
        giveAccountAPlayer(player, levelsOfAccount);
        passSideMap(player, 1, 5000);
        openChestWithNineLives(player);
      });
      Start start = titleOf(device);
      // This replaces the setup that titleOf gave, so the social account has to be set here again
      // beside the common phone.
      start.phone = [] {
        useOnePhone();
        phone::setSocialAccount(kAccount);
      };
      story.play(start, [](Player& player) {
        player.tap("btn_wxdl");
        player.tap("btn_qd");
        player.waitUntilGone<LoadDataScene>();
        player.waitFor<MainScene>();
        player.wait(1);
        expectSideLineOnAnotherPhone(player, {"5000"});
        EXPECT_EQ(logic().fxLvData.levels[1].score, 5000);
        // giftCanGet is true here for a chest that has been opened, whatever its name suggests. It
        // is false where the merge leaves the account's own unopened chest.
        EXPECT_TRUE(logic().fxBase.giftCanGet(1));
      });
    }
  }
}

// The server would take it for his own, without a life.
TEST(Merge, SubmitsNoSideLineRecordThatDidNotCome) {
  Story story;
  story.play({.passed = 7}, [](Player& player) {
    giveAccountAPlayer(player, 3);
    passSideMap(player, 1, 5000);
  });
  story.play(titleOf("first"), [](Player& player) {
    // The side line's record is lost on its way, so the device does not know the lives or the
    // chests and must keep from sending a record of its own.
    player.server().cause(Trouble::replyLost, Command::sideLineData, 1);
    player.tap("btn_wxdl");
    player.tap("btn_qd");
    player.waitUntilGone<LoadDataScene>();
    player.waitFor<MainScene>();
    player.wait(1);
    EXPECT_THAT(player.server().arrivals(Command::submitSideLineData), testing::IsEmpty());
  });
}

TEST(Merge, WithAnAccountThatIsFurtherBringsTheGuestsSideLine) {
  Story story;
  story.play({.passed = 3}, [](Player& player) {
    // The account is ahead on the main line, 7 levels to 3, but behind on the side line, with one
    // map against two. The two are compared separately.
    host::Rival(player.server(), "Robin", {.levels = 7, .wxid = kAccount}).passSideLineMap(1, 100);
    // The maps are written straight into the device's data, and the top level of 3 is the map
    // after the two passed ones.
    for (int map = 1; map <= 2; ++map) {
      logic().fxLvData.levels[map].lv = map;
      logic().fxLvData.levels[map].score = 5000;
    }
    logic().player.setFxtoplv(3);
    openChestWithNineLives(player);
    bindByPrompt(player);
    player.tap("btn_qd");
    player.waitUntilGone<LoadDataScene>();
    player.waitFor<MainScene>();
    player.wait(1.5f);
    EXPECT_EQ(logic().player.getFxtoplv(), 3);
    // On map 1 the guest's 5000 has to replace the account's 100, and map 2 is new to the account.
    expectSideLineOnAnotherPhone(player, {"5000", "5000"});
  });
}

// Their record has come by then, but nobody has asked for the maps.
TEST(Merge, BringsSideMapsThatWereNeverOnThisDevice) {
  Story story;
  story.play({.passed = 7, .phone = useOnePhone}, [](Player& player) {
    giveAccountAPlayer(player, 3);
    passSideMap(player, 1, 5000);
    openChestWithNineLives(player);
  });
  story.play({.atTitle = true, .device = kInstalledAgain, .phone = useOnePhone}, [](Player& player) {
    player.tap("btn_ykdl");
    reachMainScreen(player);
    // This asks for the side line's record, not for its maps. The merge has to fetch the maps
    // itself before it can carry them over.
    logic().nt_FxDataGet();
    player.frame(20);
    bindByPrompt(player);
    player.tap("btn_qd");
    player.waitUntilGone<LoadDataScene>();
    player.waitFor<MainScene>();
    player.wait(1.5f);
    expectSideLineOnAnotherPhone(player, {"5000"});
  });
}

TEST(Merge, KeepsTheAccountsSideLineWhenOnlyThatIsFurther) {
  play({.passed = 7}, [](Player& player) {
    host::Rival robin(player.server(), "Robin", {.levels = 3, .wxid = kAccount});
    robin.passSideLineMap(2, 100);
    // The account's own lives are noted before the merge, as the value that must remain
    // afterwards.
    const int64_t lives = robin.ask(Command::sideLineData).number("life");
    // The guest's nine lives and opened chest stay unsent on the device. After the merge they must
    // not be sent in the name of the account, which is further on the side line.
    player.server().cause(Trouble::unreachable, Command::submitSideLineData, 1);
    openChestWithNineLives(player);
    bindByPrompt(player);
    player.tap("btn_qd");
    player.waitUntilGone<LoadDataScene>();
    player.waitFor<MainScene>();
    logic().nt_FxDataGet();
    player.frame(30);
    EXPECT_EQ(logic().fxBase.getLife(), lives);
    EXPECT_FALSE(logic().fxBase.giftCanGet(1));
  });
}

TEST(Merge, ThatIsStillToBeChosenEndsWithALogout) {
  play({.passed = 3, .diamonds = 77}, [](Player& player) {
    giveAccountAPlayer(player, 7);
    bindByPrompt(player);
    player.waitFor<MergeUserTip>();
    // The logout comes while the question is still unanswered. The next guest login must lead back
    // to the guest with his three levels and 77 diamonds, not into the account.
    logic().logoutToFm();
    player.tap("btn_ykdl");
    reachMainScreen(player);
    EXPECT_FALSE(logic().isBindedWx());
    expectLevels(3);
    EXPECT_EQ(logic().player.getDiamond(), 77);
  });
}

TEST(Merge, DeclinedLeavesBothAccountsAsTheyWere) {
  Story story;
  story.play({.passed = 3}, [](Player& player) {
    giveAccountAPlayer(player, 7);
    const std::string id = logic().player.getId();
    bindByPrompt(player);
    player.tap("btn_qx");
    player.waitUntilGone<MergeUserTip>();
    EXPECT_FALSE(player.showing<LoadDataScene>() || logic().isBindedWx());
    EXPECT_EQ(logic().player.getId(), id);
    // Fetching data again would reveal a merge that was only put off, as the player's id would
    // change with the results.
    logic().nt_getdata();
    player.frame(30);
    EXPECT_EQ(logic().player.getId(), id) << "the next results do not move him either";

    // Declining must leave the guest's session alive: a request with a callback still gets its
    // answer.
    bool isAnswered = false;
    logic().nt_friendlist([&isAnswered](int) { isAnswered = true; });
    player.waitUntil("his session goes on", [&] { return isAnswered; });
  });
  story.play(titleOf("first"), [](Player& player) {
    player.tap("btn_wxdl");
    player.tap("btn_qx");
    player.waitUntilGone<MergeUserTip>();
    player.tap("btn_ykdl");
    reachMainScreen(player);
    EXPECT_FALSE(logic().isBindedWx());
    expectLevels(3);
  });
  // The account keeps its own seven levels, so the guest's three were not written over them on the
  // server.
  expectLevelsOnAnotherPhone(story, 7);
}

// The device is blank by then, and must not go on as a blank guest.
TEST(Merge, DeclinedAfterALogoutBringsTheGuestBack) {
  // The question is declined once at the title and once on the main screen. In both rounds the
  // logout has already emptied the device, so the guest's levels have to come from the server.
  for (const bool isPlaying : {false, true}) {
    SCOPED_TRACE(isPlaying);
    play({.passed = 3, .diamonds = 77}, [isPlaying](Player& player) {
      giveAccountAPlayer(player, 7);
      main_screen::enter(player);
      phone::setSocialAccount(kAccount);
      logic().logoutToFm();
      if (isPlaying) {
        // The guest login is carried out but its reply is lost, so he reaches the main screen
        // still blank and starts the social login from there.
        player.server().cause(Trouble::replyLost, Command::login, 1);
        player.tap("btn_ykdl");
        reachMainScreen(player);
        logic().nt_wxlogin(&LoadDataScene::followSocialLogin);
      } else {
        player.tap("btn_wxdl");
      }
      player.tap("btn_qx");
      player.waitUntilGone<MergeUserTip>();
      if (!isPlaying) {
        // Saving now stores the blank player. That save must not count as progress of the guest
        // when his real data arrive.
        logic().saveplayer();  // as when a life has grown
        // The reply is held until the main screen is reached, so the blank state lasts into play
        // before the guest's data replace it.
        player.server().cause(Trouble::held, Command::login, 1);
        player.tap("btn_ykdl");
        reachMainScreen(player);
        player.server().mend();
      }
      player.wait(5);
      EXPECT_FALSE(logic().isBindedWx());
      expectLevels(3);
      EXPECT_EQ(logic().player.getDiamond(), 77);
    });
  }
}

TEST(Merge, WhoseDataDoNotComeGoesOnByItself) {
  Story story;
  story.play({.passed = 3}, [](Player& player) { giveAccountAPlayer(player, 7); });
  story.play(titleOf("first"), [](Player& player) {
    player.server().cause(Trouble::unreachable, Command::getData);
    player.tap("btn_wxdl");
    player.tap("btn_qd");
    // The account has been chosen but its data do not come. The page waits beyond 38 seconds
    // before it shows the tip.
    player.letPass(38);
    EXPECT_TRUE(player.showing<LoadDataScene>());
    player.waitForTip("get_data_error");
    // There is no login to choose again: the choice stands, and the loading is tried anew without
    // a tap.
    EXPECT_THAT(loginButtons(player), testing::IsEmpty());

    player.server().mend();
    // Nothing is tapped after the server is back, so reaching the main screen shows that the retry
    // runs by itself and ends in the account with its seven levels.
    reachMainScreen(player);
    EXPECT_TRUE(logic().isBindedWx());
    expectLevels(7);
  });
}

}  // namespace
