/*
 * Converts texts between UTF-8 and UTF-16 by way of whole code points. toUtf16 leaves the decoding
 * to decodeUtf8 and splits what lies above U+FFFF into pairs; toUtf8 joins pairs again and lets
 * append write the bytes.
 */
#include "engine/java/utf16.h"

#include "engine/base/utf8.h"

namespace engine::java {

namespace {

constexpr char32_t replacement = 0xFFFD;

// The first byte tells the length, and each tail byte carries six bits. U+20AC takes three: E2,
// 82, AC.
void append(std::string& text, char32_t character) {
  const auto tail = [&](int shift) { text += static_cast<char>(0x80 | (character >> shift & 0x3F)); };
  if (character < 0x80) {
    text += static_cast<char>(character);
  } else if (character < 0x800) {
    text += static_cast<char>(0xC0 | character >> 6);
    tail(0);
  } else if (character < 0x10000) {
    text += static_cast<char>(0xE0 | character >> 12);
    tail(6);
    tail(0);
  } else {
    text += static_cast<char>(0xF0 | character >> 18);
    tail(12);
    tail(6);
    tail(0);
  }
}

}  // namespace

std::u16string toUtf16(std::string_view utf8) {
  std::u16string result;
  result.reserve(utf8.size());
  for (const char32_t character : decodeUtf8(utf8)) {
    if (character < 0x10000) {
      result += static_cast<char16_t>(character);
    } else {
      // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 in the same step. U+1F600 gives
      // 0xD7C0 + 0x7D = 0xD83D, then 0xDE00.
      result += static_cast<char16_t>(0xD7C0 + (character >> 10));
      result += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
    }
  }
  return result;
}

std::string toUtf8(std::u16string_view utf16) {
  std::string result;
  result.reserve(utf16.size());
  for (size_t at = 0; at < utf16.size(); ++at) {
    char32_t character = utf16[at];
    if (character >= 0xD800 && character < 0xE000) {
      // At the end of the text 0 stands in, which is no low half, so a high half there counts as
      // lone.
      const char32_t low = at + 1 < utf16.size() ? utf16[at + 1] : 0;
      const bool isPair = character < 0xDC00 && low >= 0xDC00 && low < 0xE000;
      character = isPair ? 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00) : replacement;
      // Only a pair uses up two units. After a lone half the next unit is read for itself.
      at += isPair;
    }
    append(result, character);
  }
  return result;
}

}  // namespace engine::java
