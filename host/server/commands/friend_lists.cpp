// Finding, making and leaving friends.

#include "host/server/commands/commands.h"
#include "host/server/friends.h"
#include "host/server/players.h"
#include "host/server/rankings.h"

namespace host {

namespace {

// Builds the records that anyone may see. The social mark and the lives sent are added only to the
// caller's own list, so friendsOfOther doesn't show them.
json friendsOf(const Call& call, PlayerId player) {
  json records = json::array();
  for (const json& row :
       call.db.rows("SELECT friend, social, lives_sent FROM friends WHERE player = ?1", {player})) {
    json& record = records.emplace_back(players::publicRecord(call, row["friend"]));
    if (player == call.me) record.update({{"iswxfd", row["social"]}, {"hearty", row["lives_sent"]}});
  }
  return records;
}

json friendList(const Call& call) { return friendsOf(call, call.me); }

json friendsOfOther(const Call& call) {
  const PlayerId other = call.other();
  return {{"optid", std::to_string(other)}, {"player", friendsOf(call, other)}};
}

// Goes through the strangers from the newest to the oldest, and then begins again. The game drops a list in
// which anybody of its last one comes again, so these come only when there are no others.
json proposedFriends(const Call& call) {
  // The last list is kept as the record "proposed", and its final id marks where the next one goes
  // on. If it ended at 4, the order is 3, 2, 1 and then from the newest down. Without a last list
  // the mark is 0, and the newest come first.
  constexpr int kMost = 10;
  const json last = call.record("proposed").value("players", json::array());
  const auto strangersBut = [&](const json& unwanted) {
    return call.db.rows(
        R"sql(
        SELECT player FROM scores
        WHERE kind = ?2 AND round = 0 AND player <> ?1
          AND player NOT IN (SELECT friend FROM friends WHERE friends.player = ?1)
          AND player NOT IN (SELECT value FROM json_each(?3))
        ORDER BY player >= ?4, player DESC LIMIT ?5)sql",
        {call.me, Ranking::stars, unwanted.dump(), last.empty() ? 0 : last.back().get<PlayerId>(), kMost});
  };
  json strangers = strangersBut(last);
  const bool areOthers = !strangers.empty();
  // Nobody is left outside the last list, so whoever is found now was in it.
  if (!areOthers) strangers = strangersBut(json::array());

  json ids = json::array(), records = json::array();
  for (const json& row : strangers) {
    ids.push_back(row["player"]);
    records.push_back(players::publicRecord(call, row["player"]));
  }
  // A repeated or empty list is not kept, so the last full list and its mark stay as they were.
  if (areOthers) call.keepRecord("proposed", {{"players", ids}});
  return records;
}

// Sends a request by mail and makes no friendship yet. If roomWith gives anything but kDone, that
// value is the reply and no mail goes out.
json addFriend(const Call& call) {
  const PlayerId other = call.other();
  if (other == call.me || friends::has(call, other)) return result(kNotDone);
  const int room = friends::roomWith(call, other);
  if (room == kDone) friends::send(call, other, friends::Mail::friendRequest);
  return result(room);
}

json deleteFriends(const Call& call) {
  for (const PlayerId other : call.ids("optids")) friends::remove(call, other);
  return result(kDone);
}

// Friends on the social platform who play are friends here too, whatever the trees allow.
json socialFriends(const Call& call) {
  if (!players::hasSocialAccount(call)) return result(kNotDone);
  // The ids of all friends come in one text, which may exceed the short limit, so the long one is
  // passed.
  for (const std::string& wxid : split(call.text("fb_id", Call::kLongText), '#')) {
    const PlayerId other = players::ofSocialAccount(call, wxid);
    // Skips accounts that no player here has, and the player himself.
    if (other == 0 || other == call.me) continue;
    friends::add(call, other);
    // Friendship is a row for each direction, and this marks both. It has to follow add, since an
    // update can't mark rows that don't exist yet. Those who were friends before get the mark too.
    call.db.change("UPDATE friends SET social = 1 WHERE player IN (?1, ?2) AND friend IN (?1, ?2)",
                   {call.me, other});
  }
  return result(kDone);
}

constexpr Route kFriends[] = {
    {Command::friendList, friendList},           {Command::friendsOfOther, friendsOfOther},
    {Command::proposedFriends, proposedFriends}, {Command::addFriend, addFriend},
    {Command::deleteFriends, deleteFriends},     {Command::socialFriends, socialFriends},
};

}  // namespace

// handlerOf reaches the handlers above through this table only, so one without an entry is never
// called.
const Routes friendRoutes = kFriends;

}  // namespace host
