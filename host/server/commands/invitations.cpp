// Players who came by another one's shared link, and the inviter's rewards for them.

#include "host/server/commands/commands.h"
#include "host/server/friends.h"

namespace host {

namespace {

// The game has a tip for each but the first, with the name of the reply where there is one.
enum Binding : int { ownLink = 1, friendsAlready = 4, invitedBefore = 5, unknownInviter = 6, ladderFull = 7 };

// The outcome is selected as a constant column, so that one row is the whole reply. A player
// without a name is shown by his id.
json bindingReply(const Call& call, int outcome, PlayerId inviter) {
  return call.db.row(R"sql(
      SELECT ?2 AS result, CAST(id AS TEXT) AS userid, iif(name = '', CAST(id AS TEXT), name) AS name, head AS headurl
      FROM players WHERE id = ?1)sql",
                     {inviter, outcome});
}

// Ties the caller to the player whose link he used, once at most. The checks run from the link
// itself to the state of both players, and the first that fails decides the reply; nothing is
// written before all have passed.
json bindInviter(const Call& call) {
  constexpr int kColumnsOfLadder = 20;
  // The lookup turns an id that belongs to no player into 0, which the next line tests.
  const PlayerId inviter = call.db.number("SELECT id FROM players WHERE id = ?1", {idOf(call.text("optid"))});
  if (inviter == 0) return result(unknownInviter);
  if (inviter == call.me) return result(ownLink);
  // This comes before the test for an earlier invitation. Opening the same link again therefore
  // reports friendsAlready while the two are friends, since binding made them so.
  if (friends::has(call, inviter)) return bindingReply(call, friendsAlready, inviter);
  // The reply shows the inviter who is on record, not the one from the link just opened.
  if (const PlayerId first = call.db.number("SELECT inviter FROM invitations WHERE player = ?1", {call.me}))
    return bindingReply(call, invitedBefore, first);
  // An inviter with 19 invitations still gets his twentieth; the next one is refused.
  if (call.db.number("SELECT count(*) FROM invitations WHERE inviter = ?1", {inviter}) >= kColumnsOfLadder)
    return bindingReply(call, ladderFull, inviter);
  call.db.change("INSERT INTO invitations (player, inviter) VALUES (?1, ?2)", {call.me, inviter});
  friends::add(call, inviter);  // whatever the trees allow: the ladder shows only friends
  return bindingReply(call, kDone, inviter);
}

// "1#1#0#0#"
std::string tiersText(const Call& call, int64_t claimed) {
  std::string text;
  // Bit 0 is the first tier. With four tiers, a claimed value of 3 has its two lowest bits set and
  // gives "1#1#0#0#".
  for (size_t tier = 0; tier < call.rules.invitationLevels.size(); ++tier)
    text += claimed >> tier & 1 ? "1#" : "0#";
  return text;
}

json invitedFriends(const Call& call) {
  json invited = call.db.rows(R"sql(
      SELECT CAST(id AS TEXT) AS uid, head AS headurl, toplv AS maxlevel, tiers_claimed AS state
      FROM invitations JOIN players ON id = player WHERE inviter = ?1 ORDER BY id)sql",
                              {call.me});
  // The query returns the bits as a number; the game gets them as text, under the same key.
  for (json& entry : invited) entry["state"] = tiersText(call, entry["state"]);
  return {{"result", kDone}, {"data", invited}};
}

// The caller is the inviter, and "optid" the player he brought. "state" marks the tiers he asks
// for, in the order of tiersText. The new bits are stored before the reply shows them.
json inviteReward(const Call& call) {
  const PlayerId other = call.other();
  // Both sides must match, so nobody can claim for a player whom someone else invited.
  const json invited = call.db.row(
      "SELECT toplv, tiers_claimed FROM invitations JOIN players ON id = player WHERE player = ?1 AND "
      "inviter = ?2",
      {other, call.me});
  refuseUnless(!invited.is_null(), Refusal::notAllowed);

  const std::vector<int> wanted = countsOf(call.text("state"), '#');
  const std::vector<int>& levels = call.rules.invitationLevels;
  // A toplv of 29 thus counts as level 30 and meets a tier that asks for 30.
  const int64_t levelReached = numberIn(invited, "toplv") + 1;  // the one after the last that he passed
  int64_t claimed = invited["tiers_claimed"];
  // Bits are only added, so a tier once claimed stays claimed whatever the request says. Marks
  // beyond the known tiers are ignored, and tiers not yet reached are passed over without spoiling
  // the others.
  for (size_t tier = 0; tier < std::min(wanted.size(), levels.size()); ++tier)
    if (wanted[tier] == 1 && levelReached >= levels[tier]) claimed |= int64_t{1} << tier;
  // No new bit means that all the tiers asked for were claimed before or are still out of reach;
  // both get the same refusal.
  refuseUnless(claimed != invited["tiers_claimed"], Refusal::tooLate);
  call.db.change("UPDATE invitations SET tiers_claimed = ?2 WHERE player = ?1", {other, claimed});
  return {{"optid", std::to_string(other)}, {"state", tiersText(call, claimed)}};
}

constexpr Route kInvitations[] = {
    {Command::bindInviter, bindInviter},
    {Command::invitedFriends, invitedFriends},
    {Command::inviteReward, inviteReward},
};

}  // namespace

const Routes invitationRoutes = kInvitations;

}  // namespace host
