#include <algorithm>

#include "engine/base/clock.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "source/pelora/core/sdk_services.h"

int Logic::getPriceById(int id, int payType) const {
  const auto& payment = pelora::sdkServices().payment;
  constexpr int kOtherStores = 12;
  if (payType == kOtherStores) {
    const std::set<int> enabled = payment.payTypes();
    const auto store = enabled.lower_bound(100);
    if (store != enabled.end()) payType = *store;
  }
  return payment.price(payType, id).value_or(-1);
}

int Logic::getRechagePrice() {
  if (player.getGold() != 0) return player.getGold();
  const int kept = QMUserDefault::getInstance()->getIntegerForKey("rechagePrice");
  if (kept > 0) {
    dataChanged = true;
    player.addGold(kept);
  }
  if (kept != 0) return kept;
  // A build without ads between the levels treats everybody as a player who paid.
  return pelora::sdkServices().ads.hasType("plaque") ? 0 : 1;
}

int64_t Logic::getLastChargeTime() const {
  return chargeInfo.entries.empty() ? engine::wallSeconds() : chargeInfo.entries.front().getCreatetime();
}
