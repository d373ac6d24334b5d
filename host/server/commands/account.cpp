// Logging in, the social account, the name and the phone number.

#include "host/server/commands/commands.h"
#include "host/server/players.h"
#include "host/server/rankings.h"

namespace host {

namespace {

// A name that the player chose himself stays.
void bindAccount(const Call& call, const std::string& wxid, const std::string& name,
                 const std::string& head) {
  // The social account is overwritten without a check, so callers decide beforehand whether the
  // player may have it. An empty new head keeps the old one.
  call.db.change(
      "UPDATE players SET wxid = ?2, name = iif(name = '', ?3, name), head = iif(?4 = '', head, ?4) WHERE id "
      "= ?1",
      {call.me, wxid, name, head});
}

// A social account that is new here goes to the player whom the game names, if he is this device's guest.
PlayerId whoLogsIn(const Call& call) {
  const std::string wxid = call.header("wxid"), device = call.header("lsn");
  refuseUnless(!device.empty(), Refusal::malformed);  // all without one would share a guest and a key
  // Only a player without a social account counts as the guest. Once bindAccount has set one, this
  // query no longer finds him.
  const PlayerId guest = call.db.number("SELECT id FROM players WHERE device = ?1 AND wxid = ''", {device});
  if (wxid.empty()) return guest != 0 ? guest : players::add(call, device);

  PlayerId player = players::ofSocialAccount(call, wxid);
  // With no guest and no valid id both sides are 0, so player stays 0 and the next line adds a new
  // one.
  if (player == 0 && guest == idOf(call.header("id"))) player = guest;
  if (player == 0) player = players::add(call, std::nullopt);
  // The anonymous call has no player in me, and bindAccount updates the row of me, hence the call
  // made for this player.
  bindAccount(call.as(player), wxid, call.header("wxname"), call.header("wxhead"));
  return player;
}

// Finds or adds the player first, then works with a call in his name. The old row has to be read
// before the update, which overwrites the last login that both the day count and the reply need.
json login(const Call& anonymous) {
  const Call call = anonymous.as(whoLogsIn(anonymous));
  const json before = call.db.row("SELECT last_login, days_in_a_row FROM players WHERE id = ?1", {call.me});
  const int64_t lastLogin = before["last_login"];
  const int64_t daysSince = call.today() - dayOf(lastLogin);
  // Days are those of the reset time zone, not spans of 24 hours. With 4 days in a row, another
  // login on the same day keeps 4, one on the next day gives 5, and one after a longer gap starts
  // again at 1.
  const int64_t days = daysSince == 0 || daysSince == 1 ? numberIn(before, "days_in_a_row") + daysSince : 1;
  call.db.change("UPDATE players SET last_login = ?2, days_in_a_row = ?3, package = ?4 WHERE id = ?1",
                 {call.me, call.now, days, call.header("pack")});
  // proposedFriends picks strangers from the star scores, so a player without an entry there is
  // never proposed.
  rankings::keepBest(call, {Ranking::stars}, 0);

  // The coming midnight in UTC+8. For now = 0 it is the start of day 1, 86400 - 28800 = 57600.
  const int64_t nextReset = startOfDay(call.today() + 1);
  return {{"info", players::ownRecord(call)},
          {"lastlogintime", lastLogin == 0 ? call.now : lastLogin},
          {"resettime", nextReset},
          {"shopresttime", nextReset},
          {"contsign", days},
          {"fxtoplv", rankings::scoreOf(call, {Ranking::sideLineMaps})},
          {"sessionkey", call.sessions.open(call.me, call.header("lsn"))}};
}

json serverTime(const Call& call) { return {{"time", call.now}}; }

json socialAccountState(const Call& call) {
  constexpr int kNew = 0, kKnown = 1;
  return result(players::ofSocialAccount(call, call.text("wxid")) != 0 ? kKnown : kNew);
}

// Binding again to the player's own account is allowed and renews the head. An account of another
// player, or a second account for this one, is refused, so a binding never moves.
json bindSocialAccount(const Call& call) {
  const std::string wxid = call.text("wxid");
  refuseUnless(!wxid.empty(), Refusal::malformed);
  const PlayerId owner = players::ofSocialAccount(call, wxid);
  refuseUnless(owner == call.me || (owner == 0 && !players::hasSocialAccount(call)), Refusal::notAllowed);
  bindAccount(call, wxid, call.text("wxname"), call.text("wxhead"));
  return {{"player", players::ownRecord(call)}};
}

json bindReward(const Call& call) {
  refuseUnless(players::hasSocialAccount(call), Refusal::notAllowed);
  // The condition on bindreward lets the update succeed once. A repeated request matches no row
  // and is refused as too late.
  refuseUnless(
      call.db.change("UPDATE players SET bindreward = 1 WHERE id = ?1 AND bindreward = 0", {call.me}),
      Refusal::tooLate);
  return result(kDone);
}

// The limit counts bytes, so 96 allows 32 characters of three bytes each. A name that is empty or
// too long gets a result and not an error, unless it exceeds the general limit of text.
json renamePlayer(const Call& call) {
  constexpr int kRefused = 2;  // the game goes back to the old name
  constexpr size_t kLongest = 96;
  const std::string name = call.text("name");
  if (name.empty() || name.size() > kLongest) return result(kRefused);
  call.db.change("UPDATE players SET name = ?2 WHERE id = ?1", {call.me, name});
  return result(kDone);
}

// For the guest whom a social account has replaced. The game sends it as well when the guest has become that
// account.
json cleanUserData(const Call& call) {
  // This must come before the wipe, which would otherwise hit the player who has just taken over
  // the social account.
  refuseUnless(!players::hasSocialAccount(call), Refusal::notAllowed);
  players::wipe(call);
  return result(kDone);
}

json bindPhone(const Call& call) {
  constexpr size_t kLongest = 20;
  const std::string phone = call.text("tellphone");
  // Takes 1 to 20 digits and nothing else, so a leading + or a blank gives kNotDone and leaves the
  // stored number as it was.
  if (phone.empty() || phone.size() > kLongest || phone.find_first_not_of("0123456789") != phone.npos)
    return result(kNotDone);
  call.db.change("UPDATE players SET phone = ?2 WHERE id = ?1", {call.me, phone});
  return result(kDone);
}

json phoneState(const Call& call) {
  // The comparison yields 1 or 0, so the reply tells whether there is a number without giving it
  // away.
  return {{"result", kDone},
          {"state", call.db.number("SELECT phone <> '' FROM players WHERE id = ?1", {call.me})}};
}

constexpr Route kAccount[] = {
    {Command::login, login},
    {Command::serverTime, serverTime},
    {Command::socialAccountState, socialAccountState},
    {Command::bindSocialAccount, bindSocialAccount},
    {Command::bindReward, bindReward},
    {Command::rename, renamePlayer},
    {Command::cleanUserData, cleanUserData},
    {Command::bindPhone, bindPhone},
    {Command::phoneState, phoneState},
};

}  // namespace

// The extern declaration in commands.h makes this constant visible to handlerOf; a const at this
// level would otherwise be local to the file. The span only points to the table, which lives as
// long as the program.
const Routes accountRoutes = kAccount;

}  // namespace host
