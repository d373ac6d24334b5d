#include "source/pelora/core/thread_pool.h"

#include <system_error>
#include <utility>

#include "engine/base/background_work.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sleep.h"

namespace pelora {
namespace {

void logCounts(int workers, int tasks) { log("ThreadPool total %d, task %d", workers, tasks); }

}  // namespace

ThreadPool* ThreadPool::getInstance() {
  // Its memory stays, so that a thread which outlives the pool can still add tasks that then
  // never run.
  static ThreadPool* const pool = new ThreadPool;
  static const struct AtExit {
    ~AtExit() {
      stopSleeping();
      pool->shutdown(true);
    }
  } atExit;
  return pool;
}

ThreadPool::ThreadPool() {
  for (std::thread& worker : workers_) worker = std::thread(&ThreadPool::work, this);
}

ThreadPool::~ThreadPool() { shutdown(true); }

void ThreadPool::addTask(const Task& task) {
  std::lock_guard lock(taskMutex_);
  tasks_.push_back([task, work = engine::BackgroundWork()] { task(); });
  const int pending = ++pending_;
  taskAvailable_.notify_one();
  logCounts(workerCount, pending);
}

void ThreadPool::work() {
  while (!stop_) {
    // What the task holds is gone before the task counts as finished.
    next_job()();
    int pending;
    {
      std::lock_guard lock(finishMutex_);
      pending = --pending_;
      taskFinished_.notify_one();
    }
    logCounts(workerCount, pending);
  }
}

Task ThreadPool::next_job() {
  std::unique_lock lock(taskMutex_);
  taskAvailable_.wait(lock, [this] { return stop_ || !tasks_.empty(); });
  if (stop_) {
    // The worker takes 1 off again after this task, as after any other.
    logCounts(workerCount, ++pending_);
    return [] {};
  }
  Task task = std::move(tasks_.front());
  tasks_.pop_front();
  return task;
}

void ThreadPool::waitAll() {
  std::unique_lock lock(finishMutex_);
  taskFinished_.wait(lock, [this] { return pending_ == 0; });
}

void ThreadPool::shutdown(bool wait) {
  if (stopped_) return;
  if (wait) waitAll();
  {
    // Under the lock, or a worker that is just about to wait would miss it and never end.
    std::lock_guard lock(taskMutex_);
    stop_ = true;
  }
  taskAvailable_.notify_all();
  for (std::thread& worker : workers_) {
    if (worker.joinable()) worker.join();
  }
  stopped_ = true;
}

void runInThread(const Task& task) {
  try {
    std::thread([task, work = engine::BackgroundWork()] { task(); }).detach();
  } catch (const std::system_error&) {
    ThreadPool::getInstance()->addTask(task);
  }
}

}  // namespace pelora
