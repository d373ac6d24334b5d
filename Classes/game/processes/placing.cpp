/*
 * Removes a tile together with its paint node, or puts another in its layer and then binds the
 * piece that this covers.
 */
#include "Classes/game/processes/placing.h"

#include "Classes/game/pieces/covers.h"

void discardTile(GameChessLayer& board, GameTile* tile) {
  // A tile already off the board is ignored, so discarding it twice is harmless.
  if (!tile || !board.isOnBoard(tile)) return;
  if (engine::Node* paint = tile->paintNode()) paint->removeFromParent();
  board.removeGameTile(tile);
}

void replaceTile(GameChessLayer& board, Cell cell, const std::string& type) {
  if (board.getGidByType(type) > 0) discardTile(board, board.getGameTileOf(TileType(type).layerName(), cell));
  board.insertGameTile(cell, type);
  bindCoveredPiece(board, cell);
}
