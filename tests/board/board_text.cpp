/*
 * Translates between boards drawn in letters and the game's own form, in both directions. For a
 * map file, MapWriter fixes the size from the object rows, then writes tile sets, layers and
 * object groups into one stream. Each letter becomes a type name through the legends and then an
 * id through a shipped sample map, whose tile sets are written with the same first ids. rowsOf()
 * reads a live board back into letters, so a test can compare it with a drawing. A writer serves
 * for one write(), because its stream keeps what was written.
 */
#include "tests/board/board_text.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/tilemap/map_file.h"

namespace {

constexpr float kTileSide = 90;
constexpr char kNothing = '.';
constexpr char kHole = '#';

const Legend kKnownLetters{{'R', "fruit_01_01"}, {'G', "fruit_02_01"},  {'B', "fruit_03_01"},
                           {'Y', "fruit_04_01"}, {'P', "fruit_05_01"},  {'O', "fruit_06_01"},
                           {'*', "fruit_11_01"}, {'?', "random_01_01"}, {'X', "obstacle_11_01"}};

// Any shipped map tells the tile sets and their ids.
const engine::MapFile& sampleMap() {
  // Read at the first call and then kept, as gidOf() needs it for cell after cell.
  static const engine::MapFile map = engine::readMapFile("TileMap/main_01.tmx").value();
  return map;
}

// The type name, and for a road the ways in which it is open.
std::string fullNameOf(const engine::ValueMap& tile) {
  std::string name = engine::valueAt(tile, "type").asText();
  for (const auto& [key, way] : tile)
    if (key.starts_with("direction")) name += ' ' + way.asText();
  return name;
}

int gidOf(const std::string& type) {
  // The added spaces make whole words match: "fruit_01_01" doesn't find "fruit_01_011". A road
  // named without ways gets the first id of its type, whatever its ways.
  for (const auto& [gid, tile] : sampleMap().tileProperties)
    if ((fullNameOf(tile) + ' ').starts_with(type + ' ')) return gid;
  throw std::invalid_argument("no tile set has \"" + type + '"');
}

char letterOf(const std::string& type, const Legend& legend) {
  // A live tile's type tells no ways, so those in the legend are cut off first. If two letters
  // stand for one road type, the first in the legend is shown for both.
  for (const auto& [letter, name] : legend)
    if (name.substr(0, name.find(' ')) == type) return letter;
  // A known letter that the legend uses for something else is passed over. With {'X',
  // "obstacle_06_01"} a brick comes out as '!' and not as a misleading 'X'.
  for (const auto& [letter, name] : kKnownLetters)
    if (name == type && !legend.contains(letter)) return letter;
  return '!';
}

std::string textOf(Cell cell) { return std::to_string(cell.x) + ',' + std::to_string(cell.y); }

Rows withoutSpaces(Rows rows) {
  for (std::string& row : rows) std::erase(row, ' ');
  return rows;
}

class MapWriter {
 public:
  explicit MapWriter(const BoardText& text) : text_(text), pieces_(withoutSpaces(text.object)) {
    if (pieces_.empty() || pieces_.front().empty()) throw std::invalid_argument("a board needs object rows");
    width_ = static_cast<int>(pieces_.front().size());
    height_ = static_cast<int>(pieces_.size());
    // Only now are width_ and height_ known, so this second reading can refuse ragged rows. "R G
    // ." over "# c B" gives 3 by 2.
    pieces_ = lettersOf("object", text.object);
  }

