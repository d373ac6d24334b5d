// The fruit shop, decorations, and the ledger of payments. The game itself takes the prices.

#include "framework/numbers.h"
#include "host/server/commands/commands.h"

namespace host {

namespace {

// "item#count#price,item#count#price"
std::string drawStock(const Call& call) {
  // One offer is drawn for each place of the shop, in the order of the rules, so the number of
  // entries stays the same from draw to draw.
  std::string stock;
  for (const Rules::ShopPlace& place : call.rules.shop) {
    // The distribution includes both its ends, hence the - 1. Each place needs at least one offer:
    // with none, the unsigned size would wrap round to a huge index.
    const auto& offer =
        place.offers[std::uniform_int_distribution<size_t>(0, place.offers.size() - 1)(call.random)];
    const int rate = std::uniform_int_distribution(place.lowestRate, place.highestRate)(call.random);
    // The cast cuts off the fraction: a rate of 9 for 3 pieces at 2.5 diamonds makes 67.5, so the
    // price is 67.
    const int price = static_cast<int>(static_cast<float>(rate * place.count) * offer.diamonds);
    stock += (stock.empty() ? "" : ",") + joinNumbers({offer.item, place.count, price}, '#');
  }
  return stock;
}

// The stock is kept in the player's record, so asking again shows the same goods and prices until
// it expires or a paid reset replaces it.
json fruitShop(const Call& call) {
  constexpr int kPaidReset = 2;
  json shop = call.record("shop");
  if (call.number("type") == kPaidReset || call.now >= numberIn(shop, "shopresttime")) {
    // The stock lasts until the next midnight, however late it was drawn. A paid reset changes the
    // goods but not that hour.
    shop = {{"result", drawStock(call)}, {"shopresttime", startOfDay(call.today() + 1)}};
    call.keepRecord("shop", shop);
  }
  return shop;
}

// --- Decorations: here "optid" is the skin, of which ids count within a type ---

enum SkinStatus : int { owned = 1, worn = 2 };

json skinsOf(const Call& call, PlayerId player) {
  return {{"optid", std::to_string(player)},
          {"info", call.db.rows("SELECT type, id, status FROM skins WHERE player = ?1", {player})}};
}

json skins(const Call& call) { return skinsOf(call, call.other()); }

json buySkin(const Call& call) {
  // Buying a skin that is there already leaves its row alone; one that is being worn does not fall
  // back to merely owned.
  call.db.change("INSERT OR IGNORE INTO skins VALUES (?1, ?2, ?3, ?4)",
                 {call.me, call.count("type"), call.count("optid"), owned});
  return {{"info", skinsOf(call, call.me)}};
}

// One that a level has unlocked was never bought.
json useSkin(const Call& call) {
  // Only one skin of a type is worn at a time. All of the type are set back first and the chosen
  // one is marked after that; the other way round, it would be taken off again.
  call.db.change("UPDATE skins SET status = ?3 WHERE player = ?1 AND type = ?2",
                 {call.me, call.count("type"), owned});
  call.db.change("REPLACE INTO skins VALUES (?1, ?2, ?3, ?4)",
                 {call.me, call.count("type"), call.count("optid"), worn});
  return {{"info", skinsOf(call, call.me)}};
}

// --- The ledger. Each entry holds a random text, so an equal one is the same, sent again ---

constexpr const char* kPaymentList = "fee_str";

// Three lists share one table and one form of entry. The name of the list is stored with each
// entry, which lets payments pick out its own.
json submitPaidItems(const Call& call) {
  constexpr size_t kFewestFields = 4;
  for (const char* list : {kPaymentList, "tool_str", "fruit_str"}) {
    for (const std::string& entry : split(call.text(list, Call::kLongText), ',')) {
      // Checked before anything of the entry is stored, because payments later reads the first
      // three fields without testing for them.
      refuseUnless(split(entry, '#').size() >= kFewestFields, Refusal::malformed);
      call.db.change("INSERT OR IGNORE INTO ledger VALUES (NULL, ?1, ?2, ?3, ?4)",
                     {call.me, list, entry, call.now});
    }
  }
  return result(kDone);
}

// Newest first. Only entries from the payment list are read, not those for tools or fruit.
json payments(const Call& call) {
  json all = json::array();
  for (const json& row :
       call.db.rows("SELECT entry, time FROM ledger WHERE player = ?1 AND list = ?2 ORDER BY id DESC",
                    {call.me, kPaymentList})) {
    // Indexing up to fields[2] holds because submitPaidItems stores no entry with fewer than four
    // fields.
    const std::vector<std::string> fields =
        split(row["entry"], '#');  // price, way of paying, price point ...
    all.push_back({{"fee", leadingInt(fields[0])},
                   {"type", leadingInt(fields[1])},
                   {"fee_id", fields[2]},
                   {"createtime", row["time"]}});
  }
  return {{"result", kDone}, {"data", all}};
}

constexpr Route kShops[] = {
    {Command::fruitShop, fruitShop}, {Command::skins, skins},
    {Command::buySkin, buySkin},     {Command::useSkin, useSkin},
    {Command::payments, payments},   {Command::submitPaidItems, submitPaidItems},
};

}  // namespace

const Routes shopRoutes = kShops;

}  // namespace host
