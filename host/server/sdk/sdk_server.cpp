/*
 * Runs an HTTP server on this machine, whose GET and POST requests go through State::serve. That
 * finds the route, decodes the text, notes the arrival under its path, and then sends an ordered
 * failure, an ordered answer or what the handler returns. One mutex covers handlers, records and
 * watches. The methods for tests change a watch under the same mutex and wake the waiting threads,
 * so an order also reaches a request that is being held. Records that have changed are written to
 * the data file as a request ends.
 */
#include "host/server/sdk/sdk_server.h"

#include <httplib.h>

#include <condition_variable>
#include <ctime>
#include <deque>
#include <map>
#include <mutex>
#include <optional>

#include "engine/files/file_source.h"
#include "host/server/loopback.h"
#include "host/server/sdk/routes.h"
#include "host/server/sdk/wire.h"

namespace host {

using namespace sdk;

namespace {

constexpr size_t kArrivalsKept = 200;  // for each path

// Without a file name nothing is kept. When no file can be read, the records start as an empty
// object. Text that is not a JSON object is moved aside, which keeps the next save from writing
// over it.
json readRecords(const std::string& file) {
  if (file.empty()) return json::object();
  json records = json::parse(engine::readFile(file).value_or("{}"), nullptr, false);
  if (records.is_object()) return records;
  if (engine::renameFile(file, file + ".broken"))
    std::fprintf(stderr, "%s can't be read; it is kept as %s.broken\n", file.c_str(), file.c_str());
  return json::object();
}

// Those in the records, to which new ones are added. An order log of an earlier run is signed with them.
SdkSecrets takeSecrets(json& records) {
  const auto kept = [&](const char* name, const std::string& fresh) {
    // Only the length is compared: a missing secret reads as empty and so gives way to the fresh
    // one, while a kept one of the right length stays.
    if (textIn(records, name).size() != fresh.size()) records[name] = fresh;
    return textIn(records, name);
  };
  const SdkSecrets& fresh = SdkSecrets::ofThisProcess();
  return {kept("aesKey", fresh.aesKey), kept("signConstant", fresh.signConstant),
          kept("cashSalt", fresh.cashSalt)};
}

const Route* routeFor(const std::string& method, const std::string& path) {
  for (const auto routes : {configurationRoutes(), paymentRoutes(), cashRoutes(), playerRoutes()}) {
    for (const Route& route : routes) {
      const std::string_view own = route.path;
      // "/promotion/a.png" matches "/promotion/" by its beginning, but "/getTime/" does not match
      // "/getTime". A known path under another method is no match.
      if (method == route.method && (own.ends_with('/') ? path.starts_with(own) : path == own)) return &route;
    }
  }
  return nullptr;
}

// Read from the raw request: the SDK does not escape the "+" of its Base64.
std::string textOf(Form form, const std::string& target, const std::string& body, const std::string& key) {
  const size_t mark = target.find('?');
  const std::string query = mark == target.npos ? "" : target.substr(mark + 1);
  switch (form) {
    case Form::query:
      return query;
    case Form::value:
      // Without a "value" the map yields an empty text, and so does the decoding.
      return fromBase64(pairs(query)["value"]);
    case Form::encryptedValue:
      return decrypt(pairs(query)["value"], key);
    case Form::body:
      return body;
    case Form::valueBody:
      return fromBase64(pairs(body)["value"]);
    case Form::base64Body:
      return fromBase64(body);
  }
  return {};
}

// What a test has ordered for a path, and what came there.
struct Watch {
  // 0 means none. A failure goes before an ordered answer.
  int failure = 0;
  std::optional<std::string> answer;
  bool isHeld = false;
  std::deque<SdkServer::Arrival> arrivals;
};

}  // namespace

const SdkSecrets& SdkSecrets::ofThisProcess() {
  constexpr std::string_view kDigits = "0123456789", kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
  // Made once, at the first call, even when several threads ask together. The key has 16
  // characters because runCipher takes no other length.
  static const SdkSecrets secrets{randomText(16, kLetters), randomText(8, kDigits), randomText(8, kLetters)};
  return secrets;
}

std::string Call::file(const std::string& name) const {
  auto bytes = engine::readFile(options.filesFolder + "/" + name);
  if (!bytes) throw Status{404};
  return std::move(*bytes);
}

struct SdkServer::State {
  // Members are initialised in the order of their declaration, and each of these needs the one
  // before it: the file's name, the records in it, the secrets in those. The secrets may have just
  // been added to the records, so they are saved at once.
  explicit State(SdkServerOptions given)
      : options(std::move(given)),
        dataFile(options.dataFolder.empty() ? "" : options.dataFolder + "/sdk_server.json"),
        records(readRecords(dataFile)),
        secrets(takeSecrets(records)) {
    save();
  }

  void save() {
    if (dataFile.empty() || records == saved) return;
    // A failed write leaves the saved copy as it was, so the end of the next request tries again.
    // Callers hold the mutex, except the constructor, which no other thread can know of yet.
    if (engine::writeFile(dataFile, toText(records))) saved = records;
  }

