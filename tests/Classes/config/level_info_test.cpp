/*
 * Writes small level tables and maps into a DataFolder and checks the objects that the level
 * readers build from them. For the ordinary levels the main table, All, decides which levels
 * exist, and the table of a mode adds maps, steps and targets to the row with the same id.
 * Activity levels come from a single table, and the stages of an action from the shared
 * ConfigEvent. The files have to be in place before a reader is constructed or reloaded.
 */
#include <gmock/gmock.h>

#include "Classes/config/all_action_info.h"
#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_event.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Starts with empty tables in place of the game's own.
class AllLevelInfoTest : public testing::Test {
 protected:
  // A test then replaces just the tables it needs, and the rest stay present without rows.
  AllLevelInfoTest() {
    for (const char* name : {"All", "Boss", "Order", "Mud", "IceCandy", "Chestnut", "Juice", "Popsicles",
                             "Ladybug", "Path", "Boss2"})
      table(name, "");
  }
  // Data begins at the third line, so two heading lines go in front of the rows.
  void table(const std::string& name, const std::string& rows) const {
    data.put("config/" + name + "LevelConfig.csv", "heading\nheading\n" + rows);
  }
  // As a member of the fixture it outlives the readers in the test bodies, so the files are still
  // there for reLoadInfo.
  DataFolder data;
};

