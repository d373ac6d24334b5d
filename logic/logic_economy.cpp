/*
 * Changes what the player owns and has it saved: lives, money, fruit and items. addtool() and
 * usetool() are the centre and call each other: a grant that is used at once goes on to usetool(),
 * which applies the effect and takes the pieces off again through addtool() with a negative count.
 * Money goes from addtool() to addcoin(), and lives for the events to addLifeByTool().
 */
#include "Classes/config/config_tool.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/grants.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "logic/one_save.h"

namespace {

// What the items do. All others only the levels know how to use.
constexpr int kTimedTwin = Item::timedHammer - Item::hammer;  // to the timed item that does the same

// Both ends belong to the range, so the groups below depend on the order of the item ids.
bool isIn(int id, int first, int last) { return id >= first && id <= last; }
bool isLifeItem(int id) { return isIn(id, Item::smallEnergyDrink, Item::largeEnergyDrink); }
bool hasTimedTwin(int id) { return isIn(id, Item::hammer, Item::threeMoves); }
bool isFruitItem(int id) { return isIn(id, Item::fruitBasket, Item::fruitCart); }
bool isUnlimitedEnegy(int id) { return isIn(id, Item::unlimitedEnergyCard, Item::unlimitedEnergy24h); }
bool isUsedAtOnce(int id) { return id == Item::energy || Item::isUnlimitedEnergy(id); }
bool isEventLife(int id) { return id == Item::juiceLife || id == Item::sideLineLife; }

// From the end of the running time, which a save file may put anywhere.
void extendUnlimitedEnegy(Logic& logic, int hours) {
  // If the unlimited time is already over, the new one starts now. With now at 1000 and the end at
  // 4600, two hours lead to 11800.
  const uint64_t from = std::max(logic.getUnlimittime(), static_cast<uint64_t>(engine::wallSeconds()));
  const uint64_t seconds = static_cast<uint64_t>(std::max(hours, 0)) * 3600;
  // The hours are cut to what still fits, or the sum would wrap round to an early end.
  logic.setUnlimittime(from + std::min(seconds, std::numeric_limits<uint64_t>::max() - from));
  logic.savetime();
}

}  // namespace

// --- Lives ---

int Logic::addenegy(int n) {
  player.addEnegy(n);
  return player.getEnegy();
}

int Logic::stage_sub_enegy(int n) {
  if (isUnlimitEnegy()) return 0;
  savetime();
  // A negative result is the shortage, and nothing is taken: 3 lives when 5 are asked for gives
  // -2.
  if (player.getEnegy() < n) return player.getEnegy() - n;
  player.setEnegy(player.getEnegy() - n);
  saveplayer();
  return 0;
}

int Logic::getenegyremaindt() const {
  const int missing = getEnegyMax() - player.getEnegy();
  // The time already grown counts toward the first missing life: 2 missing at 600 s each, with 100
  // s gone, leave 1100 s.
  return missing > 0 ? missing * getEnegyResetDt() - static_cast<int>(getEnegyDt()) : 0;
}

uint64_t Logic::getUnlimitedEnegyRemainTime() const {
  const auto now = static_cast<uint64_t>(engine::wallSeconds());
  return getUnlimittime() > now ? getUnlimittime() - now : 0;
}

int Logic::task_sub_enegy(int n) {
  if (player.getZdEnegy() < n) return player.getZdEnegy() - n;
  player.setZdEnegy(player.getZdEnegy() - n);
  saveplayer();
  return 0;
}

// --- Money and fruit. The record's own adders save it and tell the screens. ---

int Logic::addcoin(int kind, int n) {
  dataChanged = true;
  if (kind == Item::gold) player.addGold(n);
  if (kind == Item::diamond) player.addDiamond(n);
  if (kind == Item::fruit) player.addFruit(n);
  // Also the answer for a kind that is none of the three, where nothing is added.
  return 1;
}

void Logic::task_create_sub_gold(int n) { player.addGold(-n); }

int Logic::addfruit(int n, bool fromTree) {
  dataChanged = true;
  player.addFruit(n);
  if (fromTree) {
    player.addTreeFruit(-n);
    // Until the server has confirmed the harvest, it must outlive a restart.
    pendingGrabFruit = sumWithin(pendingGrabFruit, n);
    // "k_1" holds the whole unconfirmed sum, which reportHarvest() sends later.
    QMUserDefault::getInstance()->setIntegerForKey("k_1", pendingGrabFruit);
    QMUserDefault::getInstance()->save();
    dispatchEventDelay(Event::treeFruitChanged, 0);
    up_bonus_tool(Item::fruit, n, 0, "");
  }
  return player.getFruit();
}

void Logic::addPendingDiamonds(int n) {
  setTmpDiamondAdd(sumWithin(getTmpDiamondAdd(), n));
  saveplayer();
}

