// The fruit on the trees, who grabs it, and the message boards.

#include <algorithm>

#include "host/server/commands.h"

namespace host {

namespace {

// The game has the same numbers in assets/config/ConfigTree.csv and ConfigSystem.csv.
struct Level {
  int limit;   // the most fruit that the tree carries; with so much it is ripe
  int anHour;  // how much grows
};
constexpr Level kLevels[] = {{2000, 60}, {4000, 90}, {7000, 130}, {11000, 180}};
constexpr int kRain = 40, kBetweenClouds = 1800;  // seconds

constexpr size_t kPage = 10;
constexpr size_t kLongest = 100;  // entries of a board or a record
constexpr int kNotesADay = 20;    // that a player may leave on one board

// What a player can do at a tree ("cangrab").
enum Grab : int { unripe = 0, ripe = 1, grabbed = 2 };

const Level& levelOf(json& player) {
  const int last = static_cast<int>(std::size(kLevels));
  return kLevels[std::clamp(numberIn(player["info"], "treelv"), 1, last) - 1];
}

// A tree begins to grow when it is first looked at.
json& treeOf(json& player, int64_t now) {
  json& tree = player["tree"];
  if (!tree.is_object()) tree = {{"since", now}, {"grabbers", json::array()}};
  return tree;
}

// All fruit that ever hung on this tree.
int64_t grownOn(json& player, int64_t now) {
  const json& tree = treeOf(player, now);
  const Level& level = levelOf(player);
  const int64_t age = std::max<int64_t>(now - tree["since"].get<int64_t>(), 0);
  return std::min<int64_t>(age * level.anHour / 3600 + numberIn(tree, "rained"), level.limit);
}

json fruitOf(Call& call, json& player) {
  const Level& level = levelOf(player);
  const int64_t missing = level.limit - grownOn(player, call.now);
  const json& tree = treeOf(player, call.now);
  const json& grabbers = tree["grabbers"];
  const bool wasHere = std::find(grabbers.begin(), grabbers.end(), call.id()) != grabbers.end();
  return {{"optid", player["info"]["id"]},
          {"raintime", std::max<int64_t>(player.value("nextCloud", int64_t{0}) - call.now, 0)},
          {"info",
           {{"cangrab", missing > 0 ? unripe
                        : wasHere   ? grabbed
                                    : ripe},
            {"max", level.limit},
            {"numb", std::max<int64_t>(level.limit - missing - numberIn(tree, "lost"), 0)},
            {"time", missing * 3600 / level.anHour},
            {"speed", level.anHour}}}};
}

json& listIn(json& player, const std::string& name) {
  json& list = player[name];
  if (!list.is_array()) list = json::array();
  return list;
}

void addFirst(json& list, json entry) {
  list.insert(list.begin(), std::move(entry));
  if (list.size() > kLongest) list.erase(list.size() - 1);
}

json author(const Call& call) {
  return {{"id", call.id()},
          {"name", call.info()["name"]},
          {"wxhead", call.info()["wxhead"]},
          {"time", call.now}};
}

// The page that was asked for; pages count from 1.
json pageOf(const Call& call, const json& list) {
  const size_t page = static_cast<size_t>(std::max(call.number("page"), 1));
  const size_t pages = (list.size() + kPage - 1) / kPage;
  json entries = json::array();
  for (size_t i = (page - 1) * kPage; i < std::min(list.size(), page * kPage); ++i)
    entries.push_back(list[i]);
  return {{"optid", call.text("optid")},
          {"page", page},
          {"maxpage", std::max<size_t>(pages, 1)},
          {"sum", list.size()},
          {"info", entries}};
}

}  // namespace

json fruit(Call& call) { return fruitOf(call, call.other()); }

json grabFruit(Call& call) {
  json& owner = call.other();
  const json state = fruitOf(call, owner)["info"];
  if (state["cangrab"] == grabbed) throw Refusal{grabbed};
  const int numb = state["numb"].get<int>() / 10;
  if (&owner == call.me || state["cangrab"] != ripe || numb == 0) return result(1);
  json& tree = treeOf(owner, call.now);
  tree["lost"] = numberIn(tree, "lost") + numb;
  tree["grabbers"].push_back(call.id());
  json entry = author(call);
  entry["numb"] = numb;
  addFirst(listIn(owner, "grabs"), entry);
  return {{"result", 0}, {"numb", numb}, {"times", 1}};
}

json harvest(Call& call) {
  const json tree = fruitOf(call, *call.me);
  if (tree["info"]["cangrab"] != ripe) return {{"result", 1}, {"numb", 0}, {"info", tree}};
  (*call.me)["tree"] = nullptr;  // a new one begins to grow
  return {{"result", 0}, {"numb", tree["info"]["numb"]}, {"info", fruitOf(call, *call.me)}};
}

// The game has counted the fruit that it was given.
json confirm(Call&) { return result(0); }

json rain(Call& call) {
  const int limit = levelOf(*call.me).limit;
  const int64_t numb = std::min<int64_t>(limit / 50, limit - grownOn(*call.me, call.now));
  json& tree = treeOf(*call.me, call.now);
  tree["rained"] = numberIn(tree, "rained") + numb;
  (*call.me)["nextCloud"] = call.now + kBetweenClouds;
  return {{"result", 0}, {"time", kRain}, {"numb", numb}};
}

json friendsTrees(Call& call) {
  json trees = json::array();
  for (const json& id : listIn(*call.me, "friends")) {
    json* player = call.players.find(id);
    if (!player) continue;
    const json state = fruitOf(call, *player)["info"];
    trees.push_back({{"id", id}, {"time", state["time"]}, {"state", state["cangrab"]}});
  }
  return {{"optid", call.id()}, {"result", 0}, {"data", trees}};
}

json grabRecord(Call& call) { return pageOf(call, listIn(call.other(), "grabs")); }

json grabRank(Call& call) {
  std::map<std::string, int> totals;
  for (const json& entry : listIn(call.other(), "grabs")) totals[entry["id"]] += numberIn(entry, "numb");
  json data = json::array();
  for (const auto& [id, numb] : totals) data.push_back({{"id", id}, {"numb", numb}});
  return {{"optid", call.text("optid")}, {"data", data}};
}

json board(Call& call) {
  json& owner = call.other();
  const bool isOwner = &owner == call.me;
  json seen = json::array();
  for (const json& entry : listIn(owner, "board" + std::to_string(call.number("type"))))
    if (isOwner || numberIn(entry, "priv") == 0 || entry["id"] == call.id()) seen.push_back(entry);
  json page = pageOf(call, seen);
  page["type"] = call.number("type");
  page["maxnum"] = kNotesADay;
  return page;
}

json writeOnBoard(Call& call) {
  json entry = author(call);
  entry["info"] = call.text("str");  // Base64, like in the reply
  entry["priv"] = call.number("priv");
  addFirst(listIn(call.other(), "board" + std::to_string(call.number("type"))), entry);
  return result(0);
}

}  // namespace host
