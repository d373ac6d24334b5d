/*
 * Sends the requests of the team tasks, from founding and joining a team to results, invitations
 * and leaving. Nearly all just fill in a request and send it, without dealing with the answer
 * here. The reward is the exception: it goes through claims, together with the goods it should
 * bring.
 */
#include "framework/names/items.h"
#include "framework/numbers.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "net/requests/task_requests.h"

namespace {

template <class TeamRequest>
void sendAbout(const std::string& gid) {
  TeamRequest request;
  request.gid = gid;
  request.send(false);
}

// Adds up both reward lists for each kind in the table; other kinds are left out. Diamonds of 5 in
// one list and 10 in the other give 15, and gold is still listed, with 0.
ItemList rewardsOf(const TaskListRsp& tasks) {
  constexpr std::pair<int, int> kItems[] = {{1, Item::diamond}, {2, Item::gold}};  // by the kind of reward
  ItemList items;
  for (const auto& [kind, item] : kItems) {
    int sum = 0;
    for (const auto* rewards : {&tasks.reward, &tasks.firstreward})
      for (const TaskReward& reward : *rewards)
        if (reward.kind == kind) sum = sumWithin(sum, reward.amount);
    items.push_back({item, sum});
  }
  return items;
}

}  // namespace

void Logic::nt_tasklist() { TaskListReq().send(false); }
void Logic::nt_getgroupmsg() { GetGroupYqMsgReq().send(false); }
void Logic::nt_taskhystate() { TaskHyStateReq().send(false); }
void Logic::nt_taskreward() {
  // The goods are worked out from taskList before the request goes out, so the list must have
  // arrived by then. The `done` that claims hands over has to reach the request, as it is the link
  // back to the claim.
  claims::send(*this, {.kind = Claim::teamTasks, .goods = rewardsOf(taskList)},
               [](Done done) { TaskRewardReq().send(std::move(done), false); });
}

void Logic::nt_joinGroup(const std::string& gid) { sendAbout<JoinGroupReq>(gid); }
void Logic::nt_taststart(const std::string& gid) { sendAbout<TaskStartReq>(gid); }
void Logic::nt_grouprank(const std::string& gid) { sendAbout<TaskRankReq>(gid); }
void Logic::nt_groupmsglist(const std::string& gid) { sendAbout<TaskGroupMsgListReq>(gid); }
void Logic::nt_groupquit(const std::string& gid) { sendAbout<TaskGroupQuitReq>(gid); }

void Logic::nt_newgroup(int taskid, const std::string& name, const Ids& invited) {
  NewTaskReq request;
  request.settaskid(taskid);
  request.setname(name);
  // The ids travel as one text, separated by commas.
  request.setoptid(gen_ids_sharp(invited));
  request.send(false);
}

void Logic::nt_grouplist(int taskid) {
  GroupListReq request;
  request.taskid = taskid;
  request.send(false);
}

void Logic::nt_groupmsgrsp(const std::string& msgid, int answer) {
  GroupYqMsgRspReq request;
  request.msgid = msgid;
  request.type = answer;
  request.send(false);
}

void Logic::nt_tasksubmit(int taskid, int subid, const std::string& msg, int value, int ptime, int pjx,
                          int count, int s1, int s2, int s3) {
  TaskSubmitReq request;
  request.taskid = taskid;
  request.subid = subid;
  request.ptime = ptime;
  request.pjx = pjx;
  request.value = value;
  request.msg = msg;
  request.stages = {s1, s2, s3};
  // Only the first `count` stages are kept: a count of 2 with 40, 50 and 60 sends 40 and 50. Any
  // count outside 1 to 3 sends none.
  request.stages.resize(count >= 1 && count <= 3 ? static_cast<size_t>(count) : 0);
  request.send(false);
}

void Logic::nt_groupkick(const std::string& gid, const std::string& member) {
  TaskGroupKickReq request;
  request.gid = gid;
  request.optid = member;
  request.send(false);
}
