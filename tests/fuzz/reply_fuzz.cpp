// Whatever a server may answer: the first byte of the input is the command, from 1000 on, and the
// rest the reply.

#include <rapidjson/document.h>

#include <cstddef>
#include <cstdint>

#include "engine/base/log.h"
#include "engine/base/post.h"
#include "net/command_table.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  engine::setLogLevel(engine::LogLevel::silent);
  if (size == 0) return 0;
  rapidjson::Document reply;
  if (parseJsonText(std::string(reinterpret_cast<const char*>(data + 1), size - 1), reply) != 0) return 0;
  parseProto(1000 + data[0], reply);
  engine::dropPosted();
  return 0;
}
