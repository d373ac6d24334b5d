// Loads every level that the game ships, with all its maps, and checks what a slip in a table or in
// the map editor would break. Messages name the map; cells count from the lower left corner.

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <set>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_event.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/config/config_param.h"
#include "Classes/config/config_team_task.h"
#include "Classes/config/config_tree.h"
#include "Classes/config/element_catalogue.h"
#include "engine/files/file_source.h"
#include "engine/tilemap/map_file.h"
#include "framework/common_util.h"

namespace {

using engine::Value;
using engine::valueAt;
using engine::ValueMap;

// The comparison serves the search in Map::has, and the stream operator lets the messages of a
// failed check print the position.
struct Cell {
  int x = -1, y = -1;
  bool operator==(const Cell&) const = default;
  friend std::ostream& operator<<(std::ostream& out, Cell cell) { return out << cell.x << ',' << cell.y; }
};

// A parsed map with its tiles sorted by layer name and turned to cells that count from the bottom.
// Everything is built in the constructor and only read afterwards. Layers of the same name are
// merged, so a check that needs one particular layer has to go to file() instead.
class Map {
 public:
  using Tiles = std::vector<std::pair<Cell, std::string>>;  // with their types

  explicit Map(engine::MapFile file) : file_(std::move(file)) {
    // Collects the types that the tile sets define, whether or not the map places such a tile.
    for (const auto& [id, properties] : file_.tileProperties)
      types_.insert(valueAt(properties, "type").asText());
    for (const engine::LayerData& layer : file_.layers) {
      for (int i = 0; i < layer.columns * layer.rows; ++i) {
        // The file lists rows from the top, so y is turned round. In a layer of 3 columns and 2
        // rows, index 0 becomes 0,1 and index 5 becomes 2,0.
        const Cell cell{i % layer.columns, layer.rows - 1 - i / layer.columns};
        const int tile = layer.ids[static_cast<size_t>(i)];
        // Id 0 marks an empty cell.
        if (tile) tiles_[layer.name].emplace_back(cell, typeOf(tile));
      }
    }
  }
  const engine::MapFile& file() const { return file_; }
  bool hasType(const std::string& type) const { return types_.contains(type); }
  // True when the tile sets have a tile for the element, even if none stands on the board.
  bool hasElement(const std::string& name) const { return hasType(getFruitTypeByName(name)); }

  // Those of all layers with that name.
  const Tiles& tiles(const std::string& layer) const {
    // Static, so that the reference returned for an absent layer stays valid.
    static const Tiles none;
    const auto found = tiles_.find(layer);
    return found == tiles_.end() ? none : found->second;
  }
  // The start is compared as a prefix, so "top_05" matches all its variants, and the empty default
  // accepts any tile in the cell.
  bool has(const std::string& layer, Cell cell, const std::string& start = "") const {
    return std::any_of(tiles(layer).begin(), tiles(layer).end(), [&](const auto& tile) {
      return tile.first == cell && tile.second.starts_with(start);
    });
  }
  std::string typeOf(int tile) const {
    const ValueMap* properties = file_.propertiesOf(tile);
    return properties ? valueAt(*properties, "type").asText() : "";
  }
  std::vector<ValueMap> objects(const std::string& group) const {
    const engine::ObjectGroup* found = file_.group(group);
    return found ? found->objects : std::vector<ValueMap>();
  }
  // Rounds down, so that a position just left of or below the board gives -1 and not cell 0. With
  // tiles of 90, the point 95,180 lies in cell 1,2. Sizes in pixels can be turned into cells the
  // same way.
  Cell cellAt(float x, float y) const {
    return {static_cast<int>(std::floor(x / file_.tileSize.width)),
            static_cast<int>(std::floor(y / file_.tileSize.height))};
  }

