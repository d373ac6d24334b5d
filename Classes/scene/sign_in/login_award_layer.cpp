/*
 * Shows a week of daily rewards and grants today's at a tap. initUI() turns the count of signed
 * days in Logic into curDay_ and todaySlot_, which the drawing, the flights and the grant read, so
 * it must run before them. Both ways of taking end in addReward(), which grants, reports, saves
 * and then lays the week out again. hasTaken_ covers the time in which logic().is_sign() may not
 * yet tell of it.
 */
#include "Classes/scene/sign_in/login_award_layer.h"

#include "Classes/config/config_login.h"
#include "Classes/scene/common/official_account_panel.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/sign_in/day_rewards.h"
#include "logic/logic.h"

using engine::fillText;

namespace {

constexpr int kWeek = 7;

// Days count from 1 and the table's rows from 0. A day without a row gives an empty list, and its
// slot shows no pictures.
ItemList itemsOf(int day) {
  const LoginRewardInfo* row = ConfigLogin::getInstance()->getLoginRewardInfo(day - 1);
  return row ? pairItems(row->getRewardType(), row->getRewardValue()) : ItemList{};
}

// Where a slot shows an item, and how that flies from there.
struct ItemPlace {
  const char *image, *count;
  float delay, hold;
  bool joinsOthers;
};
std::span<const ItemPlace> placesOf(int slot) {
  static constexpr ItemPlace kSingle[] = {{"img_dj", "numb", 0, 0, false}};
  static constexpr ItemPlace kLastDay[] = {{"img_dj_1", "numb", 0, 1, false},
                                           {"img_dj_2", "numb_0", 0.5f, 0, true},
                                           {"img_dj_3", "numb_0", 1, 0, true}};
  if (slot == kWeek) return kLastDay;
  return kSingle;
}

// The last day's card has room for three, beside the koala.
void centreItems(const Ui& card, size_t count) {
  constexpr float kMiddle = 346;
  // Two items stand at 258 and 434 (346 minus and plus 88), three at 226, 346 and 466. A count of
  // 0 is raised to 1, since the unsigned count - 1 would wrap round.
  const float step = count < 3 ? 176 : 120;
  float x = kMiddle - step * static_cast<float>(std::clamp<size_t>(count, 1, 3) - 1) / 2;
  for (const ItemPlace& place : placesOf(kWeek)) {
    card.find(place.image)->setX(x);
    x += step;
  }
}

}  // namespace

bool LoginAwardLayer::init(bool quiet) {
  if (!BaseDialog::init()) return false;
  if (!Logic::ifHaveNet() || !logic().getIsLogin()) {
    if (!quiet) showtip("login_reward_nettip");
    return false;
  }
  ui_ = Ui::load("ui/mrqd", this);
  bindButtons();
  initUI();
  showEditionMarks();
  if (isSigned()) {
    scheduleOnce("schedule_login_a", 0.01f, [] { logic().nt_login(); });
  } else if (BindWxLayer::isPromptDue()) {
    promptToBindOnExit();
  }
  return true;
}

void LoginAwardLayer::bindButtons() {
  for (const char* close : {"close", "btn_gb"}) ui_.onClick(close, [this] { removeFromParent(); });
  ui_.onClick("btn_lqjl", [this] { take(); });
  ui_.onClick("btn_msgz", [this] { showOfficialAccountPanel(*content()); });
  ui_.show("btn_msgz", Logic::wxopenEnable());
  ui_.onClick("btn_qwsq", [] { logic().showQq(); });
}

void LoginAwardLayer::showEditionMarks() {
  const bool isPrivileged = Logic::isAliPrivilege();
  ui_.show("Image_190", !isPrivileged && Logic::is_gzh());
  ui_.show("txt_dh", isPrivileged || Logic::is_gzh());
  ui_.show("Image_190_1", isPrivileged);
}

void LoginAwardLayer::promptToBindOnExit() {
  setExitCallback([this] {
    setExitCallback(nullptr);
    BindWxLayer::notePrompted();
    if (BindWxLayer* prompt = BindWxLayer::create()) parent()->addChild(prompt, 100);
  });
}

