#pragma once

#include <string>
#include <string_view>

#include "engine/files/file_names.h"
#include "source/pelora/core/encoding.h"

using engine::staysInFolder;
// The same for a file directly in the folder, such as a player's picture.
inline bool isPlainFileName(std::string_view name) {
  return !name.empty() && name != "." && staysInFolder(name) && name.find_first_of("/\\") == name.npos;
}
// For a picture that is known by a text which may be anything: that text if it can be, else its digest.
inline std::string plainFileNameFor(const std::string& text) {
  return isPlainFileName(text) ? text : pelora::md5Hex(text.c_str());
}
