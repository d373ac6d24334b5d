#include "logic/record_arrived.h"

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

}  // namespace

// Each record that arrives gives him a name.
bool awaitsRecord(const PlayerInfo& player) { return player.getId().empty() || player.getName().empty(); }

// The server writes the day of an account's creation as "2019-03-05 08:00:00".
bool isNewAccount(const PlayerInfo& account) {
  return game_zone::format(account.getloginTime(), "%Y-%m-%d %H:%M:%S") == account.getCreateDay();
}

void keepForRecord(const pelora::pay::PayParams& purchase) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  settings.setStringForKey(kPurchases, settings.getStringForKey(kPurchases) +
                                           std::to_string(purchase.getPayPrice()) + '#' +
                                           purchase.getUserdata() + ',');
  settings.save();
}

void recordArrived(Logic& logic) {
  // A save that could not be read has been made good by the server's record.
  logic.unreadFiles.erase(engine::files().writableFolder() + "player.dt");

  if (logic.player.getId().empty()) return;
  for (const auto& order : std::exchange(logic.payOrders->paidAtTitle, {})) logic.orderPayCallback(order);

  QMUserDefault& settings = *QMUserDefault::getInstance();
  const std::string purchases = settings.getStringForKey(kPurchases);
  if (purchases.empty()) return;
  {
    const OneSave whole(logic);
    for (const auto& fields : splitEntries(purchases)) {
      if (fields.empty()) continue;
      pelora::pay::PayParams purchase;
      purchase.setPayResult(pelora::pay::PayResult::success);
      purchase.setPayPrice(leadingInt(fields[0]));
      if (fields.size() > 1) purchase.setUserdata(fields[1]);
      logic.recoveryPayData(purchase);
    }
  }
  settings.setStringForKey(kPurchases, "");
  settings.save();
}
