#include <gmock/gmock.h>

#include "engine/base/clock.h"
#include "source/pelora/channel/mm_chnl_local.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/statistics/zktj.h"
#include "tests/java/jvm.h"
#include "tests/source/pelora/served_sdk.h"

namespace {

using namespace pelora;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* kPath = "/MmChnl/v18";
constexpr int64_t kNow = 1'700'000'000;

class ChannelFetch : public JavaTest {
 protected:
  ChannelFetch() {
    engine::setTestClock(kNow * 1000);
    SysConfig::getInstance()->setIdfa("known");
    ZKTJ::getInstance()->init();
    for (const char* key : {"mmc_c_nextTime", "pelora_isNewUser", "gametimes"})
      preferences.setValue(key, "0");
    MMChnlLocal::save("<response><k>local</k></response>");
    manager.init();
    manager.addMMChnlChangedListener([this](MMChnl* record) { heard.push_back(record->type); });
    heard.clear();
  }
  ~ChannelFetch() override {
    settle();
    engine::useRealClock();
    SysConfig::getInstance()->setIdfa("");
    MMChnlLocal::save("");
    appFlag = false;
  }

  // The results and steps that Java was told since the last time, as "sdk_mmc_req 4 ".
  static std::string reports() {
    settle();
    std::string all;
    for (const std::string& call : takeCalls()) {
      if (call.starts_with("CoreNative.cfgLoaded(0, ")) all += call.substr(24, 1) + " ";
      if (call.starts_with("UmengNative.event(\"sdk_mmc_")) all += call.substr(27, call.size() - 29) + " ";
      if (call.starts_with("Utils.setAtFlag")) all += call + " ";
    }
    return all;
  }
  size_t fetches() const { return settle(), server.arrived(kPath).size(); }
  std::string savedCopy() const { return preferences.getValue("MMChnl", ""); }

  Preferences& preferences = *Preferences::getInstance();
  MMChnlManager manager;
  std::vector<MMChnl::Type> heard;
  HeldSleeps sleeps;
  ServedSdk server;
};

}  // namespace