  std::string write() {
    out_ << "<map orientation='orthogonal' width='" << width_ << "' height='" << height_ << "' tilewidth='"
         << kTileSide << "' tileheight='" << kTileSide << "'>\n";
    // The first ids must be those of the sample map, or the ids from gidOf() would point at other
    // tiles.
    for (const auto& set : sampleMap().tileSets)
      out_ << "<tileset firstgid='" << set->firstId << "' source='" << set->name << ".tsx'/>\n";
    writeLayer("conveyor", "conveyor", text_.conveyor);
    writeLayer("surface", "surface", text_.surface);
    writeLayer("surfacecollect", "surfacecollect", text_.surfacecollect);
    writeLayer("object", "elem", text_.object);
    writeLayer("top", "top", text_.top);
    // Marks are given as objects, never as letters, so this layer is written with zeros only.
    writeLayer("mark", "mark", {});
    for (const auto& [name, objects] : groups()) {
      out_ << "<objectgroup name='" << name << "'>\n";
      for (const MapObject& object : objects) writeObject(object);
      out_ << "</objectgroup>\n";
    }
    out_ << "</map>\n";
    return out_.str();
  }

 private:
  Rows lettersOf(const std::string& layer, const Rows& rows) const {
    // A layer that isn't drawn becomes all '.', which for the conveyor layer means plain ground.
    if (rows.empty()) return Rows(height_, std::string(width_, kNothing));
    const Rows letters = withoutSpaces(rows);
    const auto fits = [this](const std::string& row) { return std::ssize(row) == width_; };
    if (std::ssize(letters) != height_ || !std::all_of(letters.begin(), letters.end(), fits))
      throw std::invalid_argument("the layer \"" + layer + "\" is not " + std::to_string(height_) +
                                  " rows of " + std::to_string(width_) + " letters");
    return letters;
  }

  int gidAt(const std::string& layer, char letter, char piece) const {
    if (letter == kHole) return 0;
    // The object rows decide where ground is missing: with "R #" and no conveyor rows, ground lies
    // under R and none at (1, 0). A hole need not be drawn twice.
    if (letter == kNothing) return layer == "conveyor" && piece != kHole ? gidOf("conveyor_01_01") : 0;
    const std::string type = typeOfLetter(letter, text_.legend);
    // Refused here, as a piece in the wrong layer would still have a valid id and the mistake
    // would show only later.
    if (TileType(type).layerName() != layer)
      throw std::invalid_argument(type + " does not belong in the layer \"" + layer + '"');
    return gidOf(type);
  }

  void writeLayer(const std::string& name, const char* tileSet, const Rows& rows) {
    if (std::count(text_.withoutLayers.begin(), text_.withoutLayers.end(), name)) return;
    out_ << "<layer name='" << name << "'>";
    writeProperties({{"tileset", tileSet}});
    out_ << "<data encoding='csv'>\n";
    // Rows stay in the order of the drawing, since both it and the file begin at the top.
    const Rows letters = lettersOf(name, rows);
    for (int row = 0; row < height_; ++row)
      for (int x = 0; x < width_; ++x)
        out_ << (row || x ? "," : "") << gidAt(name, letters[row][x], pieces_[row][x]);
    out_ << "\n</data></layer>\n";
  }

  std::map<std::string, std::vector<MapObject>> groups() const {
    std::map<std::string, std::vector<MapObject>> groups;
    const bool nothingComesIn = text_.refill.empty();
    if (nothingComesIn)
      for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x)
          groups["ground"].push_back({"ground", {x, y}, {{"fallType", "not"}}});
    // Of two objects on one cell the later one counts.
    for (MapObject object : text_.objects) {
      // This object replaces the default ground of its cell and so must stop the refill itself. A
      // "fallType" given by the test is kept.
      if (nothingComesIn && object.group == "ground") object.properties.try_emplace("fallType", "not");
      groups[object.group].push_back(object);
    }
    return groups;
  }

