/*
 * Loads the tree levels and gives each its range of game levels by adding up the counts of the
 * rows, so their order matters.
 */
#include "Classes/config/config_tree.h"

void CfgTreeinfo::init(const table::Cells& cells) { fields::readRow(*this, cells); }

bool ConfigTree::loadData() {
  int stage = 1;
  for (CfgTreeinfo& level : table::readList<CfgTreeinfo>("config/ConfigTree.csv")) {
    // Counts of 10 and 15 in the first two rows give the ranges 1 to 10 and 11 to 25.
    level.stageA = stage;
    stage += level.numb;
    level.stageB = stage - 1;
    add(level.lv, std::move(level));
  }
  return true;
}

int ConfigTree::getMaxStageByLv(int lv) const {
  const CfgTreeinfo* level = find(lv);
  return level ? level->stageB : 0;
}
