#pragma once

#include <string>
#include <vector>

#include "engine/tilemap/tile_layer.h"

namespace engine {

// A tiled map on the stage, and the base of boards. It can exist before its file is given.
//
// Nodes anywhere below it whose global z is above 0 are drawn after everything else in the map.
class TileMap : public Node {
 public:
  static TileMap* create(const std::string& file);  // null when the file cannot be read

  // Adds the file's layers as children with z 0, 1, 2 … in file order and takes the map's size.
  // Children that are there stay. False, and no change, when the file cannot be read.
  bool initWithFile(const std::string& file);

  int columns() const { return map_.columns; }
  int rows() const { return map_.rows; }
  Size tileSize() const { return map_.tileSize; }
  const ValueMap& mapProperties() const { return map_.properties; }
  // Null when the id has no properties, which is not the same as an empty list of them.
  const ValueMap* tileProperties(int id) const { return map_.propertiesOf(id); }

  // The first layer of that name among the direct children, visible or not.
  TileLayer* findLayer(const std::string& name) const;
  // In file order, until the owner orders them otherwise.
  std::vector<ObjectGroup>& objectGroups() { return map_.groups; }
  const ObjectGroup* findGroup(const std::string& name) const { return map_.group(name); }

  void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override;

 private:
  MapFile map_;  // without its layers, which are nodes now
};

}  // namespace engine
