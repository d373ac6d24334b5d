/*
 * Sends each kind of cash request to a test server and checks the members sent, the outcome told
 * to the callback and what a reply does to the configuration. outcomeOf() sets a callback, runs
 * one request and waits in settle() for the answer; sentTo() then reads from the server what
 * arrived. Results are 0 for accepted, 1 for refused and 2 when no usable answer came back from
 * the network.
 */
#include "source/pelora/cash/cash.h"

#include <gmock/gmock.h>

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/core/encoding.h"
#include "source/pelora/core/json_text.h"
#include "tests/source/pelora/core/log_lines.h"
#include "tests/source/pelora/served_sdk.h"

namespace pelora {
namespace {

using testing::HasSubstr;

struct CashTest : testing::Test {
  struct Outcome {
    std::string text;
    // Stays -1 if the callback is not called, which none of the expected results is.
    int result = -1, type = -1;
  };
  Outcome outcomeOf(const std::function<void()>& request) {
    Outcome outcome;
    cash.setCallback([&](const std::string& text, int result, int type) { outcome = {text, result, type}; });
    // An empty callback must not replace the one before it; if it did, outcome would keep its -1.
    cash.setCallback({});
    request();
    // The callback writes into the local outcome, so the answer has to arrive before this function
    // returns.
    settle();
    return outcome;
  }
  // What a request says after the device's four members, in its order
  std::string sentTo(const char* path) const {
    // The signature appears by name alone, but its place among the members is still compared.
    std::string said;
    for (const auto& [name, member] : stringToPtree(server.lastText(path)))
      said += name + (name == "sign" ? " " : "=" + member.data() + " ");
    // Cuts off 23 characters, which fits because the four device members are empty in these tests.
    // A value in one of them would shift the cut.
    return said.substr(std::string_view("pid= lsn= appid= imei= ").size());
  }

