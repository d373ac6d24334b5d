/*
 * Fetches the friend lists from the server, changes them there and asks for or sends help. The
 * methods return without waiting for an answer. A result comes later through Done or, for sent
 * lives, through afterReply(). Lists that are still good are not fetched again, and Done then gets
 * 0 at once.
 */
#include <algorithm>
#include <iterator>
#include <utility>

#include "logic/after_reply.h"
#include "logic/logic.h"
#include "net/entries.h"
#include "net/requests/friend_requests.h"
#include "net/requests/tree_requests.h"

namespace {

// Keeps the order of ids and drops those who are not friends.
Logic::Ids friendsAmong(const Logic& logic, const Logic::Ids& ids) {
  Logic::Ids known;
  std::ranges::copy_if(ids, std::back_inserter(known),
                       [&logic](const auto& id) { return logic.friends.has(id); });
  return known;
}

// Each friend gets a stamp, by which the screens offer him only once a day.
template <class HelpRequest>
void askForHelp(Logic& logic, const Logic::Ids& ids, void (Logic::*stamp)(const std::string&)) {
  const Logic::Ids asked = friendsAmong(logic, ids);
  // The stamps are set before the request is sent, so they stand whatever the server answers.
  for (const std::string& id : asked) (logic.*stamp)(id);
  HelpRequest request;
  request.setOptid(joinTexts(asked));
  request.send(false);
}

}  // namespace

// --- The lists ---

void Logic::nt_friendlist(Done done) { FriendsListReq().send(std::move(done), false); }

void Logic::nt_friendlist_ifneed(Done done) {
  if (getUpdatefriend()) return nt_friendlist(std::move(done));
  // Done runs here before the method returns, so a caller must have everything ready that it uses.
  if (done) done(0);
}

void Logic::nt_autofriendlist(Done done, bool force) {
  if (force || autoFriends.playerMap.empty()) return AutoFriendsListReq().send(std::move(done), false);
  if (done) done(0);
}

bool Logic::nt_friendslist_other(const std::string& id) {
  // False means that the record is already there and no request goes out.
  if (friendsOther.contains(id)) return false;
  FriendsListOtherReq request;
  request.optid = id;
  request.send(false);
  return true;
}

void Logic::nt_addfriend(const std::string& id, Done done) {
  AddFriendReq request;
  request.setOptid(id);
  request.send(std::move(done), false);
}

void Logic::nt_delfriend(Ids ids, Done done) {
  DelFriendReq request;
  // Must come before the erasing below, after which friendsAmong() would no longer find these ids.
  request.setOptids(joinTexts(friendsAmong(*this, ids)));
  request.send(std::move(done), true);
  for (const std::string& id : ids) friends.playerMap.erase(id);
  friends.sort();
  savefriends();
}

// --- Help ---

void Logic::nt_enegyhelp(const Ids& ids) {
  askForHelp<EnegyHelpReq>(*this, ids, &Logic::setreqenegy);
  savefunctime();
}

void Logic::nt_treeuphelp(const Ids& ids) { askForHelp<TreeupHelpReq>(*this, ids, &Logic::settreeup); }

void Logic::nt_sendenegy(const std::string& id) {
  // Registered before the request goes out, so that no answer is missed. The id is captured by
  // value, because the caller's text may be gone by then.
  afterReply(*this, Command::sendLives, [this, id](int result) {
    if (result != 0) return;
    if (PlayerInfo* receiver = getHyById(id)) {
      setsendenegy(id);
      receiver->addHearty(1);
    }
    dispatchEventDelay(Event::livesSent, 0, 0, id);
  });
  // A friend is stamped at once, without waiting for the answer; anyone else only when the server
  // has accepted and getHyById() finds him.
  if (friends.has(id)) setsendenegy(id);
  SendEnegyReq request;
  request.setOptid(id);
  request.send(false);
}

void Logic::nt_directpush(const Ids& players, const std::string& text) {
  PushData request;
  request.ids = players;
  request.info = text;
  request.send(false);
}
