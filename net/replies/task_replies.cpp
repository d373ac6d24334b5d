/*
 * Runs the daily tasks and the timed task: draws a day's list, counts progress and tells which
 * rewards belong to which step. Stored tasks hold an event id and a count, while targets are
 * looked up in the configuration through Logic whenever they are needed. taskFlush() is the daily
 * entry point: it compares days, has createNewList() draw anew, then saves, submits and announces
 * the result.
 */
#include "net/replies/task_replies.h"

#include <algorithm>

#include "Classes/config/config_task_daily.h"
#include "framework/names/events.h"
#include "framework/numbers.h"
#include "framework/weighted_draw.h"
#include "logic/logic.h"

READS_ITS_FIELDS(TaskDailyInfo)
WRITES_ITS_FIELDS(TaskDailyInfo)
READS_ITS_FIELDS(TaskTime)
WRITES_ITS_FIELDS(TaskTime)

bool TaskTimeConfigRsp::parsejson(JsonValue& value) { return fields::readJson(info, value); }

namespace {

constexpr size_t kTasksOfDay = 3;

// Days of the server's clock, in its own time zone.
int64_t dayOf(int64_t time) { return time / 86400; }

}  // namespace

// --- Daily tasks ---

bool TaskDailyInfo::isDone() const {
  const ConfigTaskDailyInfo* task = Logic::getTaskInfo(eventId);
  // An event id that the configuration doesn't know is never done.
  return task && targetNum >= task->getTargetNum();
}

bool TaskDailyInfo::addNum(int n) {
  const ConfigTaskDailyInfo* task = Logic::getTaskInfo(eventId);
  // False means that nothing was counted, because the task is unknown or already at its target.
  if (!task || targetNum >= task->getTargetNum()) return false;
  // The sum stops at the target: 4 plus 3 with a target of 5 gives 5.
  targetNum = sumWithin(targetNum, n, std::numeric_limits<int>::min(), task->getTargetNum());
  return true;
}

bool TaskDaily::parsejson(JsonValue& value) {
  tasks.clear();
  return fields::readJson(*this, value);
}

bool TaskDaily::encodejson(JsonAllocator& allocator, JsonValue& object) {
  return tasks.empty() || fields::writeJson(*this, allocator, object);
}

void TaskDaily::changeNewDay(int n) {
  newDay = n;
  dataChange = true;
}

// Compares whole days, not a span of 24 hours: 86399 and 86400 are one second apart but fall on
// days 0 and 1.
bool TaskDaily::confirmTime() const { return dayOf(Logic::getInstance()->getAutotime()) == dayOf(time); }

bool TaskDaily::taskFlush() {
  // A list of any other length than three is left alone, an empty one included.
  if (tasks.size() != kTasksOfDay || confirmTime()) return false;
  createNewList();
  Logic& logic = *Logic::getInstance();
  logic.saveDailyTaskData();
  logic.sumbitDailyTask();
  logic.dispatchEventDelay(Event::dailyTasksRenewed, 0);
  return true;
}

void TaskDaily::createNewList() {
  Logic& logic = *Logic::getInstance();
  tasks.clear();
  // Stamps the list with today, which makes confirmTime() true and keeps taskFlush() from renewing
  // it again the same day.
  time = logic.getAutotime();

  // A player at level 0 draws from the tasks for level 1.
  const int level = std::max(logic.player.getToplv(), 1);
  std::vector<const ConfigTaskDailyInfo*> open;
  for (const auto& [id, task] : ConfigTaskDaily::getInstance()->records())
    if (task.levelMin <= level && level <= task.levelMax) open.push_back(&task);

  while (tasks.size() < kTasksOfDay && !open.empty()) {
    // Rebuilt for each draw, because open shrinks and the drawn index has to fit both lists.
    std::vector<int> weights;
    for (const ConfigTaskDailyInfo* task : open) weights.push_back(task->getPriority());
    const int drawn = weightedDraw(weights);
    if (drawn < 0) break;
    // Refers to the table's record, not to the pointer in open, and so outlives the erasing below.
    const ConfigTaskDailyInfo& task = *open[static_cast<size_t>(drawn)];
    tasks.emplace_back().setEventId(task.getEventId());
    // Removes the drawn task with its whole group, so no two tasks of a day share a group. If the
    // groups run out, the day has fewer than three tasks.
    std::erase_if(open, [&task](const auto* other) { return other->getGroup() == task.getGroup(); });
  }
  changeNewDay(1);
  logic.dispatchEventDelay(Event::taskClaimable, 0);
}

int TaskDaily::getCompleteProcess() const {
  return static_cast<int>(std::ranges::count_if(tasks, &TaskDailyInfo::isDone));
}

// --- The timed task ---

namespace {

const TaskTimeConfigInfo& configured() { return Logic::getInstance()->taskTimeConfig.info; }

}  // namespace

bool TaskTime::addTarget(int n) {
  // The third target is the end of the scale. With 30 there, 28 plus 5 gives 30, and later calls
  // return false.
  const int last = configured().getTargetNum3();
  if (targetNum >= last) return false;
  targetNum = sumWithin(targetNum, n, std::numeric_limits<int>::min(), last);
  return true;
}

void TaskTime::createNewList() {
  // Progress and the three liqu values go back to 0 together, and the event is taken from the
  // present configuration.
  targetNum = liqu1 = liqu2 = liqu3 = 0;
  dataChange = true;
  eventId = configured().getEventId();
}

std::vector<int> TaskTime::getRewardId(int target) {
  const TaskTimeConfigInfo& task = configured();
  // Targets count from 0, the configured bonuses from 1: target 2 gives bonus3. Any other number
  // gives an empty list, and getRewardNum() maps its targets the same way.
  if (target == 0) return task.bonus1;
  if (target == 1) return task.bonus2;
  return target == 2 ? task.bonus3 : std::vector<int>();
}

std::vector<int> TaskTime::getRewardNum(int target) {
  const TaskTimeConfigInfo& task = configured();
  if (target == 0) return task.bonusNum1;
  if (target == 1) return task.bonusNum2;
  return target == 2 ? task.bonusNum3 : std::vector<int>();
}
