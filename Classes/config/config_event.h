#pragma once

#include <vector>

#include "Classes/config/table.h"

// The settings of the juice event, from config/ConfigEvent.csv. Lists of items and of their counts
// have one entry for each item.
class ConfigEvent : public CSingleton<ConfigEvent> {
 public:
  FIELDS_OF(ConfigEvent)
  // Lives: at the start, and how many more there are of each kind
  FIELD(int, defaultTimes, DefaultTimes, column(0))
  FIELD(int, shareTimes, ShareTimes, column(1))
  FIELD(int, fruitTimes, FruitTimes, column(2))
  FIELD(int, fruitPrice, FruitPrice, column(3))
  FIELD(int, diamondTimes, DiamondTimes, column(4))
  FIELD(std::vector<int>, diamondPrices, DiamondPrices, column(5))
  // The exchange: the juice of each of its five levels, and what they give
  FIELD(std::vector<int>, rewardScales, RewardScales, column(6))
  FIELD(std::vector<int>, rewardToolIds1, RewardToolIds1, column(7))
  FIELD(std::vector<int>, rewardCounts1, RewardCounts1, column(8))
  FIELD(std::vector<int>, rewardToolIds2, RewardToolIds2, column(9))
  FIELD(std::vector<int>, rewardCounts2, RewardCounts2, column(10))
  FIELD(std::vector<int>, rewardToolIds3, RewardToolIds3, column(11))
  FIELD(std::vector<int>, rewardCounts3, RewardCounts3, column(12))
  FIELD(std::vector<int>, rewardToolIds4, RewardToolIds4, column(13))
  FIELD(std::vector<int>, rewardCounts4, RewardCounts4, column(14))
  FIELD(std::vector<int>, rewardToolIds5, RewardToolIds5, column(15))
  FIELD(std::vector<int>, rewardCounts5, RewardCounts5, column(16))
  // The two capsule machines (gashapon): the juice that a play costs, and the prizes with their
  // weights
  FIELD(std::vector<int>, gashaponCost, GashaponCost, column(17))
  FIELD(std::vector<int>, gashaponToolIds1, GashaponToolIds1, column(18))
  FIELD(std::vector<int>, gashaponToolCounts1, GashaponToolCounts1, column(19))
  FIELD(std::vector<int>, gashaponToolProbs1, GashaponToolProbs1, column(20))
  FIELD(std::vector<int>, gashaponToolIds2, GashaponToolIds2, column(21))
  FIELD(std::vector<int>, gashaponToolCounts2, GashaponToolCounts2, column(22))
  FIELD(std::vector<int>, gashaponToolProbs2, GashaponToolProbs2, column(23))
  // The stages: their maps, the most juice that a level drops (the first number), and the rewards
  FIELD(std::vector<int>, lvRewards0, LvRewards0, column(24))
  FIELD(std::vector<int>, lvMaps1, LvMaps1, column(25))
  FIELD(std::vector<int>, lvDropMax1, LvDropMax1, column(26))
  FIELD(std::vector<int>, lvRewards1, LvRewards1, column(27))
  FIELD(std::vector<int>, lvMaps2, LvMaps2, column(28))
  FIELD(std::vector<int>, lvDropMax2, LvDropMax2, column(29))
  FIELD(std::vector<int>, lvRewards2, LvRewards2, column(30))
  FIELD(std::vector<int>, lvMaps3, LvMaps3, column(31))
  FIELD(std::vector<int>, lvDropMax3, LvDropMax3, column(32))
  FIELD(std::vector<int>, lvRewards3, LvRewards3, column(33))
  FIELD(std::vector<int>, lvMaps4, LvMaps4, column(34))
  FIELD(std::vector<int>, lvDropMax4, LvDropMax4, column(35))
  FIELD(std::vector<int>, lvRewards4, LvRewards4, column(36))
  FIELD(std::vector<int>, lvMaps5, LvMaps5, column(37))
  FIELD(std::vector<int>, lvDropMax5, LvDropMax5, column(38))
  FIELD(std::vector<int>, lvRewards5, LvRewards5, column(39))
  FIELD(int, videoTime, VideoTime, column(40))
  FIELD(std::vector<int>, medalNum, MedalNum, column(41))  // medals for each of the five medal levels
  // The ranking: best and worst rank of each bracket, and what it gives
  FIELD(std::vector<int>, rankLevel1, RankLevel1, column(42))
  FIELD(std::vector<int>, rankReward1, RankReward1, column(43))
  FIELD(std::vector<int>, rankNum1, RankNum1, column(44))
  FIELD(std::vector<int>, rankLevel2, RankLevel2, column(45))
  FIELD(std::vector<int>, rankReward2, RankReward2, column(46))
  FIELD(std::vector<int>, rankNum2, RankNum2, column(47))
  FIELD(std::vector<int>, rankLevel3, RankLevel3, column(48))
  FIELD(std::vector<int>, rankReward3, RankReward3, column(49))
  FIELD(std::vector<int>, rankNum3, RankNum3, column(50))
  FIELD(std::vector<int>, rankLevel4, RankLevel4, column(51))
  FIELD(std::vector<int>, rankReward4, RankReward4, column(52))
  FIELD(std::vector<int>, rankNum4, RankNum4, column(53))
  FIELD(std::vector<int>, rankLevel5, RankLevel5, column(54))
  FIELD(std::vector<int>, rankReward5, RankReward5, column(55))
  FIELD(std::vector<int>, rankNum5, RankNum5, column(56))
  FIELD(std::vector<int>, rankLevel6, RankLevel6, column(57))
  FIELD(std::vector<int>, rankReward6, RankReward6, column(58))
  FIELD(std::vector<int>, rankNum6, RankNum6, column(59))

  // May be called again at any time. A file that lacks settings changes nothing.
  void loadDate() { init(table::readSettings("config/ConfigEvent.csv")); }
  void init(const table::Cells& values);
};
