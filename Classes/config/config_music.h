#pragma once

#include <string>

#include "Classes/config/table.h"

class CfgMusciInfo {
 public:
  FIELDS_OF(CfgMusciInfo)
  FIELD(int, id, Id, column(0))
  FIELD(std::string, name, Nname, column(1))  // of the file
  FIELD(int, loop, Loop, column(2))

  void init(const table::Cells& cells) { fields::readRow(*this, cells); }
};

// Music files by number, from config/ConfigMusic.csv. The game names its music files itself and
// does not load this table.
class ConfigMusic : public CSingleton<ConfigMusic>, public table::Keyed<CfgMusciInfo> {
 public:
  bool loadData() { return load("config/ConfigMusic.csv", &CfgMusciInfo::id); }
  const CfgMusciInfo* getMusicById(int id) const { return find(id); }
};