 private:
  engine::MapFile file_;
  std::set<std::string> types_;
  std::map<std::string, Tiles> tiles_;
};

float number(const ValueMap& object, const char* key) { return valueAt(object, key).asFloat(); }

void checkTiles(const Map& map) {
  EXPECT_EQ(map.file().tileSize, (engine::Size{90, 90}));
  EXPECT_LE(std::max(map.file().columns, map.file().rows), 9) << "does not fit the screen";
  for (const char* name : {"conveyor", "surface", "surfacecollect", "object", "top", "mark"}) {
    const engine::LayerData* layer = map.file().layer(name);
    // Leaves only this function; checkLevel still goes on to the other checks of the map.
    ASSERT_TRUE(layer && layer->tileSet) << "layer " << name << " is missing or has no tile set";
    for (const auto& [cell, type] : map.tiles(name)) {
      // The part before the first underscore names the layer, as "surface" in surface_01_02.
      // Fruit, obstacles and random tiles share the layer "object" instead.
      const std::string category = type.substr(0, type.find('_'));
      const bool isObject = category == "fruit" || category == "obstacle" || category == "random";
      EXPECT_EQ(isObject ? "object" : category, name) << "tile " << type << " at " << cell;
      // The layer "conveyor" is the ground, so each tile of the other layers needs a tile of it in
      // the same cell.
      EXPECT_TRUE(map.has("conveyor", cell)) << type << " at " << cell << " stands on nothing";
    }
  }
}

// The rectangle reaches from the middle of the lower left piece to that of the upper right one.
void checkPlatters(const Map& map, const std::string& layer, const std::string& piece) {
  // Counts all pieces first, then takes four off for each platter found. Eight pieces and two
  // platters leave 0; anything left belongs to no platter.
  size_t pieces = 0;
  for (const auto& [cell, type] : map.tiles(layer)) pieces += type.starts_with(piece);
  for (const ValueMap& object : map.objects(layer)) {
    const Cell cell = map.cellAt(number(object, "x"), number(object, "y"));
    // The group also holds objects of other kinds, which have no num or do not start on a piece.
    if (!object.contains("num") || !map.has(layer, cell, piece)) continue;
    for (const float right : {0.f, number(object, "width")}) {
      for (const float up : {0.f, number(object, "height")}) {
        // A platter from 45,45 with width and height 90 has its corners in the cells 0,0, 0,1, 1,0
        // and 1,1.
        const Cell corner = map.cellAt(number(object, "x") + right, number(object, "y") + up);
        EXPECT_TRUE(map.has(layer, corner, piece))
            << "the platter at " << cell << " lacks a piece at " << corner;
      }
    }
    // The minimum keeps the unsigned count from wrapping below zero when pieces are lacking.
    pieces -= std::min<size_t>(pieces, 4);
  }
  EXPECT_EQ(pieces, 0u) << piece << " without a platter";
}

void checkObjects(const Map& map) {
  for (const ValueMap& object : map.objects("object")) {
    const Cell cell = map.cellAt(number(object, "x"), number(object, "y"));
    if (!map.has("object", cell, "obstacle_25")) continue;
    // With a max of 5, a num of 3 passes and 4 fails.
    EXPECT_LT(number(object, "num"), number(object, "max") - 1)
        << "the butterflies of the flower at " << cell << " can fill flowers for ever";
  }
  for (const char* group : {"conveyor", "mark"}) {
    for (const ValueMap& object : map.objects(group)) {
      // The text holds a column and a row, such as "3,4", counted like Cell. Objects without it
      // lead nowhere and are skipped.
      const std::string target = valueAt(object, "toPos").asText();
      if (target.empty()) continue;
      std::vector<std::string> place;
      CommonUtil::split(target, ",", place);
      ASSERT_EQ(place.size(), 2u) << target;
      const Cell cell{std::stoi(place[0]), std::stoi(place[1])};
      EXPECT_TRUE(map.has("conveyor", cell)) << "a way in " << group << " leads to nothing at " << cell;
    }
  }
  for (const ValueMap& object : map.objects("ground")) {
    // An area of the ground can have its own list of falling elements, apart from the fallCube of
    // the level.
    const std::string falls = valueAt(object, "fallCube").asText();
    for (const std::string& name : CSVParser::getStringArrayByString(falls, ','))
      EXPECT_TRUE(map.hasElement(name)) << "fallCube: " << name;
  }
  for (const ValueMap& object : map.objects("top")) {
    for (const Value& point : valueAt(object, "polylinePoints").asList()) {
      // The y of a point runs downwards from the object, while the y of the object runs upwards,
      // hence the minus. An object at 45,225 with a point at 0,90 gives y 135 and so the cell 0,1.
      const Cell cell = map.cellAt(number(object, "x") + number(point.asMap(), "x"),
                                   number(object, "y") - number(point.asMap(), "y"));
      EXPECT_TRUE(map.has("top", cell, "top_06")) << "no rose on the vine at " << cell;
    }
  }
  std::map<std::string, int> magic;
  // Magic cells come in pairs of the same type. Other ground adds 0 and so passes the check for 0
  // or 2.
  for (const auto& [cell, type] : map.tiles("conveyor")) magic[type] += type.starts_with("conveyor_06");
  for (const auto& [type, count] : magic) EXPECT_TRUE(count == 0 || count == 2) << count << " of " << type;
  checkPlatters(map, "object", "obstacle_09");
  checkPlatters(map, "top", "top_05");
}

// A candy without ice would be free from the start, and one that the ice leaves behind never.
void checkHiddenItems(const Map& map) {
  // Goes through the groups itself, since a map may have several named "hide", one for each
  // surface, and Map::objects returns the objects of a single group.
  for (const engine::ObjectGroup& group : map.file().groups) {
    if (group.name != "hide") continue;
    // Ice and candies belong together when their layer and group have the same priority.
    const auto ice = std::ranges::find_if(map.file().layers, [&group](const engine::LayerData& layer) {
      return layer.name == "surface" &&
             valueAt(layer.properties, "priority").asInt() == valueAt(group.properties, "priority").asInt();
    });
    // The iterator is dereferenced below, so a group without its surface ends the check here.
    ASSERT_NE(ice, map.file().layers.end());
    for (const ValueMap& item : group.objects) {
      const Cell first = map.cellAt(valueAt(item, "x").asFloat(), valueAt(item, "y").asFloat());
      // The size in cells, not a position: 180 by 90 pixels become 2,1.
      const Cell size = map.cellAt(valueAt(item, "width").asFloat(), valueAt(item, "height").asFloat());
      EXPECT_TRUE(size.x >= 1 && size.x <= 2 && size.y >= 1 && size.y <= 2)
          << "no picture has the size " << size;
      // Visits the covered cells row by row: for 2 by 2 the offsets are 0,0, 1,0, 0,1 and 1,1.
      // With a size of 0 the loop does not run, so nothing is divided by it.
      for (int i = 0; i < size.x * size.y; ++i) {
        const Cell cell{first.x + i % size.x, first.y + i / size.x};
        // Turns the cell back into an index of the file, the reverse of the Map constructor: in a
        // layer of 9 by 9 the cell 0,0 is index 72. It reads the layer of this priority directly,
        // because map.tiles("surface") mixes all surfaces.
        const int tile = ice->ids.at(static_cast<size_t>((ice->rows - 1 - cell.y) * ice->columns + cell.x));
        EXPECT_TRUE(map.typeOf(tile).starts_with("surface_01")) << "no ice over the candy at " << cell;
        EXPECT_FALSE(map.has("conveyor", cell, "conveyor_06")) << "a candy on the magic cell " << cell;
        // A candy of one cell may lie on any ground but a magic cell; a larger one needs
        // conveyor_01 under each of its cells.
        EXPECT_TRUE(size.x * size.y == 1 || map.has("conveyor", cell, "conveyor_01"))
            << "a large candy on moving ground at " << cell;
      }
    }
  }
}

void checkMode(const Map& map, LevelModeType mode) {
  // Compares the whole type, unlike Map::has, which takes a prefix.
  const auto count = [&](const std::string& layer, const std::string& type) {
    const Map::Tiles& tiles = map.tiles(layer);
    return std::count_if(tiles.begin(), tiles.end(), [&](const auto& tile) { return tile.second == type; });
  };
  if (mode == LevelModeType::path) {
    EXPECT_EQ(count("surface", "surface_06_01"), 1) << "the road needs a start";
    EXPECT_EQ(count("surface", "surface_06_02"), 1) << "the road needs an end";
    // Exactly one goal in all, of either type.
    EXPECT_EQ(count("object", "obstacle_21_01") + count("object", "obstacle_21_02"), 1) << "no goal";
  } else if (mode == LevelModeType::chestnut) {
    const auto marks = map.objects("mark");
    EXPECT_TRUE(std::any_of(marks.begin(), marks.end(), [&](const ValueMap& mark) {
      // The basket is an object and not a cell of the layer, so its type is found through its gid.
      return map.typeOf(valueAt(mark, "gid").asInt()) == "mark_02_01";
    })) << "no basket";
  } else if (mode == LevelModeType::popsicles) {
    // Two sets are compared: surfaces of priority 0 and 1 need filled groups of 0 and 1. An empty
    // group does not count, so its surface shows up as a difference.
    std::set<int> surfaces, hidden;
    for (const auto& layer : map.file().layers)
      if (layer.name == "surface") surfaces.insert(valueAt(layer.properties, "priority").asInt());
    for (const auto& group : map.file().groups)
      if (group.name == "hide" && !group.objects.empty())
        hidden.insert(valueAt(group.properties, "priority").asInt());
    EXPECT_EQ(surfaces, hidden) << "each surface needs popsicles of its priority";
    // The set is sorted, so its first entry is the lowest priority. The test for emptiness has to
    // come first.
    EXPECT_TRUE(!surfaces.empty() && *surfaces.begin() == 0)
        << "the board begins with the surface of priority 0";
    checkHiddenItems(map);
  } else if (mode == LevelModeType::iceCandy) {
    checkHiddenItems(map);
  }
}

// Every element that the cells of a mode name.
std::vector<std::string> elementsOf(const BaseLevelInfo& level) {
  // Also checks that lists which belong together by position are equally long. checkLevel calls
  // this for each map, so such a failure is reported once per map. A level of none of the types
  // below adds only fallCube and elements.
  std::vector<std::string> names = level.fallCube;
  const auto add = [&](const std::vector<std::string>& more) {
    names.insert(names.end(), more.begin(), more.end());
  };
  add(level.elements);
  if (const auto* order = dynamic_cast<const OrderLevelInfo*>(&level)) {
    EXPECT_EQ(order->targetTypes.size(), order->targetCounts.size());
    add(order->targetTypes);
  } else if (const auto* boss = dynamic_cast<const BossLevelInfo*>(&level)) {
    EXPECT_EQ(boss->damageTypes.size(), boss->damageValues.size());
    // Damage is stored as a float but has to be a whole number, so 1.5 fails.
    for (const float damage : boss->damageValues) EXPECT_EQ(damage, std::floor(damage));
    add(boss->damageTypes);
    for (const auto& attack : boss->atkTypes) add(attack);
  } else if (const auto* advancing = dynamic_cast<const BossForwardLevelInfo*>(&level)) {
    EXPECT_EQ(advancing->damageTypes.size(), advancing->damageValues.size());
    // Each health mark has one group of gifts.
    EXPECT_EQ(advancing->giftHpPercent.size(), advancing->giftTypes.size());
    for (const float damage : advancing->damageValues) EXPECT_EQ(damage, std::floor(damage));
    add(advancing->damageTypes);
    for (const auto& gift : advancing->giftTypes) add(gift);
  } else if (const auto* ladybugs = dynamic_cast<const LadybugLevelInfo*>(&level)) {
    EXPECT_GT(ladybugs->flushCD, 0);
    for (const auto& attack : ladybugs->atkTypes) add(attack);
  }
  return names;
}

void checkTarget(const TaskTarget& target, const Map& map) {
  // Both lists are read with the same index below, so unequal lengths end the check.
  ASSERT_EQ(target.targetTypes.size(), target.targetCounts.size());
  for (size_t i = 0; i < target.targetTypes.size(); ++i) {
    const std::string& type = target.targetTypes[i];
    EXPECT_GT(target.targetCounts[i], 0) << "target " << type;
    // Hidden candies are named by their picture, which has to exist as a file; they have no tile.
    if (type.ends_with(".png")) {
      EXPECT_TRUE(engine::files().exists(type)) << type;
    } else if (type == "ladybug") {
      EXPECT_TRUE(map.hasType(special_ladybug_name));
    } else if (target.counts == 0) {  // a boss is no element
      EXPECT_TRUE(map.hasElement(type)) << "target " << type;
    }
  }
}

void checkLevel(const BaseLevelInfo& level) {
  // The values of the tables come first, as they hold for the whole level; the maps follow one by
  // one.
  EXPECT_GT(level.step, 0);
  EXPECT_EQ(level.rank.size(), 3u);
  // Equal neighbours are allowed, falling values are not.
  EXPECT_TRUE(std::is_sorted(level.rank.begin(), level.rank.end()));
  EXPECT_EQ(level.fallCube.size(), level.fallProb.size());
  // The tolerance covers float rounding only: three times 0.33 makes 0.99 and fails.
  EXPECT_NEAR(std::accumulate(level.fallProb.begin(), level.fallProb.end(), 0.0f), 1, 0.001);
  // At least four of the falling elements have to be plain fruit; the others may be anything.
  EXPECT_GE(std::count_if(level.fallCube.begin(), level.fallCube.end(), isConfigFruitName), 4);
  EXPECT_FALSE(level.mapPathVec.empty());

  for (const std::string& path : level.mapPathVec) {
    SCOPED_TRACE(path);
    auto file = engine::readMapFile(path);
    // An unreadable map ends the check of this level, and its further maps are not looked at.
    ASSERT_TRUE(file);
    const Map map(std::move(*file));
    checkTiles(map);
    checkObjects(map);
    checkMode(map, level.levelModeType);
    for (const std::string& name : elementsOf(level))
      EXPECT_TRUE(map.hasElement(name)) << "no element " << name;
    // Snack levels count their targets on the first map, whichever map is checked here.
    checkTarget(level.getTaskTarget(), map);
  }
}

TEST(ShippedLevelsTest, EveryLevelCanBePlayed) {
  const AllLevelInfo levels;
  const AllActivityInfo activities;
  // Shared by both tables, so an id may not appear in the main table and again among the
  // activities.
  std::set<int> ids;
  std::set<LevelModeType> modes;
  for (const auto& list : {levels.levels(), activities.levels()}) {
    EXPECT_FALSE(list.empty());
    for (const auto& level : list) {
      SCOPED_TRACE("level " + std::to_string(level->id));
      EXPECT_TRUE(ids.insert(level->id).second) << "the id comes twice";
      modes.insert(level->levelModeType);
      checkLevel(*level);
    }
  }
  // Notices when the last level of a mode disappears from the tables, which the checks of single
  // levels cannot see.
  EXPECT_EQ(modes.size(), 10u);
}

// With the stars that the upgrade asks for, however they are spread, and nothing from the tree or from gifts.
TEST(ShippedLevelsTest, TheFirstTreePaysForItsLivesAndItsUpgrade) {
  // Works out the least fruit a player can own when the tree asks for its upgrade, and compares it
  // with the price.
  const AllLevelInfo levels;
  ConfigParam settings;
  settings.loadData();
  ConfigTree trees;
  trees.loadData();
  const CfgTreeinfo& tree = *trees.getTreeinfo(1);

  int stars = 0, fruit = 0;
  std::multiset<int> furtherStars;
  // Each level of the first tree is won once, which gives one star and the first reward.
  for (int number = 1; number <= trees.getMaxStageByLv(1); ++number, ++stars) {
    const BaseLevelInfo& level = *levels.getBaseLevelInfoByNum(number);
    // Winning with a single star has to give back at least the energy that the attempt cost.
    EXPECT_GE(level.rewardEnergy.at(0), settings.getEnegyCost()) << "level " << number;
    fruit += level.reward.at(0);
    // The rewards for the second and third star are gathered across all levels; the multiset keeps
    // equal amounts and sorts them from small to large.
    furtherStars.insert(level.reward.begin() + 1, level.reward.end());
  }
  for (const int reward : furtherStars)
    if (stars++ < tree.getUnlockStar()) fruit += reward;
  EXPECT_GE(fruit, tree.getUpCost());
}

TEST(ShippedLevelsTest, OtherTablesNameLevelsThatExist) {
  const AllLevelInfo levels;
  const auto expect = [&](int id, LevelClassify kind, const char* table) {
    const BaseLevelInfo* level = levels.getBaseLevelInfoById(id);
    // Returns from the lambda alone, so the ids after a missing one are still checked.
    ASSERT_TRUE(level) << table << " names level " << id;
    EXPECT_EQ(level->classify, kind) << table << " names level " << id;
  };
  ConfigFuXian sideLine;
  sideLine.loadDate();
  for (const auto& map : sideLine.getLvMaps())
    for (const int id : map) expect(id, LevelClassify::sideLine, "ConfigExtra.csv");

  ConfigEvent event;
  event.loadDate();
  for (const auto& stage :
       {event.getLvMaps1(), event.getLvMaps2(), event.getLvMaps3(), event.getLvMaps4(), event.getLvMaps5()}) {
    // A stage without maps would have no level to draw, and its level id would be 0.
    EXPECT_FALSE(stage.empty());
    for (const int id : stage) expect(id, LevelClassify::juiceEvent, "ConfigEvent.csv");
  }

  ConfigTeamTask tasks;
  tasks.loadData();
  // Only for type 3 is the goal a level id.
  for (const auto& [key, stage] : tasks.stages.records())
    if (stage.getType() == 3) expect(stage.getGoal(), LevelClassify::teamTask, "SubTeamTaskConfig.csv");

  // The main line is numbered without a gap and fills the levels of the tree.
  ConfigParam settings;
  settings.loadData();
  // Twelve levels for each level of the tree: a limit of 3 asks for 36.
  for (int number = 1; number <= settings.getLvLimit() * 12; ++number) {
    // Looked up by row and then compared with its number, so the order of the rows is checked as
    // well as the numbering.
    const BaseLevelInfo* level = levels.getBaseLevelInfoByIndex(number - 1);
    ASSERT_TRUE(level) << "AllLevelConfig.csv lacks level " << number;
    EXPECT_EQ(level->num, number);
    EXPECT_EQ(level->classify, LevelClassify::mainLine) << "level " << number;
  }
}

}  // namespace
