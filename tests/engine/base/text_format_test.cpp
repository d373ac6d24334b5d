/*
 * Checks fillText on conversions, flags and widths, on unknown conversions, and on arguments that
 * do not match the pattern in number or kind.
 */
#include "engine/base/text_format.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(FillText, FillsCheckedPlaceholdersAndLeavesTheRest) {
  // 2.25 is exact in binary, so it is a true tie and comes out as the even 2.2.
  EXPECT_EQ(fillText("%d of %s, %.1f", {7, "ten", 2.25}), "7 of ten, 2.2");
  EXPECT_EQ(fillText("%03d|%-4d|%5s|%+d", {7, 8, "ab", 9}), "007|8   |   ab|+9");
  EXPECT_EQ(fillText("100%, %%, %n %q", {1}), "100%, %, %n %q");
  EXPECT_EQ(fillText("%d-%s-%d", {1}), "1--");                          // too few
  EXPECT_EQ(fillText("%s", {"a", "b"}), "a");                           // too many
  EXPECT_EQ(fillText("%d %s %f", {"12x", 5, "0.5"}), "12 5 0.500000");  // other kinds
  EXPECT_EQ(fillText("%lld %u", {1LL << 40, 3000000000u}), "1099511627776 3000000000");
  EXPECT_EQ(fillText("%99999999d", {1}).size(), 256u);  // no giant texts
  EXPECT_EQ(fillText("%", {1}), "%");
}

}  // namespace
}  // namespace engine
