/*
 * Keeps the gift windows and their use counters, and picks which may show. Three lists are stored
 * in files: the windows in force, those received but still waiting for pictures, and the counters.
 * init loads them, merges what is ready, brings the counters in step and starts a new day.
 * Afterwards getCanShowIds is the filter on which getCanShowId, show and getMainCfgs build. A
 * granted gift comes back through subOneTimes. Changes live in memory until saveConfig writes all
 * three lists.
 */
#include "Classes/scene/common/pw_manager.h"

#include <algorithm>

#include "Classes/scene/common/display_cycle.h"
#include "Classes/scene/common/pop_window_manager.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "engine/stage/scene.h"
#include "framework/numbers.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/dates.h"

namespace {

constexpr const char* kLocalFile = "configData.dt";
constexpr const char* kPendingFile = "configNetData.dt";
constexpr const char* kUsesFile = "configDataUse.dt";
constexpr int kDay = 86400;

int now() { return static_cast<int>(engine::wallSeconds()); }
// The kind is what stands before the last four digits: 30012 is of kind 3.
int kindOf(int id) { return id / 10000; }

// When the file cannot be loaded, the record stays as it was, and load() can fall back on the
// table.
bool loadInto(ModelBase& record, const char* file) {
  std::string text;
  if (!logic().loadfile(file, text, false)) return false;
  record.parse(text);
  return true;
}

// When the encoding fails, nothing is written and the old file stays.
void save(ModelBase& record, const char* file) {
  if (std::string text; record.encode(text)) logic().savefile(file, text, false);
}

bool waitsForPictures(const CfgWindowItem& window) {
  const auto isMissing = [](const std::string& name, const std::string& path) {
    return !name.empty() && !engine::files().exists(path);
  };
  // A window that is switched off does not wait, so switching one off takes effect without its
  // pictures. An empty name counts as no picture.
  return window.getSwitch() == 1 && (isMissing(window.getIcon(), window.getIconPath()) ||
                                     isMissing(window.getPicture(), window.getPicturePath()));
}

// --- Keeping a window's counters in step with it

// A window that stands for an item has as many uses less as the player holds of that. True when none is left.
bool takeHeldItems(const CfgWindowItem& window, UseWindowItem& use) {
  const int held = kindOf(window.getId()) == GiftKind::item ? logic().gettoolnum(window.getId()) : 0;
  if (held < 1) return false;
  // Counted from the limit and not from the last count, so that a repeated call does not subtract
  // twice: a limit of 3 with 1 held gives 2 each time.
  use.setCounts(sumWithin(window.getLimitCounts(), -held, std::numeric_limits<int>::min()));
  return use.getCounts() <= 0;
}

// The two marks change together; getCanShowIds wants both of them to be 1.
void switchOff(CfgWindowItem& window, UseWindowItem& use) {
  use.setFlag(0);
  window.setSwitch(0);
}

engine::Held<UseWindowItem> newUse(CfgWindowItem& window, int today) {
  const auto use = engine::Held<UseWindowItem>::adopt(new UseWindowItem);
  use->setGiftID(window.getId());
  use->setFlag(1);
  use->setCounts(window.getLimitCounts());
  use->setLimitCounts(window.getLimitCounts());
  use->setDayCounts(leadingInt(window.getparam2()));
  // Any value below 1 means that the cycle has not begun. mayPopUpAtStart or getMainCfgs puts in
  // the time when it does.
  use->setCTime(window.getTime() >= 1 ? -1 : 0);
  use->setDTime(window.getTime());
  use->setJTime(window.getJg_time());
  use->setDCounts(std::max(window.getPopout1(), 0));
  use->setDDate(today);
  // A window with a daily count stays on, since rollDayOver will give it new uses.
  if (takeHeldItems(window, *use) && use->getDayCounts() == 0) switchOff(window, *use);
  return use;
}

// Whether there is something to save.
bool updateUse(CfgWindowItem& window, UseWindowItem& use, int today) {
  bool changed = false;
  if (use.getDCounts() != window.getPopout1()) {
    use.setDCounts(window.getPopout1());
    use.setDDate(today);
    changed = true;
  }
  if (use.getFlag() == 1 && takeHeldItems(window, use)) switchOff(window, use);
  if (window.getShow() >= 1) {
    use.setDTime(window.getTime());
    use.setJTime(window.getJg_time());
    changed = true;
  }
  if (kindOf(window.getId()) == GiftKind::pack && window.getLimitCounts() != use.getLimitCounts()) {
    // A new limit starts the count anew, unless what was left plus the raise makes just this number.
    constexpr int kPlenty = 9999;
    // Widened first, so that the sum cannot overflow an int.
    const int64_t left = int64_t{window.getLimitCounts()} - use.getLimitCounts() + use.getCounts();
    // With the limit raised from 3 to 5 and 1 left, left is 3 and the count starts at 5. Raised
    // from 10 to 10000 with 9 left, it is 9999 and stays so.
    use.setCounts(left == kPlenty ? kPlenty : window.getLimitCounts());
    use.setLimitCounts(window.getLimitCounts());
    changed = true;
  }
  return changed;
}

// --- Whether a window may show

// A limit is the least and, perhaps, the most.
bool isWithin(const std::vector<int>& limit, int64_t value) {
  // An empty list sets no limit, {5} means 5 or more, and {5, 10} means 5 to 10 with both ends
  // included.
  return limit.empty() || (value >= limit[0] && (limit.size() < 2 || value <= limit[1]));
}

// All five ranges must hold. Times are compared in whole days, so 90000 seconds between two logins
// count as 1.
bool suitsPlayer(const CfgWindowItem& window) {
  const PlayerInfo& player = logic().player;
  const auto secondsAway = static_cast<int64_t>(player.getloginTime() - player.getLastLoginTime());
  return isWithin(window.getLimit1(), player.getGold() / 100) &&
         isWithin(window.getLimit2(), logic().get_signdays()) &&
         isWithin(window.getLimit3(), player.getToplv()) &&
         isWithin(window.getLimit4(), secondsAway / kDay) &&
         isWithin(window.getLimit5(), (now() - logic().getLastChargeTime()) / kDay);
}

bool canBePaid(const CfgWindowItem& window) {
  return window.getPrice() < 1 || logic().getPriceById(window.getPrice(), 0) >= 0;
}

// The rule is a day and a step: every so many days after that day.
bool isSignInDue(const std::vector<int>& rule) {
  // A step of 0 has to be caught here, since the remainder below would divide by it.
  if (rule.size() < 2 || rule[1] == 0) return false;
  const int64_t since = int64_t{logic().get_signdays()} - rule[0];
  // The rule {3, 7} is met on days 10, 17 and 24, but not on day 3 itself.
  return since > 0 && since % rule[1] == 0;
}

bool mayPopUpAtStart(UseWindowItem& use) {
  // The cycle starts when this is first asked, so it has begun by the time isInVisiblePhase looks
  // at it.
  if (use.getCTime() < 1) use.setCTime(now());
  // With 2 pop-ups a day and 1 used, one more may come; rollDayOver sets the used ones back to 0.
  return isInVisiblePhase(use, now()) && use.getDCounts() >= 1 && use.getDCounts() > use.getDUCounts();
}

// What value means depends on the position: it is looked up in a list, compared with a threshold,
// or not used.
bool passesRule(const CfgWindowItem& window, const UseWindowItem& use, int position, int value) {
  switch (position) {
    case GiftPosition::mainButton:
      return isInVisiblePhase(use, now());
    case GiftPosition::mainStart:
      // Nothing is left to test, as getCanShowIds has already asked mayPopUpAtStart.
      return true;
    case GiftPosition::leftLevel:
      return logic().failCount >= window.getPopout2();
    case GiftPosition::levelPage1:
      return PWManager::findItem(window.getPopout3(), value);
    case GiftPosition::levelPage2:
      return PWManager::findItem(window.getPopout4(), value);
    case GiftPosition::levelPage3:
      return PWManager::findItem(window.getPopout5(), value);
    case GiftPosition::levelPage4:
      return PWManager::findItem(window.getPopout6(), value);
    case GiftPosition::signedIn:
      return isSignInDue(window.getPopout7());
    case GiftPosition::levelFailed:
      return value >= window.getPopout8();
    case GiftPosition::booster:
      return PWManager::findItem(window.getPopout9(), value);
    default:
      return false;
  }
}

}  // namespace

