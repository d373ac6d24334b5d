#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/names/commands.h"
#include "tests/host/server/json_text.h"

namespace host {

struct TestServerOptions {
  bool neighbours = false;
  std::string dataFile{};  // needed for restart() to remember anybody
};

// The real game server in a test (library server_rival). While it exists, netSettings() lead to it.
// What it draws by lot is the same in each run, and a grab has no multiplier.
//
// It is as strict as ever: only friends grab fruit and write on boards, a cloud rains once, a team task needs
// the tree level that was last submitted, and events go by its own clock.
class TestServer {
 public:
  explicit TestServer(TestServerOptions options = {});
  ~TestServer();

  int port() const;
  int englishPort() const;
  void restart();  // all sessions end; clock, troubles and the operator's data stay

  // --- Its clock goes with the device's (engine/base/clock.h) until it is set, and then stands ---

  int64_t time() const;
  void setTime(int64_t seconds);
  void advance(int64_t seconds);  // ahead of where it would be

  // --- The operator's data (host/server/operator/operator.jsonc) ---

  // R"({"switchesOff": [9], "tree": {"multipliers": [{"times": 5, "weight": 1}]}})"; throws for unusable
  // data.
  void setOperatorData(const std::string& changes);
  // A file to download, which that data can name as "{files}/NAME". Gives its address.
  std::string offerFile(const std::string& name, const std::string& bytes);

  // --- Trouble for the game's requests; never for a Rival's ---

  enum class Trouble {
    refused,      // nothing is done, and the reply has an error
    unreachable,  // nothing is done, and there is no reply: the game sees -400
    replyLost,    // it is done, but the game sees -400
    held,         // it waits, without a word, until mend()
  };
  static constexpr int kEveryCommand = 0, kAlways = -1;
  void cause(Trouble trouble, int command = kEveryCommand, int times = kAlways);
  // In place of the server's own reply; nothing is done. A whole reply may name another command, as in
  // R"({"cmd": 200002, "error": 1})".
  void replyWith(int command, const JsonText& body, int times = kAlways);
  void replyWithWhole(int command, const std::string& reply, int times = kAlways);
  // Ends all that for a command, or for all. Requests that were held are answered now.
  void mend(int command = kEveryCommand);
  int heldRequests() const;

  // --- What came from the game, in its order; also what met trouble ---

  struct Arrival {
    int command;
    std::string player;
    JsonText body;
    JsonText envelope;
  };
  std::vector<Arrival> arrivals(int command = kEveryCommand) const;
  std::vector<int> commands() const;
  void forgetArrivals();

  // What the server did with them since the last call, in its order; also when the reply was lost.
  struct Answer {
    int command;
    std::string player;
    JsonText request, reply;  // the bodies
    int64_t error;
    bool isOnTime;  // neither lost nor held
  };
  std::vector<Answer> takeAnswers();

  // --- For Rival, and for tests of the wire ---

  static constexpr const char* kSalt = "123456789";
  static constexpr const char* kRivalModel = "rival";
  std::string sessionKeyOf(const std::string& player) const;  // from his last login

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace host
