#pragma once

#include <chrono>

namespace engine {

// Stands for work on another thread that will end by itself, such as a request: it counts for as long
// as this object or a copy of it lives. Post the result before letting go. Whoever steps the frames by
// hand can then wait for such results, and gets them in the same frame every time. Any thread.
class BackgroundWork {
 public:
  BackgroundWork() noexcept;
  BackgroundWork(const BackgroundWork&) noexcept : BackgroundWork() {}
  BackgroundWork& operator=(const BackgroundWork&) noexcept { return *this; }
  ~BackgroundWork();

  // While this lives, one piece of work does not count: its thread only lets time pass.
  struct Rest {
    Rest();
    ~Rest();
    Rest(const Rest&) = delete;
    Rest& operator=(const Rest&) = delete;
  };

  // Waits until no more than so much work is left. False when the real time was up first.
  static bool waitFor(int left, std::chrono::milliseconds limit);
};

}  // namespace engine
