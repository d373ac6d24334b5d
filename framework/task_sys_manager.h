#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/counted.h"

// A task with several stages. The player's progress only grows.
struct TaskItemInfo : engine::Counted {
  std::string name;  // also names its saved progress
  std::string group;
  std::string desc;
  std::map<std::string, int> rwd;  // reward column of the table -> amount
  int stage = 0;                   // how many there are
  std::string actGoto;
  int curStage = 0;  // how many are done

  // Tells all message receivers (Message::kTaskStageDone, or kTaskDone after the last stage).
  // Does nothing once the task is done. The progress lasts after TaskSysManager::saveInfo().
  void completeOneStage();
};

// The tasks of "config/Tasks.csv", in the order of the file. Engine thread only.
class TaskSysManager {
 public:
  void init();
  void saveInfo() const;

  const std::vector<engine::Held<TaskItemInfo>>& tasks() const { return tasks_; }

 private:
  void _loadTaskItemsFromConfig();

  // Held one by one: a message on its way keeps its task alive.
  std::vector<engine::Held<TaskItemInfo>> tasks_;
};
