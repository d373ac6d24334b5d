/*
 * Sends the requests about the friends in the tree house and carries their outcome into treeState.
 * An invitation or a report counts only with result 0, while a seat is freed whatever the result.
 * The handler is set up with afterReply() before its request goes out, and seat changes pass
 * through setSeat(), which also tells the screens.
 */
#include "logic/after_reply.h"
#include "logic/logic.h"
#include "logic/minute_stamp.h"
#include "net/requests/tree_requests.h"

namespace {

// TreeState::getState()
constexpr int kFree = 0;
constexpr int kInvited = 1;

// Has to hold before setSeat(), which indexes unchecked: as size_t, a seat of -1 would become a
// huge index.
bool isSeat(const Logic& logic, int seat) { return seat >= 0 && seat < std::ssize(logic.treeState.seats); }

void setSeat(Logic& logic, int seat, int state, const std::string& id) {
  TreeState& place = logic.treeState.seats[static_cast<size_t>(seat)];
  place.setState(state);
  place.setId(id);
  logic.dispatchEvent(Event::treeHouseSeatsChanged, 0);
}

template <class SeatRequest>
void sendSeat(int seat, const std::string& id) {
  SeatRequest request;
  request.setOptid(id);
  request.setPos(seat);
  request.send(false);
}

// Whatever the server's result is: the player wants the seat free.
template <class SeatRequest>
void freeSeat(Logic& logic, int seat, const std::string& id) {
  if (!isSeat(logic, seat)) return;
  afterReply(logic, Command::removeFromTreeHouse, [&logic, seat](int) { setSeat(logic, seat, kFree, ""); });
  sendSeat<SeatRequest>(seat, id);
}

}  // namespace

void Logic::nt_treest() {
  // Stamped at sending and not at the reply, so nt_if_treest() stays quiet meanwhile: after a
  // request in minute 100 it asks again from minute 102.
  timeRec.settm_treest(minuteStamp());
  TreeStateReq().send(false);
}

void Logic::nt_if_treest() {
  if (isStale(timeRec.gettm_treest())) nt_treest();
}

void Logic::nt_treeyq(const std::string& id, int seat) {
  if (!isSeat(*this, seat)) return;
  afterReply(*this, Command::inviteToTreeHouse, [this, seat, id](int result) {
    if (result == 0) setSeat(*this, seat, kInvited, id);
  });
  sendSeat<TreeFriendAddReq>(seat, id);
}

void Logic::nt_treehyyqcalcel(int seat, const std::string& id) {
  freeSeat<TreeFriendAddCancelReq>(*this, seat, id);
}
void Logic::nt_treehydel(int seat, const std::string& id) { freeSeat<TreeFriendDelReq>(*this, seat, id); }

// The reply does not say whose report it is; it waits in the last place.
void Logic::nt_treereport(int seat, const std::string& id) {
  if (!isSeat(*this, seat)) return;
  afterReply(*this, Command::treeFriendReport, [this, seat](int result) {
    if (result == 0) treeReports[seat] = treeReports[3];
  });
  TreeFriendReportReq request;
  request.setOptid(id);
  request.send(false);
}

void Logic::nt_treefruit(int, const std::string& id) {
  TreeFruitReq request;
  request.setOptid(id);
  request.send(false);
}
