/*
 * Loads ConfigSystem.csv into ConfigParam and checks that settings are found by their row,
 * whatever the label says. Two heading rows come first, then 20 single numbers, then the lists and
 * the remaining prices.
 */
#include "Classes/config/config_param.h"

#include <gmock/gmock.h>

#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

TEST(ConfigParamTest, ValuesGoByTheirRow) {
  const DataFolder data;
  std::string file = "heading\nheading\n";
  // Row n after the headings holds 100 + n, so 115 can only come from row 15.
  for (int row = 0; row < 20; ++row) file += "any label," + std::to_string(100 + row) + ",note\n";
  data.put("config/ConfigSystem.csv", file +
                                          "ids,\"[1,2,3]\"\ncounts,\"4,,6\"\nlevels,\n\"re,wards\","
                                          "9\ninvitee,30\nsend\nshare,\"5,x\"\ntask,\"102,5\"\nprice,7\n");
  ConfigParam param;
  EXPECT_TRUE(param.loadData());
  EXPECT_EQ(param.getSpeed1s(), 100);
  EXPECT_EQ(param.getHeight1s(), 103);
  EXPECT_EQ(param.getEnegyMax(), 115);
  EXPECT_EQ(param.getLvLimit(), 118);
  EXPECT_EQ(param.getVideoReviveLimit(), 119);
  EXPECT_THAT(param.getShareRewardIds(), ElementsAre(1, 2, 3));
  // An empty place between commas counts as 0 and keeps the later numbers in position, while an
  // empty cell gives an empty list.
  EXPECT_THAT(param.getShareRewardCounts(), ElementsAre(4, 0, 6));
  EXPECT_THAT(param.getInviteLvs(), ElementsAre());
  // The quoted comma in this row's label must not shift its value.
  EXPECT_THAT(param.getInviteRewards(), ElementsAre(9));
  EXPECT_EQ(param.getInviteeReward(), 30);
  EXPECT_EQ(param.getEnegySend(), 0) << "a row without a value";
  EXPECT_THAT(param.getShareLvs(), ElementsAre(5, 0));
  EXPECT_THAT(param.getDailyTask(), ElementsAre(102, 5));
  EXPECT_EQ(param.getTreeupPrice(), 7);

  data.put("config/ConfigSystem.csv", "heading\nheading\nspeed,8\n");
  ConfigParam few;
  few.loadData();
  EXPECT_EQ(few.getSpeed1s(), 8);
  EXPECT_EQ(few.getTreeupPrice(), 0);
}

}  // namespace
