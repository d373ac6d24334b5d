#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { verbose, debug, info, warning, error, silent };

struct LogLine {
  LogLevel level;
  std::string tag;
  std::string text;
};

// Writes one line. Any thread, any length, any bytes; texts are never formats.
void log(LogLevel level, std::string_view tag, std::string_view text);

// The engine's and the game's own log: tag "game", level debug.
void log(std::string_view text);

// Reports that something which must hold does not, and goes on.
void logAssertion(std::string_view source, std::string_view function, int line, std::string_view what = {});

// Lines below this level are dropped before anything is formatted or written (default: debug).
void setLogLevel(LogLevel lowest);
bool isLogged(LogLevel level);

// Takes every line in place of the standard error stream; an empty function restores it. The
// function is called under a lock, on the thread that logs.
void setLogSink(std::function<void(const LogLine&)> sink);

}  // namespace engine
