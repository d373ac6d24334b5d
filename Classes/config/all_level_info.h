#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Classes/config/level_info.h"

// Every level of the main line, the team tasks, the juice event and the side line. The main table,
// config/AllLevelConfig.csv, has a row for each; the table of its mode completes it. Ids start
// with the number of their kind (LevelClassify).
//
// Levels keep the order of the main table, which starts with the main line: level n of it is at
// index n - 1. All lookups give the first match or null, and what they give stays for good.
class AllLevelInfo : public CSingleton<AllLevelInfo> {
 public:
  AllLevelInfo() { readConfig(); }

  const BaseLevelInfo* getBaseLevelInfoById(int id) const { return find(id); }
  const BaseLevelInfo* getBaseLevelInfoByNum(int num) const;
  const BaseLevelInfo* getBaseLevelInfoByIndex(int index) const;
  int getIndexById(int id) const;  // 0 when there is none

  // Null also when the level is of another mode.
  const BossLevelInfo* getBossLevelInfoById(int id) const { return findAs<BossLevelInfo>(id); }
  const BossForwardLevelInfo* getBossForwardLevelInfoById(int id) const {
    return findAs<BossForwardLevelInfo>(id);
  }
  const OrderLevelInfo* getOrderLevelInfoById(int id) const { return findAs<OrderLevelInfo>(id); }
  const SnackLevelInfo* getSnackLevelInfoById(int id) const { return findAs<SnackLevelInfo>(id); }
  const LadybugLevelInfo* getLadybugLevelInfiById(int id) const { return findAs<LadybugLevelInfo>(id); }

  const std::vector<std::shared_ptr<BaseLevelInfo>>& levels() const { return levels_; }
  void reLoadInfo();  // every level that was handed out is gone after it

 private:
  void readConfig();
  void operBaseInfo(const table::Cells& cells);  // a row of the main table
  void operModeInfo(const table::Cells& cells);  // a row of a mode's table

  BaseLevelInfo* find(int id) const;
  template <class Level>
  const Level* findAs(int id) const {
    return dynamic_cast<const Level*>(find(id));
  }

  std::vector<std::shared_ptr<BaseLevelInfo>> levels_;
};
