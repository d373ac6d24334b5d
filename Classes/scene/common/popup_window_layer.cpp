/*
 * Builds a dialog from one window record and hands out its goods. init places the picture and the
 * main button, then the optional parts, each of which adds nothing when the record lacks its
 * values. A press goes to onAction; buying and taking both run a function made by granting, which
 * holds the record and the share wish itself. That function ends in grant, which takes off a use,
 * gives the items, reports them and lets the reward popup replace the dialog.
 */
#include "Classes/scene/common/popup_window_layer.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/display_cycle.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/common/time_left.h"
#include "engine/base/clock.h"
#include "engine/draw/sprite.h"
#include "engine/widgets/check_box.h"
#include "framework/names/events.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "framework/numbers.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/one_save.h"

namespace {

enum ButtonKind { kBuy = 0, kGet = 1, kJump = 2, kKnow = 3 };

constexpr const char* kCountdownTimer = "schedule_gift";

// A zone is x and y in the design area, so the offset is added; without both numbers the centre of
// the window serves.
engine::Vec2 placeOf(const std::vector<int>& zone) {
  if (zone.size() < 2) return windowCentre();
  return engine::Vec2{static_cast<float>(zone[0]), static_cast<float>(zone[1])} + centringOffset();
}

const char* pictureOfButton(int kind) {
  if (kind == kGet) return "ui/gift/get.png";
  return kind == kJump ? "ui/gift/ok.png" : "ui/gift/buy.png";
}

// Outlined, since nobody knows the picture behind it.
engine::Text* createLabel(const std::string& text, float size) {
  engine::Text* label = engine::Text::create(text, "黑体", size);
  label->setOutline({92, 44, 12}, 2);
  return label;
}

// Gives the goods, and shows them. The result is what one of each is worth, in diamonds.
int addAward(bool bought, const CfgWindowItem& window, const std::function<void(BaseDialog*)>& onPopup) {
  constexpr int kSourceBought = 2, kSourceFree = 11;
  std::vector<int> items = window.getItem();
  const std::vector<int>& counts = window.getNum();
  // Items and counts belong together by index. With three items and two counts, the third item is
  // dropped.
  items.resize(std::min(items.size(), counts.size()));

  // The local clock stands in while the server clock is 0.
  const int stamp = logic().serverClock != 0 ? logic().serverClock : logic().localClock;
  int value = 0;
  for (size_t i = 0; i < items.size(); ++i) {
    logic().addtool(items[i], counts[i], false, stamp);
    // An item without a row adds nothing to the worth, but it is given all the same.
    if (const CfgToolInfo* row = ConfigTool::getInstance()->getToolInfoById(items[i]))
      value += row->getDiamondInt();
    logic().up_bonus_tool(items[i], counts[i], bought ? kSourceBought : kSourceFree, "");
  }
  const bool hasDiamonds = PWManager::findItem(items, Item::diamond);
  onPopup(CommonRewardLayer::create(
      items, counts, hasDiamonds ? CommonRewardLayer::kAroundDiamonds : CommonRewardLayer::kDiamondsIfAny));
  return value;
}

void grant(const CfgWindowItem& window, bool bought, bool shares,
           const std::function<void(BaseDialog*)>& onPopup) {
  const int id = window.getId();
  // Comes first, so that the test for a used-up window further down sees the new count.
  PWManager::getInstance()->subOneTimes(id);
  const OneSave whole(logic());
  const int value = addAward(bought, window, onPopup);
  if (bought) {
    const std::string name = engine::fillText("gift_new_%d", {id});
    logic().up_paytool(name, logic().getPriceById(window.getPrice(), 0), value);
    logic().up_use(name, 1, value, "use gift");
  } else {
    logic().addtool(id, 1, false, 0);  // so that the player's record, too, knows that it was taken
  }

  const auto use = PWManager::getInstance()->getUseCfgById(id);
  if (use && use->getCounts() <= 0 && window.getShow() > 0)
    logic().dispatchEvent(Event::giftWindowUsedUp, id);
  logic().up_click(bought ? "gift_new" : "gift_activity_get", std::to_string(id));
  if (shares) logic().nt_wxshare("gift_share", ShareKind::invitation, nullptr, false);
}

}  // namespace

PopupWindowLayer* PopupWindowLayer::create(CfgWindowItem* window) {
  return engine::createWith<PopupWindowLayer>(window);
}

// Both are defined here, where CfgWindowItem is a full type; the header only declares it, and
// window_ has to release one.
PopupWindowLayer::PopupWindowLayer() = default;
PopupWindowLayer::~PopupWindowLayer() = default;

bool PopupWindowLayer::init(CfgWindowItem* window) {
  if (!window || !BaseDialog::init()) return false;
  // Set before the parts are added, since they read the record from here.
  window_ = window;
  engine::Sprite* picture = engine::Sprite::create(window->getPicturePath());
  // A failed init makes create return null, and PWManager::show then counts no pop-up.
  if (!picture) return false;
  picture->setPosition(windowCentre());
  content()->addChild(picture, 0, "picture");

  engine::Button* button = engine::Button::create(pictureOfButton(window->getButton()));
  button->setPosition(placeOf(window->getMain_zone()));
  button->setClickHandler([this](engine::Widget*) { onAction(); });
  button->run(getNormalBtnAction(1));
  content()->addChild(button, 0, "btn_action");

  addShareOption(button->position());
  addPrice();
  addCloseButton();
  addCountdown();
  setTouchDefault(true);
  return true;
}

