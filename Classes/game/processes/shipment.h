#pragma once

#include <string_view>
#include <vector>

#include "Classes/splash/game_tile.h"

// All that belts, rafts and magic cells move in one turn. The board stays as it is while the sprites travel,
// and then changes in one go: tile by tile, each would overwrite the one ahead of it.
struct Shipment {
  struct Arrival {
    engine::Held<GameTile> tile;
    Cell destination;
    int mapId;  // its picture, which need not be that of its type
  };
  // The lack of a tile travels too: it arrives at this cell of a layer.
  struct Gap {
    std::string_view layer;
    Cell destination;
  };

  // Afterwards each tile is listed at its own cell only, with a fresh sprite, and a cell that nothing has
  // reached is empty. Lost without a crush is what does not make way for an arrival or a gap, the earlier of
  // two tiles that reach one place, and what arrives where a raft has just left.
  void deliver(GameManage& board);

  std::vector<Arrival> arrivals;  // in their order
  std::vector<Gap> gaps;
};