  // The file counts y down from the top, and places a tile by its lower edge, a rectangle by its upper one.
  void writeObject(const MapObject& object) {
    const bool isLine = !object.line.empty();
    const bool spansCells = object.until != object.cell;
    // Lines and rectangles over several cells start in the middle of a cell. From (0, 0) to (2, 1)
    // the corner is (45, 45) and the size 180 by 90; until has to lie to the right or above, or a
    // size would be negative.
    const float inset = isLine || spansCells ? kTileSide / 2 : 0;
    const engine::Vec2 corner = pixels(object.cell) + engine::Vec2{inset, inset} + object.shift;
    const engine::Vec2 size = pixels(isLine ? kNoStep : spansCells ? object.until - object.cell : Cell{1, 1});
    // On a map 2 cells high, an object of one cell at (0, 0) gets y = 180 - 90 = 90, but one that
    // shows a tile gets y = 180.
    const float edge = corner.y + (object.tile.empty() ? size.y : 0);

    out_ << "<object x='" << corner.x << "' y='" << pixels({0, height_}).y - edge << "' width='" << size.x
         << "' height='" << size.y << '\'';
    if (!object.tile.empty()) out_ << " gid='" << gidOf(object.tile) << '\'';
    out_ << '>';
    writeProperties(object.properties);
    if (isLine) {
      out_ << "<polyline points='0,0";
      // Points count from the start of the line with y downwards, so a step from (0, 0) to (0, 1)
      // is written as 0,-90.
      for (Cell cell : object.line)
        out_ << ' ' << pixels(cell - object.cell).x << ',' << pixels(object.cell - cell).y;
      out_ << "'/>";
    }
    out_ << "</object>\n";
  }

  void writeProperties(const std::map<std::string, std::string>& properties) {
    out_ << "<properties>";
    for (const auto& [name, value] : properties)
      out_ << "<property name='" << name << "' value='" << value << "'/>";
    out_ << "</properties>";
  }

  static engine::Vec2 pixels(Cell cell) {
    return engine::Vec2{static_cast<float>(cell.x), static_cast<float>(cell.y)} * kTileSide;
  }

  // Only a reference, so the drawing must outlive the writer. In mapFileOf() it does, as the
  // writer lasts for one expression.
  const BoardText& text_;
  Rows pieces_;
  int width_ = 0;
  int height_ = 0;
  std::ostringstream out_;
};

}  // namespace

MapObject wall(Cell a, Cell b) {
  // The order of the two cells doesn't matter. Between (0, 0) and (1, 0) the tile moves 45 pixels
  // to the right and covers 45 to 135, with the shared edge at 90 in its middle.
  const bool sideBySide = a.y == b.y;
  return {.group = "mark",
          .cell = std::min(a, b),
          .tile = sideBySide ? "mark_03_01" : "mark_03_02",
          .shift = sideBySide ? engine::Vec2{kTileSide / 2, 0} : engine::Vec2{0, kTileSide / 2}};
}

MapObject portal(Cell source, Cell destination) {
  return {
      .group = "mark", .cell = source, .properties = {{"toPos", textOf(destination)}}, .tile = "mark_01_01"};
}

MapObject basket(Cell cell) { return {.group = "mark", .cell = cell, .tile = "mark_02_01"}; }

std::string typeOfLetter(char letter, const Legend& legend) {
  // The test's legend comes first and may give a known letter a new meaning.
  for (const Legend* letters : {&legend, &kKnownLetters})
    if (const auto found = letters->find(letter); found != letters->end()) return found->second;
  throw std::invalid_argument(std::string("the letter '") + letter + "' is not in the legend");
}

std::string mapFileOf(const BoardText& text) { return MapWriter(text).write(); }

Rows rowsOf(const GameChessLayer& board, const std::string& layer, const Legend& legend) {
  const auto letterAt = [&](Cell cell) {
    const GameTile* tile = board.getGameTileOf(layer, cell);
    if (!tile) return board.getConveyorOf(cell) ? kNothing : kHole;
    const char letter = letterOf(tile->getType(), legend);
    // Plain ground without a letter of its own prints as '.', just as it is drawn.
    return letter == '!' && tile->getType().starts_with("conveyor_01") ? kNothing : letter;
  };
  Rows rows;
  // Cells count up from the bottom, so going down from the highest y puts the upper row first.
  for (int y = board.getLayerSize().height - 1; y >= 0; --y) {
    std::string& row = rows.emplace_back();
    for (int x = 0; x < board.getLayerSize().width; ++x) {
      if (x > 0) row += ' ';
      row += letterAt({x, y});
    }
  }
  return rows;
}
