#include <gmock/gmock.h>

#include "engine/base/clock.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/pay/pay_manager_impl.h"

namespace {

using namespace pelora::pay;
using testing::ElementsAre;

class Payment : public PayManagerImpl {
 public:
  int getDefaultPayType() const override { return usualType; }
  void orderPay(const PayParams&) override {}
  int usualType = 1;
};

std::shared_ptr<FeeInfo> listAt(int price) {
  return FeeInfo::parseFeeData("<data><feeinfo><ID>1</ID><price>" + std::to_string(price) +
                               "</price></feeinfo></data>");
}

void setChannel(const std::string& keys) {
  pelora::MMChnlManager::getInstance()->getMMChnl()->parse("<response>" + keys + "</response>");
}

TEST(PayManager, TheFirstPriceListStaysAndARemovedOneCanStillBeRead) {
  Payment payment;
  int changes = 0;
  payment.feeInfoChangedCallback.set([&] { ++changes; });
  payment.insertFeeInfo(2, FeeInfo::parseFeeData(""));
  payment.insertFeeInfo(2, listAt(100));
  payment.insertFeeInfo(2, listAt(200));
  payment.insertFeeInfo(120, listAt(100));
  payment.insertFeeInfo(11, listAt(100));
  setChannel("<zunel>1,12</zunel>");
  EXPECT_THAT(payment.getDefaultPayTypes(), ElementsAre(2, 120));

  const FeeInfo* held = payment.getFeeInfo(2);
  payment.removeFeeInfo(2);
  EXPECT_EQ(payment.getFeeInfo(2), nullptr);
  EXPECT_EQ(held->getFeePriceByID(1), 100);
  EXPECT_EQ(changes, 4);
}

TEST(PayManager, AnEarlyRemovalDropsOneListOnce) {
  Payment payment;
  payment.removeFeeInfo(3);
  payment.insertFeeInfo(3, listAt(100));
  EXPECT_EQ(payment.getFeeInfo(3), nullptr);
  payment.removeFeeInfo(3);
  payment.insertFeeInfo(3, listAt(200));
  EXPECT_EQ(payment.getFeeInfo(3)->getFeePriceByID(1), 200);
}

TEST(PayManager, GiftsBeginAfterTheDelayFromTheVeryFirstStart) {
  static Payment payment;  // the channel keeps it as a listener
  engine::setTestClock(1'000'000);
  pelora::Preferences::getInstance()->setValue("GiftCtrlStartTimeMills", 0);
  setChannel("<giftDelay>600</giftDelay><giftSequence>5,6</giftSequence>");
  payment.initConfig();
  engine::advanceTestClock(600'000);
  payment.initConfig();
  EXPECT_EQ(payment.getGiftCtrlFlagUse(2), 0);
  engine::advanceTestClock(1);
  EXPECT_EQ(payment.getGiftCtrlFlagUse(2), 6);
  payment.usualType = 6;
  EXPECT_EQ(payment.getGiftCtrlFlagUse(2), 8);

  setChannel("<giftDelay>-1</giftDelay>");
  for (const auto& [now, isOn] : {std::pair{999'999, true}, {1'300'000, false}, {1'300'001, true}}) {
    engine::setTestClock(now);
    EXPECT_EQ(payment.isCtrlGiftEnable(), isOn) << now;
  }
  engine::useRealClock();
}

TEST(PayManager, OutcomesReachAllCallbacksInTheirOrder) {
  Payment payment;
  std::string heard;
  int second = 0;
  payment.addOnPayFinishCallback([&](const PayParams&) {
    heard += "a";
    payment.removeOnPayFinishCallback(second);
  });
  second = payment.addOnPayFinishCallback([&](const PayParams&) { heard += "b"; });
  payment.addOnPayFinishCallback(nullptr);
  payment.onPayFinish({});
  payment.onPayFinish({});
  EXPECT_EQ(heard, "aba");
}

}  // namespace
