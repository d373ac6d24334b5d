/*
 * Drives the title from the splash to the main screen and checks which login buttons it offers,
 * what a failed, cancelled or stopped login leaves behind, and how a player returns to it. The
 * phone and the server give scripted answers, and reachMainScreen() carries a login through to its
 * end. Where two launches matter, one Story plays both, so the second finds the save of the first.
 * The tests on returning also check that popup windows of the old stay are gone and that daily
 * counts start again.
 */
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/first_scene.h"
#include "Classes/scene/entry/update_page_layer.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "engine/base/clock.h"
#include "engine/sound/sound.h"
#include "engine/widgets/loading_bar.h"
#include "framework/qm_user_default.h"
#include "logic/config_revive.h"
#include "tests/Classes/scene/entry/roads.h"

namespace {

using namespace roads;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

int firstLaunchTime() { return QMUserDefault::getInstance()->getIntegerForKey("register_times"); }

TEST(Title, LeadsAGuestToTheMainScreenAndFindsHimAgain) {
  Story story;
  story.play({.atTitle = true}, [&](Player& player) {
    // This falls in the middle of the loading, so the bar must be strictly between its ends and no
    // login button may show yet.
    player.wait(0.9f);
    const float percent = static_cast<engine::LoadingBar*>(player.node("jzt"))->percent();
    EXPECT_TRUE(percent > 0 && percent < 100) << percent;
    EXPECT_TRUE(engine::sound::isMusicPlaying());
    EXPECT_THAT(loginButtons(player), IsEmpty());
    player.picture("title_loading");

    // Called for its wait: the buttons come after the loading.
    player.node("btn_ykdl");
    EXPECT_THAT(loginButtons(player), ElementsAre("btn_wxdl", "img_zs", "btn_ykdl"));
    player.picture("title");
    player.tap("btn_ykdl");
    player.wait(2.5f);
    EXPECT_TRUE(player.sees("ykdl"));
    EXPECT_THAT(loginButtons(player), IsEmpty());
    player.picture("title_logging_in");
    player.waitFor<LoadDataScene>();
    player.picture("loading_page");
    reachMainScreen(player);

    EXPECT_TRUE(logic().getIsLogin());
    EXPECT_THAT(phone::calls(), Contains(HasSubstr("frist_launch_time")));
    story.remember("id", logic().player.getId());
    story.remember("launch", std::to_string(firstLaunchTime()));
  });
  story.play({.atTitle = true}, [&](Player& player) {
    player.tap("btn_ykdl");
    reachMainScreen(player);
    // The second matcher keeps two empty ids from passing as equal; the launch time below is
    // guarded against 0 in the same way.
    EXPECT_THAT(logic().player.getId(), testing::AllOf(story.recall("id"), Not("")));
    EXPECT_THAT(std::to_string(firstLaunchTime()), testing::AllOf(story.recall("launch"), Not("0")));
    EXPECT_THAT(phone::calls(), Not(Contains(HasSubstr("frist_launch_time"))));
  });
}

TEST(Title, LetsAGuestInAtOnceWithoutASocialLoginAndWithoutAServer) {
  play({.atTitle = true, .online = false, .phone = [] { phone::setLoginTypes({}); }}, [](Player& player) {
    player.waitUntil("it has loaded", [&] { return !player.sees("jzt"); });
    EXPECT_TRUE(player.showing<LoadDataScene>());
    // The guest is let in half a second after the loading: at 0.45 s the title still stands, at
    // 0.55 s the main scene has replaced it.
    player.wait(0.45f);
    EXPECT_EQ(sceneTag(), kSceneTitle);
    EXPECT_THAT(loginButtons(player), ElementsAre("btn_ykdl"));
    player.wait(0.1f);
    EXPECT_EQ(sceneTag(), kSceneMain);
    player.waitFor<MainScene>();
  });
}

TEST(Title, OffersEachSalesChannelItsOwnLogin) {
  struct Case {
    const char* channel;
    std::vector<std::string> buttons;
    const char* login;
    bool asksAgain;
  };
  for (const Case& each :
       {Case{"aligame", {"btn_zhdl"}, "login(5", true}, Case{"Downjoy", {"btn_dldl"}, "login(6", false},
        Case{"vivo", {"img_zs", "btn_ykdl", "btn_dldl"}, "login(7", false}}) {
    SCOPED_TRACE(each.channel);
    Story story;
    story.play(onChannel(each.channel), [&](Player& player) {
      // The last name in the list is the button that logs in. It serves here as the sign that the
      // title is ready, and below as the one to tap.
      player.node(each.buttons.back());
      EXPECT_EQ(loginButtons(player), each.buttons);
      player.picture(std::string("title_") + each.channel);
      player.tap(each.buttons.back());
      player.node("dlz");
      EXPECT_THAT(phone::calls("SocialManagerNative.login"), ElementsAre(HasSubstr(each.login)));
      reachMainScreen(player);
      EXPECT_TRUE(logic().isBindedWx());
    });
    // The second launch finds the first one's login in the save. A channel that asks again shows
    // its button once more, the others must go without it.
    story.play(onChannel(each.channel), [&](Player& player) {
      player.waitUntil("it has loaded", [&] { return !player.sees("jzt"); });
      EXPECT_EQ(player.sees(each.buttons.back()), each.asksAgain);
    });
  }
}

TEST(Title, KeepsItsButtonsUntilASocialLoginSucceeds) {
  play({.atTitle = true}, [](Player& player) {
    // A login that came to nothing must leave the same three buttons within half a second.
    const auto tryInVain = [&player] {
      player.tap("btn_wxdl");
      player.wait(0.5f);
      EXPECT_THAT(loginButtons(player), ElementsAre("btn_wxdl", "img_zs", "btn_ykdl"));
    };
    for (const phone::Answer answer : {phone::Answer::failure, phone::Answer::cancel}) {
      phone::answerLogins(answer);
      tryInVain();
    }
    // The login itself succeeds now and the profile after it fails, which has to count as a failed
    // login too.
    phone::answerLogins(phone::Answer::success);
    phone::answerProfiles(phone::Answer::failure);
    tryInVain();

    phone::answerProfiles(phone::Answer::success);
    player.tap("btn_wxdl");
    player.node(player.isEnglish() ? "dlz" : "wxdl");
    // Stopped while the login is under way and its label is up. Four seconds later no loading page
    // may have opened, and the next tap must still work.
    player.showing<FmScene>()->stopLogin();
    player.wait(4);
    EXPECT_FALSE(player.showing<LoadDataScene>());

    player.tap("btn_wxdl");
    reachMainScreen(player);
    EXPECT_TRUE(logic().isBindedWx() && logic().getIsLogin());
  });
}

TEST(Title, TakesThePlayerBackAfterALostSessionAndAfterThreeHours) {
  play({.passed = 2}, [](Player& player) {
    main_screen::enter(player);
    const std::string id = logic().player.getId();
    // Both ways back must end alike: no window left over from the old stay, the same id and still
    // 2 levels passed.
    const auto comeBack = [&] {
      player.waitFor<FmScene>();
      EXPECT_FALSE(player.showing<BindWxLayer>() || player.showing<UpdatePageLayer>());
      player.tap("btn_ykdl");
      reachMainScreen(player);
      EXPECT_TRUE(logic().getIsLogin());
      EXPECT_EQ(logic().player.getId(), id);
      EXPECT_EQ(logic().player.getToplv(), 2);
    };
    player.server().restart();
    logic().nt_friendlist();
    comeBack();

    main_screen::clearPopups(player);
    using Order = PopWindowManager::PopWindowOrder;
    for (const auto& [window, order] :
         {std::pair<EvtLayer*, Order>{BindWxLayer::create(), Order::bindAccount},
          {UpdatePageLayer::create(), Order::newVersion}}) {
      window->popNextWindows();
      PopWindowManager::getInstance()->addWindowToMainScene(window, order, 1, 0);
    }
    // One window is shown and the other still waits in the queue when he leaves, so the return has
    // to clear away both.
    PopWindowManager::getInstance()->showOneWindow();
    player.waitFor<BindWxLayer>();
    player.leaveFor(3 * 3600 + 10);
    comeBack();
  });
}

// The main screen runs on to the end of the frame that ends the stay, and may queue the calendars in it.
TEST(Title, AWindowThatIsQueuedAtTheLastMomentStaysAway) {
  play({.passed = 2}, [](Player& player) {
    main_screen::enter(player);
    main_screen::clearPopups(player);
    PopWindowManager& windows = *PopWindowManager::getInstance();
    const auto queueOne = [&] {
      windows.addWindowToMainScene(BindWxLayer::create(), PopWindowManager::PopWindowOrder::bindAccount, 1,
                                   1);
      windows.showOneWindow();
    };
    // The order matters: the window is queued after the stay was ended but before the title has
    // replaced the main scene. The wait of 3 seconds at the end gives a window left in the queue
    // time to show itself.
    Logic::backToTitle();
    queueOne();
    player.waitFor<FmScene>();
    EXPECT_FALSE(player.showing<BindWxLayer>());
    player.tap("btn_ykdl");
    reachMainScreen(player);
    player.wait(3);
    EXPECT_FALSE(player.showing<BindWxLayer>());
  });
}

TEST(Title, ANightInTheBackgroundBringsTheNextDaysOffers) {
  play({.passed = 8}, [](Player& player) {
    constexpr int kForASharing = 3002;
    const auto sharings = [] {
      return ConfigRevive::getInstance()->getCfgById(kForASharing)->getShare_limit_use();
    };
    main_screen::enter(player);
    ConfigRevive::getInstance()->shareOneTimes(kForASharing);
    EXPECT_EQ(sharings(), 1);

    // 20 hours, long enough to come back by the title and to find the sharing counted above set
    // back to 0.
    player.leaveFor(72000);
    player.tap("btn_ykdl");
    reachMainScreen(player);
    // Each window is removed by hand to make way for the next, so the order of these waits is the
    // order in which they must come.
    player.waitFor<PopupWindowLayer>()->removeFromParent();
    player.waitFor<ContinueLoginLayer>()->removeFromParent();
    player.waitFor<LoginAwardMonthLayer>();
    EXPECT_EQ(sharings(), 0);
  });
}

TEST(FirstScene, NotesTheLaunchAndShowsTheTitleAfterASecond) {
  play([](Player& player) {
    engine::Scene* scene = engine::Scene::create();
    scene->addChild(FirstScene::create());
    SceneManager::getInstance()->replaceScene(scene, kSceneUntagged);
    // The checks lie on both sides of the one-second mark: at 0.9 s the splash is up and no launch
    // is noted, at 1.1 s both have changed.
    player.wait(0.9f);
    player.picture("splash");
    EXPECT_EQ(firstLaunchTime(), 0);
    player.wait(0.2f);
    EXPECT_EQ(sceneTag(), kSceneTitle);
    EXPECT_NEAR(firstLaunchTime(), engine::wallSeconds(), 1);
  });
}

}  // namespace
