/*
 * Builds three dialogs that sell a gift pack for money, their differences kept in constant Pack
 * records. The shared init() reads the pack's row, loads the screen file and wires the close and
 * buy buttons; a dialog's own init() then fills texts and item slots from that row. Buying goes
 * through Logic::orderPay(), whose callback closes the dialog if it is still open and grants the
 * goods either way. What the callback needs is therefore copied or static, not reached through the
 * dialog.
 */
#include "Classes/scene/shop/gift_pack_dialogs.h"

#include "Classes/config/config_gift.h"
#include "Classes/scene/common/time_left.h"
#include "Classes/scene/shop/recharge_succ_tip.h"
#include "Classes/scene/shop/shop_parts.h"
#include "engine/base/clock.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/items.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

using engine::fillText;

namespace {

using Pack = GiftPackDialog::Pack;

constexpr Pack kNovice{.file = "ui/zz_ff_3",
                       .closeButton = "btn_guanbi",
                       .buyButton = "btn_ff",
                       .giftId = 1,
                       .pricePoint = 104,
                       .mark = Item::noviceGiftMark,
                       .reportsPriceOfRow = true,
                       .flight = RechargeSuccTip::kStraight};
// One item is granted because PreferentialGiftLayer shows no more than the first of the row;
// change the two together.
constexpr Pack kPreferential{.file = "ui/czlb",
                             .closeButton = "close",
                             .buyButton = "btn_ljgm",
                             .giftId = 5,
                             .pricePoint = 102,
                             .itemsGranted = 1,
                             .flight = RechargeSuccTip::kStraight};
constexpr Pack kTimeLimited{.file = "ui/xsdlb",
                            .closeButton = "close",
                            .buyButton = "btn_ljgm",
                            .giftId = 3,
                            .pricePoint = 103,
                            .flight = RechargeSuccTip::kToBag,
                            .flightDelay = 0.2f};

ItemList itemsOf(const CfgGiftInfo& gift) { return pairItems(gift.getToolIDs(), gift.getToolCounts()); }

// Works without the dialog, which may be gone by now: it needs the pack, the copied row and a node
// for the flight. A null node skips the flight, but the goods are granted and saved all the same.
void grant(const Pack& pack, const CfgGiftInfo& gift, engine::Node* shownOn) {
  const auto worth = static_cast<float>(gift.getDiamond());
  const int price = pack.reportsPriceOfRow ? gift.getPrice() : Logic::getPriceById(pack.pricePoint, 0);
  logic().up_paytool(gift.getUmengKey(), price, worth);
  logic().up_use(gift.getUmengKey(), 1, worth, "use gift");

  std::vector<int> ids = gift.getToolIDs();
  // The min keeps resize() from growing the list: the default limit is the largest size_t. Three
  // ids stay three under that limit, and with itemsGranted = 1 the first is left.
  ids.resize(std::min(ids.size(), pack.itemsGranted));
  grantItems(logic(), pairItems(ids, gift.getToolCounts()));
  // Added apart from the ids, so the flight below doesn't show it.
  if (pack.mark != 0) logic().addtool(pack.mark, 1, false, 0);
  logic().saveplayer();
  if (shownOn) RechargeSuccTip::show(*shownOn, ids, gift.getToolCounts(), pack.flight, pack.flightDelay);
}

}  // namespace

// A derived init() must call this first, since it fills ui_ and gift_. The buy handler keeps a
// reference to pack, and so does the payment's callback, which can outlast the dialog.
bool GiftPackDialog::init(const Pack& pack) {
  gift_ = ConfigGift::getInstance()->getGiftInfoAuto(pack.giftId);
  if (!gift_ || !BaseDialog::init()) return false;
  ui_ = loadContent(pack.file);
  ui_.onClick(pack.closeButton, [this] { closeLayer(); });
  ui_.onClick(pack.buyButton, [this, &pack] { buy(pack); });
  return true;
}

void GiftPackDialog::buy(const Pack& pack) {
  const auto close = whileOpen([this](Node*& shownOn) {
    // Read before closeLayer(), after which the dialog may no longer have a parent.
    shownOn = parent();
    closeLayer();
  });
  // The row is copied, as gift_ belongs to a dialog that may be gone when the payment answers. An
  // answer for another price point is ignored.
  const auto onPaid = [&pack, gift = *gift_, close](int pricePoint) {
    if (pricePoint != pack.pricePoint) return;
    // Stands in when the dialog is gone; otherwise close() replaces it with the dialog's parent.
    Node* shownOn = SceneManager::getInstance()->getRunningScene();
    close(shownOn);
    grant(pack, gift, shownOn);
  };
  logic().orderPay(pack.pricePoint, onPaid, "", 0);
}

