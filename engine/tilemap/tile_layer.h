#pragma once

#include <memory>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/tilemap/map_file.h"

namespace engine {

// One layer of tiles. Tiles are named by column and row, the upper row first; everything outside
// the layer has id 0.
//
// A tile with an id has one sprite, the same object at every request. Another id changes only its
// picture: what code did to the sprite stays, its actions too. Id 0 takes the sprite away, and an
// id on an empty tile makes a fresh one in the middle of its tile.
//
// The layer takes other nodes as children too, and may move to another parent.
class TileLayer : public Node {
 public:
  static TileLayer* create(const LayerData& data);
  bool init(const LayerData& data);

  int columns() const { return columns_; }
  int rows() const { return rows_; }
  Size tileSize() const { return tileSize_; }
  const ValueMap& properties() const { return properties_; }
  // Null for a layer without tiles that names no set: it cannot show any.
  const TileSet* tileSet() const { return tileSet_.get(); }
  Texture* texture() const { return texture_.get(); }  // of the set's picture

  Vec2 tilePosition(int column, int row) const;  // lower left corner, in the layer's space
  int idAt(int column, int row) const;
  // Ids that are not in the layer's tile set are refused.
  void setId(int column, int row, int id);
  void removeTile(int column, int row) { setId(column, row, 0); }
  Sprite* spriteAt(int column, int row);  // null for id 0

 private:
  struct Tile {
    int id = 0;
    Held<Sprite> sprite;
  };
  int indexOf(int column, int row) const;  // -1 outside the layer
  Sprite* spriteOf(int index);

  int columns_ = 0;
  int rows_ = 0;
  Size tileSize_;
  ValueMap properties_;
  std::shared_ptr<const TileSet> tileSet_;
  Held<Texture> texture_;
  std::vector<Tile> tiles_;
};

}  // namespace engine
