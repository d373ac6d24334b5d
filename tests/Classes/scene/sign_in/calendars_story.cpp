/*
 * Plays whole sessions of the sign-in dialogs against a test server and checks what the player is
 * paid, what the screen shows and how many requests leave. A typical test fixes the server's
 * counters with prepare, opens a calendar, taps its button, lets the reward window pass with
 * collectPopup and then compares balances taken before and after. The game state behind logic() is
 * shared by the dialogs and the helpers, so balances must be read after the state is set up.
 * Within one Story, later plays go on from what earlier ones left, and away moves the date on
 * between them.
 */
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/sign_in/month_progress.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/host/server/test_server.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

namespace {

using testing::HasSubstr;
using Trouble = host::TestServer::Trouble;
using Month = LoginAwardMonthLayer;
using Week = ContinueLoginLayer;

constexpr int kDay = 86400;

int fruit() { return logic().player.getFruit(); }
int diamonds() { return logic().player.getDiamond(); }
// Month, week and period resets all travel as submitSignIn, so this counts them together, starting
// from the last forgetArrivals.
size_t requests(Player& player) { return player.server().arrivals(Command::submitSignIn).size(); }

void fetchState(Player& player) {
  // The flag is cleared first because a state that is already known would end the wait below at
  // once, before the new answer is in.
  logic().signInfo.isKnown = false;
  logic().nt_getSignInfo(false);
  player.waitUntil("the state is there", [] { return logic().signInfo.isKnown; });
}

void tapWithoutNetwork(Player& player, const char* button, const char* tip) {
  // Taken as a difference, so the check also works in a test that has already sent requests.
  const size_t before = requests(player);
  phone::answer("Utils.get_net_state", "0");
  player.tap(button);
  player.waitForTip(tip);
  phone::answer("Utils.get_net_state", "1");
  // The network is back before this wait, and the tip must be gone, or the next waitForTip could
  // be satisfied by the old one.
  player.waitUntilGone<TipBox>();
  EXPECT_EQ(requests(player), before);
}

// The server gets these counters, of periods that began so many days ago.
void prepare(Player& player, int daysAgo, int signs, int bought, int weekDays = 0) {
  // The first fetch comes before serverClock is read. Month and week get the same beginning: with
  // daysAgo 15 it lies 15 * 86400 = 1296000 seconds back. The second fetch reads the stored
  // counters back, and only then are the arrivals forgotten, so that a test counts from zero.
  fetchState(player);
  const int begun = logic().serverClock - daysAgo * kDay;
  logic().nt_newsign_data(false, signs, bought, begun, weekDays, begun, -1);
  fetchState(player);
  player.server().forgetArrivals();
}

// Gift windows may follow a sign.
void collectPopup(Player& player) {
  // The reward window has to appear before its absence means anything. Afterwards the other
  // dialogs on the scene are removed, while both calendars stay open for the checks that follow.
  player.waitFor<CommonRewardLayer>();
  player.waitUntilGone<CommonRewardLayer>();
  for (const auto& child : player.scene()->children())
    if (dynamic_cast<BaseDialog*>(child.get()) && !dynamic_cast<Month*>(child.get()) &&
        !dynamic_cast<Week*>(child.get()))
      child->removeFromParent();
}

// Compares the marker with the cell it should stand on: x must be 2 to 4 units less and y 59 to 71
// units more. For a cell at (100, 200), a marker at (97, 265) passes.
bool markerStandsOn(Player& player, int cell) {
  const engine::Vec2 way =
      player.node("Image_Head")->position() - player.node("dizuan_" + std::to_string(cell))->position();
  return std::abs(way.x + 3) < 1 && way.y > 59 && way.y < 71;
}

TEST(MonthProgress, CountsCellsDaysAndPrices) {
  // Days count from 0, so day 5 is the sixth. In the third row 3 + 2 + 1 = 6 cells are taken: the
  // next is 7, nothing is missed and 24 days are left. In the second only 3 of 6 are taken, so 3
  // are missed, and today's open sign is one of them. The rows from day 30 on show that missedDays
  // can be -1 once a period is over.
  const struct {
    MonthProgress state;
    int next, daysLeft, missed;
    bool isOver;
  } cases[] = {
      {{}, 1, 30, 1, false},
      {{.signs = 3, .day = 5}, 4, 25, 3, false},
      {{.signs = 3, .bought = 2, .watched = 1, .day = 5}, 7, 24, 0, false},
      {{.signs = 2, .day = 29}, 3, 1, 28, false},
      {{.signs = 30, .day = 29}, 1, 0, 30, true},
      {{.signs = 28, .bought = 2, .day = 29}, 31, 0, 0, true},
      {{.signs = 2, .day = 30}, 3, 0, -1, true},
      {{.signs = 2, .day = 31}, 3, 28, 0, true},
  };
  for (const auto& [state, next, daysLeft, missed, isOver] : cases)
    EXPECT_EQ(std::tuple(state.nextCell(), state.daysLeft(), state.missedDays(), state.isOver()),
              std::tuple(next, daysLeft, missed, isOver));
  // The argument is the number of days already bought, so the first costs 10 diamonds and the
  // second 13. The pairs sit on both sides of the steps at 7 and 10.
  for (const auto& [bought, price] : {std::pair{0, 10}, {1, 13}, {6, 13}, {7, 16}, {9, 16}, {10, 20}})
    EXPECT_EQ(getCostGemsOfBq(bought), price);
}

TEST(MonthCalendar, PaysOnceADayFromTheMainScreen) {
  Story story;
  story.play({.passed = 8}, [](Player& player) {
    main_screen::enter(player);
    player.tap(ButtonId::signIn);
    player.waitFor<Month>();
    EXPECT_THAT(player.text("txt_0"), HasSubstr("30"));
    player.tap("dizuan_7");
    player.wait(0.4f);
    EXPECT_TRUE(player.sees("ItemTab"));
    player.picture("month_new");
    // While the item's description is open, a tap beside the dialog closes just that. The same tap
    // closes the calendar further down, when the day is signed.
    player.tapAt({5, 20});
    EXPECT_FALSE(player.sees("ItemTab"));
    player.wait(0.4f);

    const int before = fruit();
    player.tap("btn_qd");
    collectPopup(player);
    EXPECT_EQ(fruit(), before + 200);
    EXPECT_TRUE(markerStandsOn(player, 1));
    player.tapAt({5, 20});  // nothing is left to do
    player.waitUntilGone<Month>();
    EXPECT_FALSE(player.sees("102/red"));
  });
  // Same day, new session: the sign was kept, so there is no button, and a tap on the signed mark
  // closes the calendar.
  story.play([](Player& player) {
    fetchState(player);
    player.open(Month::create(false));
    EXPECT_FALSE(player.sees("btn_qd"));
    player.tapAt(Player::middleOf(player.node("signed")));
    player.waitUntilGone<Month>();
  });
  // One day later the second cell is on offer, which pays an item instead of fruit.
  story.away(kDay);
  story.play([](Player& player) {
    fetchState(player);
    const int before = logic().gettoolnum(Item::smallEnergyDrink);
    player.open(Month::create(false));
    player.tap("btn_qd");
    collectPopup(player);
    EXPECT_EQ(logic().gettoolnum(Item::smallEnergyDrink), before + 1);
    EXPECT_TRUE(markerStandsOn(player, 2));
  });
}

TEST(MonthCalendar, MakesUpMissedDaysForAVideoAndForDiamonds) {
  play({.diamonds = 0}, [](Player& player) {
    // Day 15 is the sixteenth and 11 are signed, so 5 are open. Today's sign, the video and two
    // purchases fill cells 12 to 15, which leaves the 1 missed day checked at the end.
    prepare(player, 15, 11, 0);
    // Enough for exactly two purchases: 25 - 10 = 15, then 15 - 13 = 2. The third must fail for
    // lack of diamonds.
    logic().player.setDiamond(25);
    player.waitUntil("a video is ready", [] { return logic().isVedioAdReady("sign_mfzs"); });
    player.open(Month::create(false));
    // Making up is offered only once today's own sign is done.
    EXPECT_FALSE(player.sees("btn_bq_0"));
    tapWithoutNetwork(player, "btn_qd", "login_reward_nettip");
    player.tap("btn_qd");
    collectPopup(player);
    player.picture("month_make_up");
    for (const char* button : {"btn_bq_0", "btn_bq_1"}) tapWithoutNetwork(player, button, "login_bq_nettip");

    player.tap("btn_bq_0");
    collectPopup(player);
    EXPECT_EQ(logic().gettoolnum(Item::timedThreeMoves), 1);
    EXPECT_FALSE(player.sees("btn_bq_0"));

    // Forgotten here so that the count below covers just the double tap on the purchase.
    player.server().forgetArrivals();
    player.tap("btn_bq");
    player.frame(3);
    player.tapAt(Player::middleOf(player.node("btn_bq")));  // during the jump
    collectPopup(player);
    // The second tap must neither send a request nor charge again, so 15 diamonds remain and the
    // price shown has moved to 13.
    EXPECT_EQ(requests(player), 1u);
    EXPECT_EQ(diamonds(), 15);
    EXPECT_EQ(player.text("btn_bq/txt_gs2_0"), "13");
    player.picture("month_price");
    player.tap("btn_bq");
    collectPopup(player);
    EXPECT_TRUE(markerStandsOn(player, 15));

    // With 2 diamonds the tap leads to the shop instead. Fetching again shows that the server
    // agrees: nothing was charged and the day is still missed.
    player.tap("btn_bq");
    player.waitFor<ShopItemDialog>();
    fetchState(player);
    EXPECT_EQ(diamonds(), 2);
    EXPECT_EQ(MonthProgress::now().missedDays(), 1);
  });
}

TEST(MonthCalendar, TheLastCellBeginsANewPeriod) {
  play([](Player& player) {
    // The period began 29 days ago with 29 signs, so today is its thirtieth day and takes the last
    // cell.
    prepare(player, 29, 29, 0);
    const int before = diamonds();
    player.open(Month::create(false));
    EXPECT_EQ(player.text("txt_0"), EvtLayer::getzhstr("update_tomorrow"));
    player.tap("btn_qd");
    collectPopup(player);
    EXPECT_EQ(diamonds(), before + 30);
    EXPECT_TRUE(markerStandsOn(player, 30));
    // One request is the sign, the other starts the new period. The dialog still shows its marker
    // on cell 30, although the counters are already back at 0.
    EXPECT_EQ(requests(player), 2u);
    EXPECT_EQ(logic().get_signdays(), 0);
    EXPECT_EQ(MonthProgress::now().day, 0);
    player.picture("month_finished");
  });
}

TEST(MonthCalendar, TakesNoSignWhileItResetsAndAsksOnlyOnceAfterAFailure) {
  play([](Player& player) {
    // After 40 days the period is over, so opening the calendar asks for a reset without any tap.
    prepare(player, 40, 9, 2);
    player.server().cause(Trouble::refused, Command::submitSignIn);
    player.open(Month::create(false));
    player.wait(2);
    // Two seconds with a refusing server must not produce a second request; the dialog asks again
    // only when it is opened anew.
    EXPECT_EQ(requests(player), 1u);
    player.tap("btn_x");
    player.waitUntilGone<Month>();

    player.server().mend();
    // With the reply held back, the tap falls into the middle of the reset. The total of 2
    // requests, the refused reset and this one, proves that the tap sent nothing.
    player.server().cause(Trouble::held, Command::submitSignIn);
    player.open(Month::create(false));
    player.tap("btn_qd");
    player.server().mend();
    player.waitUntil("the period is new", [] { return MonthProgress::now().nextCell() == 1; });
    EXPECT_EQ(requests(player), 2u);
    EXPECT_FALSE(logic().is_sign());
    // Before the reset 9 + 2 = 11 cells were taken, cell 3 among them, so a mark left on it would
    // show that the cells were not drawn again.
    EXPECT_EQ(player.node("dizuan_3")->childByTag(124), nullptr);  // it shows its item again
  });
}

TEST(MonthCalendar, ARefusedSignCanBeRepeatedAndALateOneIsPaidWithoutTheDialog) {
  play([](Player& player) {
    prepare(player, 3, 3, 0);
    Logic::setIsAli();  // this channel adds 1000 fruit to each sign
    const int before = fruit();
    Month* dialog = player.open(Month::create(false));
    // The last argument limits the trouble to one request. A refusal and an unreadable reply must
    // end alike: nothing is paid and the button can be tapped again.
    player.server().cause(Trouble::refused, Command::submitSignIn, 1);
    player.tap("btn_qd");
    player.wait(0.5f);
    player.server().replyWithWhole(Command::submitSignIn, "not a reply", 1);
    player.tap("btn_qd");
    player.wait(0.5f);
    EXPECT_EQ(requests(player), 2u);
    EXPECT_EQ(fruit(), before);

    player.server().cause(Trouble::held, Command::submitSignIn);
    player.tap("btn_qd");
    // The dialog goes while its request is under way. The reward must still be booked and shown,
    // so the reply may not depend on the dialog being alive. It is 300 for the fourth cell plus
    // the channel's 1000.
    dialog->removeFromParent();
    player.frame(3);
    player.server().mend();
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(fruit(), before + 1300);
  });
}

TEST(Calendars, DoNotOpenBeforeTheStateHasCome) {
  play([](Player& player) {
    logic().signInfo.isKnown = false;
    // Order matters: the silent calls come first, because the tip shown by create(false) would
    // hide whether they had raised one too.
    EXPECT_EQ(Week::create(), nullptr);
    EXPECT_EQ(Month::create(true), nullptr);
    player.wait(0.3f);
    EXPECT_FALSE(player.reads(EvtLayer::getzhstr("login_reward_nettip")));
    EXPECT_EQ(Month::create(false), nullptr);
    player.waitForTip("login_reward_nettip");
  });
}

TEST(Calendars, OfferTheNewDayAfterMidnightAndNoMakeUpForIt) {
  play([](Player& player) {
    fetchState(player);
    Week* week = player.open(Week::create());
    player.tap("btn_go");
    collectPopup(player);
    week->removeFromParent();
    player.open(Month::create(false));
    player.tap("btn_qd");
    collectPopup(player);

    // The state's answer is held back, so during the next 12 seconds the open calendar has to work
    // with what it knows. The new day's open sign counts as missed, 2 days less 1 sign, yet must
    // not be offered for diamonds.
    player.server().cause(Trouble::held, Command::signInState);
    player.letPass(14 * 3600);  // it is 10 in the morning
    player.wait(12);
    EXPECT_FALSE(player.sees("btn_bq"));
    player.server().mend();
    player.tap("btn_qd");
    collectPopup(player);
    EXPECT_TRUE(markerStandsOn(player, 2));
    player.open(Week::create());
    EXPECT_TRUE(player.sees("btn_go"));
    // A reward that can be claimed now and a countdown to the next one exclude each other.
    EXPECT_FALSE(player.sees("Label_TimeLeft"));
  });
}

TEST(Calendars, OpenedTogetherKeepEachOthersFirstDate) {
  play([](Player& player) {
    fetchState(player);
    // Creating both is enough to have their first dates stored; neither is put on the scene. If
    // one wrote its date together with the other's old zero, a value fetched afterwards would be
    // 0.
    Week::create();
    Month::create(false);
    player.wait(0.5f);
    fetchState(player);
    EXPECT_NE(logic().signInfo.weeklytime, 0);
    EXPECT_NE(logic().signInfo.monthtime, 0);
  });
}

TEST(WeekCalendar, PaysOnceADayAndBeginsAnewAfterALongAbsence) {
  Story story;
  story.play({.passed = 8}, [](Player& player) {
    main_screen::enter(player);
    player.tap(ButtonId::loginRewards);
    player.waitFor<Week>();
    player.wait(1);
    EXPECT_THAT(player.text("txt_date"), HasSubstr(player.isEnglish() ? "11th Mar" : "3月11日"));
    player.picture("week_new");
    const int before = fruit();
    player.tap("btn_go");
    collectPopup(player);
    EXPECT_EQ(fruit(), before + 300);
    EXPECT_EQ(logic().gettoolnum(Item::timedHammer), 1);
    EXPECT_FALSE(player.sees("btn_go"));
    EXPECT_TRUE(player.sees("image_day2/image_mtbq"));

    fetchState(player);
    // The text is read after another fetch, so the later difference also shows that the countdown
    // goes on once new state has come in.
    const std::string timeLeft = player.text("Label_TimeLeft");
    player.wait(2.1f);
    EXPECT_NE(player.text("Label_TimeLeft"), timeLeft);
    player.picture("week_claimed");
  });
  story.away(kDay);
  story.play([](Player& player) {
    fetchState(player);
    player.open(Week::create());
    player.tap("btn_go");
    player.waitFor<CommonRewardLayer>();
    EXPECT_EQ(logic().gettoolnum(Item::timedShuffle), 1);
  });
  // Claims were made on the 11th and 12th. Three more days lead to the 15th, so the run of days is
  // broken, the count is 0 and the week starts with that date.
  story.away(3 * kDay);
  story.play([](Player& player) {
    main_screen::arrive(player);
    // Here the calendar comes up by itself, but only after the window in front of it has been
    // closed.
    player.waitFor<PopupWindowLayer>()->closeLayer();
    player.waitFor<Week>();
    EXPECT_EQ(logic().get_ContinueSignDays(), 0);
    EXPECT_THAT(player.text("txt_date"), HasSubstr("15"));
  });
}

TEST(WeekCalendar, CountsDownToTheNextRewardWhereverThePhoneIsAndHoweverLateItsButtonShows) {
  Story story;
  // Makes a setup step for the phone. tzset is needed for the C time functions to notice the
  // changed TZ. Signs in TZ are reversed: EST5 is 5 hours behind UTC and NZDT-13 is 13 ahead, so
  // the two plays lie 18 hours apart and must show the same countdown.
  const auto inZone = [](const char* zone) {
    return [zone] {
      setenv("TZ", zone, 1);
      tzset();
    };
  };
  story.play({.passed = 8, .phone = inZone("EST5")}, [](Player& player) {
    main_screen::enter(player);
    player.tap(ButtonId::loginRewards);
    player.tap("btn_go");
    collectPopup(player);
    EXPECT_THAT(player.text("Label_TimeLeft"), HasSubstr("13:5"));
    EXPECT_THAT(player.text("104/su_zj"), HasSubstr("13/5"));
  });
  // Without the switches the button stays hidden at first, so its countdown has to be set up when
  // it appears later, not just when the screen is built.
  const auto forgetsSwitches = [](host::TestServer& server) {
    server.cause(Trouble::unreachable, Command::switches);
  };
  story.play({.server = forgetsSwitches, .phone = inZone("NZDT-13")}, [](Player& player) {
    main_screen::enter(player);
    EXPECT_FALSE(player.sees(ButtonId::loginRewards));
    player.server().mend();
    player.waitUntil("the button shows", [&player] { return player.sees(ButtonId::loginRewards); });
    EXPECT_THAT(player.text("104/su_zj"), HasSubstr("13/5"));
    player.picture("week_button");
    // 14 hours are slightly more than the 13:5x left, so the countdown runs out and its label must
    // go.
    player.letPass(14 * 3600);
    player.wait(12);
    EXPECT_FALSE(player.sees("104/su_zj")) << "the next reward is there";
  });
}

TEST(WeekCalendar, EndsWithTheSeventhClaimOrTheEighthDay) {
  play([](Player& player) {
    // Six claims are made and the seventh is open. A week begun 8 days ago no longer opens, while
    // one begun 7 days ago, now on its eighth day, still does.
    prepare(player, 8, 0, 0, 6);
    EXPECT_EQ(Week::create(), nullptr);
    prepare(player, 7, 0, 0, 6);
    const int before = diamonds();
    player.open(Week::create());
    player.wait(1);
    tapWithoutNetwork(player, "btn_go", "login_reward_nettip");
    player.server().cause(Trouble::refused, Command::submitSignIn, 1);
    player.tap("btn_go");
    player.wait(0.5f);
    EXPECT_EQ(diamonds(), before);

    player.server().cause(Trouble::held, Command::submitSignIn);
    player.tap("btn_go");
    player.tapAt(Player::middleOf(player.node("btn_go")));
    player.server().mend();
    collectPopup(player);
    // One refused request and one held: neither the tap without network nor the second tap during
    // the held request may add to them.
    EXPECT_EQ(requests(player), 2u);
    EXPECT_EQ(diamonds(), before + 30);
    EXPECT_EQ(player.all("image_dh").size(), 7u);
    EXPECT_FALSE(player.sees("Label_TimeLeft"));
    player.picture("week_finished");
  });
}

TEST(WeekCalendar, WritesEnglishOrdinals) {
  play({.edition = Edition::english}, [](Player& player) {
    fetchState(player);
    for (const auto& [day, words] :
         {std::pair{12, "12th Mar"}, {21, "21st Mar"}, {22, "22nd Mar"}, {31, "31st Mar"}, {34, "3rd Apr"}}) {
      // The story's clock stands on 11 March, so the offset is day - 11. For 34 that is 23 days
      // later, 3 April, which also tests the change of month. 12 is there because it takes "th"
      // although it ends in 2.
      logic().signInfo.weeklytime = logic().serverClock + (day - 11) * kDay;
      EXPECT_THAT(Ui(Week::create()).text("txt_date")->text(), HasSubstr(words));
    }
  });
}

TEST(DailySignIn, PaysTheDayOnOfferOnceAndPromptsToBindOnce) {
  play([](Player& player) {
    // 13 signs in 13 days put day 14 on offer, which is the seventh place of the second week.
    prepare(player, 13, 13, 0);
    const int before = diamonds();
    player.open(engine::createWith<LoginAwardLayer>(false));
    EXPECT_TRUE(player.sees("day_7/today"));
    player.picture("daily");
    if (!player.isEnglish()) {
      player.tap("btn_msgz");
      player.tap("but_dkwx");
      player.picture("official_account");
      player.tap("btn_quxiao");
    }
    player.tap("btn_lqjl");
    player.wait(3);
    EXPECT_EQ(diamonds(), before + 20);
    EXPECT_EQ(logic().get_signdays(), 14);
    EXPECT_FALSE(player.sees("btn_lqjl"));
    player.picture("daily_taken");
    player.showing<LoginAwardLayer>()->removeFromParent();
    // The prompt to bind follows the closing of the first dialog. The second closing below must
    // not bring it back.
    player.waitFor<BindWxLayer>()->removeFromParent();

    const int fruitBefore = fruit();  // day 15 begins the second week again
    player.open(engine::createWith<LoginAwardLayer>(false), 1000);
    player.tap("day_1/img_dt");
    EXPECT_EQ(fruit(), fruitBefore + 800);
    player.showing<LoginAwardLayer>()->removeFromParent();
    player.frame();
    EXPECT_EQ(player.showing<BindWxLayer>(), nullptr);
  });
}

}  // namespace
