/*
 * Checks the shop, turntable, payment and fee records, mostly by reading a text and comparing what
 * is written back. Each record has its own separators, and entries with the wrong number of parts
 * are dropped instead of failing the whole text. The last test follows the fee lists through their
 * cycle: entries are added and saved, a batch is copied to feeToolTemp, and that batch is later
 * subtracted from what has grown since.
 */
#include "net/replies/shop_replies.h"

#include "net/records/fee_tool.h"
#include "source/pelora/core/encoding.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;

// --- The fruit shop, the turntable, saved levels ---

TEST(ResetShopRsp, ReadsItsOffers) {
  ResetShopRsp shop;
  EXPECT_FALSE(readBody(shop, R"({"result":"","shopresttime":5})"));
  // An offer needs three numbers. "4#5" is dropped, a missing fourth becomes 0, a fifth is cut
  // off, and letters read as 0.
  EXPECT_TRUE(readBody(shop, R"({"result":"1#2#3,4#5,6#7#8#1#9,x#y#z#w","shopresttime":5})"));
  std::string text;
  EXPECT_TRUE(shop.encodelocal(text));
  EXPECT_EQ(text, "1#2#3#0,6#7#8#1,0#0#0#0,");
  shop.setBuy(0);
  // Three offers are held, so 3 and -1 are out of range and must change nothing.
  shop.setBuy(3);
  shop.setBuy(-1);
  shop.encodelocal(text);
  EXPECT_EQ(text, "1#2#3#1,6#7#8#1,0#0#0#0,");
  EXPECT_TRUE(shop.parselocal("1#2#3#1,"));
  EXPECT_EQ(shop.entries.size(), 1u);
  EXPECT_TRUE(shop.parselocal(""));
  EXPECT_TRUE(shop.entries.empty());
}

TEST(ShopReplies, RefuseWhatIsNotTheirs) {
  // A good reply has result 0 and a passrec, which may be empty.
  const std::vector<std::pair<std::string, bool>> dataReplies = {{R"({"result":0,"passrec":""})", true},
                                                                 {R"({"result":1,"passrec":""})", false},
                                                                 {R"({"passrec":""})", false},
                                                                 {R"({"result":0})", false},
                                                                 {"[]", false}};
  for (const auto& [body, good] : dataReplies) {
    GetDataRsp data;
    EXPECT_EQ(readBody(data, body), good) << body;
  }
  DzpRsp turntable;
  // The reply passes without rsp, but the sent 5 is not kept.
  EXPECT_TRUE(readBody(turntable, R"({"result":5})"));
  EXPECT_EQ(turntable.getResult(), 0);
  EXPECT_FALSE(readBody(turntable, R"({"rsp":{}})"));
  EXPECT_TRUE(readBody(turntable, R"({"rsp":[{"id":1,"prob_diamond":2},{}]})"));
  EXPECT_EQ(turntable.entries.size(), 2u);
  EXPECT_EQ(turntable.entries[0].prob_diamond, 2);
  FeeToolRsp taken;
  EXPECT_FALSE(readBody(taken, R"({"result":"0"})"));  // must not pass for a 0
  EXPECT_TRUE(readBody(taken, R"({"result":3})"));
  EXPECT_EQ(taken.getResult(), 3);
}

// --- Payments ---

TEST(ChargeRsp, KeepsEveryPayment) {
  ChargeRsp charges;
  EXPECT_TRUE(readBody(
      charges,
      R"({"data":[{"fee":-5,"type":1,"fee_id":"a,b","createtime":-1},{"fee":600,"createtime":7}]})"));
  // A fee of -5 is written as 0, while a createtime of -1 wraps to the largest unsigned 64-bit
  // value.
  const std::string text = "0,1,a,b,18446744073709551615~600,0,,7~";
  EXPECT_EQ(textOf(charges), text);
  ChargeRsp again;
  // The fee id may itself contain commas: it is whatever lies between the first two fields and the
  // last. Pieces with too few fields and the unfinished "x" are skipped.
  EXPECT_TRUE(again.parse("1,2,3~,~" + text + "x"));
  ASSERT_EQ(again.entries.size(), 2u);
  EXPECT_EQ(again.entries[0].getFee_id(), "a,b");
  EXPECT_EQ(again.entries[1].getFee_id(), "");
  EXPECT_EQ(textOf(again), text);
  EXPECT_TRUE(readBody(again, R"({"data":5})"));
  EXPECT_TRUE(again.entries.empty());
}

TEST(FeeTool, ReadsAndWritesItsThreeLists) {
  struct Case {
    std::string text;
    std::string written;  // "" when the text is refused
  };
  // Two semicolons must be there. A fee needs four parts and fills its last two with 1; the second
  // list takes exactly five parts and the third exactly four.
  for (const Case& c :
       {Case{";;", ";;"},
        {"1#2#3#id#5#6;;", "1#2#3#id#5#6;;"},
        {"1#2#3#id;1#2#3#4;", "1#2#3#id#1#1;;"},
        {"1#2#3,4#5#6#x#7;1#2#3#4#p,1#2#3#4#p#6;1#2#3#g,1#2#3,1#2#3#4#5", "4#5#6#x#7#1;1#2#3#4#p;1#2#3#g"},
        {";1#2#3#4#p;", ";1#2#3#4#p;"},
        {"", ""},
        {"1#2#3#id#5#6;", ""}}) {
    FeeTool tool;
    // This entry shows whether a refused text leaves the old lists alone and an accepted one
    // replaces them.
    tool.fee.push_back({9, 9, 9, "old", 9, 9});
    EXPECT_EQ(tool.parse(c.text), !c.written.empty()) << c.text;
    EXPECT_EQ(textOf(tool), c.written.empty() ? "9#9#9#old#9#9;;" : c.written) << c.text;
  }
}

TEST(FeeTool, SavesWhatIsAddedUntilTheServerHasIt) {
  FreshLogic logic;
  logic->player.setToplv(30);
  FeeTool& tool = logic->feeTool;
  tool.addData(3, 1, 2, 3, 4);
  // The entry went to goods, as the written 1#2#3 below shows, and isNullData does not count
  // goods.
  EXPECT_TRUE(tool.isNullData());
  tool.addData(1, 600, 2, 3, 4);
  tool.addData(2, 5, 6, 7, 8);
  tool.addData(4, 5, 6, 7, 8);
  EXPECT_FALSE(tool.isNullData());
  const std::string id = tool.fee[0].id;
  EXPECT_EQ(id.size(), 10u);
  EXPECT_EQ(id.find_first_not_of("0123456789abcdefghijklmnopqrstuvwxyz"), id.npos);
  EXPECT_EQ(textOf(tool),
            "600#2#3#" + id + "#4#30;5#6#7#8#" + tool.prop[0].id + ";1#2#3#" + tool.goods[0].id);
  const auto saved = [] { return pelora::base64Decode(engine::files().read("feetool.dt").value_or("")); };
  EXPECT_EQ(saved(), textOf(tool));

  logic->feeToolTemp = tool;
  // Two fees now share one id, and the batch holds one of them, so subtracting must remove just
  // one.
  tool.fee.push_back(tool.fee[0]);
  tool.addData(2, 1, 1, 1, 1);
  tool.subTempData();
  EXPECT_EQ(textOf(tool), "600#2#3#" + id + "#4#30;1#1#1#1#" + tool.prop[0].id + ";");
  EXPECT_EQ(saved(), textOf(tool));
  tool.subTempData();  // the batch is used up
  EXPECT_EQ(tool.fee.size(), 1u);
}

}  // namespace
