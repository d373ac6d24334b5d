#pragma once

#include <vector>

#include "logic/grants.h"

// What the three sign-in dialogs do with a day's items.
namespace day_rewards {

// Of a calendar's table: two rows of headings, then one for each day, with the counts right of the ids.
std::vector<ItemList> read(const char* table, int idColumn);

void playSounds(const ItemList& items);  // one for each kind; fruit is silent
ItemList channelBonus();                 // one store's privileged players get fruit with each day
void offerGiftWindows();

}  // namespace day_rewards
