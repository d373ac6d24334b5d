#pragma once

#include <algorithm>
#include <utility>

#include "logic/logic.h"

// Rewards for what is over wait in the mail box (Logic::xtRewards) until the player takes them.

enum class OwedBy { juiceEvent = 1, activity = 2 };

// The level tells the rewards of one source apart, and each is listed once. The value is the rank or amount
// that it is for.
inline void oweReward(Logic& logic, OwedBy source, int level, int value, Logic::Rewards items) {
  XtReward reward;
  reward.setId(static_cast<int>(source));
  reward.setLevel(level);
  reward.value = value;
  reward.rewards = std::move(items);
  if (std::ranges::count(logic.xtRewards, reward) == 0) logic.xtRewards.push_back(std::move(reward));
}

inline void tellOwedRewards(Logic& logic) {
  if (!logic.xtRewards.empty()) logic.dispatchEventDelay(Event::systemMailChanged, 0);
}
