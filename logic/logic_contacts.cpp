/*
 * Answers questions about other players and remembers when something was last done with them. The
 * lookups read the friend records and the seats at the tree. The stamps share one map, funcTime,
 * whose keys are often a player's id with a suffix. Most stamps are seconds of getAutotime(), but
 * "_dm_time" holds a day of the year, so a key must be read in the unit it was written in.
 */
#include <algorithm>

#include "Classes/config/config_tree.h"
#include "engine/base/text_format.h"
#include "framework/common_util.h"
#include "logic/logic.h"
#include "source/pelora/core/dates.h"

namespace {

constexpr int kHour = 3600;
constexpr int kDay = 24 * kHour;

}  // namespace

// --- Who is who ---

FriendsListOther* Logic::getFriendsPlayer(const std::string& id) {
  // The pointer leads into friendsOther itself and must not outlive the entry.
  const auto found = friendsOther.find(id);
  return found == friendsOther.end() ? nullptr : &found->second;
}

bool Logic::isSwhy(const std::string& id) const {
  return std::ranges::any_of(treeState.seats, [&](const TreeState& seat) { return seat.getId() == id; });
}

std::vector<std::string> Logic::getHySortList() const {
  std::vector<std::string> ids = friends.starOrder;
  // Counts on starOrder running from most to fewest stars. With friends at 9, 7 and 5, a player
  // with 7 goes in after the 9, ahead of his equal. If nobody has as few, he comes last.
  const auto place = std::ranges::find_if(ids, [this](const std::string& id) {
    const PlayerInfo* hy = friends.get(id);
    return hy && hy->getStar() <= player.getStar();
  });
  ids.insert(place, player.getId());
  return ids;
}

int Logic::get_hy_limit(int treeLevel) const {
  const int ofLevel = treeLevel == 0 ? player.getTreeLv() : treeLevel;
  const CfgTreeinfo* level = ConfigTree::getInstance()->getTreeinfo(ofLevel);
  return level ? level->getHylimit() : 0;
}

std::string Logic::get_subtime_desc(int time) const {
  const auto text = [](const char* key, int number = 0) {
    return engine::fillText(CommonUtil::getInstance()->getString(key), {number});
  };
  // A time that lies a little ahead of the clock gives a negative difference and so reads as
  // "hy_just". 7000 s is still "hy_hour" with 1, and 200000 s is "hy_ds" with 2.
  const auto passed = static_cast<int>(static_cast<unsigned>(getAutotime()) - static_cast<unsigned>(time));
  if (passed < kHour) return text("hy_just");
  if (passed < 2 * kHour) return text("hy_hour", passed / kHour);
  if (passed < kDay) return text("hy_hours", passed / kHour);
  if (passed < 2 * kDay) return text("hy_1d");
  if (passed < 7 * kDay) return text("hy_ds", passed / kDay);
  return text("hy_1w");
}

// --- What was done when ---

int Logic::getfunctime(const std::string& key) const {
  const auto found = funcTime.stamps.find(key);
  return found == funcTime.stamps.end() ? -1 : found->second;
}

void Logic::setfunctime(const std::string& key) { setfunctime(key, static_cast<int>(getAutotime())); }

bool Logic::islimit_func(const std::string& key) const {
  const int stamp = getfunctime(key);
  // getResettime() is the end of the running day, so a stamp counts from one day before it. A
  // missing stamp is -1 and limits nothing.
  return stamp > 0 && stamp >= getResettime() - kDay;
}

void Logic::setsendenegy(const std::string& id) {
  friendsSts.setSendEnegy(id, true);
  setfunctime(id + "_send_e");
}

void Logic::setDmTime(const std::string& id, int) { setfunctime(id + "_dm_time", pelora::getDayOfYear()); }
bool Logic::isTodayDmShow(const std::string& id) const {
  // Equality is enough for day numbers, and the -1 of a missing stamp matches no day.
  return getfunctime(id + "_dm_time") == pelora::getDayOfYear();
}
