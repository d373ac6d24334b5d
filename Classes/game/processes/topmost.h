#pragma once

#include <vector>

#include "Classes/splash/game_chess_layer.h"

// Processes see only what is uppermost on each cell: a piece under a cover takes no turn.

template <class Tile>
bool anyTopmost(const GameChessLayer& board) {
  for (const GameTile* ground : *board.getGameTileList("conveyor"))
    if (dynamic_cast<const Tile*>(board.getElemFromTop(ground->getPos()))) return true;
  return false;
}

// In the order of the cells.
template <class Tile>
std::vector<engine::Held<Tile>> allTopmost(const GameChessLayer& board) {
  std::vector<engine::Held<Tile>> found;
  for (const GameTile* ground : *board.getGameTileList("conveyor"))
    if (auto* tile = dynamic_cast<Tile*>(board.getElemFromTop(ground->getPos()))) found.emplace_back(tile);
  return found;
}
