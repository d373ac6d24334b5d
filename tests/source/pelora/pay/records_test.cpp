#include <gmock/gmock.h>

#include "source/pelora/pay/fee_info.h"
#include "source/pelora/pay/pay_params.h"

namespace {

using namespace pelora::pay;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

TEST(PayParams, CrossesAsAMapOfSixteenTexts) {
  const PayParams::ValueMap map = {{"payTimes", "2"},
                                   {"payType", "11"},
                                   {"payId", "3"},
                                   {"payPrice", "600"},
                                   {"payCode", "c"},
                                   {"payDesc", "金"},
                                   {"payResult", "-7"},
                                   {"tradeId", "t"},
                                   {"reason", "r"},
                                   {"reasonCode", "9"},
                                   {"giftCoinNum", "5"},
                                   {"giftCoinPercent", "0.2500000"},
                                   {"discount", "0.5000000"},
                                   {"purchaseType", "1"},
                                   {"expiresDateMs", "5000000000"},
                                   {"userdata", "12345678901234567890"}};
  const PayParams order = PayParams::generateByValueMap(map);
  EXPECT_EQ(order.getValueMap(), map);
  PayParams copy;
  copy.copy(order);
  EXPECT_EQ(copy.getUserdata(), "1234567890123456");

  const PayParams sloppy = PayParams::generateByValueMap(
      {{"payId", "12ab"}, {"payTimes", "x"}, {"expiresDateMs", "x"}, {"other", "1"}});
  EXPECT_EQ(sloppy.getPayId(), 12);
  EXPECT_EQ(sloppy.getPayTimes(), 0);
  EXPECT_EQ(sloppy.getExpiresDateMs(), 0);
  EXPECT_EQ(sloppy.getPayResult(), PayResult::notSet);
}

TEST(PayParams, ThePriceHasNoIdleZero) {
  const std::pair<int, const char*> cases[] = {{-5, ""},      {0, ""},      {5, "0.05"},
                                               {50, "0.5"},   {99, "0.99"}, {100, "1"},
                                               {605, "6.05"}, {650, "6.5"}, {12800, "128"}};
  for (const auto& [fen, text] : cases) {
    PayParams order;
    order.setPayPrice(fen);
    EXPECT_EQ(order.getPayPriceStr(), text);
  }
}

TEST(FeeInfo, ReadsPointsAndValuesAndTheFirstOfEachWins) {
  const auto list = FeeInfo::parseFeeData(R"(<data version="1"><!-- prices -->
    <feeinfo><ID> 7 </ID><price>600</price><code> c </code><giftCoinPercent>0.5</giftCoinPercent></feeinfo>
    <hint>x</hint><hint>y</hint>
    <feeinfo><ID>7</ID><price>800</price><desc>dear</desc></feeinfo>
    <feeinfo><price>6.00</price></feeinfo></data>)");
  EXPECT_THAT(list->getValues(), ElementsAre(Pair("hint", "x")));
  EXPECT_EQ(list->getValueForKey("none"), nullptr);
  EXPECT_EQ(list->getFeePriceByID(7), 600);
  EXPECT_EQ(list->getFeePriceByID(8), 0);
  EXPECT_EQ(list->getFeeItemByCode(" c ")->getGiftCoinPercent(), 0.5f);
  EXPECT_EQ(list->getFeeItem(7, 800)->getDesc(), "dear");
  EXPECT_EQ(list->getFeeItem(-1)->getPrice(), 0);

  for (const char* text : {"", "<data><feeinfo>", "<other><feeinfo/></other>"})
    EXPECT_THAT(FeeInfo::parseFeeData(text)->getFeeItems(), IsEmpty());
}

}  // namespace