TEST_F(AllLevelInfoTest, EachModeHasATableOfItsOwn) {
  // The first cells are the id, the number, an unused dash, the mode and a step count. The id 7
  // comes twice on purpose, with the modes 11 and 1.
  table("All",
        "1010001,1,-,1,20,\"[1,2,3]\",\"0,0,1\",-,\"[pear,net]\"\n"
        "2000001,2,-,2,20\n3000001,3,-,4,20\n4000001,4,-,5,20\n1,5,-,8,20\n6,6,-,10,20\n7,7,-,11,20\n"
        "7,8,-,1,5\n");
  table("Order", "1010001,,\"a1,a2\",\"9,8,7\",15,\"pear,milk2\",\"0.5,0.25\",\"(pear,milk)\",\"30,5\"\n");
  // Neither 5000001 nor the row with an empty id has a partner in the main table.
  table("Mud", "2000001,,m,1,,pear,1\n5000001,,m,1,1,pear,1,8\n,,m\n");
  table("Chestnut", "3000001,,m,1,9,pear,1,4,2\n");
  // The health of 120.9 has a fraction to show how it is rounded, and the last cell nests lists:
  // braces around groups, brackets around the names of one group.
  table("Boss", "4000001,,m,1,9,pear,1,120.9,\"pear,milk\",\"1.5,2\",5,6,\"{(net,jam),(mutBlock2)}\"\n");
  table("Ladybug", "1,,m,1,9,pear,1,4,3,\"5,2\",\"{(net),(jam)}\"\n");
  table("Boss2", "6,,m,1,9,pear,1,300.5,pear,2,\"30,60.5\",\"{(hLine),(boom,net)}\"\n");
  const AllLevelInfo levels;

  const OrderLevelInfo* order = levels.getOrderLevelInfoById(1010001);
  ASSERT_TRUE(order);
  // A cell holds bare map names; the reader adds the folder and the extension, so a1 becomes
  // TileMap/a1.tmx.
  EXPECT_THAT(order->getMapPathVec(), ElementsAre("TileMap/a1.tmx", "TileMap/a2.tmx"));
  EXPECT_EQ(order->getNum(), 1);
  // The main table says 20 and the Order table 15.
  EXPECT_EQ(order->getStep(), 15) << "of its own table";
  EXPECT_EQ(order->getClassify(), LevelClassify::mainLine);
  EXPECT_THAT(order->getReward(), ElementsAre(1, 2, 3));
  EXPECT_THAT(order->getRewardEnergy(), ElementsAre(0, 0, 1));
  EXPECT_THAT(order->getElements(), ElementsAre("pear", "net"));
  EXPECT_THAT(order->getRank(), ElementsAre(9, 8, 7));
  EXPECT_THAT(order->getFallCube(), ElementsAre("pear", "milk2"));
  EXPECT_THAT(order->getFallProb(), ElementsAre(0.5f, 0.25f));
  // Types and counts belong together by position: 30 of pear and 5 of milk.
  TaskTarget target = order->getTaskTarget();
  EXPECT_THAT(target.getTargetTypes(), ElementsAre("pear", "milk"));
  EXPECT_THAT(target.getTargetCounts(), ElementsAre(30, 5));

  const BaseLevelInfo* mud = levels.getBaseLevelInfoById(2000001);
  ASSERT_TRUE(mud);
  EXPECT_EQ(mud->getClassify(), LevelClassify::teamTask);
  // The 20 of the main table does not stand in for it.
  EXPECT_EQ(mud->getStep(), 0) << "an empty cell";

  const SnackLevelInfo* chestnut = levels.getSnackLevelInfoById(3000001);
  ASSERT_TRUE(chestnut);
  EXPECT_EQ(chestnut->getClassify(), LevelClassify::juiceEvent);
  EXPECT_EQ(chestnut->getFlushMax(), 2);
  EXPECT_THAT(chestnut->getTaskTarget().getTargetCounts(), ElementsAre(4));

  const BossLevelInfo* boss = levels.getBossLevelInfoById(4000001);
  ASSERT_TRUE(boss);
  EXPECT_EQ(boss->getClassify(), LevelClassify::sideLine);
  EXPECT_THAT(boss->getDamageValues(), ElementsAre(1.5f, 2));
  EXPECT_EQ(boss->getAtkCD(), 5);
  EXPECT_EQ(boss->getAtkCDStart(), 6);
  EXPECT_THAT(boss->getATKTypes(), ElementsAre(ElementsAre("net", "jam"), ElementsAre("mutBlock2")));
  target = boss->getTaskTarget();
  // Cut, not rounded: 120.9 gives 120, both as the health and as the single target count.
  EXPECT_EQ(target.getCounts(), 120);
  EXPECT_THAT(target.getTargetCounts(), ElementsAre(120));
  EXPECT_EQ(target.getLevelMode(), LevelModeType::boss);

  const LadybugLevelInfo* ladybug = levels.getLadybugLevelInfiById(1);
  ASSERT_TRUE(ladybug);
  EXPECT_EQ(ladybug->getFlushMax(), 3);
  // The one cell "5,2" holds both the interval and the count.
  EXPECT_EQ(ladybug->getFlushCD(), 5);
  EXPECT_EQ(ladybug->getFlushCounts(), 2);
  EXPECT_EQ(ladybug->getATKTypes().size(), 2u);
  EXPECT_THAT(ladybug->getTaskTarget().getTargetCounts(), ElementsAre(4));

  const BossForwardLevelInfo* advancing = levels.getBossForwardLevelInfoById(6);
  ASSERT_TRUE(advancing);
  EXPECT_THAT(advancing->getGiftHpPercent(), ElementsAre(30, 60.5f));
  EXPECT_EQ(advancing->getTaskTarget().getCounts(), 300);

  // The row with mode 11 wins over the later one with mode 1. It has no table of its own, so its
  // target is empty and reports the mode order.
  const BaseLevelInfo* classic = levels.getBaseLevelInfoById(7);  // the first of two
  ASSERT_TRUE(classic);
  EXPECT_EQ(classic->getTaskTarget().getLevelMode(), LevelModeType::order);
  EXPECT_THAT(classic->getTaskTarget().getTargetTypes(), IsEmpty());

  EXPECT_EQ(levels.getBaseLevelInfoById(5000001), nullptr) << "not in the main table";
  EXPECT_EQ(levels.getOrderLevelInfoById(7), nullptr) << "of another mode";
  // The same object as the lookup by id returned, not a copy.
  EXPECT_EQ(levels.getBaseLevelInfoByNum(3), chestnut);
  EXPECT_EQ(levels.getBaseLevelInfoByNum(9), nullptr);
  // Indexes follow the rows of the main table from 0, so with eight rows 7 is the last and 8 is
  // already outside.
  EXPECT_EQ(levels.getBaseLevelInfoByIndex(0), order);
  EXPECT_EQ(levels.getBaseLevelInfoByIndex(-1), nullptr);
  EXPECT_EQ(levels.getBaseLevelInfoByIndex(8), nullptr);
  EXPECT_EQ(levels.getIndexById(6), 5);
  // An unknown id gives 0, which is also the index of the first row.
  EXPECT_EQ(levels.getIndexById(99), 0);
}

