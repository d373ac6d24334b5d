#pragma once

#include <functional>
#include <list>
#include <set>
#include <string>

#include "source/pelora/pay/fee_info.h"
#include "source/pelora/pay/pay_params.h"

namespace pelora::pay {

// The game's way to purchases. A pay type is the number of a payment channel; prices are in fen.
// Any thread; the callbacks run on the main thread unless it is said otherwise.
class PayManager {
 public:
  using PayCallback = std::function<void(PayParams)>;
  using RestoreCallback = std::function<void(int, std::list<PayParams>)>;

  static void provideService();  // fills the group "payment" of sdkServices()
  static void init();

  static int getPayOperator();  // the carrier: 1 China Mobile, 2 China Unicom, 3 China Telecom
  static int getMarketType();
  static int getDefaultPayType();
  static std::set<int> getDefaultPayTypes();  // those that the channel turns on and that have prices

  // Null without a list. A list stays valid for good, also when its pay type is taken away.
  static FeeInfo* getDefaultFeeInfo();
  static FeeInfo* getFeeInfo(int payType);  // 0: the default one
  static void setPayFeeInfoChangedCallback(const std::function<void()>& callback);

  // The outcome goes to all pay-finished callbacks. Without a price list nothing happens at all.
  static void orderPay(int id, std::string userdata);
  static void orderPay(int id, int price, std::string userdata);
  static void orderPay(int id, int price, int payType, std::string userdata);
  static void orderPayByType(int id, int payType, std::string userdata);  // 0: the default one

  static void setOnPayFinishCallback(const PayCallback& callback);  // adds one, like the next
  static int addOnPayFinishCallback(const PayCallback& callback);
  static void removeOnPayFinishCallback(int id);
  static void setTradeIdListener(const PayCallback& callback);  // runs on the order's own thread

  // Purchases that the platform restores, or that were paid and never delivered.
  static void setOnGotInventoryCallback(const PayCallback& callback);
  // Our platform asks for no receipt and restores by itself: these three have no effect.
  static void payConsumableGoodsRecoveryFinish(std::string tradeId);
  static void restorePurchase();
  static void setRestorePurchaseCallback(const RestoreCallback& callback);

  // The channel says which gift is offered at which place (from 1), and how long after the very
  // first start the offers begin.
  static bool isCtrlGiftEnable();
  static int getGiftCtrlFlag(int position);
  static int getGiftCtrlFlagUse(int position);  // 0 until the offers begin

  // The platform's own pages and dialogs
  static bool isMoreGame();
  static void openMoreGame();
  static bool isExitGame();
  static void openExitGame();
  static void setOnGameExit(const std::function<void()>& callback);  // its exit dialog was confirmed
  static int getButtonType(int);
  static bool openAppraise();
  static bool openMarket(std::string packageName);
  // Nine facts about the player, which some stores demand; they only pass through.
  static void reportUserGameInfo(std::string, std::string, int, std::string, std::string, std::string, int,
                                 int, std::string);
};

}  // namespace pelora::pay
