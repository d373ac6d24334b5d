/*
 * Creates, resets and describes players, and keeps the results of their games. Level results take
 * two steps: keepLevelResult() keeps one level, and countProgress() then sums them all up into the
 * player's own row, so it has to follow. A record is built in two layers: publicRecord() fills the
 * private fields with blanks, and ownRecord() lays the real values over them for the player who
 * calls.
 */
#include "host/server/players.h"

#include "host/server/rankings.h"
#include "host/server/teams.h"
#include "host/server/trees.h"

namespace host::players {

namespace {

constexpr int kLastLevel = 100'000;  // far beyond any game; with it the sum of all stars fits 32 bits

}  // namespace

PlayerId add(const Call& call, const std::optional<std::string>& device) {
  // iif() stores NULL when there is no device; the "" only fills the parameter then.
  const PlayerId player =
      call.db.number("INSERT INTO players (device, created) VALUES (iif(?1, ?2, NULL), ?3) RETURNING id",
                     {device.has_value(), device.value_or(""), call.now});
  trees::plant(call.as(player));
  return player;
}

void wipe(const Call& call) {
  teams::leave(call);
  // RETURNING rescues what the new row takes over. With the same id, device and creation time it
  // is still the same player to others, while the columns not named here start from their
  // defaults.
  const json kept = call.db.row("DELETE FROM players WHERE id = ?1 RETURNING device, created", {call.me});
  call.db.change("INSERT INTO players (id, device, created) VALUES (?1, ?2, ?3)",
                 {call.me, textIn(kept, "device"), numberIn(kept, "created")});
  trees::plant(call);
}

PlayerId ofSocialAccount(const Call& call, const std::string& wxid) {
  // Players without a social account have '' here, so an empty wxid would otherwise find one of
  // them.
  return call.db.number("SELECT id FROM players WHERE wxid = ?1 AND wxid <> ''", {wxid});
}

bool hasSocialAccount(const Call& call) {
  return call.db.number("SELECT wxid <> '' FROM players WHERE id = ?1", {call.me}) != 0;
}

const Rules::Tree& treeLevel(const Call& call, PlayerId player) {
  return call.rules.tree(
      static_cast<int>(call.db.number("SELECT treelv FROM players WHERE id = ?1", {player})));
}

json publicRecord(const Call& call, PlayerId player) {
  // The rows in seats include offers not yet accepted, so housefull counts these too. The creation
  // time is moved by kZone before it is formatted, which makes createDay a local time.
  json record = call.db.row(R"sql(
      SELECT CAST(id AS TEXT) AS id, name, head AS wxhead, toplv, toplv AS treespeed, star, treelv, treelength,
             treeage, last_login AS loginTime, datetime(created + ?2, 'unixepoch') AS createDay,
             (SELECT count(*) = ?3 FROM seats WHERE owner = ?1) AS housefull,
             '' AS wxid, 0 AS issign, 0 AS gold, 0 AS diamond, 0 AS fruit, '' AS tools, 0 AS starreward
      FROM players WHERE id = ?1)sql",
                            {player, kZone, trees::kSeats});
  // One above the best map: with 4 as the best, this is 5.
  record["fxtoplv"] = rankings::scoreOf(call.as(player), {Ranking::sideLineMaps}) + 1;
  return record;
}

json ownRecord(const Call& call) {
  json record = publicRecord(call, call.me);
  // update() overwrites the blanks of the same name and adds bindreward. issign is 1 only if the
  // day last signed is today.
  record.update(call.db.row(
      "SELECT wxid, signed_day = ?2 AS issign, gold, diamond, fruit, tools, starreward, bindreward "
      "FROM players WHERE id = ?1",
      {call.me, call.today()}));
  return record;
}

void keepLevelResult(const Call& call, int level, int stars, int score) {
  constexpr int kMostStars = 3;
  refuseUnless(level >= 1 && level <= kLastLevel && stars <= kMostStars, Refusal::malformed);
  rankings::keepBest(call, {Ranking::level, level}, score, stars);
}

void countProgress(const Call& call) {
  // The stars are summed afresh, so a second run changes nothing. toplv never falls: at 12, with
  // kept levels up to 9, it stays 12. The inner ifnull() is needed because max() of two values
  // gives NULL if one is NULL, as it is for a player without results.
  const int64_t stars = call.db.number(R"sql(
      UPDATE players SET (star, toplv) = (
        SELECT ifnull(sum(scores.star), 0), max(toplv, ifnull(max(round), 0))
        FROM scores WHERE player = ?1 AND kind = ?2)
      WHERE id = ?1 RETURNING star)sql",
                                       {call.me, Ranking::level});
  rankings::keepBest(call, {Ranking::stars}, stars);
}

void keepSideLineResult(const Call& call, int map, int score) {
  refuseUnless(map >= 1 && map <= kLastLevel, Refusal::malformed);
  rankings::keepBest(call, {Ranking::sideLineMap, map}, score);
  // Here the map's number is itself the score, from which publicRecord() gets fxtoplv.
  rankings::keepBest(call, {Ranking::sideLineMaps}, map);
}

}  // namespace host::players
