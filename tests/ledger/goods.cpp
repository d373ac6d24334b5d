/*
 * Turns what the game holds, and what its reward tables promise, into counts by name, so that two
 * states can be added, subtracted and compared. The names are the only link between them, so the
 * same thing must be spelled the same way wherever it is booked. add keeps the rule that a count
 * of 0 has no entry, and difference relies on it: whatever is left after subtracting is a
 * mismatch.
 */
#include "tests/ledger/goods.h"

#include <algorithm>
#include <cstring>

#include "Classes/config/config_skin.h"
#include "Classes/config/config_stage_reward.h"
#include "Classes/scene/activity/cycle_reward.h"
#include "engine/base/text_format.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

// The number follows directly after the space, where withOpenChests reads it back.
constexpr const char* kChest = "chest of level ";

std::string itemName(int id) {
  if (id == Item::diamond) return "diamonds";
  if (id == Item::gold) return "paid";  // a team's reward counts as that
  return id == Item::fruit ? "fruit" : "item " + std::to_string(id);
}

// The others begin to run out, or are used, with their arrival.
bool isKept(int id) {
  return !Tools::isTimed(id) && id != Item::energy && !cycle_reward::isPrize(id) &&
         (id < Item::unlimitedEnergy1h || id > Item::unlimitedEnergy24h);
}

}  // namespace

// A count may fall below 0 and then stays: 30 less 50 leaves -20. The two must not be the same
// object, as entries are erased during the loop.
void add(Goods& goods, const Goods& more, int sign) {
  for (const auto& [name, count] : more)
    if ((goods[name] += sign * count) == 0) goods.erase(name);
}

// An item listed twice is summed up: 1 and 2 of item 4 give 3.
Goods goodsOf(const ItemList& items) {
  Goods goods;
  for (const auto& [id, count] : items)
    if (isKept(id)) add(goods, {{itemName(id), count}});
  return goods;
}

Goods goodsOf(const Tools& tools) {
  ItemList items;
  for (const auto& tool : tools.list) items.push_back({tool->id, tool->num});
  return goodsOf(items);
}

Goods goodsOfPlayer() {
  const Logic& logic = ::logic();
  Goods goods;
  // What is still held apart from the diamonds and the fruit counts as his already.
  add(goods, {{"diamonds", logic.player.getDiamond() + logic.getTmpDiamondAdd()},
              {"fruit", logic.player.getFruit() + logic.getStageFruit()},
              {"paid", logic.player.getGold()}});
  for (const CfgSkinInfo& skin : ConfigSkin::getInstance()->records())
    if (skin.getCondition() >= CfgSkinInfo::byFruit &&
        !::logic().skinInfo.getSkinItem(skin.getType(), skin.getId())->isLock())
      goods[engine::fillText("skin %d of kind %d", {skin.getId(), skin.getType()})] = 1;
  for (const auto& [map, result] : logic.fxLvData.levels)
    goods["score on side map " + std::to_string(map)] = result.score;
  add(goods, goodsOf(logic.player.toolList));
  for (const auto& [level, result] : logic.passList.records)
    add(goods, {{"stars of level " + std::to_string(level), result->getStar()}});
  // Only chests up to his highest level that he has not opened are listed.
  for (const auto& [level, prize] : ConfigStageReward::getInstance()->records())
    if (level <= logic.player.getToplv() && !::logic().stageReward.isGet(level))
      goods[kChest + std::to_string(level)] = 1;
  return goods;
}

std::string chestOf(int level) { return kChest + std::to_string(level); }

// Contents pass through goodsOf, so a chest that holds only energy leaves nothing behind.
Goods withOpenChests(const Goods& goods) {
  Goods opened;
  for (const auto& [name, count] : goods) {
    if (!name.starts_with(kChest)) {
      add(opened, {{name, count}});
    } else if (const auto* prize = ConfigStageReward::getInstance()->getRewardInfo(
                   leadingInt(name.substr(std::strlen(kChest))))) {
      add(opened, goodsOf({{prize->getReward(), prize->getNum()}}));
    }
  }
  return opened;
}

Goods withoutChests(Goods goods) {
  std::erase_if(goods, [](const auto& entry) { return entry.first.starts_with(kChest); });
  return goods;
}

// Too much shows up as well as too little, and equal goods give "".
std::string difference(const Goods& noted, const Goods& owned) {
  Goods missing = noted;
  add(missing, owned, -1);
  std::string text;
  for (const auto& [name, count] : missing)
    text += engine::fillText("%s%s: %d in place of %d",
                             {text.empty() ? "" : ", ", name, owned.contains(name) ? owned.at(name) : 0,
                              noted.contains(name) ? noted.at(name) : 0});
  return text;
}
