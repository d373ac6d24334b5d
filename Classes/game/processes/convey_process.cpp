/*
 * Moves the contents of belts, rafts and magic cells in one turn, in two phases. First handle()
 * starts the animations and notes in the shipment which layers have nothing to pass on, while the
 * board keeps its old contents. Then each tile reports its arrival, and the last one has the whole
 * shipment delivered and the board unlocked. Because nothing is delivered before that, each step
 * can read the cells as they were when the turn began. startedCount ties the phases together, so
 * whatever sets a tile moving must go through expectArrival.
 */
#include "Classes/game/processes/convey_process.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <optional>
#include <utility>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/grids.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/stage/actions.h"

namespace {

// What lies on a cell.
constexpr std::string_view kContents[] = {"top", "object", "surface", "surfacecollect"};

const TileRegistry& groundOf(const GameManage& board) { return *board.getGameTileList("conveyor"); }

// Rafts and magic cells are none, whatever their pictures say: a load can't go two ways.
bool isBelt(const GameConveyor* ground) {
  return ground && ground->getOffsetOut() != kNoStep && !dynamic_cast<const MoveGrid*>(ground) &&
         !dynamic_cast<const MagicGrid*>(ground);
}

// For one step of the belts it shows only where there is ground. Then it has its old place among the layers.
void clipForOneStep(GameManage* board, engine::Node* layer) {
  // A layer already under the clipping node has its way back scheduled. Going on would record the
  // clipping node's order as its old place.
  if (!layer || layer->parent() == board->getClippingNode()) return;
  const int order = layer->drawingOrder();
  resetNodeParent(layer, board->getClippingNode());
  layer->scheduleOnce("IntoClip", DURATION_CONVEY, [board, layer, order] {
    resetNodeParent(layer, board);
    layer->setDrawingOrder(order);
  });
}

void clipContents(GameManage* board) {
  for (const std::string_view name : kContents) {
    clipForOneStep(board, board->getLayer(name));
    clipForOneStep(board, board->getPaintLayer(name));
  }
  clipForOneStep(board, board->getLayer("hide"));
  clipForOneStep(board, board->getHideLayer());
}

}  // namespace

// Remembers the belts by cell, because a raft may later lie on one of them and hide it from the
// registry's current ground.
bool ConveyProcess::init(GameManage* manage) {
  GameProcess::init(manage);
  for (const GameConveyor* ground : TileRegistry::As<GameConveyor>{groundOf(*board)})
    if (isBelt(ground)) beltCells.push_back(ground->getPos());
  return true;
}

// Asks only whether such ground exists, not whether a raft or a pair is due. handle() may
// therefore still find nothing to move and return false.
bool ConveyProcess::isEnable() const {
  for (const GameConveyor* ground : TileRegistry::As<GameConveyor>{groundOf(*board)})
    if (isBelt(ground) || dynamic_cast<const MoveGrid*>(ground) || dynamic_cast<const MagicGrid*>(ground))
      return true;
  return false;
}

bool ConveyProcess::handle() {
  startedCount = 0;
  // Drops gaps left by a turn that set nothing moving and so never reached delivery.
  shipment = {};
  if (!beltCells.empty()) clipContents(board);
  for (const Cell cell : beltCells) runBelt(cell);
  for (const engine::Held<MoveGrid>& raft : groundOf(*board).all<MoveGrid>()) runRaft(raft.get());
  runMagicCells();
  // Without a moving tile no arrival would come to unlock the board, so it must not be locked.
  if (startedCount == 0) return false;
  board->lock();
  return true;
}

// Sends the contents one cell on, or to the cell in the "toPos" property for a portal. With an
// offset out of (1, 0), a belt at (2, 3) delivers to (3, 3).
void ConveyProcess::runBelt(Cell cell) {
  GameConveyor* belt = board->getConveyorOf(cell);
  if (!isBelt(belt)) return;  // a raft has run over it
  const engine::ValueMap& properties = board->getPropertiesOf("conveyor", cell);
  const bool portal = properties.contains("toPos");
  const std::optional<Cell> dest =
      portal ? readCell(properties.at("toPos").asText()) : cell + belt->getOffsetOut();
  // Stops at an unreadable target or one without ground; conveyGameTiles relies on this when it
  // asks the target for its offset in.
  if (!dest || !board->getConveyorOf(*dest)) return;

  if (CrashDelegate* delegate = board->getCrashDelegate()) delegate->onConvey(belt, *dest, portal);
  for (const std::string_view layer : kContents) {
    // An empty layer is noted as well, so that the delivery knows that nothing comes to the target
    // from here.
    if (board->getGameTileOf(layer, cell))
      conveyGameTiles(belt, layer, DURATION_CONVEY, *dest, portal);
    else
      shipment.gaps.push_back({layer, *dest});
  }
}

// Takes the raft and its load along the same path. From (2, 3), the steps (1, 0) and (1, 0) lead
// to (4, 3). Unlike a belt, it notes no gaps for empty layers.
void ConveyProcess::runRaft(MoveGrid* raft) {
  if (!isDue(raft->steps)) return;
  const std::vector<Cell> path = raft->getUnitMovePath();
  const Cell from = raft->getPos();
  const Cell dest = std::accumulate(path.begin(), path.end(), from);
  if (!board->checkPosEft(dest)) return;
  raft->move();

  if (CrashDelegate* delegate = board->getCrashDelegate()) delegate->onConveyPath(raft, dest, path);
  for (const std::string_view layer : kContents)
    conveyGameTilesByPath(board->getGameTileOf(layer, from), dest, path);
  // The raft is a tile like its load and has to arrive too, so it counts in startedCount.
  conveyGameTilesByPath(raft, dest, path);
}

