#pragma once

#include <map>
#include <string>
#include <vector>

class Logic;

// Lists of items with their counts, as tables, codes and servers promise them.
struct CountedItem {
  int id;
  int count;
};
using ItemList = std::vector<CountedItem>;

// Tables keep ids and counts in two lists. An id without a count is left out.
ItemList pairItems(const std::vector<int>& ids, const std::vector<int>& counts);
std::map<int, int> countsByItem(const ItemList& items);  // of an item that comes twice the first count stays

// Begin an order's user data, "1000_id", when it is for an offer of a table and names no items itself.
inline constexpr int kOrderOfReviveOffer = 1000;
inline constexpr int kOrderOfGiftWindow = 2000;

struct Granting {
  bool saveNow = false;  // else in the next frame
  int stamp = 0;         // from when a timed item counts; 0 is now
  bool isBonus = true;   // the statistics are told
};
// A save holds all of the items or none; with money among them they are saved at once.
void grantItems(Logic& logic, const ItemList& items, Granting how = {});
void showItems(const ItemList& items);  // in the reward popup

// How many small energy drinks a friend's letter brings.
int drinksFrom(const Logic& logic, const std::string& friendId);
