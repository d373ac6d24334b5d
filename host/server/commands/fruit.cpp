// The fruit on the trees: rain, harvest, and friends who grab some.

#include "host/server/commands/commands.h"
#include "host/server/friends.h"
#include "host/server/trees.h"

namespace host {

namespace {

// What a player can do at a tree ("cangrab"). The last two are also the errors of a grab.
enum Grab : int { unripe = 0, ripe = 1, grabbedByHim = 2, grabbedEnough = 3 };

int64_t treeSetting(const Call& call, const char* key) { return numberIn(call.settings.at("tree"), key); }

// Ripeness is asked first, so an unripe tree reports unripe to everyone. The owner's view skips
// the grab limits, which count only for other players.
Grab grabState(const Call& call, PlayerId owner, const trees::Crop& crop) {
  if (!crop.isRipe()) return unripe;
  if (owner == call.me) return ripe;
  // Grabs are counted for this crop number alone, so the limits start afresh with the next crop.
  // Each row of the caller adds 1 to "own"; with no rows at all the count is 0 but the sum is
  // NULL.
  const json grabs = call.db.row(
      "SELECT count(*) AS thieves, sum(thief = ?3) AS own FROM grabs WHERE owner = ?1 AND crop = ?2",
      {owner, crop.number, call.me});
  // Asked before the limit: someone who took part in a crop that is now full hears that he has
  // grabbed, not that others were faster.
  if (numberIn(grabs, "own") > 0) return grabbedByHim;
  // With "mostGrabs" at 3, two stored grabs leave the tree ripe for a newcomer and the third
  // closes it.
  return numberIn(grabs, "thieves") >= treeSetting(call, "mostGrabs") ? grabbedEnough : ripe;
}

// The two-argument max is SQLite's scalar one: a cloud that is overdue gives 0, not a negative
// wait.
int64_t secondsToCloud(const Call& call, PlayerId owner) {
  return call.db.number("SELECT max(next_cloud - ?2, 0) FROM trees WHERE player = ?1", {owner, call.now});
}

// The answer depends on who asks: "cangrab" is judged for the caller, the rest belongs to the
// owner's tree. harvest calls this after its changes, to send the new state along.
json fruitOf(const Call& call, PlayerId owner) {
  const trees::Crop crop = trees::cropOf(call, owner);
  return {{"optid", std::to_string(owner)},
          {"raintime", secondsToCloud(call, owner)},
          {"info",
           {{"cangrab", grabState(call, owner, crop)},
            {"max", crop.level.limit},
            {"numb", crop.hanging()},
            {"time", crop.secondsToGo()},
            {"speed", crop.level.anHour}}}};
}

json fruitInfo(const Call& call) { return fruitOf(call, call.other()); }

json friendsTreeTimes(const Call& call) {
  json times = json::array();
  for (const json& row : call.db.rows("SELECT friend FROM friends WHERE player = ?1", {call.me})) {
    const PlayerId owner = row["friend"];
    const trees::Crop crop = trees::cropOf(call, owner);
    times.push_back({{"id", std::to_string(owner)},
                     {"time", crop.secondsToGo()},
                     {"state", grabState(call, owner, crop)}});
  }
  return {{"optid", std::to_string(call.me)}, {"result", kDone}, {"data", times}};
}

// Each player may harvest an unripe tree once: the tutorial ripens it only on the device, and does not go on
// without a harvest.
json harvest(const Call& call) {
  // Read before beginCrop, because the reply's "numb" is the fruit of the crop that ends here,
  // while its "info" is read afterwards and shows the new one.
  const trees::Crop crop = trees::cropOf(call, call.me);
  // A ripe tree never reaches the UPDATE, so an ordinary harvest does not use up the single unripe
  // one. The condition on harvested_unripe makes test and mark one statement: a second unripe try
  // changes no row and is turned down.
  if (!crop.isRipe() &&
      !call.db.change("UPDATE trees SET harvested_unripe = 1 WHERE player = ?1 AND NOT harvested_unripe",
                      {call.me}))
    return {{"result", kNotDone}, {"numb", 0}, {"info", fruitOf(call, call.me)}};
  trees::beginCrop(call, call.now);
  return {{"result", kDone}, {"numb", crop.hanging()}, {"info", fruitOf(call, call.me)}};
}

// The game tells that it has counted fruit. It is off the tree already.
json acknowledge(const Call&) { return result(kDone); }

json rain(const Call& call) {
  constexpr int kClocksDiffer = 10;  // seconds by which the game's cloud may come early
  // With 10 seconds left the rain is accepted, with 11 it is not.
  if (secondsToCloud(call, call.me) > kClocksDiffer) return {{"result", kNotDone}, {"time", 0}, {"numb", 0}};
  const trees::Crop crop = trees::cropOf(call, call.me);
  // Rain adds a share of the crop's limit, rounded down, but never more than the room left. With a
  // limit of 50 and 10 percent that is 5, yet only 2 when 48 have grown. The room is measured from
  // what has grown, not from what still hangs.
  const int64_t fruit =
      std::min(crop.level.limit * treeSetting(call, "rainPercent") / 100, crop.level.limit - crop.grown);
  trees::setGrown(call, crop.grown + fruit);
  // The next cloud is counted from now and not from when this one was due, so clouds that were
  // missed do not pile up.
  call.db.change("UPDATE trees SET next_cloud = ?2 WHERE player = ?1",
                 {call.me, call.now + call.rules.betweenClouds});
  return {{"result", kDone}, {"time", call.rules.rainTime}, {"numb", fruit}};
}

// Picks by relative weight, which need not add up to 100: weights 3 and 1 give the first entry
// three times out of four.
int64_t drawMultiplier(const Call& call) {
  const json& multipliers = call.settings.at("tree").at("multipliers");
  // An empty list has no element to index below, so it has to leave here, as a plain single grab.
  if (multipliers.empty()) return 1;
  std::vector<int> weights;
  for (const json& multiplier : multipliers) weights.push_back(multiplier["weight"]);
  return multipliers[std::discrete_distribution<size_t>(weights.begin(), weights.end())(call.random)]
                    ["times"];
}

// The owner loses the fruit only once, whatever the multiplier.
json grabFruit(const Call& call) {
  const PlayerId owner = call.other();
  if (!friends::has(call, owner)) return result(kNotDone);
  const trees::Crop crop = trees::cropOf(call, owner);
  // The state is worked out again here rather than taken from what the game was told earlier,
  // since others may have grabbed in the meantime.
  const Grab state = grabState(call, owner, crop);
  // The two states that rule out a grab go out as the refusal's code; unripe passes and gets the
  // ordinary "not done" below.
  refuseUnless(state == unripe || state == ripe, state);
  // Rounded down: at 10 percent, 35 hanging fruit give 3, and 9 give none.
  const int64_t fruit = crop.hanging() * treeSetting(call, "grabPercent") / 100;
  // Leaving before the INSERT means that a grab of nothing does not count against this player or
  // the tree's limit.
  if (state == unripe || fruit == 0) return result(kNotDone);
  const int64_t multiplier = drawMultiplier(call);
  // Fruit and multiplier are kept apart, as grabRecords shows both the plain number and the
  // product, and grabRank sums only the plain one.
  call.db.change("INSERT INTO grabs VALUES (NULL, ?1, ?2, ?3, ?4, ?5, ?6)",
                 {owner, crop.number, call.me, call.now, fruit, multiplier});
  return {{"result", kDone}, {"numb", fruit}, {"times", multiplier}};
}

// One page of the grabs at a tree, newest first. The total comes from a query of its own, because
// the page is cut by LIMIT.
json grabRecords(const Call& call) {
  const PlayerId owner = call.other();
  const Page page(call);
  // The column is written grabs.fruit since players has a fruit column too, and the bare name
  // would be ambiguous in this join.
  json entries = call.db.rows(R"sql(
      SELECT CAST(thief AS TEXT) AS id, name, head AS wxhead, time, grabs.fruit AS numb,
             grabs.fruit * multiplier AS numdb
      FROM grabs JOIN players ON players.id = thief WHERE owner = ?1 ORDER BY grabs.id DESC LIMIT ?2 OFFSET ?3)sql",
                              {owner, Page::kLength, page.start()});
  return page.reply(owner, std::move(entries),
                    call.db.number("SELECT count(*) FROM grabs WHERE owner = ?1", {owner}));
}

// Adds up each thief's grabs over all crops of this owner, without the multipliers: grabs of 3 and
// 4 fruit rank as 7 even if one was doubled.
json grabRank(const Call& call) {
  const PlayerId owner = call.other();
  return {{"optid", std::to_string(owner)},
          {"data",
           call.db.rows("SELECT CAST(thief AS TEXT) AS id, sum(fruit) AS numb FROM grabs WHERE owner = ?1 "
                        "GROUP BY thief ORDER BY numb DESC",
                        {owner})}};
}

constexpr Route kFruit[] = {
    {Command::fruitInfo, fruitInfo},       {Command::friendsTreeTimes, friendsTreeTimes},
    {Command::harvest, harvest},           {Command::confirmHarvest, acknowledge},
    {Command::takeTreeFruit, acknowledge}, {Command::rain, rain},
    {Command::grabFruit, grabFruit},       {Command::grabRecords, grabRecords},
    {Command::grabRank, grabRank},
};

}  // namespace

const Routes treeRoutes = kFruit;

}  // namespace host