void PopupWindowLayer::addShareOption(engine::Vec2 button) {
  constexpr int kStartsUnticked = 2;
  // A leading 1 offers a ticked box, 2 an unticked one, and 0 or less no offer at all.
  const int offer = leadingInt(window_->getparam3());
  if (offer <= 0 || !logic().is_share()) return;
  *shares_ = offer != kStartsUnticked;

  engine::Text* label = createLabel(getzhstr("gift_share_tips"), 20);
  label->setAnchor({0, 0.5f});
  // Label and box are centred together, roughly. With the button at x 320 and a text 200 wide, the
  // label starts at 250 and the box lies at 220.
  label->setPosition(button.x - label->size().width / 2 + 30, button.y - 130);
  content()->addChild(label, 0, "txt_share");

  engine::CheckBox* box = engine::CheckBox::create("ui/gift/qb.png", "ui/gift/gou.png");
  box->setTicked(*shares_);
  // Written through the shared pointer, so a purchase that is already under way still sees a later
  // change of the tick.
  box->setChangeHandler([this](engine::CheckBox*, bool ticked) { *shares_ = ticked; });
  box->setPosition(label->x() - 30, label->y());
  content()->addChild(box, 0, "check_share");
}

// The shipped windows serve both editions, so their texts are keys.
void PopupWindowLayer::addPrice() {
  if (window_->getText().empty()) return;
  // The price comes in hundredths of what the text shows: 600 becomes 6.
  const int price = logic().getPriceById(window_->getPrice(), 0) / 100;
  engine::Text* label = createLabel(engine::fillText(translated(window_->getText()), {price}), 24);
  label->setPosition(placeOf(window_->getText_zone()));
  content()->addChild(label, 0, "txt_price");
}

void PopupWindowLayer::addCloseButton() {
  // No fallback to the centre here: without both numbers there is no close button.
  if (window_->getClose_zone().size() < 2) return;
  engine::Button* button = engine::Button::create("ui/gift/close.png");
  button->setPosition(placeOf(window_->getClose_zone()));
  button->setClickHandler([this](engine::Widget*) { closeLayer(); });
  content()->addChild(button, 0, "btn_close");
}

void PopupWindowLayer::addCountdown() {
  const auto use = PWManager::getInstance()->getUseCfgById(window_->getId());
  // Needs a duration, a place for the text and the window's counters; param1 is that place.
  if (window_->getTime() <= 0 || window_->getparam1().size() < 2 || !use) return;
  remaining_ = secondsLeftToShow(*use, engine::wallSeconds());

  engine::Text* label = createLabel("", 25);
  label->setPosition(placeOf(window_->getparam1()));
  content()->addChild(label, 0, "txt_countdown");
  showRemaining(*label);
  schedule(kCountdownTimer, engine::TimerPlan::every(1), [this, label](float) {
    // Tests the value before the decrement, so 0 stays readable for one second. From 1, the first
    // tick shows 0, and the second hides the label and ends the timer.
    if (remaining_-- < 1) {
      label->setVisible(false);
      unschedule(kCountdownTimer);
    }
    showRemaining(*label);
  });
}

void PopupWindowLayer::showRemaining(engine::Text& label) const {
  // It may be opened while it is away.
  const auto [days, hours, minutes, seconds] = TimeLeft(std::max(remaining_, 0));
  // The text for less than a day has no field for days: 3725 seconds fill in 1, 2 and 5.
  label.setText(days == 0 ? engine::fillText(getzhstr("gift_left_time2"), {hours, minutes, seconds})
                          : engine::fillText(getzhstr("gift_left_time1"), {days, hours, minutes, seconds}));
}

void PopupWindowLayer::onAction() {
  const int id = window_->getId();
  switch (window_->getButton()) {
    case kBuy:
      // The dialog stays open while the player pays. The callback does not capture this, as the
      // payment may be confirmed after the dialog has gone.
      logic().orderPay(
          window_->getPrice(), [give = granting(true)](int) { give(); },
          engine::fillText("%d_%d", {kOrderOfGiftWindow, id}), 0);
      break;
    case kGet:
      granting(false)();
      break;
    case kJump:
    case kKnow:
      closeLayer();
      logic().up_click(window_->getButton() == kJump ? "gift_activity_jump" : "gift_activity_know",
                       std::to_string(id));
      break;
  }
}

std::function<void()> PopupWindowLayer::granting(bool bought) {
  // Only this part touches the dialog, so only this part is wrapped in whileOpen.
  const auto makeWayFor = whileOpen([this](BaseDialog* popup) {
    // Handed over before closing, so that the callback waits for the end of the reward popup and
    // not for that of this dialog.
    passCloseFuncTo(popup);
    closeLayer();
  });
  // Copies the pointer to the share wish, not its value; the wish is read when the goods are
  // given.
  return [window = window_, bought, shares = shares_, makeWayFor] {
    grant(*window, bought, *shares, makeWayFor);
  };
}
