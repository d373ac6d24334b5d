// The message boards. A private note is seen by the owner and its author.

#include "host/server/commands/commands.h"
#include "host/server/friends.h"
#include "source/pelora/core/encoding.h"

namespace host {

namespace {

// That a player may type on a friend's board; the game's ready phrases don't count.
int64_t notesADay(const Call& call) { return numberIn(call.settings.at("tree"), "notesADay"); }

// Shows one page of a board, newest note first. An author is given as text, and notes that the
// reader may not see are left out in the query itself, so they take up no place on a page.
json boardPage(const Call& call) {
  const PlayerId owner = call.other();
  const int board = call.number("type");
  const Page page(call);
  json entries = call.db.rows(R"sql(
      SELECT CAST(author AS TEXT) AS id, name, head AS wxhead, time, private AS priv, text AS info
      FROM notes JOIN players ON players.id = author
      WHERE owner = ?1 AND board = ?2 AND (NOT private OR ?3 IN (owner, author))
      ORDER BY notes.id DESC LIMIT ?4 OFFSET ?5)sql",
                              {owner, board, call.me, Page::kLength, page.start()});
  // Must have the same condition as the query above, or the number of pages would reveal hidden
  // notes and not fit the list.
  const int64_t all = call.db.number(
      "SELECT count(*) FROM notes WHERE owner = ?1 AND board = ?2 AND (NOT private OR ?3 IN (owner, author))",
      {owner, board, call.me});
  json reply = page.reply(owner, std::move(entries), all);
  reply.update({{"type", board}, {"maxnum", notesADay(call)}});
  return reply;
}

json writeOnBoard(const Call& call) {
  const PlayerId owner = call.other();
  // The decoded text serves only to refuse an empty note and to recognise the ready phrases. What
  // is stored, and later sent by boardPage, is the encoded form.
  const std::string encoded = call.text("str"), text = pelora::base64Decode(encoded);
  refuseUnless(!text.empty(), Refusal::malformed);
  const bool isTyped = !text.starts_with("#modelzj#") && !text.starts_with("#modelhy#");
  if (owner != call.me) {
    refuseUnless(friends::has(call, owner), Refusal::notAllowed);
    // Counts per author and owner over all boards of that owner, from midnight in UTC+8. With a
    // limit of 3, a fourth typed note is refused while a ready phrase still passes. On his own
    // board a player has no limit.
    const int64_t typedToday =
        call.db.number("SELECT count(*) FROM notes WHERE owner = ?1 AND author = ?2 AND typed AND time >= ?3",
                       {owner, call.me, startOfDay(call.today())});
    refuseUnless(!isTyped || typedToday < notesADay(call), Refusal::tooLate);
  }
  // The values go by position, so they must keep the order of the table's columns.
  call.db.change("INSERT INTO notes VALUES (NULL, ?1, ?2, ?3, ?4, ?5, ?6, ?7)",
                 {owner, call.number("type"), call.me, call.now, call.number("priv") != 0, isTyped, encoded});
  return result(kDone);
}

constexpr Route kBoard[] = {{Command::boardPage, boardPage}, {Command::writeOnBoard, writeOnBoard}};

}  // namespace

const Routes boardRoutes = kBoard;

}  // namespace host
