/*
 * Picks the cells that a boss throws at. The constructor reads the ground's priorities once and
 * splits them into cells to prefer and cells to spare; choose then works on copies of the
 * preferred ones and on the board's present fruits, so one AttackCells serves any number of
 * volleys.
 */
#include "Classes/scene/modes/attack_cells.h"

#include <algorithm>

#include "Classes/game/game_manage.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/play/board_pieces.h"

std::vector<PriorityCell> readPriorities(const GameManage& board, const std::string& property) {
  std::vector<PriorityCell> cells;
  for (int x = 0; x < board.getLayerSize().width; ++x) {
    for (int y = 0; y < board.getLayerSize().height; ++y) {
      const engine::Value& value = engine::valueAt(board.getPropertiesOf("ground", {x, y}), property);
      if (!value.isNull()) cells.push_back({value.asInt(), {x, y}});
    }
  }
  // Stable, so cells of equal priority stay in the order of the scan, column by column.
  std::ranges::stable_sort(cells, {}, &PriorityCell::priority);
  return cells;
}

AttackCells::AttackCells(const GameManage& board) {
  for (const PriorityCell& entry : readPriorities(board, "atkPriority"))
    entry.priority < 0 ? mExcludedCells.push_back(entry.cell) : mAttackCells.push_back(entry);
}

bool AttackCells::hasTarget(const GameManage& board) const {
  return !getNormalFruitTiles(board, mExcludedCells).empty();
}

std::vector<AttackTarget> AttackCells::choose(const GameManage& board,
                                              const std::vector<std::string>& elements) const {
  std::vector<PriorityCell> named = mAttackCells;
  std::erase_if(named, [&board](const PriorityCell& entry) {
    return !GameManage::isBaseFruit(board.getObjectOf(entry.cell)) || board.getTopOf(entry.cell);
  });
  Tiles fruits = getNormalFruitTiles(board, mExcludedCells);

  std::vector<AttackTarget> targets;
  for (const std::string& element : elements) {
    if (!named.empty()) {
      // Draws among the lowest priority only: with 1, 1, 2 the first two cells are candidates, and
      // 2 has its turn once both are gone.
      const auto lowest = std::ranges::count(named, named.front().priority, &PriorityCell::priority);
      targets.push_back({takeAny(named, static_cast<size_t>(lowest)).cell, element});
    } else if (!fruits.empty()) {
      const Cell cell = takeAny(fruits, fruits.size())->getPos();
      // The fruits can still include a preferred cell that was used above, hence the check.
      if (std::ranges::count(targets, cell, &AttackTarget::cell) == 0) targets.push_back({cell, element});
    }
  }
  std::ranges::sort(targets);
  return targets;
}
