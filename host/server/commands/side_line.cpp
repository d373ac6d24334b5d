// The side line. What its requests call a level ("lv") is a map of three levels, with one score.

#include "framework/numbers.h"
#include "host/server/commands/commands.h"
#include "host/server/players.h"
#include "host/server/rankings.h"

namespace host {

namespace {

// The player's record as it is today. Its "day" is the last one whose lives the game was told: what a game
// submits after midnight is still of the day before.
json sideLineRecord(const Call& call) {
  json kept = call.record("sideLine");
  const json& daily = call.settings.at("sideLine");
  if (numberIn(kept, "day") != call.today())
    kept.update({{"day", call.today()},
                 {"life", std::max(numberIn(kept, "life"), numberIn(daily, "lives"))},
                 {"sharelife", numberIn(daily, "forSharing")},
                 {"videolife", numberIn(daily, "forVideos")},
                 {"diamondlife", 1}});  // picks the price; the game never counts it on
  return kept;
}

json sideLineData(const Call& call) {
  json data = sideLineRecord(call);
  call.keepRecord("sideLine", data);
  data["diamondbuy"] = std::to_string(numberIn(call.settings.at("sideLine"), "diamondPrice"));
  return data;
}

json submitSideLineData(const Call& call) {
  // No record is given out with 0 here: one that was never fetched would take the day's lives.
  refuseUnless(call.number("diamondlife") >= 1, Refusal::notAllowed);

  json kept = call.record("sideLine");
  if (kept.empty()) kept = sideLineRecord(call);
  for (const char* key : {"life", "sharelife", "videolife", "diamondlife"})
    kept[key] = std::max(call.number(key), 0);

  // A chest that was opened stays so.
  std::vector<int> chests = countsOf(call.text("giftget"), '#');
  const std::vector<int> before = countsOf(textIn(kept, "giftget"), '#');
  chests.resize(std::max(chests.size(), before.size()));
  for (size_t i = 0; i < before.size(); ++i) chests[i] = std::max(chests[i], before[i]);
  kept["giftget"] = joinNumbers(chests, '#');
  call.keepRecord("sideLine", kept);
  return result(kDone);
}

json submitSideLevel(const Call& call) {
  players::keepSideLineResult(call, call.count("lv"), call.count("score"));
  return {{"result", kDone}, {"lv", call.count("lv")}};
}

json submitSideLevels(const Call& call) {
  for (const std::string& entry : split(call.text("subdata", Call::kLongText), ',')) {
    const std::vector<int> numbers = countsOf(entry, '#');
    refuseUnless(numbers.size() == 2, Refusal::malformed);
    players::keepSideLineResult(call, numbers[0], numbers[1]);
  }
  return result(kDone);
}

json sideLevels(const Call& call) {
  json maps = json::array();
  for (const json& map : rankings::scoresOf(call, Ranking::sideLineMap))
    maps.push_back({{"lv", map["round"]}, {"score", map["score"]}, {"submited", 1}});
  return {{"result", kDone}, {"data", maps}};
}

// By the score on a map, or for map 0 by the maps passed.
json sideLevelRank(const Call& call) {
  constexpr int kAmongFriends = 0, kMost = 50;
  const int map = call.count("lv");
  const Ranking ranking{map == 0 ? Ranking::sideLineMaps : Ranking::sideLineMap, map};
  json entries = json::array();
  for (const rankings::Line& line :
       call.number("type") == kAmongFriends
           ? rankings::amongFriends(call, ranking, map == 0 ? rankings::Who::all : rankings::Who::withScore)
           : rankings::best(call, ranking, kMost))
    entries.push_back({{"userid", line.id},
                       {"name", line.name},
                       {"head", line.head},
                       {"rank", line.place},
                       {"star", line.star},
                       {"toplv", rankings::scoreOf(call.as(idOf(line.id)), {Ranking::sideLineMaps})},
                       {"score", map == 0 ? 0 : line.score}});
  return {
      {"result", kDone}, {"lv", map}, {"type", call.number("type")}, {"time", call.now}, {"data", entries}};
}

constexpr Route kSideLine[] = {
    {Command::sideLineData, sideLineData},       {Command::submitSideLineData, submitSideLineData},
    {Command::submitSideLevel, submitSideLevel}, {Command::submitSideLevels, submitSideLevels},
    {Command::sideLevels, sideLevels},           {Command::sideLevelRank, sideLevelRank},
};

}  // namespace

const Routes sideLineRoutes = kSideLine;

}  // namespace host
