/*
 * Checks in which order the manager hands out the level's processes and when it asks them whether
 * they have work. startProcess() begins a round and gives the first process with something to do,
 * and nextProcess() goes on from there until it returns null. Processes without work are passed
 * over.
 */
#include "Classes/game/processes/process_manager.h"

#include "Classes/game/processes/convey_process.h"
#include "Classes/game/processes/counting_processes.h"
#include "Classes/game/processes/laybug_process.h"
#include "Classes/game/processes/recolouring_processes.h"
#include "Classes/game/processes/spreading_processes.h"
#include "Classes/game/processes/tree_process.h"
#include "tests/Classes/game/processes/process_fixture.h"

namespace {

using ProcessManagerTest = ProcessTest;

// The cast gives null for a null pointer as well, so a round that ended too early fails the check
// instead of crashing.
template <class Process>
bool is(const GameProcess* process) {
  return dynamic_cast<const Process*>(process);
}

TEST_F(ProcessManagerTest, TheNineTakeTheirTurnsInOrder) {
  // The board has work for all nine at once, so none is passed over. The last column serves two of
  // them, with a belt and a colour changer under one fruit.
  load({.object = {"l c j m a t p R"},
        .surface = {". . . . . . . h"},
        .conveyor = {". . . . . . . <"},
        .legend = {{'l', "fruit_01_08"},
                   {'c', "obstacle_18_01"},
                   {'j', "obstacle_23_01"},
                   {'m', "obstacle_08_01"},
                   {'a', "obstacle_16_05"},
                   {'t', "obstacle_05_01"},
                   {'p', "obstacle_12_01"},
                   {'h', "surface_03_02"},
                   {'<', "conveyor_02_04"}}});
  GProcessManager manager;
  addLevelProcesses(manager, board.get());
  // Before startProcess() there is no round to go on with.
  EXPECT_FALSE(manager.nextProcess());

  EXPECT_TRUE(is<ConveyProcess>(manager.startProcess()));
  EXPECT_TRUE(is<HuanseqiProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<JuicepotProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<TreeProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<PineAppleProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<NiguaiProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<GuojiangProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<CombProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<LaybugProcess>(manager.nextProcess()));
  EXPECT_TRUE(is<LaybugProcess>(manager.currentProcess()));
  EXPECT_FALSE(manager.nextProcess());
  EXPECT_FALSE(manager.currentProcess());
}

TEST_F(ProcessManagerTest, EachIsAskedWhenItsTurnComesAndSeesNothingUnderCovers) {
  load({.object = {"a R G"}, .top = {"i . ."}, .legend = {{'a', "obstacle_16_05"}, {'i', "top_02_01"}}});
  GProcessManager manager;
  addLevelProcesses(manager, board.get());
  // The pineapple is the one piece that could ask for a turn, and the cover hides it.
  EXPECT_FALSE(manager.startProcess());

  board->insertObject({1, 0}, "obstacle_05_01");
  EXPECT_TRUE(is<TreeProcess>(manager.startProcess()));
  // This pineapple appears during the tree's turn and is still found, so the manager cannot
  // collect its list of processes at the start of the round.
  board->insertObject({2, 0}, "obstacle_16_05");
  EXPECT_TRUE(is<PineAppleProcess>(manager.nextProcess()));
  EXPECT_FALSE(manager.nextProcess());
}

}  // namespace
