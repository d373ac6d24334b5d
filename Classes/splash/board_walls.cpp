#include "Classes/splash/game_chess_layer.h"
#include "engine/base/log.h"

namespace {

// A wall parts the cells that lie this many pixels to either side of its middle.
constexpr float kWallReach = 10;

bool forbids(const std::map<Cell, std::set<Cell>>& walls, Cell cell, Cell step) {
  const auto found = walls.find(cell);
  return found != walls.end() && found->second.contains(step);
}

}  // namespace

void GameChessLayer::addWall(engine::Vec2 middle, Cell across) {
  for (const Cell step : {across, -across}) {
    const engine::Vec2 before =
        middle - engine::Vec2{static_cast<float>(step.x), static_cast<float>(step.y)} * kWallReach;
    // Rounding would put the outer side of a wall on the left or lower edge into the first cell.
    if (before.x >= 0 && before.y >= 0) baseWalls_[postion2Pos(before)].insert(step);
  }
}

// A wall also closes a diagonal that passes it when there is no way around the other side of the corner.
void GameChessLayer::initUnlinkMap() {
  walls_.clear();
  for (const auto& [cell, steps] : baseWalls_) {
    if (!getConveyorOf(cell)) continue;
    std::set<Cell>& closed = walls_[cell] = steps;
    for (const Cell step : steps) {
      const Cell along{step.y, step.x};
      for (const Cell side : {along, -along})
        if (isBlockPlaced(cell, side) || isBlockPlaced(cell + side, step)) closed.insert(step + side);
    }
  }
}

void GameChessLayer::insertUnlink(Cell a, Cell b) { walls_[a].insert(b - a); }

bool GameChessLayer::isBlockPlaced(Cell cell, Cell step) const {
  if (step.length() != 1)
    engine::logAssertion("GameChessLayer", "isBlockPlaced", __LINE__, "not a step to a neighbour");
  return (checkPosEft(cell) && forbids(baseWalls_, cell, step)) || !getConveyorOf(cell + step);
}

bool GameChessLayer::isLinkable(Cell a, Cell b) const {
  return walls_.empty() || (!forbids(walls_, a, b - a) && !forbids(walls_, b, a - b));
}
