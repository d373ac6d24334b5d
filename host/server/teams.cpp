/*
 * Reads teams from the database and writes their changes back. The caller's team is found through
 * his row in members; once over, it still counts as his last but not as his current one. Joining
 * first takes him out of it, which may pass its lead on or delete it. credit changes both the Team
 * it is given and its row.
 */
#include "host/server/teams.h"

#include "framework/numbers.h"

namespace host::teams {

std::optional<Team> find(const Call& call, int64_t id) {
  const json row = call.db.row(
      "SELECT *, (SELECT count(*) FROM members WHERE team = ?1) AS members FROM teams WHERE id = ?1", {id});
  if (row.is_null()) return std::nullopt;
  // The tables may have changed since it was founded.
  const auto task = call.rules.teamTasks.find(row["task"]);
  // A team whose task is gone, or has fewer stages than the team has reached, counts as no team;
  // currentStage would read past the stages.
  if (task == call.rules.teamTasks.end() || row["stage"] > task->second.stages.size()) return std::nullopt;
  std::vector<int> progress = countsOf(row["progress"], '#');
  // credit writes to progress at the place of each goal, so there must be a number even where the
  // row has fewer.
  progress.resize(3);
  return Team{.id = id,
              .taskId = task->first,
              .task = task->second,
              .name = row["name"],
              .leader = row["leader"],
              .members = row["members"],
              .deadline = row["deadline"],
              .isFinished = row["finished"] != 0,
              .stage = row["stage"],
              .progress = progress};
}

std::optional<Team> lastOf(const Call& call) {
  return find(call, call.db.number("SELECT team FROM members WHERE player = ?1", {call.me}));
}

std::optional<Team> currentOf(const Call& call) {
  const std::optional<Team> team = lastOf(call);
  return team && !team->isOver(call.now) ? team : std::nullopt;
}

bool isFreeFor(const Call& call, const Rules::TeamTask& task) {
  return !currentOf(call) &&
         call.db.number("SELECT treelv FROM players WHERE id = ?1", {call.me}) >= task.treeLevel;
}

bool mayJoin(const Call& call, const Team& team) {
  return !team.hasStarted() && team.members < team.task.members && isFreeFor(call, team.task);
}

void join(const Call& call, int64_t team) {
  leave(call);
  call.db.change("INSERT INTO members (player, team) VALUES (?1, ?2)", {call.me, team});
  call.db.change("DELETE FROM team_invitations WHERE player = ?1 AND team = ?2", {call.me, team});
}

void leave(const Call& call) {
  const int64_t team = call.db.number("DELETE FROM members WHERE player = ?1 RETURNING team", {call.me});
  // The caller's row is already gone, so he can't follow himself as leader. The largest share
  // comes first, and with equal shares the lowest id.
  const PlayerId next = call.db.number(
      "SELECT player FROM members WHERE team = ?1 ORDER BY share DESC, player LIMIT 1", {team});
  if (next == 0)
    call.db.change("DELETE FROM teams WHERE id = ?1", {team});
  else
    call.db.change("UPDATE teams SET leader = ?3 WHERE id = ?1 AND leader = ?2", {team, call.me, next});
}

void credit(const Call& call, Team& team, const std::vector<int>& amounts) {
  const std::vector<int> goals = call.rules.goalsOf(team.currentStage());
  bool isStageDone = true;
  for (size_t i = 0; i < goals.size(); ++i) {
    const int goal = std::max(goals[i], 0);
    team.progress[i] = sumWithin(team.progress[i], i < amounts.size() ? amounts[i] : 0, 0, goal);
    isStageDone = isStageDone && team.progress[i] == goal;
  }
  // In a task of three stages, stage 2 moves on to 3 with its progress back at 0; stage 3 finishes
  // the team and keeps its progress.
  if (isStageDone && team.stage < std::ssize(team.task.stages)) {
    team.stage += 1;
    std::ranges::fill(team.progress, 0);
  } else if (isStageDone) {
    team.isFinished = true;
    call.db.change(
        "INSERT INTO finished_tasks (player, task) SELECT player, ?2 FROM members WHERE team = ?1 "
        "ON CONFLICT DO UPDATE SET times = times + 1",
        {team.id, team.taskId});
  }
  call.db.change("UPDATE teams SET stage = ?2, progress = ?3, finished = ?4 WHERE id = ?1",
                 {team.id, team.stage, joinNumbers(team.progress, '#'), team.isFinished});
}

}  // namespace host::teams
