#pragma once

#include <string>

#include "tests/host/server/test_server.h"

namespace host {

struct ServerReply {
  int command = 0;  // Command::sessionEnded in place of the request's
  int error = 0;    // -400 when there is no reply
  JsonText body;

  int64_t result() const { return body.number("result"); }
};

struct RivalOptions {
  int levels = 0;  // passed, each with these stars and this score
  int stars = 3;
  int score = 10000;
  int treeLevel = 1;
  std::string wxid{};     // his social account; without one he is a guest
  std::string head{};     // the address of its picture
  std::string device{};   // by default one of his own
  std::string package{};  // the sales channel
};

// Another player in a test (library server_rival). He speaks to the server over the wire, and each call
// returns with its reply:
//
//   host::Rival ann(server, "Ann", {.levels = 12});
//   ann.befriend(playerId);
//   ann.writeOnBoard(playerId, "Hello");
//
// But for send(), whatever the server refuses throws std::runtime_error, which fails the test.
class Rival {
 public:
  Rival(const TestServer& server, const std::string& name, RivalOptions options = {});

  const std::string& id() const { return id_; }
  ServerReply send(int command, const JsonText& body = {});  // any command
  JsonText ask(int command, const JsonText& body = {});      // one that must succeed; gives the reply's body
  JsonText login();                                          // again, as after a restart of the server

  // Friends at once, with no letter left for the player to answer. He must be logged in, and both
  // trees must have room. A game that runs learns of it with its next list of friends.
  void befriend(const std::string& player);
  // These put a letter into the player's mail box.
  void askToBeFriends(const std::string& player);
  void askForLives(const std::string& player);
  void sendLife(const std::string& player);
  void askForTreeHelp(const std::string& player);
  void offerSeat(const std::string& player, int seat = 0);
  int answerMail(bool yes = true);  // all of his own; gives how many letters there were

  void comeByLinkOf(const std::string& player);
  void writeOnBoard(const std::string& player, const std::string& text, bool isPrivate = false);
  int grabFruit(const std::string& player);  // gives how much

  void passLevel(int level, int stars, int score);
  void passSideLineMap(int map, int score);
  void collectJuice(int total);     // in this week's event
  void scoreInActivity(int score);  // in the running cycle

  std::string foundTeam(int task, const std::string& name, const std::string& invited = "");  // gives its id
  void joinTeam(const std::string& team);
  void startTeam();
  // Towards each goal of the stage at which his team is; the default reaches them all.
  void workForTeam(int amount = 1'000'000, const std::string& message = "");

  // The Base64 of a signed envelope, as it is posted; and what comes back for one.
  std::string envelope(int command, const std::string& body) const;
  static std::string sign(std::string head, const std::string& body);  // the same, of any JSON object
  ServerReply post(const std::string& envelope) const;
  void useEnglishEdition() { isEnglish_ = true; }

 private:
  const TestServer& server_;
  std::string name_;
  RivalOptions options_;
  std::string id_, sessionKey_;
  bool isEnglish_ = false;
};

}  // namespace host