bool NoviceGift::init() {
  if (!GiftPackDialog::init(kNovice)) return false;
  ui_.find("btn_ff")->run(getNormalBtnAction(1));
  const auto hundredths = static_cast<float>(gift_->getPrice());
  // The discount is the percentage taken off. With a price of 600 and a discount of 70 the old
  // price is 600 / 30 = 20, the present one 6, and "shuzi2" shows 10 - 7 = 3, the tenths still to
  // pay. The cap at 99 keeps the divisor above zero.
  const int discount = std::min(gift_->getDiscount(), 99);
  ui_.fill("txt_yuanjia", {hundredths / static_cast<float>(100 - discount)});
  ui_.fill("txt_xianjia", {hundredths / 100});
  ui_.setText("frame_1/shuzi2", 10 - discount / 10);

  // "lb_1" has three slots, "lb_3" one.
  const ItemList items = itemsOf(*gift_);
  // Two items pick "lb_2". With no items, or more than three, the three groups stay hidden.
  for (size_t slots = 1; slots <= 3; ++slots) {
    const Ui group = ui_.part(fillText("lb_%d", {4 - slots}));
    group.root()->setVisible(slots == items.size());
    for (size_t i = 0; slots == items.size() && i < slots; ++i) {
      const Ui slot = group.part(std::to_string(i + 1));
      showItemPicture(slot, "daoju", items[i].id);
      slot.setText("txt_sl", timesText(items[i].count));
    }
  }
  return true;
}

bool PreferentialGiftLayer::init() {
  using namespace engine;
  if (!GiftPackDialog::init(kPreferential)) return false;
  ui_.setText("txt_1", Logic::getPriceMessById(kPreferential.pricePoint, 0, gift_->getText()));
  const ItemList items = itemsOf(*gift_);
  ui_.show("zs", !items.empty());
  if (!items.empty()) ui_.setText("zs/txt_sl", items.front().count);
  // Fades of 0.01 seconds are as good as instant, so the picture blinks: a quarter second on, a
  // quarter off.
  ui_.find("img_2")->run(
      repeatForEver(sequence({fadeTo(0.01f, 255), wait(0.25f), fadeTo(0.01f, 0), wait(0.25f)})));
  return true;
}

bool TimeLimitGiftLayer::init() {
  constexpr size_t kSlots = 5;
  if (!GiftPackDialog::init(kTimeLimited)) return false;
  ui_.setText("txt_1", Logic::getPriceMessById(kTimeLimited.pricePoint, 0, gift_->getText()));
  const ItemList items = itemsOf(*gift_);
  for (size_t i = 0; i < kSlots; ++i) {
    const Ui slot = ui_.part(fillText("qb%d", {i + 1}));
    slot.root()->setVisible(i < items.size());
    if (i >= items.size()) continue;
    if (items[i].id <= 99) showItemPicture(slot, "wp", items[i].id);  // the file has diamonds
    slot.setText("sl", timesText(items[i].count));
  }
  const int period = gift_->getShowLooperTimes();
  // A period of zero or less hides the clock, and so startCountdown() can divide by the period.
  period > 0 ? startCountdown(period) : ui_.hide("time");
  return true;
}

void TimeLimitGiftLayer::startCountdown(int period) {
  const int64_t firstStart = QMUserDefault::getInstance()->getIntegerForKey("register_times");
  const int64_t left = firstStart + period - engine::wallSeconds();
  // C++ remainders keep the sign, hence the second addition. With a first start at 1000, a period
  // of 300 and the time 1750, left is -450, its remainder -150, and 150 seconds remain until 1900.
  // The outer remainder turns a full period into 0.
  remainingSeconds_ = static_cast<int>(left >= 0 ? left : (left % period + period) % period);

  schedule("schedule_time", {.interval = 1, .delay = 0.1f}, [this, period](float) {
    // Counts its own calls and doesn't read the clock again. After 0 comes -1, which becomes
    // period - 1.
    if (--remainingSeconds_ < 0) remainingSeconds_ += period;
    const TimeLeft left(remainingSeconds_);
    int label = 0;
    for (const int part : {left.days, left.hours, left.minutes, left.seconds})
      ui_.setText(fillText("time/txt_%d", {++label}), fillText("%02d", {part}));
  });
}
