#include "Classes/game/processes/placing.h"

#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/fruit.h"

void discardTile(GameChessLayer& board, GameTile* tile) {
  if (!tile || !board.isOnBoard(tile)) return;
  if (engine::Node* paint = tile->paintNode()) paint->removeFromParent();
  board.removeGameTile(tile);
}

void replaceTile(GameChessLayer& board, Cell cell, const std::string& type) {
  if (board.getGidByType(type) > 0) discardTile(board, board.getGameTileOf(TileType(type).layerName(), cell));
  GameTile* tile = board.insertGameTile(cell, type);
  // A bubble that the map has on this cell was meant for the fruit that began there.
  if (const auto* fruit = dynamic_cast<Fruit*>(tile); fruit && fruit->hasBubble())
    fruit->paintNode()->removeFromParent();
  bindCoveredPiece(board, cell);
}
