/*
 * Runs a GameServer inside the test and stands between it and the game, with a clock that the test
 * controls. Requests pass through intercept(), which records those of the game, applies the
 * trouble a test has ordered and otherwise lets the server answer. Calls from the server and from
 * the test share the clock, the troubles and the records under one mutex. All this lives in State,
 * so it outlasts a restart, which replaces only the GameServer.
 */
#include "tests/host/server/test_server.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <stdexcept>

#include "engine/base/clock.h"
#include "host/server/game_server.h"
#include "net/net_settings.h"

namespace host {

struct TestServer::State {
  struct Mischief {
    std::variant<Trouble, std::string> what;  // or a whole reply
    int times;
  };

  // A new server has none of the operator's changes and files given to the last one, so they are
  // handed over again, the changes in their old order. The net settings come last: they need the
  // new ports, and a start that throws leaves them untouched.
  void start() {
    server =
        std::make_unique<GameServer>(ServerOptions{.salt = kSalt,
                                                   .dataFile = options.dataFile,
                                                   .replacesDamagedData = true,
                                                   .neighbours = options.neighbours,
                                                   .now = [this] { return time(); },
                                                   .seed = 1,
                                                   .intercept = std::bind_front(&State::intercept, this)});
    if (server->port() == 0) throw std::runtime_error(server->problem());
    for (const std::string& changes : operatorChanges) server->changeOperatorData(changes);
    for (const auto& [name, bytes] : files) server->offerFile(name, bytes);
    netSettings().server = {"127.0.0.1", server->port()};
    netSettings().serverEn = {"127.0.0.1", server->englishPort()};
    netSettings().salt = kSalt;
  }

  // Requests that are held get no answer.
  void stop() {
    // A held request waits inside a call from the server, so it is let go before the server is
    // destroyed. The flag is taken back afterwards, or the next server would answer the game with
    // nothing.
    setStopping(true);
    server.reset();
    setStopping(false);
  }
  void setStopping(bool value) {
    const std::lock_guard lock(mutex);
    isStopping = value;
    held.clear();
    released.notify_all();
  }

  int64_t time() {
    const std::lock_guard lock(mutex);
    // After setTime(1000) and advance(50) this is 1050. Without setTime() the wall clock runs on,
    // shifted by what was advanced.
    return fixedTime.value_or(engine::wallSeconds()) + timeAhead;
  }

  // The caller must hold the mutex. Trouble for this very command goes before one for every
  // command, and only the one taken is used up: with times 2 the first call leaves 1, the second
  // erases the entry. The copy is made first because erasing ends the life of the found one.
  std::optional<Mischief> takeMischief(int command) {
    for (const int key : {command, kEveryCommand}) {
      const auto found = mischief.find(key);
      if (found == mischief.end()) continue;
      const Mischief taken = found->second;
      if (taken.times != kAlways && --found->second.times <= 0) mischief.erase(found);
      return taken;
    }
    return std::nullopt;
  }

  void noteSession(const JsonText& login) {
    const std::lock_guard lock(mutex);
    sessionKeys[login.text("info/id")] = login.text("sessionkey");
  }

  void note(const ServerRequest& request, const JsonText& reply, bool isOnTime) {
    const std::lock_guard lock(mutex);
    answers.push_back({request.command, request.player, JsonText::of(request.body), reply.at("body"),
                       reply.number("error"), isOnTime});
  }

  std::string intercept(const ServerRequest& request, const ServerOptions::Answer& serversAnswer) {
    // Must run without the mutex, which is not recursive: the server may ask for time() while it
    // answers, and noteSession() locks it too.
    const auto answer = [&] {
      const std::string reply = serversAnswer();
      if (request.command == Command::login) noteSession(JsonText::of(reply).at("body"));
      return reply;
    };
    const JsonText envelope = JsonText::of(request.envelope);
    // Rivals skip troubles and records, but their logins are still noted by answer(), so
    // sessionKeyOf() knows them as well.
    if (envelope.text("m_model") == kRivalModel) return answer();

    std::unique_lock lock(mutex);
    // Noted before any trouble strikes, so requests that fail are among the arrivals too.
    arrivals.push_back({request.command, request.player, JsonText::of(request.body), envelope});
    const std::optional<Mischief> taken = takeMischief(request.command);
    const Trouble* trouble = taken ? std::get_if<Trouble>(&taken->what) : nullptr;
    if (taken && !trouble) return std::get<std::string>(taken->what);
    const auto is = [trouble](Trouble kind) { return trouble && *trouble == kind; };
    if (is(Trouble::refused)) return JsonText{{"cmd", request.command}, {"error", 500}}.json();
    if (is(Trouble::held)) {
      const int ticket = ++lastTicket;
      // A ticket for each request keeps two of the same command apart. While the server stops,
      // none is entered, so the wait below ends at once.
      if (!isStopping) held[ticket] = request.command;
      released.wait(lock, [&] { return !held.contains(ticket); });
    }
    if (is(Trouble::unreachable) || isStopping) return "";
    lock.unlock();
    const std::string reply = answer();
    // Only what the server has really answered is noted. Any trouble that gets this far, a hold
    // that was lifted or a lost reply, makes it not on time.
    note(request, JsonText::of(reply), !trouble);
    // With a lost reply the server has already carried out the request; only the game does not
    // learn of it.
    return is(Trouble::replyLost) ? "" : reply;
  }