// --- The week

bool LoginAwardLayer::isSigned() const { return hasTaken_ || logic().is_sign(); }

void LoginAwardLayer::initUI() {
  constexpr int kMostDays = 100000;
  int signedDays = std::clamp(logic().get_signdays(), 0, kMostDays);
  ui_.show("btn_lqjl", !isSigned());
  ui_.show("btn_gb", isSigned());
  // A sign without a counted day would make curDay_ 0 and todaySlot_ (0 - 1) % 7 + 1 = 0, a slot
  // that doesn't exist; it counts as day 1.
  if (isSigned() && signedDays == 0) logic().player.setsignDays(signedDays = 1);
  curDay_ = isSigned() ? signedDays : signedDays + 1;
  todaySlot_ = (curDay_ - 1) % kWeek + 1;
  for (int slot = 1; slot <= kWeek; ++slot) {
    // With 9 signed days and today still open, curDay_ is 10 and todaySlot_ is 9 % 7 + 1 = 3, so
    // the slots show days 10 - 3 + 1 = 8 to 14.
    const int day = curDay_ - todaySlot_ + slot;
    drawSlot(slot, day, day <= signedDays);
  }
}

void LoginAwardLayer::drawSlot(int slot, int day, bool isTaken) {
  const Ui view = ui_.part(fillText("day_%d", {slot}));
  const bool isOnOffer = day == curDay_ && !isSigned();
  view.onClick("img_dt", [this] {
    if (!isSigned()) addReward();
  });
  view.widget("img_dt")->setTouchEnabled(isOnOffer);
  // The seventh card keeps its picture once taken; the other six lose theirs.
  view.show("img_dt", !isTaken || slot == kWeek);
  view.show("img_mb", isTaken);
  view.show("img_yl", isTaken);
  view.show("today", isOnOffer);
  view.fill("txt_day", {day});

  const ItemList items = itemsOf(day);
  size_t i = 0;
  for (const ItemPlace& place : placesOf(slot)) {
    engine::Image* image = view.image(place.image);
    image->setVisible(i < items.size() && reward::showIcon(*image, items[i].id));
    if (image->isVisible()) Ui(image).setText(place.count, fillText("/%d", {items[i].count}));
    ++i;
  }
  if (slot == kWeek) centreItems(view, items.size());
}

// --- Taking today's reward

void LoginAwardLayer::take() {
  if (!Logic::ifHaveNet()) return showtip("login_reward_nettip");
  if (isSigned()) return;
  // The flights must start first: addReward() lays the week out again, which recomputes curDay_
  // and todaySlot_ and may hide the pictures they start from.
  showanim();
  addReward();
  logic().dispatchEventDelay(Event::signedIn, 0);
  logic().up_click("tap_signin_signin", "");
}

void LoginAwardLayer::addReward() {
  const ItemList items = itemsOf(curDay_);
  grantItems(logic(), items);
  day_rewards::playSounds(items);
  logic().nt_sign(curDay_);
  logic().saveplayer();
  // Set before initUI(), so that isSigned() holds there and the button gives way, whatever
  // is_sign() says by now.
  hasTaken_ = true;
  initUI();
  grantItems(logic(), day_rewards::channelBonus(), {.saveNow = true, .isBonus = false});
  day_rewards::offerGiftWindows();
}

void LoginAwardLayer::showanim() {
  const Ui view = ui_.part(fillText("day_%d", {todaySlot_}));
  const ItemList items = itemsOf(curDay_);
  const auto places = placesOf(todaySlot_);
  // Items beyond the slot's places are granted without a flight; there is one place on common days
  // and three on the seventh.
  for (size_t i = 0; i < items.size() && i < places.size(); ++i) {
    const ItemPlace& place = places[i];
    get_anim(items[i].id, items[i].count, view.find(place.image)->worldPointFromAnchor({}), FlightTo::bag,
             place.delay, place.hold, place.joinsOthers);
  }
}
