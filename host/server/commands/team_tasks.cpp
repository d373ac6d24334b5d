// Teams and their tasks, as the game asks for them.

#include "framework/numbers.h"
#include "host/server/commands/commands.h"
#include "host/server/friends.h"
#include "host/server/teams.h"

namespace host {

namespace {

using teams::Team;
using Stage = Rules::TeamStage;

// Before the start this is the whole time of the task, afterwards what is left of it, and not less
// than 0. With a deadline of 5000 it gives 600 at 4400 and 0 at 5100.
int64_t secondsLeft(const Call& call, const Team& team) {
  return team.hasStarted() ? std::max<int64_t>(team.deadline - call.now, 0) : team.task.time;
}

json groupOf(const Call& call, const Team& team) {
  return {{"id", std::to_string(team.id)},
          {"name", team.name},
          {"max", team.task.members},
          {"numb", team.members},
          {"state", team.hasStarted() ? 1 : 0},
          {"time", secondsLeft(call, team)},
          {"leader", std::to_string(team.leader)}};
}

// The kind of the current stage decides which of the three progress fields is filled; the other
// two carry their zero values. A time or energy stage uses just the first number of the progress,
// while a level stage joins the whole list, so 2, 0 and 1 become "2#0#1".
json taskOf(const Call& call, const Team& team) {
  const Stage::Kind kind = team.currentStage().kind;
  return {{"id", team.taskId},
          {"subid", team.stage},
          {"gid", std::to_string(team.id)},
          {"time", secondsLeft(call, team)},
          {"ptime", kind == Stage::time ? team.progress[0] : 0},
          {"pjx", kind == Stage::energy ? team.progress[0] : 0},
          {"pstage", kind == Stage::level ? joinNumbers(team.progress, '#') : "0#0#0"}};
}

// Reads the team from the database again, so the reply shows what the handler has just changed,
// such as a new member or credited progress. The id must belong to an existing team: value()
// throws when find gives none.
json teamReply(const Call& call, int outcome, int64_t id) {
  const Team team = teams::find(call, id).value();
  return {{"result", outcome}, {"task", taskOf(call, team)}, {"group", groupOf(call, team)}};
}

// The one that "gid" names, if the player is in it.
Team ownTeam(const Call& call) {
  const std::optional<Team> team = teams::lastOf(call);
  // A player whose last team is another one than the request names is refused, so an outdated
  // "gid" can't act on the wrong team.
  refuseUnless(team && team->id == idOf(call.text("gid")), Refusal::notAllowed);
  return *team;
}

// Entry 1 holds the diamonds and entry 2 the gold: 30 and 500 give "1#30,2#500".
std::string rewardText(int64_t diamonds, int64_t gold) {
  return "1#" + std::to_string(diamonds) + ",2#" + std::to_string(gold);
}

// Lists the finished tasks and adds up what has not been paid for them. Nothing is marked as paid
// here; takeTeamReward does that, so asking repeatedly gives the same sums.
json teamTasks(const Call& call) {
  std::vector<int> finished;
  int64_t waiting = 0, firstTimes = 0, diamonds = 0, gold = 0;
  for (const json& row : call.db.rows("SELECT * FROM finished_tasks WHERE player = ?1", {call.me})) {
    const auto task = call.rules.teamTasks.find(row["task"]);
    // A task that the rules don't know has no reward to look up, so it is left out of the list and
    // of the sums.
    if (task == call.rules.teamTasks.end()) continue;
    finished.push_back(task->first);
    // A task finished 3 times and paid once counts 2 here, and with 10 diamonds each it adds 20.
    const int64_t unpaid = numberIn(row, "times") - numberIn(row, "times_paid");
    waiting += unpaid;
    // A task with nothing paid so far counts once for the first-time bonus, however often it was
    // finished. Finished twice and unpaid, it adds 2 to waiting but 1 to firstTimes.
    firstTimes += row["times_paid"] == 0 ? 1 : 0;
    diamonds += unpaid * task->second.diamonds;
    gold += unpaid * task->second.gold;
  }

  json reply = {{"finish", joinNumbers(finished, '#')}};
  if (waiting > 0) reply["reward"] = rewardText(diamonds, gold);
  const json& bonus = call.settings.at("teams");
  if (firstTimes > 0)
    reply["firstreward"] =
        rewardText(firstTimes * numberIn(bonus, "firstDiamonds"), firstTimes * numberIn(bonus, "firstGold"));
  if (const auto team = teams::currentOf(call))
    reply.update({{"ing", taskOf(call, *team)}, {"group", groupOf(call, *team)}});
  return reply;
}

// Marks the finished runs as paid by raising times_paid to times. A second call finds no row left
// to change and answers kNotDone, and teamTasks then no longer reports those rewards.
json takeTeamReward(const Call& call) {
  const int paid = call.db.change(
      "UPDATE finished_tasks SET times_paid = times WHERE player = ?1 AND times_paid < times", {call.me});
  return result(paid > 0 ? kDone : kNotDone);
}

// --- Gathering ---

json createTeam(const Call& call) {
  constexpr size_t kLongestName = 80;  // twenty characters
  const auto task = call.rules.teamTasks.find(call.number("taskid"));
  refuseUnless(task != call.rules.teamTasks.end(), Refusal::unknown);
  // This must come before the insert, because the new team is created and joined without a further
  // question.
  refuseUnless(teams::isFreeFor(call, task->second), Refusal::notAllowed);
  // Without a name of its own it has the leader's.
  const int64_t team = call.db.number(R"sql(
      INSERT INTO teams (task, leader, name)
      SELECT ?2, id, coalesce(nullif(?3, ''), nullif(name, ''), id) FROM players WHERE id = ?1 RETURNING id)sql",
                                      {call.me, task->first, call.text("name", kLongestName)});
  teams::join(call, team);
  // Ids of players who are not friends are passed over without an error, and OR IGNORE does the
  // same for an invitation that would break a uniqueness rule of the table.
  for (const PlayerId invited : call.ids("optid", ','))
    if (friends::has(call, invited))
      call.db.change("INSERT OR IGNORE INTO team_invitations (player, team, inviter) VALUES (?1, ?2, ?3)",
                     {invited, team, call.me});
  return teamReply(call, kDone, team);
}

// A deadline of 0 marks a team that has not started; startTeamTask sets it, and the team drops out
// of this list. The newest teams come first.
json openTeams(const Call& call) {
  constexpr int kMost = 30;
  json groups = json::array();
  for (const json& row :
       call.db.rows("SELECT id FROM teams WHERE task = ?1 AND deadline = 0 ORDER BY id DESC LIMIT ?2",
                    {call.number("taskid"), kMost}))
    if (const auto team = teams::find(call, row["id"])) groups.push_back(groupOf(call, *team));
  return {{"groups", groups}};
}

json joinTeam(const Call& call) {
  const std::optional<Team> team = teams::find(call, idOf(call.text("gid")));
  refuseUnless(team.has_value(), Refusal::unknown);
  // Asked once and kept, because the reply must tell how things stood before the join. A player
  // who may not join still gets the state of the team, with kNotDone.
  const bool mayJoin = teams::mayJoin(call, *team);
  if (mayJoin) teams::join(call, team->id);
  return teamReply(call, mayJoin ? kDone : kNotDone, team->id);
}

// The oldest one that could be accepted now.
json teamInvitation(const Call& call) {
  constexpr int kWaiting = 0, kNone = 1;
  // Invitations that can't be accepted at the moment are skipped but stay in the table, so a later
  // call may still offer them.
  for (const json& row :
       call.db.rows("SELECT * FROM team_invitations WHERE player = ?1 ORDER BY id", {call.me}))
    if (const auto team = teams::find(call, row["team"]); team && teams::mayJoin(call, *team))
      return {{"result", kDone},           {"type", kWaiting},
              {"msgid", row["id"].dump()}, {"optid", row["inviter"].dump()},
              {"taskid", team->taskId},    {"gid", std::to_string(team->id)}};
  return {{"result", kDone}, {"type", kNone}, {"msgid", ""}, {"optid", ""}, {"taskid", 0}, {"gid", ""}};
}

json answerTeamInvitation(const Call& call) {
  constexpr int kAccept = 1;
  // One statement removes the invitation and gives its team. It must be the player's own;
  // otherwise no row is deleted, number() gives 0 and the request ends as unknown. Any "type" but
  // 1 declines, for which the deletion is enough.
  const std::optional<Team> team = teams::find(
      call, call.db.number("DELETE FROM team_invitations WHERE id = ?1 AND player = ?2 RETURNING team",
                           {idOf(call.text("msgid")), call.me}));
  refuseUnless(team.has_value(), Refusal::unknown);
  if (call.number("type") == kAccept) {
    refuseUnless(teams::mayJoin(call, *team), Refusal::tooLate);
    teams::join(call, team->id);
  }
  return result(kDone);
}

json friendsTeamStates(const Call& call) {
  json states = json::array();
  // Asks currentOf in the name of each friend, through a call made out for him.
  for (const json& row : call.db.rows("SELECT friend FROM friends WHERE player = ?1", {call.me}))
    states.push_back(
        {{"id", row["friend"].dump()}, {"state", teams::currentOf(call.as(row["friend"])) ? 1 : 0}});
  return states;
}

json quitTeam(const Call& call) {
  // Called for its refusal alone: a request that names another team must not make the player leave
  // this one.
  ownTeam(call);
  teams::leave(call);
  return result(kDone);
}

// The request does not say who must go.
json kickFromTeam(const Call&) { throw Refusal{Refusal::malformed}; }

// --- Working ---

json startTeamTask(const Call& call) {
  const Team team = ownTeam(call);
  refuseUnless(team.leader == call.me, Refusal::notAllowed);
  refuseUnless(!team.hasStarted(), Refusal::tooLate);
  // The end is fixed once, at the start: a task of 3600 seconds started at 10000 has the deadline
  // 13600, and secondsLeft counts down to it.
  call.db.change("UPDATE teams SET deadline = ?2 WHERE id = ?1", {team.id, call.now + team.task.time});
  // The open invitations go with the start, so teamInvitation stops offering this team.
  call.db.change("DELETE FROM team_invitations WHERE team = ?1", {team.id});
  return result(kDone);
}

// Credits a member's work to the current stage of his team. The checks run from the whole task
// down to the stage, and both early replies leave progress, share and messages untouched.
json submitTeamProgress(const Call& call) {
  constexpr int kTaskOver = 2;   // the game asks for the list, which says whether there is a reward
  constexpr int kStageOver = 3;  // before this came: it counts for nothing
  std::optional<Team> team = teams::lastOf(call);
  refuseUnless(team && team->hasStarted() && team->taskId == call.number("taskid"), Refusal::notAllowed);
  if (team->isOver(call.now)) return teamReply(call, kTaskOver, team->id);
  // Another member may have finished the stage meanwhile. If the team is at stage 2 and "subid"
  // says 1, the work belongs to stage 1 and is not added to stage 2.
  if (team->stage != call.number("subid")) return teamReply(call, kStageOver, team->id);

  const Stage::Kind kind = team->currentStage().kind;
  // The numbers have the shape that taskOf reads back: a list for a level stage, a single number
  // at the first place for time or energy. The credit has to come before the last line, which
  // looks at isFinished to choose the outcome.
  teams::credit(call, *team,
                kind == Stage::level ? countsOf(call.text("pstage"), '#')
                                     : std::vector{call.count(kind == Stage::time ? "ptime" : "pjx")});
  call.db.change("UPDATE members SET share = share + ?2 WHERE player = ?1", {call.me, call.count("value")});
  if (const std::string text = call.text("msg"); !text.empty())
    call.db.change("INSERT INTO team_messages VALUES (NULL, ?1, ?2, ?3, ?4)",
                   {team->id, call.me, call.now, text});
  return teamReply(call, team->isFinished ? kTaskOver : kDone, team->id);
}

// Gives every member's part of the work in percent: shares of 30 and 10 become 75.0 and 25.0. The
// max with 1 avoids a division by zero while nobody has a share, and equal shares are ordered by
// player id.
json teamRank(const Call& call) {
  return {{"result", kDone},
          {"rank", call.db.rows(R"sql(
      SELECT CAST(player AS TEXT) AS id, 100.0 * share / max(sum(share) OVER (), 1) AS rate
      FROM members WHERE team = ?1 ORDER BY share DESC, player)sql",
                                {ownTeam(call).id})}};
}

