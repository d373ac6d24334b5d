#pragma once

#include <string>
#include <vector>

#include "Classes/splash/cell.h"

class GameManage;

struct PriorityCell {
  int priority;
  Cell cell;
};
// The cells whose ground has that property, the lowest values first.
std::vector<PriorityCell> readPriorities(const GameManage& board, const std::string& property);

struct AttackTarget {
  Cell cell;
  std::string element;
  friend auto operator<=>(const AttackTarget&, const AttackTarget&) = default;
};

// Where a boss throws things: on plain fruits without a cover. The map's "atkPriority" names the cells that
// he takes first, lowest first, and with a negative value those that he spares.
class AttackCells {
 public:
  AttackCells() = default;
  explicit AttackCells(const GameManage& board);

  bool hasTarget(const GameManage& board) const;
  // A cell of its own for each element, from left to right. When the map's cells are used up any fruit is
  // drawn; an element that gets none, or one that is taken, is left out.
  std::vector<AttackTarget> choose(const GameManage& board, const std::vector<std::string>& elements) const;

 private:
  std::vector<PriorityCell> mAttackCells;
  std::vector<Cell> mExcludedCells;
};
