#include "source/pelora/pay/pay_manager_impl.h"

#include "engine/base/clock.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/pay/channel_rules.h"
#include "source/pelora/pay/order_log.h"

namespace pelora::pay {
namespace {

constexpr const char* giftCtrlStartKey = "GiftCtrlStartTimeMills";
constexpr int usualGiftDelay = 300;  // seconds

const MMChnl& channel() { return *MMChnlManager::getInstance()->getMMChnl(); }

}  // namespace

void PayManagerImpl::initConfig() {
  MMChnlManager::getInstance()->addMMChnlChangedListener(
      [this](MMChnl* changed) { onMMChnlChanged(changed); });

  Preferences& preferences = *Preferences::getInstance();
  long long start = preferences.getValue(giftCtrlStartKey, 0LL);
  if (start <= 0) {
    start = engine::wallMillis();
    preferences.setValue(giftCtrlStartKey, start);
    preferences.save();
  }
  giftCtrlStart_ = start;
}

void PayManagerImpl::insertFeeInfo(int payType, std::shared_ptr<FeeInfo> list) {
  logWithTag(payLogTag, "insertFeeInfo");
  {
    const std::lock_guard lock(mutex_);
    const auto mark = dropsNextList_.find(payType);
    if (mark != dropsNextList_.end() && std::exchange(mark->second, false)) return;
    if (!list || list->getFeeItems().empty() || !feeInfos_.emplace(payType, std::move(list)).second) return;
  }
  feeInfoChangedCallback.post();
}

void PayManagerImpl::removeFeeInfo(int payType) {
  {
    const std::lock_guard lock(mutex_);
    auto removed = feeInfos_.extract(payType);
    if (!removed) {
      dropsNextList_.try_emplace(payType, true);
      return;
    }
    removedFeeInfos_.push_back(std::move(removed.mapped()));
    dropsNextList_[payType] = false;
  }
  feeInfoChangedCallback.post();
}

FeeInfo* PayManagerImpl::getFeeInfo(int payType) const {
  const std::lock_guard lock(mutex_);
  const auto list = feeInfos_.find(payType);
  return list == feeInfos_.end() ? nullptr : list->second.get();
}

FeeInfo* PayManagerImpl::getDefaultFeeInfo() const { return getFeeInfo(getDefaultPayType()); }

std::set<int> PayManagerImpl::getDefaultPayTypes() const {
  std::set<int> types = payTypesOf(channel().getValue("zunel").value_or(""), getDefaultPayType());
  std::erase_if(types, [this](int type) { return !getFeeInfo(type); });
  return types;
}

bool PayManagerImpl::isCtrlGiftEnable() const {
  const long long start = giftCtrlStart_;
  if (start < 0) return false;
  const int delay = channel().fields().giftDelay;
  const long long elapsed = engine::wallMillis() - start;
  return elapsed < 0 || elapsed > (delay < 0 ? usualGiftDelay : delay) * 1000LL;
}

int PayManagerImpl::getGiftCtrlFlag(int position) const {
  if (position == 2 && getDefaultPayType() == 6) return 8;  // this pay type has a second gift of its own
  return giftFlagAt(channel().fields().giftSequence, position);
}

int PayManagerImpl::getGiftCtrlFlagUse(int position) const {
  return isCtrlGiftEnable() ? getGiftCtrlFlag(position) : 0;
}

int PayManagerImpl::addOnPayFinishCallback(const PayCallback& callback) {
  const std::lock_guard lock(mutex_);
  payFinishCallbacks_[++lastCallbackId_] = callback;
  return lastCallbackId_;
}

void PayManagerImpl::removeOnPayFinishCallback(int id) {
  const std::lock_guard lock(mutex_);
  payFinishCallbacks_.erase(id);
}

void PayManagerImpl::onPayFinish(const PayParams& outcome) {
  OrderLog& orderLog = *OrderLog::getInstance();
  orderLog.recordOneLog(outcome.getPayType(), outcome.getPayCode(), outcome.getPayPrice(),
                        outcome.getPayResult(), outcome.getReasonCode());
  orderLog.postToNet();

  std::unique_lock lock(mutex_);
  const std::map<int, PayCallback> callbacks = payFinishCallbacks_;
  lock.unlock();
  for (const auto& entry : callbacks) {
    if (entry.second) runOnMainThread([callback = entry.second, outcome] { callback(outcome); });
  }
}

void PayManagerImpl::onGotInventoryFinish(const PayParams::ValueMap& purchase) {
  logWithTag(payLogTag, "onGotInventoryFinish");
  if (!onGotInventoryCallback.isSet()) return;
  logWithTag(payLogTag, "m_onGotInventoryCallback");
  onGotInventoryCallback.post(PayParams::generateByValueMap(purchase));
}

}  // namespace pelora::pay
