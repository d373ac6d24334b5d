// Logging in, the social account, signing in each day.

#include <algorithm>
#include <random>

#include "host/server/commands.h"

namespace host {

namespace {

std::string newSessionKey() {
  std::random_device random;
  char key[33];
  for (int i = 0; i < 4; ++i) std::snprintf(key + 8 * i, 9, "%08x", random());
  return key;
}

}  // namespace

json login(Call& call) {
  const std::string wxid = textIn(call.envelope, "wxid");
  const std::string lsn = textIn(call.envelope, "lsn");
  json* player = call.players.findOwner(wxid, lsn);
  if (!player) {
    player = &call.players.add(lsn, call.now);
    for (const char* key : {"wxid", "wxhead"}) (*player)["info"][key] = textIn(call.envelope, key);
    (*player)["info"]["name"] = textIn(call.envelope, "wxname");
  }
  json& info = (*player)["info"];
  const int64_t before = info["loginTime"];
  info["loginTime"] = call.now;

  const int64_t daysSince = dayOf(call.now) - dayOf(before);
  const int days = daysSince == 0   ? numberIn(*player, "days")
                   : daysSince == 1 ? numberIn(*player, "days") + 1
                                    : 1;
  (*player)["days"] = days;
  if (daysSince != 0) info["issign"] = 0;

  const int64_t nextReset = startOfDay(dayOf(call.now) + 1);
  const std::string key = call.players.sessions[info["id"]] = newSessionKey();
  return {{"info", info},
          {"sessionkey", key},
          {"lastlogintime", before == 0 ? call.now : before},
          {"resettime", nextReset},
          {"shopresttime", nextReset},
          {"contsign", days},
          {"fxtoplv", sideMapsPassed(*player)}};
}

json serverTime(Call& call) { return {{"time", call.now}}; }

json socialAccountKnown(Call& call) {
  const std::string wxid = call.text("wxid");
  return result(!wxid.empty() && call.players.findOwner(wxid, "") ? 1 : 0);
}

// The account may have a player already: then that one is given, and the game merges the two.
json bindSocialAccount(Call& call) {
  const std::string wxid = call.text("wxid");
  if (wxid.empty()) throw Refusal{kBadRequest};
  if (json* owner = call.players.findOwner(wxid, "")) return {{"player", (*owner)["info"]}};
  json& info = call.info();
  info["wxid"] = wxid;
  info["wxhead"] = call.text("wxhead");
  info["name"] = call.text("wxname");
  return {{"player", info}};
}

json bindReward(Call& call) {
  call.info()["bindreward"] = 1;
  return result(0);
}

json rename(Call& call) {
  const std::string name = call.text("name");
  constexpr int kRefused = 2;  // the game goes back to the old name
  if (name.empty()) return result(kRefused);
  call.info()["name"] = name;
  return result(0);
}

// Back to a new player, who keeps only who he is.
json cleanData(Call& call) {
  json fresh = Players::newPlayer(call.id(), textIn(*call.me, "lsn"), call.now);
  for (const char* key : {"wxid", "wxhead", "name", "createDay", "loginTime"})
    fresh["info"][key] = call.info()[key];
  *call.me = std::move(fresh);
  return result(0);
}

// Everything is on.
json switches(Call&) {
  constexpr int kFeatures = 30;
  std::string all = "1";
  for (int i = 1; i < kFeatures; ++i) all += ",1";
  return {{"result", all}, {"videolimit", 10}};
}

// Nobody writes notices here, and there is no page that a shared link could lead to.
json emptyList(Call&) { return {{"result", 0}, {"data", json::array()}}; }
json nothingToShare(Call&) { return result(1); }

// --- Signing in. The game counts; the server knows whether it was today ---

json signIn(Call& call) {
  call.info()["issign"] = 1;
  return json::object();
}

json signInStep(Call& call) {
  constexpr int kMonthly = 0, kWeekly = 1;
  json& sign = (*call.me)["sign"];
  for (const char* key :
       {"monthcount", "monthrecount", "monthtime", "videocount", "weeklycount", "weeklytime"})
    sign[key] = call.number(key);
  const int type = call.number("rtype");
  if (type == kMonthly) sign["monthday"] = dayOf(call.now);
  if (type == kWeekly) sign["weeklyday"] = dayOf(call.now);
  return {{"rtype", type}};
}

json signInState(Call& call) {
  json state = call.me->value("sign", json::object());
  state["monthflag"] = numberIn(state, "monthday") == dayOf(call.now) ? 1 : 0;
  state["weeklyflag"] = numberIn(state, "weeklyday") == dayOf(call.now) ? 1 : 0;
  return {{"body", state}};
}

}  // namespace host