  // Declared before cash, so the server is there first and goes last.
  ServedSdk server;
  Cash cash;
};

TEST_F(CashTest, TheServerAcceptsTheSignatureOfEachRequest) {
  // The order of the rows matters: the first getCashCfg() reports a new user, the second no longer
  // does. Amounts are sent with two decimals, 0.3f as "0.30", while pieceB keeps nine digits, 0.1f
  // as "0.100000001".
  const struct {
    std::function<void()> request;
    int type;
    const char *path, *members;
  } cases[] = {
      {[&] { cash.getCashCfg(); }, 2, "/redpackDraw/v1", "isNewUser=true sign "},
      {[&] { cash.getCashCfg(); }, 2, "/redpackDraw/v1", "isNewUser=false sign "},
      {[&] { cash.reportBalance(2500, 7); }, 1, "/diamondtotalpoint/v4",
       "redBalance=2500 videoNums=7 sign package= "},
      {[&] { cash.cashMoney(3, "me", "token", 10, 1); }, 3, "/redpackwithdraw/v4",
       "openid=me accessToken=token amount=10.00 sign type=3 package= withdrawType=alipay "},
      {[&] { cash.cashMoney(0, "", "", 0.3f, 2); }, 3, "/redpackwithdraw/v4",
       "openid= accessToken= amount=0.30 sign type=0 package= withdrawType=wechat "},
      {[&] { cash.reportDiamond(5, 0, 0.1f, 9); }, 4, "/diamondtotalpoint/v3",
       "coins=5 pieceA=0 pieceB=0.100000001 userTag=9 sign package= "},
      {[&] { cash.customerEvent("a.b", "x"); }, 0, "/v2/eventpostpoint", "eventId=a.b sign params= "},
  };
  for (const auto& [request, type, path, members] : cases) {
    const Outcome outcome = outcomeOf(request);
    EXPECT_EQ(outcome.result, 0) << path << outcome.text;
    EXPECT_EQ(outcome.type, type);
    EXPECT_EQ(sentTo(path), members);
    EXPECT_EQ(server.arrived(path).back().contentType, "application/octet-stream");
  }
  // sentTo() shows an object as empty, so its content is checked here. A ptree path splits at its
  // dots: "x" lies under "a" and then "b".
  EXPECT_EQ(stringToPtree(server.lastText("/v2/eventpostpoint")).get("params.a.b", ""), "x");

  // With another salt the signatures no longer match. This shows that the server does check them
  // and that the successes above mean something.
  sdkSettings().cashSalt = "whatever";
  for (const auto& each : cases)
    EXPECT_THAT(outcomeOf(each.request).text, HasSubstr("wrong signature")) << each.path;
}

TEST_F(CashTest, AReplyThatMakesNoSenseIsARefusal) {
  // 0.5 must not be cut down to 0, which would pass for success.
  for (const char* reply : {R"({"error":3})", R"({"error":0.5})", R"({"error":"none"})", "{}", "<html>"}) {
    server.answer("/diamondtotalpoint/v4", reply);
    const Outcome outcome = outcomeOf([&] { cash.reportBalance(1, 1); });
    EXPECT_EQ(outcome.result, 1) << reply;
    EXPECT_EQ(outcome.text, reply);
  }
  // An empty reply counts as a network failure, not as a refusal.
  server.answer("/diamondtotalpoint/v4", "");
  EXPECT_EQ(outcomeOf([&] { cash.reportBalance(1, 1); }).result, 2);
}

TEST_F(CashTest, AFailedWithdrawalGivesItsBodyBackButNeverLogsIt) {
  server.fail("/redpackwithdraw/v4");
  const LogLines log;
  const Outcome outcome = outcomeOf([&] { cash.cashMoney(1, "me", "secret", 1, 1); });
  EXPECT_EQ(outcome.result, 2);
  // The failed request comes back as Base64 with the access token inside, so that text must not
  // reach the log; its first 20 characters are enough to find it there.
  EXPECT_THAT(base64Decode(outcome.text), HasSubstr("secret"));
  EXPECT_TRUE(log.has("net error"));
  EXPECT_FALSE(log.has(outcome.text.substr(0, 20)));
}

TEST_F(CashTest, AHandlerGetsCodeAndMessage) {
  // Expected texts are the code followed directly by the message. "errmsg" goes before "msg", and
  // without a readable "error" the code is -1 and the message is dropped.
  const std::pair<const char*, const char*> cases[] = {{R"({"error":2,"msg":"b","errmsg":"a"})", "2a"},
                                                       {R"({"error":0,"msg":"b"})", "0b"},
                                                       {R"({"msg":"b"})", "-1"},
                                                       {"<html>", "-1"},
                                                       {"", "-1"}};
  for (const auto& [reply, expected] : cases) {
    server.answer("/redpackDraw/v1", reply);
    std::string heard;
    Cash::report(
        server.address() + "/redpackDraw/v1", "",
        [&](int code, const std::string& message, const auto&) { heard = std::to_string(code) + message; });
    settle();
    EXPECT_EQ(heard, expected);
  }
}

TEST_F(CashTest, AConfigurationChangesOnlyWhatItHas) {
  // The server keeps the balance: 250 less a withdrawal of 1.00 leaves 150, given as "1.50".
  outcomeOf([&] { cash.reportBalance(250, 1); });
  cash.parseConfig(stringToPtree(outcomeOf([&] { cash.cashMoney(1, "me", "", 1, 0); }).text));
  EXPECT_EQ(cash.config().hbConfig.hbMoney, "1.50");
  EXPECT_EQ(cash.config().withdrawHistory.at(0).amount, "1.00");

  // The empty list inside "data" does not win over the filled one beside it.
  cash.parseConfig(stringToPtree(R"({"data":{"loginDays":4,"withdrawHistory":[]},
      "withdrawHistory":[{"date":"today","amount":0.30,"desc":""}]})"));
  // "much" is no amount. Neither isOpen nor resCoins may change through this text, so they are
  // still true and 0 below.
  cash.parseConfig(
      stringToPtree(R"({"resCoins":1,"hbConfig":{"isOpen":0,"totalMoney":"much","hbMoney":"9"}})"));
  const CashConfig config = cash.config();
  EXPECT_EQ(config.loginDays, 4);
  EXPECT_EQ(config.withdrawHistory.at(0).amount, "0.30");
  EXPECT_TRUE(config.withdrawActivity.at(0).isComplete);
  EXPECT_TRUE(config.hbConfig.isOpen && config.hbConfig.valid && config.dataLoaded);
  EXPECT_EQ(config.resCoins, 0);
}

}  // namespace
}  // namespace pelora