TEST_F(AllLevelInfoTest, CutRowsGiveWhatTheyHave) {
  table("All", "7,1,-,8\n8\n");
  // Row 7 has a single number where two belong, and row 8 ends after the map.
  table("Ladybug", "7,-,m,1,5,pear,1,4,3,6\n8,-,m\n");
  AllLevelInfo levels;
  const LadybugLevelInfo* ladybug = levels.getLadybugLevelInfiById(7);
  ASSERT_TRUE(ladybug);
  EXPECT_EQ(ladybug->getTargetCounts(), 4);
  EXPECT_EQ(ladybug->getFlushCD(), 0) << "it takes two numbers";
  // The main row holds nothing but the id, so the map comes from the Ladybug row.
  EXPECT_THAT(levels.getBaseLevelInfoById(8)->getMapPathVec(), ElementsAre("TileMap/m.tmx"));

  table("All", "9\n");
  // Reloading replaces the old levels instead of adding to them, so 7 is gone and one level
  // remains.
  levels.reLoadInfo();
  EXPECT_EQ(levels.getBaseLevelInfoById(7), nullptr);
  EXPECT_EQ(levels.levels().size(), 1u);
}

TEST(SnackLevelInfoTest, CountsItsTargetsOnTheFirstMap) {
  const DataFolder data;
  // Mud counts by layers: two tiles of surface_02_02 give 2 each and one of surface_02_01 gives 1,
  // which makes 5. The last two tiles have no type and must not disturb the count. The two objects
  // in the group "hide" are the candies or popsicles.
  data.put("TileMap/small.tmx", R"(<map width="3" height="2" tilewidth="90" tileheight="90">
    <tileset firstgid="1" name="surface" tilewidth="90" tileheight="90" tilecount="5" columns="5">
      <tile id="0"><properties><property name="type" value="surface_01_02"/></properties></tile>
      <tile id="1"><properties><property name="type" value="surface_02_02"/></properties></tile>
      <tile id="2"><properties><property name="type" value="surface_02_01"/></properties></tile>
      <tile id="3"><properties/></tile>
    </tileset>
    <layer name="surface" width="3" height="2"><data encoding="csv">1,2,2,3,4,5</data></layer>
    <objectgroup name="hide"><object x="0" y="0"/><object x="90" y="0"/></objectgroup></map>)");
  SnackLevelInfo level;
  // The mode is set before each target is asked for, because type and count depend on it. The
  // matchers are passed as auto since each has a type of its own.
  const auto check = [&](LevelModeType mode, auto types, auto counts) {
    level.setLevelModeType(mode);
    const TaskTarget target = level.getTaskTarget();
    EXPECT_THAT(target.getTargetTypes(), types);
    EXPECT_THAT(target.getTargetCounts(), counts);
    EXPECT_EQ(target.getLevelMode(), mode);
  };
  check(LevelModeType::mud, ElementsAre("mud1"), ElementsAre(0));  // without a map
  // The second map does not exist, and the counts come from the first alone.
  level.setMapPathVec({"TileMap/small.tmx", "TileMap/other.tmx"});
  check(LevelModeType::mud, ElementsAre("mud1"), ElementsAre(5));
  check(LevelModeType::iceCandy, ElementsAre("images/hide_1x1.png"), ElementsAre(2));
  check(LevelModeType::popsicles, ElementsAre("icePopsicles"), ElementsAre(2));
  check(LevelModeType::path, IsEmpty(), IsEmpty());
  level.setMapPathVec({"TileMap/missing.tmx"});
  check(LevelModeType::iceCandy, ElementsAre("images/hide_1x1.png"), ElementsAre(0));
}

