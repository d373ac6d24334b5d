/*
 * Reads the price of the five-moves item and the player's means to pay afresh on each call, so
 * callers may ask again after a purchase.
 */
#include "Classes/scene/level_dialogs/more_moves.h"

#include "Classes/config/config_tool.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace more_moves {

const CfgToolInfo& item() { return *ConfigTool::getInstance()->getToolInfoById(Item::fiveMoves); }

bool canPayDiamonds() {
  return static_cast<float>(Logic::getInstance()->player.getDiamond()) >= item().getDiamond();
}

bool hasVoucher() { return Logic::getInstance()->gettoolnum(Item::firstRescue) == 1; }

}  // namespace more_moves
