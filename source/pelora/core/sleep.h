#pragma once

#include <chrono>

namespace pelora {

// The one way in which the SDK's background work (thread_pool.h) lets time pass. False when the
// sleep was broken: then the work is given up.
[[nodiscard]] bool sleepFor(std::chrono::milliseconds length);

// Breaks every sleep, now and later. The thread pool does it when the process ends, since it waits
// for its tasks, and some of them sleep for minutes.
void stopSleeping();

// Tests: while this lives, a sleep that begins does not end by itself. Those that are left
// afterwards go on by the real clock. One at a time.
class HeldSleeps {
 public:
  HeldSleeps();
  ~HeldSleeps();
  HeldSleeps(const HeldSleeps&) = delete;
  HeldSleeps& operator=(const HeldSleeps&) = delete;

  // Each waits until some thread sleeps for just this length; false when none does in ten seconds.
  bool await(std::chrono::milliseconds length);
  bool end(std::chrono::milliseconds length);        // as if its time were over
  bool interrupt(std::chrono::milliseconds length);  // as stopSleeping() would
};

}  // namespace pelora
