#pragma once

#include <functional>
#include <mutex>
#include <utility>
#include <vector>

namespace pelora::ad {

// A recursive mutex under which nothing foreign runs. Whoever holds it notes calls to Java and to
// the game with later(); they are made in their order, on the same thread, as soon as it has let go
// for good. So a strategy decides in one step, and what it calls may call back.
class DeferringMutex {
 public:
  void lock() {
    mutex_.lock();
    ++depth_;
  }
  void unlock() {
    std::vector<std::function<void()>> due;
    if (--depth_ == 0) due.swap(deferred_);
    mutex_.unlock();
    for (const auto& call : due) call();
  }

  void later(std::function<void()> call) { deferred_.push_back(std::move(call)); }  // only while locked

 private:
  std::recursive_mutex mutex_;
  int depth_ = 0;
  std::vector<std::function<void()>> deferred_;
};

}  // namespace pelora::ad
