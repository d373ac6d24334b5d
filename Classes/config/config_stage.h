#pragma once

#include <array>
#include <map>
#include <vector>

#include "framework/fields.h"

// Settings of one level as config/ConfigStage.json has them: lists are texts, as "1;2;3".
struct StageInfo {
  FIELDS_OF(StageInfo)
  VALUE(int, level, key("Level"))
  VALUE(std::vector<int>, elementTypes, key("ElementType"))
  VALUE(std::vector<int>, starScores, key("StarScores"))
  VALUE(int, stepLimit, key("StepLimit"))
  VALUE(int, levelType, key("LevelType"))
  VALUE(std::vector<std::vector<int>>, targetTypes, key("TargetType"))  // "1,2;3", or a single number
  VALUE(std::vector<std::vector<int>>, targetCounts, key("TargetNum"))
  VALUE(std::vector<int>, bossAttackTypes, key("BossAttackType"))
  VALUE(std::vector<int>, bossAttackCounts, key("BossAttackNum"))
  VALUE(std::vector<int>, bossAttackRates, key("BossAttackRate"))
  using Pair = std::array<int, 2>;
  VALUE(Pair, bombDrop, key("BombDrop"))
  VALUE(int, bombLimit, key("BombLimit"))
  VALUE(Pair, timeBombDrop, key("TimeBombDrop"))
  VALUE(int, timeBombLimit, key("TimeBombLimit"))
  VALUE(Pair, timeBombTime, key("TimeBombTime"))
};

// Level settings by level. The levels of the game come from the level tables; nothing loads this.
class ConfigStage {
 public:
  bool loadData();  // false for a file that is no JSON
  const StageInfo* getStageInfoByID(int level) const;

 private:
  std::map<int, StageInfo> stages_;
};