TEST_F(ChannelFetch, AReplyIsSavedAnnouncedAndHoldsForItsTime) {
  if (!hearsLoadResults()) GTEST_SKIP();
  const std::string reply = "<response><update>600</update><dbFlag>3</dbFlag></response>";
  server.answer(kPath, reply);
  answer("Utils.getWifiSSID", "home");
  preferences.setValue("gametimes", "42");
  manager.initNetMMChnl();
  EXPECT_EQ(reports(), "req resp Utils.setAtFlag(3) parse_succ 0 ");
  EXPECT_THAT(
      server.lastText(kPath),
      testing::MatchesRegex(
          "pid=desktop&net=1&lsn=[0-9a-f]+&imsi=&chlid=desktop&imei=&appid=desktop&mmappid=&mac=&cyclepays=0&"
          "operatorType=0&wx=0&adid=&os=Android&os_version=[^&]*&uuid=[0-9a-f]+&oaid=&android_id=[0-9a-f]+&"
          "idfa=known&mobileModel=[^&]*&deviceType=1&locale=CN&brand=[^&]*&bs=&buy_id=desktop&buy_act=&"
          "usb=0&debug=0&wifissid=aG9tZQ==&gametimes=42&isNewUser=1"));
  EXPECT_EQ(preferences.getValue("gametimes", ""), "0");
  EXPECT_EQ(preferences.getValue("mmc_c_nextTime", 0L), kNow + 600);
  EXPECT_EQ(savedCopy(), reply);
  EXPECT_EQ(manager.getMMChnl()->type, MMChnl::Type::net);
  manager.addMMChnlChangedListener([this](MMChnl* record) { heard.push_back(record->type); });
  EXPECT_THAT(heard, ElementsAre(MMChnl::Type::net, MMChnl::Type::local, MMChnl::Type::net));

  engine::advanceTestClock(599'000);
  manager.updateNetData();
  manager.initNetMMChnl();
  EXPECT_EQ(reports(), "2 ");
  engine::advanceTestClock(1000);
  manager.updateNetData();
  EXPECT_EQ(fetches(), 2u);
  EXPECT_EQ(server.arrived("/upac/v1").size(), 1u);
  std::vector<std::string> events;
  for (const auto& event : server.arrived("/v2/eventpostpoint")) events.push_back(event.text);
  EXPECT_THAT(events, testing::UnorderedElementsAre(HasSubstr(R"("sdk_online_times": "42")"),
                                                    HasSubstr(R"("cashRetValue": "2")")));
}

TEST_F(ChannelFetch, GivesUpAfterTwentyFailuresOrSixQuickOnes) {
  if (!hearsLoadResults()) GTEST_SKIP();
  server.fail(kPath);
  manager.initNetMMChnl();
  EXPECT_EQ(reports(), "req resp_fail 4 ");
  manager.updateNetData();
  EXPECT_EQ(reports(), "1 ");
  for (int wait = 0; wait < 19; ++wait) ASSERT_TRUE(sleeps.end(120s));
  EXPECT_EQ(fetches(), 20u);

  appFlag = true;
  server.answer(kPath, "<response><resultCode>1</resultCode></response>");
  reports();
  manager.updateNetData();
  EXPECT_EQ(reports(), "req resp 5 ") << "the first loop has ended";
  answer("Utils.get_net_state", "0");
  ASSERT_TRUE(sleeps.end(5s));
  EXPECT_EQ(reports(), "3 ");
  answer("Utils.get_net_state", "1");
  ASSERT_TRUE(sleeps.end(120s));
  for (int wait = 0; wait < 4; ++wait) ASSERT_TRUE(sleeps.end(5s));
  EXPECT_EQ(fetches(), 26u);
  EXPECT_THAT(heard, IsEmpty());
  EXPECT_EQ(manager.getMMChnl()->getValue("k"), "local");
  EXPECT_THAT(savedCopy(), HasSubstr("local"));

  server.restore(kPath);
  manager.updateNetData();
  EXPECT_EQ(fetches(), 27u);
  EXPECT_EQ(manager.getMMChnl()->getValue("adconfigUrl"), server.address() + "/adconfig/v1");
}

TEST_F(ChannelFetch, QuickCallsStartOneLoop) {
  server.hold(kPath);
  manager.initNetMMChnl();
  for (int i = 0; i < 3; ++i) manager.updateNetData();
  server.restore(kPath);
  EXPECT_EQ(fetches(), 1u);
}

TEST_F(ChannelFetch, AForcedFetchIsNeitherSavedNorAnnouncedAndSpoilsNoSave) {
  manager.forceUpdateMMData();
  EXPECT_EQ(fetches(), 0u);
  std::vector<Task> posted;
  setMainThreadDispatcher([&](Task task) { posted.push_back(task); });
  manager.initNetMMChnl();
  settle();
  for (const char* reply :
       {"<response><k>forced</k></response>", "<response><resultCode>1</resultCode></response>"}) {
    server.answer(kPath, reply);
    manager.forceUpdateMMData();
    settle();
  }
  setMainThreadDispatcher({});
  for (const Task& task : posted) task();
  EXPECT_EQ(fetches(), 3u);
  EXPECT_EQ(heard.size(), 1u);
  EXPECT_THAT(savedCopy(), HasSubstr("adconfigUrl"));
}

TEST_F(ChannelFetch, AnEarlierRunHoldsItBackForThreeHoursAtMost) {
  if (!hearsLoadResults()) GTEST_SKIP();
  for (const auto& [ahead, fetchesAtAll] : {std::pair{0, false}, {10800, false}, {10801, true}, {-1, true}}) {
    preferences.setValue("mmc_c_nextTime", std::to_string(kNow + ahead));
    MMChnlManager restarted;
    restarted.init();
    restarted.updateNetData();
    EXPECT_EQ(reports(), fetchesAtAll ? "req resp parse_succ 0 " : "2 ") << ahead;
  }
}

TEST_F(ChannelFetch, DebugLeavesOnlyTheCheckForUpdates) {
  MMChnlLocal::save("<response><Debug>1</Debug></response>");
  MMChnlManager pinned;
  pinned.init();
  pinned.initNetMMChnl();
  pinned.updateNetData();
  EXPECT_EQ(fetches(), 0u);
  EXPECT_EQ(server.arrived("/upac/v1").size(), 1u);
}

TEST_F(ChannelFetch, WaitsForTheBuyId) {
  answer("Utils.getBuyChannel", "");
  manager.initNetMMChnl();
  ASSERT_TRUE(sleeps.end(1500ms));
  EXPECT_EQ(fetches(), 0u);
  answer("Utils.getBuyChannel", "late");
  ASSERT_TRUE(sleeps.end(1500ms));
  EXPECT_EQ(fetches(), 1u);
  EXPECT_THAT(server.lastText(kPath), HasSubstr("&buy_id=late&"));
}

TEST_F(ChannelFetch, AnIdentifierThatComesLateIsHandedIn) {
  SysConfig::getInstance()->setIdfa("");
  manager.initNetMMChnl();
  EXPECT_THAT(server.lastText(kPath), HasSubstr("&lsn=&"));
  ASSERT_TRUE(sleeps.end(2s) && sleeps.end(3s) && sleeps.await(5s));
  EXPECT_THAT(server.arrived("/updateMminfo"), IsEmpty());

  SysConfig::getInstance()->setIdfa("late");
  server.fail("/updateMminfo");
  ASSERT_TRUE(sleeps.end(5s) && sleeps.await(8s));
  server.restore("/updateMminfo");
  ASSERT_TRUE(sleeps.end(8s));
  settle();
  EXPECT_EQ(server.arrived("/updateMminfo").size(), 2u);
  auto sent = jsonToMap(server.lastText("/updateMminfo"));
  EXPECT_EQ(sent["idfa"], "late");
  EXPECT_NE(sent["lsn"], "");
}
