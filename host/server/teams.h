#pragma once

#include "host/server/call.h"

// A team gathers, is started by its leader, and works through the stages of its task until it is finished or
// its time is up. A player stays with his last team until he enters another one.
namespace host::teams {

struct Team {
  int64_t id;
  int taskId;
  const Rules::TeamTask& task;
  std::string name;
  PlayerId leader;
  int members;
  int64_t deadline;  // 0 until it starts
  bool isFinished;
  int stage;                  // from 1
  std::vector<int> progress;  // towards each goal of the stage; always three

  bool hasStarted() const { return deadline != 0; }
  bool isOver(int64_t now) const { return isFinished || (hasStarted() && now >= deadline); }
  const Rules::TeamStage& currentStage() const { return task.stages[stage - 1]; }
};

std::optional<Team> find(const Call& call, int64_t id);
std::optional<Team> lastOf(const Call& call);     // the player's, also when it is over
std::optional<Team> currentOf(const Call& call);  // only when it is not

// Whether the player is in no team, and his tree is high enough for the task.
bool isFreeFor(const Call& call, const Rules::TeamTask& task);
bool mayJoin(const Call& call, const Team& team);
void join(const Call& call, int64_t team);
void leave(const Call& call);  // another member leads on; the last one ends the team

// Adds to the goals of the stage, and moves on when all are reached. Each member of a finished task gets
// its reward to collect.
void credit(const Call& call, Team& team, const std::vector<int>& amounts);

}  // namespace host::teams
