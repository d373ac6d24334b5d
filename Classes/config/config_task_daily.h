#pragma once

#include <string>

#include "Classes/config/table.h"

// A task that a day may bring.
class ConfigTaskDailyInfo {
 public:
  FIELDS_OF(ConfigTaskDailyInfo)
  FIELD(int, eventId, EventId, column(0))
  FIELD(int, type, eventType, column(1))
  FIELD(std::string, target, Target, column(2))
  FIELD(int, targetNum, TargetNum, column(3))  // done when this is reached
  FIELD(int, bonus, Bonus, column(4))          // the item that it gives
  FIELD(int, bonusNum, BonusNum, column(5))
  FIELD(std::string, title, Title, column(6))
  FIELD(std::string, text, Text, column(7))
  FIELD(int, priority, Priority, column(8))  // its weight when the tasks of a day are drawn
  FIELD(int, group, Group, column(10))       // a day has one task of each group
  // The player's highest levels with which it can be drawn
  VALUE(int, levelMin, unmapped)
  VALUE(int, levelMax, unmapped)

  void init(const table::Cells& cells);
};

// All daily tasks, from config/ConfigDailyEvent.csv.
class ConfigTaskDaily : public CSingleton<ConfigTaskDaily>, public table::Keyed<ConfigTaskDailyInfo> {
 public:
  bool loadData() { return load("config/ConfigDailyEvent.csv", &ConfigTaskDailyInfo::eventId); }
};
