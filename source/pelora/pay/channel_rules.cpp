/*
 * Works out from comma-separated lists which pay types are on, what changed between two lists and
 * which gift flag applies. payTypesOf() looks the codes up in a table, while compareZunel()
 * strikes out the entries that both lists share and treats a switch between all carriers and a
 * single one as a case of its own. Entries go through stringToInt(), so one that doesn't begin
 * with a number counts as 0, which the table doesn't have.
 */
#include "source/pelora/pay/channel_rules.h"

#include <algorithm>

#include "source/pelora/core/text.h"

namespace pelora::pay {
namespace {

// The codes 2 to 9 are single ways of paying by the phone bill, and 1 is all of them.
constexpr int allCarriers = 1;
constexpr int firstCarrier = 2;
constexpr int lastCarrier = 9;

struct CodeRange {
  int code;
  int firstPayType;
  int lastPayType;
};
// A code may have several rows, whose ranges add up: 1 gives the pay types 2 to 7, 9 and 30.
constexpr CodeRange codes[] = {
    {1, 2, 7}, {1, 9, 9}, {1, 30, 30},  {2, 1, 1},    {3, 3, 3},      {4, 5, 5},    {5, 6, 6},
    {8, 2, 2}, {9, 9, 9}, {10, 10, 10}, {11, 11, 11}, {12, 100, 150}, {13, 13, 13},
};

// Whether the change is one between all carriers and a single one.
bool changesCarriers(int before, int now) {
  return (before == allCarriers && now <= lastCarrier) || (now == allCarriers && before <= lastCarrier);
}

// From 1 to 3 this removes 2 and 4 to 9; from 3 to 1 it removes 3.
void removeCarriers(int before, int now, std::vector<int>& removed) {
  if (now == allCarriers) return removed.push_back(before);
  for (int other = firstCarrier; other <= lastCarrier; ++other) {
    if (other != now) removed.push_back(other);
  }
}

}  // namespace

std::set<int> payTypesOf(const std::string& zunel, int defaultPayType) {
  const std::vector<std::string> entries = split(zunel, ",");
  // One entry gives the default whatever its code, but an empty text has no entries and gives an
  // empty set.
  if (entries.size() == 1) return {defaultPayType};
  std::set<int> types;
  for (const std::string& entry : entries) {
    for (const CodeRange& range : codes) {
      if (range.code != stringToInt(entry)) continue;
      for (int type = range.firstPayType; type <= range.lastPayType; ++type) types.insert(type);
    }
  }
  return types;
}

ZunelChange compareZunel(const std::string& before, const std::string& now) {
  std::vector<int> removed;
  std::vector<std::string> entries = split(now, ",");
  for (const std::string& oldEntry : split(before, ",")) {
    const int oldCode = stringToInt(oldEntry);
    bool isHandled = false;
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
      if (*entry == oldEntry) {
        // Each old entry strikes out one equal new one, and what is left at the end is new. The
        // loop must stop here, because erase() makes the iterator invalid.
        entries.erase(entry);
        isHandled = true;
        break;
      }
      // The new entry stays in the list, so "1,10" to "3,10" removes 2 and 4 to 9 and reports "3"
      // as new. Once something is removed, this step is not taken again.
      if (removed.empty() && changesCarriers(oldCode, stringToInt(*entry))) {
        removeCarriers(oldCode, stringToInt(*entry), removed);
        isHandled = true;
      }
    }
    if (!isHandled) removed.push_back(oldCode == 8 ? 2 : oldCode);  // the pay type of code 8 is 2
  }
  return {removed, entries};
}

// For "5,6,7", position 2 gives 6, while 0 and 9 are outside and give the last entry, 7. An empty
// sequence gives back the position itself.
int giftFlagAt(const std::string& sequence, int position) {
  const std::vector<std::string> entries = split(sequence, ",");
  const int count = static_cast<int>(entries.size());
  if (count == 0) return position;
  if (count == 1 && position == 0) return 0;
  return stringToInt(position >= 1 && position <= count ? entries[position - 1] : entries.back());
}

}  // namespace pelora::pay
