#pragma once

#include <string>
#include <vector>

#include "host/server/players.h"

namespace host {

// One request of a player. What it names is checked by nobody but its handler.
struct Call {
  Players& players;
  const json& envelope;
  const json& body;
  json* me;  // null only for what may be asked without a login
  int64_t now;

  json& info() const { return (*me)["info"]; }
  std::string id() const { return textIn(info(), "id"); }
  std::string text(const char* key) const { return textIn(body, key); }
  int number(const char* key) const { return numberIn(body, key); }
  // The player whom "optid" names; a refusal when there is none.
  json& other() const;
};

// Ends a handler: the reply has this error and no content.
struct Refusal {
  int error;
};
constexpr int kUnknownCommand = 404;
constexpr int kBadRequest = 400;

// Gives the reply's content.
using Handler = json (*)(Call& call);
Handler handlerOf(int cmd);  // null for an unknown command
bool needsLogin(int cmd);

inline json result(int value) { return {{"result", value}}; }
// Brings the entries with the most under a key to the front, and writes their places from 1.
void rank(json& entries, const char* by, const char* place);

// --- account_commands.cpp ---
json login(Call&);
json serverTime(Call&);
json socialAccountKnown(Call&);
json bindSocialAccount(Call&);
json bindReward(Call&);
json rename(Call&);
json cleanData(Call&);
json switches(Call&);
json signIn(Call&);
json signInStep(Call&);
json signInState(Call&);
json emptyList(Call&);
json nothingToShare(Call&);

// --- friend_commands.cpp ---
json friends(Call&);
json proposedFriends(Call&);
json friendsOfOther(Call&);
json addFriend(Call&);
json removeFriends(Call&);
json mail(Call&);
json answerMail(Call&);
json answerMails(Call&);
json dropMails(Call&);
json askForLives(Call&);
json sendLife(Call&);
json askForTreeHelp(Call&);
bool isFriendOrSelf(Call&, const std::string& id);

// --- tree_commands.cpp ---
json fruit(Call&);
json grabFruit(Call&);
json harvest(Call&);
json confirm(Call&);
json rain(Call&);
json friendsTrees(Call&);
json grabRecord(Call&);
json grabRank(Call&);
json board(Call&);
json writeOnBoard(Call&);

// --- progress_commands.cpp ---
json submitData(Call&);
json levelResults(Call&);
json levelPassed(Call&);
json levelRank(Call&);
json starRank(Call&);
json skins(Call&);
json buySkin(Call&);
json wearSkin(Call&);
json submitSideLevel(Call&);
json submitSideLevels(Call&);
json sideLevels(Call&);
int sideMapsPassed(const json& player);

// --- event_commands.cpp ---
json keepRecord(Call&);  // as it is submitted
json keptRecord(Call& call, int submitCommand);
template <int kSubmitCommand>
json keptRecord(Call& call) {
  return keptRecord(call, kSubmitCommand);
}
json juiceEvent(Call&);
json juiceRank(Call&);
json juiceRewardTaken(Call&);
json sideLine(Call&);
json timedTask(Call&);

}  // namespace host
