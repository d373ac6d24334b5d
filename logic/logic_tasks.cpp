#include "Classes/config/config_task_daily.h"
#include "logic/logic.h"

const ConfigTaskDailyInfo* Logic::getTaskInfo(int id) { return ConfigTaskDaily::getInstance()->find(id); }

bool Logic::saveDailyTaskData() {
  constexpr int kDailyTasks = 11;
  taskDaily.setDataChange(true);
  return __savefile(kDailyTasks);
}

bool Logic::saveTimeTaskData() {
  constexpr int kTimedTask = 12;
  taskTime.setDataChange(true);
  return __savefile(kTimedTask);
}
