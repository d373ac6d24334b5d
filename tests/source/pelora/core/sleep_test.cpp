/*
 * Checks that HeldSleeps can end or interrupt a sleep picked by its length, and that a sleeping
 * pool task does not keep the process from exiting.
 */
#include "source/pelora/core/sleep.h"

#include <gtest/gtest.h>

#include <future>

#include "source/pelora/core/thread_pool.h"

namespace pelora {
namespace {

using namespace std::chrono_literals;

std::future<bool> sleeper(std::chrono::milliseconds length) {
  // Shared, because the task may still run after this function has returned.
  const auto slept = std::make_shared<std::promise<bool>>();
  runInThread([=] { slept->set_value(sleepFor(length)); });
  return slept->get_future();
}

TEST(Sleep, ATestEndsOrBreaksTheOneThatItMeans) {
  std::future<bool> left;
  {
    HeldSleeps sleeps;
    auto ended = sleeper(1h), broken = sleeper(2h);
    left = sleeper(1ms);
    ASSERT_TRUE(sleeps.await(1ms));
    EXPECT_TRUE(sleeps.interrupt(2h));
    EXPECT_FALSE(broken.get());
    EXPECT_TRUE(sleeps.end(1h));
    EXPECT_TRUE(ended.get());
    // Held, the 1 ms sleep goes on past its time; it ends when the scope does.
    EXPECT_EQ(left.wait_for(20ms), std::future_status::timeout);
  }
  EXPECT_TRUE(left.get());
}

TEST(Sleep, DoesNotHoldUpTheEndOfTheProcess) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto exitWithASleepingTask = [] {
    // Kills the process if exit() hangs, so the test fails instead of waiting.
    alarm(20);
    ThreadPool::getInstance()->addTask([] {
      while (sleepFor(1h)) {
      }
    });
    std::exit(7);
  };
  EXPECT_EXIT(exitWithASleepingTask(), testing::ExitedWithCode(7), "");
}

}  // namespace
}  // namespace pelora
