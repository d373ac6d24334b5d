#pragma once

#include <vector>

#include "Classes/config/table.h"

// A place in the fruit shop. Each refresh draws one of its items, and a price for one of them
// between the two bounds, as a part of what it costs in diamonds.
class CfgConfigFruitShop {
 public:
  FIELDS_OF(CfgConfigFruitShop)
  FIELD(int, id, Id, column(0))
  FIELD(int, count, PropNum, column(2))  // how many are sold together
  std::vector<int> toolIds;
  std::vector<int> priceRange;  // from the first up to, not including, the second

  void init(const table::Cells& cells);
};

// All places, from config/ConfigFruitShop.csv.
class ConfigFruitShop : public CSingleton<ConfigFruitShop>, public table::Keyed<CfgConfigFruitShop> {
 public:
  bool loadData() { return load("config/ConfigFruitShop.csv", &CfgConfigFruitShop::id); }
  const CfgConfigFruitShop* getFruitShopInfo(int id) const { return find(id); }
};
