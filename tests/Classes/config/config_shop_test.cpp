/*
 * Loads the shop, fruit shop and gift tables against a small item table, and checks prices, links
 * to items and the choice between rows. The fixture loads two items into the shared ConfigTool
 * first, since a shop row looks up its item while it is loaded. The language and SDK switches also
 * take effect during the load, so tests set them before it and the fixture sets them back. The
 * payment channel, in contrast, can change between two lookups.
 */
#include "Classes/config/config_shop.h"

#include <gmock/gmock.h>

#include "Classes/config/config_fruit_shop.h"
#include "Classes/config/config_gift.h"
#include "framework/launch_switches.h"
#include "source/pelora/core/sdk_services.h"
#include "tests/framework/data_folder.h"

namespace {

using testing::ElementsAre;
using testing::Key;

// Rows link to the items that are loaded by then. The one list of items can't be emptied again, so
// all tests here share these two.
class ShopTablesTest : public testing::Test {
 protected:
  ShopTablesTest() {
    data.put("config/ConfigTool.csv",
             "heading\nheading\n900004,Hammer,,,,,,18.9,hammer\n900005,Bomb,,,,,,7,bomb\n");
    ConfigTool* tools = CSingleton<ConfigTool>::getInstance();
    tools->loadData();
    hammer = tools->getToolInfoById(900004);
    bomb = tools->getToolInfoById(900005);
  }
  ~ShopTablesTest() override {
    LaunchSwitches::setEn(0);
    LaunchSwitches::setIsSdk(false);
    // A test's callback refers to a local variable of that test, so it must not stay behind in the
    // shared services.
    pelora::sdkServices().payment.defaultPayType = nullptr;
  }

