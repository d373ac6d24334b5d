#pragma once

#include "Classes/splash/game_tile.h"

// Whether a tile is of one of these classes. False for null.
template <class... Classes>
bool isAnyOf(const GameTile* tile) {
  return (dynamic_cast<const Classes*>(tile) || ...);
}
