/*
 * Feeds small handwritten CSV files to the config tables and checks how each one reads them. A
 * test puts its file into the fixture's data folder, loads a table object of its own and queries
 * it, so the load must come after the put. The rows include short, repeated, misspelt and
 * out-of-range cases, and the expected values show what the tables make of them: mostly the first
 * of two equal keys wins, and a missing cell reads as zero or empty text.
 */
#include <gmock/gmock.h>

#include "Classes/config/config_fu_xian.h"
#include "Classes/config/config_login.h"
#include "Classes/config/config_medal.h"
#include "Classes/config/config_message.h"
#include "Classes/config/config_music.h"
#include "Classes/config/config_skin.h"
#include "Classes/config/config_stage_reward.h"
#include "Classes/config/config_task_daily.h"
#include "Classes/config/config_task_time.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

// The tests build tables as local objects instead of using the shared singletons, so nothing
// loaded by one test is seen by the next.
class SmallTablesTest : public testing::Test {
 protected:
  DataFolder data;
};

TEST_F(SmallTablesTest, SkinsSayWhatUnlocksThem) {
  // The second "1,2" row repeats a key, and "Level" differs from "level" only in its capital.
  data.put("config/ConfigDecoration.csv",
           "heading\nheading\n1,1,default,0,free\n1,2,level,24,leaf\n2,1,fruit,500,a\n1,2,diamond,80,b\n1,3,"
           "Level,5,c\n");
  ConfigSkin skins;
  skins.loadData();
  // The show index counts from 1 within a run of rows of one type. The type goes 1, 1, 2, 1, 1, so
  // the index goes 1, 2, 1, 1, 2: coming back to type 1 starts again. "Level" is not recognised
  // and gets condition and status 0, like "default".
  const struct {
    int condition, status, showIndex;
  } expected[] = {{0, 0, 1}, {1, 1, 2}, {2, 1, 1}, {3, 1, 1}, {0, 0, 2}};
  ASSERT_EQ(skins.records().size(), std::size(expected));
  for (size_t i = 0; i < std::size(expected); ++i) {
    EXPECT_EQ(skins.records()[i].getCondition(), expected[i].condition) << i;
    EXPECT_EQ(skins.records()[i].getStatus(), expected[i].status) << i;
    EXPECT_EQ(skins.records()[i].getShowidx(), expected[i].showIndex) << i;
  }
  // Two rows have type 1 and id 2; the first, with 24, is the one found, not the diamond row with
  // 80.
  EXPECT_EQ(skins.getSkinInfo(1, 2)->getValue(), 24);
  EXPECT_EQ(skins.getSkinInfo(1, 2)->getItemId(), "leaf");
  EXPECT_EQ(skins.getSkinInfo(2, 2), nullptr);
}

TEST_F(SmallTablesTest, TheSecondWeekOfLoginsRepeats) {
  std::string file = "heading\nheading\n";
  // Day 3 becomes 3,"102,5",2,"3,1": two items with counts 3 and 1.
  for (int day = 1; day <= 13; ++day)
    file += std::to_string(day) + ",\"102,5\",2,\"" + std::to_string(day) + ",1\"\n";
  data.put("config/ConfigLogin.csv", file);
  ConfigLogin shortLogin;
  shortLogin.loadDate();
  // Thirteen rows are one short of two weeks, and then no day has a reward, not even the first.
  EXPECT_EQ(shortLogin.getLoginRewardInfo(0), nullptr);

  data.put("config/ConfigLogin.csv", file + "14,102,1,9\n15,102,1,9\n");
  ConfigLogin login;
  login.loadDate();
  // Pairs of index and expected day. Up to index 13 the day is index + 1; after that days 8 to 14
  // repeat, so 14 gives 8, 20 gives 14 and 21 gives 8 again. Row 15 of the file is never reached.
  const int days[][2] = {{0, 1}, {6, 7}, {7, 8}, {13, 14}, {14, 8}, {15, 9}, {20, 14}, {21, 8}};
  for (const auto& [index, day] : days) EXPECT_EQ(login.getLoginRewardInfo(index)->getDay(), day) << index;
  EXPECT_EQ(login.getLoginRewardInfo(-1), nullptr);
  EXPECT_THAT(login.getLoginRewardInfo(2)->getRewardType(), ElementsAre(102, 5));
  EXPECT_THAT(login.getLoginRewardInfo(2)->getRewardValue(), ElementsAre(3, 1));
}

