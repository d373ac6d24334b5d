/*
 * Reads and writes the wait as JSON and starts it from Logic's clock and its player's tree level.
 */
#include "net/records/tree_up_info.h"

#include "logic/logic.h"

READS_ITS_FIELDS(TreeUpInfo)
WRITES_ITS_FIELDS(TreeUpInfo)

void TreeUpInfo::reSet() {
  constexpr int kWait = 172800;
  treeUpTime = static_cast<int>(Logic::getInstance()->getAutotime() + kWait);
  treeUpLevel = Logic::getInstance()->player.getTreeLv();
}
