#pragma once

#include <vector>

#include "Classes/splash/layer_tiles.h"

// A raft: a cell that travels along a line of the map and back, with all that is on it.
class MoveGrid : public GameConveyor {
 public:
  using GameConveyor::GameConveyor;
  void onEnter() override;

  std::vector<Cell> getUnitMovePath() const;  // the steps of its next trip
  void move();                                // that trip is made

  int steps = 0;  // the player's moves between two trips; 0 is never

 private:
  std::vector<Cell> path;  // single steps, there and back
  size_t cursor = 0;
  int moves = 0;  // steps in one trip
};

// Swaps what is on it with the other one of its type.
class MagicGrid : public GameConveyor {
 public:
  using GameConveyor::GameConveyor;
  void onEnter() override;

  int steps = 1;  // the player's moves between two swaps; 0 is never
};