TEST_F(SmallTablesTest, SideLineMapsCountTheirLevels) {
  ConfigFuXian maps;
  // Before loading, an unknown id gives 1 for both numbers but -1 for the level.
  EXPECT_EQ(maps.getLvNumByID(101), 1);
  EXPECT_EQ(maps.getLvInnerNumByID(101), 1);
  EXPECT_EQ(maps.getLevelByLevelId(101), -1);

  // This file has no heading rows. The lists may stand in square brackets, and id 101 is in two
  // maps on purpose.
  data.put("config/ConfigExtra.csv", "map 1,\"101,102,103\",9\nmap 2,\"[201,202]\"\nmap 3,\"101,301\"\n");
  maps.loadDate();
  // Levels are counted through the maps: 101 to 103 are 1 to 3, 201 is 4 and 202 is 5.
  EXPECT_EQ(maps.getLevelByLevelId(202), 5);
  EXPECT_EQ(maps.getLvNumByID(202), 2);
  EXPECT_EQ(maps.getLvInnerNumByID(202), 2);
  EXPECT_EQ(maps.getLvNumByID(101), 3) << "the last map that has it";
  EXPECT_EQ(maps.getLevelByLevelId(101), 1) << "the first map that has it";
  EXPECT_THAT(maps.getLvMapsByLevel(2), ElementsAre(201, 202));
  EXPECT_THAT(maps.getLvMapsByLevel(4), ElementsAre());
  EXPECT_THAT(maps.getLvMapsByLevel(0), ElementsAre());
  // The sixth place holds the repeated 101, which already counts as level 1, so 6 gives 0 like
  // numbers outside the maps.
  const int levels[][2] = {{1, 101}, {5, 202}, {6, 0}, {99, 0}, {0, 0}, {-4, 0}};
  for (const auto& [level, id] : levels) EXPECT_EQ(maps.getLevelIdByLevel(level), id) << level;

  data.put("config/ConfigExtra.csv", "map 1,7\n");
  maps.loadDate();
  // A second load is ignored: the new file has one map, yet the three old ones remain.
  EXPECT_EQ(maps.getLvMaps().size(), 3u) << "loaded once";
}

TEST_F(SmallTablesTest, MedalsGoByTheirPlace) {
  data.put("config/ConfigMedal.csv", "heading\n50,Bronze,first,a.png\n60\n70\n");
  ConfigMedal medals;
  medals.loadData();
  // Places start at 1. Both 0 and 4 lie outside the three medals and give 0.
  const int ids[] = {0, 50, 60, 70, 0};
  for (int place = 0; place < 5; ++place) EXPECT_EQ(medals.getIdByIndex(place), ids[place]);
  // find also takes the place: 1 is the medal whose id is 50.
  EXPECT_EQ(medals.find(1)->get_Name() + medals.find(1)->get_Path(), "Bronzea.png");
}

TEST_F(SmallTablesTest, RewardsOfLevelsIgnoreTheFirstColumn) {
  data.put("config/ConfigTreeReward.csv", "heading\nheading\n9,12,101,3\n9,12,102,5\n9,13\n");
  ConfigStageReward rewards;
  EXPECT_TRUE(rewards.loadData());
  // Level 12 has two rows; the first stays, so the reward is 101 and not 102.
  EXPECT_EQ(rewards.getRewardInfo(12)->getReward(), 101);
  EXPECT_EQ(rewards.getRewardInfo(12)->getNum(), 3);
  // The row for 13 ends after the level, and its missing count reads as 0.
  EXPECT_EQ(rewards.getRewardInfo(13)->getNum(), 0);
  EXPECT_EQ(rewards.getRewardInfo(9), nullptr);
}

