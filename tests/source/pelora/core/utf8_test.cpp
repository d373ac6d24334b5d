#include "source/pelora/core/utf8.h"

#include <gtest/gtest.h>

namespace pelora {
namespace {

TEST(Utf8, CountsCharacters) {
  const struct {
    const char* text;
    int length, ascii, width;
  } cases[] = {
      {"", 0, 0, 0},          {nullptr, 0, 0, 0}, {"abc", 3, 3, 3},
      {"水果ab", 4, 2, 6},    {"a😀", 2, 1, 3},    {"ab\ncd", 5, 2, 8},  // only the first line counts as ASCII
      {"\x80\x80", 2, 0, 4},                                            // strays count one by one
      {"a\xE6\xB0", 2, 1, 3},                                           // ends inside a character
      {"\xFC", 1, 0, 2},
  };
  for (const auto& [text, length, ascii, width] : cases) {
    EXPECT_EQ(utf8StrLen(text), length);
    EXPECT_EQ(utf8AsciiCount(text), ascii);
    EXPECT_EQ(utf8DisplayWidth(text), width);
  }
}

TEST(Utf8, TakesPartsByCharacter) {
  const struct {
    const char* text;
    int start, end;
    const char* part;
  } cases[] = {
      {"水果ab", 0, 2, "水果"},
      {"水果ab", 1, 3, "果a"},
      {"水果ab", 3, 99, "b"},
      {"水果ab", 4, 9, ""},
      {"水果ab", 2, 2, ""},
      {"水果ab", 3, 1, ""},
      {"a\xE6\xB0", 1, 2, "\xE6\xB0"},  // no byte beyond the end
      {"", 0, 1, ""},
  };
  for (const auto& [text, start, end, part] : cases) EXPECT_EQ(utf8SubStr(text, start, end), part) << text;
}

TEST(Utf8, CutsBetweenCharacters) {
  const struct {
    const char* text;
    unsigned int limit;
    const char* cut;
  } cases[] = {
      {"ab水果", 7, "ab水"}, {"ab水果", 8, "ab水果"}, {"abcdef", 5, "abcde"}, {"水果", 5, "水"},
      {"水果", 99, "水果"},  {"abcd水", 0, ""},       {nullptr, 5, ""},
  };
  for (const auto& [text, limit, cut] : cases) EXPECT_EQ(utf8CutBytes(text, limit), cut) << limit;
}

}  // namespace
}  // namespace pelora
