/*
 * Loads ConfigStage.json and checks how the fields of a record become lists and numbers, and which
 * contents count as a failed load. Semicolons part the outer list and commas the inner one.
 */
#include "Classes/config/config_stage.h"

#include <gmock/gmock.h>

#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

TEST(ConfigStageTest, ReadsListsFromTexts) {
  const DataFolder data;
  data.put("config/ConfigStage.json", R"([
    {"Level": 3, "StepLimit": 1},
    7,
    {"Level": 3, "ElementType": "1;2;x", "StarScores": 5, "StepLimit": "20", "TargetType": "1,2;3", "TargetNum": 4,
     "BombDrop": "1;2;3", "TimeBombDrop": "8;9", "BombLimit": 6}
  ])");
  ConfigStage stages;
  EXPECT_TRUE(stages.loadData());
  // Two records share level 3, and the later one replaces the earlier whole, step limit included;
  // the bare 7 between them is skipped.
  const StageInfo* stage = stages.getStageInfoByID(3);
  ASSERT_TRUE(stage);
  EXPECT_THAT(stage->elementTypes, ElementsAre(1, 2, 0));
  EXPECT_THAT(stage->starScores, ElementsAre()) << "a number is no list";
  EXPECT_EQ(stage->stepLimit, 0) << "the later record, with a text where a number belongs";
  EXPECT_THAT(stage->targetTypes, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  EXPECT_THAT(stage->targetCounts, ElementsAre(ElementsAre(4)));
  // Three numbers where a pair belongs give two zeros, not the first two.
  EXPECT_THAT(stage->bombDrop, ElementsAre(0, 0));
  EXPECT_THAT(stage->timeBombDrop, ElementsAre(8, 9));
  EXPECT_EQ(stage->bombLimit, 6);
  EXPECT_EQ(stages.getStageInfoByID(4), nullptr);
}

TEST(ConfigStageTest, TellsBrokenFilesFromEmptyOnes) {
  const DataFolder data;
  ConfigStage stages;
  // An object in place of the list loads as well and adds no stage.
  for (const char* empty : {"[]", "{\"Level\": 1}"}) {
    data.put("config/ConfigStage.json", empty);
    EXPECT_TRUE(stages.loadData()) << empty;
  }
  EXPECT_EQ(stages.getStageInfoByID(1), nullptr);
  data.put("config/ConfigStage.json", "[1,");
  EXPECT_FALSE(stages.loadData());
}

}  // namespace
