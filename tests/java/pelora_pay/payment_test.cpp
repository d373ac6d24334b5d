#include "source/pelora/channel/mm_chnl.h"
#include "source/pelora/pay/order_log.h"
#include "source/pelora/pay/pay_manager_android.h"
#include "tests/java/services.h"
#include "tests/source/pelora/core/device_folders.h"

namespace {

using namespace pelora;
using namespace pelora::pay;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::MatchesRegex;
using testing::StartsWith;

constexpr const char* kClass = "com/quimbel/pay/manager/PayManagerNative";
constexpr const char* kOrderPath = "/pay/unifiedorder/v2";
constexpr const char* kLogPath = "/pyGame";

class Purchase : public ServiceTest {
 protected:
  Purchase() {
    PayManager::init();
    for (const int payType : {11, 13})
      callJava(kClass, "nativeInsertFeeInfo", {payType, DeviceFolders::get("assets/loose/FeeData.xml")});
    OrderLog::getInstance()->clearLog();
    takeCalls();
  }
  ~Purchase() override {
    PayManager::removeOnPayFinishCallback(callback);
    PayManager::setTradeIdListener(nullptr);
    PayManager::setOnGotInventoryCallback(nullptr);
    PayManager::setOnGameExit(nullptr);
  }

  PayParams outcome() {
    answerAll();
    EXPECT_EQ(outcomes.size(), 1u);
    return outcomes.empty() ? PayParams() : std::exchange(outcomes, {}).front();
  }

