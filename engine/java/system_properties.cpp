/*
 * Keeps a table of names and texts in memory, with a few entries to begin with; both functions
 * hold one mutex while they use it.
 */
#include "engine/java/system_properties.h"

#include <map>
#include <mutex>

namespace engine::java {

namespace {

std::mutex mutex;

std::map<std::string, std::string>& properties() {
  // Never destroyed, so that calls made while the program's static objects are being torn down
  // still find it.
  static auto& table = *new std::map<std::string, std::string>{
      {"ro.product.model", "desktop"},
      {"ro.product.manufacturer", "desktop"},
      {"ro.build.version.sdk", "30"},
      {"ro.build.version.release", "11"},
  };
  return table;
}

}  // namespace

std::string systemProperty(const std::string& name) {
  const std::lock_guard lock(mutex);
  // Looking up with [] would add an empty entry for each unknown name.
  const auto found = properties().find(name);
  return found == properties().end() ? std::string() : found->second;
}

void setSystemProperty(const std::string& name, const std::string& value) {
  const std::lock_guard lock(mutex);
  properties()[name] = value;
}

}  // namespace engine::java
