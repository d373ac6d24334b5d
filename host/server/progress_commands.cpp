// What the player has reached and owns.

#include <algorithm>

#include "host/server/commands.h"

namespace host {

namespace {

// The better one of two results stays.
void keepResult(json& player, int level, int star, int score) {
  // Stops before operator[] would create an entry. Text that is no number comes from atoi as 0, so
  // it ends here too.
  if (level < 1) return;
  json& kept = player["levels"][std::to_string(level)];
  // The new object is complete before it is assigned, so both maxima still read the old values.
  // Stars and score may come from different games.
  kept = {{"star", std::max(numberIn(kept, "star"), star)},
          {"score", std::max(numberIn(kept, "score"), score)}};
  // Summed anew from all levels, so a replay isn't counted twice: with 3 and 2 stars, raising the
  // second to 3 gives 6, not 8.
  int stars = 0;
  for (const json& one : player["levels"]) stars += numberIn(one, "star");
  player["info"]["star"] = stars;
}

// "12#3#4500" becomes 12, 3, 4500. Callers check the size before they index.
std::vector<int> numbersOf(const std::string& entry) {
  std::vector<int> numbers;
  for (const std::string& part : split(entry, '#')) numbers.push_back(std::atoi(part.c_str()));
  return numbers;
}

void keepFirst(json& entries, size_t most) {
  if (entries.size() > most) entries.erase(entries.begin() + static_cast<int>(most), entries.end());
}

}  // namespace

// Plain values replace what was stored, while each level result goes through keepResult() and can
// only improve it.
json submitData(Call& call) {
  for (const char* key :
       {"treelv", "treelength", "treeage", "treespeed", "gold", "diamond", "fruit", "starreward"})
    call.info()[key] = call.number(key);
  call.info()["toplv"] = call.number("treespeed");  // which the game fills with its highest level
  call.info()["tools"] = call.text("tools");
  // An entry without exactly three numbers is skipped; the others still count.
  for (const std::string& entry : split(call.text("passrec"), ','))
    if (const auto numbers = numbersOf(entry); numbers.size() == 3)
      keepResult(*call.me, numbers[0], numbers[1], numbers[2]);
  return result(0);
}

json levelPassed(Call& call) {
  keepResult(*call.me, call.number("lv"), call.number("star"), call.number("score"));
  return result(0);
}

// Writes the list in the form that submitData() reads, such as "3#2#500,4#3#900".
json levelResults(Call& call) {
  std::string all;
  for (const auto& [level, kept] : (*call.me)["levels"].items())
    all += (all.empty() ? "" : ",") + level + '#' + std::to_string(numberIn(kept, "star")) + '#' +
           std::to_string(numberIn(kept, "score"));
  return {{"result", 0}, {"passrec", all}};
}

json levelRank(Call& call) {
  constexpr size_t kMost = 50;
  constexpr int kAmongFriends = 0;
  const std::string level = std::to_string(call.number("lv"));
  json entries = json::array();
  for (auto& [id, player] : call.players.all) {
    // value() returns a copy or the default, so asking about a level adds no empty one to a
    // player's record.
    const json kept = player.value("levels", json::object()).value(level, json::object());
    // Friends and the caller himself for rtype 0, everybody for other values.
    const bool isMeant = call.number("rtype") != kAmongFriends || isFriendOrSelf(call, id);
    if (isMeant && !kept.empty())
      entries.push_back({{"id", id},
                         {"score", kept["score"]},
                         {"name", player["info"]["name"]},
                         {"head", player["info"]["wxhead"]}});
  }
  rank(entries, "score", "rankid");
  json reply = {{"lv", call.number("lv")}, {"rtype", call.number("rtype")}, {"time", call.now}};
  // Before the list is cut, so a caller in place 70 still gets his own entry although info ends at
  // 50.
  for (const json& entry : entries)
    if (entry["id"] == call.id()) reply["rank"] = entry;
  keepFirst(entries, kMost);
  reply["info"] = entries;
  return reply;
}

// Of the country, or of the sales channel whose package is named: all players here come from one.
json starRank(Call& call) {
  constexpr size_t kMost = 100;
  constexpr int kCountry = 1, kChannel = 2;
  json entries = json::array();
  for (auto& [id, player] : call.players.all) {
    json& entry = entries.emplace_back();
    for (const char* key : {"id", "name", "wxhead", "wxid", "toplv", "star"})
      entry[key] = player["info"][key];
  }
  rank(entries, "star", "rank");
  keepFirst(entries, kMost);
  return {{"type", call.text("pck").empty() ? kCountry : kChannel}, {"data", entries}};
}

// --- Skins: what is owned (1) and worn (2) of each type ---

namespace {

// JSON keys are text, hence stoi to send numbers; it would throw for a key that isn't one.
json skinsOf(json& player) {
  json info = json::array();
  for (const auto& [type, ids] : player["skins"].items())
    for (const auto& [id, status] : ids.items())
      info.push_back({{"id", std::stoi(id)}, {"type", std::stoi(type)}, {"status", status}});
  return {{"optid", player["info"]["id"]}, {"info", info}};
}

// A reference into the caller's record, created when absent, so what is written through it stays
// there.
json& skinsOfType(Call& call) { return (*call.me)["skins"][std::to_string(call.number("type"))]; }

}  // namespace

json skins(Call& call) { return skinsOf(call.other()); }

json buySkin(Call& call) {
  json& status = skinsOfType(call)[std::to_string(call.number("optid"))];
  // Only a new entry is set; buying a worn skin again leaves it at 2.
  if (status.is_null()) status = 1;
  return {{"info", skinsOf(*call.me)}};
}

json wearSkin(Call& call) {
  json& ids = skinsOfType(call);
  // All go back to owned first, then the chosen one to worn; the other order would undo the
  // choice.
  for (json& status : ids) status = 1;
  ids[std::to_string(call.number("optid"))] = 2;
  return {{"info", skinsOf(*call.me)}};
}

// --- The side-line levels ---

json submitSideLevel(Call& call) {
  // A new level's entry is null, for which get<int>() would throw, so it counts as 0.
  json& score = (*call.me)["sideLevels"][std::to_string(call.number("lv"))];
  score = std::max(score.is_number() ? score.get<int>() : 0, call.number("score"));
  return {{"result", 0}, {"lv", call.number("lv")}};
}

json submitSideLevels(Call& call) {
  for (const std::string& entry : split(call.text("subdata"), ','))
    if (const auto numbers = numbersOf(entry); numbers.size() == 2)
      (*call.me)["sideLevels"][std::to_string(numbers[0])] = numbers[1];
  return result(0);
}

json sideLevels(Call& call) {
  json data = json::array();
  for (const auto& [level, score] : (*call.me)["sideLevels"].items())
    data.push_back({{"lv", std::stoi(level)}, {"score", score}, {"submited", 1}});
  return {{"result", 0}, {"data", data}};
}

// Counts stored levels and drops the remainder: 7 / 3 gives 2.
int sideMapsPassed(const json& player) {
  constexpr size_t kLevelsInMap = 3;
  return static_cast<int>(player.value("sideLevels", json::object()).size() / kLevelsInMap);
}

}  // namespace host
