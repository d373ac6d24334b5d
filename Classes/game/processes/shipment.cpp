#include "Classes/game/processes/shipment.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/processes/placing.h"

namespace {

using Arrival = Shipment::Arrival;

std::string layerOf(const Arrival& arrival) { return arrival.tile->getTileType().layerName(); }

bool isAmong(const std::vector<Arrival>& arrivals, const GameTile* tile) {
  return std::any_of(arrivals.begin(), arrivals.end(), [tile](const Arrival& a) { return a.tile == tile; });
}

// While everything still stands on its old cell, so that a cover that is lost frees its own piece.
void makeRoom(GameManage& board, const Shipment& shipment) {
  const std::vector<Arrival>& arrivals = shipment.arrivals;
  const auto discardUnlessLeaving = [&](std::string_view layer, Cell cell) {
    GameTile* tile = board.getGameTileOf(layer, cell);
    if (!isAmong(arrivals, tile)) discardTile(board, tile);
  };
  for (const Shipment::Gap& gap : shipment.gaps) discardUnlessLeaving(gap.layer, gap.destination);
  for (auto arrival = arrivals.begin(); arrival != arrivals.end(); ++arrival) {
    const std::string layer = layerOf(*arrival);
    discardUnlessLeaving(layer, arrival->destination);
    const bool overtaken = std::any_of(arrival + 1, arrivals.end(), [&](const Arrival& later) {
      return later.destination == arrival->destination && layerOf(later) == layer;
    });
    // The end of a crush is an action of the old sprite, so it would never come.
    const bool crushed = arrival->tile->crashMark == CrashMark::removed;
    if (overtaken || crushed) discardTile(board, arrival->tile.get());
  }
}

// Takes its entry and its sprite off its cell. A tile that stands elsewhere gets no onExit from that.
void lift(GameManage& board, const Arrival& arrival) {
  const Cell from = arrival.tile->getPos();
  arrival.tile->setPos(GameChessLayer::INVALID_POS);
  board.removeGameTileOf(layerOf(arrival), from);
}

void putDown(GameManage& board, const Arrival& arrival) {
  board.changeGameTilePos(arrival.tile.get(), arrival.destination);
  board.changeGameTile(arrival.tile.get(), arrival.mapId);
  arrival.tile->onConvey();
}

}  // namespace

void Shipment::deliver(GameManage& board) {
  makeRoom(board, *this);
  std::erase_if(arrivals, [&board](const Arrival& arrival) { return !board.isOnBoard(arrival.tile.get()); });
  for (const Arrival& arrival : arrivals) lift(board, arrival);
  for (const Arrival& arrival : arrivals) putDown(board, arrival);

  bool groundMoved = false;
  for (const Arrival& arrival : arrivals) {
    GameTile* tile = arrival.tile.get();
    if (!board.getConveyorOf(arrival.destination)) {
      discardTile(board, tile);
      continue;
    }
    bindCoveredPiece(board, arrival.destination);
    if (auto* chestnut = dynamic_cast<ChestnutObject*>(tile)) board.checkLiziCollected(chestnut);
    groundMoved = groundMoved || dynamic_cast<GameConveyor*>(tile);
  }
  if (groundMoved) board.reload();
}
