// The juice event begins anew every Monday. The game counts lives and juice; the server hands out each day's
// lives, ranks the players, and knows what of the last event is still to be rewarded.

#include "framework/numbers.h"
#include "host/server/commands/commands.h"
#include "host/server/rankings.h"

namespace host {

namespace {

Ranking juiceRanking(const Call& call, int weeksAgo = 0) {
  return {Ranking::juice, weekOf(call.now).number - weeksAgo};
}

// The player's record as it is today. Its "day" is the last one whose lives the game was told: what a game
// submits after midnight is still of the day before.
json juiceRecord(const Call& call) {
  json kept = call.record("juice");
  const int64_t day = numberIn(kept, "day");
  const int64_t weeksAgo = weekOf(call.now).number - weekOf(startOfDay(day)).number;
  if (weeksAgo != 0)
    kept = {{"juice", 0},
            {"totaljuice", 0},
            {"rewardlevel", 0},
            {"joinbuy", 0},
            {"lasttotaljuice", weeksAgo == 1 ? numberIn(kept, "totaljuice") : 0},
            {"lastrewardlevel", weeksAgo == 1 ? numberIn(kept, "rewardlevel") : 0}};
  const auto& daily = call.rules.juice;
  if (day != call.today())
    kept.update({{"day", call.today()},
                 {"life", std::max<int64_t>(numberIn(kept, "life"), daily.lives)},
                 {"diamondbuy", daily.forDiamonds},
                 {"guozibuy", daily.forFruit},
                 {"sharebuy", daily.forSharing},
                 {"videobuy", daily.forVideos}});
  return kept;
}

json juiceData(const Call& call) {
  json data = juiceRecord(call);
  call.keepRecord("juice", data);
  const auto placeOrNone = [](int64_t place) { return place == 0 ? -1 : place; };
  const int64_t age =
      call.today() - dayOf(call.db.number("SELECT created FROM players WHERE id = ?1", {call.me}));
  data.update({{"diamondbuynum", joinNumbers(call.rules.juice.diamondPrices)},
               {"guozibuynum", call.rules.juice.fruitPrice},
               {"newhand", age < numberIn(call.settings.at("juiceEvent"), "newcomerDays") ? 1 : 0},
               {"lastrank", placeOrNone(rankings::placeOf(call, juiceRanking(call, 1)))},
               {"pcklastrank", placeOrNone(rankings::placeInChannel(call, juiceRanking(call, 1)))}});
  return {{"data", data}, {"time", weekOf(call.now).end - call.now}};
}

json submitJuiceData(const Call& call) {
  json kept = call.record("juice");
  if (kept.empty()) kept = juiceRecord(call);
  if (startOfDay(kept["day"]) < weekOf(call.now).begin) return result(kNotDone);  // its ranking is closed
  kept.update(countsIn(call, {"juice", "life", "totaljuice", "rewardlevel", "joinbuy"}));
  for (const char* key : {"diamondbuy", "guozibuy", "sharebuy", "videobuy"})
    kept[key] = std::max(call.number(key), 0);
  call.keepRecord("juice", kept);
  if (const int total = call.count("totaljuice"); total > 0)
    rankings::keepBest(call, juiceRanking(call), total);
  return result(kDone);
}

// The rewards for the last event's juice were granted, all levels of them.
json takeJuiceReward(const Call& call) {
  constexpr int kLastRewardLevel = 5;
  json kept = juiceRecord(call);
  kept["lastrewardlevel"] = kLastRewardLevel;
  call.keepRecord("juice", kept);
  return result(kDone);
}

// "rewardliqu" is 0 while the reward for the last event's rank waits.
json juiceMedal(const Call& call) {
  json kept = call.record("juiceMedal");
  const int64_t week = weekOf(call.now).number;
  const int64_t place = rankings::placeOf(call, juiceRanking(call, 1));
  const bool isWaiting =
      place >= 1 && place <= call.rules.juice.lastRewardedRank && numberIn(kept, "rewardedInWeek") != week;
  if (isWaiting) {
    kept["offeredInWeek"] = week;
    call.keepRecord("juiceMedal", kept);
  }
  return {{"medal", numberIn(kept, "medal")}, {"rewardliqu", isWaiting ? 0 : 1}};
}

// A game that has not heard of the reward sends a "rewardliqu" of 1 too, with each medal.
json submitJuiceMedal(const Call& call) {
  json kept = call.record("juiceMedal");
  kept["medal"] = std::max<int64_t>(numberIn(kept, "medal"), call.count("medal"));
  if (call.number("rewardliqu") != 0 && kept.contains("offeredInWeek"))
    kept["rewardedInWeek"] = numberIn(kept, "offeredInWeek");
  call.keepRecord("juiceMedal", kept);
  return result(kDone);
}

// Of the sales channel whose package is named, else of the friends ("num" 0) or the country.
json juiceRank(const Call& call) {
  constexpr int kAmongFriends = 1, kInCountry = 2, kInChannel = 3, kMost = 100;
  const std::string package = call.text("pck");
  const int type = !package.empty() ? kInChannel : call.number("num") == 0 ? kAmongFriends : kInCountry;
  const Ranking ranking = juiceRanking(call);
  rankings::Lines lines = type == kAmongFriends ? rankings::amongFriends(call, ranking, rankings::Who::all)
                          : type == kInCountry  ? rankings::best(call, ranking, kMost)
                                                : rankings::bestInChannel(call, ranking, kMost, package);
  // The game puts its player into a list without making it longer, so he needs a line while there is room.
  if (lines.size() < kMost && std::ranges::count(lines, std::to_string(call.me), &rankings::Line::id) == 0) {
    lines.push_back(rankings::ownLine(call, ranking));
    lines.back().place = std::ssize(lines);
  }
  json entries = json::array();
  for (const rankings::Line& line : lines)
    entries.push_back({{"userid", line.id},
                       {"username", line.name},
                       {"wxhead", line.head},
                       {"rank", line.place},
                       {"num", line.score},
                       {"medal", numberIn(call.as(idOf(line.id)).record("juiceMedal"), "medal")}});
  return {{"type", type}, {"data", entries}};
}

constexpr Route kJuice[] = {
    {Command::juiceData, juiceData},   {Command::submitJuiceData, submitJuiceData},
    {Command::juiceMedal, juiceMedal}, {Command::submitJuiceMedal, submitJuiceMedal},
    {Command::juiceRank, juiceRank},   {Command::takeJuiceReward, takeJuiceReward},
};

}  // namespace

const Routes juiceRoutes = kJuice;

}  // namespace host
