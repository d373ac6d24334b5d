#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace host {

struct ServerOptions {
  std::string salt{};              // what the game signs its requests with: NetSettings::salt
  std::string dataFile{};          // keeps the players; without one they go with the server
  int port = 0;                    // 0: any free one
  std::function<int64_t()> now{};  // seconds since 1970; by default the device's clock
};

// The game server, for playing on one machine and for tests. It listens on this machine only, as it
// believes a device who it is. It runs on threads of its own from construction to destruction.
class GameServer {
 public:
  explicit GameServer(ServerOptions options);
  ~GameServer();
  GameServer(const GameServer&) = delete;
  GameServer& operator=(const GameServer&) = delete;

  int port() const;  // 0 when it could not start

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace host
