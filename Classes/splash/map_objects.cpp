/*
 * Turns the coordinates of map objects into places and cells of the board.
 */
#include "Classes/splash/map_objects.h"

engine::Vec2 placeOf(const engine::ValueMap& object) {
  return {engine::valueAt(object, "x").asFloat(), engine::valueAt(object, "y").asFloat()};
}

std::vector<Cell> cellsAlong(const GameChessLayer& board, const engine::ValueMap& line) {
  std::vector<Cell> cells;
  for (const engine::Value& point : engine::valueAt(line, "polylinePoints").asList()) {
    const engine::Vec2 offset = placeOf(point.asMap());  // its y points down
    // A line at y 100 with a point at y 30 gives a place at y 70.
    cells.push_back(board.postion2Pos(placeOf(line) + engine::Vec2{offset.x, -offset.y}));
  }
  return cells;
}
