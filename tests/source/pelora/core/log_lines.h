/*
 * Installs a log sink on construction and clears it on destruction, so a test can look at what was
 * logged in between; a mutex guards the lines because any thread may log.
 */
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/base/log.h"

// Collects what is logged for as long as it lives.
class LogLines {
 public:
  LogLines() {
    engine::setLogSink([this](const engine::LogLine& line) {
      std::lock_guard lock(mutex_);
      lines_.push_back(line);
    });
  }
  ~LogLines() { engine::setLogSink({}); }

  // Returns a copy, so callers can walk it while logging goes on.
  std::vector<engine::LogLine> all() const {
    std::lock_guard lock(mutex_);
    return lines_;
  }
  bool has(const std::string& part) const {
    for (const auto& line : all()) {
      if (line.text.find(part) != std::string::npos) return true;
    }
    return false;
  }

 private:
  mutable std::mutex mutex_;
  std::vector<engine::LogLine> lines_;
};
