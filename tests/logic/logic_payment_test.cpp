#include <gtest/gtest.h>

#include "source/pelora/core/sdk_services.h"
#include "tests/logic/fresh_logic.h"

namespace {

class LogicPaymentTest : public testing::Test {
 protected:
  ~LogicPaymentTest() override { pelora::sdkServices() = {}; }
  FreshLogic logic;
};

TEST_F(LogicPaymentTest, PricesComeFromTheListOfThePayType) {
  EXPECT_EQ(logic->getPriceById(3, 0), -1);
  std::set<int> enabled = {2, 104, 110};
  pelora::sdkServices().payment.payTypes = [&] { return enabled; };
  pelora::sdkServices().payment.price = [](int payType, int id) {
    return id == 3 ? std::optional(payType * 10) : std::nullopt;
  };
  EXPECT_EQ(logic->getPriceById(3, 1), 10);
  EXPECT_EQ(logic->getPriceById(3, 12), 1040);
  EXPECT_EQ(logic->getPriceById(4, 1), -1);
  enabled = {2};
  EXPECT_EQ(logic->getPriceById(3, 12), 120);
}

TEST_F(LogicPaymentTest, KnowsWhatWasPaidInAll) {
  EXPECT_EQ(logic->getRechagePrice(), 1) << "no ads that could be bought off";
  pelora::sdkServices().ads.hasType = [](const std::string& type) { return type == "plaque"; };
  EXPECT_EQ(logic->getRechagePrice(), 0);
  QMUserDefault::getInstance()->setIntegerForKey("rechagePrice", 300);
  EXPECT_EQ(logic->getRechagePrice(), 300);
  EXPECT_EQ(logic->player.getGold(), 300);
  QMUserDefault::getInstance()->setIntegerForKey("rechagePrice", 900);
  EXPECT_EQ(logic->getRechagePrice(), 300);
}

TEST_F(LogicPaymentTest, WhoNeverPaidHasPaidNow) {
  EXPECT_EQ(logic->getLastChargeTime(), FreshLogic::kNow);
  logic->chargeInfo.entries.resize(2);
  logic->chargeInfo.entries[0].setCreatetime(5);
  EXPECT_EQ(logic->getLastChargeTime(), 5);
}

}  // namespace
