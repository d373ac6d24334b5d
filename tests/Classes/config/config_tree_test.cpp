/*
 * Loads the tree levels and the star rewards, two tables in which a row's meaning depends on the
 * rows before it. Tree levels take their stages one after another in file order. Reward steps are
 * numbered from 1 in file order and remember the star count of the step before.
 */
#include "Classes/config/config_tree.h"

#include <gmock/gmock.h>

#include "Classes/config/config_star_reward.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

TEST(ConfigTreeTest, StagesFollowTheOrderOfTheRows) {
  const DataFolder data;
  data.put("config/ConfigTree.csv",
           "heading\nheading\n"
           "2,3,10,高了,50,100,say,icon,6,5,Grown,20\n"
           "1,4\n"
           "1,2\n"  // dropped, but its stages stay taken
           "3,2\n");
  ConfigTree tree;
  EXPECT_TRUE(tree.loadData());
  EXPECT_EQ(tree.getMaxLv(), 3);
  // Level 2 comes first and takes stages 1 to 3, level 1 takes 4 to 7. The repeated level 1 uses
  // up 8 and 9, so level 3 starts at 10.
  const struct { int lv, first, last; } levels[] = {{2, 1, 3}, {1, 4, 7}, {3, 10, 11}};
  for (const auto& level : levels) {
    EXPECT_EQ(tree.getTreeinfo(level.lv)->getStageA(), level.first);
    EXPECT_EQ(tree.getMaxStageByLv(level.lv), level.last);
  }
  EXPECT_EQ(tree.getTreeinfo(4), nullptr);
  EXPECT_EQ(tree.getMaxStageByLv(4), 0);

  const CfgTreeinfo& second = *tree.getTreeinfo(2);
  EXPECT_EQ(second.getHeight(), 10);
  EXPECT_EQ(second.getTip(), "高了");
  EXPECT_EQ(second.getTipEn(), "Grown");
  EXPECT_EQ(second.getFruitelimit(), 50);
  EXPECT_EQ(second.getUpCost(), 100);
  EXPECT_EQ(second.getProduct(), 6);
  EXPECT_EQ(second.getHylimit(), 5);
  EXPECT_EQ(second.getUnlockStar(), 20);
}

TEST(ConfigStarRewardTest, StepsKnowTheStarsBeforeThem) {
  const DataFolder data;
  data.put("config/ConfigStarReward.csv", "heading\nheading\n10,x,\"102,1\",\"5,,3\"\n25,x,[7,2\n40\n");
  ConfigStarReward rewards;
  EXPECT_TRUE(rewards.loadData());
  ASSERT_EQ(rewards.records().size(), 3u);
  EXPECT_THAT(rewards.records()[0].rewardIds, ElementsAre(102, 1));
  // The empty place is skipped, not read as 0.
  EXPECT_THAT(rewards.records()[0].rewardCounts, ElementsAre(5, 3));
  // The list isn't quoted, so its cell ends at the comma and holds just "[7", which reads as 0.
  EXPECT_THAT(rewards.records()[1].rewardIds, ElementsAre(0)) << "brackets are no part of these lists";
  EXPECT_THAT(rewards.records()[2].rewardIds, ElementsAre());
  EXPECT_EQ(rewards.getStarRewardinfo(1)->getStarPre(), 0);
  // The 25 of the second row; the first step has none before it and gets 0.
  EXPECT_EQ(rewards.getStarRewardinfo(3)->getStarPre(), 25);
  EXPECT_EQ(rewards.getStarRewardinfo(3)->getId(), 3);
  EXPECT_EQ(rewards.getStarRewardinfo(0), nullptr);
  EXPECT_EQ(rewards.getStarRewardinfo(4), nullptr);
}

}  // namespace
