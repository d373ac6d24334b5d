/*
 * Loads the steps of the star rewards in file order, numbers them from 1 and gives each the star
 * count of the step before it.
 */
#include "Classes/config/config_star_reward.h"

#include "framework/numbers.h"

void CfgStarRewardinfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // Unlike the lists of other tables, these skip empty pieces and don't know brackets.
  rewardIds = splitNumbers(CSVParser::cell(cells, 2), ",");
  rewardCounts = splitNumbers(CSVParser::cell(cells, 3), ",");
}

bool ConfigStarReward::loadData() {
  records_ = table::readList<CfgStarRewardinfo>("config/ConfigStarReward.csv");
  int id = 0;
  int before = 0;
  for (CfgStarRewardinfo& step : records_) {
    step.id = ++id;
    // Stars of 10, 30 and 60 in the rows give starPre 0, 10 and 30.
    step.starPre = std::exchange(before, step.star);
  }
  return true;
}

const CfgStarRewardinfo* ConfigStarReward::getStarRewardinfo(int step) const {
  // Step 1 lies at index 0, so the range is checked before 1 is taken off.
  return step >= 1 && static_cast<size_t>(step) <= records_.size() ? &records_[step - 1] : nullptr;
}
