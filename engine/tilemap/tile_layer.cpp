/*
 * Keeps a grid of tile ids and a child sprite for each tile that shows something. init() sends the
 * file's ids through setId(), the way later changes go too, so both meet the same checks.
 * spriteOf() finds or makes the sprite, and a sprite counts as the tile's only while this layer is
 * its parent.
 */
#include "engine/tilemap/tile_layer.h"

#include <utility>

#include "engine/base/log.h"

namespace engine {

TileLayer* TileLayer::create(const LayerData& data) { return createWith<TileLayer>(data); }

bool TileLayer::init(const LayerData& data) {
  columns_ = data.columns;
  rows_ = data.rows;
  tileSize_ = data.tileSize;
  properties_ = data.properties;
  tileSet_ = data.tileSet;
  if (tileSet_) texture_ = TextureCache::get().load(tileSet_->picture);
  setName(data.name);
  setSize({static_cast<float>(columns_) * tileSize_.width, static_cast<float>(rows_) * tileSize_.height});
  setVisible(data.visible);
  setOpacity(data.opacity);
  setCascadesOpacity(true);

  // Must come before the first setId(), since indexOf() checks columns and rows but not the size
  // of tiles_.
  tiles_.resize(data.ids.size());
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column)
      setId(column, row, data.ids[static_cast<size_t>(row * columns_ + column)]);
  return true;
}

// Rows count down while y goes up: of 5 rows, row 0 lies 4 tile heights above the bottom.
Vec2 TileLayer::tilePosition(int column, int row) const {
  return {static_cast<float>(column) * tileSize_.width,
          static_cast<float>(rows_ - 1 - row) * tileSize_.height};
}

int TileLayer::indexOf(int column, int row) const {
  return column >= 0 && column < columns_ && row >= 0 && row < rows_ ? row * columns_ + column : -1;
}

int TileLayer::idAt(int column, int row) const {
  const int index = indexOf(column, row);
  return index < 0 ? 0 : tiles_[static_cast<size_t>(index)].id;
}

void TileLayer::setId(int column, int row, int id) {
  const int index = indexOf(column, row);
  if (index < 0) return;
  Tile& tile = tiles_[static_cast<size_t>(index)];
  if (id == 0) {
    tile.id = 0;
    // The tile is emptied before the sprite leaves the layer. A sprite that has moved to another
    // parent stays there.
    const Held<Sprite> sprite = std::exchange(tile.sprite, {});
    if (sprite && sprite->parent() == this) sprite->removeFromParent();
    return;
  }
  // A refused id leaves the tile as it was.
  if (!tileSet_ || !tileSet_->contains(id)) {
    log(LogLevel::error, "tilemap", "layer " + name() + " has no tile " + std::to_string(id));
    return;
  }
  // Set before spriteOf(), which picks a new sprite's picture by it.
  tile.id = id;
  Sprite* sprite = spriteOf(index);
  if (texture_) sprite->setPicture(texture_.get(), tileSet_->rectOf(id));
}

Sprite* TileLayer::spriteAt(int column, int row) {
  // Outside the layer idAt() gives 0, so spriteOf() never gets -1.
  return idAt(column, row) ? spriteOf(indexOf(column, row)) : nullptr;
}

// A sprite that was taken off the layer by others is no longer the tile's: it would never show
// again what the tile holds.
Sprite* TileLayer::spriteOf(int index) {
  Tile& tile = tiles_[static_cast<size_t>(index)];
  if (tile.sprite && tile.sprite->parent() == this) return tile.sprite.get();
  Sprite* sprite = Sprite::create();
  sprite->setSize(tileSize_);
  if (texture_) sprite->setPicture(texture_.get(), tileSet_->rectOf(tile.id));
  const Vec2 middle = Vec2{tileSize_.width, tileSize_.height} / 2;
  sprite->setPosition(tilePosition(index % columns_, index / columns_) + middle);
  tile.sprite = sprite;
  addChild(sprite, index);  // lower rows stand before upper ones
  return sprite;
}

}  // namespace engine
