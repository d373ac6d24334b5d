#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace host {

// A request whose signature was right.
struct ServerRequest {
  int command = 0;
  std::string player;    // who it claims to be
  std::string body;      // JSON
  std::string envelope;  // JSON: all of it
};

struct ServerOptions {
  std::string salt{};                // what the game signs its requests with: NetSettings::salt
  std::string dataFile{};            // the database; without one the players go with the server
  bool replacesDamagedData = false;  // else such a data file is an error
  int port = 0;                      // 0: any free one
  int englishPort = 0;               // the same players, but the operator's texts in English
  // Prizes, notices, posts and the like. Pictures in its folder can be downloaded.
  std::string operatorFile = "host/server/operator/operator.jsonc";
  bool neighbours = false;         // whether the operator's made-up players move in
  std::function<int64_t()> now{};  // seconds since 1970; by default the device's clock. Any thread
  std::optional<unsigned> seed{};  // of what is drawn by lot

  // Stands between the network and the server, on the request's thread: gives the reply as JSON, as a
  // rule by calling `answer`. With "" the game gets none.
  using Answer = std::function<std::string()>;
  std::function<std::string(const ServerRequest&, const Answer& answer)> intercept{};
};

// The game server, for playing on one machine and for tests (README.md). It listens on this machine only,
// as it believes a device who it is. It reads the game's tables through engine::files(), and runs on
// threads of its own from construction to destruction.
class GameServer {
 public:
  explicit GameServer(ServerOptions options);
  ~GameServer();
  GameServer(const GameServer&) = delete;
  GameServer& operator=(const GameServer&) = delete;

  // When it could not start, the ports are 0 and problem() says why.
  int port() const;
  int englishPort() const;
  const std::string& problem() const;

  // Changes the operator's data while it runs. The JSON text is laid over it: objects member by member,
  // all else as a whole. Gives what is wrong with the outcome, and then changes nothing; else "".
  std::string changeOperatorData(const std::string& changes);
  // Adds a file to those that the operator's data can name as "{files}/NAME". Gives its address.
  std::string offerFile(const std::string& name, std::string bytes);

 private:
  struct State;
  std::unique_ptr<State> state_;
  std::string problem_;
};

}  // namespace host
