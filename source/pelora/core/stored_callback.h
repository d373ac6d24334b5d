#pragma once

#include <functional>
#include <mutex>
#include <utility>

#include "source/pelora/core/main_thread.h"

namespace pelora {

// A callback that one thread sets and others call. It never runs under the lock, so it may set
// another one. Calling an empty one does nothing.
template <class... Arguments>
class StoredCallback {
 public:
  using Function = std::function<void(Arguments...)>;

  void set(Function function) {
    const std::lock_guard lock(mutex_);
    function_.swap(function);  // the old one ends outside the lock
  }
  Function get() const {
    const std::lock_guard lock(mutex_);
    return function_;
  }
  Function take() {
    const std::lock_guard lock(mutex_);
    return std::exchange(function_, nullptr);
  }
  bool isSet() const {
    const std::lock_guard lock(mutex_);
    return static_cast<bool>(function_);
  }

  // On this thread; the callback stays.
  void call(const Arguments&... arguments) const {
    if (const Function function = get()) function(arguments...);
  }
  // On this thread. The callback is taken out first, so one that it sets is kept.
  void callOnce(const Arguments&... arguments) {
    if (const Function function = take()) function(arguments...);
  }

  // On the main thread, if one is set now: the one that is set by then. This object must outlive
  // the task.
  void post(const Arguments&... arguments) const {
    if (isSet()) runOnMainThread([this, arguments...] { call(arguments...); });
  }
  // On the main thread: the one that is set now, whatever happens to it until then.
  void postCopy(const Arguments&... arguments) const {
    if (const Function function = get())
      runOnMainThread([function, arguments...] { function(arguments...); });
  }

 private:
  mutable std::mutex mutex_;
  Function function_;
};

}  // namespace pelora
