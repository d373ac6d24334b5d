#pragma once

#include "Classes/game/processes/game_process.h"
#include "tests/board/board_fixture.h"

// A board on which the test gives processes their turns.
class ProcessTest : public BoardTest {
 public:
  // What handle() says. The turn has only just begun.
  template <class Process>
  bool start() {
    process_ = Process::create(board.get());
    EXPECT_TRUE(process_->isEnable());
    const bool started = process_->handle();
    EXPECT_EQ(board->getGameRecord()->getLock(), started);
    return started;
  }

  // Until the frame in which the process unlocks the board. Gives the seconds.
  float finish() {
    const int first = frame;
    while (board->getGameRecord()->getLock() && frame < first + 600) frames(1);
    EXPECT_FALSE(board->getGameRecord()->getLock()) << "the board stays locked";
    expectNothingStray();
    return static_cast<float>(frame - first) * kFrame;
  }

  // A whole turn on a board on which nothing falls.
  template <class Process>
  bool turn() {
    const bool started = start<Process>();
    finish();
    return started;
  }

  void loadStill(const BoardText& text) {
    load(text);
    board->unscheduleUpdate();
  }

  std::string pictureAt(Cell cell, const std::string& layer = "object") const {
    return board->getTypeByGid(board->getGidAt(board->getLayer(layer), cell));
  }

  // Each tile is listed at its own cell, on the ground, and shown there; nothing else is shown.
  void expectNothingStray() const {
    for (const char* name : {"conveyor", "surface", "surfacecollect", "object", "top"}) {
      engine::TileLayer* layer = board->getLayer(name);
      if (!layer) continue;
      int tiles = 0, paintNodes = 0;
      for (int tag = 0; tag < layer->columns() * layer->rows(); ++tag) {
        const Cell cell = board->tag2Pos(tag);
        const GameTile* tile = board->getGameTileOf(name, cell);
        if (!tile) continue;
        SCOPED_TRACE(tile->getType() + " at " + testing::PrintToString(cell));
        ++tiles;
        EXPECT_EQ(tile->getPos(), cell);
        EXPECT_TRUE(board->getConveyorOf(cell));
        EXPECT_EQ(tile->getSprite(), layer->spriteAt(cell.x, board->iPos2TilePos(cell).y));
        expectOn(cell, *tile->getSprite());
        if (!tile->paintNode()) continue;
        ++paintNodes;
        expectOn(cell, *tile->paintNode());
      }
      EXPECT_EQ(layer->childCount(), tiles) << name;
      if (const engine::Node* paint = board->getPaintLayer(name)) {
        EXPECT_EQ(paint->childCount(), paintNodes) << name;
      }
    }
  }

 private:
  void expectOn(Cell cell, const engine::Node& node) const {
    constexpr float kShake = 3.5f;
    EXPECT_LT(node.position().distanceTo(board->spritePositionAt(cell, node.anchor())), kShake);
  }

  engine::Held<GameProcess> process_;
};

using Reports = std::vector<std::string>;
inline constexpr float kAboutAFrame = 0.02f;
