/*
 * Loads the team tasks, their stages and the general team settings from three tables, and checks
 * the values worked out during the load. A stage is found by task id * 100 + stage number, so
 * stage 2 of task 7 is 702.
 */
#include "Classes/config/config_team_task.h"

#include <gtest/gtest.h>

#include "tests/framework/data_folder.h"

namespace {

TEST(ConfigTeamTaskTest, TasksKnowTheirLastStage) {
  const DataFolder data;
  data.put("config/TeamTaskConfig.csv",
           "heading\nheading\n7,Weeds,2,Text,3,20,5,30\n7,Second\n12,Dinner,4\n13,Rest,9\n");
  data.put("config/SubTeamTaskConfig.csv",
           "heading\nheading\n7,1,1,5,Pull,Info,1,a.png\n7,2,3,2010001\n12,3,2,50\n12,1,2,60\n12,1,2,70\n");
  std::string settings = "heading\nheading\n";
  // Row numbers count the two headings from 0, so row 13 holds 13.5.
  for (int row = 2; row <= 30; ++row) settings += "label," + std::to_string(row) + ".5\n";
  data.put("config/ConfigTeam.csv", settings);

  ConfigTeamTask teams;
  EXPECT_TRUE(teams.loadData());
  const CfgTeamTaskInfo* weeds = teams.getTeamTaskinfo(7);
  EXPECT_EQ(weeds->getName(), "Weeds");
  EXPECT_EQ(weeds->getTime(), 1800);
  EXPECT_EQ(weeds->getMax(), 2);
  EXPECT_EQ(teams.getTeamTaskinfo(12)->getMax(), 1) << "that of the last row, not the highest";
  EXPECT_EQ(teams.getTeamTaskinfo(13)->getMax(), 1) << "a task without stages";
  EXPECT_EQ(teams.getTeamTaskinfo(8), nullptr);

  // A goal of kind 1 is turned into seconds, 5 * 60; the one of kind 3 below stays as written.
  EXPECT_EQ(teams.getSubTeamTaskinfo(701)->getGoal(), 300) << "minutes";
  EXPECT_EQ(teams.getSubTeamTaskinfo(701)->getImg(), "a.png");
  EXPECT_EQ(teams.getSubTeamTaskinfo(702)->getGoal(), 2010001);
  // Of the two rows for stage 1 the first is kept, 60 and not 70.
  EXPECT_EQ(teams.getSubTeamTaskinfo(1201)->getGoal(), 60);
  EXPECT_EQ(teams.getSubTeamTaskinfo(1202), nullptr);

  // Tasks 7 and 12 need levels 2 and 4; task 13 needs 9 and is still locked.
  ASSERT_EQ(teams.getTeamTaskByLv(4).size(), 2u);
  EXPECT_EQ(teams.getTeamTaskByLv(4)[1]->getId(), 12);
  ASSERT_EQ(teams.getLockTeamTaskByLv(4).size(), 1u);

  EXPECT_EQ(teams.getAccvalue(), 2);
  EXPECT_FLOAT_EQ(teams.getJxrate(), 3.5f);
  EXPECT_FLOAT_EQ(teams.getBgrate(), 8.5f);
  EXPECT_EQ(teams.getCreatecost(), 9);
  // Cut to 13 before it is turned into seconds; 13.5 minutes would give 810.
  EXPECT_EQ(teams.getCuttime3(), 13 * 60);
  EXPECT_EQ(teams.getJx3(), 16);
  EXPECT_EQ(teams.bosstext, "18.5");
  EXPECT_EQ(teams.jxtext, "24.5");
  EXPECT_EQ(teams.ntdonetext, "29.5");
}

}  // namespace
