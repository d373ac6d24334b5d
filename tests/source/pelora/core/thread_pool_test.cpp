#include "source/pelora/core/thread_pool.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <latch>
#include <semaphore>
#include <vector>

#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/pelora/core/no_threads.h"

namespace pelora {
namespace {

TEST(ThreadPool, RunsTenAtOnceAndTheRestInOrder) {
  std::latch tenRun(10);
  std::counting_semaphore<> go(0);
  std::mutex mutex;
  std::vector<int> started;
  LogLines lines;
  {
    ThreadPool pool;
    for (int i = 0; i < 14; ++i) {
      pool.addTask([&, i] {
        {
          std::lock_guard lock(mutex);
          started.push_back(i);
        }
        if (i < 10) tenRun.count_down();
        go.acquire();
      });
    }
    tenRun.wait();
    EXPECT_EQ(started.size(), 10u);
    EXPECT_TRUE(lines.has("ThreadPool total 10, task 14"));
    // One at a time, so that the order in which the others start can be seen.
    for (size_t running = 11; running <= 14; ++running) {
      go.release();
      while (std::lock_guard(mutex), started.size() < running) std::this_thread::yield();
    }
    go.release(10);
  }
  EXPECT_EQ(std::vector(started.begin() + 10, started.end()), (std::vector{10, 11, 12, 13}));
}

TEST(ThreadPool, EndsAfterEverythingQueuedHasRun) {
  LogLines lines;
  // Often, since what is to be seen is a race between the last worker's wait and the end.
  for (int round = 0; round < 200; ++round) {
    std::atomic<int> ran = 0;
    {
      ThreadPool pool;
      for (int i = 0; i < 15; ++i) {
        pool.addTask([&] {
          ++ran;
          pool.addTask([&] { ++ran; });  // a task may add tasks
        });
      }
    }
    ASSERT_EQ(ran, 30);
  }
}

TEST(ThreadPool, TakesOnWhatGetsNoThreadOfItsOwn) {
  ThreadPool::getInstance();
  std::latch done(1);
  const NoThreads none;
  runInThread([&] { done.count_down(); });
  done.wait();
}

TEST(ThreadPoolDeathTest, QueuedTasksStillRunWhenTheProcessEnds) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(
      {
        static std::atomic<int> left = 40;
        for (int i = 0; i < 40; ++i) {
          ThreadPool::getInstance()->addTask([] {
            usleep(2000);
            if (--left == 0) fputs("all ran", stderr);
          });
        }
        std::exit(0);
      },
      testing::ExitedWithCode(0), "all ran");
}

}  // namespace
}  // namespace pelora
