/*
 * Copies the game's tables into plain structs once, in the constructor, and then answers questions
 * from them. Rows that couldn't be used, such as shop places without offers, are dropped while
 * reading, so callers needn't check for them. The level data is the exception: it is loaded at the
 * first question and kept, with the goals cached for each level.
 */
#include "host/server/rules.h"

#include <algorithm>
#include <stdexcept>

#include "Classes/config/all_level_info.h"
#include "Classes/config/config_activity.h"
#include "Classes/config/config_event.h"
#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_team_task.h"
#include "Classes/config/config_tool.h"
#include "Classes/config/config_tree.h"

namespace host {

Rules::Rules() {
  ConfigTree levels;
  levels.loadData();
  // tree() finds level n at index n - 1, so the records must come by level from 1 without gaps.
  for (const auto& [lv, level] : levels.records())
    trees_.push_back({level.fruitLimit, std::max(level.product, 1), level.helpLimit});
  if (trees_.empty()) throw std::runtime_error("the game's tables are not there");

  ConfigParam settings;
  settings.loadData();
  rainTime = settings.rainInterval;
  betweenClouds = settings.cloudInterval;
  invitationLevels = settings.inviteLvs;

  readShop();
  readTeamTasks();
  readEvents();
}

void Rules::readShop() {
  ConfigFruitShop places;
  places.loadData();
  ConfigTool tools;
  tools.loadData();
  for (const auto& [id, row] : places.records()) {
    if (row.priceRange.size() < 2) continue;
    // The upper bound is exclusive: {10, 16} gives 10 to 15. max() keeps {10, 10} at 10 instead of
    // 9.
    ShopPlace place{{}, row.count, row.priceRange[0], std::max(row.priceRange[0], row.priceRange[1] - 1)};
    for (const int item : row.toolIds)
      if (const CfgToolInfo* tool = tools.find(item)) place.offers.push_back({item, tool->diamond});
    if (!place.offers.empty()) shop.push_back(std::move(place));
  }
}

void Rules::readTeamTasks() {
  ConfigTeamTask tables;
  tables.loadData();
  for (const auto& [id, row] : tables.tasks.records()) {
    TeamTask task{row.lv, row.numb, row.gold, row.demand, row.time, {}};
    // Stages are matched by id over their whole table and keep its order.
    for (const auto& [key, stage] : tables.stages.records())
      if (stage.id == id) task.stages.push_back({static_cast<TeamStage::Kind>(stage.type), stage.goal});
    if (!task.stages.empty()) teamTasks.emplace(id, std::move(task));
  }
}

void Rules::readEvents() {
  ConfigEvent event;
  event.loadDate();
  // The last rewarded rank is 0 when rankLevel6 is empty, since back() on it would be undefined.
  juice = {.lives = event.defaultTimes,
           .forDiamonds = event.diamondTimes,
           .forFruit = event.fruitTimes,
           .forSharing = event.shareTimes,
           .forVideos = event.videoTime,
           .diamondPrices = event.diamondPrices,
           .fruitPrice = event.fruitPrice,
           .lastRewardedRank = event.rankLevel6.empty() ? 0 : event.rankLevel6.back()};

  ConfigActivity table;
  table.loadDate();
  // Designated initialisers must stay in the order of the members in rules.h.
  activity = {.rankMode = table.rankMode,
              .style = table.actyMode,
              .levelMode = table.levelMode,
              .reviveMode = table.reliveMode,
              .toolMode = table.toolMode,
              .endRewardMode = table.endRewardMode,
              .reviveRewardType = table.reviceRewardType,
              .levels = table.levelMaps,
              .freePlays = table.freeTimes,
              .mostPlays = table.timesMax,
              .mostBought = table.timesGetMax,
              .prices = table.timesGetCost,
              .revives = table.reliveMax,
              .revivesADay = table.revicedaynum,
              .tools = table.toolUseMax,
              .toolsADay = table.toolUseDay,
              .ranksShown = table.ranknum,
              .rankBrackets = table.vecRankRange,
              .rankItems = table.vecRewardID,
              .rankCounts = table.vecRewardNum,
              .endBrackets = table.rankcontent,
              .endItems = table.endreward,
              .endCounts = table.endrewardCount,
              .endWeights = table.endrewardProb};
  // Diamonds, fruit and videos each get an entry whatever the table holds: {5} becomes {5, 0, 0},
  // and a missing price list becomes {0}.
  constexpr size_t kWays = 3;
  activity.mostBought.resize(kWays);
  activity.prices.resize(kWays, {0});
}

// Of ten trees, level 0 gets the first and level 12 the tenth. Needs at least one tree, which the
// constructor ensures.
const Rules::Tree& Rules::tree(int level) const {
  return trees_[std::clamp(level, 1, static_cast<int>(trees_.size())) - 1];
}

// Changes a mutable member without a lock, as goalsOf() does, so one Rules serves one thread at a
// time.
const AllLevelInfo& Rules::levels() const {
  if (!levels_) levels_ = std::make_shared<AllLevelInfo>();
  return *levels_;
}

// An unknown level gives 0 as well.
int Rules::starsFor(int level, int score) const {
  const BaseLevelInfo* info = levels().getBaseLevelInfoByNum(level);
  return info ? info->starsFor(score) : 0;
}

// A level stage names its level by id, whereas starsFor() takes the number.
Rules::Numbers Rules::goalsOf(const TeamStage& stage) const {
  constexpr size_t kMostGoals = 3;
  if (stage.kind != TeamStage::level) return {stage.goal};
  if (!levelGoals_.contains(stage.goal)) {
    const BaseLevelInfo* level = levels().getBaseLevelInfoById(stage.goal);
    if (!level) throw std::runtime_error("a team task needs the unknown level " + std::to_string(stage.goal));
    Numbers goals = level->getTaskTarget().targetCounts;
    goals.resize(std::min(goals.size(), kMostGoals));
    levelGoals_[stage.goal] = goals;
  }
  return levelGoals_[stage.goal];
}

}  // namespace host
