#pragma once

#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "Classes/splash/game_chess_layer.h"

// Boards as text, so that a test reads as a picture:
//
//   {.object = {"R G .",
//               "# c B"},
//    .legend = {{'c', "obstacle_06_01"}}}
//
// The upper row comes first, spaces mean nothing, and the lower left cell is (0, 0). Always known are
//
//   R G B Y P O   the plain fruits 01 to 06      *   the rainbow piece     ?   a random fruit
//   X             bricks                         .   nothing               #   a hole: no ground either
using Rows = std::vector<std::string>;
using Legend = std::map<char, std::string>;  // letter to type name

// An object of the map. It lies on its cell with the cell's size, unless it says otherwise.
struct MapObject {
  std::string group;
  Cell cell;
  std::map<std::string, std::string> properties{};
  std::string tile{};        // a type name: the object shows that tile, and so has a "gid"
  std::vector<Cell> line{};  // it is a line from the middle of its cell through the middles of these
  Cell until = cell;     // another cell: it is a rectangle from the middle of its own to the middle of that
  engine::Vec2 shift{};  // pixels by which it is moved
};
MapObject wall(Cell a, Cell b);  // between two neighbours
MapObject portal(Cell source, Cell destination);
MapObject basket(Cell cell);  // collects chestnuts

struct BoardText {
  Rows object;
  Rows top{};
  Rows surface{};  // roads: a type name may be followed by ways in which it is open, "surface_06_01 1,0"
  Rows surfacecollect{};
  Rows conveyor{};  // '.' is plain ground here
  Legend legend{};
  std::vector<MapObject> objects{};
  std::vector<std::string> withoutLayers{};  // a map has all layers, but for these

  // The level's elements.
  std::vector<std::string> elements{"fruit_01_01", "fruit_02_01", "fruit_03_01",
                                    "fruit_04_01", "fruit_05_01", "fruit_06_01"};
  // What comes in, letter by letter and then again from the start. With "" nothing does: empty cells stay
  // empty.
  std::string refill{};
};

// These two throw std::invalid_argument for an unknown letter or type and for ragged rows.
std::string typeOfLetter(char letter, const Legend& legend);
// The map file, with the game's own tile sets. It must lie in TileMap/.
std::string mapFileOf(const BoardText& text);

// One layer of a board in the same letters, with single spaces between them; '!' for a type that has none.
Rows rowsOf(const GameChessLayer& board, const std::string& layer, const Legend& legend);

inline void PrintTo(Cell cell, std::ostream* out) { *out << '(' << cell.x << ", " << cell.y << ')'; }
