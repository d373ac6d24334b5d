/*
 * Reports what players use, gain, buy and tap to GameTJ, and writes many of the reports to the log
 * as well. Callers mostly pass ids, which are looked up in the configuration for the item's name
 * and price; an unknown id usually ends the report. Compound events, such as getting a skin, are
 * put together from the simple use, bonus and purchase reports. The player's own record is not
 * touched here.
 */
#include "Classes/config/config_shop.h"
#include "Classes/config/config_skin.h"
#include "Classes/config/config_tool.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/game_tj.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

using engine::fillText;

const CfgToolInfo* itemOf(int id) { return ConfigTool::getInstance()->getToolInfoById(id); }

// One thing is often shown in several places on a screen; reports tell them apart.
std::string at(const std::string& item, int place) { return item + '_' + std::to_string(place); }

std::string newOrder() { return std::to_string(engine::wallMillis()); }

}  // namespace

void Logic::up_use(const std::string& item, int n, float price, const std::string& reason) {
  GameTJ::consumeItem(item, "normal item", static_cast<unsigned>(n), price, reason);
  engine::log(fillText("use %s,%d,%f", {item, n, price}));
}

// The reason reported is "use tool", whatever text the caller passes. A count of 0 or less, or an
// unknown id, reports nothing.
void Logic::up_use_tool(int id, int n, const std::string&) {
  const CfgToolInfo* item = itemOf(id);
  if (n > 0 && item) up_use(item->getItemid(), n, item->getDiamond(), "use tool");
}

// `extra` reaches only the log; GameTJ gets kBonusSystem as the source.
void Logic::up_bonus(const std::string& item, int n, float price, int extra, const std::string& reason) {
  GameTJ::bonusItem(item, "normal type", n, reason, price, kBonusSystem);
  engine::log(fillText("up_bonus %s,%d,%f,%d", {item, n, price, extra}));
}

void Logic::up_bonus_tool(int id, int n, int, const std::string& reason) {
  const CfgToolInfo* item = itemOf(id);
  if (!item) return;
  // Diamonds go through the bonusItem overload that takes neither item nor price, and leave before
  // the log line.
  if (item->getId() == Item::diamond) {
    GameTJ::bonusItem("normal type", n, reason, kBonusSystem);
    return;
  }
  engine::log(fillText("up_bonus_tool:%s,%f", {item->getItemid(), item->getDiamond()}));
  GameTJ::bonusItem(item->getItemid(), "normal type", n, reason, item->getDiamond(), kBonusSystem);
}

// --- Purchases ---

void Logic::up_buytool(const std::string& item, const std::string& type, int n, float price,
                       const std::string& currency) {
  // The report takes whole prices only, so 9.9 is sent as 9, while the log below keeps the
  // fraction.
  GameTJ::buyItem(item, type, n, static_cast<int64_t>(price), currency, "");
  engine::log(fillText("buy %s,%d,%f", {item, n, price}));
}

void Logic::up_paytool(const std::string& pack, int amount, float price) {
  engine::log(fillText("up_paytool %s,%d", {pack, amount}));
  GameTJ::payGiftSuccess(newOrder(), pack, amount, 1, static_cast<int>(price));
}

void Logic::up_paycoin(const std::string& item, int amount, int count) {
  engine::log(fillText("up_paycoin %s,%d,%d", {item, amount, count}));
  GameTJ::payCoinSuccess(newOrder(), item, amount, 1, count);
}

// Reports a skin as gained and used in one go, by the way it is obtained. For any condition other
// than diamonds or fruit nothing is sent.
void Logic::bug_zhuangban(int kind, int id) {
  const CfgSkinInfo* skin = ConfigSkin::getInstance()->getSkinInfo(kind, id);
  if (!skin) return;
  const std::string item = skin->getItemId();
  const int price = skin->getValue();
  if (skin->getCondition() == CfgSkinInfo::byDiamond) {
    up_buytool(item, "normal tool", 1, static_cast<float>(price), GameCurrencyType::COIN);
    up_use(item, 1, static_cast<float>(price), "decoration gems");
  } else if (skin->getCondition() == CfgSkinInfo::byFruit) {
    // Fruit is an item itself, so the price is the number of pieces used. A skin for 200 fruit
    // gives a use of 200 fruit, then one skin gained and used at price 0, so its value is not
    // counted twice.
    up_use_tool(Item::fruit, price, "decoration fruit");
    up_bonus(item, 1, 0, 5, "");
    up_use(item, 1, 0, "decoration fruit");
  }
}

// Unlimited energy from there starts at once.
void Logic::up_fruitshop(int id, int count) {
  const CfgToolInfo* item = itemOf(id);
  if (!item) return;
  up_bonus(item->getItemid(), count, 0, kBonusFruit, "");
  // A range check on ids: any item whose id is put between these two will also be reported as used
  // at once.
  if (id >= Item::unlimitedEnergyCard && id <= Item::unlimitedEnergy24h)
    up_use(item->getItemid(), count, 0, "fruit shop");
}

// --- Taps and visits ---

void Logic::up_click(const std::string& category, const std::string& label) {
  GameTJ::event(category, label);
  engine::log(fillText("%s,%s", {category, label}));
}

void Logic::up_click_shop(int shopId, int place) {
  const CfgShopinfo* entry = ConfigShop::getInstance()->getShopinfo(shopId, false);
  if (!entry) return;
  std::string item = entry->getItemid();
  // Entries without an item id of their own go by that of the tool they sell.
  if (item.empty() && entry->getCfgToolInfo()) item = entry->getCfgToolInfo()->getItemid();
  up_click("tap_propshop", at(item, place));
}

void Logic::up_click_shop_diamond(int packId, int place) {
  const CfgShopDiamond* pack = ConfigShop::getInstance()->diamonds.find(packId);
  // Unlike up_click_shop, this counts the tap even for an unknown pack: the label is then only the
  // place, such as "_3".
  GameTJ::event("tap_propshop", at(pack ? pack->getItemid() : "", place));
}

void Logic::up_click_gametool(int id, int place) {
  constexpr int kPause = 111;
  // The pause button is reported along with the tools but has a fixed label, so it is dealt with
  // before the lookup.
  if (id == kPause) return GameTJ::event("tap_game", "pause");
  const CfgToolInfo* item = itemOf(id);
  if (item && !item->getItemid().empty()) up_click("tap_game", at(item->getItemid(), place));
}

void Logic::up_data(const std::string& category, int value) {
  GameTJ::event(category, std::to_string(value));
  engine::log(fillText("%s,%d", {category, value}));
}

void Logic::up_click_fruitshop(int id, int num, int price) {
  // Sent as one event with three named values, so that id, number and price of an exchange stay
  // together.
  const std::unordered_map<std::string, std::string> exchange{
      {"id", std::to_string(id)}, {"num", std::to_string(num)}, {"price", std::to_string(price)}};
  GameTJ::event("fruitshopexchange", exchange);
}

// Pages are reported as levels: entering begins one and leaving completes it. Both calls need the
// same page name to belong together.
void Logic::up_ui_evt(const std::string& page, int leaving) {
  engine::log(fillText(leaving != 0 ? "ui_evt OUT %s" : "ui_evt IN %s", {page}));
  leaving != 0 ? GameTJ::completeLevel(page) : GameTJ::beginLevel(page);
}
