#include "engine/http/http_client.h"

#include <curl/curl.h>

#include <atomic>
#include <cstdint>
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/post.h"

namespace engine {

// The callbacks and what they captured stay on the engine thread; the worker knows only numbers.
struct HttpClient::State {
  std::map<uint64_t, Callback> waiting;
  uint64_t lastRequest = 0;
  std::shared_ptr<std::atomic<bool>> gone = std::make_shared<std::atomic<bool>>(false);
};

namespace {

struct Request {
  std::string url;
  HttpAnswer answer;
  std::shared_ptr<std::atomic<bool>> gone;
  std::function<void(HttpAnswer)> done;
};

// Nothing that the game fetches comes near this. A server that never stops would take all memory.
constexpr size_t kLargestAnswer = 64 << 20;

size_t receive(char* bytes, size_t size, size_t count, void* request) {
  std::string& data = static_cast<Request*>(request)->answer.data;
  if (size * count > kLargestAnswer - data.size()) return 0;  // ends the transfer as failed
  data.append(bytes, size * count);
  return size * count;
}

// Called about once a second and with every piece of data; anything but 0 ends the transfer.
int isUnwanted(void* request, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
  return *static_cast<Request*>(request)->gone ? 1 : 0;
}

// One thread for all transfers of the process, started with the first of them. It is never
// destroyed: what still runs when the process ends just stops.
class Worker {
 public:
  static Worker& get() {
    static auto& instance = *new Worker;
    return instance;
  }

  void add(std::unique_ptr<Request> request) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(request));
    }
    curl_multi_wakeup(multi_);
  }

 private:
  Worker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    std::thread([this] { work(); }).detach();
  }

  [[noreturn]] void work() {
    constexpr int kWhileBusy = 1000, kWhileIdle = 3'600'000;  // ms; wakeup() cuts both short
    for (;;) {
      startAdded();
      int running = 0;
      curl_multi_perform(multi_, &running);
      int left = 0;
      while (CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
      curl_multi_poll(multi_, nullptr, 0, running ? kWhileBusy : kWhileIdle, nullptr);
    }
  }

  void startAdded() {
    std::vector<std::unique_ptr<Request>> added;
    {
      std::lock_guard lock(mutex_);
      added.swap(added_);
    }
    for (auto& request : added) start(std::move(request));
  }

  void start(std::unique_ptr<Request> owned) {
    CURL* transfer = curl_easy_init();
    Request* request = owned.release();  // finish() takes it back
    curl_easy_setopt(transfer, CURLOPT_PRIVATE, request);
    curl_easy_setopt(transfer, CURLOPT_URL, request->url.c_str());
    curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    // No limit for the whole: a slow phone may take its time as long as something arrives.
    curl_easy_setopt(transfer, CURLOPT_CONNECTTIMEOUT, 30L);
    curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_TIME, 60L);
    curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(transfer, CURLOPT_WRITEDATA, request);
    curl_easy_setopt(transfer, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(transfer, CURLOPT_XFERINFOFUNCTION, isUnwanted);
    curl_easy_setopt(transfer, CURLOPT_XFERINFODATA, request);
    curl_multi_add_handle(multi_, transfer);
  }

  void finish(CURL* transfer, CURLcode result) {
    Request* raw = nullptr;
    long status = 0;
    curl_easy_getinfo(transfer, CURLINFO_PRIVATE, &raw);
    curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
    curl_multi_remove_handle(multi_, transfer);
    curl_easy_cleanup(transfer);

    std::unique_ptr<Request> request(raw);
    if (*request->gone) return;
    HttpAnswer& answer = request->answer;
    answer.status = static_cast<int>(status);
    answer.succeeded = result == CURLE_OK && status < 400;
    if (result != CURLE_OK)
      log(LogLevel::warning, "http", request->answer.tag + ": " + curl_easy_strerror(result));
    request->done(std::move(answer));
  }

  CURLM* multi_;
  std::mutex mutex_;
  std::vector<std::unique_ptr<Request>> added_;
};

}  // namespace

HttpClient::HttpClient() : state_(std::make_shared<State>()) {}

HttpClient::~HttpClient() { *state_->gone = true; }

void HttpClient::get(const std::string& url, const std::string& tag, Callback callback) {
  const uint64_t number = ++state_->lastRequest;
  state_->waiting.emplace(number, std::move(callback));

  auto request = std::make_unique<Request>();
  request->url = url;
  request->answer.tag = tag;
  request->gone = state_->gone;
  request->done = [number, client = std::weak_ptr(state_)](HttpAnswer answer) {
    post([number, client, answer = std::move(answer)] {
      const auto state = client.lock();
      if (!state || *state->gone) return;
      auto waiting = state->waiting.extract(number);
      if (waiting.mapped()) waiting.mapped()(answer);
    });
  };
  Worker::get().add(std::move(request));
}

}  // namespace engine
