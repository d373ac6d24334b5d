/*
 * Checks the way of a task from its row in config/Tasks.csv to the saved progress.
 * TaskSysManager::init() reads the table and the progress stored under task_ plus the name,
 * completing stages posts messages that carry the task, and saveInfo() writes the progress back.
 * The fixture is itself a receiver and notes each message when the posted work is run.
 */
#include "framework/task_sys_manager.h"

#include <gmock/gmock.h>

#include "engine/base/post.h"
#include "framework/main_handler.h"
#include "framework/message_dispatcher.h"
#include "tests/framework/data_folder.h"

namespace {

struct TaskTest : testing::Test, MessageDelegator {
  TaskTest() {
    engine::dropPosted();
    MessageDispatcher::getInstance()->addDelegator(this);
  }
  ~TaskTest() override { MessageDispatcher::getInstance()->removeDelegator(this); }
  void msgHandler(Message* message) override {
    // The cast relies on each message delivered here carrying a task, which is one more reason to
    // empty the queue in the constructor.
    messages.push_back(static_cast<TaskItemInfo*>(message->obj.get())->name + ' ' +
                       std::to_string(message->what));
  }

  DataFolder folder;
  std::vector<std::string> messages;
};

TEST_F(TaskTest, ReadsTheTableByItsHeadings) {
  // Cells are found by heading, not by position. Headings that start with Rwd become rewards, so
  // xRwd is left out, and the x under Rwd2 counts as 0. The short second row gets 0 and empty
  // texts for what it lacks.
  folder.put("config/Tasks.csv",
             "Stage,Name,Rwd1,xRwd,Rwd2,Desc,Group,ActGoto,Other\n"
             "3,cherry,5,9,x,Pick cherries,fruit,tree,1\n"
             "many,short\n");
  TaskSysManager tasks;
  tasks.init();
  ASSERT_EQ(tasks.tasks().size(), 2u);
  const TaskItemInfo& cherry = *tasks.tasks()[0];
  EXPECT_EQ(cherry.name, "cherry");
  EXPECT_EQ(cherry.group, "fruit");
  EXPECT_EQ(cherry.desc, "Pick cherries");
  EXPECT_EQ(cherry.actGoto, "tree");
  EXPECT_EQ(cherry.stage, 3);
  EXPECT_EQ(cherry.rwd, (std::map<std::string, int>{{"Rwd1", 5}, {"Rwd2", 0}}));
  EXPECT_EQ(tasks.tasks()[1]->name, "short");
  EXPECT_EQ(tasks.tasks()[1]->stage, 0);
  EXPECT_EQ(tasks.tasks()[1]->desc, "");
}

TEST_F(TaskTest, ProgressIsToldAndSaved) {
  folder.put("config/Tasks.csv", "Name,Stage\ncherry,3\nlemon,\n");
  QMUserDefault::getInstance()->setIntegerForKey("task_cherry", 1);
  {
    TaskSysManager tasks;
    tasks.init();
    // Cherry starts at the saved 1 of 3 stages. The first call brings it to 2 and sends 100004,
    // the second to 3 and sends 100003, and the third does nothing. Lemon has no stages, so its
    // call is silent.
    for (int i = 0; i < 3; ++i) tasks.tasks()[0]->completeOneStage();
    tasks.tasks()[1]->completeOneStage();
    tasks.saveInfo();
  }  // messages under way keep their task
  engine::runPosted();
  EXPECT_THAT(messages, testing::ElementsAre("cherry 100004", "cherry 100003"));
  DataFolder::restart();
  EXPECT_EQ(QMUserDefault::getInstance()->getIntegerForKey("task_cherry"), 3);
}

}  // namespace
