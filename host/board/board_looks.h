#pragma once

#include "Classes/splash/cell.h"

class GameChessLayer;
namespace engine {
class Node;
}

// What is drawn around and over a board, so that a player sees what happens on it.
namespace host {

void addBackdrop(engine::Node& screen);
void fitInto(GameChessLayer& board, const engine::Node& screen);  // in its middle, as large as looks good
void addFrame(GameChessLayer& board);                             // along the edge of its ground

// Both remove themselves.
void addBurst(GameChessLayer& board, Cell cell);
void addFlash(GameChessLayer& board, Cell cell);

}  // namespace host
