#include "engine/base/post.h"

#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

struct Queue {
  std::mutex mutex;
  std::vector<std::function<void()>> functions;
  bool accepting = true;
};

// Never destroyed: threads may post while the process ends.
Queue& queue() {
  static auto& instance = *new Queue;
  return instance;
}

}  // namespace

void post(std::function<void()> function) {
  if (!function) return;
  std::unique_lock lock(queue().mutex);
  if (queue().accepting) queue().functions.push_back(std::move(function));
  // A dropped function is destroyed after the lock is gone: what it captured may post again.
  lock.unlock();
}

void runPosted() {
  std::vector<std::function<void()>> due;
  {
    std::lock_guard lock(queue().mutex);
    due.swap(queue().functions);
  }
  for (auto& function : due) function();
}

void dropPosted(bool accepting) {
  std::vector<std::function<void()>> dropped;
  std::lock_guard lock(queue().mutex);
  dropped.swap(queue().functions);
  queue().accepting = accepting;
}

}  // namespace engine
