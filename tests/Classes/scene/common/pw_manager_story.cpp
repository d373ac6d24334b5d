/*
 * Tests the rules by which the gift manager decides what may show, with windows made for each
 * rule. install hands them over and runs init as a start would; after that getCanShowIds answers
 * for a position, getCanShowId names the winner, and getMainCfgs gives the main buttons. Asking is
 * not always free of effects: getMainCfgs starts the clock of timed windows, and show uses up one
 * of the day's openings. Stories with several runs check what is kept between starts.
 */
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "engine/base/clock.h"
#include "logic/logic.h"
#include "tests/Classes/scene/common/gift_windows.h"
#include "tests/story/story.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Window = CfgWindowItem;

constexpr int kDay = 86400;

// The ten thousands of an id are its kind, so 20012 is looked for among kind 2. The whole list is
// searched, so a window that loses by priority still counts as allowed.
bool mayShow(int id, int position, int value = 0) {
  return PWManager::findItem(gifts().getCanShowIds(id / 10000, position, value), id);
}

std::vector<int> mainButtons() {
  std::vector<int> ids;
  for (const auto& window : gifts().getMainCfgs()) ids.push_back(window->getId());
  return ids;
}

TEST(GiftRules, EachPositionAndLimitDecides) {
  play([](Player&) {
    Logic& logic = *Logic::getInstance();
    // All cases below are measured against this one state, so a change here shifts their numbers
    // and those in values.
    logic.failCount = 2;
    logic.signInfo.monthcount = 17;
    logic.player.setToplv(4);
    logic.player.setGold(1299);
    logic.player.setloginTime(20 * kDay);
    logic.player.setLastLoginTime(16 * kDay + 1);

    const struct {
      const char* what;
      std::function<void(Window&)> change;
      // The value goes to the rule of the position, as the page, level or item asked about.
      // Position 2 does not use it: even with 99 given, two failures are too few for a rule of
      // three.
      int position, value;
      bool shows;
    } cases[] = {
        {"a button", [](Window& w) { w.setShow(1); }, 0, 0, true},
        {"not offered there", [](Window& w) { w.setShow(1); }, 1, 0, false},
        {"enough failures", [](Window& w) { w.setPopout2(2); }, 2, 0, true},
        {"too few failures", [](Window& w) { w.setPopout2(3); }, 2, 99, false},
        {"first page",
         [](Window& w) {
           w.setPopout3({5, 9});
         },
         3, 9, true},
        {"second page",
         [](Window& w) {
           w.setPopout4({5, 9});
         },
         4, 5, true},
        {"third page", [](Window& w) { w.setPopout5({5}); }, 5, 5, true},
        {"fourth page", [](Window& w) { w.setPopout6({5}); }, 6, 5, true},
        {"another level",
         [](Window& w) {
           w.setPopout6({5, 9});
         },
         6, 7, false},
        {"a due sign-in",
         [](Window& w) {
           // The first number is a day and the second a step: 3 + 2 * 7 = 17, which is the current
           // sign-in count.
           w.setPopout7({3, 7});
         },
         7, 0, true},
        {"between two",
         [](Window& w) {
           // The steps fall on 8, 13 and 18, so 17 is missed.
           w.setPopout7({3, 5});
         },
         7, 0, false},
        {"the first day itself",
         [](Window& w) {
           // The first day itself is not a hit; the rule begins one step later, at 24.
           w.setPopout7({17, 7});
         },
         7, 0, false},
        {"no step",
         [](Window& w) {
           // A step of zero must turn the window off rather than end in a division by zero.
           w.setPopout7({3, 0});
         },
         7, 0, false},
        {"half a rule", [](Window& w) { w.setPopout7({3}); }, 7, 0, false},
        {"often failed", [](Window& w) { w.setPopout8(4); }, 8, 4, true},
        {"seldom failed", [](Window& w) { w.setPopout8(4); }, 8, 3, false},
        {"a booster", [](Window& w) { w.setPopout9({6}); }, 9, 6, true},
        {"the unused position", [](Window& w) { w.setPopout10("1"); }, 10, 1, false},
        {"an unknown price", [](Window& w) { w.setShow(1), w.setPrice(987654); }, 0, 0, false},
        {"switched off", [](Window& w) { w.setShow(1), w.setSwitch(0); }, 0, 0, false},
    };
    // Each case takes a fresh id, so counters kept for one window cannot reach the next.
    int id = 30000;
    for (const auto& rule : cases) {
      install({giftWindow(++id, rule.change)});
      EXPECT_EQ(mayShow(id, rule.position, rule.value), rule.shows) << rule.what;
    }

    const std::function<void(Window&, std::vector<int>)> limits[] = {
        &Window::setLimit1, &Window::setLimit2, &Window::setLimit3, &Window::setLimit4, &Window::setLimit5};
    // What the limits find in the state above, in their order. 1299 gold counts as 12 full
    // hundreds, and the logins lie one second short of four days apart, which makes 3 full days.
    const int values[] = {12, 17, 4, 3, 0};
    for (int i = 0; i < 5; ++i) {
      const int v = values[i];
      // Both ends of a range belong to it, and a single number is a lower bound. For 12 this means
      // that {12, 12} and {11} pass, while {13, 99}, {-9, 11} and {13} fail.
      for (const auto& range : std::map<std::vector<int>, bool>{{{v, v}, true},
                                                                {{v + 1, 99}, false},
                                                                {{-9, v - 1}, false},
                                                                {{v - 1}, true},
                                                                {{v + 1}, false}}) {
        install({giftWindow(++id, [&](Window& w) { w.setShow(1), limits[i](w, range.first); })});
        EXPECT_EQ(mayShow(id, 0), range.second) << "limit " << i + 1 << " from " << range.first[0];
      }
    }
  });
}

