/*
 * Follows the skin record from the table's starting state through unlocking, wearing, reading,
 * saving and merging. The record keeps two views that must agree: a status for each skin (0
 * locked, 1 owned, 2 worn) and a map from type to the worn id. Most tests compare both at once as
 * one line of text. Reading and merging behave differently for an empty record and one filled by
 * init, so the order of these calls matters.
 */
#include "net/replies/skin_info.h"

#include "engine/base/text_format.h"
#include "framework/names/events.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

struct Skins : testing::Test {
  // Type 1: a free skin, one for level 20 and one for fruit; type 2: a free one.
  Skins() { logic.useSkins("1,1,default,0,a\n1,5,level,20,b\n1,7,fruit,300,c\n2,1,default,0,d\n"); }

  // "type.id:status" of all skins, then what is worn.
  static std::string show(const SkinInfo& info) {
    std::string text;
    for (const SkinItem& item : info.items)
      text += engine::fillText("%d.%d:%d ", {item.type, item.id, item.status});
    for (const auto& [type, id] : info.activeIds) text += engine::fillText("[%d.%d]", {type, id});
    return text;
  }
  // The record is not filled by init first, so it holds just the skins of the reply.
  static SkinInfo fromServer(const std::string& items) {
    SkinInfo info;
    EXPECT_TRUE(readBody(info, R"({"optid":"o","info":[)" + items + "]}"));
    return info;
  }

  FreshLogic logic;
};

TEST_F(Skins, BeginAsTheTableSays) {
  SkinInfo info;
  info.init();
  // A second init must not add the skins again.
  info.init();
  EXPECT_EQ(show(info), "1.1:2 1.5:0 1.7:0 2.1:2 [1.1][2.1]");
  info.unlockByLevel(19);
  EXPECT_TRUE(info.getSkinItem(1, 5)->isLock());
  // The level is far above 20, but the skin for 300 fruit stays locked: its value is no level.
  info.unlockByLevel(300);
  EXPECT_EQ(show(info), "1.1:2 1.5:1 1.7:0 2.1:2 [1.1][2.1]");
  // The index counts from 1 within the type, so the third skin of type 1 has id 7.
  EXPECT_EQ(info.getSkinItemByIdx(1, 3)->id, 7);
  EXPECT_EQ(info.getSkinItemByIdx(2, 3), nullptr);
}

TEST_F(Skins, OneOfATypeIsWorn) {
  SkinInfo info;
  info.init();
  info.setActive(1, 7);  // locked before
  EXPECT_EQ(show(info), "1.1:1 1.5:0 1.7:2 2.1:2 [1.7][2.1]");
  EXPECT_EQ(info.getActive(1), 7);
  // A type without skins answers 1.
  EXPECT_EQ(info.getActive(9), 1);
  info.activeIds.erase(1);
  // With the map entry gone, the answer comes from the skin whose status is still 2.
  EXPECT_EQ(info.getActive(1), 7);
  info.check();  // the first owned one of a type without a choice
  EXPECT_EQ(show(info), "1.1:2 1.5:0 1.7:1 2.1:2 [1.1][2.1]");
}

TEST_F(Skins, ReadAllSkinsOnlyWhenNew) {
  const std::string items =
      R"({"id":5,"type":1,"status":2,"condition":0,"value":9},{"id":3,"type":1,"status":2},{"id":8,"type":4})";
  SkinInfo fresh = fromServer(items);
  // Both skins of type 1 say 2, and the later one, 3, ends up in the map. A skin without a status
  // counts as owned.
  EXPECT_EQ(show(fresh), "1.5:2 1.3:2 4.8:1 [1.3]");
  EXPECT_EQ(fresh.optid, "o");
  EXPECT_EQ(fresh.items[0].value, 20);  // the table knows better
  EXPECT_EQ(fresh.items[0].showidx, 1);

  SkinInfo own;
  own.init();
  EXPECT_TRUE(readBody(own, R"({"info":[)" + items + "]}"));
  // A filled record takes over just the skins it knows, so 1.3 and 4.8 are not added.
  EXPECT_EQ(show(own), "1.1:2 1.5:2 1.7:0 2.1:2 [1.5][2.1]");
  EXPECT_EQ(own.getSkinItem(1, 5)->showidx, 2);
  EXPECT_FALSE(readBody(own, "[]"));
}

