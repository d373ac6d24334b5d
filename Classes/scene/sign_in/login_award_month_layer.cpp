/*
 * Runs the monthly board: free signs, missed days made up for diamonds or a video, and the head's
 * jump to the newly filled cell. initUI() draws the board from a fresh MonthProgress, on entering,
 * on a new sign-in state and after a landing. A tap passes maySign() and goes through submit() to
 * the queue of sign_requests; only a confirmed reply reaches count(), which changes the shared
 * logic().signInfo, and then the jump. submit() is static because the reply can come when the
 * dialog is gone; work that needs the dialog is wrapped by whileOpen().
 */
#include "Classes/scene/sign_in/login_award_month_layer.h"

#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/reward_tab.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/sign_in/day_rewards.h"
#include "Classes/scene/sign_in/month_progress.h"
#include "Classes/scene/sign_in/sign_requests.h"
#include "engine/base/log.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "framework/views/actions.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr char kTable[] = "config/ConfigMonthLogin.csv";
constexpr int kIconTag = 123, kNumberTag = 124, kDecorationZ = 22;

Action* bobbing() { return repeatForEver(sequence({moveBy(0.4f, {0, 10}), moveBy(0.4f, {0, -10})})); }

}  // namespace

bool LoginAwardMonthLayer::init(bool quiet) {
  setCountsAsOpen(false);
  if (!BaseDialog::init()) return false;
  if (!Logic::ifHaveNet() || !logic().getIsLogin() || !logic().signInfo.isKnown) {
    if (!quiet) showtip("login_reward_nettip");
    return false;
  }
  ui_ = loadContent("ui/yqq");
  cells_ = day_rewards::read(kTable, 2);
  // Rows beyond the board's 30 cells are dropped, as bindButtons() and initUI() look up a stone
  // for each row left.
  if (cells_.size() > MonthProgress::kCells) cells_.resize(MonthProgress::kCells);
  offersVideo_ = logic().isVedioAdReady(AdPosition::signInVideo);
  marker_ = ui_.find("Image_Head");
  showHead(ui_.image("Image_Tou"), logic().player.getId(), logic().player.getIdHash(), 68);
  bindButtons();
  initUI();
  logic().eventTest(FunnelStep::signPopup, FunnelValue::none);
  setTouchDefault(true);
  return true;
}

void LoginAwardMonthLayer::bindButtons() {
  ui_.onClick("btn_x", [this] { closeLayer(); });
  ui_.onClick("btn_qd", [this] { loginAction(); });
  ui_.onClick("btn_bq", [this] { onClickBq(); });
  ui_.onClick("btn_bq_1", [this] { onClickBq(); });
  ui_.onClick("btn_bq_0", [this] { onClickVideoBq(); });
  for (int number = 1; number <= std::ssize(cells_); ++number)
    ui_.onClick(cell(number)->name(), [this, number] {
      showRewardTab(*ui_.find("Panel_58"), cell(number)->position(), makeRewardTab(cells_[number - 1]));
    });
}

void LoginAwardMonthLayer::initEvt() {
  onEvent(Command::signInState, [this](int) { initUI(); });
}

// It may have waited in the main screen's queue while the player signed in another one.
void LoginAwardMonthLayer::onEnter() {
  BaseDialog::onEnter();
  initUI();
}

// --- The board

Image* LoginAwardMonthLayer::cell(int number) const { return ui_.image(fillText("dizuan_%d", {number})); }

// Clamped because an empty board gives 0: the head then waits at cell 1.
Vec2 LoginAwardMonthLayer::placeOfMarker(int number) const {
  return cell(std::clamp(number, 1, MonthProgress::kCells))->position() + Vec2{-3, 60};
}

void LoginAwardMonthLayer::initUI() {
  if (!ui_.root() || isJumping_) return;  // the landing lays it out
  const MonthProgress progress = MonthProgress::now();
  keepPeriodCurrent(progress);

  // Once keepPeriodCurrent() has reset the counts, today's sign still stands while filled() is 0,
  // so nextCell() is 1. The board is then drawn full until the day is over, not empty.
  const bool isFinished = progress.showsFinishedMonth();
  ui_.fill("txt_0", {progress.daysLeft()});
  if (isFinished || progress.daysLeft() == 1) ui_.setText("txt_0", getzhstr("update_tomorrow"));
  ui_.show("btn_qd", !progress.isSignedToday);
  ui_.widget("btn_qd")->setEnabled(!progress.isSignedToday);
  updateCostGemsOfBq(progress);

  for (int number = 1; number <= std::ssize(cells_); ++number)
    drawCell(number, isFinished || number < progress.nextCell());
  // The old bobbing must stop before the head is placed, or two would move it at once.
  marker_->stopAllActions();
  marker_->setPosition(placeOfMarker(isFinished ? MonthProgress::kCells : progress.filled()));
  marker_->run(bobbing());
}

