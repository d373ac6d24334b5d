/*
 * Checks that a Ticker calls its function again and again from another thread, and that destroying
 * it ends this at once, even within a long interval.
 */
#include "logic/ticker.h"

#include <gtest/gtest.h>

#include <atomic>

using namespace std::chrono_literals;

TEST(Ticker, TicksUntilItIsDestroyed) {
  std::atomic<int> ticks{0};
  {
    const Ticker ticker([&] { ++ticks; }, 1ms);
    while (ticks < 5) std::this_thread::yield();
  }
  const int before = ticks;
  // Ten intervals, so a tick that outlived the ticker would show.
  std::this_thread::sleep_for(10ms);
  EXPECT_EQ(ticks, before);
}

TEST(Ticker, ALongIntervalDoesNotHoldUpTheEnd) {
  const auto start = std::chrono::steady_clock::now();
  {
    const Ticker ticker([] { FAIL(); }, 1h);
  }
  EXPECT_LT(std::chrono::steady_clock::now() - start, 1min);
}
