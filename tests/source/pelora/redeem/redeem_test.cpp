#include <gmock/gmock.h>

#include "source/pelora/core/main_thread.h"
#include "source/pelora/redeem/dhm.h"
#include "source/pelora/redeem/exchange.h"
#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/pelora/served_sdk.h"

namespace pelora {
namespace {

using Items = std::map<std::string, int>;

TEST(Redeem, ACodeWorksOnceAlsoAfterARestartOfTheServer) {
  const DeviceFolders folders;
  {
    const ServedSdk server({.dataFolder = folders.data});
    const dhm::DhmData diamonds = dhm::request("DIAMONDS");
    EXPECT_EQ(diamonds.state, 1);
    EXPECT_EQ(diamonds.price, 600);
    EXPECT_EQ(server.lastText("/dhvm"), "#####DIAMONDS");
  }
  const ServedSdk server({.dataFolder = folders.data});
  EXPECT_EQ(dhm::request("boosters").priceMap, (Items{{"4", 2}, {"5", 2}, {"8", 1}}));
  for (const char* code : {"DIAMONDS", "diamonds", "BOOSTERS", "NOTHING", "", "x#HARVEST"}) {
    const dhm::DhmData refused = dhm::request(code);
    EXPECT_GT(refused.state, 1) << code;
    EXPECT_NE(refused.msg, "");
    EXPECT_EQ(refused.price, 0);
  }
}

TEST(Redeem, ThePlayerIsToldInTheLanguageOfHisEdition) {
  for (const bool isEnglish : {false, true}) {
    const ServedSdk server({.isEnglish = isEnglish});
    for (const char* code : {"NOTHING", "HARVEST", "HARVEST"}) {
      const std::string told = dhm::request(code).msg;
      EXPECT_EQ(told.find_first_of("aeiou") != told.npos, isEnglish) << told;
      EXPECT_EQ(std::ranges::any_of(told, [](char c) { return (c & 0x80) != 0; }), !isEnglish) << told;
    }
  }
}

TEST(Redeem, ReadsWhateverTheServerSays) {
  ServedSdk server;
  const struct {
    const char* reply;
    int state, price;
    Items items;
  } cases[] = {
      {"<?xml version='1.0'?><any><price> 12ab</price><state> 1 </state></any>", 1, 12, {}},
      {"<r><price>5:2,,7:1,5:9</price><state>1x</state></r>", -1, 0, {{"5", 2}, {"7", 1}}},
      {"<r><price>5:2:1,7</price></r>", -1, 0, {}},
      {"<price>5</price><state>1</state>", -1, 0, {}},
      {"<!--note--><r><price>5</price><state>1</state></r>", -1, 0, {}},
      {"<r><state>1</state>", -1, 0, {}},
      {"", -1, 0, {}},
  };
  for (const auto& [reply, state, price, items] : cases) {
    server.answer("/dhvm", reply);
    const dhm::DhmData data = dhm::request("x");
    EXPECT_EQ(std::tie(data.state, data.price, data.priceMap), std::tie(state, price, items)) << reply;
  }
  server.fail("/dhvm");
  EXPECT_EQ(dhm::request("x").state, 4);
  sdkSettings().configServer = "";
  EXPECT_EQ(dhm::request("x").state, 4);
}

TEST(Redeem, TheAnswerComesOnTheMainThread) {
  const ServedSdk server;
  std::vector<Task> posted;
  setMainThreadDispatcher([&](Task task) { posted.push_back(task); });
  int state = 0;
  dhm::use("HARVEST", [&](const dhm::DhmData& data) { state = data.state; });
  settle();
  exchange::use("prize", "name", "tel", "address", {});
  settle();
  setMainThreadDispatcher({});
  EXPECT_EQ(state, 0);
  for (const Task& task : posted) task();
  EXPECT_EQ(state, 1);
  EXPECT_EQ(server.arrived("/exchange").size(), 1u) << "also without a callback";
}

TEST(PrizeClaim, IsReadWithoutARootElement) {
  ServedSdk server;
  const exchange::ExchangeData taken = exchange::request("Kite", "王小明", "123", "A street?>~");
  EXPECT_EQ(server.lastText("/exchange"),
            "pid=&lsn=&imsi=&chlid=&appid=&imei=&name=王小明&tel=123&address=A street?>~&prizename=Kite");
  EXPECT_EQ(taken.state, 1);
  EXPECT_NE(taken.content, "");
  for (const auto& [reply, state] : {std::pair{"<r><state>1</state></r>", -1}, {"<r>", -2}, {"", -2}}) {
    server.answer("/exchange", reply);
    EXPECT_EQ(exchange::request("", "", "", "").state, state) << reply;
  }
  server.fail("/exchange");
  EXPECT_EQ(exchange::request("", "", "", "").state, -100);
}

}  // namespace
}  // namespace pelora
