#pragma once

#include <vector>

#include "Classes/game/processes/game_process.h"

// Keeps the processes of a board in the order of their turns, and knows whose turn it is.
class GProcessManager {
 public:
  void addProcess(GameProcess* process);
  void clearProcess();

  // Both go on to the first process that is enabled now; null when there is none.
  GameProcess* startProcess();
  GameProcess* nextProcess();
  GameProcess* currentProcess() const { return current_; }

 private:
  std::vector<engine::Held<GameProcess>> processes_;
  GameProcess* current_ = nullptr;
};

// The nine processes of a level, in the order in which they follow each move.
void addLevelProcesses(GProcessManager& manager, GameManage* board);
