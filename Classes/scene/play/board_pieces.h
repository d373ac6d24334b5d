#pragma once

#include <string>
#include <vector>

#include "Classes/splash/game_tile.h"

class GameManage;

// Questions about the pieces on a board, and small things done with them. Lists go in the order of the cells.

// The plain fruits that have no cover and that nobody has reserved, but for those on the cells to avoid, and
// with noSurface for those that lie on ice, mud or the like.
Tiles getNormalFruitTiles(const GameManage& board, const std::vector<Cell>& avoid = {},
                          bool noSurface = false);
void reserveFruit(GameTile& fruit);  // for as long as it lives

// The pieces that count for an order of this type, or give what it asks for.
Tiles getFruitTilesByType(const GameManage& board, const TileType& type);
void doEnterAction(GameManage& board, const TileType& type);  // points them out with a pulse

// Puts a piece of another type in a fruit's place, at the end of a flight. Nothing happens when the fruit has
// been crushed meanwhile.
void turnFruitInto(GameManage& board, const GameTile& fruit, const std::string& type);

// The whirlwind that draws all loose fruits in and throws them out in a new order. Unlocks the board at its
// end.
void showReshuffle(GameManage& board, bool recolour);
