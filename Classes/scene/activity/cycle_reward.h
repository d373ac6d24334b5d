#pragma once

#include <functional>

#include "logic/grants.h"

// The reward for the player's place in a finished cycle, which the rank dialog and the mail both offer.
// Every step may come after the screen that began the claim has gone: pass callbacks through whileOpen().
namespace cycle_reward {

// Real goods, for which the player leaves a phone number. They never get into the bag.
constexpr bool isPrize(int item) { return item >= 501 && item <= 505; }

enum class Mode { plain = 1, afterShare = 2 };  // with any other value nothing can be claimed
Mode mode();

// Whether nothing is left to claim: the reward was taken, and a prize in it has its phone number. The answer
// to a claim may have come when nobody could be led to the phone page any more.
bool isSettled(int cycle, const ItemList& items);

// Asks whether the server has the phone number, shares if the mode wants it, and submits the claim. Once
// that is confirmed the items are granted and the cycle is marked as taken, in the mail too. A player who
// still waits sees them, and is led to the phone page for a prize; onTaken is called then.
void claim(int cycle, ItemList items, Mode mode, std::function<void()> onTaken);

}  // namespace cycle_reward