  TestServerOptions options;
  std::vector<std::string> operatorChanges{R"({"tree": {"multipliers": []}})"};
  std::map<std::string, std::string> files;
  // Copied as State is built, before start() overwrites the settings, so that the destructor can
  // put them back.
  const NetSettings settingsBefore = netSettings();
  std::unique_ptr<GameServer> server;

  std::mutex mutex;  // for all below
  std::optional<int64_t> fixedTime;
  int64_t timeAhead = 0;
  std::map<int, Mischief> mischief;  // by command
  std::map<int, int> held;           // commands by ticket
  int lastTicket = 0;
  bool isStopping = false;
  std::condition_variable released;
  std::vector<Arrival> arrivals;
  std::vector<Answer> answers;
  std::map<std::string, std::string> sessionKeys;  // by player
};

TestServer::TestServer(TestServerOptions options) : state_(std::make_unique<State>()) {
  state_->options = std::move(options);
  state_->start();
}

TestServer::~TestServer() {
  state_->stop();
  netSettings() = state_->settingsBefore;
}

int TestServer::port() const { return state_->server->port(); }
int TestServer::englishPort() const { return state_->server->englishPort(); }

// The clock, troubles and records stay as they are. The ports may change, so they should be asked
// for anew, as Rival::post() does.
void TestServer::restart() {
  state_->stop();
  state_->start();
}

int64_t TestServer::time() const { return state_->time(); }

// Also drops what was advanced before, so that time() is exactly this value.
void TestServer::setTime(int64_t seconds) {
  const std::lock_guard lock(state_->mutex);
  state_->fixedTime = seconds;
  state_->timeAhead = 0;
}

void TestServer::advance(int64_t seconds) {
  const std::lock_guard lock(state_->mutex);
  state_->timeAhead += seconds;
}

void TestServer::setOperatorData(const std::string& changes) {
  // Only changes that the server accepts are kept, so a restart does not repeat a refused one.
  if (const std::string problem = state_->server->changeOperatorData(changes); !problem.empty())
    throw std::runtime_error(problem);
  state_->operatorChanges.push_back(changes);
}

std::string TestServer::offerFile(const std::string& name, const std::string& bytes) {
  // Keeps the bytes for the next restart and offers that same copy now; a second file of the same
  // name replaces the first.
  return state_->server->offerFile(name, state_->files[name] = bytes);
}

// Replaces whatever was ordered for this command before, a ready reply included.
void TestServer::cause(Trouble trouble, int command, int times) {
  const std::lock_guard lock(state_->mutex);
  state_->mischief[command] = {trouble, times};
}

// Wraps the body as a success, such as {"cmd":5,"error":0,"body":{}}. The server itself never sees
// the request.
void TestServer::replyWith(int command, const JsonText& body, int times) {
  replyWithWhole(command,
                 R"({"cmd":)" + std::to_string(command) + R"(,"error":0,"body":)" + body.json() + '}', times);
}

void TestServer::replyWithWhole(int command, const std::string& reply, int times) {
  const std::lock_guard lock(state_->mutex);
  state_->mischief[command] = {reply, times};
}

// Held requests that are let go here are then answered by the server, unlike those let go by a
// stop. Mending one command leaves a trouble set for kEveryCommand in force.
void TestServer::mend(int command) {
  const auto isMeant = [command](int other) { return command == kEveryCommand || command == other; };
  const std::lock_guard lock(state_->mutex);
  std::erase_if(state_->mischief, [&](const auto& entry) { return isMeant(entry.first); });
  std::erase_if(state_->held, [&](const auto& entry) { return isMeant(entry.second); });
  state_->released.notify_all();
}

int TestServer::heldRequests() const {
  const std::lock_guard lock(state_->mutex);
  return static_cast<int>(state_->held.size());
}

std::vector<TestServer::Arrival> TestServer::arrivals(int command) const {
  const std::lock_guard lock(state_->mutex);
  std::vector<Arrival> found = state_->arrivals;
  if (command != kEveryCommand)
    std::erase_if(found, [command](const Arrival& one) { return one.command != command; });
  return found;
}

std::vector<int> TestServer::commands() const {
  std::vector<int> all;
  for (const Arrival& arrival : arrivals()) all.push_back(arrival.command);
  return all;
}

// Gives "" for a player who has not logged in to this server.
std::string TestServer::sessionKeyOf(const std::string& player) const {
  const std::lock_guard lock(state_->mutex);
  return state_->sessionKeys[player];
}

void TestServer::forgetArrivals() {
  const std::lock_guard lock(state_->mutex);
  state_->arrivals.clear();
}

// Empties the list as it hands it over, so each answer is given out once.
std::vector<TestServer::Answer> TestServer::takeAnswers() {
  const std::lock_guard lock(state_->mutex);
  return std::exchange(state_->answers, {});
}

}  // namespace host
