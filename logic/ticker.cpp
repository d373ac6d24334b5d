/*
 * Runs a callback at an interval, either on a thread that waits on a condition variable or, once
 * stepByHand() was called, from a shared list that tickByHand() walks. The constructor settles
 * which, and the destructor tells the two apart by whether there is a thread.
 */
#include "logic/ticker.h"

#include <utility>
#include <vector>

namespace {

std::vector<Ticker*>* steppedByHand = nullptr;  // null: tickers run by themselves

}  // namespace

Ticker::Ticker(std::function<void()> tick, std::chrono::milliseconds interval) : tick_(std::move(tick)) {
  if (steppedByHand) {
    steppedByHand->push_back(this);
    return;
  }
  thread_ = std::thread([this, interval] {
    // The mutex is free only during the wait, so the destructor waits for a running tick, and a
    // tick must not destroy its own ticker.
    std::unique_lock lock(mutex_);
    while (!stop_.wait_for(lock, interval, [this] { return stopped_; })) tick_();
  });
}

Ticker::~Ticker() {
  if (!thread_.joinable()) {
    std::erase(*steppedByHand, this);
    return;
  }
  {
    const std::scoped_lock lock(mutex_);
    stopped_ = true;
  }
  stop_.notify_one();
  thread_.join();
}

void Ticker::stepByHand() {
  if (!steppedByHand) steppedByHand = new std::vector<Ticker*>;
}

void Ticker::tickByHand() {
  for (Ticker* ticker : *steppedByHand) ticker->tick_();
}
