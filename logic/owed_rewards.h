#pragma once

#include <map>

class Logic;

// Rewards for what is over wait in the mail box (Logic::xtRewards) until the player takes them.

enum class OwedBy { juiceEvent = 1, activity = 2 };
inline constexpr int kOwedForRank = 1, kOwedForJuice = 2;  // the juice event's levels

// The level tells the rewards of one source apart, and each is listed once. The value is the rank or amount
// that it is for.
void oweReward(Logic& logic, OwedBy source, int level, int value, std::map<int, int> countsByItem);
void forgetOwedRewards(Logic& logic, OwedBy source);
void tellOwedRewards(Logic& logic);  // tells the screens, when there are any
