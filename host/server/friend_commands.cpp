// Friends and their messages.

#include <algorithm>

#include "host/server/commands.h"

namespace host {

namespace {

// What a message is; the game shows or answers each in its own way.
enum Mail : int {
  // A yes to this makes both players friends and sends friendNews to the one who asked.
  friendRequest = 1,
  friendNews = 2,  // the list of friends has changed
  // A yes to this sends a life back, as a yes to treeHelpRequest sends treeHelp.
  lifeRequest = 3,
  life = 4,
  treeHelpRequest = 8,
  treeHelp = 9,
};
constexpr int kYes = 0;  // the answers to a message; 1 is no

// Gives a reference into the player's own data, so changes to the list are kept. A missing list is
// created on first use, which is why even mere readers need a player they can change.
json& friendIds(json& player) {
  json& ids = player["friends"];
  if (!ids.is_array()) ids = json::array();
  return ids;
}

bool areFriends(json& player, const std::string& id) {
  const json& ids = friendIds(player);
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

void forget(json& player, const std::string& id) {
  json& ids = friendIds(player);
  ids.erase(std::remove(ids.begin(), ids.end(), id), ids.end());
}

json& letters(json& player) {
  json& all = player["mail"];
  if (!all.is_array()) all = json::array();
  return all;
}

// One of a kind from each sender is enough.
void send(Call& call, json& to, Mail type) {
  json& all = letters(to);
  // Compares with the letters still in the box. Once answer has removed one, the same sender can
  // send that kind again.
  const auto isSame = [&](const json& letter) { return letter["id"] == call.id() && letter["type"] == type; };
  if (std::any_of(all.begin(), all.end(), isSame)) return;
  // A running count for each receiver that does not go down when letters are removed, so a msgid
  // is not given out twice. Numbering by the size of the box would repeat ids after a removal.
  const int number = numberIn(to, "lettersGot") + 1;
  to["lettersGot"] = number;
  all.push_back({{"msgid", std::to_string(number)},
                 {"id", call.id()},
                 {"optid", call.id()},
                 {"name", call.info()["name"]},
                 {"head", call.info()["wxhead"]},
                 {"type", type},
                 {"state", 0}});
}

// The ids in "optid" are separated by '#'. Unknown players and those who are not friends are
// skipped without an error.
void sendToFriends(Call& call, Mail type) {
  for (const std::string& id : split(call.text("optid"), '#'))
    if (json* to = call.players.find(id); to && areFriends(*call.me, id)) send(call, *to, type);
}

// Takes a letter out of the mail box and does what the answer to it means. Gives its type, or 0 when
// there is no such letter.
int answer(Call& call, const std::string& msgid, int state) {
  json& all = letters(*call.me);
  const auto found =
      std::find_if(all.begin(), all.end(), [&](const json& letter) { return letter["msgid"] == msgid; });
  if (found == all.end()) return 0;
  // Sender and type are copied first, because the erase below ends the life of the letter that
  // found points to.
  const std::string sender = (*found)["id"];
  const int type = (*found)["type"];
  all.erase(found);
  json* other = call.players.find(sender);
  // The letter is gone by now, also after a no or when the sender no longer exists. Its type still
  // goes back, so the caller counts it as answered.
  if (state != kYes || !other) return type;
  // Two players may have asked each other. The first yes makes them friends, and the second then
  // finds them so and does not enter them twice.
  if (type == friendRequest && !areFriends(*call.me, sender)) {
    friendIds(*call.me).push_back(sender);
    // Friendship stands in both lists; removeFriends takes it out of both again.
    friendIds(*other).push_back(call.id());
    send(call, *other, friendNews);
  }
  if (type == lifeRequest) send(call, *other, life);
  if (type == treeHelpRequest) send(call, *other, treeHelp);
  return type;
}

json recordsOf(Call& call, json& player) {
  json records = json::array();
  // Ids without a player are left out, so the result can be shorter than the list of friends.
  for (const json& id : friendIds(player))
    if (const json* other = call.players.find(id)) records.push_back(other->at("info"));
  return records;
}

}  // namespace

// Counts the player himself as well, who does not stand in his own list.
bool isFriendOrSelf(Call& call, const std::string& id) { return id == call.id() || areFriends(*call.me, id); }

json friends(Call& call) { return recordsOf(call, *call.me); }

json friendsOfOther(Call& call) {
  return {{"optid", call.text("optid")}, {"player", recordsOf(call, call.other())}};
}

// Takes the first 20 players, in the order of the container, who are neither the caller nor his
// friends.
json proposedFriends(Call& call) {
  constexpr size_t kMost = 20;
  json records = json::array();
  for (auto& [id, player] : call.players.all)
    if (records.size() < kMost && id != call.id() && !areFriends(*call.me, id))
      records.push_back(player["info"]);
  return records;
}

json addFriend(Call& call) {
  json& other = call.other();
  // Both sides lie in the same store of players, so equal addresses mean that the player named
  // himself. Otherwise only a request is sent; the friendship begins in answer.
  if (&other == call.me || areFriends(*call.me, call.text("optid"))) return result(1);
  send(call, other, friendRequest);
  return result(0);
}

json removeFriends(Call& call) {
  for (const std::string& id : split(call.text("optids"), '#')) {
    // The own side is cleared even when the other player no longer exists. No message about it is
    // sent to him.
    forget(*call.me, id);
    if (json* other = call.players.find(id)) forget(*other, call.id());
  }
  return result(0);
}

json mail(Call& call) { return letters(*call.me); }

json answerMail(Call& call) {
  const int type = answer(call, call.text("msgid"), call.number("state"));
  // A type of 0 means that no letter had this msgid, which gives the result 1; a no to an existing
  // letter still gives 0.
  return {{"result", type == 0 ? 1 : 0}, {"type", type}, {"pos", 0}};
}

// Gives every listed letter the same answer. Ids without a letter are passed over, and the result
// is 0 either way.
json answerMails(Call& call) {
  for (const std::string& msgid : split(call.text("msgid"), '#')) answer(call, msgid, call.number("state"));
  return {{"result", 0}, {"type", call.number("type")}};
}

// Dropping a letter is answering no: answer removes it and returns before anything is sent or
// anyone is befriended.
json dropMails(Call& call) {
  constexpr int kNo = 1;
  for (const std::string& msgid : split(call.text("msgid"), '#')) answer(call, msgid, kNo);
  return result(0);
}

json askForLives(Call& call) {
  sendToFriends(call, lifeRequest);
  return result(0);
}

// Needs no request beforehand. A friend who still has a life from this sender in his box gets no
// second one, since send drops it.
json sendLife(Call& call) {
  sendToFriends(call, life);
  return result(0);
}

json askForTreeHelp(Call& call) {
  sendToFriends(call, treeHelpRequest);
  return result(0);
}

}  // namespace host
