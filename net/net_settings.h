#pragma once

#include <string>

// Where the game server is, and what is shared with it. The launch fills this in before the first
// request, and nobody changes it afterwards (tests do, between requests).
struct NetSettings {
  struct Server {
    std::string host;
    int port;
  };
  Server server{"", 5901};
  Server serverEn{"", 6501};  // of the English edition
  std::string salt;           // 9 characters that go into every signature: never log them
  int timeout = 60;           // seconds for a request, with everything
};

inline NetSettings& netSettings() {
  static NetSettings settings;
  return settings;
}
