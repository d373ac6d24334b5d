/*
 * Checks which statistics the game's logic sends for levels, items and decorations. Each test
 * calls the logic as the game would and compares the calls that arrived in Java. Names and prices
 * come from small tables that the tests put in, and the names of levels also depend on the current
 * level and the groups of side levels. All of that has to be set before the logic is called.
 */
#include <gmock/gmock.h>

#include "Classes/config/config_fu_xian.h"
#include "Classes/config/config_shop.h"
#include "Classes/config/level_info.h"
#include "source/pelora/tj/data_tj_manager.h"
#include "tests/java/jvm.h"
#include "tests/logic/fresh_logic.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class LogicStatistics : public JavaTest {
 protected:
  LogicStatistics() {
    pelora::tj::DataTJManager::init();
    // 4000007 is in the second group, which is why its win and loss are reported as extralv_2.
    ConfigFuXian::getInstance()->setLvMaps({{4000001}, {4000007}});
    // The last two columns are the price and the name in the reports: tool 4 is tool_hammer at
    // 2.0, and 103 is fruit at 0.5.
    logic.useTools(
        "4,Hammer,,,1,,5,2,tool_hammer\n102,Diamond,,,1,,0,1,diamond\n103,Fruit,,,1,,0,0.5,fruit\n");
    // The juice event's levels are reported under this number, as in eventlv8, whatever id they
    // are started with.
    logic->setCurrentLevel(8);
    takeCalls();
  }
  // The configuration is shared by the whole process and would carry these groups into later
  // tests.
  ~LogicStatistics() override { ConfigFuXian::getInstance()->setLvMaps({}); }

  void win(int id, int juice, int addMoves) {
    logic->pass_stage(id, 2, 12345, 0, 0, 9, 999, 3, juice, addMoves);
  }

  FreshLogic logic;
};

// Each kind of level has names of its own, and they differ between start, win and loss.
TEST_F(LogicStatistics, NamesOfLevels) {
  logic->start_stage(12, LevelClassify::mainLine);
  logic->start_stage(12, LevelClassify::juiceEvent);
  logic->start_stage(4000007, LevelClassify::sideLine);
  EXPECT_THAT(takeCalls(), ElementsAre("TJManagerNative.startLevel(\"level12\")",
                                       "TJManagerNative.event(\"level_12\", {level_data=1})",
                                       "TJManagerNative.startLevel(\"eventlv8\")",
                                       "TJManagerNative.event(\"eventlv_8\", {level_data=1})",
                                       "TJManagerNative.startLevel(\"extralv_4000007\")",
                                       "TJManagerNative.event(\"extralv_4000007\", {level_data=1})"));
  // Scores go out in whole thousands: 12345 as 12000 and 999 as 1000. The keys are in alphabetical
  // order, and substr(14) below cuts off "level_data=2, " so that prop_add5moves can stand
  // between.
  const std::string result =
      "level_data=2, prop_num_finish=3, score_final=12000, score_finish=1000, star_num=2, "
      "step_finish=9";
  // A win isn't told its kind of level. With -1 for juice, 12 is a main level and sets the
  // player's level; with 40 the same id belongs to the juice event. 3000005 belongs to the event
  // even with -1.
  win(12, -1, -1);
  win(3000005, -1, -1);
  win(12, 40, 1);
  win(4000007, -1, -1);
  EXPECT_THAT(
      takeCalls(),
      ElementsAre(
          "TJManagerNative.setPlayerLevel(12)", "TJManagerNative.finishLevel(\"level12\", \"\")",
          "TJManagerNative.event(\"level_12\", {" + result + "})",
          "TJManagerNative.finishLevel(\"eventlv8\", \"\")",
          "TJManagerNative.event(\"lv_3000005\", {collect_juice=-1, level_data=2, prop_add5moves=-1, " +
              result.substr(14) + "})",
          "TJManagerNative.finishLevel(\"eventlv8\", \"\")",
          "TJManagerNative.event(\"lv_12\", {collect_juice=40, level_data=2, prop_add5moves=1, " +
              result.substr(14) + "})",
          "TJManagerNative.finishLevel(\"extralv_2\", \"\")",
          "TJManagerNative.event(\"extralv_4000007\", {" + result + "})"));
  // Only the event's loss reports the 4 as step_retry, and it has no level_data. The side level is
  // reported by its group in failLevel, but by the current level 8 in the event.
  logic->nopass_state(12, 0, 5, 1);
  logic->nopass_state(3000005, 4, 5, 1);
  logic->nopass_state(4000007, 0, 5, 1);
  EXPECT_THAT(
      takeCalls(),
      ElementsAre(
          "TJManagerNative.failLevel(\"level12\", \"\")",
          "TJManagerNative.event(\"level_12\", {level_data=3, prop_num_fail=1, target_num_fail=5})",
          "TJManagerNative.failLevel(\"eventlv8\", \"\")",
          "TJManagerNative.event(\"lv_3000005\", {prop_num_fail=1, step_retry=4, target_num_retry=5})",
          "TJManagerNative.failLevel(\"extralv_2\", \"\")",
          "TJManagerNative.event(\"extralv_8\", {level_data=3, prop_num_fail=1, target_num_fail=5})"));
}

