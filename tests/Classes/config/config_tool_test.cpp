/*
 * Loads ConfigTool.csv in both languages and checks cells, defaults for missing cells, and the
 * lookups by id and by English name. The language is chosen while a row is loaded, so
 * LaunchSwitches must be set before loadData().
 */
#include "Classes/config/config_tool.h"

#include <gtest/gtest.h>

#include "framework/launch_switches.h"
#include "tests/framework/data_folder.h"

namespace {

class ConfigToolTest : public testing::Test {
 protected:
  // The switch is global, so it goes back to 0 for the tests that follow.
  ~ConfigToolTest() override { LaunchSwitches::setEn(0); }
  DataFolder data;
};

TEST_F(ConfigToolTest, ReadsItemsInTheLanguageOfTheEdition) {
  data.put("config/ConfigTool.csv",
           "heading\nheading\n"
           "7,Wand,魔法棒,把一种水果变掉,3,ui/a.png,12,2.9,wand,Clears a fruit,lives\n"
           "7,Second,,,,,,,\n"
           "8,Steps,加步数,多走几步,0,ui/b.png,1,-1.5,steps\n"
           "9,Short\n");
  ConfigTool tools;
  EXPECT_TRUE(tools.loadData());
  const CfgToolInfo* wand = tools.getToolInfoById(7);
  ASSERT_TRUE(wand);
  EXPECT_EQ(wand->getName(), "魔法棒");
  EXPECT_EQ(wand->getMess(), "把一种水果变掉");
  EXPECT_EQ(wand->getEffect(), 3);
  EXPECT_EQ(wand->getPath(), "ui/a.png");
  EXPECT_EQ(wand->getPrice(), 12);
  EXPECT_FLOAT_EQ(wand->getDiamond(), 2.9f);
  EXPECT_EQ(wand->getDiamondInt(), 2);
  EXPECT_EQ(wand->getItemid(), "wand");
  EXPECT_EQ(wand->getType(), "lives");

  const CfgToolInfo* steps = tools.getToolInfoById(8);
  // Cut toward zero: -1.5 gives -1, not -2.
  EXPECT_EQ(steps->getDiamondInt(), -1);
  EXPECT_EQ(steps->getEnMess(), "");
  // The row ends before the type, and this is the default.
  EXPECT_EQ(steps->getType(), "tools");
  EXPECT_EQ(tools.getToolInfoById(9)->getDiamondInt(), 0);
  EXPECT_EQ(tools.getToolInfoById(10), nullptr);
  // Ids 7, 8 and 9; the second row with id 7 is dropped.
  EXPECT_EQ(tools.records().size(), 3u);
  // Matches upper and lower case exactly, and works in the Chinese edition too.
  EXPECT_EQ(tools.getToolInfoByEnName("Steps"), steps);
  EXPECT_EQ(tools.getToolInfoByEnName("steps"), nullptr);

  LaunchSwitches::setEn(1);
  ConfigTool english;
  english.loadData();
  EXPECT_EQ(english.getToolInfoById(7)->getName(), "Wand");
  EXPECT_EQ(english.getToolInfoById(7)->getMess(), "Clears a fruit");
  EXPECT_EQ(wand->getName(), "魔法棒") << "a loaded row keeps its language";
}

}  // namespace
