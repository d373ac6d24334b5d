/*
 * Finds the rewards of the juice event for a rank, for collected juice, for stages and for the
 * capsule machines, and works out what the last event still owes. Tables of member pointers turn a
 * place into one of ConfigEvent's lists, and listAt answers a place outside its table with an
 * empty list. addActivityReward builds the owed entries anew, taking their contents from
 * getActivityRewardByLevel.
 */
#include <limits>
#include <span>

#include "Classes/config/config_event.h"
#include "logic/grants.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "logic/owed_rewards.h"
#include "logic/thresholds.h"
#include "net/requests/event_requests.h"

namespace {

// The settings number their lists; these tables put them in order.
using List = std::vector<int> ConfigEvent::*;
using E = ConfigEvent;
// This table and the two below belong together: the place of the range that holds a rank also
// picks its items and counts. A new range needs an entry at the same place in all three.
constexpr List kRankRanges[] = {&E::rankLevel1, &E::rankLevel2, &E::rankLevel3,
                                &E::rankLevel4, &E::rankLevel5, &E::rankLevel6};
constexpr List kRankItems[] = {&E::rankReward1, &E::rankReward2, &E::rankReward3,
                               &E::rankReward4, &E::rankReward5, &E::rankReward6};
constexpr List kRankCounts[] = {&E::rankNum1, &E::rankNum2, &E::rankNum3,
                                &E::rankNum4, &E::rankNum5, &E::rankNum6};
constexpr List kExchangeItems[] = {&E::rewardToolIds1, &E::rewardToolIds2, &E::rewardToolIds3,
                                   &E::rewardToolIds4, &E::rewardToolIds5};
constexpr List kExchangeCounts[] = {&E::rewardCounts1, &E::rewardCounts2, &E::rewardCounts3,
                                    &E::rewardCounts4, &E::rewardCounts5};
constexpr List kStageRewards[] = {&E::lvRewards0, &E::lvRewards1, &E::lvRewards2,
                                  &E::lvRewards3, &E::lvRewards4, &E::lvRewards5};
constexpr List kCapsuleItems[] = {&E::gashaponToolIds1, &E::gashaponToolIds2};
constexpr List kCapsuleCounts[] = {&E::gashaponToolCounts1, &E::gashaponToolCounts2};

// std::ssize is signed, so a negative place is compared as a negative number and refused.
bool isPlaceIn(const auto& list, int place) { return place >= 0 && place < std::ssize(list); }

std::vector<int> listAt(std::span<const List> lists, int place) {
  return isPlaceIn(lists, place) ? ConfigEvent::getInstance()->*lists[static_cast<size_t>(place)]
                                 : std::vector<int>();
}

}  // namespace

int juiceLevel(int juice) { return levelAmong(ConfigEvent::getInstance()->rewardScales, juice); }

// --- By rank ---

int Logic::getActivityRewardLevel(int rank) {
  // Both ends of a range belong to it, and the first match wins. If the second range is 2 to 3,
  // rank 3 gives level 2. Lists with fewer than two numbers are passed over.
  for (int place = 0; place < std::ssize(kRankRanges); ++place) {
    const std::vector<int> range = listAt(kRankRanges, place);
    if (range.size() >= 2 && range[0] <= rank && rank <= range[1]) return place + 1;
  }
  return -1;
}

std::vector<int> Logic::getActivityRewardId(int rank) {
  // Levels count from 1 and places from 0. A rank without a reward gives -1, thus place -2 and an
  // empty list.
  return listAt(kRankItems, getActivityRewardLevel(rank) - 1);
}
std::vector<int> Logic::getActivityRewardNum(int rank) {
  return listAt(kRankCounts, getActivityRewardLevel(rank) - 1);
}

// --- For juice, and for a run through the stages ---

