#pragma once

#include <string>

#include "Classes/splash/game_chess_layer.h"

// How processes put tiles on cells that are taken, so that nothing of what was there stays behind.

// Takes a tile off the board without a crush. Its paint node goes at once, whoever still holds the tile.
void discardTile(GameChessLayer& board, GameTile* tile);

// A new tile, with a sprite of its own, in place of the one that its layer has there. Nothing changes when
// the map has no picture for the type.
void replaceTile(GameChessLayer& board, Cell cell, const std::string& type);
