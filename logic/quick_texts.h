#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

// Ready-made texts for the message board, by key. The main screen fills a table while replies that
// look texts up are read on worker threads, so a table is only ever replaced as a whole.
class QuickTexts {
 public:
  void replace(std::map<std::string, std::string> texts) {
    const std::lock_guard lock(mutex_);
    texts_ = std::move(texts);
  }
  std::optional<std::string> find(const std::string& key) const {
    const std::lock_guard lock(mutex_);
    const auto found = texts_.find(key);
    if (found == texts_.end()) return std::nullopt;
    return found->second;
  }

 private:
  mutable std::mutex mutex_;
  std::map<std::string, std::string> texts_;
};
