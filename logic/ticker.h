#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

// Calls a function at an interval, on a thread of its own that ends with this object.
class Ticker {
 public:
  explicit Ticker(std::function<void()> tick, std::chrono::milliseconds interval = std::chrono::seconds(1));
  ~Ticker();
  Ticker(const Ticker&) = delete;
  Ticker& operator=(const Ticker&) = delete;

  // Tests: tickers made from now on get no thread, and tick only with tickByHand().
  static void stepByHand();
  static void tickByHand();

 private:
  std::function<void()> tick_;
  std::mutex mutex_;
  std::condition_variable stop_;
  bool stopped_ = false;
  std::thread thread_;
};
