#include "Classes/scene/shop/double_offer.h"

#include "framework/names/items.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "source/pelora/pay/pay_manager.h"

namespace double_offer {
namespace {

constexpr const char* kUsedKey = "SHOP_DOUBLE";
constexpr int kGiftPosition = 2;
constexpr int kOnce = 3, kAlways = 4;  // what the channel says of that position

int channelRule() { return pelora::pay::PayManager::getGiftCtrlFlagUse(kGiftPosition); }
// The item goes to the server with the player, so another device knows too.
bool holdsMark() { return Logic::getInstance()->gettoolnum(Item::firstPurchaseMark) > 0; }

}  // namespace

bool isOpen() {
  return QMUserDefault::getInstance()->getIntegerForKey(kUsedKey) == 0 &&
         (channelRule() == kOnce || channelRule() == kAlways) && !holdsMark();
}

bool useUp() {
  if (channelRule() == kAlways) return false;
  if (!holdsMark()) Logic::getInstance()->addtool(Item::firstPurchaseMark, 1, false, 0);
  QMUserDefault::getInstance()->setIntegerForKey(kUsedKey, 1);
  QMUserDefault::getInstance()->save();
  return true;
}

}  // namespace double_offer
