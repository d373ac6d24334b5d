/*
 * Keeps the side maps as lists of level ids and converts between an id, its map and place, and a
 * running number. The conversions search the lists each time, so they hold no other state, but
 * need loadDate() or setLvMaps() first.
 */
#include "Classes/config/config_fu_xian.h"

#include <algorithm>

#include "Classes/config/level_groups.h"
#include "engine/base/log.h"

namespace {

// The place of a level, from 0; -1 when the map lacks it.
int placeOf(int levelId, const std::vector<int>& map) {
  const auto found = std::find(map.begin(), map.end(), levelId);
  return found == map.end() ? -1 : static_cast<int>(found - map.begin());
}

}  // namespace

void ConfigFuXian::loadDate() {
  // A second run would append every map again and shift nothing out. Maps given through
  // setLvMaps() also keep the file from being read.
  if (!maps_.empty()) return;
  const CSVParser file("config/ConfigExtra.csv");
  for (const table::Cells& row : file.rows()) init(row);  // this file has no headings
}

void ConfigFuXian::init(const table::Cells& cells) {
  maps_.push_back(CSVParser::getIntArrayByString(CSVParser::cell(cells, 1), ','));
}

std::vector<int> ConfigFuXian::getLvMapsByLevel(int map) const {
  if (map < 1 || static_cast<size_t>(map) > maps_.size()) return {};
  return maps_[map - 1];
}

int ConfigFuXian::getLvNumByID(int levelId) const {
  // The search goes on after a hit, so the last map wins. An unknown level ends with 0 as well and
  // is reported as map 1.
  int found = 0;
  for (size_t map = 0; map < maps_.size(); ++map) {
    if (placeOf(levelId, maps_[map]) >= 0) found = static_cast<int>(map);
  }
  return found + 1;
}

int ConfigFuXian::getLvInnerNumByID(int levelId) const {
  return std::max(placeOf(levelId, getLvMapsByLevel(getLvNumByID(levelId))), 0) + 1;
}

int ConfigFuXian::getLevelByLevelId(int levelId) const {
  for (size_t map = 0; map < maps_.size(); ++map) {
    const int place = placeOf(levelId, maps_[map]);
    // With three levels to a map, the second level of the third map is 3 * 2 + 1 + 1 = 8. Here the
    // first map that has the level wins.
    if (place >= 0) return kStagesOfASideMap * static_cast<int>(map) + place + 1;
  }
  return -1;
}

int ConfigFuXian::getLevelIdByLevel(int level) const {
  if (level < 1) {
    engine::logAssertion("Classes/config/ConfigFuXian", __func__, __LINE__);
    return 0;
  }
  // The reverse of getLevelByLevelId(): 8 gives map 7 / 3 + 1 = 3 and place 7 % 3 = 1, counted
  // from 0. A map with fewer than three levels leaves numbers that give 0.
  const std::vector<int> map = getLvMapsByLevel((level - 1) / kStagesOfASideMap + 1);
  const size_t place = (level - 1) % kStagesOfASideMap;
  return place < map.size() ? map[place] : 0;
}
