#include "host/server/game_server.h"

#include <httplib.h>
#include <zlib.h>

#include <ctime>
#include <mutex>
#include <thread>
#include <utility>

#include "host/server/commands.h"
#include "source/pelora/core/encoding.h"

namespace host {

namespace {

// In place of the command: the player has to log in again.
constexpr int kSessionEnded = 200002;

// The signature covers the body as it was sent, to the byte. No text before the body can look like its
// key, since quotation marks in texts have a backslash; the signature is the last member.
std::string signedPart(const std::string& envelope) {
  constexpr std::string_view kBody = ",\"body\":", kSign = ",\"sign\":";
  const size_t body = envelope.find(kBody);
  const size_t sign = envelope.rfind(kSign);
  if (body == envelope.npos || sign == envelope.npos || sign < body) return "{}";
  return envelope.substr(body + kBody.size(), sign - body - kBody.size());
}

std::string md5(const std::string& text) { return pelora::md5Hex(text.c_str()); }

std::string pack(const json& reply) {
  const std::string text = reply.dump(-1, ' ', false, json::error_handler_t::replace);
  uLongf size = compressBound(text.size());
  std::string packed(size, '\0');
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
           text.size());
  packed.resize(size);
  return pelora::base64Encode(packed);
}

}  // namespace

struct GameServer::State {
  explicit State(ServerOptions given) : options(std::move(given)), players(options.dataFile) {}

  json answer(const json& envelope) {
    const int cmd = numberIn(envelope, "cmd");
    const std::string id = textIn(envelope, "id");
    const auto session = players.sessions.find(id);
    const bool isLoggedIn =
        session != players.sessions.end() && session->second == textIn(envelope, "sessionkey");
    if (needsLogin(cmd) && !isLoggedIn) return {{"cmd", kSessionEnded}, {"error", 1}};

    const json body = envelope.value("body", json::object());
    Call call{players, envelope, body, isLoggedIn ? players.find(id) : nullptr,
              options.now ? options.now() : std::time(nullptr)};
    try {
      const Handler handler = handlerOf(cmd);
      if (!handler) throw Refusal{kUnknownCommand};
      return {{"cmd", cmd}, {"error", 0}, {"body", handler(call)}};
    } catch (const Refusal& refusal) {
      return {{"cmd", cmd}, {"error", refusal.error}};
    } catch (const json::exception& mistake) {
      std::fprintf(stderr, "command %d: %s\n", cmd, mistake.what());
      return {{"cmd", cmd}, {"error", kBadRequest}};
    }
  }

  void serve(const httplib::Request& request, httplib::Response& response) {
    const std::string text = pelora::base64Decode(request.body);
    const json envelope = json::parse(text, nullptr, false);
    if (!envelope.is_object() || textIn(envelope, "sign") != md5(md5(options.salt) + md5(signedPart(text)))) {
      response.status = 403;
      return;
    }
    std::lock_guard lock(mutex);
    response.set_content(pack(answer(envelope)), "text/plain");
    players.save();
  }

  ServerOptions options;
  std::mutex mutex;
  Players players;
  httplib::Server server;
  int port = 0;
  std::thread thread;
};

GameServer::GameServer(ServerOptions options) : state_(std::make_unique<State>(std::move(options))) {
  constexpr const char* kThisMachine = "127.0.0.1";
  httplib::Server& server = state_->server;
  server.Post("/[a-z]+", [state = state_.get()](const auto& request, auto& response) {
    state->serve(request, response);
  });
  server.set_payload_max_length(1 << 20);
  // The library's own options would let a second server take half of the requests.
  server.set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  server.set_keep_alive_max_count(1);  // else stopping waits for idle connections
  const int wanted = state_->options.port;
  if (wanted == 0)
    state_->port = std::max(server.bind_to_any_port(kThisMachine), 0);
  else if (server.bind_to_port(kThisMachine, wanted))
    state_->port = wanted;
  if (state_->port == 0) return;
  state_->thread = std::thread([&server] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();
}

GameServer::~GameServer() {
  state_->server.stop();
  if (state_->thread.joinable()) state_->thread.join();
}

int GameServer::port() const { return state_->port; }

}  // namespace host
