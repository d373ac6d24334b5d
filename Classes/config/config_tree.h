#pragma once

#include <string>

#include "Classes/config/table.h"

// A level of the fruit tree.
class CfgTreeinfo {
 public:
  FIELDS_OF(CfgTreeinfo)
  FIELD(int, lv, Lv, column(0))
  FIELD(int, numb, Numb, column(1))  // levels of the game that belong to it
  FIELD(int, height, Height, column(2))
  FIELD(std::string, tip, Tip, column(3))
  FIELD(std::string, tipEn, TipEn, column(10))
  FIELD(int, fruitLimit, Fruitelimit, column(4))  // most fruit that it can carry
  FIELD(int, upCost, UpCost, column(5))
  FIELD(std::string, saying, Saying, column(6))
  FIELD(int, stageA, StageA, unmapped)  // its first and last level, from the order of the rows
  FIELD(int, stageB, StageB, unmapped)
  FIELD(std::string, icon, Icon, column(7))
  FIELD(int, product, Product, column(8))         // fruit an hour
  FIELD(int, helpLimit, Hylimit, column(9))       // most friends (hao you)
  FIELD(int, unlockStar, UnlockStar, column(11))  // stars for the next level

  void init(const table::Cells& cells);
};

// All levels of the tree, from config/ConfigTree.csv.
class ConfigTree : public CSingleton<ConfigTree>, public table::Keyed<CfgTreeinfo> {
 public:
  bool loadData();
  const CfgTreeinfo* getTreeinfo(int lv) const { return find(lv); }
  int getMaxLv() const { return static_cast<int>(records().size()); }
  int getMaxStageByLv(int lv) const;  // the last level of the game that belongs to it; 0 for an unknown one
};