TEST_F(Skins, SaveAndLoad) {
  SkinInfo info;
  EXPECT_EQ(textOf(info), "{}");
  info.optid = "me";
  info.init();
  info.setActive(1, 7);
  const std::string text = textOf(info);
  // The table's default, level and fruit are saved as conditions 0, 1 and 2.
  EXPECT_EQ(
      text,
      R"({"optid":"me","info":[{"id":1,"type":1,"status":1,"condition":0,"value":0},)"
      R"({"id":5,"type":1,"status":0,"condition":1,"value":20},{"id":7,"type":1,"status":2,"condition":2,"value":300},)"
      R"({"id":1,"type":2,"status":2,"condition":0,"value":0}]})");
  SkinInfo loaded;
  loaded.init();
  EXPECT_TRUE(loaded.parselocal(text));
  EXPECT_EQ(show(loaded), show(info));
  EXPECT_FALSE(loaded.parselocal("[]"));
  EXPECT_FALSE(loaded.parselocal(text.substr(0, 50)));
  // An empty object is accepted and changes nothing.
  EXPECT_TRUE(loaded.parselocal("{}"));
  EXPECT_EQ(show(loaded), show(info));
}

TEST_F(Skins, CombineTakesWhatTheOtherHasMore) {
  int merged = 0;
  logic->addEventListener(Event::skinsMerged, 0, "", nullptr,
                          [&](int, int, int, const std::string&) { return merged += 1, 0; });
  const SkinInfo server =
      fromServer(R"({"id":1,"type":1,"status":1},{"id":5,"type":1,"status":1},{"id":7,"type":1,"status":2})");
  SkinInfo own;
  own.init();
  own.combine(server, 0);
  // The skins 5 and 7 were locked here and become available. The server wears 7, so the default
  // skin drops from 2 to 1.
  EXPECT_EQ(show(own), "1.1:1 1.5:1 1.7:2 2.1:2 [1.7][2.1]");
  engine::runPosted();
  EXPECT_EQ(merged, 1);

  SkinInfo visited;
  visited.init();
  visited.combine(server, 1);
  EXPECT_EQ(show(visited), show(own));
  EXPECT_EQ(visited.getSkinItem(1, 7)->showidx, 3);
  // Merging a record with itself must leave it unchanged, even though source and target are the
  // same list.
  visited.combine(visited, 1);
  EXPECT_EQ(show(visited), show(own));
  // What is worn comes from the map, not from the status: an owned skin never rises to worn by itself.
  SkinInfo other = server;
  other.activeIds.clear();
  own.init();
  own.combine(other, 0);
  EXPECT_EQ(show(own), "1.1:2 1.5:1 1.7:1 2.1:2 [1.1][2.1]");
  engine::runPosted();
  // Since the first count, just the merge with 0 was announced; the two with 1 were not.
  EXPECT_EQ(merged, 2);
}

TEST_F(Skins, BuyingAnswersWithTheRecord) {
  SkinBuyRsp bought;
  EXPECT_FALSE(readBody(bought, R"({"result":0})"));
  // The info must be there, but one that is no object leaves an empty record instead of failing.
  EXPECT_TRUE(readBody(bought, R"({"info":"x"})"));
  EXPECT_TRUE(bought.info.items.empty());
  SkinUseRsp used;
  EXPECT_TRUE(readBody(used, R"({"info":{"optid":"o","info":[{"id":1,"type":1,"status":2}]}})"));
  EXPECT_EQ(show(used.info), "1.1:2 [1.1]");
}

}  // namespace
