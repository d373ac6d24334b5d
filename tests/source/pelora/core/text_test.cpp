#include "source/pelora/core/text.h"

#include <gtest/gtest.h>

#include <climits>

namespace pelora {
namespace {

template <class T>
std::string textOf(T value) {
  std::string text = "old";
  EXPECT_TRUE(valueToString(value, text));
  return text;
}

template <class T>
T valueOf(const std::string& text, T before = 77) {
  EXPECT_TRUE(stringToValue(text, before));
  return before;
}

TEST(Conversions, ValueToText) {
  EXPECT_EQ(textOf(true), "true");
  EXPECT_EQ(textOf(false), "false");
  EXPECT_EQ(textOf(INT_MIN), "-2147483648");
  EXPECT_EQ(textOf(ULLONG_MAX), "18446744073709551615");
  EXPECT_EQ(textOf(0.1f), "0.1000000");
  EXPECT_EQ(textOf(1.5), "1.5000000000000000");
  EXPECT_EQ(textOf(-1e300).size(), 1 + 301 + 1 + 16u);
}

TEST(Conversions, TextToWholeNumber) {
  EXPECT_EQ(valueOf<int>(" \t-12abc"), -12);
  EXPECT_EQ(valueOf<int>("abc"), 0);
  EXPECT_EQ(valueOf<long>("99999999999"), 99999999999);
  EXPECT_EQ(valueOf<long>(""), 0);
  // These keep what they had.
  EXPECT_EQ(valueOf<long long>("abc"), 77);
  EXPECT_EQ(valueOf<long long>("-5 "), -5);
  EXPECT_EQ(valueOf<unsigned int>(""), 77u);
  EXPECT_EQ(valueOf<unsigned int>("4294967295"), UINT_MAX);
  EXPECT_EQ(valueOf<unsigned long>("-"), 77u);
  EXPECT_EQ(valueOf<unsigned long long>("18446744073709551615"), ULLONG_MAX);
}

TEST(Conversions, TextToFraction) {
  EXPECT_EQ(valueOf<double>("3.14159265358979"), 3.1415926);
  EXPECT_EQ(valueOf<double>("  -2.5e3x"), -2500);
  EXPECT_EQ(valueOf<double>("1.1234567"), 1.1234567);
  EXPECT_EQ(valueOf<double>("x"), 0);
  EXPECT_EQ(valueOf<double>(std::string(250, '0') + "12345678"), 12345);  // 255 characters count
  EXPECT_EQ(valueOf<float>("0.1"), 0.1f);
  double value = 1;
  EXPECT_TRUE(stringToValue(nullptr, value));
  EXPECT_EQ(value, 0);
}

TEST(Conversions, TextToBool) {
  for (const char* text : {"true", "TRUE", "True"}) EXPECT_TRUE(valueOf<bool>(text)) << text;
  for (const char* text : {"false", "yes", "1", "", " true", "true "})
    EXPECT_FALSE(valueOf<bool>(text)) << text;
}

TEST(Split, GivesThePiecesBetweenDelimiters) {
  using Pieces = std::vector<std::string>;
  const struct {
    const char *text, *delimiter;
    Pieces pieces;
  } cases[] = {
      {"", ",", {}},
      {"abc", ",", {"abc"}},
      {"a,,b", ",", {"a", "", "b"}},
      {",a,", ",", {"", "a", ""}},
      {"a||b|c", "||", {"a", "b|c"}},
      {"a||b|", "||", {"a", "b|"}},  // half a delimiter at the end is text
      {"abc", "", {"abc"}},
  };
  for (const auto& [text, delimiter, pieces] : cases) EXPECT_EQ(split(text, delimiter), pieces) << text;
}

TEST(Trim, TakesBlanksOutEverywhere) {
  std::string text = " a b\r\n\tc \n";
  trim(text);
  EXPECT_EQ(text, "ab\tc");
}

}  // namespace
}  // namespace pelora
