/*
 * Reads the server's replies about team tasks and answers questions on the player's own team and
 * task. Some replies are plain field reads; others split packed texts, fill maps or insist on
 * certain objects. TaskListRsp carries the lasting state: parsing fills it, the getters turn its
 * ids into rows of the task tables, and setGroupStart(), setquit() and clearRewards() change only
 * this local copy.
 */
#include "net/replies/team_task_replies.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "Classes/config/config_team_task.h"
#include "framework/numbers.h"
#include "net/entries.h"

READS_ITS_FIELDS(Group)
READS_ITS_FIELDS(TaskMsg)
READS_ITS_FIELDS(TaskGroupMsgList)

bool GetGroupYqMsgRsp::parsejson(JsonValue& value) { return fields::readJson(*this, value) && result == 0; }

bool TeamTask::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value)) return false;
  const std::vector<int> numbers = splitNumbers(pstage, "#");
  // Copies at most three numbers: "4#9#0" gives 4, 9, 0, while "4#9" leaves the third stage as it
  // was.
  std::copy_n(numbers.begin(), std::min(numbers.size(), stages.size()), stages.begin());
  return true;
}

// --- TaskListRsp ---

namespace {

// "2#500,1#3"; what is no pair is left out.
void addRewards(const std::string& text, std::vector<TaskReward>& rewards) {
  for (const auto& entry : splitEntries(text))
    if (entry.size() == 2) rewards.push_back({leadingInt(entry[0]), leadingInt(entry[1])});
}

}  // namespace

bool TaskListRsp::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  std::string finished, rewards, firstRewards;
  getJsonValue(value, "finish", finished);
  const std::vector<int> ids = splitNumbers(finished, "#");
  // Ids and rewards are appended, not replaced, so a list starts empty only in a new object.
  finish.insert(finish.end(), ids.begin(), ids.end());
  // The first time brings rewards on top of the others, never alone.
  if (getJsonValue(value, "reward", rewards) && !rewards.empty()) {
    addRewards(rewards, reward);
    getJsonValue(value, "firstreward", firstRewards);
    addRewards(firstRewards, firstreward);
  }
  return true;
}

std::vector<const CfgTeamTaskInfo*> TaskListRsp::getFinishTaskCfg() const {
  std::vector<const CfgTeamTaskInfo*> tasks;
  for (const int id : finish) tasks.push_back(ConfigTeamTask::getInstance()->getTeamTaskinfo(id));
  return tasks;
}

const CfgTeamTaskInfo* TaskListRsp::getIngTaskCfg() const {
  return ConfigTeamTask::getInstance()->getTeamTaskinfo(ing.id);
}

const CfgSubTeamTaskInfo* TaskListRsp::getIngSubTaskCfg(int) const {
  // The key of a stage is task * 100 + stage: task 12 at stage 3 gives 1203. The product is taken
  // in 64 bits so that it cannot overflow an int.
  const int64_t key = int64_t{ing.id} * 100 + ing.subid;
  return ConfigTeamTask::getInstance()->getSubTeamTaskinfo(static_cast<int>(key));
}

bool TaskListRsp::isFinished(const CfgTeamTaskInfo* task) const {
  // Needs a row: getFinishTaskCfg() and getIngTaskCfg() can give null, which must not be passed on
  // to here.
  return std::ranges::count(finish, task->getId()) > 0;
}

bool TaskListRsp::isOpend(const CfgTeamTaskInfo* task, int level) { return task->getLv() <= level; }

void TaskListRsp::setGroupStart() {
  group.state = 1;
  // Stage 1 makes getIngSubTaskCfg() look up the first stage, such as 1201 for task 12.
  ing.subid = 1;
}

void TaskListRsp::setquit() {
  // Without these ids isIngValid() is false. Finished tasks and uncollected rewards stay.
  group.id.clear();
  ing.id = 0;
  ing.gid.clear();
}

void TaskListRsp::clearRewards() {
  reward.clear();
  firstreward.clear();
}

// --- The other replies. A task or team must be there, but may lack some of its values, except
// where the team is required. ---

bool NewTaskRsp::parsejson(JsonValue& value) {
  return fields::readJson(*this, value) && findMember(value, "task") && findMember(value, "group");
}

bool JoinGroupRsp::parsejson(JsonValue& value) {
  return fields::readJson(*this, value) && findMember(value, "task");
}

bool TaskSubmitRsp::parsejson(JsonValue& value) {
  // A refusal fails the whole read, even when the reply has its task.
  return fields::readJson(*this, value) && result != 1 && findMember(value, "task");
}

bool GroupListRsp::parsejson(JsonValue& value) {
  JsonValue list;
  if (!getJsonArray(value, "groups", list)) return true;
  for (JsonValue& element : list.GetArray()) {
    Group group;
    // A team that cannot be read is skipped, and of two with the same id the first stays.
    if (group.parsejson(element)) groups.emplace(group.id, group);
  }
  return true;
}

bool TaskHyStateRsp::parsejson(JsonValue& value) {
  if (!value.IsArray()) return true;
  for (const JsonValue& element : value.GetArray()) {
    std::string id;
    int state = 0;
    getJsonValue(element, "state", state);
    // An entry without an id is dropped; one without a state counts as 0.
    if (getJsonValue(element, "id", id)) states.emplace(id, state);
  }
  return true;
}

bool TaskRank::parsejson(JsonValue& value) {
  getJsonValue(value, "id", id);
  const JsonValue* number = findMember(value, "rate");
  // Whole numbers pass too, and GetDouble() converts them; anything else leaves rate at 0.
  if (number && number->IsNumber()) rate = number->GetDouble();
  return true;
}

bool TaskRankRsp::parsejson(JsonValue& value) {
  fields::readJson(*this, value);  // no ranking without a result
  return true;
}
