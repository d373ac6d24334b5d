/*
 * Checks prices, the total paid and above all that a purchase is credited exactly once. Without a
 * logged-in player a purchase is stored, and recordArrived credits it after the login, even if the
 * program was restarted in between. With a player present it is credited at once. The SDK is
 * replaced by small functions that the tests install.
 */
#include <gtest/gtest.h>

#include "engine/stage/scene.h"
#include "framework/scene_manager.h"
#include "logic/pay_orders.h"
#include "logic/record_arrived.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/pay/pay_params.h"
#include "tests/logic/fresh_logic.h"

namespace {

class LogicPaymentTest : public testing::Test {
 protected:
  // The services are global, and a test's functions may refer to its local variables, so they must
  // not outlive it.
  ~LogicPaymentTest() override { pelora::sdkServices() = {}; }
  FreshLogic logic;
};

TEST_F(LogicPaymentTest, PricesComeFromTheListOfThePayType) {
  EXPECT_EQ(logic->getPriceById(3, 0), -1);
  std::set<int> enabled = {2, 104, 110};
  pelora::sdkServices().payment.payTypes = [&] { return enabled; };
  // The price is ten times the pay type, so each result tells which list was asked.
  pelora::sdkServices().payment.price = [](int payType, int id) {
    return id == 3 ? std::optional(payType * 10) : std::nullopt;
  };
  EXPECT_EQ(logic->getPriceById(3, 1), 10);
  // Pay type 12 takes its price from list 104 while that is enabled (104 * 10), otherwise from its
  // own (12 * 10). The set is captured by reference, so changing it below is enough.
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
  // The 300 has been taken over already, so the later 900 does not change the answer.
  EXPECT_EQ(logic->getRechagePrice(), 300);
}

// The first login replaces all that a new device has.
TEST_F(LogicPaymentTest, APurchaseThatIsRestoredBeforeTheFirstLoginWaitsForIt) {
  constexpr int kShuffle = 5;
  pelora::pay::PayParams purchase;
  purchase.setPayResult(pelora::pay::PayResult::success);
  purchase.setPayPrice(600);
  // The user data reads as item and count: 5_2 is two of item 5. The second purchase has none and
  // brings only its 600 gold.
  purchase.setUserdata("5_2");
  logic->recoveryPayData(purchase);
  purchase.setUserdata("");
  logic->recoveryPayData(purchase);
  EXPECT_EQ(logic->gettoolnum(kShuffle), 0);
  logic.restart();
  // The second login must find nothing waiting, or items and gold would be doubled.
  for (int login = 0; login < 2; ++login) {
    logic->player.setId("7");
    logic->player.setName("Ann");
    recordArrived(*Logic::getInstance());
    EXPECT_EQ(logic->gettoolnum(kShuffle), 2);
    EXPECT_EQ(logic->player.getGold(), 1200);
  }
  logic->recoveryPayData(purchase);
  EXPECT_EQ(logic->player.getGold(), 1800);
}

TEST_F(LogicPaymentTest, WhatIsPaidAfterALogoutWaitsForTheNextLogin) {
  constexpr int kShuffle = 5;
  // A restart loses the callback given to orderPay, so in that case the items must come from the
  // stored order.
  for (const bool isKilled : {false, true}) {
    SCOPED_TRACE(isKilled);
    const auto pay = [this](const char* tradeId) {
      logic->orderPay(
          1, [this](int) { logic->addtool(kShuffle, 2, false, 0); }, "5_2", 0);
      // Links the trade id to the order. The store's report lacks the user data, so this id is
      // what leads back to "5_2".
      logic->payOrders->setTradeId(1, "5_2", tradeId);
      pelora::pay::PayParams order;  // as stores report it, without the user data
      order.setPayId(1);
      order.setPayPrice(600);
      order.setTradeId(tradeId);
      order.setPayResult(pelora::pay::PayResult::success);
      logic->orderPayCallback(order);
    };
    logic.restart();
    logic->cleanLocalInfo();
    SceneManager::getInstance()->replaceScene(engine::Scene::create(), kSceneMain);
    pay("first");
    if (isKilled) logic.restart();
    pay("second");
    if (isKilled) logic.restart();
    EXPECT_EQ(logic->gettoolnum(kShuffle), 0);
    for (int login = 0; login < 2; ++login) {
      logic->player.setId("7");
      logic->player.setName("Ann");
      recordArrived(*Logic::getInstance());
      // Both orders arrive together: 2 + 2 items and 600 + 600 gold, unchanged by the second
      // login.
      EXPECT_EQ(logic->gettoolnum(kShuffle), 4);
      EXPECT_EQ(logic->player.getGold(), 1200);
    }
    pay("third");
    EXPECT_EQ(logic->gettoolnum(kShuffle), 6) << "he is there";
  }
}

TEST_F(LogicPaymentTest, WhoNeverPaidHasPaidNow) {
  EXPECT_EQ(logic->getLastChargeTime(), FreshLogic::kNow);
  logic->chargeInfo.entries.resize(2);
  // The first entry gives the answer, not the last.
  logic->chargeInfo.entries[0].setCreatetime(5);
  EXPECT_EQ(logic->getLastChargeTime(), 5);
}

}  // namespace