// --- Items ---

int Logic::addtool(int id, int count, bool saveNow, int stamp) {
  engine::log(" --- add tool ---");
  // These are granted piece by piece, and the server names the count.
  constexpr int kMostPieces = 100;
  // Only the upper end is cut, so the negative counts by which usetool() removes pieces pass
  // unchanged.
  if (Tools::isTimed(id) || isEventLife(id)) count = std::min(count, kMostPieces);
  if (isEventLife(id)) {
    // One call for each piece, because addLifeByTool() adds a single life when the event's record
    // is there, whatever n says.
    for (int i = 0; i < count; ++i) addLifeByTool(id, 1);
    return 1;
  }

  dataChanged = true;
  int result = 0;
  if (isIn(id, Item::gold, Item::fruit)) {
    result = addcoin(id, count);
  } else {
    // Many grants bring no stamp; without one, the item would have ended long ago.
    if (Tools::isTimed(id) && count > 0 && stamp == 0) stamp = currentTime();
    result = player.toolList.addTool(id, count, stamp);
  }
  // The test for a positive count ends the recursion: usetool() comes back here with -n, which
  // must not be used again.
  if (count > 0 && isUsedAtOnce(id)) usetool(id, count, nullptr, 0);

  if (saveNow) {
    saveplayer();
  } else {
    saveplayerSoon();
  }
  return result;
}

int Logic::usetool(int id, int count, std::string* message, int saveNow) {
  // The caller may pass no message; the result 0 tells him that nothing was used.
  const auto refuse = [message](const char* why) {
    if (message) *message = why;
    return 0;
  };
  dataChanged = true;
  // The timed twin goes first, since it would run out while the plain item keeps. From here on, id
  // is the twin, also for the report.
  if (hasTimedTwin(id) && gettoolnum(id + kTimedTwin) > 0) id += kTimedTwin;
  // Asking for 5 with 3 in stock uses 3. The amount reported and removed is n, not count.
  const int n = std::min(gettoolnum(id), count);
  if (n < 1) return refuse("not enough");
  // Drinks would be wasted on full lives. Item::energy is not held back here, as it is used in the
  // moment it is granted.
  if (isLifeItem(id) && player.isfullEnegy()) return refuse("enegy_full_all");
  const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(id);
  if (!item) return 0;

  // Multiplied in 64 bits and cut to the largest int, so a big stack cannot overflow into a
  // negative effect.
  const auto amount =
      static_cast<int>(std::min<int64_t>(int64_t{n} * item->getEffect(), std::numeric_limits<int>::max()));
  const OneSave whole(*this);
  if (isLifeItem(id) || id == Item::energy) {
    addenegy(amount);
    addtool(id, -n, false, 0);
  } else if (isFruitItem(id)) {
    addfruit(amount, false);
    addtool(id, -n, false, 0);
  } else {
    // Other items have no effect here and are just counted off.
    if (isUnlimitedEnegy(id)) extendUnlimitedEnegy(*this, amount);
    addtool(id, -n, saveNow != 0, 0);
  }
  engine::log(engine::fillText("usetool %s", {item->getItemid()}));
  up_use(item->getItemid(), n, item->getDiamond(), "use tool");
  saveplayer();
  return 1;
}

void Logic::checkLimitTool() {
  const int64_t now = currentTime();
  // An item that ran out stays in the list with a count of 0, so the loop never changes the list
  // it walks through.
  for (const auto& tool : player.toolList.list)
    if (Tools::isTimed(tool->id) && now - tool->time >= Tools::kTimedToolLife) tool->num = 0;
}

int Logic::addenegytool(int n) {
  up_bonus_tool(Item::smallEnergyDrink, n, 0, "");
  engine::log(" --- add tool ---");
  dataChanged = true;
  const int result = player.toolList.addTool(Item::smallEnergyDrink, n, 0);
  saveplayerSoon();
  return result;
}

int Logic::addenegytool_byid(const std::string& friendId) {
  return addenegytool(drinksFrom(*this, friendId));
}

// Lives that come before the server has told the record wait until then.
void Logic::addLifeByTool(int id, int n) {
  if (id == Item::juiceLife) {
    if (actionInfo.getFlag()) {
      keepLifeForNewDay(*this, 1);
      actionInfo.lifechange(1);
      dispatchEventDelay(Event::juiceLifeAdded, 0);
      nt_subtmitActivity();
    } else {
      setHdAddLife(getHdAddLife() + n);
      nt_getActivity();
    }
  } else if (id == Item::sideLineLife) {
    if (fxBase.getFlag()) {
      fxBase.setLife(fxBase.getLife() + 1);
      dispatchEventDelay(Command::sideLineData, 0);
      nt_FxDataSubmit(false);
    } else {
      setFxAddLife(getFxAddLife() + n);
      nt_FxDataGet();
    }
  }
}
