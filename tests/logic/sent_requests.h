#pragma once

#include <zlib.h>

#include <mutex>
#include <regex>
#include <set>
#include <string>
#include <vector>

#include "net/net.h"
#include "net/net_settings.h"
#include "source/pelora/core/encoding.h"
#include "tests/net/inbox.h"
#include "tests/source/pelora/core/loopback_server.h"

// A game server that remembers what it was asked, and refuses all of it but for some commands.
class SentRequests {
 public:
  SentRequests() {
    server_.server.Post("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      response.set_content(answer(pelora::base64Decode(request.body)), "text/plain");
    });
    server_.server.set_keep_alive_max_count(1);
    server_.start();
    netSettings().server = {"127.0.0.1", server_.port()};
    logIn();
  }
  ~SentRequests() {
    Net::getInstanse()->forget();
    netSettings() = {};
    ProtoBase::id = ProtoBase::sessionkey = "";
  }

  // Without a session nearly all requests are dropped.
  static void logIn() { ProtoBase::id = ProtoBase::sessionkey = "7"; }

  // What was sent since the last time, as 1051 {"optid":"7"}, and without the body when that is empty.
  std::vector<std::string> take() {
    Net::getInstanse()->send(0, kEnd, 0, {}, {}, false, NET_PRORITY_NORMAL);
    if (!runUntil([this] { return isAtEnd(); })) return {"the queue does not end"};
    const std::scoped_lock lock(mutex_);
    requests_.pop_back();
    return std::exchange(requests_, {});
  }

  std::set<std::string> accepted;  // commands; set them before the request

 private:
  static constexpr const char* kEnd = "end";

  bool isAtEnd() {
    const std::scoped_lock lock(mutex_);
    return !requests_.empty() && requests_.back() == kEnd;
  }

  std::string answer(const std::string& envelope) {
    static const std::regex parts(
        R"re(\{"cmd":(\d+),.*?"sessionkey":"[^"]*"(,"body":(.*))?,"sign":"\w*"\})re");
    std::smatch found;
    const bool isRequest = std::regex_match(envelope, found, parts);
    const std::string cmd = isRequest ? found[1] : std::string("0");
    const std::string body = found[3].str();
    const std::scoped_lock lock(mutex_);
    requests_.push_back(!isRequest ? envelope : body.size() > 2 ? cmd + ' ' + body : cmd);
    const std::string reply = R"({"cmd":)" + cmd + R"(,"error":)" + (accepted.contains(cmd) ? "0" : "1") +
                              R"(,"body":{"result":0}})";
    std::string packed(compressBound(reply.size()), '\0');
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(reply.data()),
             reply.size());
    packed.resize(size);
    return pelora::base64Encode(packed);
  }

  std::mutex mutex_;
  std::vector<std::string> requests_;
  LoopbackServer<> server_;
};