// A cell with several items shows the first of them until it is filled; all others show their number.
void LoginAwardMonthLayer::drawCell(int number, bool isFilled) {
  constexpr float kPressedDownBy = 3;
  const ItemList& items = cells_[number - 1];
  const bool isSpecial = items.size() >= 2, showsItem = isSpecial && !isFilled;
  Image* stone = cell(number);
  // Plain stones use pictures 1 and 2, those with several items 3 and 4; the higher of each pair
  // is the filled one.
  stone->load(fillText("ui/yueqian/zuan_%d.png", {(isSpecial ? 3 : 1) + (isFilled ? 1 : 0)}));
  const Vec2 middle{stone->size().width / 2, stone->size().height / 2};

  // Takes off the other kind of decoration: a special cell changes from icon to number when it is
  // filled, and back when a new period empties it.
  stone->removeChildByTag(showsItem ? kNumberTag : kIconTag);
  if (showsItem && !stone->childByTag(kIconTag)) {
    Image* icon = Image::create();
    reward::showIcon(*icon, items.front().id);
    icon->setScale(0.62f);
    icon->setPosition(middle + Vec2{0, 3});
    stone->addChild(icon, kDecorationZ, kIconTag);
  }
  if (showsItem) return;
  if (!stone->childByTag(kNumberTag))
    stone->addChild(DigitText::create(std::to_string(number), {"ui/yueqian/ss.png", {11, 16}}), kDecorationZ,
                    kNumberTag);
  stone->childByTag(kNumberTag)->setPosition(middle - Vec2{0, isFilled ? kPressedDownBy : 0});
}

void LoginAwardMonthLayer::updateCostGemsOfBq(const MonthProgress& progress) {
  // missedDays() counts today too until it is signed. On day 4 (the fifth) with 3 cells filled it
  // gives 4 + 1 - 3 = 2; the free sign takes one of these, so it has to come first.
  const bool mayMakeUp = logic().signInfo.isKnown && progress.isSignedToday && progress.missedDays() >= 1 &&
                         !progress.showsFinishedMonth();
  if (progress.isSignedToday) log(fillText("made up = %d, day = %d", {progress.bought, progress.day}));
  ui_.show("btn_bq", mayMakeUp && !offersVideo_);
  ui_.show("btn_bq_1", mayMakeUp && offersVideo_);
  ui_.show("btn_bq_0", mayMakeUp && offersVideo_);
  ui_.show("signed", progress.isSignedToday && !mayMakeUp);
  for (const char* price : {"btn_bq/txt_gs2_0", "btn_bq_1/txt_gs2_0"})
    ui_.setText(price, getCostGemsOfBq(progress.bought));
}

// Tells the server that the first period, or the next one, begins today.
void LoginAwardMonthLayer::keepPeriodCurrent(const MonthProgress& progress) {
  constexpr int kKeep = -1, kFirstDate = 3;
  const bool isOver = progress.isOver();
  const bool lacksDate = logic().signInfo.monthtime == 0 && logic().serverClock != 0;
  // The flag is spent only when there is something to ask. It comes back through goOn() after a
  // confirmed reply, so a failed request isn't repeated with each initUI().
  if ((!isOver && !lacksDate) || !std::exchange(mayAskSilently_, false)) return;

  // The date is kept here, so that a reply after midnight stores the day that was sent, not a
  // later one.
  const int counts = isOver ? 0 : kKeep, today = logic().serverClock;
  const auto goOn = whileOpen([this] {
    mayAskSilently_ = true;
    initUI();
  });
  sign_requests::send(
      [=] {
        logic().nt_newsign_data(false, counts, counts, today, kKeep, kKeep, isOver ? kKeep : kFirstDate);
      },
      [=](bool isConfirmed) {
        if (!isConfirmed) return;
        SignRspInfo& state = logic().signInfo;
        state.monthtime = today;
        if (isOver) state.monthcount = state.monthrecount = state.videocount = 0;
        goOn();
      });
}

// --- Signing

bool LoginAwardMonthLayer::maySign(const char* offlineTip) const {
  // Taps during a jump or a request are ignored without a tip; a second sign during a request
  // would be aimed at the same cell as the first.
  if (Logic::ifHaveNet() && (isJumping_ || sign_requests::isAnyOut())) return false;
  // A full board is still there only when the server could not begin a new one, and after midnight the state
  // is unknown until the server has told it.
  if (Logic::ifHaveNet() && logic().signInfo.isKnown && MonthProgress::now().openCells() > 0) return true;
  showtip(offlineTip);
  return false;
}

void LoginAwardMonthLayer::loginAction() {
  if (maySign("login_reward_nettip") && !logic().is_sign()) submit(Sign::free);
}

void LoginAwardMonthLayer::onClickBq() {
  constexpr int kShopZ = 33344;
  if (!maySign("login_bq_nettip")) return;
  if (logic().player.getDiamond() < getCostGemsOfBq(logic().getAlreadyBqCount()))
    return addToScene(ShopItemDialog::createDiamondPrompt(), kShopZ, 0);
  submit(Sign::bought);
}

