#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/value.h"

namespace engine {

// A picture cut into tiles of equal size. Tiles have global ids, which rise through all sets of a
// map; 0 means no tile.
struct TileSet {
  std::string name;
  std::string picture;  // a full name for files()
  int firstId = 1;
  int count = 0;
  int columns = 1;
  int margin = 0;   // around all tiles
  int spacing = 0;  // between two tiles
  Size tileSize;

  bool contains(int id) const { return id >= firstId && id - firstId < count; }
  // Where a tile lies in the picture, in pixels from its upper left corner.
  Rect rectOf(int id) const;
};

struct LayerData {
  std::string name;
  int columns = 0;
  int rows = 0;
  Size tileSize;  // the map's
  bool visible = true;
  int opacity = 255;
  ValueMap properties;
  std::vector<int> ids;  // row by row, the upper one first
  // The set that the property "tileset" names, else that of the first tile. Null for an empty
  // layer that names none.
  std::shared_ptr<const TileSet> tileSet;
};

// Objects are maps: their own properties, "x", "y", "width", "height", "type"; "gid" on those that
// show a tile, "polylinePoints" on lines.
//
// (x, y) is an object's lower left corner in map pixels, y up. A line's is the place from which
// its points count; these are maps with "x" and "y", and their y points down.
struct ObjectGroup {
  std::string name;
  ValueMap properties;
  std::vector<ValueMap> objects;
};

// What a TMX file holds. Layers and groups stand in file order, and several may share a name.
struct MapFile {
  int columns = 0;
  int rows = 0;
  Size tileSize;
  ValueMap properties;
  std::vector<std::shared_ptr<const TileSet>> tileSets;
  std::map<int, ValueMap> tileProperties;  // by global id
  std::vector<LayerData> layers;
  std::vector<ObjectGroup> groups;

  // Null when the id has no properties, which is not the same as an empty list of them.
  const ValueMap* propertiesOf(int id) const;
  const LayerData* layer(const std::string& name) const;    // the first one, or null
  const ObjectGroup* group(const std::string& name) const;  // the first one, or null
};

// Reads a map through files(): orthogonal, of a fixed size, with its tile data as CSV. Tile sets
// may stand in files of their own. Nothing, and a line in the log, when it cannot be read whole.
std::optional<MapFile> readMapFile(const std::string& file);

}  // namespace engine
