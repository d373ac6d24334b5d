/*
 * Plays the main screen from login to exit: its first requests, the popups that queue over it, its
 * counters, gift buttons, marquee, landscape and back key. A story sets up a player, phone or
 * server through the start options, enters or arrives at the screen, then taps, raises events or
 * changes logic() and checks what shows. Timing matters throughout, as popups and art come some
 * seconds after arrival. Tests that span several logins keep one Story and play it repeatedly, so
 * that what was saved in one session is there in the next.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/setting_scene.h"
#include "Classes/scene/friends/hy_rank.h"
#include "Classes/scene/hub/gong_gao_node.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/hub/main_bg_layer.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/lottery/turn_table_layer.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/tasks/game_task.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "Classes/scene/tree/tree_layer.h"
#include "Classes/scene/tree/treeup_tip.h"
#include "Classes/scene/tree/treeyq_tip.h"
#include "engine/draw/texture.h"
#include "engine/files/key_value_store.h"
#include "engine/java/system_properties.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "source/pelora/core/sdk_services.h"
#include "tests/Classes/scene/common/gift_windows.h"
#include "tests/Classes/scene/hub/hub.h"
#include "tests/story/levels.h"

using namespace hub;
using testing::Contains;
using testing::HasSubstr;

namespace {

// Requests that one login must send exactly once; stories compare the server's count for each with
// 1.
constexpr int kFirstRequests[] = {Command::notices, Command::boardPage, Command::grabRecords,
                                  Command::giftWindows, Command::turntable};

std::string textOf(const char* key) { return EvtLayer::getzhstr(key); }

}  // namespace

TEST(MainScene, AsksOnceInALoginAndReturnsToWhereTheMapWasLeft) {
  play({.passed = 26, .diamonds = 1280, .fruit = 45210, .neighbours = true}, [](Player& player) {
    MainScene& first = main_screen::enter(player);
    player.wait(1);
    player.picture("main");
    for (const int command : kFirstRequests) EXPECT_EQ(asked(player, command), 1u) << command;
    main_screen::jumpTo(player, "top");
    player.picture("main_crown");
    // Kept as a plain number, because entering again may replace the screen that `first` refers
    // to.
    const float left = first.getScrollLayer()->getOffset();

    EXPECT_EQ(main_screen::enter(player).getScrollLayer()->getOffset(), left);
    for (const int command : kFirstRequests) EXPECT_EQ(asked(player, command), 1u) << command;

    // The wheel comes on every other return, so twelve tries leave ample room whichever return the
    // count starts on.
    for (int returns = 0; returns < 12 && !player.showing<TurnTableLayer>(); ++returns) {
      main_screen::arrive(player);
      player.wait(0.4f);
    }
    EXPECT_TRUE(player.showing<TurnTableLayer>()) << "every other return offers it";
  });
}

TEST(MainScene, OffersTheWheelOverItself) {
  play({.passed = 5}, [](Player& player) {
    main_screen::enter(player);
    for (int returns = 0; returns < 12 && !player.showing<TurnTableLayer>(); ++returns) {
      main_screen::arrive(player);
      player.frame(2);
    }
    std::vector<engine::Node*> children;
    for (const auto& child : player.scene()->children()) children.push_back(child.get());
    // The second search covers only the siblings before the wheel and yields `wheel` when the main
    // screen is not among them. With {main, wheel} it finds the main screen and passes; with
    // {wheel, main} the range is empty and the check fails. Later siblings are drawn on top.
    const auto wheel = std::ranges::find(children, player.waitFor<TurnTableLayer>());
    EXPECT_NE(std::find(children.begin(), wheel, player.showing<MainScene>()), wheel);
  });
}

TEST(MainScene, OffersEitherAGiftOrTheWheelAfterALevel) {
  play({.passed = 26}, [](Player& player) {
    main_screen::enter(player);
    levels::useStandInMode();
    // Plays one round: into the level, straight back, and a look at what is offered. The pair
    // holds the number of gift pictures and whether the wheel shows. It is taken before the popups
    // are cleared, and clearing them keeps one round from leaking into the next.
    const auto offersAfter = [&player](int level) {
      levels::enter(player, levels::mainLine(level));
      levels::current(player).backToMain();
      player.waitFor<MainScene>();
      player.wait(0.6f);
      const std::pair offers{player.all("picture").size(), player.showing<TurnTableLayer>() != nullptr};
      main_screen::clearPopups(player);
      return offers;
    };
    logic().failCount = 2;
    // Eight rounds would include several turns of the wheel, so this shows that a gift keeps the
    // wheel away each time.
    for (int i = 0; i < 8; ++i) EXPECT_EQ(offersAfter(27), std::pair(size_t{1}, false));
    int returns = 0;  // now without the gift
    while (!offersAfter(3).second && returns < 12) ++returns;
    EXPECT_LT(returns, 12);
  });
}

TEST(MainScene, ItsPopupsWaitUntilNoOtherDialogShows) {
  play({.passed = 5}, [](Player& player) {
    main_screen::arrive(player);
    player.wait(0.5f);
    // The wheel is opened half a second after arrival, before the popups are due. Five seconds
    // would be enough for them, so their absence shows that they wait for the wheel to close.
    MainScene::find()->jumpToScene("dzp");
    auto* wheel = player.waitFor<TurnTableLayer>();
    player.wait(5);
    EXPECT_FALSE(player.showing<PopupWindowLayer>());
    wheel->closeLayer();
    player.waitFor<PopupWindowLayer>();
  });
}

TEST(MainScene, StaysBelowANotchAndFollowsWhatComesFromOutside) {
  // Handed over as the phone set-up, so the model name is in place before the main screen is laid
  // out.
  const auto notched = [] { engine::java::setSystemProperty("ro.product.model", "iPhone X"); };
  play({.passed = 5, .phone = notched}, [](Player& player) {
    pelora::sdkServices().channel.headline = [] { return "news"; };
    MainScene& screen = main_screen::enter(player);
    for (const char* counter : {"frame_4", "frame_3"})
      EXPECT_LE(player.node(counter)->worldBox().top(), windowSize().height - 40) << counter;
    player.picture("main_notch");

    player.tap(ButtonId::notice);
    EXPECT_EQ(phone::calls("openNotice").size(), 1u);
    raise(player, Event::noticePreloaded);
    EXPECT_TRUE(MainScene::openedNotice);
    raise(player, Event::sdkJumpAsked, 0, 0, "setting");
    player.waitFor<SettingScene>();
    main_screen::clearPopups(player);

    const int hammers = logic().gettoolnum(Item::hammer);
    // The bonus text has the form item:count, here two hammers. After it is credited the list of
    // waiting rewards must be empty, or they could be paid again.
    logic().notify_bonus = std::to_string(Item::hammer) + ":2";
    logic().add_notify_bonus();
    player.wait(3);
    EXPECT_THAT(logic().notifyRewards, testing::IsEmpty());
    EXPECT_EQ(logic().gettoolnum(Item::hammer), hammers + 2);

    logic().pass_stage(6, 3, 9000, 0, 0, 0, 0, 0, -1, -1);  // as if on another phone
    // The level is noted as passed at once, but the tree moves only on a getData event with value
    // 0. With value 1 it stays at 6; with 0 it goes on to 7.
    raise(player, Command::getData, 1);
    EXPECT_EQ(screen.getTreelayer()->currentStage(), 6);
    raise(player, Command::getData, 0);
    EXPECT_EQ(screen.getTreelayer()->currentStage(), 7);

    screen.getNodeByName(ButtonId::tasks)->setVisible(true);  // no edition offers it
    screen.resetButtonPos();
    player.tap(ButtonId::tasks);
    player.waitFor<GameTask>();
  });
}

TEST(MainScene, OpensWithoutASessionAndAsksAsSoonAsThereIsOne) {
  const auto isDown = [](host::TestServer& server) { server.cause(host::TestServer::Trouble::unreachable); };
  play({.atTitle = true, .server = isDown}, [](Player& player) {
    logic().init();
    main_screen::enter(player);
    EXPECT_TRUE(player.reads(textOf("fruit_nonet")));
    EXPECT_FALSE(player.sees(ButtonId::signIn));
    player.picture("main_offline");

    player.server().mend();
    // Clears the record of requests made before there was a session, so that the counts of 1 below
    // belong to this login alone.
    player.server().forgetArrivals();
    logic().nt_login();
    player.wait(4);
    for (const int command : kFirstRequests) EXPECT_EQ(asked(player, command), 1u) << command;
    EXPECT_FALSE(player.reads(textOf("fruit_nonet")));
    EXPECT_TRUE(player.sees(ButtonId::juiceEvent));
  });
}

TEST(MainScene, GreetsWithItsPopupsInTheirOrderAndAsksToBindOnlyOnce) {
  Story story;
  // Removes the popups one by one and returns their kinds in the order they appeared. They hang on
  // the main screen's parent under tag 1. None may be there after 1.9 s, and the first is due by
  // 2.4 s. The kind is noted before the window is removed, since the pointer may not be used
  // afterwards, and two frames let the next one open.
  const auto closeAll = [](Player& player) {
    std::vector<std::string> shown;
    MainScene& screen = main_screen::arrive(player);
    player.wait(1.9f);
    EXPECT_EQ(screen.parent()->childByTag(1), nullptr);
    player.wait(0.5f);
    while (engine::Node* window = screen.parent()->childByTag(1)) {
      if (dynamic_cast<PopupWindowLayer*>(window)) shown.push_back("gift");
      if (dynamic_cast<ContinueLoginLayer*>(window)) shown.push_back("week");
      if (dynamic_cast<LoginAwardMonthLayer*>(window)) shown.push_back("month");
      if (dynamic_cast<BindWxLayer*>(window)) shown.push_back("bind");
      window->removeFromParent();
      player.frame(2);
    }
    return shown;
  };
  story.play({.passed = 11}, [&](Player& player) {
    EXPECT_THAT(closeAll(player), testing::ElementsAre("gift", "week", "month", "bind"));
  });
  // The same Story goes on, so this is a second login on the same day: nothing greets again, and
  // the request to bind is not repeated.
  story.play([&](Player& player) { EXPECT_THAT(closeAll(player), testing::IsEmpty()); });
}

TEST(MainScene, OpensTheCalendarsByItselfOnADayWithoutAGift) {
  play({.passed = 8}, [](Player& player) {
    // Switches off each gift that could open at the start, so that the calendars are first in the
    // queue.
    for (const int kind : {GiftKind::pack, GiftKind::item})
      for (const int id : gifts().getCanShowIds(kind, GiftPosition::mainStart, 0))
        gifts().getCfgById(id)->setSwitch(0);
    main_screen::arrive(player);
    player.waitFor<ContinueLoginLayer>()->closeLayer();
    player.waitFor<LoginAwardMonthLayer>();
  });
}

TEST(MainScene, GreetsOnceTheTreeHasGrown) {
  for (const bool isInterrupted : {false, true}) {
    play({.passed = 12}, [isInterrupted](Player& player) {
      logic().player.setTreeLv(1);  // another phone has won the stars, or the tree may grow higher now
      main_screen::arrive(player);
      // The tree is still growing here, so no dialog may cover it, and the back key pressed now
      // must not bring up the exit dialog with btn_tcyx.
      player.wait(3.5f);
      EXPECT_FALSE(player.showing<BaseDialog>());
      player.picture("growth_at_login");
      player.pressBack();
      if (isInterrupted) {
        // Covers the main screen with another scene in the middle of the growth. After the return
        // the greeting must still come, as in the round without an interruption.
        SceneManager::getInstance()->pushScene(engine::Scene::create(), kSceneVisit);
        player.wait(8);
        SceneManager::getInstance()->popScene();
      }
      player.waitFor<TreeGradeSuccLayer>();
      EXPECT_FALSE(player.sees("btn_tcyx"));
      player.tap("btn_get");
      player.waitFor<GameReadyLayer>();
      player.wait(1);
      // The queue stands still while the level dialog is open. It goes on with gift, week and
      // month only after btn_guanbi has closed that dialog.
      EXPECT_FALSE(player.showing<PopupWindowLayer>());
      player.tap("btn_guanbi");
      player.waitFor<PopupWindowLayer>()->closeLayer();
      player.waitFor<ContinueLoginLayer>()->closeLayer();
      player.waitFor<LoginAwardMonthLayer>();
    });
  }
}

TEST(MainScene, GreetsOnOnlyAfterAnUpgradeThatWasAmongItsPopups) {
  play({.passed = 12}, [](Player& player) {
    for (const int kind : {GiftKind::pack, GiftKind::item})
      for (const int id : gifts().getCanShowIds(kind, GiftPosition::mainStart, 0))
        gifts().getCfgById(id)->setSwitch(0);
    // With the gifts switched off and the request to bind noted as made, the upgrade tip and the
    // calendars are what is left to greet with.
    BindWxLayer::notePrompted();
    // One star for each level leads to the tip that offers the upgrade, where the story above,
    // with its stars untouched, has the tree grow by itself.
    for (const auto& [number, result] : logic().passList.records) result->setStar(1);
    logic().player.setTreeLv(1);
    main_screen::arrive(player);
    player.waitFor<TreeupTip>();
    player.wait(1);  // the calendars join the queue
    logic().player.setDiamond(1000);
    player.tap("btn_sj");
    player.wait(1);
    // The calendars are already queued, yet they must hold back while the tree grows and until the
    // dialogs after it are closed.
    EXPECT_FALSE(player.showing<BaseDialog>());
    player.waitFor<TreeGradeSuccLayer>();
    player.tap("btn_get");
    player.waitFor<GameReadyLayer>();
    player.tap("btn_guanbi");
    player.waitFor<ContinueLoginLayer>();
  });
}

TEST(MainScene, BeginsANewRunOfLoginsOnlyAfterMoreThanTwoDaysAway) {
  Story story;
  story.play([](Player&) {});
  // Both rounds use one Story, so the three days count from the login made after the two days
  // away. Only the longer absence may send a reset.
  for (const int days : {2, 3}) {
    story.away(days * 86400);
    story.play([days](Player& player) {
      main_screen::enter(player);
      // Sign-in requests can carry other types as well, so only those with rtype 2 count as a
      // reset of the run.
      const auto resets =
          std::ranges::count_if(player.server().arrivals(Command::submitSignIn),
                                [](const auto& sent) { return sent.body.number("rtype") == 2; });
      EXPECT_EQ(resets > 0, days == 3);
    });
  }
}

TEST(MainScene, WhoComesBackAfterThreeDaysMeetsEachCalendarOnce) {
  Story story;
  story.play({.passed = 8}, [](Player&) {});
  story.away(3 * 86400);
  story.play([](Player& player) {
    main_screen::arrive(player);
    int runs = 0, months = 0;
    // Looks 16 times, 0.5 s apart, which covers about 8 s. The wait sits in the loop header so
    // that `continue` does not skip it. Each dialog is closed when seen, so a calendar that opened
    // a second time would raise its count to 2.
    for (int glances = 0; glances < 16; ++glances, player.wait(0.5f)) {
      auto* dialog = player.showing<BaseDialog>();
      if (!dialog) continue;
      runs += dynamic_cast<ContinueLoginLayer*>(dialog) != nullptr;
      months += dynamic_cast<LoginAwardMonthLayer*>(dialog) != nullptr;
      dialog->closeLayer();
    }
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(months, 1);
  });
}

TEST(LoginRun, CountsItsDaysInTheServersZone) {
  // These neighbouring seconds lie on either side of 16:00 UTC, which is midnight at UTC+8, so the
  // day must change between them.
  EXPECT_EQ(ContinueLoginLayer::l2time(1551801599), "20190305");
  EXPECT_EQ(ContinueLoginLayer::l2time(1551801600), "20190306");
  // This is 2^32 + 1. Cut to its low 32 bits it becomes 1, the first second of the epoch, which
  // gives the day expected here.
  EXPECT_EQ(ContinueLoginLayer::l2time(4294967297), "19700101");
  play([](Player&) {
    // Exactly seven days after the start the run may still show; one day more, eight in all, ends
    // it.
    logic().signInfo.weeklytime = logic().serverClock - 7 * 86400;
    EXPECT_TRUE(ContinueLoginLayer::canShow());
    logic().signInfo.weeklytime -= 86400;
    EXPECT_FALSE(ContinueLoginLayer::canShow());
  });
}

TEST(Counters, ShortenLargeAmountsAndRunLive) {
  play({.diamonds = 99999, .fruit = 100000}, [](Player& player) {
    main_screen::enter(player);
    EXPECT_EQ(player.text("zsnum"), "99999");
    EXPECT_EQ(player.text("sgnum"), player.isEnglish() ? "100k" : "10w");
    logic().addcoin(Item::diamond, 23457);
    logic().addfruit(23456, false);
    // Takes far more than there is, so that the counter must stop at 0 and the clock to the next
    // energy runs.
    logic().addenegy(-1000);
    player.wait(1.1f);
    // Both sums are 123456: 99999 + 23457 diamonds and 100000 + 23456 fruit. The remainder is cut,
    // not rounded, and the wait before this lets the running numbers reach their end.
    EXPECT_EQ(player.text("zsnum"), "12/");
    EXPECT_EQ(player.text("sgnum"), player.isEnglish() ? "123k" : "12.3w");
    EXPECT_THAT(player.text("tlnum"), testing::StartsWith("0/"));
    const std::string clock = player.text("infobg/time");
    player.wait(2);
    // Compares the texts as strings, which follows the time as long as the digits are padded to a
    // fixed width.
    EXPECT_LT(player.text("infobg/time"), clock);
    player.picture("main_first_level");

    logic().addtool(Item::unlimitedEnergy1h, 1, true, 0);
    player.wait(1.6f);
    EXPECT_TRUE(player.sees("img_tili"));
    EXPECT_FALSE(player.sees("tlnum"));
    player.picture("main_unlimited");
    // One second more than the hour of 3600 s, so the energy count must be back in place of the
    // picture.
    player.letPass(3601);
    EXPECT_FALSE(player.sees("img_tili"));
    EXPECT_TRUE(player.sees("tlnum"));
  });
}

TEST(Counters, StandWhereRewardsFlyTo) {
  play({.edition = Edition::chinese}, [](Player& player) {
    // At other window sizes the test ends here without checking anything.
    if (windowSize() != engine::Size{640, 1136}) return;  // for which the places are meant
    main_screen::enter(player);
    // The first element spells out std::pair because the type of the list is deduced from it; the
    // bare braces after it give no type.
    for (const auto& [place, counter] :
         {std::pair{epos::lives, "frame_0"}, {epos::diamonds, "frame_4"}, {epos::fruit, "frame_3"}})
      EXPECT_TRUE(player.node(counter)->worldBox().contains(place)) << counter;
  });
}

TEST(MainScene, HasTheArtOfItsDialogsAtHandAfterAMomentAlsoWhenItReturns) {
  play([](Player& player) {
    // Only looks the picture up and does not load it, so the question cannot change its own
    // answer.
    const auto isCached = [](const char* picture) {
      return engine::TextureCache::get().find(picture) != nullptr;
    };
    main_screen::enter(player);
    player.wait(2.5f);
    EXPECT_TRUE(isCached("ui/sc/cabinet_packs.png"));
    EXPECT_TRUE(isCached("ui/dssj/tree.png"));
    // Loaded by the story itself, to show that leaving for a level drops the dialogs' art but
    // keeps this picture.
    engine::TextureCache::get().load("ui/kit/rays.png");

    SceneManager::getInstance()->pushScene(engine::Scene::create(), kSceneLevel);
    player.frame(2);
    SceneManager::getInstance()->popScene();
    player.frame(2);
    EXPECT_FALSE(isCached("ui/sc/cabinet_packs.png"));
    EXPECT_TRUE(isCached("ui/kit/rays.png"));
    player.wait(2.5f);
    EXPECT_TRUE(isCached("ui/sc/cabinet_packs.png"));
  });
}

TEST(Counters, CreditWhatWaitsOnceWhenItsIconArrives) {
  play({.diamonds = 0, .fruit = 0}, [](Player& player) {
    main_screen::enter(player);
    logic().addenegy(-1000);
    logic().setStageFruit(100);
    logic().setStageEnegy(2);
    Logic::setIsAli();
    // The second round must find nothing left to credit: the energy goes from 0 to 2, and a
    // repeated payment would make it 4.
    for (int twice = 0; twice < 2; ++twice)
      for (const int item : {Item::fruit, Item::energyFlight}) raise(player, Event::rewardArrived, 0, item);
    EXPECT_EQ(logic().player.getFruit(), 104);
    EXPECT_EQ(logic().getenegy(), 2);

    logic().addPendingDiamonds(30);  // of a main screen that went before it could credit them
    player.tap(ButtonId::freeDiamonds);
    player.waitFor<CommonRewardLayer>();
    player.wait(5);
    // The 30 that were waiting and 10 from the tap make 40, as the balance began at 0.
    EXPECT_EQ(player.text("zsnum"), "40");
  });
}

TEST(TimedGift, CountsDownLeavesNoGapAndOpensItsWindow) {
  play({.passed = 21}, [](Player& player) {
    main_screen::enter(player);
    const engine::Vec2 place = player.node(ButtonId::rightGift1)->position();
    EXPECT_THAT(player.text("106/su_zj"), testing::StartsWith("01/59/"));
    player.tap("but_xslb");
    player.waitFor<PopupWindowLayer>();
    main_screen::clearPopups(player);

    // The offer began with just under two hours, 01/59/, so 7200 s end it. The button for free
    // diamonds then moves into the place noted above.
    player.letPass(7200);
    EXPECT_FALSE(player.sees(ButtonId::rightGift1));
    EXPECT_EQ(player.node(ButtonId::freeDiamonds)->position(), place);
    // The button's tag tells which gift window it belongs to, and the event needs that number to
    // remove the right one.
    raise(player, Event::giftWindowUsedUp, player.node("but_gglb")->tag());
    EXPECT_FALSE(player.sees(ButtonId::leftGift1));
  });
}

TEST(Marquee, ShowsEachNoticeAsOftenAsItSaysAndWakesForNewOnes) {
  // The first notice is due twice and the second once. The %s in the text shows that a message is
  // displayed as it stands and not used as a format.
  const char* notices = R"({"notices": [{"type": 2, "showtime": 2, "colorr": 255, "message": "100%s sure"},
                                         {"type": 2, "showtime": 1, "colorr": 255, "message": "Second"}]})";
  play({.server = operatorData(notices)}, [](Player& player) {
    main_screen::enter(player);
    EXPECT_TRUE(player.reads("100%s sure"));
    player.wait(5);
    EXPECT_TRUE(player.reads("100%s sure"));
    player.waitToRead("Second");
    player.waitUntilGone<GongGaoNode>();
    // The marquee has removed itself after its last notice, so newly fetched notices must bring it
    // back, starting with the first.
    logic().nt_getPostInfo();
    player.waitToRead("100%s sure");

    logic().post.addItem("Ann", 250);
    GongGaoNode::addTo(*player.scene(), GongGaoNode::kPlayerNotices);
    EXPECT_TRUE(player.reads("Ann"));
    EXPECT_TRUE(player.reads("250"));
  });
}

TEST(Landscape, MovesItsNearPlanesFasterAndRisesWithTheZoom) {
  play([](Player& player) {
    MainBgLayer* landscape = player.open(MainBgLayer::create());
    const auto planes = landscape->children();
    landscape->move(0, 0.48f, 1136);
    // Moves on and zooms in at once. Planes later in the list are nearer and sink further, hence 4
    // below 3 below 2, while the landscape itself stays at 0.
    landscape->move(-100, 0.655f, 1136);
    EXPECT_NEAR(landscape->y(), 0, 0.01);
    EXPECT_LT(planes[4]->y(), planes[3]->y());
    EXPECT_LT(planes[3]->y(), planes[2]->y());
    landscape->move(-1, 0.48f, 1136);
    EXPECT_NEAR(landscape->y(), 59.6, 0.1);
    landscape->freshBg();
    EXPECT_EQ(planes[1]->childCount(), 8);
  });
}

TEST(MainScene, PromptsOnceForAnInvitationHoweverOftenTheMailComes) {
  play([](Player& player) {
    MainScene& screen = main_screen::enter(player);
    host::Rival ann(player.server(), "Ann");
    ann.befriend(logic().player.getId());
    ann.offerSeat(logic().player.getId());
    logic().nt_friendlist();
    for (int i = 0; i < 3; ++i) logic().nt_msglist();
    player.wait(1);
    // The tip is attached to the main screen's parent, so it is counted among the screen's
    // siblings. Three deliveries of the mail must leave one.
    EXPECT_EQ(std::ranges::count_if(screen.parent()->children(),
                                    [](const auto& child) { return dynamic_cast<TreeyqTip*>(child.get()); }),
              1);
  });
}

TEST(MainScene, AsksAgainForAFriendsBoardAfterAFailedRequest) {
  play([](Player& player) {
    main_screen::enter(player);
    const host::Rival ann(player.server(), "Ann");
    logic().hyPlayer.setId(ann.id());
    // Leaves things as a request without an answer would: the ids already name Ann, but nothing
    // has arrived. Opening the visit must ask once more all the same.
    logic().hyLybGet.optid = logic().hyGrabRecord.optid = ann.id();
    player.server().forgetArrivals();
    raise(player, Event::openVisit);
    player.wait(0.5f);
    EXPECT_EQ(asked(player, Command::boardPage), 1u);
    EXPECT_EQ(asked(player, Command::grabRecords), 1u);
  });
}

TEST(BackKey, OpensNothingBelowALessonOrTheRankings) {
  play({.tutorial = true}, [](Player& player) {
    main_screen::arrive(player);
    player.waitUntil("the welcome runs", [] { return FTUEManager::getInstance()->isDoingFTUE(); });
    player.pressBack();
    EXPECT_FALSE(player.sees("btn_tcyx"));
  });
  play({.passed = 5}, [](Player& player) {
    main_screen::enter(player).jumpToScene("phb");
    player.waitFor<HyRank>();
    player.pressBack();
    EXPECT_FALSE(player.sees("btn_tcyx"));
  });
}

TEST(BackKey, OpensNothingBelowTheBusyPage) {
  play({.passed = 12}, [](Player& player) {
    main_screen::enter(player);
    // With its answer held, the busy page stays up. The back key must do nothing below it, both
    // before the page becomes visible and after, and must work again once btn_close_busy has
    // closed it.
    player.server().cause(host::TestServer::Trouble::held, Command::sideLineData);
    player.tap(ButtonId::sideLine);
    player.pressBack();  // the page is still hidden
    player.wait(1);
    player.pressBack();
    player.picture("main_busy");
    player.tap("btn_close_busy");
    EXPECT_FALSE(player.sees("btn_tcyx"));
    player.pressBack();
    EXPECT_TRUE(player.sees("btn_tcyx"));
    player.server().mend();
  });
}

TEST(BackKey, AsksOnceAndThenEndsTheGame) {
  play([](Player& player) {
    phone::answerFullScreenAds(phone::Answer::cancel);
    main_screen::enter(player);
    player.pressBack();
    // A second press must not stack another exit dialog, so its button is found once.
    player.pressBack();
    EXPECT_EQ(player.all("btn_tcyx").size(), 1u);
    player.picture("exit");
    player.tap("but_jxyx");
    EXPECT_FALSE(player.sees("btn_tcyx"));
    EXPECT_THAT(phone::calls("killself"), testing::IsEmpty());

    player.pressBack();
    player.tap("btn_tcyx");
    EXPECT_THAT(phone::calls(), Contains(HasSubstr("exit_energy_hold")));
    EXPECT_EQ(phone::calls("killself").size(), 1u);
  });
}

TEST(MainScene, ShowsTheLegalNoticeAndLeavesTheExitToAStoreThatWantsThat) {
  // These answers must be in place before the game starts, so they are given as the phone set-up.
  // With them the back key calls the store's openExitGame instead of showing the game's own
  // dialog.
  const auto store = [] {
    phone::answer("PayManagerNative.getMarketType", "5");
    phone::answer("PayManagerNative.isExitGame", "true");
  };
  play({.phone = store}, [](Player& player) {
    main_screen::arrive(player);
    player.node("Button_2");
    player.picture("legal_notice");
    player.tap("Button_2");
    EXPECT_FALSE(player.sees("Button_2"));
    player.pressBack();
    EXPECT_FALSE(player.sees("btn_tcyx"));
    EXPECT_EQ(phone::calls("openExitGame").size(), 1u);
  });
}

TEST(RatePrompt, NotesTheTapAndIsNotMadeForWhoHasRated) {
  play([](Player& player) {
    player.open(MCommentLayer::create());
    player.picture("rate_prompt");
    player.tap("btn_go");
    EXPECT_TRUE(engine::settings().boolean("GoComment"));
    player.tap("btn_guanbi_0");
    player.waitUntilGone<MCommentLayer>();
    // Owning the review mark is what counts as having rated: create() then returns null, so
    // callers must be ready for no layer.
    logic().addtool(Item::reviewMark, 1, true, 0);
    EXPECT_EQ(MCommentLayer::create(), nullptr);
  });
}
