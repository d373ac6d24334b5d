#pragma once

#include <chrono>
#include <functional>
#include <string>

namespace pelora::http {

struct options {
  int timeout = 60;         // seconds, for everything
  int connectTimeout = 30;  // seconds
  std::string header{};     // one whole header line, sent by post() only
  bool followPost = false;  // whether post() follows redirects, as get() always does
};

// What calls without options use.
extern const options defaultOptions;

struct response {
  int status = 500;      // what the server said; also 500 when it said nothing or the transfer broke off
  bool isWhole = false;  // tells a server's own 500 from these
  std::string statusMessage;
  std::string body;  // decoded; may hold any bytes
  std::chrono::nanoseconds elapsed{0};
};

using Callback = std::function<void(response)>;

// Both block the calling thread. Nothing but HTTP and HTTPS is spoken, and servers must prove who
// they are (sdk_settings.h: certificateFile).
response get(const std::string& url, const options& options = defaultOptions);
response post(const std::string& url, const std::string& data, const options& options = defaultOptions);

// Both return at once; the callback gets the response on the main thread (main_thread.h).
void get(const std::string& url, Callback callback, const options& options = defaultOptions);
void post(const std::string& url, const std::string& data, Callback callback,
          const options& options = defaultOptions);

}  // namespace pelora::http
