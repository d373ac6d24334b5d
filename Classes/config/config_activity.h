#pragma once

#include <string>
#include <vector>

#include "Classes/config/table.h"

// Settings of an activity, from activity/config/ActivityConfig.csv. The game takes those of its
// activities from the server.
class ConfigActivity : public CSingleton<ConfigActivity> {
 public:
  struct TimeData {  // dates as "20190301"
    std::string begin;
    std::string end;
  };

  FIELDS_OF(ConfigActivity)
  FIELD(TimeData, actyTime, ActyTime, column(0))
  FIELD(int, rankMode, RankMode, column(1))
  FIELD(std::vector<std::vector<int>>, vecRankRange, VecRankRange,
        column(2))  // best and worst rank of each bracket
  FIELD(std::vector<std::vector<int>>, vecRewardID, VecRewardID, column(3))
  FIELD(std::vector<std::vector<int>>, vecRewardNum, VecRewardNum, column(4))
  FIELD(int, accountCycle, AccountCycle, column(5))  // of the rank rewards
  FIELD(int, actyMode, ActyMode, column(6))
  FIELD(int, levelMode, LevelMode, column(7))
  FIELD(std::vector<int>, levelMaps, LevelMaps, column(8))
  FIELD(int, freeTimes, FreeTimes, column(9))  // plays
  FIELD(int, timesMax, TimesMax, column(10))
  FIELD(std::vector<int>, timesGetChannel, TimesGetChannel, column(11))  // the ways to get more plays
  FIELD(std::vector<std::vector<int>>, timesGetCost, TimesGetCost, column(12))
  FIELD(std::vector<int>, timesGetMax, TimesGetMax, column(13))
  FIELD(int, reliveMode, ReliveMode, column(14))
  FIELD(int, reliveMax, ReliveMax, column(15))
  FIELD(int, toolMode, ToolMode, column(16))
  FIELD(std::vector<int>, toolUseMax, ToolUseMax, column(17))
  FIELD(int, endRewardMode, EndRewardMode, column(18))
  FIELD(std::vector<std::vector<int>>, rankcontent, Rankcontent,
        column(19))  // one rank, or best and worst, for each bracket
  FIELD(int, ranknum, Ranknum, column(20))
  FIELD(int, revicedaynum, Revicedaynum, column(21))  // revives
  FIELD(std::vector<int>, toolUseDay, ToolUseDay, column(22))
  FIELD(std::vector<std::vector<int>>, endreward, Endreward, column(23))  // items of each outcome of the draw
  FIELD(std::vector<std::vector<int>>, endrewardCount, EndrewardCount, column(24))
  FIELD(std::vector<int>, endrewardProb, EndrewardProb, column(25))  // their weights
  FIELD(int, reviceRewardType, ReviceRewardType, column(26))

  void loadDate() { init(table::readSettings("activity/config/ActivityConfig.csv")); }
  void init(const table::Cells& values);  // too few change nothing
};
