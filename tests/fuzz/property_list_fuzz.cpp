/*
 * Gives the same bytes to three parsers and drops the results, so a crash is what counts.
 */
#include "engine/base/log.h"
#include "engine/files/property_list.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::setLogLevel(engine::LogLevel::silent);
  // The bytes have no terminating null, so parsers must heed the length.
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  engine::parsePropertyList(text);
  engine::parsePoint(text);
  engine::parseRect(text);
  return 0;
}
