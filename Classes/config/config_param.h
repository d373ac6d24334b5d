#pragma once

#include <vector>

#include "Classes/config/table.h"

// The numbers by which the whole game is tuned, from config/ConfigSystem.csv. The lists that
// belong together have one entry for each place.
class ConfigParam : public CSingleton<ConfigParam> {
 public:
  FIELDS_OF(ConfigParam)
  FIELD(int, speed1s, Speed1s, column(0))
  FIELD(int, speed2s, Speed2s, column(1))
  FIELD(int, speed3s, Speed3s, column(2))
  // How much a level passed with one, two or three stars lets the tree grow, in tenths
  FIELD(int, height1s, Height1s, column(3))
  FIELD(int, height2s, Height2s, column(4))
  FIELD(int, height3s, Height3s, column(5))
  FIELD(int, rainInterval, Raininterval, column(6))
  FIELD(int, lightTimes, lighttimes, column(7))
  FIELD(int, lightAdd, Lightadd, column(8))
  FIELD(int, cloudInterval, Cloudinterval, column(9))
  FIELD(int, defaultSpeed, DefaultSpeed, column(10))
  // Prices of the three boosters that can be taken into a level
  FIELD(int, price1, Price1, column(11))
  FIELD(int, price2, Price2, column(12))
  FIELD(int, price3, Price3, column(13))
  FIELD(int, rainAcc, RainAcc, column(14))
  FIELD(int, enegyMax, EnegyMax, column(15))
  FIELD(int, enegyCost, EnegyCost, column(16))  // of a level
  FIELD(int, enegyTime, EnegyTime, column(17))  // seconds until a life is back
  FIELD(int, lvLimit, LvLimit, column(18))      // highest level of the tree
  FIELD(int, videoReviveLimit, VideoReviveLimit, column(19))
  FIELD(std::vector<int>, shareRewardIds, ShareRewardIds, column(20))
  FIELD(std::vector<int>, shareRewardCounts, ShareRewardCounts, column(21))
  FIELD(std::vector<int>, inviteLvs, InviteLvs, column(22))  // levels that a friend must reach
  FIELD(std::vector<int>, inviteRewards, InviteRewards, column(23))
  FIELD(int, inviteeReward, InviteeReward, column(24))  // diamonds for who was invited
  FIELD(int, enegySend, EnegySend, column(25))
  FIELD(std::vector<int>, shareLvs, ShareLvs, column(26))    // levels after which a share is offered
  FIELD(std::vector<int>, dailyTask, DailyTask, column(27))  // item and count for a day's tasks
  FIELD(int, treeupPrice, TreeupPrice, column(28))

  void init(const table::Cells& values);
  bool loadData();
};
