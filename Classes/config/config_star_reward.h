#pragma once

#include <vector>

#include "Classes/config/table.h"

// A step of the star rewards: due when the player's stars reach its number.
class CfgStarRewardinfo {
 public:
  FIELDS_OF(CfgStarRewardinfo)
  FIELD(int, id, Id, unmapped)  // 1 for the first step
  FIELD(int, star, Star, column(0))
  FIELD(int, starPre, StarPre, unmapped)  // stars of the step before; 0 for the first
  std::vector<int> rewardIds;             // items, with the count at the same place
  std::vector<int> rewardCounts;

  void init(const table::Cells& cells);
};

// All steps in their order, from config/ConfigStarReward.csv.
class ConfigStarReward : public CSingleton<ConfigStarReward> {
 public:
  bool loadData();
  const CfgStarRewardinfo* getStarRewardinfo(int step) const;  // from 1; null outside the list
  const std::vector<CfgStarRewardinfo>& records() const { return records_; }

 private:
  std::vector<CfgStarRewardinfo> records_;
};
