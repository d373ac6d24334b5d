/*
 * Keeps each friendship as two mirrored rows, and carries what players ask of each other as rows
 * of mail. A letter is put into the other's box by send(), fetched by letter() for its receiver,
 * and used up by answer(), which turns a yes into its effect. The one who acts is call.me
 * throughout, so acting for the other side takes a call.as().
 */
#include "host/server/friends.h"

#include "host/server/players.h"

namespace host::friends {

namespace {

bool isListFull(const Call& call, PlayerId player) {
  // Not just equal: add() asks for no limit, so a list can be longer than the tree allows.
  return call.db.number("SELECT count(*) FROM friends WHERE player = ?1", {player}) >=
         players::treeLevel(call, player).friends;
}

void post(const Call& call, PlayerId to, Mail type) {
  call.db.change("INSERT INTO mail (player, sender, type) VALUES (?1, ?2, ?3)", {to, call.me, type});
}

void answerSeatOffer(const Call& call, PlayerId owner, bool isYes) {
  if (isYes)
    call.db.change("UPDATE seats SET seated = ?3 WHERE owner = ?1 AND guest = ?2",
                   {owner, call.me, call.now});
  else
    call.db.change("DELETE FROM seats WHERE owner = ?1 AND guest = ?2", {owner, call.me});
}

}  // namespace

bool has(const Call& call, PlayerId other) {
  return call.db.number("SELECT 1 FROM friends WHERE player = ?1 AND friend = ?2", {call.me, other}) != 0;
}

void add(const Call& call, PlayerId other) {
  // One statement writes both directions, so that neither side has a friend who lacks the other.
  // News goes out only when change() gives something other than 0.
  if (call.db.change("INSERT OR IGNORE INTO friends (player, friend) VALUES (?1, ?2), (?2, ?1)",
                     {call.me, other}))
    send(call, other, Mail::friendNews);
}

void remove(const Call& call, PlayerId other) {
  if (!has(call, other)) return;
  // The second pass does the same with the roles swapped. It needs call.as(one), because
  // takeBack() removes mail that its caller has sent.
  for (const auto& [one, two] : {std::pair(call.me, other), std::pair(other, call.me)}) {
    call.db.change("DELETE FROM friends WHERE player = ?1 AND friend = ?2", {one, two});
    call.db.change("DELETE FROM seats WHERE owner = ?1 AND guest = ?2", {one, two});
    takeBack(call.as(one), two, Mail::seatOffer);
  }
  send(call, other, Mail::friendNews);
}

int roomWith(const Call& call, PlayerId other) {
  // The own list is looked at first, so when both are full the result is kOwnListFull.
  return isListFull(call, call.me) ? kOwnListFull : isListFull(call, other) ? kOtherListFull : kDone;
}

bool send(const Call& call, PlayerId to, Mail type) {
  if (call.db.number("SELECT 1 FROM mail WHERE player = ?1 AND sender = ?2 AND type = ?3",
                     {to, call.me, type}))
    return false;
  post(call, to, type);
  return true;
}

void takeBack(const Call& call, PlayerId to, Mail type) {
  call.db.change("DELETE FROM mail WHERE player = ?1 AND sender = ?2 AND type = ?3", {to, call.me, type});
}

std::optional<Letter> letter(const Call& call, int64_t id) {
  const json row = call.db.row("SELECT sender, type FROM mail WHERE id = ?1 AND player = ?2", {id, call.me});
  if (row.is_null()) return std::nullopt;
  return Letter{id, numberIn(row, "sender"), static_cast<Mail>(numberIn(row, "type"))};
}

int answer(const Call& call, const Letter& letter, bool isYes) {
  // Already being friends skips the test for room, so a request that has become needless is just
  // taken out. A full list returns before the DELETE below, which is what keeps the letter.
  if (isYes && letter.type == Mail::friendRequest && !has(call, letter.sender)) {
    if (const int room = roomWith(call, letter.sender); room != kDone) return room;
    add(call, letter.sender);
  }
  // Each life that was asked for counts, also while an earlier one still waits.
  if (isYes && letter.type == Mail::lifeRequest) post(call, letter.sender, Mail::life);
  if (isYes && letter.type == Mail::treeHelpRequest) send(call, letter.sender, Mail::treeHelp);
  // A no matters here too: it deletes the row in seats that the offer holds.
  if (letter.type == Mail::seatOffer) answerSeatOffer(call, letter.sender, isYes);
  call.db.change("DELETE FROM mail WHERE id = ?1", {letter.id});
  return kDone;
}

}  // namespace host::friends
