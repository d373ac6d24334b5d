/*
 * Hands out the turns of a board's processes in the order in which they were added. startProcess
 * searches from the beginning and nextProcess from behind the current one. Both ask isEnable at
 * the moment of the call, so a process is judged by what the earlier ones have left on the board.
 */
#include "Classes/game/processes/process_manager.h"

#include <algorithm>

#include "Classes/game/processes/convey_process.h"
#include "Classes/game/processes/counting_processes.h"
#include "Classes/game/processes/laybug_process.h"
#include "Classes/game/processes/recolouring_processes.h"
#include "Classes/game/processes/spreading_processes.h"
#include "Classes/game/processes/tree_process.h"

namespace {

bool isEnabled(const engine::Held<GameProcess>& process) { return process->isEnable(); }

}  // namespace

void GProcessManager::addProcess(GameProcess* process) {
  if (process) processes_.emplace_back(process);
}

void GProcessManager::clearProcess() {
  // This pointer owns nothing, so it must not outlast the list that holds the processes.
  current_ = nullptr;
  processes_.clear();
}

GameProcess* GProcessManager::startProcess() {
  const auto first = std::find_if(processes_.begin(), processes_.end(), isEnabled);
  if (first == processes_.end()) return nullptr;
  return current_ = first->get();
}

GameProcess* GProcessManager::nextProcess() {
  // Without a current process the search ends at once and gives null, so a round can only be
  // opened by startProcess.
  auto next = std::find(processes_.begin(), processes_.end(), current_);
  if (next != processes_.end()) next = std::find_if(next + 1, processes_.end(), isEnabled);
  return current_ = next == processes_.end() ? nullptr : next->get();
}

// The order of these calls is the order of play: belts have moved the pieces before anything else
// acts on them, and ladybugs crawl last.
void addLevelProcesses(GProcessManager& manager, GameManage* board) {
  manager.addProcess(ConveyProcess::create(board));
  manager.addProcess(HuanseqiProcess::create(board));
  manager.addProcess(JuicepotProcess::create(board));
  manager.addProcess(TreeProcess::create(board));
  manager.addProcess(PineAppleProcess::create(board));
  manager.addProcess(NiguaiProcess::create(board));
  manager.addProcess(GuojiangProcess::create(board));
  manager.addProcess(CombProcess::create(board));
  manager.addProcess(LaybugProcess::create(board));
}