TEST(GiftRules, TheLowestPriorityWinsAndOfEqualsTheFirst) {
  play([](Player&) {
    const auto button = [](int id, int slot, int priority) {
      return giftWindow(id, [=](Window& w) { w.setShow(slot), w.setPriority(priority); });
    };
    EXPECT_EQ(gifts().getCanShowId(1, 0, 0), -1);
    EXPECT_FALSE(gifts().show(1, 0, 0, false));
    // The arguments are id, slot and priority. In slot 1, 20011 wins with 2 against 3; in slot 2
    // both have 1 and the first stays; in slot 3, 10014 wins with 5 against 6. The buttons come
    // back by id, not by slot.
    install({button(10011, 1, 3), button(10012, 2, 1), button(10013, 2, 1), button(10014, 3, 5),
             button(20011, 1, 2), button(20012, 3, 6)});
    EXPECT_EQ(gifts().getCanShowId(1, 0, 0), 10012);
    EXPECT_THAT(mainButtons(), ElementsAre(10012, 10014, 20011));
    EXPECT_EQ(gifts().getUseCfgById(10013)->getCTime(), 0) << "it has had no button";
  });
}

TEST(GiftRules, ATimedWindowComesAndGoesFromItsFirstButtonOnAlsoAcrossARestart) {
  Story story;
  story.play([](Player& player) {
    install({giftWindow(10011,
                        [](Window& w) { w.setShow(1), w.setPopout1(9), w.setTime(60), w.setJg_time(240); })});
    // The clock stands still until the window first has a button, so these 100 seconds cost it
    // nothing.
    player.letPass(100);
    EXPECT_THAT(mainButtons(), ElementsAre(10011));
    player.letPass(58);
    EXPECT_TRUE(mayShow(10011, 0) && mayShow(10011, 1));
    // 58 + 3 = 61 seconds, just past the 60 it may stay. The end holds for the popup at the start
    // as well as for the button.
    player.letPass(3);
    EXPECT_FALSE(mayShow(10011, 0) || mayShow(10011, 1));
  });
  story.away(200);
  story.play([](Player& player) {
    // 61 + 200 = 261 seconds have passed since the first button. The window is due again after 60
    // + 240 = 300, which the next 45 seconds exceed.
    EXPECT_THAT(mainButtons(), IsEmpty());
    player.letPass(45);
    EXPECT_THAT(mainButtons(), ElementsAre(10011));
  });
}

