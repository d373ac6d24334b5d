/*
 * Keeps the state of the team's tasks and of the player's own daily and timed tasks in step with
 * the server. Team replies mostly replace what Logic holds, while the task book prefers the
 * progress on this device and takes the server's only where there is none. The timed task and its
 * configuration come in separate replies, so each handler compares its part with the other's and
 * starts the task anew when the event ids differ. ofTasks hands out the handlers for good replies
 * and for failures.
 */
#include "logic/claims.h"
#include "logic/replies/common.h"

// The tasks of the player's team, and those in his own task book.

namespace replies {
namespace {

// --- The team ---

void teamCreated(Logic& logic, const NewTaskRsp& reply) {
  logic.taskList.ing = reply.task;
  logic.taskList.group = reply.group;
  // Messages and ranks still belong to the team before, so they are emptied along with the change.
  logic.taskGroupMsgs.messages.clear();
  logic.taskRank.rank.clear();
}

Ending teamJoined(Logic& logic, const JoinGroupRsp& reply) {
  if (reply.result != 0) return reply.result;
  logic.taskList.ing = reply.task;
  logic.taskList.group = reply.group;
  return kDone;
}

Ending teamRank(Logic& logic, const TaskRankRsp& reply) {
  logic.taskRank = reply;
  return reply.result;
}

Ending teamMessages(Logic& logic, const TaskGroupMsgList& reply) {
  logic.taskGroupMsgs = reply;
  return reply.result;
}

// A refusal does not come here: its record can't be read.
Ending teamProgress(Logic& logic, const TaskSubmitRsp& reply) {
  constexpr int kNextStage = 3;
  const bool isOver = reply.getResult() == 2 || reply.getResult() == 4;
  // The comparison must come before the next assignment, after which both ids would be equal. A
  // change of subid from 4 to 5 with result 0 returns 3, but with result 2 or 4 the result itself
  // is returned.
  const bool stageChanged = reply.task.subid != logic.taskList.ing.subid;
  logic.taskList.ing = reply.task;
  return stageChanged && !isOver ? kNextStage : reply.getResult();
}

Ending teamRewardTaken(Logic& logic, const TaskRewardRsp& reply) {
  if (reply.getResult() == 0) claims::pay(logic, Claim::teamTasks);
  return reply.getResult();
}

// --- The task book ---

void tellIfClaimable(Logic& logic) {
  if (logic.judgeOfTaskComplet()) logic.dispatchEventDelay(Event::taskClaimable, 0);
}

void restartTimedTask(Logic& logic) {
  logic.taskTime.createNewList();
  logic.saveTimeTaskData();
}

void dailyTasksSubmitted(Logic& logic, const TaskDailyGetRsp& reply) {
  // After a refusal the change mark stays as it was.
  if (reply.getResult() == 0) logic.taskDaily.setDataChange(false);
}

void dailyTasks(Logic& logic, const TaskDaily& reply) {
  // A list that is already here wins, and the reply is dropped before the submit state is touched.
  if (!logic.taskDaily.tasks.empty()) return;
  // The server has no list either, so a new one is made on the device. It is not checked for
  // claimable tasks, unlike one that came from the server.
  if (reply.tasks.empty()) {
    logic.taskDaily.createNewList();
  } else {
    logic.taskDaily = reply;
    tellIfClaimable(logic);
  }
  logic.setActivitySumbit(SubmitState::tasks);
}

void timedTaskSubmitted(Logic& logic, const TaskTimeGetRsp& reply) {
  if (reply.getResult() == 0) logic.taskTime.setDataChange(false);
}

void timedTask(Logic& logic, const TaskTime& reply) {
  // A target of 0 stands for no task here; otherwise the local task is kept and the reply ignored.
  if (logic.taskTime.getTargetNum() == 0) logic.taskTime = reply;
  const int running = logic.taskTimeConfig.info.getEventId();
  // An event id below 1 gives nothing to compare with, so the task stays. With event 7 running and
  // a task from event 6, the task is started anew and saved.
  if (running >= 1 && logic.taskTime.getEventId() != running) restartTimedTask(logic);
  tellIfClaimable(logic);
}

void timedTaskFailed(Logic& logic, int) { restartTimedTask(logic); }

void timedTaskConfig(Logic& logic, const TaskTimeConfigRsp& reply) {
  logic.taskTimeConfig.info = reply.info;
  // This is the same comparison from the other side, for a configuration that arrives after the
  // task. With no task begun, the id is below 1 and nothing restarts.
  const int begun = logic.taskTime.getEventId();
  if (begun >= 1 && begun != reply.info.getEventId()) restartTimedTask(logic);
  tellIfClaimable(logic);
}

void timedTaskConfigFailed(Logic& logic, int) {
  constexpr int kServerDidNotSay = -2;
  // Being below 1, this value makes timedTask skip its comparison, so a failed configuration does
  // not throw away a running task.
  logic.taskTimeConfig.info.setEventId(kServerDidNotSay);
}

constexpr Handler kGood[] = {
    {Command::teamTasks, keep<&Logic::taskList>},
    {Command::createTeam, with<teamCreated>},
    {Command::openTeams, keep<&Logic::groupList>},
    {Command::joinTeam, with<teamJoined>},
    {Command::teamInvitation, keep<&Logic::groupInvites>},
    {Command::teamRank, with<teamRank>},
    {Command::submitTeamProgress, with<teamProgress>},
    {Command::takeTeamReward, with<teamRewardTaken>},
    {Command::teamMessages, with<teamMessages>},
    {Command::submitDailyTasks, with<dailyTasksSubmitted>},
    {Command::dailyTasks, with<dailyTasks>},
    {Command::submitTimedTask, with<timedTaskSubmitted>},
    {Command::timedTask, with<timedTask>},
    {Command::timedTaskConfig, with<timedTaskConfig>},
};

constexpr FailureHandler kFailed[] = {
    {Command::timedTask, timedTaskFailed},
    {Command::timedTaskConfig, timedTaskConfigFailed},
};

}  // namespace

Family ofTasks() { return {kGood, kFailed}; }

}  // namespace replies
