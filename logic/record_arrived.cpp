/*
 * Settles what had to wait for the player's record: purchases kept in the settings, and successes
 * held in payOrders. keepForRecord() adds a purchase to a stored text, and recordArrived() later
 * reads that text, grants each entry and clears it.
 */
#include "logic/record_arrived.h"

#include <algorithm>
#include <utility>

#include "engine/files/file_source.h"
#include "framework/game_zone.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "logic/pay_orders.h"
#include "net/entries.h"
#include "source/pelora/pay/pay_params.h"

namespace {

constexpr const char* kPurchases = "restoredPurchases";  // "price#user data," for each
constexpr const char* kPlayerLeft = "playerLeft";

std::string textOf(const pelora::pay::PayParams& purchase) {
  return std::to_string(purchase.getPayPrice()) + '#' + purchase.getUserdata();
}

}  // namespace

// Each record that arrives gives him a name.
bool awaitsRecord(const PlayerInfo& player) { return player.getId().empty() || player.getName().empty(); }

// The server writes the day of an account's creation as "2019-03-05 08:00:00".
bool isNewAccount(const PlayerInfo& account) {
  // New means that this login falls in the very second of the account's creation.
  return game_zone::format(account.getloginTime(), "%Y-%m-%d %H:%M:%S") == account.getCreateDay();
}

void notePlayerLeft() {
  QMUserDefault::getInstance()->setBoolForKey(kPlayerLeft, true);
  QMUserDefault::getInstance()->save();
}
bool hasPlayerLeft() { return QMUserDefault::getInstance()->getBoolForKey(kPlayerLeft); }

void keepForRecord(const pelora::pay::PayParams& purchase) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  // Appended, so earlier purchases stay: two of price 6 give "6#a,6#b,".
  settings.setStringForKey(kPurchases, settings.getStringForKey(kPurchases) + textOf(purchase) + ',');
  settings.save();
}

void recordArrived(Logic& logic) {
  // A save that could not be read has been made good by the server's record.
  logic.unreadFiles.erase(engine::files().writableFolder() + "player.dt");

  // Without an id there is nobody to credit, so the purchases stay stored for the next record.
  if (logic.player.getId().empty()) return;

  QMUserDefault& settings = *QMUserDefault::getInstance();
  const std::string purchases = settings.getStringForKey(kPurchases);
  if (purchases.empty() && !hasPlayerLeft()) return;
  settings.setBoolForKey(kPlayerLeft, false);
  {
    // The block ends before the settings are cleared, so the player's save comes first. A kill
    // before that leaves the purchases stored instead of losing them.
    const OneSave whole(logic);
    auto orders = std::exchange(logic.payOrders->waiting, {});
    for (const auto& fields : splitEntries(purchases)) {
      if (fields.empty()) continue;
      pelora::pay::PayParams purchase;
      purchase.setPayResult(pelora::pay::PayResult::success);
      purchase.setPayPrice(leadingInt(fields[0]));
      if (fields.size() > 1) purchase.setUserdata(fields[1]);
      // Both sides are compared as price and user data. A matched order is erased, so two equal
      // purchases take two orders.
      const auto order = std::ranges::find(orders, textOf(purchase), textOf);
      if (order == orders.end()) {
        logic.recoveryPayData(purchase);
      } else {  // of this run, and somebody knows its goods
        logic.orderPayCallback(*order);
        orders.erase(order);
      }
    }
  }
  settings.setStringForKey(kPurchases, "");
  settings.save();
}
