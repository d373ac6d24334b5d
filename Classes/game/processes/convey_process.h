#pragma once

#include <string_view>
#include <vector>

#include "Classes/game/processes/game_process.h"
#include "Classes/game/processes/shipment.h"

class GameConveyor;
class MoveGrid;

// Belts pass on what lies on them, rafts travel with it and pairs of magic cells swap it, all at once.
class ConveyProcess : public GameProcess {
 public:
  static ConveyProcess* create(GameManage* board) { return engine::createWith<ConveyProcess>(board); }
  bool init(GameManage* manage) override;
  bool isEnable() const override;
  bool handle() override;

 private:
  void runBelt(Cell cell);
  void runRaft(MoveGrid* raft);
  void runMagicCells();
  void teleport(Cell from, Cell to);
  bool isDue(int interval) const;

  // Each sets one tile moving: to the next cell or through a portal, along a path, by a jump.
  void conveyGameTiles(GameConveyor* belt, std::string_view layer, float duration, Cell dest, bool portal);
  void conveyGameTilesByPath(GameTile* tile, Cell dest, const std::vector<Cell>& path);
  void conveyGameTileTo(GameTile* tile, float duration, Cell dest);
  void expectArrival(GameTile* tile, float duration, Cell dest);

  void onConveyTile(GameTile* tile, Cell dest, int mapId);
  void onConveyFinish();

  std::vector<Cell> beltCells;  // as the level began
  size_t startedCount = 0;      // the tiles that this turn has set moving
  Shipment shipment;
};
