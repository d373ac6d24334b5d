/*
 * Moves waiting fruit, diamonds and lives from Logic to the player, resetting each waiting amount
 * before it is added so that a repeated call doesn't add it again.
 */
#include "logic/credits.h"

#include <algorithm>
#include <limits>

#include "framework/names/items.h"
#include "logic/logic.h"

void creditFruit(Logic& logic) {
  const int fruit = logic.getStageFruit();
  logic.setStageFruit(0);
  if (fruit <= 0) return;
  // The upper limit keeps the cast within int. With the privilege 50 fruit become 52, while the
  // statistics are told 50.
  const double privileged =
      std::min<double>(static_cast<float>(fruit) * 1.05f, std::numeric_limits<int>::max());
  logic.addfruit(Logic::isAliPrivilege() ? static_cast<int>(privileged) : fruit, false);
  logic.up_bonus_tool(Item::fruit, fruit, 0, "");
}

void creditDiamonds(Logic& logic) {
  const int diamonds = logic.getTmpDiamondAdd();
  if (diamonds < 1) return;
  logic.setTmpDiamondAdd(0);
  logic.addcoin(Item::diamond, diamonds);
  logic.saveplayer();
}

void creditLives(Logic& logic) {
  const int lives = logic.getStageEnegy();
  if (lives < 1) return;
  logic.setStageEnegy(0);
  logic.addenegy(lives);
}

void creditAll(Logic& logic) {
  creditFruit(logic);
  creditDiamonds(logic);
  creditLives(logic);
}
