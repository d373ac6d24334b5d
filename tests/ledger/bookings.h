#pragma once

#include <istream>
#include <string>
#include <vector>

#include "tests/host/server/test_server.h"
#include "tests/ledger/goods.h"

// What the server has booked for the player, as its answers tell, whether they arrived or not.
class Bookings {
 public:
  static void offerGifts(host::TestServer& server);  // in every player's mail box

  Goods read(const host::TestServer::Answer& answer);  // what he gets by it, or loses
  // Who takes along what the last event owes, and the chests that he has opened
  void move(const std::string& player, const std::string& other);
  // The server's record must reach this: a score that he has made, or lives that he has paid for. But an
  // event's changes of which no server has heard may go with the app.
  struct Least {
    int command;
    const char* key;
    int64_t value;
    int cycle = 0;  // of the activity; what it lacks when it is over does not count
    std::string player = {};
    int activity = 0;
  };
  void expect(Least least);
  bool knowsSideLine() const;  // of the player, as he is logged in now
  // "", or where the game's own records of the events differ from the server's
  std::string check() const;

  std::string text() const;
  void parse(std::istream& text);

 private:
  const host::JsonText& find(int command, int cycle = 0) const;  // the player's own
  Goods changeActivity(const std::string& player, const host::JsonText& submitted);

  // In the events the game counts, and submits a record. What was paid and what was got is what the server's
  // copy says: no more, and no less. Other records say what waits to be taken. By command and player
  std::map<std::string, host::JsonText> records_;
  std::vector<Least> expected_;
};
