#pragma once

#include <string>

// At most so many bytes of a text, cut between two characters.
inline std::string limitedTo(size_t bytes, std::string text) {
  if (text.size() <= bytes) return text;
  while (bytes > 0 && (text[bytes] & 0xc0) == 0x80) --bytes;
  text.resize(bytes);
  return text;
}
