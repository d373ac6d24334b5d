#include "host/board/autoplay.h"

#include <algorithm>
#include <utility>

#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"

namespace host {

// A hint only lists pieces. Its swap is the one that brings one of them closest to the others.
std::optional<Swap> hintedSwap(GameManage& board) {
  const GamePromper::Hints hints = board.getPromper()->getBestPrompts(1);
  if (hints.empty()) return std::nullopt;
  std::optional<Swap> best;
  std::ptrdiff_t mostMet = -1;
  for (const auto& piece : hints.front()) {
    for (const Cell step : {kUp, kDown, kLeft, kRight}) {
      const Swap swap{piece->getPos(), piece->getPos() + step};
      const auto met = std::ranges::count_if(hints.front(), [&](const auto& other) {
        return other != piece && (other->getPos() - swap.to).length() <= 1;
      });
      if (met <= mostMet || !board.canTouchSlideBy(piece.get(), step)) continue;
      if (!board.isSwapAble(piece.get(), board.getObjectOf(swap.to))) continue;
      best = swap;
      mostMet = met;
    }
  }
  return best;
}

// A touch makes the board check itself once more, so the drag has to wait until it is idle again.
void Autoplay::step(GameManage& board) {
  if (board.isLock() || board.getUpdateState() != GameManage::State::idle) return;
  if (const std::optional<Swap> swap = std::exchange(held_, std::nullopt)) {
    board.touchMove(board.middleOf(swap->to));
    board.touchEnd(board.middleOf(swap->to));
  } else if (const std::optional<Swap> hinted = hintedSwap(board)) {
    if (board.touchBegan(board.middleOf(hinted->from))) held_ = hinted;
  }
}

}  // namespace host
