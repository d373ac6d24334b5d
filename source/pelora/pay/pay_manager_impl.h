#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <vector>

#include "source/pelora/core/stored_callback.h"
#include "source/pelora/pay/pay_manager.h"

namespace pelora {
class MMChnl;
}

namespace pelora::pay {

inline constexpr const char* payLogTag = "PayLog";

// What stands behind PayManager: the price lists, the callbacks and the road of an order, up to
// where the platform takes over. Any thread; no lock is held while a callback or the platform runs.
class PayManagerImpl {
 public:
  using PayCallback = PayManager::PayCallback;

  static PayManagerImpl* getInstance();  // the Android one; never destroyed
  virtual ~PayManagerImpl() = default;   // one that a test makes must outlive its orders

  // Listens to the channel configuration, once more with each call, and notes the very first start.
  void initConfig();

  // The first list of a pay type stays. A removal that comes before it drops that list.
  void insertFeeInfo(int payType, std::shared_ptr<FeeInfo> list);
  void removeFeeInfo(int payType);
  FeeInfo* getFeeInfo(int payType) const;  // 0 is a pay type like any other here
  FeeInfo* getDefaultFeeInfo() const;
  std::set<int> getDefaultPayTypes() const;

  bool isCtrlGiftEnable() const;
  int getGiftCtrlFlag(int position) const;
  int getGiftCtrlFlagUse(int position) const;

  void orderPay(int id, const std::string& userdata);
  void orderPay(int id, int price, const std::string& userdata);
  void orderPay(int id, int price, int payType, const std::string& userdata);
  void orderPayByType(int id, int payType, const std::string& userdata);
  static std::string getTradeId(const PayParams& order);  // blocks; "" when the server gives none

  int addOnPayFinishCallback(const PayCallback& callback);
  void removeOnPayFinishCallback(int id);
  StoredCallback<PayParams> tradeIdListener;
  StoredCallback<PayParams> onGotInventoryCallback;
  StoredCallback<> feeInfoChangedCallback;
  StoredCallback<> gameExitCallback;

  // What the platform reports
  void onPayFinish(const PayParams& outcome);
  void onGotInventoryFinish(const PayParams::ValueMap& purchase);
  void onGameExit() { gameExitCallback.post(); }

  // The platform
  virtual void init() {}
  virtual int getDefaultPayType() const = 0;
  virtual void orderPay(const PayParams& order) = 0;  // ends in onPayFinish(), at any time
  virtual void showProgressDialog() {}
  virtual void hideProgressDialog() {}
  virtual void onMMChnlChanged(MMChnl*) {}

 private:
  void runOrder(PayParams order);

  std::atomic<long long> giftCtrlStart_ = 0;  // milliseconds since 1970

  mutable std::mutex mutex_;  // for all below
  std::map<int, std::shared_ptr<FeeInfo>> feeInfos_;
  std::vector<std::shared_ptr<FeeInfo>> removedFeeInfos_;  // callers may still point at them
  std::map<int, bool> dropsNextList_;
  std::map<int, PayCallback> payFinishCallbacks_;
  int lastCallbackId_ = 0;
};

}  // namespace pelora::pay
