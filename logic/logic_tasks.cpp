/*
 * Keeps the daily tasks and the timed task: fetches them, counts progress, marks rewards as taken
 * and tells the screens when something can be claimed or nothing is left. Progress and taken
 * rewards are saved at once, with the data marked as changed before the write. Handing them in to
 * the server is a separate step, done by the two submit methods.
 */
#include <algorithm>

#include "Classes/config/config_task_daily.h"
#include "framework/names/switches.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "net/requests/task_requests.h"

namespace {

constexpr size_t kTasksOfDay = 3;
constexpr int kNotKnownYet = -1;  // the timed task's id

// The three targets of the timed task: the count of each, and whether its reward was taken.
struct Target {
  int TaskTimeConfigInfo::*count;
  int TaskTime::*taken;
};
constexpr Target kTargets[] = {{&TaskTimeConfigInfo::targetNum1, &TaskTime::liqu1},
                               {&TaskTimeConfigInfo::targetNum2, &TaskTime::liqu2},
                               {&TaskTimeConfigInfo::targetNum3, &TaskTime::liqu3}};

template <class TaskRequest>
bool sendIfOn(const Logic& logic) {
  // With the switch off nothing is sent, and the caller learns it from the false.
  const bool isOn = logic.buttonControl.isOpen(Switch::tasks);
  if (isOn) TaskRequest().send(false);
  return isOn;
}

// Call this after the reward's flag is set, because judgeOfTaskComplet reads the flags to see
// whether another reward still waits.
void rewardTaken(Logic& logic) {
  if (!logic.judgeOfTaskComplet()) logic.dispatchEventDelay(Event::noTaskClaimable, 0);
}

}  // namespace

const ConfigTaskDailyInfo* Logic::getTaskInfo(int id) { return ConfigTaskDaily::getInstance()->find(id); }

bool Logic::saveDailyTaskData() {
  taskDaily.setDataChange(true);
  return __savefile(SaveKind::dailyTasks);
}

bool Logic::saveTimeTaskData() {
  taskTime.setDataChange(true);
  return __savefile(SaveKind::timedTask);
}

// --- The server ---

bool Logic::nt_getDailyTask() { return sendIfOn<TaskDailyGetReq>(*this); }
bool Logic::nt_getTimeTask() { return sendIfOn<TaskTimeGetReq>(*this); }
void Logic::nt_getTimeTaskConfig() { TaskTimeConfigReq().send(false); }

void Logic::nt_submitDailyTask() {
  TaskDailyReq request;
  request.tasks = taskDaily;
  request.send(false);
}

void Logic::nt_submitTimeTask() {
  TaskTimeReq request;
  request.task = taskTime;
  request.send(false);
}

// True once the daily tasks and the timed task's configuration are both there. Otherwise it asks
// for what is lacking and returns false, so the caller has to try again after the answers.
bool Logic::JoinTaskPage() {
  const bool lacksConfig = taskTimeConfig.info.getEventId() == kNotKnownYet;
  if (!taskDaily.tasks.empty() && !lacksConfig) return true;
  if (lacksConfig) nt_getTimeTaskConfig();
  // A count of 0 may mean no progress or no answer yet, so it is asked for again; it does not hold
  // up the page by itself.
  if (taskTime.getTargetNum() == 0) nt_getTimeTask();
  if (taskDaily.tasks.empty()) nt_getDailyTask();
  return false;
}

// --- Rewards ---

void Logic::dailyTaskComplet(int place) {
  if (place < 0 || place >= std::ssize(taskDaily.tasks)) return;
  taskDaily.tasks[static_cast<size_t>(place)].setLiqu(1);
  saveDailyTaskData();
  rewardTaken(*this);
}

void Logic::timeTaskComplet(int target) {
  if (target < 0 || target >= std::ssize(kTargets)) return;
  taskTime.*kTargets[target].taken = 1;
  saveTimeTaskData();
  rewardTaken(*this);
}

bool Logic::judgeOfTaskComplet() const {
  // Without the configuration or the full set of daily tasks the answer is false, so partly loaded
  // data never announce a reward.
  if (taskTimeConfig.info.getEventId() < 0 || taskDaily.tasks.size() != kTasksOfDay) return false;
  const auto dailyWaits = [](const TaskDailyInfo& task) { return task.isDone() && task.getLiqu() == 0; };
  const auto timedWaits = [this](const Target& target) {
    // Targets are judged separately: with a count of 12 and targets of 10, 20 and 30, only the
    // first can wait, until its flag is set.
    return taskTime.getTargetNum() >= taskTimeConfig.info.*target.count && taskTime.*target.taken == 0;
  };
  return std::ranges::any_of(taskDaily.tasks, dailyWaits) || std::ranges::any_of(kTargets, timedWaits);
}

bool Logic::judgeOfDailyAllComplet() const {
  return taskDaily.tasks.size() == kTasksOfDay &&
         std::ranges::all_of(taskDaily.tasks, [](const TaskDailyInfo& task) { return task.getLiqu() != 0; });
}

// --- The timed task ---

// Of the targets that one count passes, only the highest gets its banner.
void Logic::timeTaskCount(int n) {
  const TaskTimeConfigInfo& config = taskTimeConfig.info;
  if (config.getEventId() < 1 || !taskTime.addTarget(n)) return;
  const int64_t count = taskTime.getTargetNum();
  // `count - n` is the count before this step, so a target passes only in the step that crosses
  // it. With a target of 10, going from 8 to 11 passes, and going on to 12 does not.
  const auto passes = [&](int target) { return count >= target && count - n < target; };
  // Tested from the top down, so that one large step reports the highest target. The third is
  // compared with the count alone, without asking whether this step crossed it.
  const int reached = count >= config.getTargetNum3()  ? 3
                      : passes(config.getTargetNum2()) ? 2
                      : passes(config.getTargetNum1()) ? 1
                                                       : 0;
  if (reached != 0) {
    dispatchEventDelay(Event::taskClaimable, 0);
    reached == 3 ? screenHooks().showDailyTaskTip(config.getTitle(), reached)
                 : screenHooks().showLimitTaskTip(reached);
  }
  // Every count that addTarget accepts is saved, whether or not it reached a target.
  saveTimeTaskData();
}

// Both ends belong to the period. It is measured with the estimated server time, not the device's
// clock.
bool Logic::limitOfTaskTime() const {
  return taskTimeConfig.info.getTimeStart() <= getAutotime() &&
         getAutotime() <= taskTimeConfig.info.getTimeEnd();
}
