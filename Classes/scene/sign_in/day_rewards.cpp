/*
 * Reads the reward table of a sign-in calendar and supplies what follows a granted day: sounds by
 * the kinds of item, a bonus of fruit and the gift windows.
 */
#include "Classes/scene/sign_in/day_rewards.h"

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/scene/common/pw_manager.h"
#include "framework/csv_parser.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace day_rewards {

std::vector<ItemList> read(const char* table, int idColumn) {
  constexpr int kHeadings = 2;
  const CSVParser rows(table);
  const auto listAt = [&rows](int row, int column) {
    return CSVParser::getIntArrayByString(rows.cell(row, column), ',');
  };
  std::vector<ItemList> days;
  // Reading ends at the first missing row, and days[0] is day 1.
  for (int row = kHeadings; rows[row]; ++row)
    days.push_back(pairItems(listAt(row, idColumn), listAt(row, idColumn + 1)));
  return days;
}

void playSounds(const ItemList& items) {
  const auto has = [&items](auto isWanted) { return std::ranges::any_of(items, isWanted, &CountedItem::id); };
  if (has([](int id) { return id == Item::diamond; })) audio_diamond();
  // Several items of other kinds still make one sound, since only their presence counts.
  if (has([](int id) { return id != Item::gold && id != Item::diamond && id != Item::fruit; })) audio_tool();
  if (has([](int id) { return id == Item::gold; })) audio_coin();
}

ItemList channelBonus() {
  constexpr int kFruit = 1000;
  // Other players get an empty list, so callers can grant or append it unasked.
  return Logic::isAliPrivilege() ? ItemList{{Item::fruit, kFruit}} : ItemList{};
}

void offerGiftWindows() {
  for (const int kind : {GiftKind::pack, GiftKind::item})
    PWManager::getInstance()->show(kind, GiftPosition::signedIn, 0, false);
}

}  // namespace day_rewards
