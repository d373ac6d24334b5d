/*
 * Shows a seven-day calendar of login rewards and lets the player claim one a day. init() reads
 * the rewards and builds the cards; initUI() then draws the whole state from Logic, and runs again
 * on entering, on new sign-in data and after a claim. A claim goes through sign_requests, and only
 * a confirmed one is counted and shown. The first date, which sets the end of the run, is sent
 * once if none is known.
 */
#include "Classes/scene/sign_in/continue_login_layer.h"

#include <chrono>

#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/time_left.h"
#include "Classes/scene/sign_in/day_rewards.h"
#include "Classes/scene/sign_in/sign_requests.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "framework/game_zone.h"
#include "framework/names/switches.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kDays = 7;

int claimedDays() { return std::clamp(logic().get_ContinueSignDays(), 0, kDays); }
bool mayClaim() { return claimedDays() < kDays && !logic().is_continueSign(); }
// A run begun on day 100 has 107 as its last day and is over from 108.
int lastDay() { return ContinueLoginLayer::dayOf(logic().get_FirstContinueSignDate()) + kDays; }
bool isRunOver() { return ContinueLoginLayer::dayOf(logic().serverClock) > lastDay(); }

std::chrono::year_month_day dateOf(int day) { return std::chrono::sys_days{std::chrono::days{day}}; }

std::string ordinal(unsigned day) {
  constexpr const char* kEndings[] = {"th", "st", "nd", "rd"};
  // The teens take "th" like the regular ones: 12 gives 12th, but 22 gives 22nd. Multiples of ten
  // use the first entry, so 20 gives 20th.
  const bool isRegular = day % 10 > 3 || day / 10 == 1;
  return std::to_string(day) + kEndings[isRegular ? 0 : day % 10];
}

// It ends 10 below the place where it began.
void popUp(Node& cell, int day) {
  cell.setScale(0.3f);
  cell.setVisible(false);
  // The cards come one after another, 0.1 seconds apart, so day 7 starts after 0.6. Each stays
  // hidden until it has moved down to its start.
  cell.run(sequence({wait(0.1f * (day - 1)), moveBy(0.05f, {0, -60}), show(),
                     together({fadeTo(0.12f, 255), moveBy(0.12f, {0, 60}), scaleTo(0.12f, 1.07f)}),
                     together({moveBy(0.15f, {0, -20}), scaleTo(0.15f, 0.9f)}),
                     together({moveBy(0.2f, {0, 10}), scaleTo(0.2f, 1)})}));
}

void countClaim(const ItemList& items) {
  SignRspInfo& state = logic().signInfo;
  state.weeklyflag = 1;
  state.weeklycount = claimedDays() + 1;
  // The first claim also starts the run if no first date has been noted yet.
  if (state.weeklycount == 1 && state.weeklytime == 0) state.weeklytime = logic().serverClock;

  showItems(items);
  day_rewards::playSounds(items);
  logic().dispatchEventDelay(Event::loginRewardTaken, 0);
  logic().nt_submitdata(true, false);
  logic().eventTest(FunnelStep::weekAnswer, FunnelValue::receive);
}

}  // namespace

bool ContinueLoginLayer::init() {
  if (!BaseDialog::init()) return false;
  if (!Logic::ifHaveNet()) {
    showtip("login_reward_nettip");
    return false;
  }
  if (!logic().signInfo.isKnown) return false;
  ui_ = loadContent("ui/qtld");
  logic().eventTest(FunnelStep::weekPopup, FunnelValue::none);

  ui_.onClick("btn_guanbi_0", [this] {
    closeLayer();
    logic().eventTest(FunnelStep::weekAnswer, FunnelValue::close);
  });
  ui_.onClick("btn_go", [this] { onClickGet(); });
  // The rewards must be read before initUI(), which draws as many cards as there are entries. The
  // cut keeps it to the seven days.
  days_ = day_rewards::read(kTable, 1);
  if (days_.size() > kDays) days_.resize(kDays);
  for (int day = 1; day <= std::ssize(days_); ++day) {
    showItemsOf(day);
    popUp(*cell(day).root(), day);
  }
  scheduleUpdate(0, 1);
  // A run that is over makes this false, so the dialog isn't created.
  return initUI();
}

void ContinueLoginLayer::initEvt() {
  onEvent(Command::signInState, [this](int) { initUI(); });
  onEvent(Command::submitData, [](int) { log("update data success"); });
}

// It may have waited in the main screen's queue while the player claimed in another one, or his run ended.
void ContinueLoginLayer::onEnter() {
  BaseDialog::onEnter();
  initUI();
}

// --- The calendar

Ui ContinueLoginLayer::cell(int day) const { return ui_.part(fillText("image_day%d", {day})); }

bool ContinueLoginLayer::initUI() {
  // There is nothing to draw on until init() has loaded the content.
  if (!ui_.root()) return false;
  sendFirstDate();
  // All seven days claimed, the last of them today: the closing text then takes the place of the
  // countdown. While a claim is open, the button shows and neither of the two does.
  const bool hasJustFinished = claimedDays() == kDays && logic().is_continueSign();
  ui_.show("btn_go", mayClaim());
  ui_.widget("btn_go")->setEnabled(mayClaim());
  ui_.show("Label_TimeLeft", !mayClaim() && !hasJustFinished);
  ui_.show("txt_done", hasJustFinished);
  // Fills the countdown at once, so that it doesn't show old text until the next tick.
  update(0);
  log("first login date " + l2time(logic().get_FirstContinueSignDate()));
  showEndDate();
  if (isRunOver()) return false;
  for (int day = 1; day <= std::ssize(days_); ++day) drawDay(day);
  return true;
}

