#pragma once

#include <vector>

#include "Classes/splash/game_chess_layer.h"

// Where the objects of a map lie on the board.

engine::Vec2 placeOf(const engine::ValueMap& object);  // its lower left corner, or where its line begins
// The cell of each point of a line; none for other objects.
std::vector<Cell> cellsAlong(const GameChessLayer& board, const engine::ValueMap& line);
