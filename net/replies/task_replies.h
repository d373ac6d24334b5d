#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "net/default_msg.h"

// The tasks in the player's task book: three that change every day, and one that runs for a time.
// Server and save file speak the same JSON.

class TaskDailyInfo : public ModelBase {
 public:
  FIELDS_OF(TaskDailyInfo)
  FIELD(int, eventId, EventId, key("eventId"))  // in the table of daily tasks
  FIELD(int, targetNum, TargetNum, key("targetNum"))
  FIELD(int, liqu, Liqu, key("liqu"))  // 1: the reward was collected (ling qu)
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;

  // Whether the target is reached. A task that the table lacks never is, and counts nothing.
  bool isDone() const;
  bool addNum(int n);  // false when nothing was left to count
};

class TaskDaily : public DefaultMsg {
 public:
  FIELDS_OF(TaskDaily)
  FIELD(bool, dataChange, DataChange, unmapped)  // since the server last confirmed it
  VALUE(int64_t, time, key("time"))              // when the list was made, by the server's clock
  FIELD(int, newDay, NewDay, key("newday"))      // 1: the player has not seen the new list
  VALUE(std::vector<TaskDailyInfo>, tasks, key("task"))

  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;  // nothing for an empty list
  bool parselocal(const std::string& text) { return parseAs("TaskDaily::parselocal", text); }

  void changeNewDay(int n);
  bool confirmTime() const;  // whether the list is of today
  // Makes, saves and submits a new list when a full one is of another day; whether it did.
  bool taskFlush();
  // Up to three tasks for the player's level, each of another group, drawn by their priority.
  void createNewList();
  int getCompleteProcess() const;  // how many are done
};

class TaskDailyGetRsp : public ResultMsg {};

// A task with three targets, each with its reward: items and how many of each.
class TaskTimeConfigInfo {
 public:
  FIELDS_OF(TaskTimeConfigInfo)
  FIELD(int, eventId, EventId, key("eventId"), -1)  // -1: not known yet, -2: the server didn't say
  FIELD(int, type, eventType, key("eventType"))
  FIELD(std::string, target, Target, key("target"))
  FIELD(int, targetNum1, TargetNum1, key("targetNum1"))
  VALUE(std::vector<int>, bonus1, key("bonus1"))
  VALUE(std::vector<int>, bonusNum1, key("bonusNum1"))
  FIELD(int, targetNum2, TargetNum2, key("targetNum2"))
  VALUE(std::vector<int>, bonus2, key("bonus2"))
  VALUE(std::vector<int>, bonusNum2, key("bonusNum2"))
  FIELD(int, targetNum3, TargetNum3, key("targetNum3"))
  VALUE(std::vector<int>, bonus3, key("bonus3"))
  VALUE(std::vector<int>, bonusNum3, key("bonusNum3"))
  FIELD(std::string, title, Title, key("title"))
  FIELD(std::string, text, Text, key("text"))
  FIELD(int64_t, timeStart, TimeStart, key("timeStart"))  // by the server's clock
  FIELD(int64_t, timeEnd, TimeEnd, key("timeEnd"))
};

class TaskTimeConfigRsp : public DefaultMsg {
 public:
  bool parsejson(JsonValue& value) override;

  TaskTimeConfigInfo info;
};

// How far the player is with it.
class TaskTime : public DefaultMsg {
 public:
  FIELDS_OF(TaskTime)
  FIELD(int, eventId, EventId, key("eventId"))
  FIELD(int, targetNum, TargetNum, key("targetNum"))
  VALUE(int, liqu1, key("liqu1"))  // 1: the reward of that target was collected
  VALUE(int, liqu2, key("liqu2"))
  VALUE(int, liqu3, key("liqu3"))
  FIELD(bool, dataChange, DataChange, unmapped)  // since the server last confirmed it
  bool parsejson(JsonValue& value) override;
  bool encodejson(JsonAllocator& allocator, JsonValue& object) override;
  bool parselocal(const std::string& text) { return parseAs("TaskTime::parselocal", text); }

  bool addTarget(int n);  // up to the last target; false when that was reached before
  void createNewList();   // starts the configured task from 0
  // The reward of a target, from 0.
  static std::vector<int> getRewardId(int target);
  static std::vector<int> getRewardNum(int target);
};

class TaskTimeGetRsp : public ResultMsg {};
