// What the player has reached in the main line, and its rankings.

#include "host/server/commands/commands.h"
#include "host/server/players.h"
#include "host/server/rankings.h"
#include "host/server/trees.h"

namespace host {

namespace {

// Takes over the game's whole state. Apart from the level results, the values replace the stored
// ones even when they are lower.
json submitData(const Call& call) {
  // What has grown so far did so at the old level.
  const int treeLevel = std::max(call.count("treelv"), 1);
  // This has to come before the UPDATE, which overwrites the level compared here. Fixing the
  // growth now keeps the new level from being applied to time that has already passed.
  if (treeLevel != call.db.number("SELECT treelv FROM players WHERE id = ?1", {call.me}))
    trees::setGrown(call, trees::cropOf(call, call.me).grown);

  constexpr size_t kLongestTools = 64 * 1024;
  // The highest level arrives under "treespeed" and is stored as toplv.
  const int highestLevel = call.count("treespeed");
  call.db.change(R"sql(
      UPDATE players SET treelv = ?2, treelength = ?3, treeage = ?4, toplv = ?5, gold = ?6, diamond = ?7,
                         fruit = ?8, starreward = ?9, tools = ?10
      WHERE id = ?1)sql",
                 {call.me, treeLevel, call.count("treelength"), call.count("treeage"), highestLevel,
                  call.count("gold"), call.count("diamond"), call.count("fruit"), call.number("starreward"),
                  call.text("tools", kLongestTools)});
  // Each entry is level#stars#score, the form that getData writes: "12#3#4500" is level 12 with 3
  // stars and 4500 points.
  for (const std::string& entry : split(call.text("passrec", Call::kLongText), ',')) {
    const std::vector<int> numbers = countsOf(entry, '#');
    // The next line reads three numbers without looking, so an entry of another length must stop
    // here.
    refuseUnless(numbers.size() == 3, Refusal::malformed);
    players::keepLevelResult(call, numbers[0], numbers[1], numbers[2]);
  }
  // Called once, when all the results are in, instead of after each entry.
  players::countProgress(call);
  return result(kDone);
}

json levelPassed(const Call& call) {
  players::keepLevelResult(call, call.count("lv"), call.count("star"), call.count("score"));
  players::countProgress(call);
  return result(kDone);
}

json getData(const Call& call) {
  std::string all;
  // Commas go only between entries, so two levels read "1#3#900,2#2#700" and a player without
  // results gets an empty text.
  for (const json& level : rankings::scoresOf(call, Ranking::level))
    all += (all.empty() ? "" : ",") + level["round"].dump() + '#' + level["star"].dump() + '#' +
           level["score"].dump();
  return {{"result", kDone}, {"passrec", all}};
}

json levelLine(const rankings::Line& line) {
  return {{"id", line.id},
          {"name", line.name},
          {"head", line.head},
          {"score", line.score},
          {"rankid", line.place}};
}

// Any "rtype" but 0 means the country. Friends without a score on this level are left out, and the
// country's list ends after 50 lines.
json levelRank(const Call& call) {
  constexpr int kAmongFriends = 0, kMost = 50;
  const Ranking ranking{Ranking::level, call.number("lv")};
  const rankings::Lines lines = call.number("rtype") == kAmongFriends
                                    ? rankings::amongFriends(call, ranking, rankings::Who::withScore)
                                    : rankings::best(call, ranking, kMost);
  json reply = {
      {"lv", ranking.round}, {"rtype", call.number("rtype")}, {"time", call.now}, {"info", json::array()}};
  for (const rankings::Line& line : lines) reply["info"].push_back(levelLine(line));

  // The caller's own line is reused when the list has it. Only someone outside it, such as the
  // 51st of the country, costs another lookup.
  const auto listed = std::ranges::find(lines, std::to_string(call.me), &rankings::Line::id);
  const rankings::Line own = listed != lines.end() ? *listed : rankings::ownLine(call, ranking);
  // Place 0 stands for not ranked, and then the reply has no "rank" at all.
  if (own.place != 0) reply["rank"] = levelLine(own);
  return reply;
}

// Of the country, or of the sales channel whose package is named.
json starRank(const Call& call) {
  constexpr int kCountry = 1, kChannel = 2, kMost = 100;
  const std::string package = call.text("pck");
  json entries = json::array();
  for (const rankings::Line& line : package.empty()
                                        ? rankings::best(call, {Ranking::stars}, kMost)
                                        : rankings::bestInChannel(call, {Ranking::stars}, kMost, package))
    entries.push_back({{"id", line.id},
                       {"name", line.name},
                       {"wxhead", line.head},
                       {"rank", line.place},
                       {"toplv", line.toplv},
                       {"star", line.star}});
  // "type" follows the same test of the package as the choice of list above, so the two must
  // change together.
  return {{"type", package.empty() ? kCountry : kChannel}, {"data", std::move(entries)}};
}

constexpr Route kProgress[] = {
    {Command::submitData, submitData}, {Command::levelPassed, levelPassed}, {Command::getData, getData},
    {Command::levelRank, levelRank},   {Command::starRank, starRank},
};

}  // namespace

const Routes progressRoutes = kProgress;

}  // namespace host
