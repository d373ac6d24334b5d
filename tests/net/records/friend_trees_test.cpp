/*
 * These tests cover what the game records about friends' trees: how soon a tree may be asked about
 * again, the feed of happenings at the player's tree, the week's grabbed fruit and the saved time
 * of a tree upgrade. FreshLogic holds the state that the records read, so ids, pages and the clock
 * are put in place before the call under test. Results are checked through the records' fields or
 * through the text they write.
 */
#include "net/records/hy_zf_info.h"
#include "net/records/tree_up_info.h"
#include "net/records/zf_dynamic_info.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

constexpr int64_t kDay = 86400;
// Day 0 was a Thursday and 17378 leaves 4 when divided by 7, which makes this day a Monday.
constexpr int64_t kMonday = 17378 * kDay;  // 08:00 in UTC+8

TEST(HyZfInfo, AsksAgainAfterTenMinutes) {
  FreshLogic logic;
  HyZfInfo trees;
  EXPECT_TRUE(trees.ifCanUpdate("a"));
  logic->setAutotime(1000);
  FruitInfo fruit;
  fruit.optid = "a";
  trees.addFruitInfo(fruit);
  EXPECT_FALSE(trees.ifCanUpdate("a"));
  // The wait runs from the first add: 1000 + 600 = 1600. Had this second add restarted it, the
  // tree would stay shut until 2100.
  logic->setAutotime(1500);
  fruit.numb = 5;
  trees.addFruitInfo(fruit);  // does not put it off
  EXPECT_EQ(trees.infos.at("a").fruit.numb, 5);
  logic->setAutotime(1600);
  EXPECT_TRUE(trees.ifCanUpdate("a"));
  // A skin that comes after the wait is over starts a new one, until 1600 + 600 = 2200, and leaves
  // the stored fruit as it was.
  SkinInfo skin;
  skin.optid = "a";
  trees.addSkinInfo(skin);
  logic->setAutotime(2199);
  EXPECT_FALSE(trees.ifCanUpdate("a"));
  EXPECT_EQ(trees.infos.at("a").fruit.numb, 5);
}

TEST(ZfDynamicInfo, ShowsWhatHappenedAtTheTree) {
  FreshLogic logic;
  logic->player.setId("me");
  readBody(
      logic->hyLybPages[1],
      R"({"info":[{"id":"a","time":5,"priv":1},{"id":"me","time":3,"priv":1,"name":"n"},{"id":"b","time":-9}]})");
  auto& board = logic->hyLybPages[1].entries;
  // The greatest unsigned time must sort as the newest, which a signed comparison would turn into
  // -1 and put last.
  LybItem late;
  late.time = ~0ull;
  board.push_back(late);
  readBody(logic->hyGrabRecordPages[1], R"({"info":[{"id":"a","time":4,"numb":17}]})");
  ZfDynamicInfo& feed = logic->zfDynamic;
  feed.getDataFromLyb();
  EXPECT_EQ(feed.entries.size(), 2u);
  // Neither this blank entry nor the repeated calls may add anything: two entries from the board
  // and one grab make three. Of the two entries with priv 1, the feed keeps the player's own and
  // drops that of "a".
  board.emplace_back();
  feed.getDataFromLyb();
  feed.getDataFromJl();
  feed.getDataFromJl();
  ASSERT_EQ(feed.entries.size(), 3u);
  feed.sort();
  EXPECT_EQ(feed.entries[0].time, ~0ull);
  EXPECT_EQ(feed.entries[1].type, ZfDynamicSignalInfo::grab);
  EXPECT_NE(feed.entries[1].text.find("17"), std::string::npos);
  EXPECT_EQ(feed.entries[2].name, "n");
  feed.clearData();
  EXPECT_TRUE(feed.entries.empty());
}

TEST(ZfDynamicInfo, CountsTheFruitOfThisWeek) {
  FreshLogic logic;
  logic->player.setId("me");
  logic->hyPlayer.setId("friend");
  const auto grab = [](GrabRecordRsp& page, const char* id, int64_t time, int numb) {
    GrabRecordItem& item = fields::addTo(page.entries);
    item.id = id;
    item.time = static_cast<uint64_t>(time);
    item.numb = numb;
  };
  for (int page = 1; page <= 4; ++page) logic->hyGrabRecordPages[page];
  // The amounts are powers of two, so a sum shows exactly which grabs went into it.
  grab(logic->hyGrabRecordPages[1], "me", kMonday + 6 * kDay, 1);
  grab(logic->hyGrabRecordPages[1], "other", kMonday + 6 * kDay, 2);
  grab(logic->hyGrabRecordPages[3], "me", kMonday, 4);  // page 2 is empty
  grab(logic->hyGrabRecordPages[3], "me", kMonday - kDay, 8);
  grab(logic->hyGrabRecordPages[4], "me", kMonday - kDay, 16);
  grab(logic->hyGrabRecordPages[4], "me", kMonday, 32);
  grab(logic->grabRecord, "friend", kMonday, 64);
  grab(logic->grabRecord, "friend", kMonday - kDay, 128);

  logic->setAutotime(kMonday + 6 * kDay);
  // 5 is 1 + 4, the player's own grabs since Monday. The 32 is of this week too but stands behind
  // the older 8 and 16, and is not counted.
  EXPECT_EQ(ZfDynamicInfo::getGrabNum(), 5);
  EXPECT_EQ(ZfDynamicInfo::getGrabNumToMe(), 64);
  // Seven days after Monday the next week begins, so both sums fall to 0.
  logic->setAutotime(kMonday + 7 * kDay);
  EXPECT_EQ(ZfDynamicInfo::getGrabNum(), 0);
  EXPECT_EQ(ZfDynamicInfo::getGrabNumToMe(), 0);
}

TEST(TreeUpInfo, WaitsTwoDays) {
  FreshLogic logic;
  logic->setAutotime(1000);
  logic->player.setTreeLv(4);
  TreeUpInfo info;
  info.reSet();
  // 173800 is 1000 plus two days of 86400 seconds.
  EXPECT_EQ(textOf(info), R"({"treeuptime":173800,"treeuplevel":4})");
  // A text without the level still reads, and the level already held stays.
  EXPECT_TRUE(info.parselocal(R"({"treeuptime":5})"));
  EXPECT_EQ(textOf(info), R"({"treeuptime":5,"treeuplevel":4})");
  EXPECT_FALSE(info.parselocal("{"));
}

}  // namespace
