/*
 * Reads the settings of rafts and swapping cells from the map, and works out where a raft goes.
 * onEnter turns its line into a closed round of single steps. getUnitMovePath only reads the next
 * trip from the cursor, and move must follow once for each trip made, or the same steps come
 * again.
 */
#include "Classes/game/pieces/grids.h"

#include "Classes/game/game_manage.h"
#include "Classes/splash/map_objects.h"
#include "engine/base/log.h"

using engine::valueAt;

namespace {

const engine::ValueMap& mapObjectOf(const GameTile& grid) {
  return grid.board->getPropertiesOf(grid.getTileType().layerName(), grid.getPos());
}

// A slanted stretch is gone sideways first.
std::vector<Cell> thereAndBack(const std::vector<Cell>& corners) {
  std::vector<Cell> steps;
  for (size_t i = 1; i < corners.size(); ++i) {
    const Cell stretch = corners[i] - corners[i - 1];
    steps.insert(steps.end(), static_cast<size_t>(std::abs(stretch.x)), stretch.x < 0 ? kLeft : kRight);
    steps.insert(steps.end(), static_cast<size_t>(std::abs(stretch.y)), stretch.y < 0 ? kDown : kUp);
  }
  // Corners (0,0) and (2,1) give right, right, up, and this adds down, left, left. The entries
  // read here are the outward ones, as the new ones go behind them.
  for (size_t i = steps.size(); i > 0; --i) steps.push_back(-steps[i - 1]);
  return steps;
}

}  // namespace

void MoveGrid::onEnter() {
  const engine::ValueMap& line = mapObjectOf(*this);
  if (line.contains("polylinePoints")) {
    if (board->postion2Pos(placeOf(line)) != getPos())
      engine::logAssertion("GameObjectEx", "onEnter", __LINE__, "the line of a raft begins elsewhere");
    path = thereAndBack(cellsAlong(*board, line));
  }
  moves = valueAt(line, "moves").asInt();
  steps = valueAt(line, "steps").asInt();
}

std::vector<Cell> MoveGrid::getUnitMovePath() const {
  if (path.empty() || moves < 1) {
    engine::logAssertion("GameObjectEx", "getUnitMovePath", __LINE__, "a raft without a way to go");
    return {};
  }
  std::vector<Cell> trip;
  // Wraps at the end of the round: with 6 steps, cursor 4 and moves 3, it takes steps 4, 5 and 0.
  for (size_t i = 0; i < static_cast<size_t>(moves); ++i) trip.push_back(path[(cursor + i) % path.size()]);
  return trip;
}

void MoveGrid::move() {
  // The cursor just grows, and the remainder is taken when it is read.
  if (moves > 0) cursor += static_cast<size_t>(moves);
}

void MagicGrid::onEnter() {
  const engine::ValueMap& properties = mapObjectOf(*this);
  if (properties.contains("steps")) steps = properties.at("steps").asInt();
}
