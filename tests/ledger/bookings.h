#pragma once

#include <istream>
#include <string>

#include "tests/host/server/test_server.h"
#include "tests/ledger/goods.h"

// What the server has booked for the player, as its answers tell, whether they arrived or not.
class Bookings {
 public:
  static void offerGifts(host::TestServer& server);  // in every player's mail box

  Goods read(const host::TestServer::Answer& answer);  // what he gets by it, or loses
  // "", or where the game's own records of the events differ from the server's
  std::string check() const;

  std::string text() const;
  void parse(std::istream& text);

 private:
  // In the juice event and on the side line the game counts, and submits a record. What was paid and what was
  // got is what the server's copy says: no more, and no less.
  std::map<std::string, host::JsonText> juice_, sideLine_;  // by player
};
