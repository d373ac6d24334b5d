/*
 * Checks that the medal records write back what they read, that bad or absent parts fall back as
 * expected, and that a copied record counts independently.
 */
#include "net/replies/medal_replies.h"

#include "tests/net/replies/payload.h"

namespace {

TEST(GameMedal, BothLevelsAreOneText) {
  // The levels start as 4 and 5. "7" replaces just the first, giving 7#5, while unreadable parts
  // such as x#y become 0.
  const struct {
    const char* members;
    const char* after;
  } cases[] = {{R"("medal":"3#0")", "3#0"}, {R"("medal":"7")", "7#5"}, {R"("medal":"")", "4#5"},
               {R"("medal":8)", "4#5"},     {R"("x":1)", "4#5"},       {R"("medal":"x#y")", "0#0"}};
  for (const auto& c : cases) {
    GameMedal medal;
    medal.setActivityLevel(4);
    medal.setFxLevel(5);
    EXPECT_TRUE(medal.parselocal('{' + std::string(c.members) + '}'));
    EXPECT_EQ(textOf(medal), R"({"medal":")" + std::string(c.after) + R"("})") << c.members;
  }
  EXPECT_FALSE(GameMedal().parselocal("{\"medal\":\"3#0\""));
}

TEST(ActivityMedalRsp, CopiesCountOnTheirOwn) {
  ActivityMedalRsp medals;
  EXPECT_EQ(textOf(medals), R"({"medal":0,"rewardliqu":1})");
  EXPECT_TRUE(readBody(medals, R"({"medal":3,"rewardliqu":0,"result":7})"));
  ActivityMedalRsp copy = medals;
  // Medals add up: 3 + 2 + 2 is 7 in the copy.
  copy.info.addMedal(2);
  copy.info.addMedal(2);
  EXPECT_EQ(textOf(copy), R"({"medal":7,"rewardliqu":0})");
  EXPECT_EQ(medals.info.getMedal(), 3);
}

}  // namespace