// Gives the newest messages first. The order names team_messages.id in full because a bare id
// would mean the author's id, which the SELECT gives that name.
json teamMessages(const Call& call) {
  constexpr int kMost = 50;
  return {{"result", kDone},
          {"groupmsgstr", call.db.rows(R"sql(
      SELECT CAST(author AS TEXT) AS id, time, text AS msg
      FROM team_messages WHERE team = ?1 ORDER BY team_messages.id DESC LIMIT ?2)sql",
                                       {ownTeam(call).id, kMost})}};
}

constexpr Route kTeams[] = {
    {Command::teamTasks, teamTasks},
    {Command::takeTeamReward, takeTeamReward},
    {Command::createTeam, createTeam},
    {Command::openTeams, openTeams},
    {Command::joinTeam, joinTeam},
    {Command::teamInvitation, teamInvitation},
    {Command::answerTeamInvitation, answerTeamInvitation},
    {Command::friendsTeamStates, friendsTeamStates},
    {Command::quitTeam, quitTeam},
    {Command::kickFromTeam, kickFromTeam},
    {Command::startTeamTask, startTeamTask},
    {Command::submitTeamProgress, submitTeamProgress},
    {Command::teamRank, teamRank},
    {Command::teamMessages, teamMessages},
};

}  // namespace

const Routes teamRoutes = kTeams;

}  // namespace host
