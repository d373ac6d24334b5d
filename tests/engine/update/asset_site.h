/*
 * Serves pages from memory over loopback HTTP, so that an updater can fetch manifests and assets
 * without leaving the machine. publish() fills the pages through put(), and a request runs
 * answer(), which logs the path and then looks its page up. Pages, log and hold state are shared
 * with the server's threads under one mutex. hold() parks the requests for one path, which lets a
 * test stop an update halfway.
 */
#pragma once

#include <openssl/sha.h>

#include <condition_variable>
#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/background_work.h"
#include "engine/base/text_format.h"
#include "tests/source/pelora/core/loopback_server.h"

// A server with manifests and assets, in a test.
class AssetSite {
 public:
  using Files = std::map<std::string, std::string>;  // a name that ends with ".zpk" is a packed asset

  AssetSite() {
    loopback_.server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      answer(request.matches[1], response);
    });
    loopback_.server.set_keep_alive_max_count(1);  // else it waits for its clients when it ends
    loopback_.start();
  }
  // A request that is still parked would keep its handler waiting while the server ends.
  ~AssetSite() { hold(""); }

  std::string url(const std::string& path) const { return loopback_.url("/" + path); }

  std::string manifest(const std::string& version, const Files& files = {}) const {
    std::string assets;
    for (const auto& [name, bytes] : files) {
      assets += engine::fillText(R"(%s"%s": {"sha256": "%s", "size": %d, "packed": %s})",
                                 {assets.empty() ? "" : ",", name, sumOf(bytes), bytes.size(),
                                  name.ends_with(".zpk") ? "true" : "false"});
    }
    return engine::fillText(
        R"({"version": "%s", "versionUrl": "%s", "manifestUrl": "%s", "assetsUrl": "%s", "assets": {%s}})",
        {version, url("version"), url("manifest"), url("files"), assets});
  }

  void publish(const std::string& version, const Files& files) {
    put("version", R"({"version": ")" + version + "\"}");
    put("manifest", manifest(version, files));
    for (const auto& [name, bytes] : files) put("files/" + name, bytes);
  }
  void put(const std::string& path, const std::string& bytes) {  // "" is not found
    const std::lock_guard lock(mutex_);
    pages_[path] = bytes;
  }
  // Requests for it wait until another one is named. Those that waited have gone on when this returns, or
  // game time would pass without them.
  void hold(const std::string& path) {
    std::unique_lock lock(mutex_);
    // Naming the same path again must return here: its requests stay parked, so the wait below
    // would not end.
    if (std::exchange(held_, path) == path) return;
    changed_.notify_all();
    changed_.wait(lock, [&] { return waiting_ == 0; });
  }
  std::vector<std::string> takeRequests() {
    const std::lock_guard lock(mutex_);
    return std::exchange(requests_, {});
  }

 private:
  static std::string sumOf(const std::string& bytes) {
    unsigned char sum[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), sum);
    std::string text;
    // Two lowercase hex digits for a byte, the high half first: 31 gives 31 / 16 = 1 and 31 % 16 =
    // 15, thus "1f".
    for (const unsigned char byte : sum)
      text += {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
    return text;
  }

  void answer(const std::string& path, httplib::Response& response) {
    std::unique_lock lock(mutex_);
    // Logged before it may be parked, so takeRequests() also tells of requests that still wait.
    requests_.push_back(path);
    if (held_ == path) {
      ++waiting_;
      {
        // It ends before waiting_ goes down, so once hold() sees 0 no parked request is resting
        // any more.
        const engine::BackgroundWork::Rest nobodyWaitsForIt;
        changed_.wait(lock, [&] { return held_ != path; });
      }
      --waiting_;
      changed_.notify_all();
    }
    // Looking up an unknown path adds an empty page, so it gets the same 404 as one that was
    // emptied. The page is read after the wait, and what was put meanwhile counts.
    response.status = pages_[path].empty() ? 404 : 200;
    response.set_content(pages_[path], "application/octet-stream");
  }

  std::mutex mutex_;
  std::condition_variable changed_;
  Files pages_;
  std::string held_;
  int waiting_ = 0;
  std::vector<std::string> requests_;
  // Declared last and so destroyed first, while the mutex and pages that its handlers use still
  // exist.
  LoopbackServer<> loopback_;
};
