/*
 * Feeds the two ranking replies with server bodies and saved text, then compares what they write
 * back. The level ranking saves an object around its rows, the general one a bare array. Sorting
 * the general list also reads the player from the shared logic, so that test sets id, star and
 * toplv first and sorts again after each change.
 */
#include "net/replies/rank_replies.h"

#include "engine/base/text_format.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

TEST(LvRankRsp, NumbersItsLines) {
  LvRankRsp rsp;
  EXPECT_FALSE(readBody(rsp, R"({"info":[{"id":"a"}]})"));
  EXPECT_TRUE(readBody(
      rsp,
      R"({"lv":3,"time":5,"rtype":2,"rank":{"id":"me","rankid":9},"info":[{"id":"a","score":8},{"rankid":7},{}]})"));
  // A row without a rankid gets its place counted from 1, so the third becomes 3, while the sent 7
  // is kept.
  EXPECT_EQ(rsp.entries[0].rankid, 1);
  EXPECT_EQ(rsp.entries[1].rankid, 7);
  EXPECT_EQ(rsp.entries[2].rankid, 3);
}

TEST(LvRankRsp, WritesWhatItReads) {
  LvRankRsp rsp;
  std::string text = "as it was";
  rsp.lv = 3;
  // Without a rank id nothing is written, and the caller's text must stay as it was.
  EXPECT_FALSE(rsp.encode(text));
  EXPECT_EQ(text, "as it was");
  rsp.rank.id = "me";
  const std::string own =
      R"({"lv":3,"rtype":0,"time":0,"rank":{"id":"me","score":0,"rankid":0,"name":"","head":""},"info":[)";
  EXPECT_EQ(textOf(rsp), own + "]}");
  const std::string saved = own + R"({"id":"a","score":8,"rankid":1,"name":"n","head":"h"}]})";
  LvRankRsp loaded;
  EXPECT_TRUE(loaded.parselocal(saved));
  EXPECT_EQ(textOf(loaded), saved);
  EXPECT_FALSE(loaded.parselocal("[]"));
  EXPECT_FALSE(loaded.parselocal(saved.substr(1)));
}

TEST(RankList, ReadsAndWrites) {
  RankList list;
  EXPECT_TRUE(readBody(list, R"({"data":[{}]})"));
  EXPECT_EQ(textOf(list), "{}");
  EXPECT_TRUE(readBody(
      list,
      R"({"type":99,"data":[{"id":"x12","name":"n","wxhead":"h","wxid":"w","rank":1,"toplv":2,"star":3}]})"));
  EXPECT_EQ(list.getType(), 99);
  EXPECT_EQ(list.entries[0].getIdHash(), 0);
  const std::string saved =
      R"([{"id":"x12","name":"n","wxhead":"h","wxid":"w","rank":1,"toplv":2,"star":3}])";
  EXPECT_EQ(textOf(list), saved);
  RankList loaded;
  EXPECT_TRUE(loaded.parselocal(saved));
  // An object is refused here, although a list with nothing to save encodes to exactly "{}".
  EXPECT_FALSE(loaded.parselocal("{}"));
  EXPECT_EQ(textOf(loaded), saved);
}

TEST(RankList, PutsThePlayerAmongTheBestHundred) {
  FreshLogic logic;
  logic->player.setId("1234");
  logic->player.setStar(30);
  logic->player.setToplv(13);
  const auto sorted = [](RankList& list) {
    list.Sort();
    std::string text;
    for (const RankInfo& entry : list.entries)
      text += engine::fillText("%s:%d.%d ", {entry.getID(), entry.getStar(), entry.getToplv()});
    return text;
  };
  RankList list;
  // An empty list stays empty; the player is not put into it.
  EXPECT_EQ(sorted(list), "");
  readBody(
      list,
      R"({"type":1,"data":[{"id":"a","star":30,"toplv":12},{"id":"b","star":30,"toplv":15},{"id":"c","star":45,"toplv":3}]})");
  // More stars come first and toplv breaks ties: among the three with 30 stars the order is 15,
  // 13, 12.
  EXPECT_EQ(sorted(list), "c:45.3 b:30.15 1234:30.13 a:30.12 ");
  EXPECT_EQ(list.entries[2].getIdHash(), 234);
  EXPECT_EQ(list.entries[2].getRank(), 0);
  logic->player.setStar(50);
  // Sorting again must move the player's row with its new star count, not add a second one.
  EXPECT_EQ(sorted(list), "1234:50.13 c:45.3 b:30.15 a:30.12 ");
  for (int star = 100; star < 250; ++star) fields::addTo(list.entries).setStar(star);
  list.Sort();
  EXPECT_EQ(list.entries.size(), 100u);
  // The 150 new rows have 100 to 249 stars. The best hundred are 249 down to 150, so the player
  // with 50 falls out.
  EXPECT_EQ(list.entries.back().getStar(), 150);
}

}  // namespace
