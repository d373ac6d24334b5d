/*
 * Gathers answers in memory on the transfer thread and hands them to callbacks on the engine
 * thread. get() keeps the callback under a number, and the request carries only that number and a
 * weak pointer to the state. Its end posts the answer, and the posted function finds the callback
 * again.
 */
#include "engine/http/http_client.h"

#include <map>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/http/transfer.h"

namespace engine {

// The callbacks and what they captured stay on the engine thread; the worker knows only numbers.
struct HttpClient::State {
  std::map<uint64_t, Callback> waiting;
  uint64_t lastRequest = 0;
  std::shared_ptr<std::atomic<bool>> gone = std::make_shared<std::atomic<bool>>(false);
};

namespace {

struct Request : Transfer {
  HttpAnswer answer;
  size_t largest = 0;  // a server that never stops would take all memory
  std::function<void(HttpAnswer)> done;

  bool receive(std::string_view bytes) override {
    // Subtracts instead of adding, so the sum can't overflow; the data never exceeds the limit, so
    // the difference can't wrap. With a limit of 10 and 8 held, 2 more bytes pass and 3 end the
    // request.
    if (bytes.size() > largest - answer.data.size()) return false;
    answer.data += bytes;
    return true;
  }
  void end(int status, const std::string& error) override {
    answer.status = status;
    // A 404 that came whole has no error text, but still doesn't count as a success.
    answer.succeeded = error.empty() && status < 400;
    if (!error.empty()) log(LogLevel::warning, "http", answer.tag + ": " + error);
    done(std::move(answer));
  }
};

}  // namespace

HttpClient::HttpClient(HttpLimits limits) : state_(std::make_shared<State>()), limits_(limits) {}

HttpClient::~HttpClient() { *state_->gone = true; }

void HttpClient::get(const std::string& url, const std::string& tag, Callback callback) {
  const uint64_t number = ++state_->lastRequest;
  state_->waiting.emplace(number, std::move(callback));

  auto request = std::make_unique<Request>();
  request->url = url;
  request->seconds = limits_.seconds;
  request->largest = limits_.bytes;
  request->answer.tag = tag;
  request->gone = state_->gone;
  request->done = [number, client = std::weak_ptr(state_)](HttpAnswer answer) {
    post([number, client, answer = std::move(answer)] {
      const auto state = client.lock();
      // The lock alone could also succeed while a running callback holds the state of a client it
      // has just destroyed.
      if (!state || *state->gone) return;
      auto waiting = state->waiting.extract(number);
      if (waiting.mapped()) waiting.mapped()(answer);
    });
  };
  startTransfer(std::move(request));
}

}  // namespace engine
