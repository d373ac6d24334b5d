#include "source/pelora/pay/channel_rules.h"

#include <gmock/gmock.h>

namespace {

using namespace pelora::pay;
using testing::ElementsAre;

TEST(PayChannelRules, CodesTurnPayTypesOn) {
  const std::pair<const char*, std::set<int>> cases[] = {{"", {}},
                                                         {"4", {77}},
                                                         {"8,3", {2, 3}},
                                                         {"6,7,0,14,x", {}},
                                                         {"2,4,5,13", {1, 5, 6, 13}},
                                                         {"1,10", {2, 3, 4, 5, 6, 7, 9, 10, 30}}};
  for (const auto& [zunel, types] : cases) EXPECT_EQ(payTypesOf(zunel, 77), types) << zunel;
  EXPECT_EQ(payTypesOf("12,0", 77).size(), 51u);
}

TEST(PayChannelRules, AChangedListRemovesWhatIsOffAndNamesWhatIsNew) {
  const struct {
    const char *before, *now;
    std::vector<int> removed;
    std::vector<std::string> added;
  } cases[] = {
      {"2,3", "3", {2}, {}},         {"1", "4", {2, 3, 5, 6, 7, 8, 9}, {"4"}}, {"3", "1", {3}, {"1"}},
      {"8", "2", {2}, {"2"}},        {"10,11", "11,13", {10}, {"13"}},         {"10,11", "", {10, 11}, {}},
      {"10,1", "4", {10, 1}, {"4"}},  // the carriers are compared only while nothing else has gone
  };
  for (const auto& c : cases) {
    const ZunelChange change = compareZunel(c.before, c.now);
    EXPECT_EQ(change.removedPayTypes, c.removed) << c.before << " to " << c.now;
    EXPECT_EQ(change.newEntries, c.added) << c.before << " to " << c.now;
  }
}

TEST(PayChannelRules, AGiftPositionOutsideTheSequenceTakesItsEnd) {
  const auto flags = [](const char* sequence) {
    std::vector<int> all;
    for (int position = -1; position <= 4; ++position) all.push_back(giftFlagAt(sequence, position));
    return all;
  };
  EXPECT_THAT(flags("5,6,7"), ElementsAre(7, 7, 5, 6, 7, 7));
  EXPECT_THAT(flags("9"), ElementsAre(9, 0, 9, 9, 9, 9));
  EXPECT_THAT(flags(""), ElementsAre(-1, 0, 1, 2, 3, 4));
}

}  // namespace
