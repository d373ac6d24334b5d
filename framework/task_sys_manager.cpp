/*
 * Builds the tasks from the table and then sets each one's progress from QMUserDefault.
 * completeOneStage() changes the progress in memory and sends a message; saveInfo() writes it
 * back. Call init() once and before saveInfo(), since it appends to the list.
 */
#include "framework/task_sys_manager.h"

#include <algorithm>

#include "framework/csv_parser.h"
#include "framework/main_handler.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"

namespace {

// The name is the only link to the saved progress: a task renamed in the table starts again at 0.
std::string progressKey(const TaskItemInfo& task) { return "task_" + task.name; }

void setField(TaskItemInfo& task, const std::string& heading, const std::string& cell) {
  if (heading == "Name") {
    task.name = cell;
  } else if (heading == "Group") {
    task.group = cell;
  } else if (heading == "ActGoto") {
    task.actGoto = cell;
  } else if (heading == "Desc") {
    task.desc = cell;
  } else if (heading == "Stage") {
    task.stage = leadingInt(cell);
  } else if (heading.starts_with("Rwd")) {
    // The whole heading is the key, so new reward columns need no change here. Other unknown
    // headings are ignored.
    task.rwd[heading] = leadingInt(cell);
  }
}

}  // namespace

void TaskItemInfo::completeOneStage() {
  // With three stages, the first two calls send kTaskStageDone, the third kTaskDone, and a fourth
  // ends here.
  if (curStage >= stage) return;
  ++curStage;
  const int what = curStage < stage ? Message::kTaskStageDone : Message::kTaskDone;
  MainHandler::sendMessage(MainHandler::obtainMessage(what, 0, 0, this));
}

void TaskSysManager::init() {
  _loadTaskItemsFromConfig();
  for (const auto& task : tasks_) {
    task->curStage = QMUserDefault::getInstance()->getIntegerForKey(progressKey(*task), 0);
  }
}

void TaskSysManager::saveInfo() const {
  for (const auto& task : tasks_) {
    QMUserDefault::getInstance()->setIntegerForKey(progressKey(*task), task->curStage);
  }
  QMUserDefault::getInstance()->save();
}

void TaskSysManager::_loadTaskItemsFromConfig() {
  const CSVParser table("config/Tasks.csv");
  const CSVParser::Row* headings = table[0];
  for (int i = 1; const CSVParser::Row* row = table[i]; ++i) {
    auto task = engine::Held<TaskItemInfo>::adopt(new TaskItemInfo);
    // A short row leaves its last fields at their defaults; cells beyond the headings are dropped.
    const size_t cells = std::min(headings->size(), row->size());
    for (size_t j = 0; j < cells; ++j) setField(*task, (*headings)[j], (*row)[j]);
    tasks_.push_back(std::move(task));
  }
}
