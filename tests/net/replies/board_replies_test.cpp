/*
 * Checks the replies behind a message board and the grab lists, and the daily count of messages.
 * Replies are read into entry lists that leave out times outside the accepted range; the board
 * then picks out what is new by comparing entry times with times kept in the shared logic.
 * LyNumInfo works with the day from the logic's clock and the limit from its board reply, so both
 * are set before it is asked.
 */
#include "net/replies/board_replies.h"

#include "source/pelora/core/encoding.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

// Works for any entry type with a time member, so board and grab lists can be compared by their
// times alone.
template <class Item>
std::vector<uint64_t> timesOf(const std::vector<Item>& items) {
  std::vector<uint64_t> times;
  for (const Item& item : items) times.push_back(item.time);
  return times;
}

TEST(LybGetRsp, HasTheNewestFirst) {
  FreshLogic logic;
  LybGetRsp rsp;
  // The page is already set when the missing info makes the reply fail, so a refused reply can
  // leave some fields changed.
  EXPECT_FALSE(readBody(rsp, R"({"optid":"o","page":2})"));
  EXPECT_EQ(rsp.page, 2);
  // 9999999999 and -1 are dropped while 9999999998 stays.
  EXPECT_TRUE(readBody(
      rsp, R"({"info":[{"time":5},{"time":9999999998},{"time":9999999999},{"time":-1},{"time":7}]})"));
  EXPECT_THAT(timesOf(rsp.entries), ElementsAre(9999999998, 7, 5));
}

TEST(LybItem, ReadsBase64AndReadyMadeTexts) {
  FreshLogic logic;
  // The entry with an empty key shows that "#modelzj#" with nothing after it is not looked up: it
  // is shown as sent, not as "none". A number missing from the map, such as 4, also leaves the
  // text as it was.
  logic->textMapA.replace({{"3", "own"}, {"", "none"}});
  logic->textMapB.replace({{"3", "friend's"}});
  for (const auto& [sent, shown] : std::map<std::string, std::string>{{"你好", "你好"},
                                                                      {"#modelzj#3", "own"},
                                                                      {"#modelhy#3", "friend's"},
                                                                      {"#modelhy#4", "#modelhy#4"},
                                                                      {"#modelzj#", "#modelzj#"}}) {
    LybItem item;
    EXPECT_TRUE(readBody(item, R"({"info":")" + pelora::base64Encode(sent) + R"("})"));
    EXPECT_EQ(item.info, shown);
  }
  LybItem item;
  EXPECT_TRUE(readBody(item, R"({"info":""})"));
  EXPECT_EQ(item.info, "");
}

TEST(LybGetRsp, TellsWhatIsNewToThePlayer) {
  FreshLogic logic;
  LybGetRsp rsp;
  readBody(
      rsp,
      R"({"optid":"o","info":[{"id":"a","time":9},{"id":"o","time":8},{"id":"b","time":7},{"id":"o","time":2},{"id":"o","time":1}]})");
  EXPECT_THAT(timesOf(rsp.getTalkB()), ElementsAre(8, 2));  // a board that was never seen counts as seen at 1
  // The key is the reply's optid followed by "_hyly_time". With 7 stored, only the owner's entry
  // at 8 is newer; the one at 2 falls away.
  logic->funcTime.stamps["o_hyly_time"] = 7;
  EXPECT_THAT(timesOf(rsp.getTalkB()), ElementsAre(8));

  logic->player.setLybTime(6);
  // Asking also moves the player's time on, from 6 to 9, so the same question gives nothing the
  // second time. The new time is saved too, as it is back after the restart.
  EXPECT_THAT(timesOf(rsp.getTalkA()), ElementsAre(9));
  EXPECT_THAT(timesOf(rsp.getTalkA()), ElementsAre());
  logic.restart();
  logic->loaddata();
  EXPECT_EQ(logic->player.getLybTime(), 9u);
}

TEST(GrabReplies, ReadTheirLists) {
  GrabRecordRsp records;
  EXPECT_FALSE(readBody(records, R"({"optid":"o","info":5})"));
  // Records keep the order in which they were sent, unlike the board, and drop the same too large
  // time.
  EXPECT_TRUE(readBody(records, R"({"info":[{"time":5,"numb":2},{"time":9999999999},{"time":7}]})"));
  EXPECT_THAT(timesOf(records.entries), ElementsAre(5, 7));

  GrabRankRsp rank;
  EXPECT_FALSE(readBody(rank, R"({"optid":"o"})"));
  EXPECT_TRUE(readBody(rank, R"({"data":[{"id":"a","numb":3},{"id":"b","numb":10},{"id":"c","numb":-1}]})"));
  // Reading doesn't promise an order, so sort comes first; it puts the highest number on top and
  // keeps the negative one at the end.
  rank.sort();
  EXPECT_EQ(rank.entries[0].id, "b");
  EXPECT_EQ(rank.entries[2].numb, -1);
}

TEST(LyNumInfo, LimitsTheMessagesOfADay) {
  FreshLogic logic;
  constexpr int64_t kDay = 86400;
  logic->setAutotime(100 * kDay);
  logic->lybGet.maxnum = 1;
  LyNumInfo& info = logic->lyNum;
  EXPECT_TRUE(info.lyHave("a"));
  // The saved num is what is left, not what was used: 1 - 1 = 0. The day is the clock divided by
  // 86400, here 100.
  info.lyUse("a");
  EXPECT_FALSE(info.lyHave("a"));
  EXPECT_EQ(textOf(info), R"({"data":[{"id":"a","num":0,"day":100}]})");
  logic->setAutotime(101 * kDay);
  EXPECT_TRUE(info.lyHave("a"));
  logic->lybGet.maxnum = 3;
  // On a new day the count starts again from the current limit, 3 - 1 = 2. With a limit of 0,
  // using one for "b" leaves 0 and not -1.
  info.lyUse("a");
  EXPECT_TRUE(info.lyHave("a"));
  logic->lybGet.maxnum = 0;
  info.lyUse("b");
  const std::string text = R"({"data":[{"id":"a","num":2,"day":101},{"id":"b","num":0,"day":101}]})";
  EXPECT_EQ(textOf(info), text);
  EXPECT_EQ(pelora::base64Decode(engine::files().read("lynumdata.dt").value_or("")), text);
}

TEST(LyNumInfo, ReadsItsText) {
  LyNumInfo info;
  EXPECT_FALSE(info.parselocal(R"({"data":[)"));
  EXPECT_TRUE(info.parselocal(R"({"data":[{"id":"a","num":1},{"id":"a","num":2},{"id":"b"}]})"));
  // An object without data is accepted and leaves the counts alone. Of two entries with one id the
  // first wins, so "a" keeps 1.
  EXPECT_TRUE(info.parselocal("{}"));
  EXPECT_EQ(info.counts.size(), 2u);
  EXPECT_EQ(info.counts.at("a").getNum(), 1);
}

}  // namespace
