#include "source/pelora/push/custom_text.h"

#include <gtest/gtest.h>

namespace {

using namespace pelora::push;

TEST(PushText, IsPairsBetweenCommas) {
  const std::pair<const char*, std::unordered_map<std::string, std::string>> cases[] = {
      {"", {}},
      {" a = 1 2, b=\t", {{"a", "12"}, {"b", "\t"}}},
      {"a=1,a=2", {{"a", "1"}}},
      {"a=,k,,b=2,", {{"b", "2"}}},
      {"=v,k=v=w", {{"", "v"}, {"k", "v"}}},
  };
  for (const auto& [text, map] : cases) EXPECT_EQ(string2Map(text), map) << text;
}

TEST(PushText, ReplacingNeverLooksAtWhatItPutIn) {
  EXPECT_EQ(replaceChars("aba", "a", "aa"), "aabaa");
  EXPECT_EQ(replaceChars("aba", "", "x"), "aba");
}

}  // namespace
