#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace engine {

// Fetches URLs into files, several at once, while the game goes on. A file is written under a temporary name
// and gets its own only when it is whole; its folder is made if need be.
//
// When the downloader goes, its downloads end quietly: no callback runs and no file appears after that.
// Callbacks run as posted functions and may destroy it. Engine thread only.
class Downloader {
 public:
  struct Listener {
    std::function<void(int64_t received, int64_t expected)> progressed{};  // expected is 0 when unknown
    std::function<void(const std::string& error)> ended{};                 // exactly once; "" is success
  };

  Downloader();
  ~Downloader();
  Downloader(const Downloader&) = delete;
  Downloader& operator=(const Downloader&) = delete;

  void fetch(const std::string& url, const std::string& path, Listener listener);  // only http and https

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace engine
