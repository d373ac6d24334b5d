#include "source/pelora/core/http.h"

#include <curl/curl.h>

#include <memory>
#include <mutex>
#include <utility>

#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/thread_pool.h"

namespace pelora::http {
namespace {

// No service sends anything near this size; without a limit a broken server, or a small packed
// body that unpacks without end, would take all memory.
constexpr size_t largestBody = 64 << 20;

// The transfer library is set up while this library loads and cleaned up when the process ends.
// Detached threads may still be in the middle of a transfer then: in that case it stays, and
// whoever comes later is turned away.
class Library {
 public:
  Library() { curl_global_init(CURL_GLOBAL_ALL); }
  ~Library() {
    std::lock_guard lock(mutex);
    closed = true;
    if (transfers == 0) curl_global_cleanup();
  }

  static bool enter() {
    std::lock_guard lock(mutex);
    if (!closed) ++transfers;
    return !closed;
  }
  static void leave() {
    std::lock_guard lock(mutex);
    --transfers;
  }

 private:
  // Nothing of this needs a destructor, so it can be used to the very end.
  static inline constinit std::mutex mutex;
  static inline constinit int transfers = 0;
  static inline constinit bool closed = false;
} library;

size_t writeBody(const char* piece, size_t size, size_t count, void* target) {
  auto& body = *static_cast<std::string*>(target);
  const size_t length = size * count;
  if (length > largestBody - body.size()) return 0;  // ends the transfer as failed
  body.append(piece, length);
  return length;
}

void transfer(CURL* handle, const std::string& url, const std::string* data, const options& options,
              response& response) {
  curl_easy_setopt(handle, CURLOPT_SSL_VERIFYPEER, 1L);
  curl_easy_setopt(handle, CURLOPT_SSL_VERIFYHOST, 2L);
  if (const std::string& file = sdkSettings().certificateFile; !file.empty()) {
    curl_easy_setopt(handle, CURLOPT_CAINFO, file.c_str());
  }
  // Addresses come from servers too, and must not open files of this device.
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(nullptr, curl_slist_free_all);
  if (data) {
    curl_easy_setopt(handle, CURLOPT_POST, 1L);
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, data->data());
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(data->size()));
    if (!options.header.empty()) {
      headers.reset(curl_slist_append(nullptr, options.header.c_str()));
      curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers.get());
    }
  }
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, !data || options.followPost ? 1L : 0L);
  curl_easy_setopt(handle, CURLOPT_TIMEOUT, static_cast<long>(options.timeout));
  curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, static_cast<long>(options.connectTimeout));
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, writeBody);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, &response.body);
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");

  long status = 0;
  if (curl_easy_perform(handle) == CURLE_OK &&
      curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status) == CURLE_OK) {
    response.status = static_cast<int>(status);
    response.isWhole = true;
  }
}

// Not so when the setting for its server is empty; then the path must not be taken for a host.
bool namesHost(const std::string& url) { return !url.empty() && url[0] != '/' && url[0] != '?'; }

response request(const std::string& url, const std::string* data, const options& options) {
  const auto start = std::chrono::steady_clock::now();
  response response;
  if (namesHost(url) && Library::enter()) {
    if (CURL* handle = curl_easy_init()) {
      transfer(handle, url, data, options, response);
      curl_easy_cleanup(handle);
    }
    Library::leave();
  }
  response.elapsed = std::chrono::steady_clock::now() - start;
  return response;
}

void deliver(const Callback& callback, const response& response) {
  runOnMainThread([callback, response] { callback(response); });
}

}  // namespace

const options defaultOptions;

response get(const std::string& url, const options& options) { return request(url, nullptr, options); }

response post(const std::string& url, const std::string& data, const options& options) {
  return request(url, &data, options);
}

void get(const std::string& url, Callback callback, const options& options) {
  runInThread([=] { deliver(callback, get(url, options)); });
}

void post(const std::string& url, const std::string& data, Callback callback, const options& options) {
  runInThread([=] { deliver(callback, post(url, data, options)); });
}

}  // namespace pelora::http
