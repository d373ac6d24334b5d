#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/config/table.h"

// A task with three goals, each with its rewards, that runs for a time.
class ConfigTaskTimeInfo {
 public:
  FIELDS_OF(ConfigTaskTimeInfo)
  FIELD(int, eventId, EventId, column(0))
  FIELD(int, type, eventType, column(1))
  FIELD(int, target, Target, column(2))
  FIELD(int, targetNum1, TargetNum1, column(3))
  VALUE(std::vector<int>, bonus1, column(4))
  VALUE(std::vector<int>, bonusNum1, column(5))
  FIELD(int, targetNum2, TargetNum2, column(6))
  VALUE(std::vector<int>, bonus2, column(7))
  VALUE(std::vector<int>, bonusNum2, column(8))
  FIELD(int, targetNum3, TargetNum3, column(9))
  VALUE(std::vector<int>, bonus3, column(10))
  VALUE(std::vector<int>, bonusNum3, column(11))
  FIELD(std::string, title, Title, column(12))
  FIELD(std::string, text, Text, column(13))
  FIELD(int64_t, timeStart, TimeStart, column(14))
  FIELD(int64_t, timeEnd, TimeEnd, column(15))

  void init(const table::Cells& values) { fields::readRow(*this, values); }
};

// The timed task of config/ConfigAtivityEvent.csv. The game takes its timed tasks from the server.
class ConfigTaskTime : public CSingleton<ConfigTaskTime> {
 public:
  bool loadData() {
    task.init(table::readSettings("config/ConfigAtivityEvent.csv"));
    return true;
  }

  ConfigTaskTimeInfo task;
};
