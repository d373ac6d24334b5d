/*
 * Runs all transfers on one background thread with curl's multi interface. startTransfer() puts a
 * transfer into a list under the mutex and wakes the thread, which gives it a curl handle, drives
 * the running ones, finishes those that are done and sleeps until there is something to do. Only
 * that list is shared under the mutex; the easy handles stay on the worker thread. Between start()
 * and finish() the raw pointer in the handle stands for the ownership of the transfer.
 */
#include "engine/http/transfer.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

size_t receive(char* bytes, size_t size, size_t count, void* transfer) {
  // A count other than the one given makes curl end the transfer with a write error.
  return static_cast<Transfer*>(transfer)->receive({bytes, size * count}) ? size * count : 0;
}

// Called about once a second and with every piece of data; anything but 0 ends the transfer.
int progress(void* raw, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t) {
  Transfer& transfer = *static_cast<Transfer*>(raw);
  if (*transfer.gone) return 1;
  transfer.progress(received, expected);
  return 0;
}

// One thread for all transfers of the process, started with the first of them. It is never
// destroyed: what still runs when the process ends just stops.
class Worker {
 public:
  static Worker& get() {
    static auto& instance = *new Worker;
    return instance;
  }

  void add(std::unique_ptr<Transfer> transfer) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(transfer));
    }
    // Callable from another thread while the worker polls. A wakeup that comes just before the
    // poll is not lost, as it makes that poll return at once.
    curl_multi_wakeup(multi_);
  }

 private:
  Worker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    // Must exist before the thread starts, because work() uses it at once.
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
      // Finishing removes the handle, which makes the message invalid, so handle and result are
      // read from it before the call.
      while (CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
      curl_multi_poll(multi_, nullptr, 0, running ? kWhileBusy : kWhileIdle, nullptr);
    }
  }

  void startAdded() {
    std::vector<std::unique_ptr<Transfer>> added;
    {
      std::lock_guard lock(mutex_);
      // The swap keeps the lock short: the handles are set up without it, and add() hardly waits.
      added.swap(added_);
    }
    for (auto& transfer : added) start(std::move(transfer));
  }

  void start(std::unique_ptr<Transfer> owned) {
    CURL* easy = curl_easy_init();
    Transfer* transfer = owned.release();  // finish() takes it back
    curl_easy_setopt(easy, CURLOPT_PRIVATE, transfer);
    curl_easy_setopt(easy, CURLOPT_URL, transfer->url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    // Keeps curl from using signals for its timeouts, which would disturb a program with several
    // threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT, transfer->seconds);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 30L);
    // Less than one byte a second for 60 seconds ends the transfer. This is what stops a silent
    // server when seconds is 0.
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, 60L);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer);
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, progress);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, transfer);
    curl_multi_add_handle(multi_, easy);
  }

  void finish(CURL* easy, CURLcode result) {
    Transfer* raw = nullptr;
    long status = 0;
    // Both values must be read before the cleanup, which frees the handle.
    curl_easy_getinfo(easy, CURLINFO_PRIVATE, &raw);
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    curl_multi_remove_handle(multi_, easy);
    curl_easy_cleanup(easy);

    // Owned again only after the handle has gone, so no curl callback can reach a destroyed
    // transfer. On every way out from here it is deleted.
    std::unique_ptr<Transfer> transfer(raw);
    if (*transfer->gone) return;
    transfer->end(static_cast<int>(status), result == CURLE_OK ? "" : curl_easy_strerror(result));
  }

  CURLM* multi_;
  std::mutex mutex_;
  std::vector<std::unique_ptr<Transfer>> added_;
};

}  // namespace

void startTransfer(std::unique_ptr<Transfer> transfer) { Worker::get().add(std::move(transfer)); }

}  // namespace engine
