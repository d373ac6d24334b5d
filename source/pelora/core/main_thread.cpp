#include "source/pelora/core/main_thread.h"

#include <thread>
#include <utility>

namespace pelora {
namespace {

struct Runner {
  std::thread::id mainThread;
  std::function<void(Task)> dispatcher;
};

// Never destroyed: background threads hand over their results while the process ends.
Runner& runner() {
  static auto& instance = *new Runner;
  return instance;
}

}  // namespace

void setMainThreadDispatcher(std::function<void(Task)> dispatcher) {
  runner() = {std::this_thread::get_id(), std::move(dispatcher)};
}

void runOnMainThread(const Task& task) {
  const auto& [mainThread, dispatcher] = runner();
  if (!dispatcher || std::this_thread::get_id() == mainThread) {
    task();
  } else {
    dispatcher(task);
  }
}

}  // namespace pelora
