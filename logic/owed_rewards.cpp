/*
 * Keeps the list of rewards waiting in the mail box, adding one only if no equal one is there and
 * dropping those of a source together. Adding sends no event, so the screens hear of it through
 * tellOwedRewards().
 */
#include "logic/owed_rewards.h"

#include <algorithm>
#include <utility>

#include "logic/logic.h"

void oweReward(Logic& logic, OwedBy source, int level, int value, std::map<int, int> countsByItem) {
  XtReward reward;
  reward.setId(static_cast<int>(source));
  reward.setLevel(level);
  reward.value = value;
  reward.rewards = std::move(countsByItem);
  if (std::ranges::count(logic.xtRewards, reward) == 0) logic.xtRewards.push_back(std::move(reward));
}

void forgetOwedRewards(Logic& logic, OwedBy source) {
  const auto isFromSource = [source](const XtReward& owed) { return OwedBy(owed.getId()) == source; };
  if (std::erase_if(logic.xtRewards, isFromSource) > 0) logic.dispatchEventDelay(Event::systemMailChanged, 0);
}

void tellOwedRewards(Logic& logic) {
  if (!logic.xtRewards.empty()) logic.dispatchEventDelay(Event::systemMailChanged, 0);
}
