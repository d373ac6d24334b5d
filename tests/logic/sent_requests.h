#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

// A game server that remembers what it was asked, and refuses all of it but for some commands.
class SentRequests {
 public:
  SentRequests();
  ~SentRequests();

  // Without a session nearly all requests are dropped.
  static void logIn();

  // What was sent since the last time, as 1051 {"optid":"7"}, and without the body when that is empty.
  std::vector<std::string> take();

  std::set<std::string> accepted;  // commands; set them before the request

 private:
  std::string answer(const std::string& envelope);

  struct Server;
  std::unique_ptr<Server> server_;
};
