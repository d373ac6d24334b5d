/*
 * Takes a player into a level in two steps: openStartDialog() adds energy and opens the dialog,
 * then tapStart() presses its button and runs frames until the level shows.
 */
#include "bench/speed/roads.h"

#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/play/base_game_layer.h"
#include "logic/logic.h"

namespace speed {

void openStartDialog(Player& player, int level) {
  Logic::getInstance()->player.addEnegy(5);
  player.open(GameReadyLayer::create(level, 0, 0));
}

void tapStart(Player& player) {
  player.tapAt(Player::middleOf(player.node("btn_kaishi")));
  player.waitUntil("the level shows", [&player] { return player.showing<BaseGameLayer>() != nullptr; });
  player.frame();
}

}  // namespace speed
