/*
 * Checks the team task replies: the running task and its group, the rewards, the table rows behind
 * the ids, and the lists of groups, states, messages and ranks. Task and group are read value by
 * value, and a task stops at the first value it misses, keeping what it held for the rest. The
 * replies differ in how much they demand, so several tests run one body through different types.
 * The table test fills a shared config object and replaces it at the end.
 */
#include "net/replies/team_task_replies.h"

#include "Classes/config/config_team_task.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

constexpr const char* kTask = R"({"id":3,"subid":2,"ptime":60,"pjx":7,"gid":"g","time":9,"pstage":"4##9"})";
// The missing pjx comes before gid in the reading order, so gid is not reached although it is
// present.
constexpr const char* kCutTask = R"({"id":3,"subid":2,"ptime":60,"gid":"g"})";
constexpr const char* kGroup = R"({"id":"g","name":"n","max":5,"numb":2,"state":0,"time":1,"leader":"l"})";

std::string body(const std::string& members, const char* task = kTask, const char* group = kGroup) {
  // The members must be empty or end with a comma, since "task" follows directly.
  return "{" + members + R"("task":)" + task + R"(,"group":)" + group + "}";
}

std::vector<std::pair<int, int>> pairs(const std::vector<TaskReward>& rewards) {
  std::vector<std::pair<int, int>> all;
  for (const TaskReward& reward : rewards) all.emplace_back(reward.kind, reward.amount);
  return all;
}

