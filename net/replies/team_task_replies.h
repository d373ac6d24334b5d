#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "net/default_msg.h"

class CfgSubTeamTaskInfo;
class CfgTeamTaskInfo;

// Teams of players who work on a task together, stage by stage. "gid" is always a team.

// The task of a team.
class TeamTask : public Serialization {
 public:
  FIELDS_OF(TeamTask)
  VALUE(int, id, required("id"))        // 0: none
  VALUE(int, subid, required("subid"))  // the stage, from 1
  // How far the stage is, by its kind: seconds, or energy (jing xue) and results of levels
  VALUE(int, ptime, required("ptime"))
  VALUE(int, pjx, required("pjx"))
  VALUE(std::string, gid, required("gid"))
  VALUE(int, time, required("time"))
  VALUE(std::string, pstage, required("pstage"))

  bool parsejson(JsonValue& value) override;

  std::array<int, 3> stages{};  // the fruit of each kind, which pstage has as "4#9#0"
};

class Group : public Serialization {
 public:
  FIELDS_OF(Group)
  VALUE(std::string, id, required("id"))  // empty: none
  VALUE(std::string, name, required("name"))
  VALUE(int, max, required("max"))      // most members
  VALUE(int, numb, required("numb"))    // members
  VALUE(int, state, required("state"))  // above 0: the team has started
  VALUE(int, time, required("time"))
  VALUE(std::string, leader, required("leader"))
  bool parsejson(JsonValue& value) override;
};

struct TaskReward {
  int kind = 0;  // 1: diamonds, 2: gold
  int amount = 0;
};

// Where the player stands with the team tasks.
class TaskListRsp : public ModelBase {
 public:
  FIELDS_OF(TaskListRsp)
  VALUE(TeamTask, ing, key("ing"))  // the running one
  VALUE(Group, group, key("group"))
  VALUE(std::vector<int>, finish, unmapped)  // ids of finished tasks

  bool parsejson(JsonValue& value) override;

  // To be collected; those for the first time a task was finished come on top.
  std::vector<TaskReward> reward;
  std::vector<TaskReward> firstreward;

  // Rows of the task tables; null for what these lack.
  std::vector<const CfgTeamTaskInfo*> getFinishTaskCfg() const;
  const CfgTeamTaskInfo* getIngTaskCfg() const;
  const CfgSubTeamTaskInfo* getIngSubTaskCfg(int unused = 0) const;

  bool isFinished(const CfgTeamTaskInfo* task) const;
  static bool isOpend(const CfgTeamTaskInfo* task, int level);
  static bool isLocked(const CfgTeamTaskInfo* task, int level) { return !isOpend(task, level); }
  bool isIngValid() const { return ing.id != 0 && !group.id.empty(); }
  bool isGroupFull() const { return isIngValid(); }  // whatever the number of members
  bool isGroupStart() const { return group.state > 0; }
  bool hasRewards() const { return !reward.empty(); }

  void setGroupStart();
  void setquit();
  void clearRewards();
};

class NewTaskRsp : public ModelBase {
 public:
  FIELDS_OF(NewTaskRsp)
  VALUE(TeamTask, task, key("task"))
  VALUE(Group, group, key("group"))
  VALUE(int, result, key(TAG_result))

  bool parsejson(JsonValue& value) override;
};

class JoinGroupRsp : public ModelBase {
 public:
  FIELDS_OF(JoinGroupRsp)
  VALUE(TeamTask, task, key("task"))
  VALUE(Group, group, required("group"))
  VALUE(int, result, key(TAG_result), 1)

  bool parsejson(JsonValue& value) override;
};

// The teams that can be joined.
class GroupListRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  std::map<std::string, Group> groups;  // by id
};

// The invitation (yao qing) that waits for an answer.
class GetGroupYqMsgRsp : public ModelBase {
 public:
  FIELDS_OF(GetGroupYqMsgRsp)
  VALUE(int, result, required(TAG_result))
  VALUE(int, type, required("type"))
  VALUE(std::string, msgid, required("msgid"))
  VALUE(std::string, optid, required("optid"))  // who invites
  VALUE(int, taskid, required("taskid"))
  VALUE(std::string, gid, required("gid"))

  bool parsejson(JsonValue& value) override;
};

// What the friends (hao you) do.
class TaskHyStateRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  std::map<std::string, int> states;  // by player
};

// How much a member of the team did.
class TaskRank : public Serialization {
 public:
  bool parsejson(JsonValue& value) override;

  std::string id;
  double rate = 0;
};

class TaskRankRsp : public ModelBase {
 public:
  FIELDS_OF(TaskRankRsp)
  VALUE(int, result, required(TAG_result), 1)
  VALUE(std::vector<TaskRank>, rank, key("rank"))

  bool parsejson(JsonValue& value) override;
};

class TaskSubmitRsp : public ModelBase {
 public:
  FIELDS_OF(TaskSubmitRsp)
  FIELD(int, result, Result, required(TAG_result))  // 1: refused
  VALUE(TeamTask, task, key("task"))

  bool parsejson(JsonValue& value) override;
};

// What the members of a team are told.
class TaskMsg : public Serialization {
 public:
  FIELDS_OF(TaskMsg)
  VALUE(std::string, id, required("id"))
  VALUE(int, time, required("time"))
  VALUE(std::string, msg, required("msg"))
  bool parsejson(JsonValue& value) override;
};

class TaskGroupMsgList : public ModelBase {
 public:
  FIELDS_OF(TaskGroupMsgList)
  VALUE(int, result, required(TAG_result), 1)
  VALUE(std::vector<TaskMsg>, messages, required("groupmsgstr"))
  bool parsejson(JsonValue& value) override;
};

class TaskRewardRsp : public ResultMsg {};
class TaskStartRsp : public DefaultMsg {};
class GroupYqMsgRspRsp : public DefaultMsg {};
class TaskGroupQuitRsp : public DefaultMsg {};
class TaskGroupKickRsp : public DefaultMsg {};