  void serve(const httplib::Request& request, const std::string& body, httplib::Response& response) {
    // A path without a route gets its 404 here and leaves no arrival.
    const Route* route = routeFor(request.method, request.path);
    if (!route) {
      response.status = 404;
      return;
    }
    const std::string text = textOf(route->form, request.target, body, secrets.aesKey);

    std::unique_lock lock(mutex);
    // A map's entries stay in place when others are added, so this reference holds through the
    // wait below.
    Watch& watch = watches[request.path];
    watch.arrivals.push_back({request.target, request.get_header_value("Content-Type"), text});
    if (watch.arrivals.size() > kArrivalsKept) watch.arrivals.pop_front();
    // Wakes arrived() before the answer may be held, so that a test can see a request that is
    // still waiting.
    changed.notify_all();
    // Waiting gives up the mutex, so other requests are served meanwhile and release() can get in.
    changed.wait(lock, [&] { return !watch.isHeld || isEnding; });
    try {
      if (watch.failure) throw Status{watch.failure};
      Call call{request.path, text,    options,
                secrets,      address, options.now ? options.now() : std::time(nullptr),
                records};
      // An ordered answer takes the handler's place entirely: the handler doesn't run, and the
      // records stay as they are.
      std::string answer = watch.answer ? *watch.answer : route->handler(call);
      if (route->form == Form::encryptedValue) answer = encrypt(answer, secrets.aesKey);
      response.set_content(answer, "application/octet-stream");
    } catch (const Status& status) {
      response.status = status.code;
    } catch (const json::exception&) {
      response.status = 400;
    }
    // Reached after a failure too, so what a handler changed before it threw is also saved.
    save();
  }

  template <class Change>
  void change(Change change) {
    const std::lock_guard lock(mutex);
    change();
    changed.notify_all();
  }

  const SdkServerOptions options;
  const std::string dataFile;
  json records;
  json saved;
  const SdkSecrets secrets;
  std::string address;

  std::mutex mutex;  // guards the records and the next two
  std::map<std::string, Watch> watches;
  bool isEnding = false;
  std::condition_variable changed;

  httplib::Server server;
  // Declared after the server it is given, so it is also destroyed before it.
  std::optional<Loopback> listening;
};

SdkServer::SdkServer(SdkServerOptions options) : state_(std::make_unique<State>(std::move(options))) {
  State* state = state_.get();
  httplib::Server& server = state->server;
  server.Get(".*", [state](const auto& request, auto& response) { state->serve(request, "", response); });
  // Reads the body itself, since the library refuses a long one that calls itself a form.
  server.Post(".*", [state](const httplib::Request& request, httplib::Response& response,
                            const httplib::ContentReader& read) {
    std::string body;
    const auto append = [&body](const char* bytes, size_t count) { return body.append(bytes, count), true; };
    // A body that breaks off gets 400 and is not noted as an arrival.
    if (read(append))
      state->serve(request, body, response);
    else
      response.status = 400;
  });
  // Requests may come as soon as it listens. The lock makes them wait in serve() until the address
  // is written, which handlers put into their answers.
  const std::lock_guard lock(state->mutex);
  if (const int port = state->listening.emplace(server, 0).port())
    state->address = "http://127.0.0.1:" + std::to_string(port);
}

SdkServer::~SdkServer() {
  // Held requests must be let go first, as they would otherwise wait for a release that can no
  // longer come.
  state_->change([&] { state_->isEnding = true; });
  state_->listening.reset();
}

std::string SdkServer::address() const { return state_->address; }
const SdkSecrets& SdkServer::secrets() const { return state_->secrets; }

std::vector<SdkServer::Arrival> SdkServer::arrived(const std::string& path, size_t atLeast) const {
  std::unique_lock lock(state_->mutex);
  // Makes the entry if there is none, so a test can wait for a path before its first request.
  const auto& arrivals = state_->watches[path].arrivals;
  // After ten seconds it returns what there is, even if that is too few. Asking for 201 uses up
  // the whole time, since serve() keeps 200.
  state_->changed.wait_for(lock, std::chrono::seconds(10), [&] { return arrivals.size() >= atLeast; });
  return {arrivals.begin(), arrivals.end()};
}

void SdkServer::fail(const std::string& path, int status) {
  state_->change([&] { state_->watches[path].failure = status; });
}

void SdkServer::answer(const std::string& path, const std::string& body) {
  state_->change([&] {
    // Cleared because a failure would hide the answer. A hold stays in force.
    state_->watches[path].failure = 0;
    state_->watches[path].answer = body;
  });
}

void SdkServer::hold(const std::string& path) {
  state_->change([&] { state_->watches[path].isHeld = true; });
}

void SdkServer::release(const std::string& path) {
  state_->change([&] { state_->watches[path].isHeld = false; });
}

void SdkServer::restore(const std::string& path) {
  state_->change([&] {
    // The arrivals are kept; only the orders are taken back. Requests held until now go on with
    // the usual answer.
    Watch& watch = state_->watches[path];
    watch.failure = 0;
    watch.answer.reset();
    watch.isHeld = false;
  });
}

}  // namespace host