TEST(AllActivityInfoTest, TheIdHoldsTheMode) {
  const DataFolder data;
  // The second and third digits of the id give the mode: 5050001 is 05, a boss, and 5100001 is 10.
  // The modes 00 and 11 have no level here, so four of the six rows remain.
  data.put("activity/config/ActLevelConfig.csv",
           "heading\nheading\n"
           "5050001,4,m,\"1,2,3\",9,pear,1,80,pear,2,3,4,{(net)}\n"
           "5050002,5,m,1,9,pear,1\n5100001,6,m,1,9,pear,1,90,pear,2,\"30,60\",{(boom)}\n"
           "5010001,7,m,1,9,pear,1,pear,5\n5000001,8,m\n5110001,9,m\n");
  const AllActivityInfo levels;
  EXPECT_EQ(levels.levels().size(), 4u);
  const auto* boss = dynamic_cast<const BossLevelInfo*>(levels.getLevelInfoById(5050001));
  ASSERT_TRUE(boss);
  EXPECT_EQ(boss->getHP(), 80);
  EXPECT_EQ(boss->getNum(), 4);
  EXPECT_EQ(boss->getClassify(), LevelClassify::activity);
  EXPECT_THAT(boss->getMapPathVec(), ElementsAre("activity/TileMap/m.tmx"));
  EXPECT_EQ(levels.getLevelInfoById(5050002)->getStep(), 9) << "a short row";
  EXPECT_EQ(levels.getLevelInfoById(5100001)->getLevelModeType(), LevelModeType::bossForward);
  // The names of the targets need brackets, and a bare pear gives none.
  EXPECT_THAT(levels.getLevelInfoById(5010001)->getTaskTarget().getTargetTypes(), IsEmpty());
  EXPECT_EQ(levels.getLevelInfoById(5000001), nullptr);
  EXPECT_EQ(levels.getLevelInfoById(5110001), nullptr);
}

TEST(AllActionInfoTest, StagesKeepTheSettingsOfTheStart) {
  ConfigEvent& event = *ConfigEvent::getInstance();
  // ConfigEvent is shared by the whole process, so the lists are emptied again below, before the
  // checks.
  event.setLvMaps3({3010001, 3010002});
  event.setLvRewards3({5});
  AllActionInfo stages;
  stages.loadLevelInfo();
  event.setLvMaps3({1});
  // The second load must not take over the changed list.
  stages.loadLevelInfo();
  event.setLvMaps3({});
  event.setLvRewards3({});

  const BaseActionInfo third = stages.getInfoBylevel(3);
  EXPECT_THAT(third.levels, ElementsAre(3010001, 3010002));
  EXPECT_THAT(third.rewards, ElementsAre(5));
  std::set<int> drawn;
  // With two equally likely levels, 50 draws miss one of them with a chance of about 2 in 2^50.
  // The set also sorts the ids for the comparison.
  for (int i = 0; i < 50; ++i) drawn.insert(third.getLevelId());
  EXPECT_THAT(drawn, ElementsAre(3010001, 3010002));
  // 0 and 6 lie outside the five stages, and 1 has no maps set; each gives an empty stage with
  // level id 0.
  for (const int stage : {0, 6, 1}) {
    EXPECT_THAT(stages.getInfoBylevel(stage).levels, IsEmpty());
    EXPECT_EQ(stages.getInfoBylevel(stage).getLevelId(), 0);
  }
}

}  // namespace
