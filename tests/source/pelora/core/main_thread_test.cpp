/*
 * Checks when runOnMainThread() runs a task itself and when it passes it to the dispatcher, by
 * noting the thread of each run.
 */
#include "source/pelora/core/main_thread.h"

#include <gtest/gtest.h>

#include <thread>
#include <vector>

namespace pelora {
namespace {

TEST(MainThread, RunsAtOnceOrIsHandedOver) {
  std::vector<std::thread::id> ranOn;
  const Task task = [&] { ranOn.push_back(std::this_thread::get_id()); };
  const auto main = std::this_thread::get_id();

  std::thread early([&] {
    runOnMainThread(task);  // no dispatcher yet
    EXPECT_EQ(ranOn, std::vector{std::this_thread::get_id()});
  });
  early.join();
  ranOn.clear();

  std::vector<Task> posted;
  setMainThreadDispatcher([&](Task handed) { posted.push_back(std::move(handed)); });
  // Called on the main thread, so it runs directly and nothing is posted.
  runOnMainThread(task);
  EXPECT_EQ(ranOn, std::vector{main});

  // From another thread the task is only posted; it runs when the test calls it.
  std::thread([&] { runOnMainThread(task); }).join();
  EXPECT_EQ(ranOn.size(), 1u);
  ASSERT_EQ(posted.size(), 1u);
  posted[0]();
  EXPECT_EQ(ranOn, (std::vector{main, main}));
  // The dispatcher refers to the local list.
  setMainThreadDispatcher({});
}

}  // namespace
}  // namespace pelora
