#pragma once

#include <vector>

#include "Classes/config/table.h"

// What a day of signing in gives.
class LoginRewardInfo {
 public:
  FIELDS_OF(LoginRewardInfo)
  FIELD(int, day, Day, column(0))
  FIELD(int, type, Type, column(2))
  FIELD(std::vector<int>, toolIds, RewardType, column(1))
  FIELD(std::vector<int>, counts, RewardValue, column(3))

  void init(const table::Cells& cells);
};

// Two weeks of rewards, of which the second repeats, from config/ConfigLogin.csv.
class ConfigLogin : public CSingleton<ConfigLogin> {
 public:
  void loadDate() { days_ = table::readList<LoginRewardInfo>("config/ConfigLogin.csv"); }
  // By the days signed in before, from 0. Null when the table lacks a day of the two weeks.
  const LoginRewardInfo* getLoginRewardInfo(int index) const;

 private:
  std::vector<LoginRewardInfo> days_;
};