TEST_F(SmallTablesTest, MessagesAndMusicAreFoundById) {
  data.put("config/ConfigMessage.csv", "heading\nheading\n0,Deer,Hello,deer.png\n1,Bear,Bye\n");
  ConfigMessage messages;
  EXPECT_EQ(messages.getRandomMessageinfo(), nullptr);
  messages.loadData();
  EXPECT_EQ(messages.getMessageinfo(1)->getMessage(), "Bye");
  EXPECT_EQ(messages.getMessageinfo(2), nullptr);
  // The pick is random, so it is repeated to give each of the two messages a good chance to come
  // up.
  for (int i = 0; i < 20; ++i) EXPECT_TRUE(messages.getRandomMessageinfo());

  data.put("config/ConfigMusic.csv", "heading\nheading\n4,sea.mp3,1\n");
  ConfigMusic music;
  music.loadData();
  EXPECT_EQ(music.getMusicById(4)->getNname(), "sea.mp3");
  EXPECT_EQ(music.getMusicById(4)->getLoop(), 1);
}

TEST_F(SmallTablesTest, DailyTasksCountTheLevelBeingPlayed) {
  // Id 7 comes twice and its first row counts. The row for 8 has a range without an end and no
  // group.
  data.put("config/ConfigDailyEvent.csv",
           "heading\nheading\n7,1,cherry,80,10,2,Title,Text,12,\"1,30\",3\n7,2\n8,1,pear,5,1,1,T,T,1,4\n");
  ConfigTaskDaily tasks;
  EXPECT_TRUE(tasks.loadData());
  const ConfigTaskDailyInfo* task = tasks.find(7);
  ASSERT_TRUE(task);
  EXPECT_EQ(task->geteventType(), 1);
  EXPECT_EQ(task->getTarget(), "cherry");
  EXPECT_EQ(task->getTargetNum(), 80);
  EXPECT_EQ(task->getBonus(), 10);
  EXPECT_EQ(task->getBonusNum(), 2);
  EXPECT_EQ(task->getTitle() + task->getText(), "TitleText");
  EXPECT_EQ(task->getPriority(), 12);
  EXPECT_EQ(task->getGroup(), 3);
  // The file counts levels from 1 and the task from 0, so "1,30" becomes 0 to 29.
  EXPECT_EQ(task->levelMin, 0);
  EXPECT_EQ(task->levelMax, 29);
  // The missing end reads as 0 and is lowered by one like any other.
  EXPECT_EQ(tasks.find(8)->levelMax, -1) << "a range without an end is never open";
}

TEST_F(SmallTablesTest, TheTimedTaskHasItsValuesInRows) {
  // Labels repeat, so a value is known by its row and not by its label. The second goal has an
  // empty cell for items and no cell at all for counts; both must give empty lists.
  std::string file =
      "id,6\nkind,2\ntarget,3\ngoal,10\nitems,\"101,102\"\ncounts,\"5,1\"\ngoal,20\nitems,\ncounts\ngoal,"
      "30\nitems,7\ncounts,8\n";
  data.put("config/ConfigAtivityEvent.csv", file);
  ConfigTaskTime time;
  EXPECT_TRUE(time.loadData());
  EXPECT_EQ(time.task.getEventId(), 6);
  EXPECT_THAT(time.task.bonus1, ElementsAre(101, 102));
  EXPECT_THAT(time.task.bonusNum2, ElementsAre());
  EXPECT_EQ(time.task.getTargetNum3(), 30);
  EXPECT_EQ(time.task.getTitle(), "");
  EXPECT_EQ(time.task.getTimeEnd(), 0);

  // Both times exceed 2147483647, so they would not fit a signed 32-bit number. The row after them
  // is one more than the table uses.
  data.put("config/ConfigAtivityEvent.csv",
           file + "title,Go\ntext,On\nstart,4102444800\nend,4102444900\nmore,1\n");
  // Unlike the side line maps, this table reads its file again when loaded a second time.
  time.loadData();
  EXPECT_EQ(time.task.getTitle(), "Go");
  EXPECT_EQ(time.task.getTimeStart(), 4102444800);
}

}  // namespace
