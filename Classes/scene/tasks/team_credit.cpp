/*
 * Turns a member's energy or level results into a contribution and the message that tells the team
 * of it. Work counts only as far as the stage still needs it, and rates and texts come from the
 * settings. Nothing is stored or sent here, so the caller has to pass the progress against which
 * the work is measured.
 */
#include "Classes/scene/tasks/team_credit.h"

#include <algorithm>

#include "Classes/config/config_team_task.h"
#include "Classes/scene/common/evt_layer.h"

namespace team {
namespace {

const ConfigTeamTask& config() { return *ConfigTeamTask::getInstance(); }

std::string say(const std::string& pattern, std::initializer_list<engine::FormatArgument> arguments) {
  return engine::fillText(EvtLayer::translated(pattern), arguments);
}

int byEnergy(int energy, int one, int two, int three) {
  // Any number other than 1 or 2 gets the amount for three.
  return energy == 1 ? one : energy == 2 ? two : three;
}

struct Mode {
  LevelModeType type;
  float ConfigTeamTask::*rate;
  std::string ConfigTeamTask::*progressText;
  std::string ConfigTeamTask::*doneText;
};
// A mode is served by its row here, which names the settings for its rate and its two texts. One
// without a row gets no message from creditLevel.
constexpr Mode kModes[] = {
    {LevelModeType::order, &ConfigTeamTask::orderrate, &ConfigTeamTask::ordertext,
     &ConfigTeamTask::orderdonetext},
    {LevelModeType::mud, &ConfigTeamTask::ntrate, &ConfigTeamTask::nttext, &ConfigTeamTask::ntdonetext},
    {LevelModeType::iceCandy, &ConfigTeamTask::bgrate, &ConfigTeamTask::bgtext, &ConfigTeamTask::bgdonetext},
    {LevelModeType::chestnut, &ConfigTeamTask::chestrate, &ConfigTeamTask::chesttext,
     &ConfigTeamTask::chestdonetext},
    {LevelModeType::boss, &ConfigTeamTask::bossrate, &ConfigTeamTask::bosstext,
     &ConfigTeamTask::bossdonetext},
};

std::string kindName(const TaskTarget& target, size_t kind) {
  return kind < target.targetTypes.size() ? EvtLayer::translated(target.targetTypes[kind]) : "";
}

}  // namespace

Credit creditTime(const CfgSubTeamTaskInfo& stage, int collected, int energy, const std::string& member) {
  const int most = byEnergy(energy, config().getCuttime1(), config().getCuttime2(), config().getCuttime3());
  // The rest of the goal is the limit: at 580 of 600 with 30 seconds on offer, 20 count. Past the
  // goal it is 0, not negative.
  const int seconds = std::max(std::min(stage.getGoal() - collected, most), 0);
  const int value = config().getAccvalue() * seconds;
  return {seconds, value, say(config().timetext, {member, value})};
}

Credit creditPoints(const CfgSubTeamTaskInfo& stage, int collected, int energy, const std::string& member) {
  const int most = byEnergy(energy, config().getJx1(), config().getJx2(), config().getJx3());
  // The cap comes before the rate: at 95 of 100 with 10 on offer and a rate of 3, the points are 5
  // * 3 = 15. A goal below 1 is taken as 1.
  const int points = std::max(std::min(std::max(stage.getGoal(), 1) - collected, most), 0) * stage.getRate();
  const int value = static_cast<int>(config().getJxrate() * static_cast<float>(points));
  return {points, value, say(config().jxtext, {member, most, value})};
}

Amounts goalsOf(const TaskTarget& target) {
  // A boss level has its one goal in counts, not in the list that the other modes use.
  if (target.levelMode == LevelModeType::boss) return {target.counts, 0, 0};
  Amounts goals{};
  const size_t kinds = target.levelMode == LevelModeType::order ? goals.size() : 1;
  std::copy_n(target.targetCounts.begin(), std::min(kinds, target.targetCounts.size()), goals.begin());
  return goals;
}

Credit creditLevel(const TaskTarget& target, const Amounts& done, const Amounts& results,
                   const std::string& member) {
  const Amounts goals = goalsOf(target);
  int counted = 0;
  bool isFinished = true;
  for (size_t kind = 0; kind < goals.size(); ++kind) {
    // With a goal of 30, 20 done and a result of 15, the remaining 10 count and the kind is
    // finished. A kind without a goal has nothing remaining, so it doesn't hold back the finish.
    const int remaining = std::max(goals[kind] - done[kind], 0);
    counted += std::min(results[kind], remaining);
    isFinished &= remaining <= results[kind];
  }

  const Mode* mode = std::ranges::find(kModes, target.levelMode, &Mode::type);
  if (mode == std::end(kModes)) return {0, counted, ""};
  const int value = static_cast<int>(config().*mode->rate * static_cast<float>(counted));
  if (isFinished) return {0, value, say(config().*mode->doneText, {member, value})};
  const std::string& pattern = config().*mode->progressText;
  // The text for orders takes a number and a name for each of three kinds. The other modes have
  // one number, so their texts are filled with fewer arguments.
  if (mode->type != LevelModeType::order) return {0, value, say(pattern, {member, results[0], value})};
  return {0, value,
          say(pattern, {member, results[0], kindName(target, 0), results[1], kindName(target, 1), results[2],
                        kindName(target, 2), value})};
}

}  // namespace team
