/*
 * Builds the activity levels once, in the constructor, one object for each row of the table whose
 * id holds a mode in range. Lookups then search the list in table order and hand out pointers that
 * the list owns.
 */
#include "Classes/config/all_activity_info.h"

#include <cstdlib>

AllActivityInfo::AllActivityInfo() {
  const CSVParser file("activity/config/ActLevelConfig.csv");
  for (int row = table::kHeadings; file[row]; ++row) {
    const table::Cells& cells = *file[row];
    const std::string& idCell = CSVParser::cell(cells, 0);
    const int id = std::atoi(idCell.c_str());
    // 5100001 / 10000 is 510, and 510 % 100 leaves mode 10.
    const auto mode = static_cast<LevelModeType>(id / 10000 % 100);
    if (mode < LevelModeType::order || mode > LevelModeType::bossForward) continue;

    // The mode must be known first, as it picks the class whose readModeColumns is called below.
    const auto level = createLevelInfo(mode);
    const bool isBoss = mode == LevelModeType::boss || mode == LevelModeType::bossForward;
    if (isBoss && cells.size() >= 8) level->readModeColumns(cells);
    level->readMapColumns(cells, "activity/TileMap/");
    level->id = id;
    level->num = std::atoi(CSVParser::cell(cells, 1).c_str());
    level->levelModeType = mode;
    level->classify = LevelClassify::activity;
    levels_.push_back(level);
  }
}

const BaseLevelInfo* AllActivityInfo::getLevelInfoById(int id) const {
  for (const auto& level : levels_) {
    if (level->id == id) return level.get();
  }
  return nullptr;
}
