/*
 * Gives tests a board made from a text or a whole map file, with what it logs collected in one
 * string. load turns the text into a file, loadFile has the board read it, and rows writes a layer
 * back with the same legend, so input and result can be compared as text. A factory passed in has
 * to live as long as the board, as TellingFactory shows: its pieces report into its list until
 * they are destroyed.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "tests/board/board_text.h"
#include "tests/engine/stage/stage_fixture.h"
#include "tests/framework/data_folder.h"

// A board without rules and off the stage: nothing happens on it but what the test does.
class PlainBoardTest : public engine::StageTest {
 public:
  PlainBoardTest() {
    engine::setLogSink([this](const engine::LogLine& line) { logged += line.text + '\n'; });
  }
  ~PlainBoardTest() override {
    // The board goes first, while logged and the sink are still there for what its end may log.
    // Left to the members, logged would be destroyed before the board.
    board = nullptr;
    engine::drainAutoreleased();
    engine::setLogSink({});
  }

  // After both, only the board holds its tiles.
  void load(const BoardText& text, BaseFactory* factory = nullptr) {
    // Kept for rows, which needs the same letters to write the board back.
    legend = text.legend;
    loadFile(mapFileOf(text), factory);
  }
  void loadFile(const std::string& content, BaseFactory* factory = nullptr) {
    folder.put("TileMap/plain.tmx", content);
    // Null when the file makes no board; rows and pictureAt may not be called then.
    board = GameChessLayer::createWithTMXFile("TileMap/plain.tmx", factory);
    engine::drainAutoreleased();
  }

  Rows rows(const std::string& layer = "object") const { return rowsOf(*board, layer, legend); }
  // Goes by the tile number in the layer and gives the full type, so it needs no letter in the
  // legend.
  std::string pictureAt(Cell cell, const std::string& layer = "object") const {
    return board->getTypeByGid(board->getGidAt(board->getLayer(layer), cell));
  }

  DataFolder folder;
  engine::Held<GameChessLayer> board;
  Legend legend;
  std::string logged;
};

// Makes pieces that tell of their life and have a paint node, but no rainbow piece.
class TellingFactory final : public BaseFactory {
 public:
  std::vector<std::string> told;

  GameObject* createObject(Cell cell, engine::Sprite* sprite, const Properties& properties) override {
    // Null tells the board that there is no piece, and the cell stays empty.
    if (engine::valueAt(properties, "type").asText() == "fruit_11_01") return nullptr;
    return new Piece(told, cell, sprite, properties);
  }
  GameConveyor* createConveyor(Cell cell, engine::Sprite* sprite, const Properties& properties) override {
    return new GameConveyor(cell, sprite, properties);
  }
  GameSurface* createSurface(Cell, engine::Sprite*, const Properties&) override { return nullptr; }
  GameSurface1* createSurface1(Cell, engine::Sprite*, const Properties&) override { return nullptr; }
  GameTop* createTop(Cell, engine::Sprite*, const Properties&) override { return nullptr; }

 private:
  struct Piece : GameObject {
    Piece(std::vector<std::string>& list, Cell cell, engine::Sprite* sprite, const Properties& properties)
        : GameObject(cell, sprite, properties), told(list) {}
    ~Piece() override { tell("goes"); }
    // Reports only properties set in the map, so pieces without any stay silent.
    void loadCustomProperty(const Properties& own) override {
      if (!own.empty()) tell("reads " + engine::valueAt(own, "num").asText());
    }
    engine::Node* createPaintNode() override { return engine::Node::create(); }
    // Tells the two cases apart because the paint node has to be there before the piece enters.
    void onEnter() override { tell(paintNode() ? "enters" : "enters unpainted"); }
    void onExit() override { tell("exits"); }
    void tell(const std::string& what) const { told.push_back(getTileType().kind() + ' ' + what); }
    // A reference to the list of the factory, which is why tell can be const and still add to it.
    std::vector<std::string>& told;
  };
};
