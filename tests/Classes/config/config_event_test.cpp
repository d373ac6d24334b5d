/*
 * Feeds ConfigEvent and ConfigActivity generated tables whose values tell the row they came from.
 * Both readers go by position, not by label, and turn down a table with too few rows. Each object
 * is loaded more than once, to see what a refused file leaves behind.
 */
#include "Classes/config/config_event.h"

#include <gmock/gmock.h>

#include "Classes/config/config_activity.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

// Row n holds [first + n,7], so with first = 100 the value 123 names row 23.
std::string settings(int count, int first) {
  std::string file;
  for (int row = 0; row < count; ++row) file += "label,\"[" + std::to_string(first + row) + ",7]\",note\n";
  return file;
}

TEST(ConfigEventTest, IsReloadedWholeOrNotAtAll) {
  const DataFolder data;
  std::string file = settings(60, 100);
  file.replace(0, file.find('\n'), "lives,3,note");
  data.put("config/ConfigEvent.csv", file);
  ConfigEvent event;
  event.loadDate();
  EXPECT_EQ(event.getDefaultTimes(), 3) << "the first row is no heading";
  EXPECT_THAT(event.getRewardScales(), ElementsAre(106, 7));
  EXPECT_THAT(event.getRewardCounts5(), ElementsAre(116, 7));
  EXPECT_THAT(event.getGashaponToolProbs2(), ElementsAre(123, 7));
  EXPECT_THAT(event.getLvMaps1(), ElementsAre(125, 7));
  EXPECT_THAT(event.getLvRewards5(), ElementsAre(139, 7));
  EXPECT_THAT(event.getMedalNum(), ElementsAre(141, 7));
  EXPECT_THAT(event.getRankNum6(), ElementsAre(159, 7));

  // One row short of the 60: the load changes nothing, else the scales would be 206 and 7.
  data.put("config/ConfigEvent.csv", settings(59, 200));
  event.loadDate();
  EXPECT_THAT(event.getRewardScales(), ElementsAre(106, 7));

  std::string changed;
  // Enough rows, but just row 6 has a value, so the other settings must become 0 or empty rather
  // than keep the old ones.
  for (int row = 0; row < 60; ++row) changed += row == 6 ? "label,5\n" : "label\n";
  data.put("config/ConfigEvent.csv", changed);
  event.loadDate();
  EXPECT_EQ(event.getDefaultTimes(), 0);
  EXPECT_THAT(event.getRewardScales(), ElementsAre(5));
  EXPECT_THAT(event.getRankNum6(), ElementsAre());
}

TEST(ConfigActivityTest, NeedsAllSettings) {
  const DataFolder data;
  data.put("activity/config/ActivityConfig.csv", "dates,\"20190301,20190315\"\n" + settings(25, 1));
  ConfigActivity activity;
  activity.loadDate();
  EXPECT_EQ(activity.getRankMode(), 0);

  // Three rows and 24 more make 27, one more than the refused file had. Counting from 3 makes each
  // generated value equal its row, up to 26.
  data.put("activity/config/ActivityConfig.csv",
           "dates,\"20190301,20190315\"\nmode,\"{4,9}\"\nranks,\"{(1,3),(4,10),(11)}\"\n" + settings(24, 3));
  activity.loadDate();
  EXPECT_EQ(activity.getActyTime().begin + activity.getActyTime().end, "2019030120190315");
  EXPECT_EQ(activity.getRankMode(), 4) << "the first of several numbers";
  EXPECT_THAT(activity.getVecRankRange(),
              ElementsAre(ElementsAre(1, 3), ElementsAre(4, 10), ElementsAre(11)));
  EXPECT_THAT(activity.getLevelMaps(), ElementsAre(8, 7));
  EXPECT_EQ(activity.getReviceRewardType(), 26);
}

}  // namespace