void PWManager::init() {
  load();
  // Must come before the counters are brought in step, since these are made from the merged list.
  mergeList();
  const int today = leadingInt(pelora::getTodayString());
  const bool synchronised = synchroniseUses(today);
  // rollDayOver stands on the left so that it runs in any case; on the right, || would skip it
  // whenever the counters had changed.
  if (rollDayOver(today) || synchronised) saveConfig();
}

void PWManager::load() {
  // Emptied first, because a missing file leaves its list untouched.
  local_.items.clear();
  pending_.items.clear();
  uses_.items.clear();
  // Only the windows themselves have a table to fall back on; the other two lists may stay empty.
  if (!loadInto(local_, kLocalFile)) local_.loadCsvConfig();
  loadInto(pending_, kPendingFile);
  loadInto(uses_, kUsesFile);
}

void PWManager::saveConfig() {
  save(local_, kLocalFile);
  save(pending_, kPendingFile);
  save(uses_, kUsesFile);
}

bool PWManager::synchroniseUses(int today) {
  bool changed = false;
  for (const engine::Held<CfgWindowItem>& window : local_.items) {
    if (const auto use = getUseCfgById(window->getId())) {
      // With |= each window is updated; || would stop calling updateUse after the first change.
      changed |= updateUse(*window, *use, today);
    } else if (window->getSwitch() == 1) {
      uses_.items.push_back(newUse(*window, today));
      changed = true;
    }
  }
  return changed;
}

