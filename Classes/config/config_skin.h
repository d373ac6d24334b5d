#pragma once

#include <string>
#include <vector>

#include "Classes/config/table.h"

// A decoration of the tree.
class CfgSkinInfo {
 public:
  // What unlocks it: nothing, a level reached, fruit, or diamonds.
  enum Condition { byDefault = 0, byLevel = 1, byFruit = 2, byDiamond = 3 };

  FIELDS_OF(CfgSkinInfo)
  FIELD(int, type, Type, column(0))         // where on the tree it goes
  FIELD(int, id, Id, column(1))             // within its type
  FIELD(int, showIndex, Showidx, unmapped)  // from 1, among the rows of its type that stand together
  FIELD(int, condition, Condition, unmapped)
  FIELD(int, value, Value, column(3))            // the level or the price
  FIELD(int, status, Status, unmapped)           // 0: free, 1: must be unlocked
  FIELD(std::string, itemId, ItemId, column(4))  // its name in reports

  void init(const table::Cells& cells);
};

// All decorations in the order of config/ConfigDecoration.csv.
class ConfigSkin : public CSingleton<ConfigSkin> {
 public:
  bool loadData();
  const CfgSkinInfo* getSkinInfo(int type, int id) const;
  const std::vector<CfgSkinInfo>& records() const { return records_; }

 private:
  std::vector<CfgSkinInfo> records_;
};
