#include "logic/ticker.h"

#include <utility>

Ticker::Ticker(std::function<void()> tick, std::chrono::milliseconds interval)
    : thread_([this, tick = std::move(tick), interval] {
        std::unique_lock lock(mutex_);
        while (!stop_.wait_for(lock, interval, [this] { return stopped_; })) tick();
      }) {}

Ticker::~Ticker() {
  {
    const std::scoped_lock lock(mutex_);
    stopped_ = true;
  }
  stop_.notify_one();
  thread_.join();
}
