/*
 * Gives pineapples and honeycombs their turn after a move. Both processes act on the topmost
 * pieces of their class, gathered before any of them changes. Pineapples lock the board whenever
 * there are any, combs only when one has spread.
 */
#include "Classes/game/processes/counting_processes.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/comb.h"
#include "Classes/game/pieces/pine_apple.h"
#include "Classes/game/processes/topmost.h"
#include "Classes/splash/board_timings.h"

namespace {

constexpr char kHoney[] = "top_03_01";
constexpr float kSpreadTime = 0.5f;

void coverNeighbours(GameManage& board, Cell comb) {
  for (const Cell step : kEightNeighbours) {
    const Cell cell = comb + step;
    // Honey needs ground and a free top layer, so holes and covered cells are left out.
    if (board.getConveyorOf(cell) && !board.getTopOf(cell)) board.insertGameTile(cell, kHoney);
  }
}

}  // namespace

bool PineAppleProcess::isEnable() const { return anyTopmost<PineApple>(*board); }

bool PineAppleProcess::handle() {
  const auto pineapples = allTopmost<PineApple>(*board);
  if (pineapples.empty()) return false;
  for (const engine::Held<PineApple>& pineapple : pineapples) pineapple->onStepOver();
  board->lockFor("PineApple", DURATION_CRASH);
  return true;
}

bool CombProcess::isEnable() const { return anyTopmost<Comb>(*board); }

bool CombProcess::handle() {
  bool anySpread = false;
  for (const engine::Held<Comb>& comb : allTopmost<Comb>(*board)) {
    if (board->getTopOf(comb->getPos())) continue;  // a neighbour has just covered it
    // Tested before growing, so a comb that becomes full now spreads on a later turn at the
    // earliest. One that spreads starts again empty.
    if (!comb->isFull()) {
      comb->grow();
      continue;
    }
    coverNeighbours(*board, comb->getPos());
    comb->reset();
    anySpread = true;
  }
  if (anySpread) board->lockFor("checkComb", kSpreadTime);
  return anySpread;
}