TEST_F(LogicStatistics, ItemsAndTaps) {
  // A count of 0 and an id that isn't in the table are both passed over in silence.
  logic->up_use_tool(4, 0, "");
  logic->up_use_tool(99, 1, "");
  logic->up_bonus_tool(99, 1, 0, "");
  logic->up_click_gametool(99, 1);
  EXPECT_THAT(takeCalls(), IsEmpty());

  logic->up_use_tool(4, 3, "");
  // Diamonds are the currency itself, so they go out as a bare amount, while the hammer goes out
  // with its name, count and price.
  logic->up_bonus_tool(102, 50, 0, "sign");
  logic->up_bonus_tool(4, 1, 0, "sign");
  // 111 has a fixed name and needs no row in the table; its second argument is not reported.
  logic->up_click_gametool(111, 2);
  logic->up_click_gametool(4, 2);
  // Unlike a tap in the game, a tap in the shop is reported for an unknown id too, with nothing
  // before the underscore.
  logic->up_click_shop_diamond(99, 1);
  // Windows are reported as if they were levels: 0 starts one and 1 finishes it.
  logic->up_ui_evt("shop", 0);
  logic->up_ui_evt("shop", 1);
  EXPECT_THAT(
      takeCalls(),
      ElementsAre("TJManagerNative.use(\"tool_hammer\", 3, 2.0)", "TJManagerNative.bonus(50.0, 1)",
                  "TJManagerNative.bonus(\"tool_hammer\", 1, 2.0, 1)",
                  "TJManagerNative.event(\"tap_game\", \"pause\")",
                  "TJManagerNative.event(\"tap_game\", \"tool_hammer_2\")",
                  "TJManagerNative.event(\"tap_propshop\", \"_1\")", "TJManagerNative.startLevel(\"shop\")",
                  "TJManagerNative.finishLevel(\"shop\", \"\")"));
}

TEST_F(LogicStatistics, DecorationsByTheirPrice) {
  logic.useSkins("1,2,diamond,10,house_gold\n1,3,fruit,20,house_fruit\n1,4,level,30,house_level\n");
  // Neither a decoration that is earned by level nor an unknown one is a purchase, so nothing is
  // reported.
  logic->bug_zhuangban(1, 4);
  logic->bug_zhuangban(1, 9);
  EXPECT_THAT(takeCalls(), IsEmpty());
  // A purchase with diamonds is reported as bought and used at once, at its full price.
  logic->bug_zhuangban(1, 2);
  EXPECT_THAT(takeCalls(), ElementsAre("TJManagerNative.buy(\"house_gold\", 1, 10.0)",
                                       "TJManagerNative.use(\"house_gold\", 1, 10.0)"));
  // With fruit, the 20 spent are reported at the table's 0.5 each, and the decoration itself
  // counts as a bonus with the price 0.0.
  logic->bug_zhuangban(1, 3);
  EXPECT_THAT(takeCalls(), ElementsAre("TJManagerNative.use(\"fruit\", 20, 0.5)",
                                       "TJManagerNative.bonus(\"house_fruit\", 1, 0.0, 1)",
                                       "TJManagerNative.use(\"house_fruit\", 1, 0.0)"));
}

}  // namespace
