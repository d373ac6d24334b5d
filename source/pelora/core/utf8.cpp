/*
 * Counts and cuts UTF-8 by stepping a view from one first byte to the next, without checking the
 * bytes between. skip() does the walking: a length is a skip with no practical limit, and a
 * substring is what lies between two skips. Null counts as empty text throughout.
 */
#include "source/pelora/core/utf8.h"

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace pelora {
namespace {

size_t lengthByFirstByte(char first) {
  const auto byte = static_cast<uint8_t>(first);
  // A stray continuation byte, 0xFE and 0xFF count as one character each, so the walk moves on
  // whatever the input.
  if (byte < 0xC0 || byte >= 0xFE) return 1;
  if (byte < 0xE0) return 2;
  if (byte < 0xF0) return 3;
  if (byte < 0xF8) return 4;
  return byte < 0xFC ? 5 : 6;
}

std::string_view viewOf(const char* text) { return text ? std::string_view(text) : std::string_view(); }

// Takes up to that many characters away from the front of the text and returns how many it took.
int skip(std::string_view& text, int characters) {
  int skipped = 0;
  for (; skipped < characters && !text.empty(); ++skipped) {
    // remove_prefix() must not go past the end, which a character cut short would otherwise cause.
    text.remove_prefix(std::min(lengthByFirstByte(text.front()), text.size()));
  }
  return skipped;
}

}  // namespace

int utf8StrLen(const char* text) {
  std::string_view rest = viewOf(text);
  return skip(rest, INT32_MAX);
}

std::string utf8SubStr(const char* text, int start, int end) {
  if (end <= start) return {};
  std::string_view rest = viewOf(text);
  skip(rest, start);
  const std::string_view from = rest;
  // A negative start skips nothing, so -2 and 3 give the first three characters.
  skip(rest, end - std::max(start, 0));
  return std::string(from.substr(0, from.size() - rest.size()));
}

int utf8AsciiCount(const char* text) {
  const std::string_view all = viewOf(text);
  const std::string_view line = all.substr(0, all.find('\n'));
  return static_cast<int>(std::ranges::count_if(line, [](char c) { return static_cast<uint8_t>(c) < 0x80; }));
}

std::string utf8CutBytes(const char* text, unsigned int limit) {
  const int ascii = utf8AsciiCount(text);
  // With 2 ASCII characters in front and a limit of 9, (9 - 2) % 3 = 1 is taken off, which leaves
  // 8 bytes: 2 + 2 * 3.
  if (limit >= 4 && utf8StrLen(text) != ascii) limit -= (limit - static_cast<unsigned int>(ascii)) % 3;
  return std::string(viewOf(text).substr(0, limit));
}

int utf8DisplayWidth(const char* text) { return 2 * utf8StrLen(text) - utf8AsciiCount(text); }

}  // namespace pelora
