/*
 * Answers questions about the board without changing it: where a cell lies, which piece it holds,
 * how portals join cells and what an effect would hit. Falling follows the portals both ways, with
 * getNextPos going down and getFrontPos going back up. The effect queries collect their targets
 * through getCrashElemOfPos, so a cover shields its piece in the same way for each shape.
 */
#include <algorithm>

#include "Classes/splash/game_chess_layer.h"

namespace {

void addTargetAt(const GameChessLayer& board, Cell cell, Tiles& targets) {
  if (GameTile* target = board.getCrashElemOfPos(cell)) targets.emplace_back(target);
}

}  // namespace

// --- Cells and pieces

engine::Vec2 GameChessLayer::getPositionAt(Cell cell) const { return spritePositionAt(cell, {0, 0}); }

// The anchor is a share of the tile: with tiles of 70 by 70, cell (2, 3) and anchor (0.5, 0.5)
// give (175, 245). Negative cells work as well, so getPositionAt also turns steps into distances.
engine::Vec2 GameChessLayer::spritePositionAt(Cell cell, engine::Vec2 anchor) const {
  const engine::Size tile = getTileSize();
  return {static_cast<float>(cell.x) * tile.width + anchor.x * tile.width,
          static_cast<float>(cell.y) * tile.height + anchor.y * tile.height};
}

// Gaps are skipped: any conveyor higher in the column makes this false, even if cells without one
// lie between.
bool GameChessLayer::isTopPos(Cell cell) const {
  for (int y = cell.y + 1; y < layerSize_.height; ++y)
    if (getConveyorOf({cell.x, y})) return false;
  return true;
}

GameTile* GameChessLayer::getElemFromTop(Cell cell) const {
  if (GameTop* cover = getTopOf(cell)) return cover;
  return getObjectOf(cell);
}

GameObject* GameChessLayer::getObjectByPosition(engine::Vec2 position) const {
  return getObjectOf(postion2Pos(position));
}

Objects GameChessLayer::getObjectOfLine(int y) const {
  Objects found;
  for (int x = 0; x < layerSize_.width; ++x)
    if (GameObject* object = getObjectOf({x, y})) found.emplace_back(object);
  return found;
}

Objects GameChessLayer::getObjectsOfType(const TileType& type) const {
  Objects found;
  for (GameObject* object : getAllObjects())
    if (object->isSimilar(type)) found.emplace_back(object);
  return found;
}

// --- Portals

Cell GameChessLayer::getFrontPos(Cell cell) const {
  // Read only when the search succeeds; otherwise the cell straight above is the one in front.
  Cell source;
  return getStartPosConveyTo(cell, source) ? source : cell + kUp;
}

Cell GameChessLayer::getNextPos(Cell cell) const {
  return isConveyPos(cell) ? getConveyDest(cell) : cell + kDown;
}

bool GameChessLayer::isConveyPos(Cell cell) const { return portals_.contains(cell); }

bool GameChessLayer::isConveyDest(Cell cell) const {
  Cell source;
  return getStartPosConveyTo(cell, source);
}

// Without a portal the result is just a default Cell, so getNextPos asks isConveyPos first.
Cell GameChessLayer::getConveyDest(Cell source) const {
  const auto found = portals_.find(source);
  return found != portals_.end() ? found->second : Cell{};
}

bool GameChessLayer::getStartPosConveyTo(Cell destination, Cell& source) const {
  // Portals are keyed by their entrance, so finding one by its exit takes a search. On failure the
  // source stays untouched; getObjectFilledInto relies on that and presets it to the cell above.
  for (const auto& [from, to] : portals_) {
    if (to != destination) continue;
    source = from;
    return true;
  }
  return false;
}

// --- What effects hit

GameTile* GameChessLayer::getCrashElemOfPos(Cell cell) const {
  // A cover that effects cannot hit gives null instead of the piece beneath it.
  if (GameTop* cover = getTopOf(cell)) return cover->crashEffect ? cover : nullptr;
  GameObject* object = getObjectOf(cell);
  return object && object->isCrashEffectEnable() ? object : nullptr;
}

Tiles GameChessLayer::getElemOfLine(int y) const {
  Tiles targets;
  for (int x = 0; x < layerSize_.width; ++x) addTargetAt(*this, {x, y}, targets);
  return targets;
}

// A row here is vertical, with x fixed, while a line is horizontal.
Tiles GameChessLayer::getElemOfRow(int x) const {
  Tiles targets;
  for (int y = 0; y < layerSize_.height; ++y) addTargetAt(*this, {x, y}, targets);
  return targets;
}

Tiles GameChessLayer::getElemOfCross(Cell cell) const {
  Tiles targets;
  for (int x = 0; x < layerSize_.width; ++x)
    if (x != cell.x) addTargetAt(*this, {x, cell.y}, targets);
  // This loop includes the centre, which the first one skipped, so it is hit once. On a 5 by 5
  // board that makes at most 4 + 5 = 9 targets.
  for (int y = 0; y < layerSize_.height; ++y) addTargetAt(*this, {cell.x, y}, targets);
  return targets;
}

Tiles GameChessLayer::getElemOfDiagonal(Cell cell) const {
  // No two cells lie further apart: on a 9 by 7 board the reach is 8.
  return getElemOfDiagonal(cell, std::max(layerSize_.width, layerSize_.height) - 1);
}

Tiles GameChessLayer::getElemOfDiagonal(Cell cell, int reach) const {
  constexpr Cell kDiagonals[] = {{-1, 1}, {-1, -1}, {1, -1}, {1, 1}};
  Tiles targets;
  addTargetAt(*this, cell, targets);
  // Goes outwards ring by ring, so nearer targets come first. Steps past the edge are not filtered
  // here.
  for (int distance = 1; distance <= reach; ++distance)
    for (const Cell step : kDiagonals) addTargetAt(*this, cell + step * distance, targets);
  return targets;
}
