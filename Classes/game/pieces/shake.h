#pragma once

#include "engine/stage/node.h"

class GameChessLayer;

// Lets the sprite of a piece hop up and down, so many seconds each way, unless it does already. The shake
// stays behind with the sprite when the piece changes cells, so the piece starts it again there.
void startShake(const GameChessLayer* board, engine::Node* sprite, float secondsEachWay);
