#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {

struct HttpAnswer {
  bool succeeded = false;  // an answer came whole, with a status below 400
  int status = 0;          // 0 when no server answered
  std::string tag;         // as given with the request
  std::string data;
};

struct HttpLimits {
  size_t bytes = 64 << 20;  // nothing that the game fetches comes near this
  int seconds = 0;  // for all of an answer; 0: a slow phone may take its time as long as something arrives
};

// Fetches URLs into memory, several at once, while the game goes on.
//
// A screen or a queue holds a client of its own. When the client goes, its requests end quietly:
// no callback runs after that. Callbacks run on the engine thread as posted functions and may do
// everything, also ask for the next URL or destroy the client. Engine thread only.
class HttpClient {
 public:
  using Callback = std::function<void(const HttpAnswer&)>;

  explicit HttpClient(HttpLimits limits = {});
  ~HttpClient();
  HttpClient(const HttpClient&) = delete;
  HttpClient& operator=(const HttpClient&) = delete;

  // Every request gets exactly one answer, also one that fails at once. Only http and https.
  void get(const std::string& url, const std::string& tag, Callback callback);

 private:
  struct State;
  std::shared_ptr<State> state_;
  const HttpLimits limits_;
};

}  // namespace engine
