/*
 * Picks the offer to show when a level is lost or supplies run out. init() loads the saved offers
 * or else the built-in table, and setNetConfig() merges the server's offers into that list by id.
 * getCanShowId() filters the list through canShow(), which checks window, price, player limits,
 * videos and sharing, and takes the lowest priority number. The conditions are read from Logic at
 * each call, so the result can change while the offers stay the same.
 */
#include "logic/config_revive.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "framework/game_zone.h"
#include "framework/names/ad_positions.h"
#include "framework/numbers.h"
#include "logic/logic.h"

namespace {

using Offer = engine::Held<CfgReviveItem>;

constexpr const char* kLocalFile = "configReviveLocial.dt";
constexpr const char* kNetFile = "configReviveNet.dt";

using game_zone::kDay;

enum Window { lostEventLevel = 4, lives = 5, fruit = 6 };

// Ranges are open at their low end. One without two numbers is no condition.
bool isWithin(int64_t value, const std::vector<int>& range) {
  return range.size() < 2 || (range[0] < value && value <= range[1]);
}

bool isForPlayer(const CfgReviveItem& item, Logic& logic) {
  const PlayerInfo& player = logic.player;
  const auto away = static_cast<int64_t>(player.getloginTime() - player.getLastLoginTime());
  // Fractions are dropped before the range is checked: a gold limit of {10, 20} fits 1100 to 2099,
  // and an absence of less than a full day counts as 0.
  return isWithin(player.getGold() / 100, item.getLimit1()) &&
         isWithin(logic.get_signdays(), item.getLimit2()) && isWithin(player.getToplv(), item.getLimit3()) &&
         isWithin(away / kDay, item.getLimit4()) &&
         isWithin((engine::wallSeconds() - logic.getLastChargeTime()) / kDay, item.getLimit5());
}

// What the first kind of free offers needs, by window.
bool isAvailable(const CfgReviveItem& item, int type, Logic& logic) {
  switch (type) {
    case lostEventLevel:
      return std::ranges::count(item.getParam1(), logic.getCurrentLevel()) > 0;
    case lives:
      return logic.isAd(AdPosition::addEnergyVideo, -1, 1);
    case fruit:
      return logic.isAd(AdPosition::addFruitVideo, -1, 1);
    default:
      return true;
  }
}

bool canShow(const CfgReviveItem& item, int type, int needAdd5step, Logic& logic) {
  // The thousands of the id give the window: 4012 / 1000 is 4, a lost level of an event.
  if (item.getId() / 1000 != type || item.getSwitch() != 1) return false;
  if (item.getFee_id() > 0 && logic.getPriceById(item.getFee_id(), 0) < 0) return false;
  if (!isForPlayer(item, logic)) return false;
  if (needAdd5step == 1 && item.getAdd5step() != 1) return false;
  if (item.getAdd3step() == 1 && !isAvailable(item, type, logic)) return false;
  if (item.getAdd3step() == 2 || item.getAddlives() == 2) {
    // An offer shared 3 times with a limit of 3 is used up, unless its add5step is not 0; then the
    // limit is ignored, but is_share() must still agree.
    const bool isLeft = item.getShare_limit_use() < item.getShare_limit() || item.getAdd5step() != 0;
    if (!isLeft || !logic.is_share()) return false;
  }
  return true;
}

}  // namespace

void ConfigRevive::init() {
  Logic& logic = *Logic::getInstance();
  std::string text;
  if (logic.loadfile(kLocalFile, text, false)) {
    local_.parse(text);
  } else {
    local_.loadCsvConfig();
  }
  if (logic.loadfile(kNetFile, text, false)) net_.parse(text);
}

void ConfigRevive::startDay() {
  for (const Offer& item : local_.items) item->setShare_limit_use(0);
  saveConfig();
}

void ConfigRevive::setNetConfig(CfgReviveRsp* rsp) {
  net_.items = rsp->items;
  // mergeList() saves by itself when it had something to merge; this save covers an empty answer.
  if (!mergeList()) saveConfig();
}

bool ConfigRevive::mergeList() {
  if (net_.items.empty()) return false;
  for (const Offer& item : net_.items) {
    // A replacement goes to the end of the list, which matters for equal priorities in
    // getCanShowId().
    if (const Offer old = getCfgById(item->getId())) std::erase(local_.items, old);
    local_.items.push_back(item);
  }
  // Cleared before saving, so that the net file holds no offers that are already merged.
  net_.items.clear();
  saveConfig();
  return true;
}

void ConfigRevive::saveConfig() {
  std::string text;
  local_.encode(text);
  Logic::getInstance()->savefile(kLocalFile, text, false);
  net_.encode(text);
  Logic::getInstance()->savefile(kNetFile, text, false);
}

int ConfigRevive::getCanShowId(int type, int needAdd5step) const {
  Logic& logic = *Logic::getInstance();
  const CfgReviveItem* best = nullptr;
  for (const Offer& item : local_.items) {
    if (!canShow(*item, type, needAdd5step, logic)) continue;
    // The comparison is strict: of the priorities 2, 1, 1 the first 1 wins.
    if (!best || item->getPriority() < best->getPriority()) best = item.get();
  }
  return best ? best->getId() : -1;
}

Offer ConfigRevive::getCanShowCfg(int type, int needAdd5step) const {
  return getCfgById(getCanShowId(type, needAdd5step));
}

void ConfigRevive::shareOneTimes(int id) {
  if (const Offer item = getCfgById(id)) item->shareOneTimes();
}

int ConfigRevive::l2time(uint64_t seconds) { return leadingInt(game_zone::dateOfStamp(seconds)); }
