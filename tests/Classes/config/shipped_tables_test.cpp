// Loads the tables that the game ships, as the launch does, and checks what a slip while balancing
// them would break. Messages name the file and the row.

#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/config_activity.h"
#include "Classes/config/config_event.h"
#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_gift.h"
#include "Classes/config/config_login.h"
#include "Classes/config/config_manage.h"
#include "Classes/config/config_medal.h"
#include "Classes/config/config_message.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_shop.h"
#include "Classes/config/config_skin.h"
#include "Classes/config/config_stage_reward.h"
#include "Classes/config/config_star_reward.h"
#include "Classes/config/config_task_daily.h"
#include "Classes/config/config_task_time.h"
#include "Classes/config/config_team_task.h"
#include "Classes/config/config_tree.h"
#include "Classes/config/element_catalogue.h"
#include "engine/base/text_format.h"
#include "engine/files/file_source.h"
#include "framework/names/items.h"
#include "net/replies/cfg_revive_rsp.h"

namespace {

// Calls ConfigManage::getInstance() first for its effect alone, then hands out the table's own
// singleton. Tests therefore need no common set-up and can run alone or in any order. The object
// is shared by them all, which is why it comes back as const.
template <class Table>
const Table& load() {
  ConfigManage::getInstance();
  return *Table::getInstance();
}

// Builds the place named in a message: at("ConfigShop.csv: id", 7) gives "ConfigShop.csv: id 7".
std::string at(const char* file, int row) { return std::string(file) + " " + std::to_string(row); }

// Both checks are EXPECTs, so a wrong id does not hide a wrong count and the caller goes on to its
// next row.
void expectItem(int id, int count, const std::string& where) {
  EXPECT_TRUE(load<ConfigTool>().getToolInfoById(id)) << where << ": ConfigTool.csv has no item " << id;
  EXPECT_GT(count, 0) << where << ": count of item " << id;
}

// Checks two parallel lists, where counts[i] belongs to ids[i]. An empty list is a failure too, so
// callers with optional lists must test for that themselves.
void expectItems(const std::vector<int>& ids, const std::vector<int>& counts, const std::string& where) {
  EXPECT_FALSE(ids.empty()) << where << ": no items";
  // An ASSERT, because the loop reads counts at the indexes of ids. It leaves only this helper;
  // the calling test continues.
  ASSERT_EQ(ids.size(), counts.size()) << where << ": one count for each item";
  for (size_t i = 0; i < ids.size(); ++i) expectItem(ids[i], counts[i], where);
}

// Wants exactly size numbers, each strictly above the one before. {5, 5} fails with "number 2",
// since the message counts from one. A wrong size is reported but does not stop the comparison of
// the numbers that are there.
void expectRising(const std::vector<int>& numbers, size_t size, const std::string& where) {
  EXPECT_EQ(numbers.size(), size) << where;
  for (size_t i = 1; i < numbers.size(); ++i) {
    EXPECT_LT(numbers[i - 1], numbers[i]) << where << ": number " << i + 1 << " must be above the one before";
  }
}

// Reads the raw cells with CSVParser instead of the loaded tables, so it also sees the heading
// rows and rows that share a key.
TEST(ShippedTablesTest, RowsAreWholeAndIdsUnique) {
  const struct {
    const char* file;
    // ConfigGift.csv has {0, 2}: two rows may share the first cell as long as the third differs. A
    // new table belongs in this list with the columns that tell its rows apart.
    std::vector<int> key;  // columns that no two rows share
    // Heading rows to skip before keys are compared. ConfigMedal.csv is the one list here that
    // sets it to 1.
    int headings = 2;
  } lists[] = {
      {"ConfigTool.csv", {0}},           {"ConfigTree.csv", {0}},       {"ConfigStarReward.csv", {0}},
      {"ConfigShop.csv", {0}},           {"ConfigShop1.csv", {0}},      {"ConfigShop2_ios.csv", {0}},
      {"ConfigFruitShop.csv", {0}},      {"ConfigGift.csv", {0, 2}},    {"ConfigDecoration.csv", {0, 1}},
      {"ConfigRevive.csv", {0}},         {"ConfigLogin.csv", {0}},      {"TeamTaskConfig.csv", {0}},
      {"SubTeamTaskConfig.csv", {0, 1}}, {"ConfigDailyEvent.csv", {0}}, {"ConfigMedal.csv", {0}, 1},
      {"ConfigMessage.csv", {0}},        {"ConfigTreeReward.csv", {1}}};
  for (const auto& [file, key, headings] : lists) {
    const CSVParser table("config/" + std::string(file));
    // The table needs at least one row below its headings. Failing here ends the whole test, so
    // the files after this one are not looked at in that run.
    ASSERT_GT(table.rows().size(), static_cast<size_t>(headings)) << file << " is empty";
    std::set<std::string> ids;
    for (int row = 0; table[row]; ++row) {
      // Heading rows are compared as well, all against the width of the first row. Messages give
      // row + 1, so the first line of the file is row 1.
      EXPECT_EQ(table[row]->size(), table[0]->size())
          << at(file, row + 1) << ": not as many cells as headings. A cell with a comma needs quotes";
      std::string id;
      // The space after each cell keeps joined keys apart: cells 1 and 12 give "1 12 ", cells 11
      // and 2 give "11 2 ". Without it both would be "112".
      for (const int column : key) id += table.cell(row, column) + ' ';
      if (row >= headings) {
        EXPECT_TRUE(ids.insert(id).second) << at(file, row + 1) << ": there already is a row " << id;
      }
    }
  }

  // These files hold one setting a row, so their length is fixed. Whoever adds or removes a
  // setting must change the number here as well.
  const struct {
    const char* file;
    size_t rows;
  } settings[] = {{"config/ConfigSystem.csv", 31},
                  {"config/ConfigTeam.csv", 31},
                  {"config/ConfigEvent.csv", 60},
                  {"config/ConfigAtivityEvent.csv", 16},
                  {"activity/config/ActivityConfig.csv", 27}};
  for (const auto& [file, rows] : settings) {
    const CSVParser table(file);
    EXPECT_EQ(table.rows().size(), rows) << file << ": a row was added or is missing";
    for (int row = 0; table[row]; ++row)
      EXPECT_EQ(table[row]->size(), 3u) << at(file, row + 1) << ": label, value, note";
  }
}

// Walks the tree level by level, then holds the star and level rewards against the highest level
// that the settings allow.
TEST(ShippedTablesTest, TreeAndStarsRise) {
  const auto& tree = load<ConfigTree>();
  ASSERT_GE(tree.getMaxLv(), 1);
  // The limit may be lower than the number of rows in the tree table, but never higher, or players
  // could reach a level without a row.
  EXPECT_LE(load<ConfigParam>().getLvLimit(), tree.getMaxLv())
      << "ConfigSystem.csv: the tree has fewer levels";
  // Stays null for level 1, so comparisons with the level before start at level 2.
  const CfgTreeinfo* before = nullptr;
  for (int lv = 1; lv <= tree.getMaxLv(); ++lv) {
    const std::string where = at("ConfigTree.csv: level", lv);
    const CfgTreeinfo* level = tree.getTreeinfo(lv);
    ASSERT_TRUE(level) << where << " is missing";
    EXPECT_EQ(level->getNumb(), 12) << where << ": the screens have 12 levels on each part of the trunk";
    // 36 is the 12 levels of a part times three stars each. A higher demand could not be met with
    // the stars of that part alone.
    EXPECT_LE(level->getUnlockStar(), 36) << where << ": its levels have no more stars";
    EXPECT_TRUE(engine::files().exists(level->getIcon())) << where << ": no picture " << level->getIcon();
    // Height and fruit limit must grow with each level, while cost and product may stay the same
    // but not fall.
    if (before) {
      EXPECT_GT(level->getHeight(), before->getHeight()) << where << ": height";
      EXPECT_GT(level->getFruitelimit(), before->getFruitelimit()) << where << ": fruit limit";
      EXPECT_GE(level->getUpCost(), before->getUpCost()) << where << ": upgrade cost";
      EXPECT_GE(level->getProduct(), before->getProduct()) << where << ": fruit an hour";
    }
    before = level;
  }

  // A limit of 10 would give 120 playable levels, and with three stars each 360 stars. The reward
  // tables below may not ask for more than that.
  const int levels = 12 * load<ConfigParam>().getLvLimit();
  for (const CfgStarRewardinfo& step : load<ConfigStarReward>().records()) {
    const std::string where = at("ConfigStarReward.csv: stars", step.getStar());
    // Compares two cells of the same row; the row above it in the file is not consulted.
    EXPECT_GT(step.getStar(), step.getStarPre()) << where << ": not above the step before";
    EXPECT_LE(step.getStar(), 3 * levels) << where << ": the game has no more stars";
    expectItems(step.rewardIds, step.rewardCounts, where);
  }
  for (const auto& [stage, reward] : load<ConfigStageReward>().records()) {
    EXPECT_LE(stage, levels) << "ConfigTreeReward.csv: the tree does not reach this level";
    expectItem(reward.getReward(), reward.getNum(), at("ConfigTreeReward.csv: level", stage));
  }
}

TEST(ShippedTablesTest, ShopsSellWhatThereIs) {
  for (const auto& [id, goods] : load<ConfigShop>().items.records()) {
    // This table is checked for its item only, so the count of 1 is there just to satisfy
    // expectItem.
    expectItem(goods.getEnId(), 1, at("ConfigShop.csv: id", id));
    EXPECT_GT(goods.getPrice(), 0) << at("ConfigShop.csv: id", id) << ": its item has no price in diamonds";
  }
  // Packs are asked for by id, so ids 1 to 3 must exist whatever other rows the file has.
  for (int id = 1; id <= 3; ++id) {
    const CfgShopGift* pack = load<ConfigShop>().getShopGiftinfo(id);
    ASSERT_TRUE(pack) << at("ConfigShop1.csv: the shop shows pack", id);
    expectItems(pack->getIds(), pack->getCounts(), at("ConfigShop1.csv: id", id));
    EXPECT_EQ(pack->getIds().size(), 5u) << at("ConfigShop1.csv: id", id) << ": its page has five places";
    // The old price must be strictly higher, so a pack without a real discount fails.
    EXPECT_LT(pack->getPrice(), pack->getOldPrice()) << at("ConfigShop1.csv: id", id);
  }
  for (const auto& [id, place] : load<ConfigFruitShop>().records()) {
    const std::string where = at("ConfigFruitShop.csv: id", id);
    // One number holds for all items of a place, so it is repeated to fit expectItems: three items
    // and a number of 5 give the counts {5, 5, 5}.
    expectItems(place.toolIds, std::vector(place.toolIds.size(), place.getPropNum()), where);
    // A lower and an upper price; equal ones fail, because expectRising is strict.
    expectRising(place.priceRange, 2, where + ": price");
    for (const int tool : place.toolIds) {
      EXPECT_GT(load<ConfigTool>().getToolInfoById(tool)->getDiamond(), 0)
          << where << ": price of item " << tool;
      // Every id from fruitBasket to fruitCart, both included, is refused, because this shop takes
      // fruit as payment.
      EXPECT_TRUE(tool < Item::fruitBasket || tool > Item::fruitCart) << where << ": fruit for fruit";
    }
  }
  // Only these three ids are fetched by number here; other packs of the file are covered by the
  // raw row check alone.
  for (const int id : {1, 3, 5}) {
    const CfgGiftInfo* pack = ConfigGift::getInstance()->getGiftInfoDefault(id);
    ASSERT_TRUE(pack) << at("ConfigGift.csv: a window sells pack", id);
    expectItems(pack->getToolIDs(), pack->getToolCounts(), at("ConfigGift.csv: id", id));
    // The price can turn up in the result only if the text has a place for it, so a sample price
    // is filled in and searched for.
    EXPECT_EQ(engine::fillText(pack->getText(), {"12.5"}).find("12.5") != std::string::npos, true)
        << at("ConfigGift.csv: id", id) << ": the text must have a %s for the price";
  }
  for (const auto& skin : load<ConfigSkin>().records()) {
    // Either both are zero, as for a skin that is free from the start, or neither is. A misspelt
    // way to unlock loads as status 0, so "Level" with a value of 5 fails here, while "level" with
    // 24 passes.
    EXPECT_EQ(skin.getStatus() != 0, skin.getValue() != 0)
        << at("ConfigDecoration.csv: type", skin.getType()) << " id " << skin.getId()
        << ": unknown way to unlock it, or no value";
  }
}

TEST(ShippedTablesTest, RewardsAreItems) {
  const auto& param = load<ConfigParam>();
  expectItems(param.getShareRewardIds(), param.getShareRewardCounts(), "ConfigSystem.csv: share reward");
  // Must stop the test when it fails, because the next line reads both elements by index.
  ASSERT_EQ(param.getDailyTask().size(), 2u) << "ConfigSystem.csv: daily task reward is an item and a count";
  expectItem(param.getDailyTask()[0], param.getDailyTask()[1], "ConfigSystem.csv: daily task reward");
  // Four levels and, below, four rewards, matched by position.
  expectRising(param.getInviteLvs(), 4, "ConfigSystem.csv: invitation levels");
  EXPECT_EQ(param.getInviteRewards().size(), 4u) << "ConfigSystem.csv: invitation rewards";
  // Days count from 0 in code and from 1 in the file and the messages. With fewer than 14 rows the
  // table gives no reward even for day 0, so the first round already fails.
  for (int day = 0; day < 14; ++day) {
    const LoginRewardInfo* reward = load<ConfigLogin>().getLoginRewardInfo(day);
    ASSERT_TRUE(reward) << "ConfigLogin.csv needs 14 days";
    expectItems(reward->getRewardType(), reward->getRewardValue(), at("ConfigLogin.csv: day", day + 1));
  }
  const ConfigTaskTimeInfo& timed = load<ConfigTaskTime>().task;
  expectItems(timed.bonus1, timed.bonusNum1, "ConfigAtivityEvent.csv: goal 1");
  expectItems(timed.bonus2, timed.bonusNum2, "ConfigAtivityEvent.csv: goal 2");
  expectItems(timed.bonus3, timed.bonusNum3, "ConfigAtivityEvent.csv: goal 3");
  // The number of rows sets the ids to try. Ids 0, 1 and 3 make three rows, so 2 is tried and
  // found missing.
  const int messages = static_cast<int>(load<ConfigMessage>().records().size());
  for (int id = 0; id < messages; ++id) {
    EXPECT_TRUE(load<ConfigMessage>().getMessageinfo(id))
        << at("ConfigMessage.csv: ids are without a gap, not", id);
  }
}

// Checks each task by itself, then that enough different groups are open at every level the tree
// allows.
TEST(ShippedTablesTest, EveryDayHasThreeTasks) {
  const auto& tasks = load<ConfigTaskDaily>().records();
  for (const auto& [id, task] : tasks) {
    expectItem(task.getBonus(), task.getBonusNum(), at("ConfigDailyEvent.csv: id", id));
    EXPECT_GT(task.getTargetNum(), 0) << at("ConfigDailyEvent.csv: id", id);
    // The target is a fruit name only for event type 1; for other types it is not checked.
    if (task.geteventType() == 1) {
      EXPECT_TRUE(isConfigFruitName(task.getTarget()))
          << at("ConfigDailyEvent.csv: id", id) << ": there is no fruit " << task.getTarget();
    }
  }
  for (int level = 1; level <= 12 * load<ConfigParam>().getLvLimit(); ++level) {
    // A set, because several tasks of one group count once: open tasks in groups 1, 1, 2, 2 and 3
    // make three groups, just enough.
    std::set<int> groups;
    for (const auto& [id, task] : tasks) {
      // Both ends of the range belong to it. A task with priority 0 or less does not count, so
      // setting a priority to 0 can leave levels short of groups.
      if (task.levelMin <= level && level <= task.levelMax && task.getPriority() > 0)
        groups.insert(task.getGroup());
    }
    EXPECT_GE(groups.size(), 3u) << "ConfigDailyEvent.csv: too few groups for players at level " << level;
  }
}

TEST(ShippedTablesTest, JuiceEventIsWhole) {
  const auto& event = load<ConfigEvent>();
  expectRising(event.getRewardScales(), 5, "ConfigEvent.csv: juice of the exchange levels");
  expectRising(event.getMedalNum(), 5, "ConfigEvent.csv: medals of the medal levels");
  for (int level = 1; level <= 5; ++level) {
    // Places count from 1, and getIdByIndex gives 0 for a place without a medal.
    EXPECT_GT(load<ConfigMedal>().getIdByIndex(level), 0)
        << at("ConfigMedal.csv has no medal for level", level);
  }
  // The five exchange levels have accessors of their own, so they are gathered here for one loop.
  // A sixth level would need a line in this array.
  const std::pair<std::vector<int>, std::vector<int>> exchange[] = {
      {event.getRewardToolIds1(), event.getRewardCounts1()},
      {event.getRewardToolIds2(), event.getRewardCounts2()},
      {event.getRewardToolIds3(), event.getRewardCounts3()},
      {event.getRewardToolIds4(), event.getRewardCounts4()},
      {event.getRewardToolIds5(), event.getRewardCounts5()}};
  for (const auto& [ids, counts] : exchange) expectItems(ids, counts, "ConfigEvent.csv: exchange");

  EXPECT_EQ(event.getGashaponCost().size(), 2u) << "ConfigEvent.csv: juice for a capsule";
  const struct {
    std::vector<int> ids, counts, weights;
  } machines[] = {
      {event.getGashaponToolIds1(), event.getGashaponToolCounts1(), event.getGashaponToolProbs1()},
      {event.getGashaponToolIds2(), event.getGashaponToolCounts2(), event.getGashaponToolProbs2()}};
  for (const auto& [ids, counts, weights] : machines) {
    expectItems(ids, counts, "ConfigEvent.csv: capsule machine");
    EXPECT_EQ(ids.size(), 10u) << "ConfigEvent.csv: a machine shows ten prizes";
    EXPECT_EQ(weights.size(), ids.size()) << "ConfigEvent.csv: one weight for each prize";
    // Raising one weight from 10 to 12 means lowering others by 2 in total.
    EXPECT_EQ(std::accumulate(weights.begin(), weights.end(), 0), 100)
        << "ConfigEvent.csv: weights are percents";
  }

  const struct {
    std::vector<int> ranks, ids, counts;
  } brackets[] = {{event.getRankLevel1(), event.getRankReward1(), event.getRankNum1()},
                  {event.getRankLevel2(), event.getRankReward2(), event.getRankNum2()},
                  {event.getRankLevel3(), event.getRankReward3(), event.getRankNum3()},
                  {event.getRankLevel4(), event.getRankReward4(), event.getRankNum4()},
                  {event.getRankLevel5(), event.getRankReward5(), event.getRankNum5()},
                  {event.getRankLevel6(), event.getRankReward6(), event.getRankNum6()}};
  // The worst rank covered so far. With brackets 1-1, 2-3 and 4-10 it goes 0, 1, 3, 10, and each
  // bracket must begin one above it. Starting the third at 5 would leave rank 4 without a reward;
  // starting it at 3 would reward rank 3 twice.
  int last = 0;
  for (const auto& [ranks, ids, counts] : brackets) {
    ASSERT_EQ(ranks.size(), 2u) << "ConfigEvent.csv: a bracket has a best and a worst rank";
    EXPECT_EQ(ranks[0], last + 1) << "ConfigEvent.csv: ranks between two brackets, or in both";
    EXPECT_GE(ranks[1], ranks[0]) << "ConfigEvent.csv: ranks of a bracket";
    expectItems(ids, counts, at("ConfigEvent.csv: bracket from rank", ranks[0]));
    // Moves on even after a failed check above, so one gap is reported once and later brackets are
    // judged by their own neighbours.
    last = ranks[1];
  }
}

TEST(ShippedTablesTest, TeamTextsNameTheirNumbers) {
  const auto& teams = load<ConfigTeamTask>();
  // A '%' left after filling means that the text has more places than the game gives values, or a
  // stray sign. It returns the text, so it must use EXPECT: an ASSERT works only in functions that
  // return nothing.
  const auto fill = [](const std::string& text, std::initializer_list<engine::FormatArgument> arguments) {
    std::string filled = engine::fillText(text, arguments);
    EXPECT_EQ(filled.find('%'), filled.npos) << "ConfigTeam.csv: " << text;
    return filled;
  };
  for (const std::string& text :
       {teams.bosstext, teams.chesttext, teams.bgtext, teams.nttext, teams.jxtext}) {
    // The sample values all differ, so finding each of them proves that the text uses every one.
    const std::string filled = fill(text, {"Ann", 71, 82});
    for (const char* part : {"Ann", "71", "82"})
      EXPECT_NE(filled.find(part), filled.npos) << "ConfigTeam.csv: " << text;
  }
  // The order text is given a name too, but only its numbers and fruit must appear.
  const std::string order = fill(teams.ordertext, {"Ann", 71, "figs", 82, "kiwis", 93, "limes", 64});
  for (const char* part : {"71", "figs", "82", "kiwis", "93", "limes", "64"})
    EXPECT_NE(order.find(part), order.npos) << order;
  for (const std::string& text : {teams.timetext, teams.orderdonetext}) {
    // The number is the second argument, so a name has to be passed before it even though the text
    // may leave the name out.
    EXPECT_NE(fill(text, {"Ann", 71}).find("71"), std::string::npos) << "ConfigTeam.csv: " << text;
  }
  for (const std::string& text :
       {teams.bossdonetext, teams.chestdonetext, teams.bgdonetext, teams.ntdonetext}) {
    EXPECT_NE(fill(text, {"Ann"}).find("Ann"), std::string::npos) << "ConfigTeam.csv: " << text;
  }
  for (const auto& [id, task] : teams.tasks.records()) {
    EXPECT_LE(task.getLv(), load<ConfigTree>().getMaxLv()) << at("TeamTaskConfig.csv: never opens: id", id);
    for (int stage = 1; stage <= task.getMax(); ++stage) {
      // Stages are looked up by one joined number: stage 2 of task 3 is 302. They start at 1 and
      // must be there up to the task's maximum without a gap.
      EXPECT_TRUE(teams.getSubTeamTaskinfo(id * 100 + stage))
          << at("SubTeamTaskConfig.csv: task", id) << " has no stage " << stage;
    }
  }
}

TEST(ShippedTablesTest, OffersCanBeShown) {
  CfgReviveRsp offers;
  offers.loadCsvConfig();
  // Without this, an empty table would pass, as the loop would have nothing to check.
  EXPECT_FALSE(offers.items.empty());
  for (const auto& offer : offers.items) {
    const std::string where = at("ConfigRevive.csv: id", offer->getId());
    // The thousands of the id choose the window: 3012 belongs to window 3. Ids from 3000 to 6999
    // are therefore accepted.
    const int window = offer->getId() / 1000;
    EXPECT_TRUE(window >= 3 && window <= 6) << where << ": no window shows it";
    expectItems(offer->getItem(), offer->getNum(), where);
    for (const auto& range : {offer->getLimit1(), offer->getLimit2(), offer->getLimit3(), offer->getLimit4(),
                              offer->getLimit5()}) {
      // A limit may be left empty; one that is given needs two rising ends.
      if (!range.empty()) expectRising(range, 2, where + ": range");
    }
    // The value 2 stands for sharing in either field. The check works both ways: a share offer
    // needs a daily limit, and any other offer must not have one.
    const bool isShare = offer->getAdd3step() == 2 || offer->getAddlives() == 2;
    EXPECT_EQ(isShare, offer->getShare_limit() > 0) << where << ": shares a day";
    // Windows 3 and 4 are judged by their extra steps, 5 and 6 by their lives. Offer 5001 with 3
    // in addlives needs a price point; with 2 it is a share and must have none.
    const bool isForMoney = window <= 4 ? offer->getAdd5step() >= 3 : offer->getAddlives() == 3;
    EXPECT_EQ(isForMoney, offer->getFee_id() > 0) << where << ": price point";
  }
}

TEST(ShippedTablesTest, ActivityIsWhole) {
  const auto& activity = load<ConfigActivity>();
  for (const int id : activity.getLevelMaps()) {
    EXPECT_TRUE(AllActivityInfo::getInstance()->getLevelInfoById(id))
        << "ActLevelConfig.csv has no level " << id;
  }
  // Each entry is a list of brackets with a list of items and a list of counts for every one of
  // them.
  const struct {
    std::vector<std::vector<int>> brackets, ids, counts;
  } rewards[] = {{activity.getVecRankRange(), activity.getVecRewardID(), activity.getVecRewardNum()},
                 {activity.getRankcontent(), activity.getEndreward(), activity.getEndrewardCount()}};
  for (const auto& [brackets, ids, counts] : rewards) {
    // The outer lists are matched first, because the loop indexes counts by the position in ids.
    // expectItems then matches the inner lists.
    ASSERT_EQ(ids.size(), brackets.size()) << "ActivityConfig.csv: rewards for each bracket";
    ASSERT_EQ(counts.size(), brackets.size()) << "ActivityConfig.csv: counts for each bracket";
    for (size_t i = 0; i < ids.size(); ++i) expectItems(ids[i], counts[i], "ActivityConfig.csv");
  }
}

}  // namespace
