/*
 * Takes a payment from the order to the goods and works out prices and totals. orderPay files the
 * caller's callback in payOrders before the payment starts, and orderPayCallback fetches it when
 * the result comes. recoveryPayData has no such callback and rebuilds the goods from the order's
 * user data. Both add the price to the player's gold, and both put the order aside while there is
 * no player record to credit. Codes for a choice among ways of paying are turned into real pay
 * types by fixPayType.
 */
#include <algorithm>
#include <limits>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/base/value.h"
#include "framework/common_util.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "framework/pricing_matrix.h"
#include "framework/qm_user_default.h"
#include "logic/config_revive.h"
#include "logic/grants.h"
#include "logic/ledger_batch.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "logic/pay_orders.h"
#include "logic/record_arrived.h"
#include "logic/screen_hooks.h"
#include "net/replies/config_rsp.h"
#include "net/requests/progress_requests.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

using engine::fillText;
using pelora::pay::PayManager;
using pelora::pay::PayParams;

// The codes that stand for a choice among the ways of paying
constexpr int kUsual = 0;
constexpr int kByCarrier = 1;
constexpr int kByStore = 12;

constexpr int kNoviceGift = 104;  // its price point

bool isCarrier(int payType) { return payType < 10 || payType == 30; }
bool isStore(int payType) { return payType >= 100; }

std::optional<int> firstEnabled(const std::function<bool(int)>& fits) {
  // The order of payTypes() decides: the first one that fits wins.
  for (const int payType : pelora::sdkServices().payment.payTypes())
    if (fits(payType)) return payType;
  return std::nullopt;
}

// Only the store code is resolved here; the usual and the carrier code pass unchanged.
int resolveStore(int payType) { return payType == kByStore ? Logic::fixPayType(payType) : payType; }

std::string priceText(int price) {
  // getPriceById gives -1 for a missing price, which is shown as it is and not formatted as money.
  if (price == -1) return "-1";
  if (Logic::IsGooglePlay() || Logic::isEn())
    return PricingMatrix::getInstance()->getPriceString(price,
                                                        pelora::SysConfig::getInstance()->getCountryIndex());
  // Prices are in hundredths, so 1250 becomes 12.5.
  return fillText(CommonUtil::getInstance()->getString("price_cn"), {static_cast<float>(price) / 100});
}

void report(Logic& logic, const char* step, int id, int payType) {
  logic.up_click(step, fillText("%d_%d", {id, payType}));
}

// The player's gold is all that he has paid. A developer gets rich sooner.
void addToTotal(Logic& logic, int price) {
  // The 64-bit factor keeps the product from overflowing: 30,000,000 times 100 is capped at
  // 2,147,483,647. A negative price adds nothing.
  const int64_t factor = valueAt(Logic::getMapSize(), "testpay").asBool() ? 100 : 1;
  logic.dataChanged = true;
  logic.player.addGold(
      static_cast<int>(std::clamp<int64_t>(price * factor, 0, std::numeric_limits<int>::max())));
}

// The goods that an order's user data name.
void grantAgain(Logic& logic, const std::string& userdata) {
  std::vector<std::string> parts;
  CommonUtil::split(userdata, "_", parts);
  // User data with fewer than two parts grants nothing.
  if (parts.size() < 2) return;
  const auto grantOffer = [&logic](const auto* offer) {
    if (offer)
      grantItems(logic, pairItems(offer->getItem(), offer->getNum()),
                 {.stamp = logic.currentTime(), .isBonus = false});
  };
  // The first number is either one of the two order kinds, followed by the offer's id, or already
  // an item id. The kinds are therefore tested first, and an item with the same number could not
  // be told apart from them.
  const int kind = leadingInt(parts[0]);
  if (kind == kOrderOfReviveOffer)
    return grantOffer(ConfigRevive::getInstance()->getCfgById(leadingInt(parts[1])).get());
  if (kind == kOrderOfGiftWindow) return grantOffer(screenHooks().popupWindow(leadingInt(parts[1])));
  ItemList items;
  // The parts are pairs of item and count: "5_2_7_1" gives two of item 5 and one of item 7, if 5
  // is not an order kind. A last part without a partner is ignored.
  for (size_t i = 0; i + 1 < parts.size(); i += 2)
    items.push_back({leadingInt(parts[i]), leadingInt(parts[i + 1])});
  grantItems(logic, items, {.isBonus = false});
}

}  // namespace

// --- Ways of paying, and prices ---

int Logic::fixPayType(int payType) {
  if (payType == kUsual) return pelora::sdkServices().payment.defaultPayType();
  // If no enabled type fits, the code itself comes back, so the result can still be a choice and
  // not a real pay type.
  if (payType == kByCarrier) return firstEnabled(isCarrier).value_or(payType);
  return payType == kByStore ? firstEnabled(isStore).value_or(payType) : payType;
}

bool Logic::isModelEnable(int payType) {
  const auto fits = [payType](int enabled) {
    if (enabled == payType) return true;
    // The usual and the carrier code are met by any carrier type, the store code by any store
    // type. Other codes need an exact match.
    return payType == kUsual || payType == kByCarrier ? isCarrier(enabled)
                                                      : payType == kByStore && isStore(enabled);
  };
  // The optional is tested, not the number in it, so an enabled type 0 counts as found. Where
  // isEn() holds, the store counts as enabled even if none is listed.
  return firstEnabled(fits) || (payType == kByStore && isEn());
}

