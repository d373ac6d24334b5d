/*
 * Covers the sharing replies: state texts split at "#", the friend list with its own saved format,
 * and replies that carry pictures or gift codes. The friend list is written with encodelocal and
 * read back with parselocal, and the two do not keep the same entries.
 */
#include "net/replies/share_replies.h"

#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

TEST(ShareRewardState, HasFourStatesAtLeast) {
  // Missing or empty parts count as 0 up to four states, but a fifth is kept.
  const std::vector<std::pair<std::string, std::vector<int>>> cases = {
      {"1#0#1", {1, 0, 1, 0}}, {"1#1#1#1#1", {1, 1, 1, 1, 1}}, {"##", {0, 0, 0, 0}}, {"", {0, 0, 0, 0}}};
  for (const auto& [text, states] : cases) {
    ShareRewardState state;
    EXPECT_TRUE(readBody(state, R"({"state":")" + text + R"("})"));
    EXPECT_EQ(state.getStates(), states) << text;
  }
}

TEST(ShareBindListRsp, SavesItsFriends) {
  ShareBindListRsp list;
  EXPECT_TRUE(readBody(list, R"({"data":[{"uid":"u7","maxlevel":12},{"uid":"","maxlevel":12},)"
                             R"({"uid":"u8","headurl":"http://h/8","maxlevel":3,"state":"1#1"}]})"));
  std::string text;
  EXPECT_TRUE(list.encodelocal(text));
  // A missing head address is saved as "0" and missing states as "0#0". The friend with an empty
  // uid is written too and dropped on loading.
  EXPECT_EQ(text, "u7~0~0#0~12,~0~0#0~12,u8~http://h/8~1#1~3,");

  ShareBindListRsp again;
  EXPECT_TRUE(again.parselocal(text));
  ASSERT_EQ(again.friends.size(), 2u);  // nobody can be found without an id
  EXPECT_EQ(again.friends[0]->getHeadurl(), "0");
  EXPECT_EQ(again.friends[1]->getMaxlevel(), 3);
  EXPECT_THAT(again.friends[1]->getStates(), ElementsAre(1, 1, 0, 0));
  EXPECT_TRUE(again.parselocal(""));
  EXPECT_TRUE(again.friends.empty());
}

TEST(ShareReplies, ReadTheirPayload) {
  ShareBindRewardRsp reward;
  EXPECT_TRUE(readBody(reward, R"({"optid":"o","state":"2#1"})"));
  // Unlike the friends' states, these are not filled up to four.
  EXPECT_THAT(reward.getStates(), ElementsAre(2, 1));

  ShareRsp share;
  // A result other than 0 is accepted, but the rest of the reply is not taken.
  EXPECT_TRUE(readBody(share, R"({"result":3,"percent":5})"));
  EXPECT_EQ(share.percent, 0);
  EXPECT_FALSE(readBody(share, R"({"result":0,"pic_url":["a"]})"));
  EXPECT_FALSE(readBody(share, R"({"result":0,"pic_url":["a"],"text":"b"})"));
  EXPECT_TRUE(share.pictures.empty());
  EXPECT_TRUE(readBody(share, R"({"result":0,"percent":5,"pic_url":["a","",7],"text":["b","c"]})"));
  // The empty text and the number 7 are left out.
  EXPECT_THAT(share.pictures, ElementsAre("a"));
  EXPECT_THAT(share.texts, ElementsAre("b", "c"));

  GiftsList gifts;
  EXPECT_FALSE(readBody(gifts, R"({"info":[]})"));
  EXPECT_TRUE(readBody(gifts, R"({"info":[{"kaid":"k"},{}]})"));
  EXPECT_THAT(gifts.codes, ElementsAre("k", ""));
}

}  // namespace
