/*
 * Turns lists of items into grants, a lookup by id and the reward popup, and tells how many drinks
 * a friend's letter is worth.
 */
#include "logic/grants.h"

#include "logic/logic.h"
#include "logic/one_save.h"
#include "logic/screen_hooks.h"

ItemList pairItems(const std::vector<int>& ids, const std::vector<int>& counts) {
  ItemList items;
  for (size_t i = 0; i < ids.size() && i < counts.size(); ++i) items.push_back({ids[i], counts[i]});
  return items;
}

std::map<int, int> countsByItem(const ItemList& items) {
  std::map<int, int> counts;
  // emplace() leaves an existing entry alone: item 5 with 2 and then with 7 stays at 2.
  for (const auto& [id, count] : items) counts.emplace(id, count);
  return counts;
}

void grantItems(Logic& logic, const ItemList& items, Granting how) {
  // Has to live until the loop is done, so that its scope covers each item.
  const OneSave whole(logic);
  for (const auto& [id, count] : items) {
    logic.addtool(id, count, how.saveNow, how.stamp);
    if (how.isBonus) logic.up_bonus_tool(id, count, 0, "");
  }
}

int drinksFrom(const Logic& logic, const std::string& friendId) {
  // A giver who is not among the friends yields null and brings 1.
  const PlayerInfo* giver = logic.friends.get(friendId);
  return giver && giver->ishearty() ? 2 : 1;
}

void showItems(const ItemList& items) {
  std::vector<int> ids, counts;
  for (const auto& [id, count] : items) {
    ids.push_back(id);
    counts.push_back(count);
  }
  screenHooks().showRewards(ids, counts);
}
