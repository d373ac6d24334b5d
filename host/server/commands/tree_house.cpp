// The seats of the tree house. A friend is offered one by mail; once he sits there he brings the owner a part
// of what grows on his own tree, which does not lose by that.

#include "host/server/commands/commands.h"
#include "host/server/friends.h"
#include "host/server/players.h"
#include "host/server/trees.h"

namespace host {

namespace {

// A vacant seat has no row in the table. A row without a "seated" time is an offer, and one with
// it is an occupied seat.
enum SeatState : int { vacant = 0, offered = 1, occupied = 2 };

// "geta" is all fruit that he brought, "getb" what the owner has not taken yet.
json seatReport(const Call& call, const json& seat) {
  const bool isSeated = !seat["seated"].is_null();
  const int64_t percent = numberIn(call.settings.at("tree"), "seatPercent");
  const int64_t time = isSeated ? std::max<int64_t>(call.now - numberIn(seat, "seated"), 0) : 0;
  // Worked out anew from the whole time in the seat and the tree's present level; no running sum
  // is stored. Dividing last loses a fraction only once: two hours at 60 an hour and 10 percent
  // give 12.
  const int64_t brought = time * players::treeLevel(call, seat["guest"]).anHour * percent / (100 * kHour);
  // What was brought can drop below what was taken, for instance when the percentage is lowered.
  // With 10 brought and 12 taken the owner sees 0 and not -2.
  const int64_t waiting = std::max<int64_t>(brought - numberIn(seat, "taken"), 0);
  return {{"pos", seat["pos"]},
          {"id", seat["guest"].dump()},
          {"state", isSeated ? occupied : offered},
          {"rate", percent},
          {"time", time},
          {"geta", brought},
          {"getb", waiting},
          {"fruit", waiting}};
}

json reportOnGuest(const Call& call) {
  const json seat =
      call.db.row("SELECT * FROM seats WHERE owner = ?1 AND guest = ?2", {call.me, call.other()});
  refuseUnless(!seat.is_null(), Refusal::unknown);
  return seatReport(call, seat);
}

json treeState(const Call& call) {
  json seats = json::array();
  // Goes by position and not by row, so vacant seats are reported too and the list keeps its
  // order.
  for (int pos = 0; pos < trees::kSeats; ++pos) {
    const json seat = call.db.row("SELECT * FROM seats WHERE owner = ?1 AND pos = ?2", {call.me, pos});
    seats.push_back(seat.is_null() ? json{{"pos", pos}, {"id", ""}, {"state", vacant}}
                                   : seatReport(call, seat));
  }
  return seats;
}

json inviteToTreeHouse(const Call& call) {
  const PlayerId guest = call.other();
  const int pos = call.count("pos");
  // The insert runs only when the position and the friendship are in order. If the table already
  // holds a conflicting seat, OR IGNORE changes no row, and no mail goes out.
  if (pos >= trees::kSeats || !friends::has(call, guest) ||
      !call.db.change("INSERT OR IGNORE INTO seats (owner, pos, guest) VALUES (?1, ?2, ?3)",
                      {call.me, pos, guest}))
    return result(kNotDone);
  friends::send(call, guest, friends::Mail::seatOffer);
  return result(kDone);
}

json removeFromTreeHouse(const Call& call) {
  const PlayerId guest = call.other();
  // Works for an offer as well as for an occupied seat. The row holds "seated" and "taken", so
  // fruit not yet fetched goes with it.
  refuseUnless(call.db.change("DELETE FROM seats WHERE owner = ?1 AND pos = ?2 AND guest = ?3",
                              {call.me, call.number("pos"), guest}),
               Refusal::unknown);
  friends::takeBack(call, guest, friends::Mail::seatOffer);
  return result(kDone);
}

json treeFriendReport(const Call& call) {
  json report = reportOnGuest(call);
  report["result"] = kDone;
  return report;
}

json takeGuestsFruit(const Call& call) {
  const int64_t fruit = reportOnGuest(call)["fruit"];
  // Adds what is handed out to "taken", which lowers the next report by as much: with 12 brought
  // and 5 taken the owner gets 7, and "taken" becomes 12.
  call.db.change("UPDATE seats SET taken = taken + ?3 WHERE owner = ?1 AND guest = ?2",
                 {call.me, call.other(), fruit});
  return {{"fruit", fruit}};
}

constexpr Route kTreeHouse[] = {
    {Command::treeState, treeState},
    {Command::inviteToTreeHouse, inviteToTreeHouse},
    {Command::removeFromTreeHouse, removeFromTreeHouse},
    {Command::treeFriendReport, treeFriendReport},
    {Command::treeFruit, takeGuestsFruit},
};

}  // namespace

const Routes treeHouseRoutes = kTreeHouse;

}  // namespace host