void LoginAwardMonthLayer::onClickVideoBq() {
  if (!maySign("login_bq_nettip")) return;
  // The cells and the jump are copied now, as the dialog may be closed while the video plays; the
  // sign then still goes out.
  logic().showVedioAd(AdPosition::signInVideo, "0", [cells = cells_, jump = jumpAfter(Sign::watched)] {
    submit(Sign::watched, cells, jump);
  });
}

LoginAwardMonthLayer::Jump LoginAwardMonthLayer::jumpAfter(Sign sign) {
  return whileOpen([this, sign](int number, const ItemList& items, bool& hasJumped) {
    if (sign == Sign::watched) offersVideo_ = false;
    // Stays false when the dialog is gone and this body doesn't run; submit() then celebrates by
    // itself.
    hasJumped = true;
    loginActionNext(number, items);
  });
}

// The sign is paid and counted with the reply; only the show needs the dialog.
void LoginAwardMonthLayer::submit(Sign sign, const std::vector<ItemList>& cells, const Jump& jump) {
  // Number and items are fixed before sending, because count() moves nextCell() on. A cell beyond
  // the table brings no items.
  const int number = MonthProgress::now().nextCell();
  const ItemList items = number <= std::ssize(cells) ? cells[number - 1] : ItemList{};
  sign_requests::send([sign] { logic().nt_newsign(static_cast<int>(sign), true); },
                      [sign, number, items, jump](bool isConfirmed) {
                        if (!isConfirmed) return;
                        // Must come before the jump, which draws the buttons and later the board
                        // from these counts.
                        count(sign);
                        logic().nt_submitdata(true, false);
                        logic().dispatchEventDelay(Event::signedIn, 0);
                        bool hasJumped = false;
                        jump(number, items, hasJumped);
                        if (!hasJumped) celebrate(items);
                      },
                      claimOf(sign, items));
}

Claim LoginAwardMonthLayer::claimOf(Sign sign, ItemList goods) {
  const MonthProgress before = MonthProgress::now();
  const int counted = sign == Sign::free     ? before.signs
                      : sign == Sign::bought ? before.bought
                                             : before.watched;
  if (sign == Sign::free) std::ranges::copy(day_rewards::channelBonus(), std::back_inserter(goods));
  if (sign == Sign::bought) goods.push_back({Item::diamond, -getCostGemsOfBq(before.bought)});
  // The second bought day has before.bought 1, so its level is 2 and its goods hold -13 diamonds
  // besides the cell's items.
  return {.kind = Claim::calendarDay,
          .id = std::to_string(static_cast<int>(sign)),
          .level = counted + 1,
          .goods = std::move(goods)};
}

void LoginAwardMonthLayer::count(Sign sign) {
  SignRspInfo& state = logic().signInfo;
  const MonthProgress before = MonthProgress::now();
  if (sign == Sign::bought) state.monthrecount = before.bought + 1;
  if (sign == Sign::watched) state.videocount = before.watched + 1;
  // A day made up leaves the flag for today and the period's date alone.
  if (sign != Sign::free) return;
  state.monthcount = before.signs + 1;
  state.monthflag = 1;
  if (state.monthcount == 1 && state.monthtime == 0) state.monthtime = logic().serverClock;
}

void LoginAwardMonthLayer::loginActionNext(int number, const ItemList& items) {
  constexpr float kSpeed = 1000, kGravity = 1300;
  const auto land = [this, items] {
    // Cleared first, as initUI() returns at once during a jump.
    isJumping_ = false;
    celebrate(items);
    initUI();
  };
  // The head already waits at cell 1, so there is nowhere to jump.
  if (number == 1) return land();
  isJumping_ = true;
  // initUI() is blocked until the landing, so the buttons are brought up to date here.
  updateCostGemsOfBq(MonthProgress::now());
  ui_.hide("btn_qd");
  marker_->stopAllActions();
  marker_->run(sequence(
      {GhostMoveAction::create(kSpeed, kGravity, marker_->position(), placeOfMarker(number)), call(land)}));
}

void LoginAwardMonthLayer::celebrate(const ItemList& items) {
  showItems(items);
  day_rewards::playSounds(items);
  day_rewards::offerGiftWindows();
  logic().eventTest(FunnelStep::signAnswer, FunnelValue::receive);
}

// --- Closing

void LoginAwardMonthLayer::closeLayer() {
  // A second call would report the closing and show the ad again.
  if (!isOpen()) return;
  BaseDialog::closeLayer();
  logic().eventTest(FunnelStep::signAnswer, FunnelValue::close);
  logic().showAd(AdPosition::signIn, "0", true);
}

void LoginAwardMonthLayer::onTouchEnded(const Touch& touch) {
  hideRewardTab(*ui_.find("Panel_58"));
  const auto isOn = [&](const char* name) { return getNodeRect(ui_.find(name)).contains(touch.point); };
  // Inside bg_0 only a tap on the place of the spent sign button closes; outside it, a tap closes
  // once the "signed" mark is shown.
  const bool closes = isOn("bg_0") ? isOn("btn_qd") && !ui_.widget("btn_qd")->isEnabled()
                                   : ui_.find("signed")->isVisible();  // nothing is left to do
  if (closes) closeLayer();
}
