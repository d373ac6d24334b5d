/*
 * Drops lines below the lowest level, then passes the rest one at a time, under a lock, to the
 * sink's function or to standard error.
 */
#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/base/text_format.h"

namespace engine {
namespace {

std::atomic<LogLevel> lowestLevel{LogLevel::debug};

struct Sink {
  std::mutex mutex;
  std::function<void(const LogLine&)> write;
};

// Never destroyed: threads may log while the process ends.
Sink& sink() {
  static auto& instance = *new Sink;
  return instance;
}

void writeToStandardError(LogLevel level, std::string_view tag, std::string_view text) {
  constexpr char letters[] = "VDIWE";
  // The letters follow the order of LogLevel: info is 2 and gives 'I'. The level silent has no
  // letter; isLogged() turns it away before.
  std::string line{letters[static_cast<int>(level)]};
  line.append("/").append(tag).append(": ").append(text);
  if (line.back() != '\n') line += '\n';
  // The whole line goes out in one call, with its line break added only if the text had none.
  std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void setLogLevel(LogLevel lowest) { lowestLevel = lowest; }
bool isLogged(LogLevel level) { return level >= lowestLevel && level < LogLevel::silent; }

void setLogSink(std::function<void(const LogLine&)> write) {
  // Waits for a line that is being written, so the old function is no longer running when this
  // returns.
  std::lock_guard lock(sink().mutex);
  sink().write = std::move(write);
}

void log(LogLevel level, std::string_view tag, std::string_view text) {
  if (!isLogged(level)) return;
  // Held while the function runs, so that function must not log or set the sink itself: the mutex
  // cannot be taken twice by one thread.
  std::lock_guard lock(sink().mutex);
  if (sink().write) {
    sink().write({level, std::string(tag), std::string(text)});
  } else {
    writeToStandardError(level, tag, text);
  }
}

void log(std::string_view text) { log(LogLevel::debug, "game", text); }

void logAssertion(std::string_view source, std::string_view function, int line, std::string_view what) {
  log(LogLevel::error, "assert", fillText("%s: %s: line %d %s", {source, function, line, what}));
}

}  // namespace engine