// Pairs the magic cells by type. A single one is logged and skipped; of three or more, the first
// two swap and the others stay idle.
void ConveyProcess::runMagicCells() {
  std::map<std::string, std::vector<const MagicGrid*>> groups;
  for (const engine::Held<MagicGrid>& grid : groundOf(*board).all<MagicGrid>())
    groups[grid->getType()].push_back(grid.get());

  for (const auto& [type, grids] : groups) {
    if (grids.size() != 2) engine::logAssertion("MyProcesses", "handle", 208, type + " is no pair");
    // The longer interval of the two decides for both, so a pair with 2 and 3 swaps on every third
    // move.
    if (grids.size() < 2 || !isDue(std::max(grids[0]->steps, grids[1]->steps))) continue;
    teleport(grids[0]->getPos(), grids[1]->getPos());
    // The way back still finds the original contents, as the first call has only started
    // animations and noted gaps.
    teleport(grids[1]->getPos(), grids[0]->getPos());
  }
}

void ConveyProcess::teleport(Cell from, Cell to) {
  for (const std::string_view layer : kContents) {
    if (GameTile* tile = board->getGameTileOf(layer, from))
      conveyGameTileTo(tile, DURATION_CONVEY, to);
    else
      shipment.gaps.push_back({layer, to});
  }
}

// An interval of 3 is due at moves 3, 6 and 9. Zero or less is never due, which also keeps the
// remainder from dividing by zero.
bool ConveyProcess::isDue(int interval) const {
  return interval > 0 && board->getMoveCount() % interval == 0;
}

// The layer must hold a tile on the belt's cell, as runBelt has checked. Sprite and paint node are
// separate nodes, so each gets its own action.
void ConveyProcess::conveyGameTiles(GameConveyor* belt, std::string_view layer, float duration, Cell dest,
                                    bool portal) {
  GameTile* tile = board->getGameTileOf(layer, belt->getPos());
  engine::Node* paint = tile->paintNode();
  if (portal) {
    const Cell out = belt->getOffsetOut();
    const Cell in = board->getConveyorOf(dest)->getOffsetIn();
    tile->getSprite()->run(board->_conveyAction(tile, dest, out, in, duration));
    if (paint) paint->run(board->getConveyAction(paint, dest, out, in, duration));
  } else {
    board->moveSpriteTo(tile->getSprite(), dest, duration, nullptr);
    if (paint) board->moveSpriteTo(paint, dest, duration, nullptr);
  }
  expectArrival(tile, duration, dest);
}

void ConveyProcess::conveyGameTilesByPath(GameTile* tile, Cell dest, const std::vector<Cell>& path) {
  // Nothing is counted here, so an empty layer or path leaves no arrival to wait for.
  if (!tile || path.empty()) return;
  tile->getSprite()->run(board->getPathConveyAction(path));
  if (engine::Node* paint = tile->paintNode()) paint->run(board->getPathConveyAction(path));
  // Two steps take twice DURATION_UNIT_MOVE, so a raft may arrive later than the belts; the
  // shipment waits for it.
  expectArrival(tile, DURATION_UNIT_MOVE * static_cast<float>(path.size()), dest);
}

// The sprite stays where it is until the tile gets that of its new cell.
void ConveyProcess::conveyGameTileTo(GameTile* tile, float duration, Cell dest) {
  if (engine::Node* paint = tile->paintNode()) {
    const engine::Vec2 there = board->spritePositionAt(dest, paint->anchor());
    paint->run(engine::sequence({engine::wait(duration), engine::moveTo(0, there)}));
  }
  expectArrival(tile, duration, dest);
}

// The board keeps the time. The sprite of a tile that is crushed on its way would never report, and the
// board would stay locked.
void ConveyProcess::expectArrival(GameTile* tile, float duration, Cell dest) {
  // Read now, while the tile is still registered at its old cell, and carried along for the
  // delivery.
  const int mapId = board->getGidAt(board->getLayer(tile->getTileType().layerName()), tile->getPos());
  ++startedCount;
  // Holds the tile, so that it outlives a removal from the board on the way.
  const auto arrive = [this, tile = engine::Held(tile), dest, mapId] {
    onConveyTile(tile.get(), dest, mapId);
  };
  board->run(engine::sequence({engine::wait(duration + DURATION_CONVEY_DELAY), engine::call(arrive)}));
}

void ConveyProcess::onConveyTile(GameTile* tile, Cell dest, int mapId) {
  shipment.arrivals.push_back({tile, dest, mapId});
  // The count is complete by now: handle() starts all tiles before the first delay can run out.
  if (shipment.arrivals.size() == startedCount) onConveyFinish();
}

void ConveyProcess::onConveyFinish() {
  // Empties the member before delivering, and unlocks only when the tiles have their new cells.
  std::exchange(shipment, {}).deliver(*board);
  board->unlock();
}