TEST(TaskListRsp, ReadsTheTaskOfTheTeam) {
  TaskListRsp list;
  // This value shows that stages not named by the reply are left alone.
  list.ing.stages[2] = 5;
  EXPECT_TRUE(
      readBody(list, R"({"finish":"3##7#","ing":)" + std::string(kTask) + R"(,"group":)" + kGroup + "}"));
  EXPECT_THAT(list.finish, ElementsAre(3, 7));
  // Empty pieces are skipped, so "4##9" fills the first two stages and the preset 5 remains in the
  // third.
  EXPECT_THAT(list.ing.stages, ElementsAre(4, 9, 5));
  EXPECT_EQ(list.ing.pjx, 7);
  EXPECT_EQ(list.group.leader, "l");

  // The text "x" counts as a missing subid, so the ptime of 1 is not read. A group that is no
  // object leaves the old one in place.
  EXPECT_TRUE(readBody(list, R"({"ing":{"id":8,"subid":"x","ptime":1},"group":[1]})"));
  EXPECT_EQ(list.ing.id, 8);
  EXPECT_EQ(list.ing.ptime, 60) << "the reading ends at the first missing value";
  EXPECT_EQ(list.group.id, "g");
}

TEST(TaskListRsp, RewardsArePairs) {
  // The first rewards are taken just when there are ordinary rewards. A lone "2" gives no pair,
  // while "x#1" becomes kind 0 with amount 1.
  const struct {
    const char* members;
    std::vector<std::pair<int, int>> rewards, firstRewards;
  } cases[] = {
      {R"("reward":"2#500,,1#3","firstreward":"1#5")", {{2, 500}, {1, 3}}, {{1, 5}}},
      {R"("reward":"","firstreward":"1#5")", {}, {}},
      {R"("firstreward":"1#5")", {}, {}},
      {R"("reward":"2,2#5#6,2##5,x#1")", {{2, 5}, {0, 1}}, {}},
      {R"("reward":7)", {}, {}},
  };
  for (const auto& c : cases) {
    TaskListRsp list;
    EXPECT_TRUE(readBody(list, "{" + std::string(c.members) + "}"));
    EXPECT_EQ(pairs(list.reward), c.rewards) << c.members;
    EXPECT_EQ(pairs(list.firstreward), c.firstRewards) << c.members;
    EXPECT_EQ(list.hasRewards(), !c.rewards.empty());
    list.clearRewards();
    EXPECT_FALSE(list.hasRewards());
  }
}

TEST(TaskListRsp, KnowsWhereTheTeamStands) {
  TaskListRsp list;
  EXPECT_FALSE(list.isIngValid());
  list.ing.id = 3;
  // The running task and the group must carry the same id for the task to be valid.
  list.ing.gid = list.group.id = "g";
  list.group.numb = 1;
  list.group.max = 5;
  EXPECT_TRUE(list.isIngValid());
  EXPECT_TRUE(list.isGroupFull());
  EXPECT_FALSE(list.isGroupStart());
  // Starting the group also puts the running task on subid 1.
  list.setGroupStart();
  EXPECT_TRUE(list.isGroupStart());
  EXPECT_EQ(list.ing.subid, 1);
  list.setquit();
  EXPECT_FALSE(list.isIngValid());
  EXPECT_TRUE(list.isGroupStart()) << "only the ids are forgotten";
}

TEST(TaskListRsp, FindsItsRowsInTheTables) {
  const DataFolder data;
  // Both tables begin with two heading lines. The second table is searched by task id and subid
  // together, here 3 and 2.
  data.put("config/TeamTaskConfig.csv", "h\nh\n1,a,10\n3,b,20\n");
  data.put("config/SubTeamTaskConfig.csv", "h\nh\n3,2,1,5,stage\n");
  renew<ConfigTeamTask>().loadData();
  TaskListRsp list;
  list.finish = {1, 999};
  list.ing.id = 3;
  list.ing.subid = 2;
  const auto* first = ConfigTeamTask::getInstance()->getTeamTaskinfo(1);
  // An unknown id such as 999 keeps its place as a null pointer, so callers have to check each
  // entry.
  EXPECT_THAT(list.getFinishTaskCfg(), ElementsAre(first, nullptr));
  EXPECT_EQ(list.getIngTaskCfg()->getName(), "b");
  EXPECT_EQ(list.getIngSubTaskCfg()->getName(), "stage");
  EXPECT_TRUE(list.isFinished(first));
  EXPECT_FALSE(list.isFinished(list.getIngTaskCfg()));
  // The row's 10 is the level that opens it: 10 is enough, 9 is not.
  EXPECT_TRUE(list.isOpend(first, 10));
  EXPECT_TRUE(list.isLocked(first, 9));
  // The largest int as a task id must end in an ordinary miss with a null pointer.
  list.ing.id = std::numeric_limits<int>::max();
  EXPECT_EQ(list.getIngSubTaskCfg(), nullptr);
  renew<ConfigTeamTask>();
}

TEST(TeamTaskReplies, NeedTheirParts) {
  const struct {
    std::string body;
    bool creates, joins, submits;
    int result;
  } cases[] = {
      {body(R"("result":5,)"), true, true, true, 5},
      {body(R"("result":1,)"), true, true, false, 1},
      {body(R"("result":5,)", kCutTask), true, true, true, 5},
      {body(R"("result":5,)", "7"), true, true, true, 5},
      {body(R"("result":5,)", kTask, R"({"id":"g"})"), true, false, true, 5},
      {R"({"result":5,"task":{}})", false, false, true, 5},
      {R"({"result":5,"group":{}})", false, false, false, 5},
  };
  for (const auto& c : cases) {
    NewTaskRsp created;
    JoinGroupRsp joined;
    TaskSubmitRsp submitted;
    EXPECT_EQ(readBody(created, c.body), c.creates) << c.body;
    // The result is read before the parts are checked, so it is there even when the reply is
    // refused.
    EXPECT_EQ(created.result, c.result);
    EXPECT_EQ(readBody(joined, c.body), c.joins) << c.body;
    EXPECT_EQ(readBody(submitted, c.body), c.submits) << c.body;
  }
  JoinGroupRsp joined;
  EXPECT_TRUE(readBody(joined, body("")));
  // An absent result means 1 when joining but 0 when creating, so the two defaults must not be
  // merged into one.
  EXPECT_EQ(joined.result, 1) << "not said";
  NewTaskRsp created;
  EXPECT_TRUE(readBody(created, body("", kCutTask)));
  EXPECT_EQ(created.result, 0) << "not said";
  EXPECT_EQ(created.task.ptime, 60);
  EXPECT_EQ(created.task.gid, "") << "behind the missing value";
  TaskSubmitRsp submitted;
  EXPECT_FALSE(readBody(submitted, body("")));
}

TEST(TeamTaskReplies, InvitationNeedsEveryValue) {
  const std::string complete = R"("result":0,"type":1,"msgid":"m","optid":"o","taskid":3,"gid":"g",)";
  GetGroupYqMsgRsp invitation;
  // The extra "x" closes the list after the trailing comma, so the loop below can cut out any
  // member and still have valid JSON.
  EXPECT_TRUE(readBody(invitation, "{" + complete + R"("x":0})"));
  EXPECT_EQ(invitation.gid, "g");
  for (const std::string part : {R"("result":0,)", R"("type":1,)", R"("msgid":"m",)", R"("optid":"o",)",
                                 R"("taskid":3,)", R"("gid":"g",)"}) {
    std::string cut = complete;
    cut.erase(cut.find(part), part.size());
    EXPECT_FALSE(readBody(invitation, "{" + cut + R"("x":0})")) << part;
  }
  // Complete in every value, this one is refused for its result of 1.
  EXPECT_FALSE(readBody(invitation, R"({"result":1,"type":1,"msgid":"m","optid":"o","taskid":3,"gid":"g"})"));
}

TEST(TeamTaskReplies, ListsKeepTheirGoodEntries) {
  GroupListRsp groups;
  EXPECT_TRUE(readBody(
      groups,
      R"({"groups":[)" + std::string(kGroup) +
          R"(,{"id":"cut"},4,{"id":"g","name":"second","max":1,"numb":1,"state":1,"time":1,"leader":""}]})"));
  // The incomplete group and the 4 are dropped, and of the two groups with id "g" the first stays.
  ASSERT_EQ(groups.groups.size(), 1u);
  EXPECT_EQ(groups.groups.at("g").name, "n");
  EXPECT_TRUE(readBody(groups, R"({"groups":7})"));

  TaskHyStateRsp states;
  EXPECT_TRUE(readBody(states, R"([{"id":"a","state":2},{"id":"a","state":3},{"id":"b"},{"state":1},5])"));
  // The first state of "a" wins, a missing state becomes 0, and an entry without an id is left
  // out.
  EXPECT_THAT(states.states, ElementsAre(testing::Pair("a", 2), testing::Pair("b", 0)));
  // An object in place of the array is accepted, but the states read before stay.
  EXPECT_TRUE(readBody(states, R"({"id":"c","state":2})"));
  EXPECT_EQ(states.states.size(), 2u);

  TaskGroupMsgList messages;
  EXPECT_TRUE(readBody(messages,
                       R"({"result":0,"groupmsgstr":[{"id":"a","time":4,"msg":"hi"},{"id":"b","time":5}]})"));
  // A message without its text is still kept with its id and time.
  ASSERT_EQ(messages.messages.size(), 2u);
  EXPECT_EQ(messages.messages[0].msg, "hi");
  EXPECT_EQ(messages.messages[1].time, 5);
  for (const char* cut : {R"({"groupmsgstr":[]})", R"({"result":0})", R"({"result":0,"groupmsgstr":{}})"})
    EXPECT_FALSE(readBody(messages, cut)) << cut;
}

TEST(TeamTaskReplies, RankingComesWithAResult) {
  TaskRankRsp ranking;
  // A result sent as text counts as 1, and the ranks that came with it are not taken.
  EXPECT_TRUE(readBody(ranking, R"({"result":"0","rank":[{"id":"a","rate":7}]})"));
  EXPECT_EQ(ranking.result, 1);
  EXPECT_TRUE(ranking.rank.empty());
  // Rates may be fractions, and one that is no number becomes 0 without losing its row.
  EXPECT_TRUE(readBody(
      ranking, R"({"result":0,"rank":[{"id":"a","rate":7},{"id":"b","rate":0.5},{"id":"c","rate":"x"}]})"));
  ASSERT_EQ(ranking.rank.size(), 3u);
  EXPECT_EQ(ranking.rank[0].rate, 7.0);
  EXPECT_EQ(ranking.rank[1].rate, 0.5);
  EXPECT_EQ(ranking.rank[2].rate, 0.0);
}

// What several families share: the result is all that counts.
TEST(ResultMsg, NeedsAResult) {
  TaskRewardRsp reply;
  EXPECT_TRUE(readBody(reply, R"({"result":4})"));
  EXPECT_EQ(reply.getResult(), 4);
  EXPECT_FALSE(readBody(reply, R"({"desc":"x"})"));
  // A result in quotes is treated like an absent one, so it cannot pass for 0.
  EXPECT_FALSE(readBody(reply, R"({"result":"0"})"));
}

}  // namespace
