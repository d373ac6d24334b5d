#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/common/router_screens.h"
#include "engine/stage/stage.h"
#include "framework/names/child_tags.h"
#include "framework/names/commands.h"
#include "framework/names/events.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/host/server/test_server.h"
#include "tests/story/phone.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story.h"

namespace {

using namespace testing;

SceneTag runningTag() { return SceneManager::getInstance()->getRunningSceneTag(); }

// Stands for the main screen, and notes what it hears. What the router opens are empty nodes, named by their
// key.
class Caller : public EvtLayer {
 public:
  static Caller* on(Player& player) {
    RouterScreens& screens = routerScreens() = {};
    screens.mainScene = screens.sideLineScene = screens.juiceEventScene = screens.activityScene =
        screens.invitationScene = createMeadow;
    for (const auto& [hook, key] : {std::pair{&screens.shop, "shop"},
                                    {&screens.friends, "hy"},
                                    {&screens.mail, "msg"},
                                    {&screens.bag, "bag"},
                                    {&screens.settings, "setting"},
                                    {&screens.giftCode, "dhm"},
                                    {&screens.fruitShop, "sgsc"},
                                    {&screens.ranks, "ranks"},
                                    {&screens.skins, "zb"},
                                    {&screens.wheel, "dzp"},
                                    {&screens.activityRank, "actrank"}})
      *hook = std::bind_front(named, key);
    screens.messageBoard = [](const std::string& id) {
      return id == logic().player.getId() ? named("board") : nullptr;
    };

    Caller* caller = engine::createWith<Caller>();
    player.scene()->addChild(caller, 0, ChildTag::sceneLayer);
    return caller;
  }

  void initEvt() override {
    listenTo({Event::stopRainSound, Event::stopCrownSound, Event::skinScreenOpened});
  }
  int evtListener(int event, int, int, const std::string&) override {
    heard.push_back(event);
    return 0;
  }

  std::vector<int> heard;

