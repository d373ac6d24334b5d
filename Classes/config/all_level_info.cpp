/*
 * Builds the level list in two passes: the main table creates an object for each row, then the
 * mode tables fill in those objects by id. The class of a level is fixed in the first pass by its
 * mode, and the typed getters rely on it, since their dynamic_cast gives null for any other class.
 * The lookups search linearly and return raw pointers into objects that the list owns.
 */
#include "Classes/config/all_level_info.h"

#include <algorithm>
#include <cstdlib>

namespace {

// In the order in which they are read: for a level in several of them the last one counts.
constexpr const char* kModeTables[] = {"config/BossLevelConfig.csv",      "config/OrderLevelConfig.csv",
                                       "config/MudLevelConfig.csv",       "config/IceCandyLevelConfig.csv",
                                       "config/ChestnutLevelConfig.csv",  "config/JuiceLevelConfig.csv",
                                       "config/PopsiclesLevelConfig.csv", "config/LadybugLevelConfig.csv",
                                       "config/PathLevelConfig.csv",      "config/Boss2LevelConfig.csv"};

// A row is read into this first, because its mode has to be known before the level object can be
// created.
class MainColumns {
 public:
  FIELDS_OF(MainColumns)
  VALUE(std::string, id, column(0))
  VALUE(int, num, column(1))
  VALUE(int, mode, column(3))
  VALUE(int, step, column(4))
  VALUE(std::vector<int>, reward, column(5))
  VALUE(std::vector<int>, rewardEnergy, column(6))
  VALUE(std::vector<std::string>, elements, column(8))
};

// Goes by the first digit of the id as text: "2" to "4" give the kind of that number, and
// everything else, an empty id included, counts as main line.
LevelClassify classifyOf(const std::string& id) {
  const char first = id.empty() ? '1' : id.front();
  return first >= '2' && first <= '4' ? static_cast<LevelClassify>(first - '0') : LevelClassify::mainLine;
}

}  // namespace

void AllLevelInfo::readConfig() {
  const auto forEachRow = [](const char* path, auto read) {
    const CSVParser file(path);
    for (int row = table::kHeadings; file[row]; ++row) read(*file[row]);
  };
  // The main table must come first: a row of a mode's table is dropped unless its level exists
  // already.
  forEachRow("config/AllLevelConfig.csv", [this](const table::Cells& cells) { operBaseInfo(cells); });
  for (const char* path : kModeTables)
    forEachRow(path, [this](const table::Cells& cells) { operModeInfo(cells); });
}

void AllLevelInfo::operBaseInfo(const table::Cells& cells) {
  MainColumns columns;
  fields::readRow(columns, cells);
  const auto mode = static_cast<LevelModeType>(columns.mode);
  const auto level = createLevelInfo(mode);
  level->id = std::atoi(columns.id.c_str());
  level->num = columns.num;
  level->levelModeType = mode;
  level->step = columns.step;
  level->reward = columns.reward;
  level->rewardEnergy = columns.rewardEnergy;
  level->elements = columns.elements;
  level->classify = classifyOf(columns.id);
  levels_.push_back(level);
}

void AllLevelInfo::operModeInfo(const table::Cells& cells) {
  const std::string& id = CSVParser::cell(cells, 0);
  // An empty cell is caught here, since atoi would turn it into 0 and look for a level with that
  // id.
  BaseLevelInfo* level = id.empty() ? nullptr : find(std::atoi(id.c_str()));
  if (!level) return;
  level->readMapColumns(cells, "TileMap/");
  // Shorter rows carry no columns of the mode; such a level keeps its map columns only.
  if (cells.size() >= 8) level->readModeColumns(cells);
}

void AllLevelInfo::reLoadInfo() {
  levels_.clear();
  readConfig();
}

BaseLevelInfo* AllLevelInfo::find(int id) const {
  const auto found =
      std::find_if(levels_.begin(), levels_.end(), [&](const auto& level) { return level->id == id; });
  return found == levels_.end() ? nullptr : found->get();
}

const BaseLevelInfo* AllLevelInfo::getBaseLevelInfoByNum(int num) const {
  const auto found =
      std::find_if(levels_.begin(), levels_.end(), [&](const auto& level) { return level->num == num; });
  return found == levels_.end() ? nullptr : found->get();
}

const BaseLevelInfo* AllLevelInfo::getBaseLevelInfoByIndex(int index) const {
  return index >= 0 && index < static_cast<int>(levels_.size()) ? levels_[static_cast<size_t>(index)].get()
                                                                : nullptr;
}

// The first level has index 0 as well, so the result alone does not tell whether the id was found.
int AllLevelInfo::getIndexById(int id) const {
  for (size_t i = 0; i < levels_.size(); ++i) {
    if (levels_[i]->id == id) return static_cast<int>(i);
  }
  return 0;
}
