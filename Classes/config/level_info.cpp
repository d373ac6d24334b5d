/*
 * Builds level objects from table rows and works out what a level asks of the player.
 * createLevelInfo picks the class for a mode but doesn't set levelModeType; the caller must,
 * because target() and the task targets of the subclasses copy or switch on it. Columns 2 to 6
 * come in through readMapColumns, the later ones through readModeColumns. Mud, ice candy and
 * popsicle levels count their goal in the first map file, so their map columns must be read before
 * getTaskTarget is called.
 */
#include "Classes/config/level_info.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/tilemap/map_file.h"

namespace {

// The cells that every table with maps has.
class MapColumns {
 public:
  FIELDS_OF(MapColumns)
  VALUE(std::vector<std::string>, maps, column(2))
  VALUE(std::vector<int>, rank, column(3))
  VALUE(int, step, column(4))
  VALUE(std::vector<std::string>, fallCube, column(5))
  VALUE(std::vector<float>, fallProb, column(6))
};

// Layers of mud on the first map: a tile of type "surface_02_03" has three.
int countMud(const engine::MapFile& map) {
  const engine::LayerData* surface = map.layer("surface");
  if (!surface) return 0;
  int count = 0;
  for (const int tile : surface->ids) {
    const engine::ValueMap* properties = map.propertiesOf(tile);
    if (!properties) continue;
    const std::string type = engine::valueAt(*properties, "type").asText();
    if (type.empty()) engine::logAssertion("Classes/config/level_info", "getCountsFromTileMap", __LINE__);
    // The prefix test comes first, so back() never runs on an empty type. The last digit is the
    // number of layers: tiles ending in 03 and 01 add up to 4.
    if (type.starts_with("surface_02") && type.back() >= '0' && type.back() <= '9')
      count += type.back() - '0';
  }
  return count;
}

}  // namespace

void BossLevelInfo::readModeColumns(const table::Cells& cells) { fields::readRow(*this, cells); }
void OrderLevelInfo::readModeColumns(const table::Cells& cells) { fields::readRow(*this, cells); }
void BossForwardLevelInfo::readModeColumns(const table::Cells& cells) { fields::readRow(*this, cells); }

void BaseLevelInfo::readMapColumns(const table::Cells& cells, const std::string& folder) {
  MapColumns columns;
  fields::readRow(columns, cells);
  // Without this, reading a second row into the same level would add its maps to the old ones.
  mapPathVec.clear();
  // Nothing is put between folder and name, so the folder must bring its own trailing separator.
  for (const std::string& map : columns.maps) mapPathVec.push_back(folder + map + ".tmx");
  rank = columns.rank;
  step = columns.step;
  fallCube = columns.fallCube;
  fallProb = columns.fallProb;
}

TaskTarget BaseLevelInfo::getTaskTarget() const {
  TaskTarget target;
  target.levelMode = LevelModeType::order;  // also for classic levels, which ask for nothing
  return target;
}

// Counts the ranks that the score reaches, whatever their order: with ranks 100, 200 and 300, a
// score of 250 gives 2 and one of exactly 300 gives 3. An empty rank gives 0, and a fourth rank
// can't give a fourth star.
int BaseLevelInfo::starsFor(int score) const {
  constexpr std::ptrdiff_t kMostStars = 3;
  const auto reached = std::ranges::count_if(rank, [score](int needed) { return score >= needed; });
  return static_cast<int>(std::min(reached, kMostStars));
}

TaskTarget BaseLevelInfo::target(std::string type, int count) const {
  TaskTarget target;
  target.targetTypes = {std::move(type)};
  target.targetCounts = {count};
  target.levelMode = levelModeType;
  return target;
}

std::shared_ptr<BaseLevelInfo> createLevelInfo(LevelModeType mode) {
  switch (mode) {
    // Modes that share a class are told apart later only by levelModeType.
    case LevelModeType::order:
    case LevelModeType::juice:
      return std::make_shared<OrderLevelInfo>();
    case LevelModeType::mud:
    case LevelModeType::iceCandy:
    case LevelModeType::chestnut:
    case LevelModeType::popsicles:
    case LevelModeType::path:
      return std::make_shared<SnackLevelInfo>();
    case LevelModeType::boss:
      return std::make_shared<BossLevelInfo>();
    case LevelModeType::ladybug:
      return std::make_shared<LadybugLevelInfo>();
    case LevelModeType::bossForward:
      return std::make_shared<BossForwardLevelInfo>();
    default:
      return std::make_shared<BaseLevelInfo>();
  }
}

TaskTarget BossLevelInfo::getTaskTarget() const {
  // The cast drops the fraction, so 99.5 hit points are shown and counted as 99.
  TaskTarget boss = target("boss", static_cast<int>(hp));
  boss.counts = static_cast<int>(hp);
  return boss;
}

TaskTarget BossForwardLevelInfo::getTaskTarget() const {
  TaskTarget boss = target("bossForward", static_cast<int>(hp));
  boss.counts = static_cast<int>(hp);
  return boss;
}

TaskTarget OrderLevelInfo::getTaskTarget() const {
  TaskTarget orders;
  orders.targetTypes = targetTypes;
  orders.targetCounts = targetCounts;
  orders.levelMode = levelModeType;
  return orders;
}

// A row without the last cell leaves its value as it is.
void SnackLevelInfo::readModeColumns(const table::Cells& cells) {
  // Missing cells read as 0, which would overwrite flushMax. It sits in column 8, the ninth cell,
  // so a row of eight cells gets the old value back.
  const int before = flushMax;
  fields::readRow(*this, cells);
  if (cells.size() < 9) flushMax = before;
}

TaskTarget SnackLevelInfo::getTaskTarget() const {
  switch (levelModeType) {
    case LevelModeType::mud:
      return target("mud1", getCountsFromTileMap("mud1"));
    case LevelModeType::iceCandy:
      return target("images/hide_1x1.png", getCountsFromTileMap("ice"));
    case LevelModeType::chestnut:
      // Chestnuts are the one goal here that comes from the table instead of the map.
      return target("chestnut", targetCounts);
    case LevelModeType::popsicles:
      return target("icePopsicles", getCountsFromTileMap("ice"));
    default: {
      TaskTarget path;
      path.levelMode = levelModeType;
      return path;
    }
  }
}

// Opens the map file anew on each call. No maps, an unreadable file, a missing group or another
// kind all give 0.
int SnackLevelInfo::getCountsFromTileMap(const std::string& kind) const {
  if (mapPathVec.empty()) return 0;
  const auto map = engine::readMapFile(mapPathVec.front());
  if (!map) return 0;
  if (kind == "mud1") return countMud(*map);
  const engine::ObjectGroup* hidden = kind == "ice" ? map->group("hide") : nullptr;
  return hidden ? static_cast<int>(hidden->objects.size()) : 0;
}

void LadybugLevelInfo::readModeColumns(const table::Cells& cells) {
  fields::readRow(*this, cells);
  // Column 9 holds two numbers in one cell: "3,2" sets flushCD to 3 and flushCounts to 2. With
  // fewer than two, both keep their values.
  const std::vector<int> flush = CSVParser::getIntArrayByString(CSVParser::cell(cells, 9), ',');
  if (flush.size() < 2) return;
  flushCD = flush[0];
  flushCounts = flush[1];
}

TaskTarget LadybugLevelInfo::getTaskTarget() const { return target("ladybug", targetCounts); }
