#pragma once

#include <array>
#include <atomic>
#include <condition_variable>
#include <list>
#include <mutex>
#include <thread>

#include "source/pelora/core/main_thread.h"

namespace pelora {

// Ten threads that run the SDK's background work in the order in which it was added. A task
// handles its own failures: an exception that leaves it ends the process.
class ThreadPool {
 public:
  // The pool that all share. When the process ends, everything queued still runs, while other
  // objects of static lifetime are being destroyed: a task may only use what outlives the pool.
  static ThreadPool* getInstance();

  ThreadPool();
  ~ThreadPool();  // after all tasks have run
  ThreadPool(const ThreadPool&) = delete;
  ThreadPool& operator=(const ThreadPool&) = delete;

  void addTask(const Task& task);

 private:
  static constexpr int workerCount = 10;

  void work();
  Task next_job();
  void waitAll();
  void shutdown(bool wait);

  std::array<std::thread, workerCount> workers_;
  std::list<Task> tasks_;
  std::atomic<int> pending_{0};  // queued and running
  std::atomic<bool> stop_{false};
  std::atomic<bool> stopped_{false};
  std::condition_variable taskAvailable_;
  std::condition_variable taskFinished_;
  std::mutex finishMutex_;
  std::mutex taskMutex_;
};

// Runs the task on a thread of its own, for which nobody waits, not even the end of the process. A phone that
// has no thread to spare runs it in the shared pool.
void runInThread(const Task& task);

}  // namespace pelora
