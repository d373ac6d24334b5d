#pragma once

#include <string>
#include <vector>

#include "net/replies/task_replies.h"
#include "net/requests/request.h"

// Team tasks, the player's own tasks, and medals. "gid" is a team.

struct TaskListReq : Request<TaskListReq, Command::teamTasks> {
  FIELDS_OF(TaskListReq)
  VALUE(int, taskid, key("taskid"))  // always 0: all tasks
};
struct NewTaskReq : Request<NewTaskReq, Command::createTeam> {
  FIELDS_OF(NewTaskReq)
  FIELD(int, taskid, taskid, key("taskid"))
  FIELD(std::string, name, name, key("name"))     // of the new team
  FIELD(std::string, optid, optid, key("optid"))  // who is invited, with "," between them
};
struct GroupListReq : Request<GroupListReq, Command::openTeams> {
  FIELDS_OF(GroupListReq)
  VALUE(int, taskid, key("taskid"))
  VALUE(std::string, optid, key("optid"))  // always empty
};
struct JoinGroupReq : Request<JoinGroupReq, Command::joinTeam> {
  FIELDS_OF(JoinGroupReq)
  VALUE(std::string, gid, key("gid"))
};
struct TaskStartReq : Request<TaskStartReq, Command::startTeamTask> {
  FIELDS_OF(TaskStartReq)
  VALUE(std::string, gid, key("gid"))
};
struct GetGroupYqMsgReq : Request<GetGroupYqMsgReq, Command::teamInvitation> {};  // the invitation (yao qing)
struct GroupYqMsgRspReq : Request<GroupYqMsgRspReq, Command::answerTeamInvitation> {
  FIELDS_OF(GroupYqMsgRspReq)
  VALUE(std::string, msgid, key("msgid"))
  VALUE(int, type, key("type"))  // the answer
};
struct TaskHyStateReq : Request<TaskHyStateReq, Command::friendsTeamStates> {};
struct TaskRankReq : Request<TaskRankReq, Command::teamRank> {
  FIELDS_OF(TaskRankReq)
  VALUE(std::string, gid, key("gid"))
};
// What the player did for the task.
struct TaskSubmitReq : Request<TaskSubmitReq, Command::submitTeamProgress> {
  FIELDS_OF(TaskSubmitReq)
  VALUE(int, taskid, key("taskid"))
  VALUE(int, subid, key("subid"))
  VALUE(int, ptime, key("ptime"))
  VALUE(int, pjx, key("pjx"))
  VALUE(int, value, key("value"))
  VALUE(std::string, msg, key("msg"))

  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  std::vector<int> stages;  // up to three
};
struct TaskRewardReq : Request<TaskRewardReq, Command::takeTeamReward> {
  FIELDS_OF(TaskRewardReq)
  VALUE(int, taskid, key("taskid"))  // always 0
};
struct TaskGroupMsgListReq : Request<TaskGroupMsgListReq, Command::teamMessages> {
  FIELDS_OF(TaskGroupMsgListReq)
  VALUE(std::string, gid, key("gid"))
};
struct TaskGroupQuitReq : Request<TaskGroupQuitReq, Command::quitTeam> {
  FIELDS_OF(TaskGroupQuitReq)
  VALUE(std::string, gid, key("gid"))
};
struct TaskGroupKickReq : Request<TaskGroupKickReq, Command::kickFromTeam> {
  FIELDS_OF(TaskGroupKickReq)
  VALUE(std::string, gid, key("gid"))
  VALUE(std::string, optid, unmapped)  // who must go; the protocol has no place for it
};

// --- The player's own tasks. As elsewhere here, the one with "Get" asks for what the other submits ---

struct TaskDailyReq : Request<TaskDailyReq, Command::submitDailyTasks> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  TaskDaily tasks;
};
struct TaskDailyGetReq : Request<TaskDailyGetReq, Command::dailyTasks> {};
struct TaskTimeReq : Request<TaskTimeReq, Command::submitTimedTask> {
  bool encode(JsonAllocator& allocator, JsonValue& body) override;

  TaskTime task;
};
struct TaskTimeGetReq : Request<TaskTimeGetReq, Command::timedTask> {};
struct TaskTimeConfigReq : Request<TaskTimeConfigReq, Command::timedTaskConfig> {};

struct GameMedalSubmitReq : Request<GameMedalSubmitReq, Command::submitMedals> {
  FIELDS_OF(GameMedalSubmitReq)
  VALUE(std::string, medal, key("medal"))  // "3#0", as in GameMedal
};
struct GameMedalGetReq : Request<GameMedalGetReq, Command::medals> {};
