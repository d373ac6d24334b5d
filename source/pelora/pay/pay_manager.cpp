#include "source/pelora/pay/pay_manager.h"

#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/pay/pay_manager_android.h"

namespace pelora::pay {
namespace {

PayManagerImplAndroid& impl() { return *PayManagerImplAndroid::getInstance(); }

}  // namespace

void PayManager::provideService() {
  auto& payment = sdkServices().payment;
  payment.init = &init;
  payment.orderPay = [](int id, int price, int payType, const std::string& userdata) {
    orderPay(id, price, payType, userdata);
  };
  payment.defaultPayType = &getDefaultPayType;
  payment.payTypes = &getDefaultPayTypes;
  payment.price = [](int payType, int id) -> std::optional<int> {
    const FeeInfo* list = getFeeInfo(payType);
    const FeeItem* point = list ? list->getFeeItem(id) : nullptr;
    return point ? std::optional(point->getPrice()) : std::nullopt;
  };
}

void PayManager::init() { impl().init(); }

int PayManager::getPayOperator() { return impl().getPayOperator(); }
int PayManager::getMarketType() { return impl().getMarketType(); }
int PayManager::getDefaultPayType() { return impl().getDefaultPayType(); }
std::set<int> PayManager::getDefaultPayTypes() { return impl().getDefaultPayTypes(); }

FeeInfo* PayManager::getDefaultFeeInfo() { return impl().getDefaultFeeInfo(); }
FeeInfo* PayManager::getFeeInfo(int payType) {
  return payType == 0 ? getDefaultFeeInfo() : impl().getFeeInfo(payType);
}
void PayManager::setPayFeeInfoChangedCallback(const std::function<void()>& callback) {
  impl().feeInfoChangedCallback.set(callback);
}

void PayManager::orderPay(int id, std::string userdata) { impl().orderPay(id, userdata); }
void PayManager::orderPay(int id, int price, std::string userdata) { impl().orderPay(id, price, userdata); }
void PayManager::orderPay(int id, int price, int payType, std::string userdata) {
  impl().orderPay(id, price, payType, userdata);
}
void PayManager::orderPayByType(int id, int payType, std::string userdata) {
  impl().orderPayByType(id, payType, userdata);
}

void PayManager::setOnPayFinishCallback(const PayCallback& callback) { addOnPayFinishCallback(callback); }
int PayManager::addOnPayFinishCallback(const PayCallback& callback) {
  return impl().addOnPayFinishCallback(callback);
}
void PayManager::removeOnPayFinishCallback(int id) { impl().removeOnPayFinishCallback(id); }
void PayManager::setTradeIdListener(const PayCallback& callback) { impl().tradeIdListener.set(callback); }

void PayManager::setOnGotInventoryCallback(const PayCallback& callback) {
  logWithTag(payLogTag, "setOnGotInventoryCallback");
  impl().onGotInventoryCallback.set(callback);
}
void PayManager::payConsumableGoodsRecoveryFinish(std::string) {}
void PayManager::restorePurchase() {}
void PayManager::setRestorePurchaseCallback(const RestoreCallback&) {}

bool PayManager::isCtrlGiftEnable() { return impl().isCtrlGiftEnable(); }
int PayManager::getGiftCtrlFlag(int position) { return impl().getGiftCtrlFlag(position); }
int PayManager::getGiftCtrlFlagUse(int position) { return impl().getGiftCtrlFlagUse(position); }

bool PayManager::isMoreGame() { return impl().isMoreGame(); }
void PayManager::openMoreGame() { impl().openMoreGame(); }
bool PayManager::isExitGame() { return impl().isExitGame(); }
void PayManager::openExitGame() { impl().openExitGame(); }
void PayManager::setOnGameExit(const std::function<void()>& callback) {
  impl().gameExitCallback.set(callback);
}
int PayManager::getButtonType(int) { return 0; }
bool PayManager::openAppraise() { return impl().openAppraise(); }
bool PayManager::openMarket(std::string packageName) { return impl().openMarket(packageName); }

void PayManager::reportUserGameInfo(std::string a, std::string b, int c, std::string d, std::string e,
                                    std::string f, int g, int h, std::string i) {
  using std::to_string;
  std::string joined = std::move(a);
  for (const std::string& fact : {b, to_string(c), d, e, f, to_string(g), to_string(h), i})
    joined += "~" + fact;
  impl().reportUserGameInfo(joined);
}

}  // namespace pelora::pay

// For callers that look the library's symbols up by name.
extern "C" [[gnu::visibility("default")]] void pelora_pay_PayManager_init() {
  pelora::pay::PayManager::init();
}