 private:
  static engine::Node* named(const std::string& name) {
    engine::Node* node = engine::Node::create();
    node->setName(name);
    return node;
  }
};

TEST(Router, DialogsOpenInTheirPlacesAndSomeExcludeEachOther) {
  play([](Player& player) {
    Caller* caller = Caller::on(player);
    engine::Scene* scene = player.scene();
    logic().turntable.entries.clear();
    logic().action.config.setID(0);
    const int before = scene->childCount();
    for (const char* key : {"dzp", "actrank", "mainscene", "nonsense", ""}) caller->jumpToScene(key);
    EXPECT_EQ(scene->childCount(), before);
    EXPECT_EQ(SceneManager::getInstance()->getRunningScene(), scene);

    logic().turntable.entries.emplace_back();
    logic().action.config.setID(1);
    const struct {
      const char *key, *name;
      int z, tag;
    } cases[] = {
        {"shop", "shop", 2, 11126}, {"hy", "hy", 0, 11110},           {"msg", "msg", 0, 11110},
        {"bag", "bag", 0, 11110},   {"setting", "setting", 0, 11110}, {"dhm", "dhm", 0, 11110},
        {"sgsc", "sgsc", 0, 11110}, {"dzp", "dzp", 0, 11110},         {"zb", "zb", 1000, 11100},
        {"lyb", "lybscene", 0, -1}, {"phb", "phb", 100, -1},          {"actrank", "actrank", 0, 0},
    };
    for (const auto& dialog : cases) {
      SCOPED_TRACE(dialog.key);
      for (int i = 0; i < 2; ++i) caller->jumpToScene(dialog.key);
      const std::vector<engine::Node*> opened = player.all(dialog.name);
      ASSERT_EQ(opened.size(), dialog.tag > 0 ? 1u : 2u);
      EXPECT_EQ(opened[0]->parent(), scene);
      EXPECT_EQ(opened[0]->z(), dialog.z);
      EXPECT_EQ(opened[0]->tag(), dialog.tag);
      for (engine::Node* node : opened) node->removeFromParent();
    }
  });
}

TEST(Router, EachKeyAsksForWhatItShows) {
  play({.passed = 3}, [](Player& player) {
    Caller* caller = Caller::on(player);
    const auto requestsOf = [&](const char* key) {
      player.server().forgetArrivals();
      caller->jumpToScene(key);
      player.frame(20);
      if (runningTag() != kSceneMain) SceneManager::getInstance()->popScene();
      player.frame(2);
      return player.server().commands();
    };
    EXPECT_THAT(requestsOf("msg"), Contains(Command::mailList));
    logic().setUpdatefriend(true);
    EXPECT_THAT(requestsOf("hy"), IsSupersetOf({Command::friendsTreeTimes, Command::friendList}));
    EXPECT_THAT(requestsOf("phb"), IsSupersetOf({Command::friendsTreeTimes, Command::starRank}));
    EXPECT_THAT(requestsOf("phb"), Not(Contains(Command::starRank)));
    EXPECT_THAT(requestsOf("fuxian"), IsSupersetOf({Command::sideLineData, Command::sideLevels}));
    logic().setLastActivityRankTime(0);
    EXPECT_THAT(requestsOf("gzkh"),
                IsSupersetOf({Command::juiceMedal, Command::juiceRank, Command::juiceData}));
    logic().action.config.setID(0);
    EXPECT_THAT(requestsOf("activity"), Contains(Command::activityConfig));
    EXPECT_THAT(requestsOf("activity"),
                AllOf(Contains(Command::activityData), Not(Contains(Command::activityConfig))));
  });
}

TEST(Router, TheSkinsNeedTheMainScreenAndCloseItsMenu) {
  play([](Player& player) {
    Caller* caller = Caller::on(player);
    std::vector<engine::Node*> menus;
    routerScreens().hideSideMenu = [&](engine::Node& map) { menus.push_back(&map); };
    player.scene()->addChild(engine::Node::create(), 0, ChildTag::skinsGuard);
    caller->jumpToScene("zb");
    player.scene()->removeChildByTag(ChildTag::skinsGuard);
    caller->setTag(0);
    caller->jumpToScene("zb");
    EXPECT_FALSE(player.sees("zb"));

    caller->setTag(ChildTag::sceneLayer);
    caller->jumpToScene("zb");
    EXPECT_TRUE(player.sees("zb"));
    EXPECT_THAT(menus, ElementsAre(caller));
    EXPECT_THAT(caller->heard, ElementsAre(Event::skinScreenOpened));
    EXPECT_FALSE(logic().getTouch());
  });
}

TEST(Router, EventsOpenOverTheMainScreenOnceTheirDataHaveArrived) {
  play({.passed = 3}, [](Player& player) {
    Caller* caller = Caller::on(player);
    logic().action.config.setID(0);  // the second "activity" finds it known
    for (const auto& [key, tag] : {std::pair{"fuxian", kSceneFuXian},
                                   {"gzkh", kSceneJuiceEvent},
                                   {"activity", kSceneActivity},
                                   {"activity", kSceneActivity}}) {
      SCOPED_TRACE(key);
      caller->heard.clear();
      caller->jumpToScene(key);
      EXPECT_EQ(runningTag(), kSceneMain);
      player.waitUntil("its scene runs", [] { return runningTag() != kSceneMain; });
      EXPECT_EQ(runningTag(), tag);

      for (const char* other : {"fuxian", "gzkh", "activity", "zb"}) caller->jumpToScene(other);
      player.wait(1);
      EXPECT_EQ(engine::Stage::get().scenes.depth(), 2);
      EXPECT_THAT(caller->heard, ElementsAre(Event::stopRainSound, Event::stopCrownSound));
      SceneManager::getInstance()->popScene();
      player.frame(2);
      EXPECT_FALSE(player.showing<LoadingLayer>());
    }
  });
}

TEST(Router, WhatCannotOpenSaysWhy) {
  play({.passed = 2}, [](Player& player) {
    Caller* caller = Caller::on(player);
    const auto isRefused = [&](const char* key, const std::string& tip) {
      caller->jumpToScene(key);
      EXPECT_TRUE(player.reads(EvtLayer::getzhstr(tip))) << key;
      player.wait(4);
      EXPECT_EQ(runningTag(), kSceneMain) << key;
    };
    isRefused("fuxian", "fuxian_tip");
    logic().action.config.setID(1);
    logic().action.config.setTimeBegin(1);
    logic().action.config.setTimeEnd(2);
    isRefused("activity", "hd_game_end");
    phone::answer("Utils.get_net_state", "0");
    for (const char* key : {"fuxian", "gzkh", "activity"}) isRefused(key, "activity_enter");
  });
}

TEST(Router, WithoutAnAnswerNothingOpens) {
  play({.passed = 3, .online = false}, [](Player& player) {
    Caller* caller = Caller::on(player);
    logic().setActivitySumbit(SubmitState::juiceEvent);  // from an earlier visit
    caller->jumpToScene("gzkh");
    player.wait(2);
    EXPECT_TRUE(player.showing<LoadingLayer>());
    EXPECT_EQ(runningTag(), kSceneMain);
  });
}

TEST(Router, TheInvitationsArePushedAndTheMainScreenReplacesAll) {
  play([](Player& player) {
    const engine::Held<Caller> caller = Caller::on(player);
    caller->jumpToScene("hyyq");
    EXPECT_EQ(runningTag(), kSceneMain);
    player.frame(3);
    EXPECT_EQ(runningTag(), kSceneInvitation);

    caller->jumpToScene("mainscene");
    player.frame(2);
    EXPECT_EQ(runningTag(), kSceneMain);
    EXPECT_FALSE(SceneManager::getInstance()->getSceneByTag(kSceneInvitation));
    EXPECT_FALSE(caller->isOnStage());
  });
}

}  // namespace
