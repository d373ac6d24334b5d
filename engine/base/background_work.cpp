/*
 * Keeps one count for the whole process under a mutex: a piece of work raises it while it lives, a
 * Rest lowers it, and waitFor() sleeps until it is low enough.
 */
#include "engine/base/background_work.h"

#include <condition_variable>
#include <mutex>

namespace engine {
namespace {

struct Count {
  std::mutex mutex;
  std::condition_variable changed;
  int value = 0;
};

// Never destroyed: threads work while the process ends.
Count& count() {
  static auto& instance = *new Count;
  return instance;
}

void add(int step) {
  const std::lock_guard lock(count().mutex);
  count().value += step;
  // Wakes all waiters, since each may wait for a different number.
  count().changed.notify_all();
}

}  // namespace

BackgroundWork::BackgroundWork() noexcept { add(1); }
BackgroundWork::~BackgroundWork() { add(-1); }
BackgroundWork::Rest::Rest() { add(-1); }
BackgroundWork::Rest::~Rest() { add(1); }

bool BackgroundWork::waitFor(int left, std::chrono::milliseconds limit) {
  std::unique_lock lock(count().mutex);
  return count().changed.wait_for(lock, limit, [left] { return count().value <= left; });
}

}  // namespace engine
