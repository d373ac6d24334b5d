#pragma once

#include "Classes/config/table.h"

// What waits on a level of the tree's map.
class CfgStageRewardinfo {
 public:
  FIELDS_OF(CfgStageRewardinfo)
  FIELD(int, stage, Stage, column(1))
  FIELD(int, toolId, Reward, column(2))
  FIELD(int, count, Num, column(3))

  void init(const table::Cells& cells) { fields::readRow(*this, cells); }
};

// All of them by level, from config/ConfigTreeReward.csv.
class ConfigStageReward : public CSingleton<ConfigStageReward>, public table::Keyed<CfgStageRewardinfo> {
 public:
  bool loadData() { return load("config/ConfigTreeReward.csv", &CfgStageRewardinfo::stage); }
  const CfgStageRewardinfo* getRewardInfo(int stage) const { return find(stage); }
};
