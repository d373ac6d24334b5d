/*
 * Checks the daily task list and the timed task with its configuration. Daily tasks take their
 * targets, levels and groups from a table that the fixture writes to a folder and loads into a
 * shared config object. Drawing picks tasks by group and priority, and a new day replaces a full
 * list and posts events. The timed task instead reads its target and rewards from the
 * configuration reply kept in the logic, so that has to be read first.
 */
#include "net/replies/task_replies.h"

#include <set>

#include "Classes/config/config_task_daily.h"
#include "engine/base/post.h"
#include "framework/names/events.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TaskDailyTest : public testing::Test {
 protected:
  // The table is shared between tests, so it is replaced by an empty one here, while the logic
  // member still exists.
  ~TaskDailyTest() override { renew<ConfigTaskDaily>(); }

  // Each row: id, priority, first and last level, group; the target is 10.
  void load(std::initializer_list<std::array<int, 5>> rows) {
    // The first two lines are headings. The level range is quoted below because it contains a
    // comma.
    std::string file = "heading\nheading\n";
    for (const auto& [id, priority, first, last, group] : rows)
      file += std::to_string(id) + ",1,cherry,10,5,1,,," + std::to_string(priority) + ",\"" +
              std::to_string(first) + ',' + std::to_string(last) + "\"," + std::to_string(group) + '\n';
    logic.folder.put("config/ConfigDailyEvent.csv", file);
    renew<ConfigTaskDaily>().loadData();
  }

  std::vector<int> ids() {
    std::vector<int> all;
    for (const TaskDailyInfo& task : logic->taskDaily.tasks) all.push_back(task.getEventId());
    return all;
  }

  FreshLogic logic;
};

TEST_F(TaskDailyTest, TextIsThatOfTheServer) {
  const std::string text =
      R"({"time":86400,"newday":1,"task":[{"eventId":3,"targetNum":8,"liqu":0},{"eventId":4,"targetNum":9,"liqu":1}]})";
  TaskDaily daily;
  EXPECT_TRUE(readBody(daily, text));
  EXPECT_EQ(textOf(daily), text);
  daily.time = 0x1'8000'0000;
  // The time is written as a 32-bit int: of 0x180000000 the low half, 0x80000000, remains, which
  // is the smallest int.
  EXPECT_EQ(textOf(daily).substr(0, 19), R"({"time":-2147483648)");

  // Values of the wrong kind do not fail the read; the list is emptied and there is nothing left
  // to write.
  EXPECT_TRUE(daily.parselocal(R"({"time":"x","task":{},"newday":0})"));
  EXPECT_THAT(daily.tasks, IsEmpty());
  EXPECT_EQ(textOf(daily), "{}");
  EXPECT_FALSE(daily.parselocal(text.substr(0, 50)));
}

TEST_F(TaskDailyTest, CountsUpToTheTarget) {
  load({{1, 10, 1, 999, 1}});
  TaskDaily& daily = logic->taskDaily;
  daily.tasks.resize(2);
  daily.tasks[0].setEventId(1);
  daily.tasks[0].setTargetNum(8);
  daily.tasks[1].setEventId(77);  // not in the table
  daily.tasks[1].setTargetNum(1000);
  EXPECT_EQ(daily.getCompleteProcess(), 0);
  // Adding the largest int to 8 would overflow, so the sum has to be limited before it is formed.
  // The count stops at the target of 10.
  EXPECT_TRUE(daily.tasks[0].addNum(std::numeric_limits<int>::max()));
  EXPECT_EQ(daily.tasks[0].getTargetNum(), 10);
  EXPECT_FALSE(daily.tasks[0].addNum(1));
  // Without a table row there is no target, so this task neither counts nor is complete, even at
  // 1000.
  EXPECT_FALSE(daily.tasks[1].addNum(1));
  EXPECT_EQ(daily.getCompleteProcess(), 1);
}

TEST_F(TaskDailyTest, DrawsOneTaskOfEachGroupByItsPriority) {
  // Group 3 has priority 0 and is never drawn, and group 4 starts at level 3. That leaves one task
  // from each of the first two groups.
  load({{1, 10, 1, 999, 1}, {2, 10, 1, 999, 1}, {3, 5, 1, 999, 2}, {4, 0, 1, 999, 3}, {5, 50, 3, 999, 4}});
  // A fixed seed keeps the counts below the same from run to run.
  srand(1);
  std::map<int, int> firsts;
  for (int i = 0; i < 2500; ++i) {
    logic->taskDaily.createNewList();
    const std::vector<int> drawn = ids();
    ASSERT_EQ(drawn.size(), 2u);
    // The set has two members just when one of the drawn ids is 3 and the other is not.
    EXPECT_EQ(std::set({drawn[0] == 3, drawn[1] == 3}).size(), 2u) << "one of the first two and the third";
    ++firsts[drawn[0]];
  }
  // The first pick weighs the tasks 10, 10 and 5 out of 25, so 2500 draws should give about 1000,
  // 1000 and 500.
  EXPECT_NEAR(firsts[1], 1000, 150);
  EXPECT_NEAR(firsts[2], 1000, 150);
  EXPECT_NEAR(firsts[3], 500, 150);

  logic->player.setToplv(2);  // the third level is being played
  logic->taskDaily.createNewList();
  EXPECT_EQ(ids().size(), 3u);
  EXPECT_THAT(ids(), testing::Contains(5));
  load({});
  logic->taskDaily.createNewList();
  EXPECT_THAT(ids(), IsEmpty());
}

