/*
 * Runs a local HTTP server in place of the game's own and keeps a short form of what it is asked.
 * The handler decodes each body and calls answer(), which appends to the list under the mutex and
 * returns a packed reply. take() sends kEnd as a marker, runs posted functions until that is the
 * newest entry, and hands out what came before it. The settings and the session are global, so the
 * destructor resets them.
 */
#include "tests/logic/sent_requests.h"

#include <zlib.h>

#include <mutex>
#include <regex>

#include "net/net.h"
#include "net/net_settings.h"
#include "source/pelora/core/encoding.h"
#include "tests/net/inbox.h"
#include "tests/source/pelora/core/loopback_server.h"

namespace {

constexpr const char* kEnd = "end";

}  // namespace

struct SentRequests::Server {
  bool isAtEnd() {
    const std::scoped_lock lock(mutex);
    return !requests.empty() && requests.back() == kEnd;
  }

  std::mutex mutex;
  std::vector<std::string> requests;
  // Last, so that it is destroyed first, while the mutex and the list that its handler uses still
  // exist.
  LoopbackServer<> http;
};

SentRequests::SentRequests() : server_(std::make_unique<Server>()) {
  httplib::Server& http = server_->http.server;
  http.Post("/.*", [this](const httplib::Request& request, httplib::Response& response) {
    response.set_content(answer(pelora::base64Decode(request.body)), "text/plain");
  });
  http.set_keep_alive_max_count(1);
  server_->http.start();
  netSettings().server = {"127.0.0.1", server_->http.port()};
  logIn();
}

SentRequests::~SentRequests() {
  Net::getInstanse()->forget();
  netSettings() = {};
  ProtoBase::id = ProtoBase::sessionkey = "";
}

void SentRequests::logIn() { ProtoBase::id = ProtoBase::sessionkey = "7"; }

std::vector<std::string> SentRequests::take() {
  Net::getInstanse()->send(0, kEnd, 0, {}, {}, false, NET_PRORITY_NORMAL);
  if (!runUntil([this] { return server_->isAtEnd(); })) return {"the queue does not end"};
  const std::scoped_lock lock(server_->mutex);
  server_->requests.pop_back();
  return std::exchange(server_->requests, {});
}

std::string SentRequests::answer(const std::string& envelope) {
  // Group 1 is the command and group 3 the body, which is empty when the key is missing. A body of
  // {} has only two characters and is left out below, so command 1051 with {} is kept as 1051. The
  // marker "end" does not match and is kept as it is.
  static const std::regex parts(R"re(\{"cmd":(\d+),.*?"sessionkey":"[^"]*"(,"body":(.*))?,"sign":"\w*"\})re");
  std::smatch found;
  const bool isRequest = std::regex_match(envelope, found, parts);
  const std::string cmd = isRequest ? found[1] : std::string("0");
  const std::string body = found[3].str();
  const std::scoped_lock lock(server_->mutex);
  server_->requests.push_back(!isRequest ? envelope : body.size() > 2 ? cmd + ' ' + body : cmd);
  const std::string reply =
      R"({"cmd":)" + cmd + R"(,"error":)" + (accepted.contains(cmd) ? "0" : "1") + R"(,"body":{"result":0}})";
  // compressBound gives room for the worst case; compress then sets size to what it used.
  std::string packed(compressBound(reply.size()), '\0');
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(reply.data()),
           reply.size());
  packed.resize(size);
  return pelora::base64Encode(packed);
}
