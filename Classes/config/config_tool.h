#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/config/table.h"

// A thing that a player can own, buy or use: boosters, lives, fruit, currencies, decorations.
class CfgToolInfo {
 public:
  FIELDS_OF(CfgToolInfo)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, enName, Enname, column(1))
  FIELD(std::string, cnName, CnName, column(2))
  FIELD(std::string, cnMess, CnMess, column(3))
  FIELD(int, effect, Effect, column(4))  // of one: lives, fruit, or hours of unlimited energy
  FIELD(std::string, path, Path, column(5))
  FIELD(int, price, Price, column(6))  // asked inside a level
  FIELD(float, diamond, Diamond, column(7))
  FIELD(int, diamondInt, DiamondInt, unmapped)
  FIELD(std::string, itemId, Itemid, column(8))  // its name in reports
  FIELD(std::string, enMess, EnMess, column(9))
  // In the language of the edition
  FIELD(std::string, name, Name, unmapped)
  FIELD(std::string, mess, Mess, unmapped)
  FIELD(std::string, strPPrice, StrPPrice, unmapped)
  // "tools", "lives", "fruits", "diamonds", "event", "extra", "decorations" or "juice"
  FIELD(std::string, type, Type, column(10))

  void init(const table::Cells& cells);
};

// All items, from config/ConfigTool.csv.
class ConfigTool : public CSingleton<ConfigTool>, public table::Keyed<CfgToolInfo> {
 public:
  bool loadData();
  const CfgToolInfo* getToolInfoById(int id) const { return find(id); }
  const CfgToolInfo* getToolInfoByEnName(std::string_view name) const;
  // One for each id; null where there is no such item.
  std::vector<const CfgToolInfo*> getToolInfos(const std::vector<int>& ids) const;
};
