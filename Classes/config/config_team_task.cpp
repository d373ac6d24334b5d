/*
 * Loads the team tasks, their stages and the team settings, and sorts the tasks into open and
 * locked ones for a tree level. Minutes from the files become seconds while loading, so the code
 * that reads the fields gets seconds. Stages are read before tasks, because each task takes its
 * max from them.
 */
#include "Classes/config/config_team_task.h"

namespace {

constexpr int kMinute = 60;

}  // namespace

void CfgTeamTaskInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  time *= kMinute;
  // Stays 1 for a task without stages; loadData() replaces it for the others.
  max = 1;
}

void CfgSubTeamTaskInfo::init(const table::Cells& cells) {
  fields::readRow(*this, cells);
  if (type == 1) goal *= kMinute;
}

bool ConfigTeamTask::loadData() {
  std::map<int, int> lastStages;  // by task
  for (CfgSubTeamTaskInfo& stage : table::readList<CfgSubTeamTaskInfo>("config/SubTeamTaskConfig.csv")) {
    // Each row overwrites the one before, so the last row of a task decides, not its highest
    // number.
    lastStages[stage.id] = stage.sid;
    // Stage 2 of task 3 gets the key 302. Stage numbers must stay below 100, or the keys of two
    // tasks would meet.
    stages.add(stage.id * 100 + stage.sid, std::move(stage));
  }
  for (CfgTeamTaskInfo& task : table::readList<CfgTeamTaskInfo>("config/TeamTaskConfig.csv")) {
    if (const auto last = lastStages.find(task.id); last != lastStages.end()) task.max = last->second;
    tasks.add(task.id, std::move(task));
  }
  fields::readRow(*this, table::readSettings("config/ConfigTeam.csv", table::kHeadings));
  for (int* seconds : {&cuttime1, &cuttime2, &cuttime3}) *seconds *= kMinute;
  return true;
}

std::vector<const CfgTeamTaskInfo*> ConfigTeamTask::getTeamTaskByLv(int level) const {
  std::vector<const CfgTeamTaskInfo*> open;
  for (const auto& [id, task] : tasks.records()) {
    if (task.lv <= level) open.push_back(&task);
  }
  return open;
}

std::vector<const CfgTeamTaskInfo*> ConfigTeamTask::getLockTeamTaskByLv(int level) const {
  std::vector<const CfgTeamTaskInfo*> locked;
  for (const auto& [id, task] : tasks.records()) {
    if (task.lv > level) locked.push_back(&task);
  }
  return locked;
}