TEST_F(TaskDailyTest, FullListIsRenewedOnANewDay) {
  load({{1, 1, 1, 999, 1}, {2, 1, 1, 999, 2}, {3, 1, 1, 999, 3}});
  std::vector<int> events;
  for (const int event : {Event::dailyTasksRenewed, Event::taskClaimable})
    logic->addEventListener(event, 0, "", nullptr, [&](int type, int, int, const std::string&) {
      return events.push_back(type), 0;
    });
  TaskDaily& daily = logic->taskDaily;
  // One second apart, but on different days: 86399 / 86400 is day 0 and 86400 / 86400 is day 1.
  daily.time = 86399;
  logic->setAutotime(86400);
  daily.tasks.resize(2);
  EXPECT_FALSE(daily.taskFlush()) << "not full";
  daily.tasks.resize(3);
  logic->setAutotime(86399);
  EXPECT_FALSE(daily.taskFlush()) << "the same day";
  logic->setAutotime(86400);
  EXPECT_TRUE(daily.taskFlush());
  EXPECT_THAT(ids(), testing::UnorderedElementsAre(1, 2, 3));
  EXPECT_EQ(daily.time, 86400);
  EXPECT_EQ(daily.getNewDay(), 1);
  EXPECT_TRUE(daily.getDataChange());
  // The events are posted, so listeners hear nothing until the posted work runs, after the new
  // list is complete.
  EXPECT_THAT(events, IsEmpty());
  engine::runPosted();
  EXPECT_THAT(events, ElementsAre(Event::taskClaimable, Event::dailyTasksRenewed));
  // The first flush set the time to today, so a second one finds the same day.
  EXPECT_FALSE(daily.taskFlush());
}

TEST(TaskTimeConfigRsp, KeepsWhatTheServerLeavesOut) {
  TaskTimeConfigRsp rsp;
  EXPECT_TRUE(
      readBody(rsp, R"({"bonus1":"101,102","bonusNum1":"5,1","bonus2":"","timeStart":5,"timeEnd":2147483648,
                                "targetNum1":"7","target":"cherry"})"));
  const TaskTimeConfigInfo& task = rsp.info;
  EXPECT_EQ(task.getEventId(), -1);
  EXPECT_THAT(task.bonus1, ElementsAre(101, 102));
  EXPECT_THAT(task.bonusNum1, ElementsAre(5, 1));
  EXPECT_THAT(task.bonus2, IsEmpty());
  EXPECT_EQ(task.getTimeStart(), 5);
  // One more than the largest int does not fit and gives 0, as does the target sent as text. A
  // missing event id stays -1.
  EXPECT_EQ(task.getTimeEnd(), 0);
  EXPECT_EQ(task.getTargetNum1(), 0);
  EXPECT_EQ(task.getTarget(), "cherry");
}

TEST(TaskTime, CountsTheConfiguredTask) {
  FreshLogic logic;
  EXPECT_TRUE(
      readBody(logic->taskTimeConfig, R"({"eventId":9,"targetNum3":10,"bonus3":"4","bonusNum3":"2"})"));
  TaskTime task;
  EXPECT_TRUE(readBody(task, R"({"eventId":8,"targetNum":3,"liqu1":1,"liqu2":2,"liqu3":3})"));
  // The limit is the configured third target, 10: 3 + 2 is 5, and 5 + 7 stops at 10. The differing
  // event ids, 8 and 9, do not prevent counting.
  EXPECT_TRUE(task.addTarget(2));
  EXPECT_EQ(textOf(task), R"({"eventId":8,"targetNum":5,"liqu1":1,"liqu2":2,"liqu3":3})");
  EXPECT_TRUE(task.addTarget(7));
  EXPECT_EQ(task.getTargetNum(), 10);
  EXPECT_FALSE(task.addTarget(1));

  // A new list takes over the configured event id 9 and sets the count and the three reward marks
  // to 0.
  task.createNewList();
  EXPECT_TRUE(task.getDataChange());
  EXPECT_EQ(textOf(task), R"({"eventId":9,"targetNum":0,"liqu1":0,"liqu2":0,"liqu3":0})");
  // The index counts from 0, so 2 means bonus3, and 3 is past the end and gives an empty list.
  EXPECT_THAT(TaskTime::getRewardId(2), ElementsAre(4));
  EXPECT_THAT(TaskTime::getRewardNum(2), ElementsAre(2));
  EXPECT_THAT(TaskTime::getRewardId(3), IsEmpty());
  EXPECT_FALSE(task.parselocal("{\"eventId\":"));
}

}  // namespace