TEST(GiftRules, CountersSurviveARestartAndDailyOnesComeBack) {
  Story story;
  story.play([](Player&) {
    // Three kinds of counter: 10011 may open twice a day at the start, 10012 can be used once and
    // is refilled to 2 on the next day, and 10013 can be used twice and then stays used up.
    install({giftWindow(10011, [](Window& w) { w.setPopout1(2); }),
             giftWindow(10012, [](Window& w) { w.setShow(1), w.setLimitCounts(1), w.setparam2("2"); }),
             giftWindow(10013, [](Window& w) { w.setShow(2), w.setLimitCounts(2); })});
    EXPECT_TRUE(gifts().show(1, GiftPosition::mainStart, 0, false));
    for (const int id : {10012, 10013}) gifts().subOneTimes(id);
  });
  // Still the same day, so only one of the two openings is left.
  story.play([](Player&) {
    EXPECT_TRUE(gifts().show(1, GiftPosition::mainStart, 0, false));
    EXPECT_FALSE(gifts().show(1, GiftPosition::mainStart, 0, false));
    EXPECT_THAT(mainButtons(), ElementsAre(10013));
    gifts().subOneTimes(10013);
    // Using up the last one switches the window itself off, which is why it does not return with
    // the daily ones.
    EXPECT_EQ(gifts().getCfgById(10013)->getSwitch(), 0);
  });
  story.away(kDay);
  story.play([](Player&) {
    EXPECT_TRUE(mayShow(10011, GiftPosition::mainStart));
    EXPECT_THAT(mainButtons(), ElementsAre(10012));
    EXPECT_EQ(gifts().getUseCfgById(10012)->getCounts(), 2);
  });
}

TEST(GiftRules, HeldItemsAndANewLimitChangeWhatIsLeft) {
  play([](Player&) {
    const auto limited = [](int id, int limit) {
      return giftWindow(id, [=](Window& w) { w.setShow(1), w.setLimitCounts(limit); });
    };
    const auto left = [](int id) { return gifts().getUseCfgById(id)->getCounts(); };
    // Items held under a window's own id count against its limit: 3 of 3 hide 20011, and 1 of 3
    // leaves 2 for 20012.
    Logic::getInstance()->addtool(20011, 3, false, 0);
    Logic::getInstance()->addtool(20012, 1, false, 0);
    install({limited(20011, 3), limited(20012, 3), limited(10011, 3)});
    EXPECT_THAT(gifts().getCanShowIds(2, 0, 0), ElementsAre(20012));
    EXPECT_EQ(left(20012), 2);

    gifts().subOneTimes(10011);
    Logic::getInstance()->addtool(20012, 2, false, 0);
    // One of the three was used, but a changed limit starts the counter afresh, so 5 are left and
    // not 4. For 20012 the player now holds 1 + 2 = 3, which reaches its limit.
    install({limited(10011, 5)});
    EXPECT_THAT(gifts().getCanShowIds(2, 0, 0), IsEmpty());
    EXPECT_EQ(left(10011), 5);
  });
}

TEST(GiftRules, AServersWindowWaitsForItsPicturesUnlessItIsSwitchedOff) {
  play([](Player&) {
    const auto served = [](int id, int on, const char* picture) {
      return giftWindow(id, [=](Window& w) {
        w.setSwitch(on), w.setName("new"), w.setPicture(picture), w.setPictureUrl("x");
      });
    };
    receive({served(10001, 1, "missing.png"), served(10002, 0, "missing.png"),
             served(10003, 1, "../player.dt"), giftWindow(10011, [](Window& w) { w.setShow(1); })});
    EXPECT_THAT(mainButtons(), IsEmpty()) << "a new window has no counters before the next start";
    gifts().init();
    EXPECT_THAT(mainButtons(), ElementsAre(10011));
    EXPECT_NE(gifts().getCfgById(10001)->getName(), "new");
    EXPECT_EQ(gifts().getCfgById(10002)->getName(), "new");
    // 10001 and 10003 are still waiting. 10002 was taken over at once, since a window that is
    // switched off needs no picture.
    EXPECT_EQ(gifts().pendingWindows().items.size(), 2u);
    // An empty reply also drops what was waiting from the one before.
    receive({});
    EXPECT_THAT(gifts().pendingWindows().items, IsEmpty());
  });
}

TEST(GiftRules, QueuedWindowsShowPackFirst) {
  play([](Player& player) {
    const auto atStart = [](int id, const char* text) {
      return giftWindow(id, [=](Window& w) {
        w.setPopout1(1), w.setButton(3), w.setText(text), w.setText_zone({320, 400});
      });
    };
    install({atStart(10011, "pack"), atStart(20011, "item"), atStart(30011, "other")});
    // Asked for in reverse, so that the pack can only come first through the order of the queue.
    // The last argument makes show queue the window instead of opening it.
    for (const int kind : {3, 2, 1}) EXPECT_TRUE(gifts().show(kind, GiftPosition::mainStart, 0, true));
    EXPECT_FALSE(player.showing<PopupWindowLayer>());
    PopWindowManager::getInstance()->showOneWindow();
    for (const char* text : {"pack", "item"}) {
      player.waitToRead(text);
      player.tap("btn_action");
    }
    player.waitUntilGone<PopupWindowLayer>();
  });
}

}  // namespace
