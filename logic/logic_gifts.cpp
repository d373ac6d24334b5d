/*
 * Hands out what a gift code or a visit to the community screen has earned. The answer to a code
 * goes through nt_dhm to dhmParse, where the price decides between finished levels, a fixed amount
 * of gold, and diamonds with items. Community rewards gather in communityReward and are granted
 * together once the screen is hidden. The goods of a code are also noted in dhmRewards, which is
 * emptied for each new code.
 */
#include <algorithm>
#include <utility>

#include "Classes/config/config_shop.h"
#include "Classes/config/level_groups.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/one_save.h"
#include "logic/screen_hooks.h"
#include "source/pelora/redeem/dhm.h"

namespace {

using pelora::dhm::DhmData;

// What the "price" of a gift code can mean, besides the diamonds that are sold for so much.
constexpr int kCountsAsPaying = 2222;
constexpr int kFirstLevelCode = 1000001;  // its last three digits are a number of levels

// Levels 1 to count - 1 become finished, so a count of 5 gives levels 1 to 4. The tree level can
// only rise here, since std::max keeps a higher one.
void unlockLevels(Logic& logic, int count) {
  for (int level = 1; level < count; ++level) {
    auto rec = engine::Held<PassRec>::adopt(new PassRec);
    rec->setLv(level);
    rec->setStar(3);
    rec->setScore(10000);
    logic.passList.records.emplace(level, std::move(rec));  // a real result stays
  }
  logic.player.setTreeLv(std::max(logic.player.getTreeLv(), count / kStagesOfTreeLevel));
  logic.saveplayer();
  logic.__savefile(SaveKind::passList);
  logic.nt_submitdata(false, false);
}

void grantGoods(Logic& logic, const DhmData& data) {
  if (const int diamonds = ConfigShop::getInstance()->getDiamondByPrice(data.price); diamonds > 0) {
    logic.addcoin(Item::diamond, diamonds);
    logic.dhmRewards[Item::diamond] = diamonds;
  }
  ItemList items;
  for (const auto& [key, count] : data.priceMap)
    if (!key.empty() && Logic::isnumb(key)) items.push_back({leadingInt(key), count});
  grantItems(logic, items);
  for (const auto& [id, count] : items) logic.dhmRewards[id] = count;
  logic.dispatchEventDelay(Event::giftCodeRedeemed, 0);
}

void tell(Logic& logic, const char* what, int event) {
  engine::log(what);
  logic.dispatchEventDelay(event, 0);
}

}  // namespace

// --- Gift codes ---

void Logic::nt_dhm(const std::string& code) {
  pelora::dhm::use(code, [this](const DhmData& data) {
    screenHooks().cancelIndicator();
    const bool isGranted = data.state == DhmData::granted;
    if (isGranted) dhmParse(data);
    // A refusal without a message falls back on "dhmerror"; a granted code shows its own message
    // even when that is empty.
    screenHooks().showtipShortTime(isGranted || !data.msg.empty() ? data.msg : "dhmerror");
  });
}

void Logic::dhmParse(const DhmData& data) {
  dhmRewards.clear();
  // A price of 1000005 leaves 5 as the count. This way out leaves dhmRewards empty and sends no
  // giftCodeRedeemed event.
  if (data.price >= kFirstLevelCode) return unlockLevels(*this, data.price % 1000);
  const OneSave whole(*this);
  if (data.price == kCountsAsPaying) {
    player.setGold(100);
  } else {
    grantGoods(*this, data);
  }
  saveplayer();
}

// --- The community ---

void Logic::ktplay_show() { tell(*this, "ktplay_show", Event::communityShown); }
void Logic::ktplay_showtip() { tell(*this, "ktplay_showtip", Event::communityTipShown); }
void Logic::ktplay_hidetip() { tell(*this, "ktplay_hidetip", Event::communityTipHidden); }

void Logic::ktplay_reward(const std::string& items) {
  if (!communityReward.empty() && !items.empty()) communityReward += ',';
  communityReward += items;
  engine::log(engine::fillText("ktplay_reward==%s", {communityReward}));
}

void Logic::ktplay_hide() {
  tell(*this, "ktplay_hide", Event::communityHidden);
  if (communityReward.empty()) return;
  Tools earned;
  earned.parse(communityReward);
  ItemList items;
  for (const auto& tool : earned.list) items.push_back({tool->id, tool->num});
  grantItems(*this, items);
  saveplayer();
  // std::exchange empties the string while handing it to the event, so hiding the screen again
  // does not grant the same reward twice.
  dispatchEventDelay(Event::communityRewardGranted, 0, 0, std::exchange(communityReward, {}));
}
