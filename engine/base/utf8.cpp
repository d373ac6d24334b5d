/*
 * Decodes UTF-8 strictly and cuts texts at whole characters, without ever failing on broken bytes.
 */
#include "engine/base/utf8.h"

#include <array>

namespace engine {

std::u32string decodeUtf8(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    const auto first = static_cast<unsigned char>(text[i++]);
    if (first < 0x80) {
      characters.push_back(first);
      continue;
    }
    const size_t more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    if (first < 0xc2 || first > 0xf4 || i + more > text.size()) continue;
    // Keeps the payload bits of the first byte: 5, 4 or 3 of them for 1, 2 or 3 bytes that follow.
    char32_t character = first & (0x3fu >> more);
    size_t read = 0;
    for (; read < more; ++read) {
      const auto next = static_cast<unsigned char>(text[i + read]);
      if ((next & 0xc0) != 0x80) break;
      character = character << 6 | (next & 0x3fu);
    }
    constexpr std::array<char32_t, 4> kLowest{0, 0x80, 0x800, 0x10000};
    const bool surrogate = character >= 0xd800 && character < 0xe000;
    // i stands just behind the first byte, so reading resumes there: in e2 82 41 the first two
    // bytes are dropped and the "A" is kept.
    if (read < more || character < kLowest[more] || character > 0x10ffff || surrogate) continue;
    characters.push_back(character);
    i += more;
  }
  return characters;
}

// A character begins with every byte that does not continue one.
std::string firstCharacters(const std::string& text, size_t count) {
  size_t end = 0;
  for (; end < text.size(); ++end) {
    // count falls at first bytes only, so the cut never splits a character.
    if ((static_cast<unsigned char>(text[end]) & 0xC0) != 0x80 && count-- == 0) break;
  }
  return text.substr(0, end);
}

}  // namespace engine
