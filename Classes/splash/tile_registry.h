#pragma once

#include <utility>
#include <vector>

#include "Classes/splash/game_tile.h"

// The tiles of one layer of a board, by the tags of their cells. It holds them.
//
// A loop meets them in the order of the cells, row by row from the lower left, so that games repeat. The
// loop's body may put and drop tiles.
class TileRegistry {
 public:
  template <class Tile>
  class Iterator {
   public:
    Iterator(const TileRegistry& registry, int tag) : registry_(registry), tag_(tag) { skipGaps(); }
    Tile* operator*() const { return static_cast<Tile*>(registry_.at(tag_)); }
    void operator++() {
      ++tag_;
      skipGaps();
    }
    bool operator!=(const Iterator& other) const { return tag_ != other.tag_; }

   private:
    void skipGaps() {
      while (tag_ < registry_.cells() && !registry_.at(tag_)) ++tag_;
    }
    const TileRegistry& registry_;
    int tag_;
  };
  Iterator<GameTile> begin() const { return {*this, 0}; }
  Iterator<GameTile> end() const { return {*this, cells()}; }
  bool empty() const { return !(begin() != end()); }

  // For a loop over a registry of which all tiles are known to be of one class.
  template <class Tile>
  struct As {
    const TileRegistry& registry;
    Iterator<Tile> begin() const { return {registry, 0}; }
    Iterator<Tile> end() const { return {registry, registry.cells()}; }
  };

  // Those of one class.
  template <class Wanted>
  std::vector<engine::Held<Wanted>> all() const {
    std::vector<engine::Held<Wanted>> found;
    for (GameTile* tile : *this)
      if (auto* wanted = dynamic_cast<Wanted*>(tile)) found.emplace_back(wanted);
    return found;
  }

  // Tags are those of cells on the board: the board checks before it asks.
  GameTile* at(int tag) const { return tiles_[static_cast<size_t>(tag)].get(); }
  void put(int tag, GameTile* tile) { tiles_[static_cast<size_t>(tag)] = tile; }  // null drops what is there
  void reset(int cells) { std::exchange(tiles_, Tiles(static_cast<size_t>(cells))).clear(); }

 private:
  int cells() const { return static_cast<int>(tiles_.size()); }

  Tiles tiles_;
};
