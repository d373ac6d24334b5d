/*
 * Plays gift windows from their opening to the goods in the player's possession: paid, free, timed
 * and shared ones, and some that come from a server. Windows are picked by gifts() or opened
 * directly by id, and the outcome is read from logic() as diamonds, item counts and events. The
 * phone has to be told how to answer a payment or a share before the button is tapped. Where one
 * Story plays twice, the second run starts from what the first has stored.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "engine/files/file_source.h"
#include "engine/widgets/check_box.h"
#include "framework/names/events.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/Classes/scene/common/gift_windows.h"
#include "tests/host/server/test_server.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Windows that are there from the start, so the stories use these ids without an install.
constexpr int kStarter = 10001, kRescue = 10002, kWeekend = 10003, kWelcome = 10004;

int owned(int item) { return logic().gettoolnum(item); }

// Goes past the rules of position, limits and priority that show applies, so a window can be
// opened at will.
BaseDialog* openWindow(Player& player, int id) {
  return player.open(PopupWindowLayer::create(gifts().getCfgById(id).get()));
}

std::shared_ptr<std::vector<int>> watchUsedUp() {
  const auto ids = std::make_shared<std::vector<int>>();
  // The listener holds its own share of the list, so it can still add ids after this function has
  // returned.
  logic().addEventListener(Event::giftWindowUsedUp, 0, "", nullptr,
                           [ids](int, int id, int, const std::string&) {
                             ids->push_back(id);
                             return 0;
                           });
  return ids;
}

TEST(GiftWindow, TheStarterPackIsBoughtOnceAndForAll) {
  Story story;
  story.play({.passed = 5, .diamonds = 0}, [](Player& player) {
    const auto usedUp = watchUsedUp();
    const int hammers = owned(Item::hammer);
    std::vector<bool> closings;
    BaseDialog* window = gifts().show(GiftKind::pack, GiftPosition::mainStart, 0, false);
    ASSERT_TRUE(window);
    // Gets true when the offer was taken and false when the player closed the window without it.
    window->setCloseFunc([&](bool accepted) { closings.push_back(accepted); });
    player.waitFor<PopupWindowLayer>();
    player.picture("gift_starter");
    EXPECT_EQ(player.text("txt_price"),
              engine::fillText(EvtLayer::getzhstr("gift_price_only"), {logic().getPriceById(119, 0) / 100}));

    // A failed payment must give nothing and keep the window open, since the second try below uses
    // the same window.
    phone::answerPayments(phone::Answer::failure);
    player.tap("btn_action");
    player.waitForTip("pay_fail");
    // Time for a late close or a late delivery to come to light before the checks.
    player.wait(4);
    EXPECT_TRUE(window->isOpen());
    EXPECT_EQ(logic().player.getDiamond(), 0);

    phone::answerPayments(phone::Answer::success);
    player.tap("btn_action");
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<PopupWindowLayer>();
    EXPECT_EQ(logic().player.getDiamond(), 60);
    EXPECT_EQ(owned(Item::hammer), hammers + 2);
    EXPECT_THAT(*usedUp, ElementsAre(kStarter));
    // The window has gone, but the close function is held back until the reward has left the
    // screen too.
    EXPECT_THAT(closings, IsEmpty());
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_THAT(closings, ElementsAre(true));
  });
  // Daily counters come back after a day, but a pack bought for good must not.
  story.away(86400);
  story.play([](Player&) {
    EXPECT_EQ(logic().player.getDiamond(), 60);
    EXPECT_FALSE(gifts().show(GiftKind::pack, GiftPosition::mainStart, 0, false));
    EXPECT_THAT(gifts().getMainCfgs(), IsEmpty());
  });
}

TEST(GiftWindow, PaidGoodsArriveAfterTheWindowWasClosedAndReplaced) {
  play({.passed = 15}, [](Player& player) {
    const int moves = owned(Item::fiveMoves);
    // Set before show, as the rules read the count at the moment a window is asked for.
    logic().failCount = 3;
    std::vector<bool> closings;
    BaseDialog* window = gifts().show(GiftKind::pack, GiftPosition::leftLevel, 16, false);
    ASSERT_TRUE(window);
    window->setCloseFunc([&](bool accepted) { closings.push_back(accepted); });
    player.waitFor<PopupWindowLayer>();
    player.picture("gift_rescue");

    // The same id now stands for a window of three hammers that is switched off. The two extra
    // moves at the end can therefore only come from the window that was paid for.
    receive({giftWindow(kRescue, [](CfgWindowItem& w) { w.setSwitch(0); })});
    // The payment stays open until releaseAnswer, which leaves time to close the window in
    // between.
    phone::answerPayments(phone::Answer::held);
    player.tap("btn_action");
    player.wait(1);
    player.tap("btn_close");
    player.waitUntilGone<PopupWindowLayer>();
    EXPECT_EQ(owned(Item::fiveMoves), moves);

    ASSERT_TRUE(phone::releaseAnswer());
    player.waitFor<CommonRewardLayer>();
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(owned(Item::fiveMoves), moves + 2);
    // Closing by hand has reported false already; the goods that come later must not report a
    // second time.
    EXPECT_THAT(closings, ElementsAre(false));
  });
}

TEST(GiftWindow, TheWeekendDealCountsDownAndIsSharedOnlyWhenTicked) {
  play({.passed = 20}, [](Player& player) {
    const auto left = [](int h, int m, int s) {
      return engine::fillText(EvtLayer::getzhstr("gift_left_time2"), {h, m, s});
    };
    const auto buy = [&player] {
      player.tap("btn_action");
      player.waitFor<CommonRewardLayer>();
      player.waitUntilGone<CommonRewardLayer>();
    };
    // No share is ever answered here, so shareKind alone tells whether one was asked for.
    phone::answerShares(phone::Answer::held);
    // Asking for the main buttons also starts the clock of a timed window, which is why the
    // countdown below begins at the full two hours.
    ASSERT_EQ(gifts().getMainCfgs().back()->getId(), kWeekend);
    openWindow(player, kWeekend);
    EXPECT_EQ(player.text("txt_countdown"), left(2, 0, 0));
    player.wait(1);
    EXPECT_EQ(player.text("txt_countdown"), left(1, 59, 59));
    player.picture("gift_weekend");
    buy();
    EXPECT_EQ(logic().shareKind, "");

    openWindow(player, kWeekend);
    player.tap("check_share");
    buy();
    EXPECT_EQ(logic().shareKind, "gift_share");
  });
}

TEST(GiftWindow, ACountdownNamesDaysAndHidesAtItsEnd) {
  play([](Player& player) {
    const auto timed = [](int id, int seconds) {
      return giftWindow(id, [=](CfgWindowItem& w) {
        // The last digit gives each window a slot of its own; in a shared slot only one of them
        // would get a button and start its clock.
        w.setShow(id % 10), w.setTime(seconds), w.setparam1({320, 800});
      });
    };
    // 90061 is 86400 + 3600 + 60 + 1, one of each unit, so the form with days is filled with four
    // ones.
    install({timed(10011, 90061), timed(10012, 1)});
    // Called for its effect alone: the countdown of a timed window starts when it first gets a
    // button.
    gifts().getMainCfgs();
    const Ui days(PopupWindowLayer::create(gifts().getCfgById(10011).get()));
    EXPECT_EQ(days.text("txt_countdown")->text(),
              engine::fillText(EvtLayer::getzhstr("gift_left_time1"), {1, 1, 1, 1}));

    openWindow(player, 10012);
    player.wait(1);
    EXPECT_EQ(player.text("txt_countdown"),
              engine::fillText(EvtLayer::getzhstr("gift_left_time2"), {0, 0, 0}));
    // Zero is still shown for its second; the text hides only after that.
    player.wait(1);
    EXPECT_FALSE(player.sees("txt_countdown"));
  });
}

TEST(GiftWindow, AfterAWeekAwayAFreeGiftIsTakenOnce) {
  Story story;
  // Without an absence no pack is offered. This start also leaves the login from which the eight
  // days away are counted.
  story.play(
      [](Player&) { EXPECT_EQ(gifts().getCanShowId(GiftKind::pack, GiftPosition::mainStart, 0), -1); });
  story.away(8 * 86400);
  story.play([](Player& player) {
    const int drinks = owned(Item::largeEnergyDrink);
    ASSERT_TRUE(gifts().show(GiftKind::pack, GiftPosition::mainStart, 0, false));
    player.waitFor<PopupWindowLayer>();
    player.picture("gift_welcome");
    // Measured before the first tap, because the button may be gone by the second one, which must
    // not give the gift again.
    const engine::Vec2 button = Player::middleOf(player.node("btn_action"));
    for (int i = 0; i < 2; ++i) player.tapAt(button);
    player.waitUntilGone<CommonRewardLayer>();
    EXPECT_EQ(owned(Item::largeEnergyDrink), drinks + 1);
    // A window that was taken is counted like an item under its own id.
    EXPECT_EQ(owned(kWelcome), 1);
    EXPECT_EQ(gifts().getCfgById(kWelcome)->getSwitch(), 0);
  });
}

TEST(GiftWindow, WhatAServerGetsWrongDoesNoHarm) {
  play([](Player& player) {
    const int hammers = owned(Item::hammer), wands = owned(Item::magicWand);
    // There are two items but only one number, so the hammers get their 3 and the wand gets
    // nothing. The percent signs must not be read as a format, and without a zone of its own the
    // button goes to the middle of the window.
    player.open(PopupWindowLayer::create(giftWindow(10011, [](CfgWindowItem& w) {
                                           w.setItem({Item::hammer, Item::magicWand});
                                           w.setText("%s%s%n 100%");
                                           w.setText_zone({320, 300});
                                         }).get()));
    EXPECT_EQ(Player::middleOf(player.node("btn_action")), windowCentre());
    player.tap("btn_action");
    EXPECT_EQ(owned(Item::hammer), hammers + 3);
    EXPECT_EQ(owned(Item::magicWand), wands);

    // Announced beforehand, since an unexpected line in the log fails a story.
    player.expectLog("nowhere.png");
    EXPECT_FALSE(PopupWindowLayer::create(
        giftWindow(10012, [](CfgWindowItem& w) { w.setPicture("nowhere.png"); }).get()));
  });
}

TEST(GiftWindow, TheServersWindowReplacesTheShippedOneOnceItsPictureIsThere) {
  Story story;
  story.play({.passed = 5}, [](Player& player) {
    const std::string address =
        player.server().offerFile("harvest.png", *engine::files().read("ui/gift/weekend.png"));
    player.server().setOperatorData(R"({"giftWindows": [{"id": 10001, "switch1": 1, "name": "harvest",
        "item": [7], "num": [4], "button": 2, "main_zone": [320, 330], "popout1": 1, "text": "Harvest week",
        "text_zone": [320, 430], "picture": "harvest.png", "picture_url": ")" +
                                    address + R"("}]})");
    logic().nt_config();
    player.waitUntil("the picture is there",
                     [] { return engine::files().exists(engine::files().writableFolder() + "harvest.png"); });
    // The picture has arrived, yet the running game keeps the window it started with; the server's
    // one takes over at the next start.
    EXPECT_NE(gifts().getCfgById(kStarter)->getName(), "harvest");
  });
  // Offline, so both the window and its picture must come from what the first run has stored.
  story.play({.online = false}, [](Player& player) {
    const int wands = owned(Item::magicWand);
    ASSERT_TRUE(gifts().show(GiftKind::pack, GiftPosition::mainStart, 0, false));
    player.waitFor<PopupWindowLayer>();
    EXPECT_EQ(player.text("txt_price"), "Harvest week");
    player.tap("btn_action");
    player.waitUntilGone<PopupWindowLayer>();
    EXPECT_EQ(owned(Item::magicWand), wands) << "this kind of button only closes";
  });
}

}  // namespace
