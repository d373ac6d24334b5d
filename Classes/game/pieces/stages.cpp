/*
 * Changes a tile's type and picture together, and counts its hits down: with 3 left, a hit shows
 * variant "02" and returns 2.
 */
#include "Classes/game/pieces/stages.h"

#include "Classes/game/game_manage.h"

void showVariant(GameTile& tile, std::string_view variant) {
  tile.setType(tile.getTileType().withVariant(variant).name());
  tile.board->setSpriteOf(tile.getPos(), tile.getType());
}

int takeHit(GameTile& tile, int hitsLeft) {
  if (hitsLeft < 1) return hitsLeft;
  if (hitsLeft == 1)
    tile.board->markTileRemoved(&tile);
  else
    showVariant(tile, "0" + std::to_string(hitsLeft - 1));
  return hitsLeft - 1;
}
