// Events, tasks and medals: records that the game keeps up and the server only stores.

#include "host/server/commands.h"

namespace host {

namespace {

json& record(json& player, int submitCommand) {
  json& kept = player["records"][std::to_string(submitCommand)];
  if (!kept.is_object()) kept = json::object();
  return kept;
}

constexpr int kJuice = 1073, kSideLine = 1092;

// The juice event begins anew every Monday.
int64_t weekOf(int64_t day) { return (day + 3) / 7; }
int64_t firstDayOf(int64_t week) { return week * 7 - 3; }

// The player's record of this week's event, with the lives of this day.
json& juiceRecord(json& player, int64_t now) {
  json& kept = record(player, kJuice);
  const int64_t today = dayOf(now), before = numberIn(kept, "day");
  if (weekOf(before) != weekOf(today)) {
    const bool wasLastWeek = weekOf(before) + 1 == weekOf(today);
    kept = {{"juice", 0},
            {"totaljuice", 0},
            {"rewardlevel", 0},
            {"joinbuy", 0},
            {"lasttotaljuice", wasLastWeek ? numberIn(kept, "totaljuice") : 0},
            {"lastrewardlevel", wasLastWeek ? numberIn(kept, "rewardlevel") : 0}};
  }
  if (before != today)
    kept.update({{"life", 3}, {"diamondbuy", 3}, {"guozibuy", 2}, {"sharebuy", 1}, {"videobuy", 1}});
  kept["day"] = today;
  return kept;
}

}  // namespace

json keepRecord(Call& call) {
  json& kept = record(*call.me, numberIn(call.envelope, "cmd"));
  if (call.body.is_object()) kept.update(call.body);
  return result(0);
}

json keptRecord(Call& call, int submitCommand) { return record(*call.me, submitCommand); }

json juiceEvent(Call& call) {
  json data = juiceRecord(*call.me, call.now);
  data["diamondbuynum"] = "20,40,60";
  data["guozibuynum"] = 1000;
  return {{"data", data}, {"time", startOfDay(firstDayOf(weekOf(dayOf(call.now)) + 1)) - call.now}};
}

// Of the sales channel whose package is named, else of the friends (0) or the country.
json juiceRank(Call& call) {
  constexpr int kFriends = 1, kCountry = 2, kChannel = 3;
  const int ranking = !call.text("pck").empty() ? kChannel : call.number("num") == 0 ? kFriends : kCountry;
  json data = json::array();
  for (auto& [id, player] : call.players.all)
    if (ranking != kFriends || isFriendOrSelf(call, id))
      data.push_back({{"userid", id},
                      {"username", player["info"]["name"]},
                      {"wxhead", player["info"]["wxhead"]},
                      {"num", juiceRecord(player, call.now)["totaljuice"]},
                      {"medal", numberIn(record(player, 1086), "medal")}});
  rank(data, "num", "rank");
  return {{"type", ranking}, {"data", data}};
}

// The rewards of the last event were granted, all five levels of them.
json juiceRewardTaken(Call& call) {
  juiceRecord(*call.me, call.now)["lastrewardlevel"] = 5;
  return result(0);
}

json sideLine(Call& call) {
  json& kept = record(*call.me, kSideLine);
  const int64_t today = dayOf(call.now);
  if (numberIn(kept, "day") != today)
    kept.update({{"life", 5}, {"sharelife", 1}, {"videolife", 1}, {"diamondlife", 1}, {"day", today}});
  json state = kept;
  state["diamondbuy"] = "20#40#60";
  return state;
}

// None runs. The game would ask again for one without an id, and take a target of 0 for reached.
json timedTask(Call&) { return {{"eventId", 0}, {"targetNum1", 1}, {"targetNum2", 1}, {"targetNum3", 1}}; }

}  // namespace host
