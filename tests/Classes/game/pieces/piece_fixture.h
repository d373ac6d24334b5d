#pragma once

#include "Classes/splash/board_timings.h"
#include "engine/skeleton/skeleton.h"
#include "tests/board/board_fixture.h"

// A board whose pieces are hit one by one.
struct PieceTest : BoardTest {
  // The whole course of a crush, but no blast. What is emptied is not yet filled again.
  void hit(Cell cell, CrashKind kind = CrashKind::effect, const std::string& cause = "") {
    board->lock();
    board->crashFromChess(at(cell), DURATION_CRASH, kind, "", cause);
    seconds(DURATION_CRASH + 0.1f);
    board->unlock();
  }

  engine::Vec2 middleOf(Cell cell) const { return board->spritePositionAt(cell, GameManage::kMiddle); }
  std::string pictureAt(Cell cell) const {
    return board->getTypeByGid(board->getGidAt(board->getLayer("object"), cell));
  }
  engine::Skeleton* skeletonAt(Cell cell) const {
    return dynamic_cast<engine::Skeleton*>(at(cell)->paintNode());
  }
};