  DataFolder data;
  const CfgToolInfo* hammer;
  const CfgToolInfo* bomb;
};

TEST_F(ShopTablesTest, GoodsCostWhatTheirItemCosts) {
  data.put("config/ConfigShop.csv",
           "heading\nheading\n2,Hammer,900004,99,10,goods\n1,Old "
           "hammer,900004\n3,Gone,900006,5,0,gone\n2,Second,900005\n");
  ConfigShop shop;
  EXPECT_TRUE(shop.loadData());
  const CfgShopinfo* goods = shop.getShopinfo(2, false);
  ASSERT_TRUE(goods);
  EXPECT_EQ(goods->getName(), "Hammer");
  // The item's 18.9 cut to a whole number; the 99 in the row isn't used.
  EXPECT_EQ(goods->getPrice(), 18);
  EXPECT_EQ(goods->getCfgToolInfo(), hammer);
  EXPECT_EQ(goods->getCut(), 10);
  EXPECT_EQ(goods->getItemid(), "goods");
  // An item that isn't in the table leaves the row in place, without a link and at price 0.
  EXPECT_EQ(shop.getShopinfo(3, false)->getCfgToolInfo(), nullptr);
  EXPECT_EQ(shop.getShopinfo(3, false)->getPrice(), 0);
  EXPECT_EQ(shop.getShopinfo(5, false), nullptr);
  // Looked up by item. Rows 2 and 1 both sell the hammer, and the lower id wins, not the first
  // line of the file.
  EXPECT_EQ(shop.getShopinfo(900004, true)->getId(), 1);
  // The one row with the bomb repeats id 2 and was dropped.
  EXPECT_EQ(shop.getShopinfo(900005, true), nullptr);
}

TEST_F(ShopTablesTest, PacksKeepUnknownItems) {
  data.put("config/ConfigShop1.csv",
           "heading\nheading\n"
           "1,新手,\"900005,7,900004\",\"1,2,3\",12.5,9.5,说明,pack,Starter,Text\n"
           "2,闯关,900005,1,2,1,说明,pack,Nine cells\n");
  LaunchSwitches::setEn(1);
  ConfigShop shop;
  shop.loadData();
  const CfgShopGift* pack = shop.getShopGiftinfo(1);
  ASSERT_TRUE(pack);
  // The unknown item 7 keeps its place as null, so that the counts still line up: 2 belongs to it,
  // 3 to the hammer. Callers must expect null here.
  EXPECT_THAT(pack->getCfgTools(), ElementsAre(bomb, nullptr, hammer));
  EXPECT_THAT(pack->getCounts(), ElementsAre(1, 2, 3));
  EXPECT_FLOAT_EQ(pack->getOldPrice(), 12.5f);
  EXPECT_FLOAT_EQ(pack->getPrice(), 9.5f);
  EXPECT_EQ(pack->getName() + pack->getMess(), "StarterText");
  // The row ends one cell before the second English text, so it keeps its Chinese name.
  EXPECT_EQ(shop.getShopGiftinfo(2)->getName(), "闯关");
  EXPECT_EQ(shop.getShopGiftinfo(3), nullptr);
}

TEST_F(ShopTablesTest, DiamondsAreListedByPayMode) {
  data.put(
      "config/ConfigShop2_ios.csv",
      "heading\nheading\n3,7,60,6,6,1,icon,coins\n1,7,66,0,6,12,icon,coins\n4,8,300,0,30,3\n2,7,70,0,8,2\n");
  ConfigShop shop;
  shop.loadData();
  // Ids 1 and 3 both cost 6; the lower id gives 66.
  EXPECT_EQ(shop.getDiamondByPrice(6), 66);
  EXPECT_EQ(shop.getDiamondByPrice(7), 0);
  EXPECT_THAT(shop.getDiamondCfgByFeeid(7), ElementsAre(Key(1), Key(2), Key(3)));
  EXPECT_THAT(shop.getDiamondCfgByFeeid(9), ElementsAre());
  const int payModes[] = {12, 0, 1, 0};  // of the modes 12, 2, 1 and 3
  for (int id = 1; id <= 4; ++id) EXPECT_EQ(shop.diamonds.find(id)->getPayMode(), payModes[id - 1]);

  // With the SDK on, just the row with mode 2 is kept of the four.
  LaunchSwitches::setIsSdk(true);
  ConfigShop sdkShop;
  sdkShop.loadData();
  EXPECT_THAT(sdkShop.diamonds.records(), ElementsAre(Key(2)));
}

TEST_F(ShopTablesTest, FruitShopListsStandInBraces) {
  data.put("config/ConfigFruitShop.csv",
           "heading\nheading\n1,\"{3,4,5}\",2,\"{40,61}\"\n2,\"{3,4,5\",1,\"{,7}\"\n");
  ConfigFruitShop shop;
  EXPECT_TRUE(shop.loadData());
  EXPECT_THAT(shop.getFruitShopInfo(1)->toolIds, ElementsAre(3, 4, 5));
  EXPECT_THAT(shop.getFruitShopInfo(1)->priceRange, ElementsAre(40, 61));
  EXPECT_EQ(shop.getFruitShopInfo(1)->getPropNum(), 2);
  EXPECT_THAT(shop.getFruitShopInfo(2)->toolIds, ElementsAre(3, 4)) << "the last number is not closed";
  // An empty place before the comma counts as 0.
  EXPECT_THAT(shop.getFruitShopInfo(2)->priceRange, ElementsAre(0, 7));
}

TEST_F(ShopTablesTest, GiftPacksFollowThePaymentChannel) {
  data.put("config/ConfigGift.csv",
           "heading\nheading\n"
           "5,1,1,a,\"900004,9\",\"1,2\",600,30,中文,icon,English,key,12,40\n"
           "5,1,3,b\n"
           "5,1,1,dropped\n"
           "3,1,2,c\n");
  ConfigGift gifts;
  gifts.loadDate();
  int payType = 5;
  pelora::sdkServices().payment.defaultPayType = [&] { return payType; };
  // Pay type 5 leads to channel 3, type 3 to channel 2 and type 0 to channel 1.
  EXPECT_EQ(gifts.getGiftInfoAuto(5)->getName(), "b");
  payType = 3;
  const CfgGiftInfo* pack = gifts.getGiftInfoAuto(5);
  EXPECT_EQ(pack->getName(), "a") << "channel 1 stands in for channel 2";
  EXPECT_EQ(pack->getText(), "中文");
  EXPECT_THAT(pack->getCfgTools(), ElementsAre(hammer, nullptr));
  EXPECT_EQ(pack->getShowLooperTimes(), 30);
  EXPECT_EQ(pack->getUmengKey(), "key");
  EXPECT_EQ(pack->getDiscount(), 40);
  EXPECT_EQ(gifts.getGiftInfoAuto(3)->getName(), "c");
  payType = 0;
  ASSERT_TRUE(gifts.getGiftInfoAuto(3)) << "a pack that channel 1 lacks is an empty one";
  EXPECT_EQ(gifts.getGiftInfoAuto(3)->getID(), 0);
  EXPECT_EQ(gifts.getGiftInfoAuto(9), nullptr);

  LaunchSwitches::setEn(1);
  ConfigGift english;
  english.loadDate();
  EXPECT_EQ(english.getGiftInfo(5, 1)->getText(), "English");
}

}  // namespace