bool PWManager::rollDayOver(int today) {
  bool changed = false;
  for (const engine::Held<UseWindowItem>& use : uses_.items) {
    // A clock that was set back to an earlier day brings no new uses.
    if (use->getDDate() >= today) continue;
    use->setDDate(today);
    if (use->getDCounts() >= 1) {
      use->setDUCounts(0);
      changed = true;
    }
    // A daily count also revives a use whose flag was off, and what was left from the day before
    // is not added.
    if (use->getDayCounts() >= 1) {
      use->setFlag(1);
      use->setCounts(use->getDayCounts());
      changed = true;
    }
  }
  return changed;
}

void PWManager::setNetConfig(const ConfigRsp* reply) {
  if (!reply) return;
  // The new answer replaces the windows that were still waiting.
  pending_.items = reply->items;
  // mergeList saves when it has merged something; otherwise the new waiting list still has to be
  // written.
  if (!mergeList()) saveConfig();
}

bool PWManager::mergeList() {
  bool merged = false;
  // The list is taken out first, so that the loop can put back the windows that must go on waiting
  // without changing what it walks over.
  for (engine::Held<CfgWindowItem>& window : std::exchange(pending_.items, {})) {
    if (waitsForPictures(*window)) {
      pending_.items.push_back(std::move(window));
      continue;
    }
    // A newer record replaces the one with the same id and moves to the end of the list.
    if (const int old = local_.getCfgItemIndexByGId(window->getId()); old >= 0)
      local_.items.erase(local_.items.begin() + old);
    local_.items.push_back(std::move(window));
    merged = true;
  }
  if (merged) saveConfig();
  return merged;
}

