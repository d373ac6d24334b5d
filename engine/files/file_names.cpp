/*
 * Goes through the name step by step, with a backslash ending a step too, and compares whole
 * steps: "a/../b" is refused, "a..b" passes.
 */
#include "engine/files/file_names.h"

#include <algorithm>

namespace engine {

bool staysInFolder(std::string_view name) {
  constexpr std::string_view kSlashes = "/\\";
  if (name.find('\0') != name.npos || (!name.empty() && kSlashes.find(name[0]) != kSlashes.npos))
    return false;
  while (!name.empty()) {
    const size_t end = std::min(name.find_first_of(kSlashes), name.size());
    if (name.substr(0, end) == "..") return false;
    name.remove_prefix(std::min(end + 1, name.size()));
  }
  return true;
}

}  // namespace engine
