/*
 * Moves the ladybugs one step each and collects those already at the top. All swaps are made on
 * the board first, and travelled adds up how far each piece has to be shown moving. Only then do
 * the animations start, one for each cell involved, so a piece pushed twice makes a single move.
 */
#include "Classes/game/processes/laybug_process.h"

#include <map>

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/lady_bug.h"
#include "Classes/game/processes/placing.h"
#include "Classes/game/processes/topmost.h"
#include "engine/stage/actions.h"

namespace {

constexpr float kCrawlTime = 0.66f;
constexpr float kSwell = 1.25f;

void collect(GameManage& board, LadyBug* ladybug) {
  // Reported first, while the ladybug is still on the board.
  if (CrashDelegate* delegate = board.getCrashDelegate())
    delegate->onMessage(BoardMessage::ladybugAtTop, 0, 0, ladybug);
  discardTile(board, ladybug);
}

void showCrawl(GameObject& piece, engine::Vec2 offset) {
  if (engine::Node* paint = piece.paintNode()) {
    engine::Action* swell = engine::scaleBy(kCrawlTime / 2, kSwell);
    // Grows to 1.25 times its size in 0.33 seconds and shrinks back in the same time, ending with
    // the crawl.
    engine::Action* bounce = engine::sequence({swell, swell->reverse()});
    paint->run(engine::together({engine::moveBy(kCrawlTime, offset), bounce}));
  }
  piece.getSprite()->run(engine::moveBy(kCrawlTime, offset));
}

}  // namespace

bool LaybugProcess::isEnable() const { return anyTopmost<LadyBug>(*board); }

bool LaybugProcess::handle() {
  // By the cell on which a piece stands now, how far it has come: two ladybugs may push the same one.
  std::map<Cell, Cell> travelled;
  for (const engine::Held<LadyBug>& ladybug : allTopmost<LadyBug>(*board)) {
    if (!ladybug->canTouch()) continue;
    const Cell from = ladybug->getPos();
    if (board->isTopPos(from)) {
      collect(*board, ladybug.get());
      continue;
    }
    const Cell step = board->getLadyBugOffset(ladybug.get());
    if (step == kNoStep) continue;
    const Cell to = from + step;
    board->swapObject(ladybug.get(), board->getObjectOf(to));
    // A piece pushed from (3, 5) to (2, 5) has come (-1, 0). If a second ladybug then steps by (0,
    // 1) from (2, 4), the piece lands there with (-1, -1) in all.
    travelled[from] = travelled[to] - step;
    travelled[to] = step;
  }
  // Collecting alone takes no time, so the board isn't locked for it.
  if (travelled.empty()) return false;

  for (const auto& [cell, steps] : travelled)
    if (GameObject* piece = board->getObjectOf(cell)) showCrawl(*piece, board->getPositionAt(steps));
  board->lockFor("checkLadyBug", kCrawlTime);
  return true;
}