int Logic::getPriceById(int id, int payType) {
  return pelora::sdkServices().payment.price(resolveStore(payType), id).value_or(-1);
}

pelora::pay::FeeInfo* Logic::getFeeInfoByType(int payType) {
  return PayManager::getFeeInfo(resolveStore(payType));
}

std::string Logic::getPriceMessById(int id, int payType, const std::string& pattern) {
  // Resolves the pay type fully first, since getPriceById alone would not turn the usual or the
  // carrier code into a real one.
  return fillText(pattern, {priceText(getPriceById(id, fixPayType(payType)))});
}

bool Logic::isxinGiftEnable() const {
  // A missing price comes as -1 and hides the gift too. Once it is paid for, the mark set in
  // orderPayCallback does so.
  return PayManager::getGiftCtrlFlagUse(1) != 0 && getPriceById(kNoviceGift, kUsual) > 0 &&
         QMUserDefault::getInstance()->getIntegerForKey("NOVICE_GIFT") == 0 &&
         gettoolnum(Item::noviceGiftMark) == 0;
}

// --- Orders ---

void Logic::orderPay(int id, std::function<void(int)> onPaid, const std::string& userdata, int payType) {
  // Filed before the payment starts, so the callback is there even if the result comes at once.
  payOrders->add(id, userdata, std::move(onPaid));
  engine::log(fillText("Logic::orderPay----------  paytype = %d", {payType}));
  const int fixed = fixPayType(payType);
  engine::log(fillText("Logic::orderPay----------  fixpaytype = %d", {fixed}));
  PayManager::orderPayByType(id, fixed, userdata);
  report(*this, "Pay_triger", id, fixed);
}

void Logic::orderPayCallback(const PayParams& order) {
  const int id = order.getPayId();
  if (order.getPayResult() != pelora::pay::PayResult::success) {
    screenHooks().showtip("pay_fail");
    return report(*this, "Pay_fail", id, order.getPayType());
  }
  // Who plays before his first login keeps what he has then. After a logout the next player's record comes.
  if (hasPlayerLeft()) return keepForRecord(payOrders->wait(order));
  // From here on there is a player to credit. The mark is saved at once, and isxinGiftEnable reads
  // it.
  if (id == kNoviceGift) {
    QMUserDefault::getInstance()->setIntegerForKey("NOVICE_GIFT", 1);
    QMUserDefault::getInstance()->save();
    dispatchEventDelay(Event::noviceGiftPaid, 0);
  }
  // This needs a name: an unnamed object would end on this line instead of lasting until the
  // method returns.
  const OneSave whole(*this);
  // The total grows first, so onPaid already sees the new gold. Without a filed callback the
  // payment still counts.
  addToTotal(*this, order.getPayPrice());
  if (const auto onPaid = payOrders->take(id, order.getTradeId())) onPaid(id);
  saveplayer();
  report(*this, "Pay_success", id, order.getPayType());
  addFeeTool(FeeTool::fees, order.getPayPrice(), order.getPayType(), id, levelKey());
}

void Logic::recoveryPayData(const PayParams& order) {
  // Orders that did not succeed are dropped without a message or a report.
  if (order.getPayResult() != pelora::pay::PayResult::success) return;
  if (awaitsRecord(player)) return keepForRecord(order);
  const OneSave whole(*this);
  grantAgain(*this, order.getUserdata());
  addToTotal(*this, order.getPayPrice());  // saves the goods too
}

// --- What was paid ---

int Logic::getRechagePrice() {
  if (player.getGold() != 0) return player.getGold();
  const int kept = QMUserDefault::getInstance()->getIntegerForKey("rechagePrice");
  // A sum kept on the device moves into the player's record, after which the check above answers.
  // A negative one is returned but not added.
  if (kept > 0) {
    dataChanged = true;
    player.addGold(kept);
  }
  if (kept != 0) return kept;
  // A build without ads between the levels treats everybody as a player who paid.
  return pelora::sdkServices().ads.hasType("plaque") ? 0 : 1;
}

void Logic::nt_chargelist() { ChargeReq().send(false); }

int Logic::getAllChargePrice() const {
  int sum = 0;
  for (const ChargeItem& payment : chargeInfo.entries) sum = sumWithin(sum, payment.getFee());
  return sum;
}

int64_t Logic::getLastChargeTime() const {
  // Takes the first entry without searching, so the list's order matters. With no payments the
  // answer is the present time.
  return chargeInfo.entries.empty() ? engine::wallSeconds() : chargeInfo.entries.front().getCreatetime();
}

// All of the ledger, each time: the server knows an entry that comes twice by its id.
void Logic::nt_submitfeetool() {
  // Copied right before the request is filled, so it holds the same entries that are sent.
  feeToolTemp = feeTool;
  FeeToolReq request;
  feeTool.getStringByType(request.fees, FeeTool::fees);
  feeTool.getStringByType(request.props, FeeTool::props);
  feeTool.getStringByType(request.goods, FeeTool::goodsOfShop);
  request.send(Done(LedgerBatch{feeTool}), false);
}
