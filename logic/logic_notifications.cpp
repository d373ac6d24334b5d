/*
 * Plans the reminders that call the player back and grants the bonuses that notifications bring.
 * When the game is left, pause drops the old reminders, plans new ones for today and for later
 * days, and saves the record of them. A bonus takes the other way: notify_pushinfo keeps its text,
 * and add_notify_bonus turns it into items once.
 */
#include <algorithm>
#include <cstdlib>
#include <limits>

#include "Classes/config/config_tool.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "framework/common_util.h"
#include "framework/numbers.h"
#include "logic/grants.h"
#include "logic/logic.h"
#include "logic/tips.h"
#include "net/entries.h"
#include "source/pelora/core/dates.h"
#include "source/pelora/core/notification_ids.h"

namespace {

constexpr int kHour = 3600;
constexpr int kDay = 24 * kHour;

// One of the four texts of a kind. A player with a social account is called by his name.
std::string reminder(const Logic& logic, const char* keys) {
  // The remainder plus one gives 1 to 4, so a key may become "notify_enegy_3".
  const std::string text =
      CommonUtil::getInstance()->getString(Logic::getStringByInt(keys, std::rand() % 4 + 1));
  return logic.isBindedWx() ? textWithName("notify_name", logic.player.getName()) + text : text;
}

constexpr const char* kLivesAreFull = "notify_enegy_%d";
constexpr const char* kTreeIsFull = "notify_fruit_%d";

void plan(const std::string& text, int64_t time) { pelora::registerNotificationId(text, time, 1, {}); }

// A day brings only so many of these, and none after midnight.
void planForToday(Logic& logic, const char* keys, int delay, uint64_t PushRec::*plannedFor) {
  // A delay of 0 means that there is nothing to remind of.
  if (delay <= 0 || delay > pelora::getSecondsToMidnight() || !logic.pushRec.check() || !logic.isNoticeOn())
    return;
  const int64_t time = engine::wallSeconds() + delay;
  // The member pointer tells which field of pushRec keeps the time, so lives and tree share this
  // code.
  logic.pushRec.*plannedFor = static_cast<uint64_t>(time);
  logic.pushRec.add();
  plan(reminder(logic, keys), time);
}

int secondsToLivesReminder(const Logic& logic) {
  constexpr int kWhenFullAlready = 9000;
  // Unlimited lives need no reminder, and planForToday drops a delay of 0. Lives that are full
  // already are recalled after 9000 seconds, two and a half hours.
  if (logic.isUnlimitEnegy()) return 0;
  return logic.getenegyremaindt() >= 1 ? logic.getenegyremaindt() : kWhenFullAlready;
}

}  // namespace

// --- Going away ---

void Logic::pause() {
  saveWhatWaits();
  pushRec.check_when_add();
  // Clearing has to come before planning, or it would remove the new reminders as well.
  cleanLocalNotify();
  addLocalNotify();
  addLocalNotifyForever();
  // Saved after planning, because planForToday changes pushRec.
  savePushRec();
  pauseMidnightLeft = pelora::getSecondsToMidnight();
}

// --- Reminders ---

void Logic::addLocalNotify() {
  planForToday(*this, kLivesAreFull, secondsToLivesReminder(*this), &PushRec::tm_push_enegy);
  planForToday(*this, kTreeIsFull, getfulltree_remaindt(), &PushRec::tm_push_fruit);
}

// Shortly before noon, tomorrow and in three days.
void Logic::addLocalNotifyForever() {
  constexpr int kTimeOfDay = 11 * kHour + 45 * 60;
  if (!isNoticeOn()) return;
  const std::string text = reminder(*this, kLivesAreFull);
  // This is the coming midnight. Someone who leaves at 20:00 gets the first text 4 hours and 11:45
  // hours later.
  const int64_t tomorrow = engine::wallSeconds() + pelora::getSecondsToMidnight();
  plan(text, tomorrow + kTimeOfDay);
  plan(text, tomorrow + 2 * kDay + kTimeOfDay);
}

void Logic::cleanLocalNotify() { pelora::clearNotificationIds(); }

// A tree that is full already counts as empty: the player may still harvest it.
int Logic::getfulltree_remaindt() const {
  // A negative time means that it has to be worked out from the fruit and the tree's speed.
  if (fruitInfo.time >= 0) return fruitInfo.time;
  const int64_t most = player.getTreeFruitMax();
  const int64_t missing = most > player.gettreeFruit() ? most - player.gettreeFruit() : most;
  const int byTable = get_fruit_speed(player.getTreeLv());
  const int anHour = byTable > 0 ? byTable : 100;
  // Rounds up, so that the reminder does not come before the tree is full: 1 missing fruit at 7 an
  // hour gives (3600 + 6) / 7 = 515 seconds, not 514. The sum is done in 64 bits and capped to fit
  // an int.
  return static_cast<int>(
      std::min<int64_t>((missing * kHour + anHour - 1) / anHour, std::numeric_limits<int>::max()));
}

// --- What they bring ---

void Logic::notify_pushinfo(const std::string& bonus) {
  notify_bonus = bonus;
  delay_notify_bonus();
}

void Logic::add_notify_bonus() {
  // The text reads like "3:2,5:1": two of item 3, one of item 5. Entries that lack a number are
  // passed over.
  if (notify_bonus.empty()) return;
  ItemList items;
  for (const auto& parts : splitEntries(notify_bonus, ",", ":"))
    if (parts.size() >= 2 && isnumb(parts[0]) && isnumb(parts[1]))
      items.push_back({leadingInt(parts[0]), leadingInt(parts[1])});
  grantItems(*this, items);
  for (const auto& [id, count] : items) notifyRewards[id] = sumWithin(notifyRewards[id], count);
  saveplayer();
  // Emptied after granting, so a second call ends at the first check.
  notify_bonus.clear();
  dispatchEventDelay(Event::notificationBonusGranted, 0);
}

void Logic::showPushAward(const std::unordered_map<std::string, std::string>& countsByItem) {
  engine::log(" Logic::showPushAward");
  ItemList items;
  for (const auto& [id, count] : countsByItem)
    if (ConfigTool::getInstance()->getToolInfoById(leadingInt(id)))
      items.push_back({leadingInt(id), leadingInt(count)});
  grantItems(*this, items, {.saveNow = true, .stamp = currentTime(), .isBonus = false});
  showItems(items);
}
