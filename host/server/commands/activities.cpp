// The server's activity: a contest with a level and a ranking for each of its cycles. Its rules are those of
// the game's table, and its dates and its prize are the operator's.

#include "framework/numbers.h"
#include "host/server/activity.h"
#include "host/server/commands/commands.h"

namespace host {

namespace {

// "1#2,3"
std::string listsText(const Rules::Lists& lists) {
  std::string text;
  for (const Rules::Numbers& list : lists) text += joinNumbers(list, '#') + ',';
  return text.substr(0, text.size() - 1);
}

// The game's ways to more plays are diamonds, fruit, sharing and a video; the table lacks the third.
template <class Value>
std::vector<Value> withSharing(std::vector<Value> ways, Value sharing) {
  ways.insert(ways.begin() + 2, std::move(sharing));
  return ways;
}

std::string playsToBuy(const Call& call) {
  return joinNumbers(
      withSharing(call.rules.activity.mostBought, call.settings.at("activity").value("forSharing", 0)));
}

json activityConfig(const Call& call) {
  const Activity activity(call);
  const auto& table = call.rules.activity;
  if (table.levels.empty()) return result(kNotDone);
  Rules::Numbers levels;
  for (int i = 0; i < activity.cycles; ++i) levels.push_back(table.levels[i % table.levels.size()]);
  Rules::Lists items = table.rankItems, counts = table.rankCounts;
  if (const int prize = call.settings.at("activity").value("prize", 0);
      prize != 0 && !items.empty() && !counts.empty()) {
    items.front().push_back(prize);
    counts.front().push_back(1);
  }
  return {{"result", kDone},
          {"data",
           {{"id", activity.id()},
            {"timebegin", activity.round.begin},
            {"timeend", activity.round.end - 1},
            {"rewardcycle", activity.cycleDays},
            {"model", table.rankMode},
            {"style", table.style},
            {"levelmodel", table.levelMode},
            {"levelcontent", joinNumbers(levels)},
            {"life", table.freePlays},
            {"lifelimit", table.mostPlays},
            {"lifegetid", "1,2,3,4"},
            {"lifegetprice", listsText(withSharing(table.prices, {0}))},
            {"lifegetnum", playsToBuy(call)},
            {"revicemodel", table.reviveMode},
            {"revicenum", table.revives},
            {"revicedaynum", table.revivesADay},
            {"revicerewardtype", table.reviveRewardType},
            {"propmodel", table.toolMode},
            {"propnum", joinNumbers(table.tools)},
            {"propdaynum", joinNumbers(table.toolsADay)},
            {"ranknum", table.ranksShown},
            {"rewardlevel", listsText(table.rankBrackets)},
            {"rewardcontent", listsText(items)},
            {"rewardnum", listsText(counts)},
            {"rankcontent", listsText(table.endBrackets)},
            {"endrewardmodel", table.endRewardMode},
            {"endrewardtype", listsText(table.endItems)},
            {"endrewardnum", listsText(table.endCounts)},
            {"endrewardpop", joinNumbers(table.endWeights)}}}};
}

// The player's record as it is now. Its "cycle" is the last one whose plays the game was told: what a game
// submits just after its end is still of that one.
json activityRecord(const Call& call, const Activity& activity) {
  json kept = call.record("activity");
  if (numberIn(kept, "id") != activity.id())
    kept = {{"id", activity.id()}, {"reward", joinNumbers(std::vector<int>(activity.cycles))}};
  if (numberIn(kept, "cycle") != activity.cycle)
    kept.update({{"cycle", activity.cycle},
                 {"life", std::max<int64_t>(numberIn(kept, "life"), call.rules.activity.freePlays)},
                 {"lifeget", playsToBuy(call)}});
  return kept;
}

json activityData(const Call& call) {
  json data = activityRecord(call, Activity(call));
  call.keepRecord("activity", data);
  data["result"] = kDone;
  return data;
}

json submitActivityData(const Call& call) {
  constexpr size_t kWays = 4;
  const Activity activity(call);
  if (call.number("actionid") != activity.id()) return result(kNotDone);
  json kept = call.record("activity");
  if (numberIn(kept, "id") != activity.id()) kept = activityRecord(call, activity);
  kept["life"] = std::max(call.number("life"), 0);
  if (const auto ways = countsOf(call.text("lifeget"), ','); ways.size() == kWays)
    kept["lifeget"] = joinNumbers(ways);

  // A reward that was collected stays so, and none is before its cycle has ended.
  const std::vector<int> sent = countsOf(call.text("reward"), ',');
  std::vector<int> collected = countsOf(kept["reward"], ',');
  collected.resize(activity.cycles);
  for (int cycle = 1; cycle <= std::ssize(sent); ++cycle) {
    if (sent[cycle - 1] == 0) continue;
    if (cycle >= activity.cycle) return result(kNotDone);
    collected[cycle - 1] = 1;
  }
  kept["reward"] = joinNumbers(collected);
  call.keepRecord("activity", kept);
  return result(kDone);
}

// Never an error, after which the game would send it again and again. The ranking of a cycle that has ended
// stays as it is: games keep it, and pay by it.
json submitActivityScore(const Call& call) {
  const Activity activity(call);
  const int64_t score = numberIn(call.body, "score");
  if (numberIn(call.body, "actionid") != activity.id() || numberIn(call.body, "id") != activity.cycle ||
      score < 1 || score > std::numeric_limits<int>::max())
    return result(kNotDone);
  rankings::keepBest(call, activity.rankingOf(activity.cycle), score);
  return result(kDone);
}

// Also for a cycle that there is not: the game asks until it has a list with that "id".
json activityRank(const Call& call) {
  const Activity activity(call);
  const int cycle = call.number("id");
  const Ranking ranking = activity.rankingOf(cycle >= 1 && cycle <= activity.cycles ? cycle : 0);
  json entries = json::array();
  for (const rankings::Line& line : rankings::best(call, ranking, call.rules.activity.ranksShown))
    entries.push_back({{"id", line.id}, {"name", line.name}, {"head", line.head}, {"score", line.score}});
  return {{"result", kDone},
          {"id", cycle},
          {"score", rankings::scoreOf(call, ranking)},
          {"rank", rankings::placeOf(call, ranking)},
          {"data", entries}};
}

constexpr Route kActivity[] = {
    {Command::activityConfig, activityConfig},
    {Command::activityData, activityData},
    {Command::submitActivityData, submitActivityData},
    {Command::submitActivityScore, submitActivityScore},
    {Command::activityRank, activityRank},
};

}  // namespace

const Routes activityRoutes = kActivity;

}  // namespace host
