#pragma once

#include <string_view>

#include "engine/files/file_names.h"

using engine::staysInFolder;
// The same for a file directly in the folder, such as a player's picture.
inline bool isPlainFileName(std::string_view name) {
  return !name.empty() && name != "." && staysInFolder(name) && name.find_first_of("/\\") == name.npos;
}
