#pragma once

#include <vector>

#include "Classes/config/table.h"

// The maps of the side-line levels (fu xian), each with the ids of its levels in the order of
// play, from config/ConfigExtra.csv. Maps and places count from 1.
class ConfigFuXian : public CSingleton<ConfigFuXian> {
 public:
  void loadDate();  // once there are maps, does nothing
  void init(const table::Cells& cells);

  const std::vector<std::vector<int>>& getLvMaps() const { return maps_; }
  void setLvMaps(std::vector<std::vector<int>> maps) { maps_ = std::move(maps); }

  std::vector<int> getLvMapsByLevel(int map) const;  // empty when there is no such map
  int getLvNumByID(int levelId) const;               // the last map that has the level; 1 when none has
  int getLvInnerNumByID(int levelId) const;          // its place in that map; 1 when it has none

  // Levels counted through all maps, as if each had three. -1 and 0 when there is no such level.
  int getLevelByLevelId(int levelId) const;
  int getLevelIdByLevel(int level) const;

 private:
  std::vector<std::vector<int>> maps_;
};