std::vector<int> PWManager::getCanShowIds(int kind, int position, int value) {
  // Sorts a copy, so the stored order stays. Among equal priorities that order decides, as the
  // sort is stable.
  std::vector<engine::Held<UseWindowItem>> uses = uses_.items;
  std::ranges::stable_sort(uses, {}, [](const auto& use) { return use->getPriority(); });

  std::vector<int> ids;
  for (const engine::Held<UseWindowItem>& use : uses) {
    if (kindOf(use->getGiftID()) != kind || use->getFlag() != 1 || use->getCounts() == 0) continue;
    const auto window = getCfgById(use->getGiftID());
    // At the start of the main screen the window's positions are not asked for; its daily pop-ups
    // decide instead.
    const bool isOffered =
        position == GiftPosition::mainStart ? mayPopUpAtStart(*use) : window && window->havePos(position);
    if (isOffered && window && window->getSwitch() == 1 && canBePaid(*window) && suitsPlayer(*window) &&
        passesRule(*window, *use, position, value))
      ids.push_back(window->getId());
  }
  return ids;
}

int PWManager::getCanShowId(int kind, int position, int value) {
  const std::vector<int> ids = getCanShowIds(kind, position, value);
  // The lowest priority number wins, and among equals the first one found. The lookup cannot give
  // null, as the ids come from windows just found.
  return ids.empty() ? -1
                     : std::ranges::min(ids, {}, [this](int id) { return getCfgById(id)->getPriority(); });
}

BaseDialog* PWManager::show(int kind, int position, int value, bool queue) {
  const int id = getCanShowId(kind, position, value);
  PopupWindowLayer* layer = id < 1 ? nullptr : PopupWindowLayer::create(getCfgById(id).get());
  if (!layer) return nullptr;
  if (position == GiftPosition::mainStart) {
    // Counted as soon as the window is made, so a queued one uses up its pop-up before the player
    // sees it.
    showOneTimes(id);
    saveConfig();
  }

  if (queue) {
    using Order = PopWindowManager::PopWindowOrder;
    layer->popNextWindows();
    if (kind == GiftKind::pack || kind == GiftKind::item)
      PopWindowManager::getInstance()->addWindowToMainScene(
          layer, kind == GiftKind::pack ? Order::giftPack : Order::giftItem, 1, 1);
  } else if (engine::Scene* scene = SceneManager::getInstance()->getRunningScene()) {
    scene->addChild(layer);
  }
  return layer;
}

// Picks one window for each show value. Packs are looked at before items.
std::vector<engine::Held<CfgWindowItem>> PWManager::getMainCfgs() {
  std::vector<engine::Held<CfgWindowItem>> chosen;
  bool changed = false;
  for (const int kind : {GiftKind::pack, GiftKind::item}) {
    for (const int id : getCanShowIds(kind, GiftPosition::mainButton, 0)) {
      const auto window = getCfgById(id);
      const auto rival =
          std::ranges::find(chosen, window->getShow(), [](const auto& other) { return other->getShow(); });
      // Remembered, because rival can no longer be used once it has been erased.
      const bool hasRival = rival != chosen.end();
      // With equal priority the earlier one stays, so a pack beats an item. A priority of 3 pushes
      // out a 5 with the same show value.
      if (hasRival && (*rival)->getPriority() <= window->getPriority()) continue;
      if (hasRival) chosen.erase(rival);
      chosen.push_back(window);
      // Its cycle starts when it first gets a button, and anew when it takes another one's.
      if (const auto use = getUseCfgById(id); hasRival || use->getCTime() < 1) {
        use->setCTime(now());
        changed = true;
      }
    }
  }
  if (changed) saveConfig();
  return chosen;
}

// Changes only the memory; show() saves afterwards.
void PWManager::showOneTimes(int id) {
  if (const auto use = getUseCfgById(id)) use->setDUCounts(sumWithin(use->getDUCounts(), 1));
}

void PWManager::subOneTimes(int id) {
  const int result = uses_.subOneTime(id);
  // A result of 1 means that the window's own record has to change along with its counter.
  if (result == 1) local_.changeFlag(id);
  if (result != 0) saveConfig();
}

bool PWManager::findItem(const std::vector<int>& list, int value) {
  // An empty list holds no value, so a window without a list for a level page does not pass there,
  // whereas an empty limit in isWithin lets everybody pass.
  return std::ranges::find(list, value) != list.end();
}