void ContinueLoginLayer::sendFirstDate() {
  constexpr int kKeep = -1, kFirstDate = 4;
  const int today = logic().serverClock;
  // The flag is set only when the first two tests fail, so a call before the server's clock is
  // known doesn't use up the one attempt.
  if (logic().signInfo.weeklytime != 0 || today == 0 || std::exchange(hasSentFirstDate_, true)) return;
  sign_requests::send(
      [today] { logic().nt_newsign_data(false, kKeep, kKeep, kKeep, kKeep, today, kFirstDate); },
      [today](bool isConfirmed) {
        // The date is kept only when confirmed. It is the one that was sent, even if the clock has
        // moved on since.
        if (isConfirmed) logic().signInfo.weeklytime = today;
      });
}

void ContinueLoginLayer::showEndDate() {
  constexpr const char* kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                     "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  const auto date = dateOf(lastDay());
  const unsigned month{date.month()}, day{date.day()};
  if (Logic::isEn()) {
    // English puts the day first, as an ordinal, with the month's name; other languages get two
    // numbers, month first.
    ui_.fill("txt_date", {ordinal(day), kMonths[month - 1]});
  } else {
    ui_.fill("txt_date", {month, day});
  }
}

void ContinueLoginLayer::showItemsOf(int day) {
  constexpr size_t kBubbles = 3;
  const ItemList& items = days_[day - 1];
  for (size_t i = 0; i < kBubbles; ++i) {
    const Ui bubble = cell(day).part(fillText("qp_%d", {i + 1}));
    // Bubbles without an item are hidden. Items after the third have no bubble but are still part
    // of the claim.
    bubble.root()->setVisible(i < items.size());
    if (i >= items.size()) continue;
    reward::showIcon(*bubble.image("img_tb"), items[i].id);
    bubble.setText("txt_1", fillText("/%d", {items[i].count}));
  }
}

void ContinueLoginLayer::drawDay(int day) {
  struct Look {
    const char *card, *basket, *chest, *digits;
  };
  constexpr Look kOpen{"ui/qrld/qrdi.png", "ui/qrld/qrd.png", "ui/qrld/qrdx.png", "ui/qrld/qrsz.png"};
  constexpr Look kClaimed{"ui/qrld/qrdil.png", "ui/qrld/qrdl.png", "ui/qrld/qrdd.png", "ui/qrld/qrszl.png"};
  // With 3 days claimed, 1 to 3 look claimed and 4 is next. Day 4 is marked as today's while it
  // may be claimed, and gets the other label once today's claim is made.
  const bool isClaimed = day <= claimedDays(), isNext = day == claimedDays() + 1;
  const Look& look = isClaimed ? kClaimed : kOpen;
  const Ui card = cell(day);
  ui_.setPicture(card.root()->name(), look.card);
  card.setPicture("image_di", day == kDays ? look.chest : look.basket);
  card.find<DigitText>("txt_day_h")->setStrip({look.digits, {64, 83}});
  card.show("image_dh", isClaimed);
  card.show("image_mtbq", isNext && day > 1 && logic().is_continueSign());
  card.show("today", isNext && mayClaim());
}

void ContinueLoginLayer::update(float) {
  const TimeLeft today(game_zone::leftOfDay(logic().currentTime()));
  ui_.fill("Label_TimeLeft", {today.hours, today.minutes, today.seconds});
}

void ContinueLoginLayer::onClickGet() {
  if (!Logic::ifHaveNet()) return showtip("login_reward_nettip");
  // A second tap must not send another claim while a request is still out.
  if (sign_requests::isAnyOut() || !mayClaim()) return;
  constexpr int kWeekStep = 1;  // of Logic::nt_newsign()
  // The days already claimed are also the index of the next: after 2 claims it is 2, the third
  // entry, and the claim's level is 3.
  const int index = claimedDays();
  const ItemList items = index < std::ssize(days_) ? days_[index] : ItemList{};
  sign_requests::send(
      [] { logic().nt_logincontinue(); },
      [items, redraw = whileOpen([this] { initUI(); })](bool isConfirmed) {
        // Counting comes before the redraw, which reads the new count. It needs nothing of the
        // dialog, and the items are held by the callback, so it works even if the dialog has
        // closed meanwhile.
        if (isConfirmed) countClaim(items);
        redraw();
      },
      Claim{.kind = Claim::calendarDay, .id = std::to_string(kWeekStep), .level = index + 1, .goods = items});
}

// --- Days

bool ContinueLoginLayer::canShow() {
  // Checks only the switch and the end of the run. The network and the sign-in state are left to
  // init(), which can still refuse.
  return logic().buttonControl.isOpen(Switch::loginRewards) && !isRunOver();
}

int ContinueLoginLayer::dayOf(uint64_t seconds) {
  // dateOf() takes this number as days since 1 January 1970, so it must keep counting from there.
  return static_cast<int>(game_zone::dayOf(game_zone::soundStamp(seconds)));
}

std::string ContinueLoginLayer::l2time(uint64_t seconds) { return game_zone::dateOfStamp(seconds); }
