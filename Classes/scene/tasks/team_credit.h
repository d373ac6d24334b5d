#pragma once

#include <array>
#include <string>

#include "Classes/config/task_target.h"

class CfgSubTeamTaskInfo;

// What a member's work counts for his team, by the settings of ConfigTeamTask.
namespace team {

enum StageType { kTime = 1, kPoints, kLevel };

struct Credit {
  int amount = 0;  // seconds or points towards the stage's goal; 0 for a level, whose results are sent
  int value = 0;   // his contribution, by which the members are ranked
  std::string message;
};

// For all of his team energy, 1 to 3, when the team has collected so much.
Credit creditTime(const CfgSubTeamTaskInfo& stage, int collected, int energy, const std::string& member);
Credit creditPoints(const CfgSubTeamTaskInfo& stage, int collected, int energy, const std::string& member);

using Amounts = std::array<int, 3>;  // by the kinds that a level asks for

// Three kinds count in an order level and one in all others; the rest is 0.
Amounts goalsOf(const TaskTarget& target);
Credit creditLevel(const TaskTarget& target, const Amounts& done, const Amounts& results,
                   const std::string& member);

}  // namespace team
