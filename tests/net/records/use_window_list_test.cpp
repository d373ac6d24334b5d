/*
 * These tests cover the windows of use, kept as comma-separated fields with "~" after each window.
 * They check which texts are accepted, which values survive a shorter text, and what using up a
 * window returns.
 */
#include "net/records/use_window_list.h"

#include "tests/net/replies/payload.h"

namespace {

TEST(UseWindowList, KeepsItsTextToTheByte) {
  const std::string text = "7,1,2,3,4,5,6,17,8,9,10,11~8,-1,0,0,3,1,2,1,0,5,0,3~";
  UseWindowList list;
  // The third window has too few fields and is dropped without failing the list.
  EXPECT_TRUE(list.parse(text + "9,1,2~"));
  ASSERT_EQ(list.items.size(), 2u);
  EXPECT_EQ(textOf(list), text);
  const UseWindowItem& item = *list.items[0];
  EXPECT_EQ(item.getCounts(), 4);
  EXPECT_EQ(item.getFlag(), 5);
  EXPECT_EQ(item.getDCounts(), 6);
  EXPECT_EQ(item.getDUCounts(), 17);
  EXPECT_EQ(item.getDDate(), 8);
  EXPECT_EQ(item.getPriority(), 9);
  EXPECT_EQ(item.getDayCounts(), 10);
  EXPECT_EQ(item.getLimitCounts(), 11);
  EXPECT_TRUE(list.parse(""));
  EXPECT_TRUE(list.items.empty());
}

TEST(UseWindowItem, OlderTextsAreShorter) {
  // One item is used for all cases, so each starts from the last. Ten fields are needed: with nine
  // the text is refused and the item stays, window 1 included. Fields eleven and twelve keep their
  // old values when absent, further ones are ignored, and "x" reads as 0.
  UseWindowItem item;
  item.parse("7,0,0,0,3,1,2,1,0,5,4,6");
  const std::pair<const char*, const char*> cases[] = {
      {"8,0,0,0,3,1,2,1,0,5", "8,0,0,0,3,1,2,1,0,5,4,6"},
      {"9,0,0,0,3,1,2,1,0,5,7", "9,0,0,0,3,1,2,1,0,5,7,6"},
      {"1,0,0,x,3,1,2,1,0,5,7,8,99", "1,0,0,0,3,1,2,1,0,5,7,8"},
      {"2,0,0,0,3,1,2,1,0", "1,0,0,0,3,1,2,1,0,5,7,8"},
  };
  for (const auto& [text, after] : cases) {
    item.parse(text);
    EXPECT_EQ(textOf(item), after) << text;
  }
}

TEST(UseWindowList, LastUseEndsAWindowUnlessItComesBack) {
  // The window starts with two uses. The last one returns 1 if the day count is 0 and -1 if it is
  // not; in both cases the flag drops to 0, and further uses return 0, as for an unknown window.
  for (const auto& [dayCounts, last] : {std::pair{0, 1}, {2, -1}}) {
    UseWindowList list;
    list.parse("7,0,0,0,2,1,0,0,0,0," + std::to_string(dayCounts) + ",2~");
    EXPECT_EQ(list.subOneTime(8), 0);
    EXPECT_EQ(list.subOneTime(7), -1);
    EXPECT_EQ(list.getUseItemByGId(7)->getFlag(), 1);
    EXPECT_EQ(list.subOneTime(7), last);
    EXPECT_EQ(list.getUseItemByGId(7)->getFlag(), 0);
    EXPECT_EQ(list.subOneTime(7), 0);
  }
}

}  // namespace
