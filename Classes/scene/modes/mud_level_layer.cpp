/*
 * Makes the hit points of all the mud on the board the size of the order, so two tiles with 3 and
 * 1 left count as 4, and serves the customer with each mud tile that is hit.
 */
#include "Classes/scene/modes/mud_level_layer.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/surfaces.h"
#include "Classes/scene/common/ui.h"

void MudLevelLayer::customerEnter() { addCustomer(windowSize().width + 100, 0.9f); }

int MudLevelLayer::countOrder() const {
  int layers = 0;
  for (const auto& mud : board().getGameTileList("surface")->all<Mud>()) layers += mud->getHp();
  return layers;
}

void MudLevelLayer::onCrash(CrashKind kind, GameTile* tile, const std::string& cause) {
  BaseGameLayer::onCrash(kind, tile, cause);
  // The base layer hears of every crash, even before there is a customer.
  if (customer && dynamic_cast<Mud*>(tile)) serve(*tile);
}

bool MudLevelLayer::isBestCrashDest(GameTile* tile) {
  const auto* piece = dynamic_cast<GameObject*>(tile);
  return piece && piece->isCrashRuleEnable() &&
         dynamic_cast<Mud*>(board().getGameTileOf("surface", piece->getPos()));
}
