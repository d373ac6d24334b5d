/*
 * Checks a list of offers that can come from a server reply, from saved text or from a table. A
 * reply or a saved text replaces the list, while loading the table adds to it. The saved text must
 * survive parse and encode unchanged, since each field is known only by its place.
 */
#include "net/replies/cfg_revive_rsp.h"

#include <gmock/gmock.h>
#include <rapidjson/document.h>

#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;

TEST(CfgReviveRspTest, ServerOffersTakeTheirPriceAsPricePoint) {
  rapidjson::Document body;
  body.Parse(R"({"data": [
    {"id": 1, "price": 6},
    {"id": 2, "price": 6, "fee_id": 0, "share_limit_use": 5},
    {"id": 3, "price": 6, "fee_id": 12, "switch1": 1, "item": "101,102", "param1": "5,9", "limit3": 7, "text": "Go"},
    4
  ]})");
  CfgReviveRsp offers;
  EXPECT_TRUE(offers.parsejson(body));
  ASSERT_EQ(offers.items.size(), 4u);
  // A fee_id that is missing or 0 falls back to the price, 6, while 12 is kept. The used share
  // count is not taken from the server, so the 5 sent is ignored.
  EXPECT_EQ(offers.items[0]->getFee_id(), 6);
  EXPECT_EQ(offers.items[1]->getFee_id(), 6);
  EXPECT_EQ(offers.items[1]->getShare_limit_use(), 0);
  const auto third = offers.getCfgItemByGId(3);
  EXPECT_EQ(third->getFee_id(), 12);
  EXPECT_EQ(third->getSwitch(), 1);
  EXPECT_THAT(third->getItem(), ElementsAre(101, 102));
  EXPECT_THAT(third->getParam1(), ElementsAre(5, 9));
  // Lists are sent as text with commas; a plain number is not read as a list of one. The entry 4,
  // which is no object, still makes an item, which is why there are four.
  EXPECT_THAT(third->getLimit3(), ElementsAre());
  EXPECT_FALSE(offers.getCfgItemByGId(9));

  rapidjson::Document nothing(rapidjson::kObjectType);
  EXPECT_TRUE(offers.parsejson(nothing));
  EXPECT_TRUE(offers.items.empty());
}

TEST(CfgReviveRspTest, LocalTextKeepsEveryField) {
  const std::string text = "3^1^5,6^1^6^6^Go^^^1,2^^^1^1^0^0^2^^^x^1~";
  CfgReviveRsp offers;
  // An offer ends with "~" and its fields are parted by "^". The one with id 0, the one with three
  // fields and the empty one are left out without failing the rest.
  EXPECT_TRUE(offers.parse(text + "0^1^5^1^6^6^No id^^^^^^1^1^0^0^2^^^^1~" + "4^1^5~~"));
  ASSERT_EQ(offers.items.size(), 1u) << "without an id, or cut";
  EXPECT_EQ(offers.items[0]->getShare_limit_use(), 1);
  std::string again = "old";
  EXPECT_TRUE(offers.encode(again));
  EXPECT_EQ(again, text);

  // Both separators are removed from the text when it is written. Left in, they would shift the
  // later fields, such as param3, or end the offer early.
  offers.items[0]->setText("a^b~c");
  offers.encode(again);
  EXPECT_TRUE(offers.parse(again));
  EXPECT_EQ(offers.items[0]->getText(), "abc");
  EXPECT_EQ(offers.items[0]->getParam3(), "x");

  EXPECT_TRUE(offers.parse(""));
  EXPECT_TRUE(offers.encode(again));
  EXPECT_EQ(again, "");
}

TEST(CfgReviveRspTest, TableRowsAreAdded) {
  const DataFolder data;
  data.put(
      "config/ConfigRevive.csv",
      "heading\nheading\n0,1,\"1,2\",3,4,5,text,,,,,,6,7,8,9,10,\"11,12\",a,b\n7,1,,,,,,,,,,,,,,,,,,,13\n");
  CfgReviveRsp offers;
  // Two rows loaded twice give four items. The two heading lines are skipped, and a row with id 0
  // stays, unlike in saved text. The last cell, the used share count, may be missing and then
  // counts as 0.
  EXPECT_TRUE(offers.loadCsvConfig());
  EXPECT_TRUE(offers.loadCsvConfig());
  ASSERT_EQ(offers.items.size(), 4u);
  EXPECT_EQ(offers.items[0]->getShare_limit(), 10);
  EXPECT_EQ(offers.items[0]->getShare_limit_use(), 0);
  EXPECT_EQ(offers.items[3]->getShare_limit_use(), 13);
}

}  // namespace
