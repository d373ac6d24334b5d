#include "source/pelora/core/encoding.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace pelora {
namespace {

TEST(Base64, EncodesEveryLengthOfTheLastGroup) {
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},
      {"f", "Zg=="},
      {"fo", "Zm8="},
      {"foo", "Zm9v"},
      {"foob", "Zm9vYg=="},
      {"\0\0"s, "AAA="},
      {"\xFB\xFF\xBF"s, "+/+/"},
  };
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(base64Encode(bytes), text);
    EXPECT_EQ(base64Decode(text), bytes);
  }
}

TEST(Base64, KeepsAllBytesInOneLine) {
  std::string bytes;
  for (int i = 0; i < 1000; ++i) bytes += static_cast<char>(i * 7);
  const std::string text = base64Encode(bytes);
  EXPECT_EQ(text.size(), 1336u);
  EXPECT_EQ(text.find('\n'), text.npos);
  EXPECT_EQ(base64Decode(text), bytes);
}

// What is no Base64 gives bytes all the same, always the same ones.
TEST(Base64, DecodesAnything) {
  const std::pair<std::string, std::string> cases[] = {
      {"Zm9vYg", "foob"},        // no "=" at the end
      {"Zm9vYg==Zm9v", "foob"},  // ends at the first "="
      {"Zm9vYmE=Zm9v", "fooba"},
      {"Z", "\x67"},                     // the missing character counts as invalid
      {"Zm9v\nZm9", "foo\xFD\x99\xBD"},  // a line break counts as invalid and ends nothing
      {"====", "\xFF"},                  // "=" counts as invalid in the first two places
      {"Zm9-", "fo\xFF"},                // an invalid last character sets the whole byte
      {"-_-_", "\xFF\xFF\xFF"},
      {"\0\0\0\0"s, "\xFF\xFF\xFF"},
  };
  for (const auto& [text, bytes] : cases) EXPECT_EQ(base64Decode(text), bytes) << text;
}

TEST(Md5, DigestsUpToTheFirstZeroByte) {
  EXPECT_EQ(md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(md5Hex("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
  EXPECT_EQ(md5Hex("abc\0def"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_TRUE(md5Matches("900150983cd24fb0d6963f7d28e17f72", "abc"));
  EXPECT_FALSE(md5Matches("900150983CD24FB0D6963F7D28E17F72", "abc"));
}

}  // namespace
}  // namespace pelora
