#include "source/pelora/core/log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <memory>
#include <new>
#include <string_view>

#include "engine/base/log.h"

namespace pelora {
namespace {

constexpr size_t bufferSize = 16384;
constexpr size_t recordSize = 1023;  // what the device's log takes in one piece

void write(const char* tag, const char* format, va_list arguments) {
  if (!engine::isLogged(engine::LogLevel::debug)) return;
  const std::unique_ptr<char[]> buffer(new (std::nothrow) char[bufferSize]);
  if (!buffer) return;
  // An error here lies in the arguments (a wide character that has no bytes), so a larger buffer
  // would not help.
  if (std::vsnprintf(buffer.get(), bufferSize - 3, format, arguments) < 0) return;
  std::strcat(buffer.get(), "\n");
  for (std::string_view rest = buffer.get(); !rest.empty();) {
    const std::string_view record = rest.substr(0, recordSize);
    engine::log(engine::LogLevel::debug, tag, record);
    rest.remove_prefix(record.size());
  }
}

}  // namespace

void log(const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  write("pelora", format, arguments);
  va_end(arguments);
}

void logWithTag(const char* tag, const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  write(tag, format, arguments);
  va_end(arguments);
}

}  // namespace pelora