  std::vector<PayParams> outcomes;
  const int callback =
      PayManager::addOnPayFinishCallback([this](const PayParams& order) { outcomes.push_back(order); });
  ServedSdk server;
};

TEST_F(Purchase, GoesOverTheOrderServerAndJavaIntoTheLog) {
  PayManager::orderPayByType(2, 0, "12345678901234567890");
  const PayParams paid = outcome();
  EXPECT_EQ(paid.getPayResult(), PayResult::success);
  EXPECT_EQ(paid.getPayPrice(), 1200);
  EXPECT_EQ(paid.getPayCode(), "fee2");
  EXPECT_EQ(paid.getUserdata(), "");
  EXPECT_THAT(callsOf("PayManagerNative"),
              testing::IsSupersetOf(std::vector<testing::Matcher<std::string>>{
                  "showProgressDialog()", "hideProgressDialog()",
                  AllOf(StartsWith("orderPay("),
                        HasSubstr("tradeId=" + paid.getTradeId() + ", userdata=1234567890123456}"))}));
  EXPECT_THAT(server.lastText(kLogPath),
              MatchesRegex("[0-9]{14}(#[^#]*){5}#11#fee2#1200#0#(#[^#]*){2}#[0-9]+#[0-9a-f]{32}"));
  EXPECT_EQ(OrderLog::getInstance()->readLog(), "");

  answer("answer.PAYMENT", "CANCEL");
  callJava(kClass, "orderPay", {2, 1200, 11, ""});
  const PayParams cancelled = outcome();
  EXPECT_EQ(cancelled.getPayResult(), 2);
  EXPECT_NE(cancelled.getTradeId(), paid.getTradeId());
}

TEST_F(Purchase, WithoutAnOrderIdItFailsBeforeJavaIsAsked) {
  int listened = 0;
  PayManager::setTradeIdListener([&](const PayParams& order) { listened += order.getPayResult(); });
  const std::function<void()> orders[] = {
      [] { PayManager::orderPay(2, 600, "data"); },  // not its price
      [] { PayManager::orderPay(99, "data"); },      // not listed
      [&] { server.answer(kOrderPath, "<html>"), PayManager::orderPay(2, "data"); },
      [&] { server.fail(kOrderPath), PayManager::orderPay(2, "data"); },
      [] { sdkSettings().orderServer = "", PayManager::orderPay(2, "data"); },
  };
  for (const auto& order : orders) {
    order();
    const PayParams failed = outcome();
    EXPECT_EQ(failed.getPayResult(), PayResult::noTradeId);
    EXPECT_EQ(failed.getReason(), "订单获取失败，支付失败");
    EXPECT_EQ(failed.getUserdata(), "data");
  }
  EXPECT_EQ(listened, -5);
  EXPECT_THAT(callsOf("PayManagerNative"), testing::Not(testing::Contains(StartsWith("orderPay("))));
}

TEST_F(Purchase, OnePayTypeNeedsNoOrderIdAndOneWithoutPricesDoesNothing) {
  PayManager::orderPayByType(1, 12, "");
  PayManager::orderPay(1, 600, 0, "");
  PayManager::orderPayByType(1, 13, "");
  EXPECT_THAT(callsOf("PayManagerNative"),
              ElementsAre(AllOf(StartsWith("orderPay("), HasSubstr("tradeId=,"))));
  EXPECT_EQ(outcome().getPayType(), 13);
  EXPECT_THAT(server.arrived(kOrderPath), IsEmpty());
}

TEST_F(Purchase, JavaRestoresPurchasesAndConfirmsTheExit) {
  std::string heard;
  PayManager::setOnGotInventoryCallback([&](const PayParams& order) { heard += order.getUserdata(); });
  PayManager::setOnGameExit([&] { heard += " exit"; });
  callJava(kClass, "restorePurchase", {1, "9_1"});
  PayManager::openExitGame();
  PayManager::reportUserGameInfo("a", "b", 3, "d", "e", "f", -7, 8, "i");
  answerAll();
  EXPECT_EQ(heard, "9_1 exit");
  EXPECT_THAT(callsOf("PayManagerNative"),
              ElementsAre("openExitGame()", R"(reportUserGameInfo("a~b~3~d~e~f~-7~8~i"))"));
}

TEST_F(Purchase, TheLogKeepsWhatTheServerHasNotConfirmed) {
  OrderLog& log = *OrderLog::getInstance();
  log.posts();
  log.recordOneLog(11, "first", 600, 0, "");
  answer("Utils.get_net_state", "0");
  log.postToNet();
  settle();
  EXPECT_THAT(server.arrived(kLogPath), IsEmpty());

  answer("Utils.get_net_state", "4");
  log.recordOneLog(11, "second", 600, 0, "");
  for (const char* reply : {"<ResultCode>0</ResultCode>", "<ResultCode>1", "<ResultCode>11</ResultCode>"}) {
    server.answer(kLogPath, reply);
    log.posts();
    EXPECT_THAT(log.readLog(), MatchesRegex("[^;]*#first#[^;]*;[^;]*#second#[^;]*")) << reply;
  }

  server.restore(kLogPath);
  server.hold(kLogPath);
  log.postToNet();
  server.arrived(kLogPath, 4);
  log.recordOneLog(11, "meanwhile", 600, 0, "");
  server.release(kLogPath);
  settle();
  EXPECT_THAT(log.readLog(), MatchesRegex("[0-9]{14}#[^;]*#meanwhile#[^;]*"));
}

TEST_F(Purchase, TheChannelTurnsPayTypesOnAndOffAgainstItsFirstList) {
  PayManagerImplAndroid payment;
  payment.insertFeeInfo(2, FeeInfo::parseFeeData("<data><feeinfo/></data>"));
  const auto tell = [&](const std::string& keys) {
    MMChnl channel(MMChnl::Type::net);
    channel.parse("<response>" + keys + "</response>");
    payment.onMMChnlChanged(&channel);
    return callsOf("PayManagerNative");
  };
  EXPECT_THAT(tell("<discountPay>5</discountPay>"), IsEmpty());
  EXPECT_THAT(tell("<zunel>2,3</zunel><discountPay>5</discountPay>"),
              ElementsAre("setZunelOnOff(2)", "initByCtrlType(3)", "setSecondPay(true)"));
  EXPECT_TRUE(payment.getFeeInfo(2));
  EXPECT_THAT(tell("<zunel>3</zunel><discountPay>0</discountPay>"), ElementsAre("setSecondPay(false)"));
  EXPECT_FALSE(payment.getFeeInfo(2));
  EXPECT_THAT(tell("<zunel>2,3</zunel>"), ElementsAre("setZunelOnOff(2)", "initByCtrlType(3)"));
}

TEST_F(Purchase, TheCarriersDefaultsAreAddedToTheLocalChannelOnly) {
  const DeviceFolders device;
  device.asset("MMChnlOperator.xml",
               "<DefaultOperator><CMCC><k>mobile</k></CMCC><UNICOM><k>unicom</k></UNICOM></DefaultOperator>");
  const auto valueFor = [](const char* carrier, MMChnl::Type type) {
    answer("PayManagerNative.getPayOperator", carrier);
    MMChnl channel(type);
    channel.parse("<response><zunel>11</zunel></response>");
    PayManagerImplAndroid().onMMChnlChanged(&channel);
    return channel.getValue("zunel").value_or("") + channel.getValue("k").value_or("");
  };
  EXPECT_EQ(valueFor("2", MMChnl::Type::local), "11unicom");
  EXPECT_EQ(valueFor("3", MMChnl::Type::local), "11");
  EXPECT_EQ(valueFor("4", MMChnl::Type::local), "11");
  EXPECT_EQ(valueFor("1", MMChnl::Type::net), "11");
}

}  // namespace
