/*
 * Checks that text survives the trip between UTF-8 and UTF-16, and that broken input is dropped or
 * replaced instead of failing.
 */
#include "engine/java/utf16.h"

#include <gtest/gtest.h>

using engine::java::toUtf16;
using engine::java::toUtf8;

TEST(Utf16, CarriesEveryCharacterBothWays) {
  using namespace std::string_literals;
  const std::string text = "a\0b é 中 😀"s;
  EXPECT_EQ(toUtf16(text), u"a\0b é 中 😀"s);
  EXPECT_EQ(toUtf8(toUtf16(text)), text);
}

TEST(Utf16, TakesWhatIsNoText) {
  // The first two bytes of a three-byte character leave nothing behind.
  EXPECT_EQ(toUtf16("x\xE4\xB8"), u"x");
  EXPECT_EQ(toUtf8(std::u16string{0xD83D}), "\uFFFD");
  EXPECT_EQ(toUtf8(std::u16string{0xDE00, u'x'}), "\uFFFDx");
  EXPECT_EQ(toUtf8(std::u16string{0xD83D, u'x'}), "\uFFFDx");
}
