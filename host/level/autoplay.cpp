/*
 * Plays a level by its own hints. A timer on the scene asks for the hinted swap four times a
 * second and performs it as a swipe through the engine's input, so the level receives it like a
 * player's touch. While the level is busy there is no swap, and the tick passes without effect.
 */
#include "host/level/autoplay.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/game_scene.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/input/touch.h"

namespace host {
namespace {

constexpr int kOwnFinger = 9;  // the mouse is 0

// A hint only lists pieces. Its swap is the one that brings one of them closest to the others.
std::optional<Swap> swapAmong(GameManage& board, const Objects& pieces) {
  std::optional<Swap> best;
  // Below zero, so that a swap that meets no other piece can still be chosen.
  std::ptrdiff_t mostMet = -1;
  for (const auto& piece : pieces) {
    for (const Cell step : {kUp, kDown, kLeft, kRight}) {
      const Swap swap{piece->getPos(), piece->getPos() + step};
      // Counts the other pieces in the target cell or directly beside it. With pieces at (0,0),
      // (2,0) and (1,1), moving the last to (1,0) meets 2.
      const auto met = std::ranges::count_if(pieces, [&](const auto& other) {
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

}  // namespace

std::optional<Swap> hintedSwap(BaseGameLayer& level) {
  if (!level.waitsForMove()) return std::nullopt;
  GameManage& board = level.board();
  const GamePromper::Hints hints = board.getPromper()->getBestPrompts(1);
  if (const std::optional<Swap> swap = hints.empty() ? std::nullopt : swapAmong(board, hints.front()))
    return swap;
  // Without a hint, or when the board accepts no swap from it, any piece of the object layer may
  // move.
  return swapAmong(board, board.getGameTileList("object")->all<GameObject>());
}

void swipe(const BaseGameLayer& level, Swap swap) {
  engine::Input& input = engine::Input::get();
  input.touch(engine::TouchPhase::began, kOwnFinger, level.convertTileToLayerPos(swap.from));
  input.touch(engine::TouchPhase::moved, kOwnFinger, level.convertTileToLayerPos(swap.to));
  input.touch(engine::TouchPhase::ended, kOwnFinger, level.convertTileToLayerPos(swap.to));
}

void addAutoplay(engine::Node& scene) {
  scene.schedule("autoplay", engine::TimerPlan::every(0.25f), [](float) {
    // Ending a tutorial takes up the whole tick; a move comes with a later one.
    if (FTUEManager::getInstance()->isDoingFTUE()) return FTUEManager::getInstance()->finishFTUE(true);
    BaseGameLayer* level = GameScene::playLayer();
    const std::optional<Swap> swap = level ? hintedSwap(*level) : std::nullopt;
    if (swap) swipe(*level, *swap);
  });
}

}  // namespace host
