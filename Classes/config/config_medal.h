#pragma once

#include <string>

#include "Classes/config/table.h"

class ConfigMedalInfo {
 public:
  FIELDS_OF(ConfigMedalInfo)
  FIELD(int, id, ID, column(0))
  FIELD(std::string, name, _Name, column(1))
  FIELD(std::string, info, _Info, column(2))
  FIELD(std::string, path, _Path, column(3))

  void init(const table::Cells& cells);
};

// The medals of the juice event, from config/ConfigMedal.csv: by their place in the file, from 1,
// which is the level of the medal.
class ConfigMedal : public CSingleton<ConfigMedal>, public table::Keyed<ConfigMedalInfo> {
 public:
  bool loadData();
  int getIdByIndex(int place) const;  // 0 when there is none
};
