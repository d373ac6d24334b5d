// What players ask of each other, and their answers.

#include "engine/base/log.h"
#include "host/server/commands/commands.h"
#include "host/server/friends.h"

namespace host {

namespace {

using friends::Mail;

constexpr int kMailYes = 0;  // the "state" of an answer; 1 is no

// The game reads no more than 512 KB, and takes a letter that has gone from the list for an answered one. So
// it gets the oldest, and the next ones when these are answered.
json mailList(const Call& call) {
  return call.db.rows(R"sql(
      SELECT CAST(mail.id AS TEXT) AS msgid, CAST(sender AS TEXT) AS id, CAST(sender AS TEXT) AS optid,
             iif(name = '', CAST(sender AS TEXT), name) AS name, head, type, 0 AS state
      FROM mail JOIN players ON players.id = sender WHERE player = ?1 ORDER BY mail.id LIMIT 100)sql",
                      {call.me});
}

json answerMail(const Call& call) {
  const auto letter = friends::letter(call, idOf(call.text("msgid")));
  refuseUnless(letter.has_value(), Refusal::unknown);
  const int64_t seat =
      letter->type == Mail::seatOffer
          ? call.db.number("SELECT pos FROM seats WHERE owner = ?1 AND guest = ?2", {letter->sender, call.me})
          : 0;
  const int outcome = friends::answer(call, *letter, call.number("state") == kMailYes);
  return {{"result", outcome}, {"type", letter->type}, {"pos", seat}};
}

// The game takes any reply to mean all of them. So it gets none when not one could be answered, and friend
// requests that found no room are back with its next list.
json answerMails(const Call& call) {
  int answered = 0, outcome = kDone;
  for (const int64_t id : call.ids("msgid")) {
    const auto letter = friends::letter(call, id);
    const int one = letter ? friends::answer(call, *letter, call.number("state") == kMailYes) : kNotDone;
    if (one == kDone)
      ++answered;
    else
      outcome = one;
  }
  refuseUnless(answered > 0, Refusal::tooLate);
  return {{"result", outcome}, {"type", call.number("type")}};
}

json dropMails(const Call& call) {
  for (const int64_t id : call.ids("msgid"))
    if (const auto letter = friends::letter(call, id)) friends::answer(call, *letter, false);
  return result(kDone);
}

template <Mail kRequest>
json askFriends(const Call& call) {
  std::vector<PlayerId> asked = call.ids("optid");
  std::erase_if(asked, [&call](PlayerId other) { return !friends::has(call, other); });
  refuseUnless(!asked.empty(), Refusal::notAllowed);
  for (const PlayerId other : asked) friends::send(call, other, kRequest);
  return result(kDone);
}

// Without having been asked; not while the last one still waits.
json sendLives(const Call& call) {
  const PlayerId other = call.other();
  refuseUnless(friends::has(call, other), Refusal::notAllowed);
  refuseUnless(friends::send(call, other, Mail::life), Refusal::tooLate);
  call.db.change("UPDATE friends SET lives_sent = lives_sent + 1 WHERE player = ?1 AND friend = ?2",
                 {call.me, other});
  return result(kDone);
}

// There is no service here that could bring it to a phone.
json push(const Call& call) {
  const json note = {{"from", call.me}, {"to", call.ids("p_user")}, {"text", call.text("p_info")}};
  engine::log(engine::LogLevel::info, "server", "push " + note.dump());
  return result(kDone);
}

constexpr Route kMail[] = {
    {Command::mailList, mailList},
    {Command::answerMail, answerMail},
    {Command::answerMails, answerMails},
    {Command::dropMails, dropMails},
    {Command::askForLives, askFriends<Mail::lifeRequest>},
    {Command::askForTreeHelp, askFriends<Mail::treeHelpRequest>},
    {Command::sendLives, sendLives},
    {Command::push, push},
};

}  // namespace

const Routes mailRoutes = kMail;

}  // namespace host