std::vector<int> Logic::getRewardToolsById(int group) { return listAt(kExchangeItems, group); }
std::vector<int> Logic::getRewardNumById(int group) { return listAt(kExchangeCounts, group); }
std::vector<int> Logic::getActivityRewardById(int stage) { return listAt(kStageRewards, stage); }

Logic::Rewards Logic::getActivityReward(int stages) const {
  constexpr int kJuice = 1;
  Rewards byKind{{kJuice, 0}, {2, 0}, {3, 0}};
  for (int stage = 0; stage < stages && isPlaceIn(kStageRewards, stage); ++stage) {
    int kind = 0;
    // A count's position in its stage list is its kind, starting at 1. Stages with 5, 1, 2 and 5,
    // 0, 3 add up to 1 for kind 2 and 5 for kind 3.
    for (const int count : getActivityRewardById(stage)) byKind[++kind] += count;
  }
  // The sum for kind 1 is replaced, not added to.
  byKind[kJuice] = getJuiceCounts();
  return byKind;
}

// --- What the last event still owes ---

Logic::Rewards Logic::getActivityRewardByLevel(int kind) const {
  const int rank = actionInfo.getLastRank();
  if (kind == kOwedForRank)
    return countsByItem(pairItems(getActivityRewardId(rank), getActivityRewardNum(rank)));
  if (kind != kOwedForJuice) return {};
  Rewards sum;
  // A negative level counts as 0, so the loop ends at level 1 and group 0.
  const int granted = std::max(actionInfo.getLastRewardLevel(), 0);
  // Goes down from the level reached to the first one not yet granted: reached 4 and granted 2
  // sums groups 3 and 2. Equal items are added together.
  for (int level = juiceLevel(actionInfo.getLastTotalJuice()); level > granted; --level)
    for (const auto& [id, count] : pairItems(getRewardToolsById(level - 1), getRewardNumById(level - 1)))
      sum[id] += count;
  return sum;
}

bool owesRankReward(const Logic& logic) {
  constexpr int kLastRewardedRank = 50;
  const int rank = logic.getActivityLastRank();
  return rank >= 1 && rank <= kLastRewardedRank && logic.activityMedal.info.getRewardLiqu() == 0;
}

// Made anew with each of the event's records: another event may have ended, or its reward been taken.
void Logic::addActivityReward() {
  // Entries from the previous record go first, or the same reward would be owed twice.
  forgetOwedRewards(*this, OwedBy::juiceEvent);
  const auto owe = [this](int kind, int value) {
    oweReward(*this, OwedBy::juiceEvent, kind, value, getActivityRewardByLevel(kind));
  };
  const int juice = actionInfo.getLastTotalJuice();
  if (owesRankReward(*this)) owe(kOwedForRank, actionInfo.getLastRank());
  if (juiceLevel(juice) > actionInfo.getLastRewardLevel()) owe(kOwedForJuice, juice);
  tellOwedRewards(*this);
}

void Logic::nt_activityRewardSure(Done done) {
  setActivitySumbit(SubmitState::waiting);
  ActivityRewardReq().send(std::move(done), false);
}

// --- The capsule machines ---

int Logic::getNdjCost(int machine) {
  const std::vector<int>& costs = ConfigEvent::getInstance()->gashaponCost;
  // Machines count from 1. An unknown one costs the largest int, a price out of reach.
  return isPlaceIn(costs, machine - 1) ? costs[static_cast<size_t>(machine - 1)]
                                       : std::numeric_limits<int>::max();
}

std::pair<int, int> Logic::getNdjReward(int place, int machine) {
  const ItemList prizes = pairItems(listAt(kCapsuleItems, machine - 1), listAt(kCapsuleCounts, machine - 1));
  // The place counts from 0, unlike the machine; one without a prize gives item 0 with count 0.
  if (!isPlaceIn(prizes, place)) return {0, 0};
  const CountedItem& prize = prizes[static_cast<size_t>(place)];
  return {prize.id, prize.count};
}
