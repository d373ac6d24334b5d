#include <deque>

#include "source/pelora/channel/mm_chnl.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/statistics/zktj.h"
#include "tests/java/services.h"
#include "tests/source/pelora/ad/ad_engine.h"
#include "tests/source/pelora/core/log_lines.h"

namespace {

using namespace pelora;
using namespace std::chrono_literals;
using testing::IsSupersetOf;
using testing::Pair;

constexpr const char* kPath = host::SdkServer::adConfigPath;

std::string configWith(const std::string& more) {
  return adConfigText({{"a"}}, R"({"name": "video_waterfall", "sids": ["a"]})",
                      adPosition("p", "video", "video_waterfall"), more);
}

class AdDownload : public ServiceTest {
 protected:
  AdDownload() {
    ZKTJ::getInstance()->init();
    preferences.setValue("ConfigAD2", "");
    preferences.setValue("ad_debug_shield", "");
  }
  void SetUp() override {
    if (!hearsLoadResults()) GTEST_SKIP();
  }
  ~AdDownload() override {
    settle();
    setMainThreadDispatcher(nullptr);
    preferences.setValue("ConfigAD2", "");
    adFlag = true;
  }

  void start() { ads.setApiGet(server.address() + kPath); }
  // The codes since the last time: those of the hook, "/", and those that Java was told.
  std::string results() {
    settle();
    std::string all = std::exchange(ads.configResults, "") + "/";
    for (const std::string& call : callsOf("CoreNative")) {
      if (call.starts_with("cfgLoaded(1, ")) all += call[13];
    }
    return all;
  }
  std::string md5InForce() { return ads.currentConfig() ? ads.currentConfig()->md5 : "none"; }
  std::string saved() { return preferences.getValue("ConfigAD2", ""); }

  Preferences& preferences = *Preferences::getInstance();
  AdEngine ads;
  HeldSleeps sleeps;
  ServedSdk server;
};

TEST_F(AdDownload, AReplyIsSavedAndInForceUntilItExpires) {
  const LogLines log;
  const std::string reply = configWith(R"("md5": "new", "expires": 600)");
  server.answer(kPath, reply);
  answer("Utils.get_net_state", "2");
  ads.setShield(7);
  start();
  EXPECT_EQ(results(), "0/0");
  EXPECT_THAT(jsonToMap(server.lastText(kPath)),
              IsSupersetOf({Pair("appid", "desktop"), Pair("debug", "7"), Pair("netState", "WIFI")}));
  EXPECT_EQ(saved(), reply);
  EXPECT_EQ(ads.asked(), "load a");
  EXPECT_TRUE(log.has("ADConfig Save Net"));
  EXPECT_FALSE(log.has("secret"));

  engine::advanceTestClock(599'000);
  ads.startLoadAD();
  EXPECT_EQ(results(), "4/2");
  engine::advanceTestClock(1000);
  ads.startLoadAD();
  EXPECT_EQ(results(), "0/0");
  EXPECT_EQ(ads.asked(), "");
}

TEST_F(AdDownload, OnlyTheChannelsServerNamesTheAddress) {
  const std::string keys = "<response><adconfigUrl>" + server.address() + kPath + "</adconfigUrl></response>";
  MMChnl local, net(MMChnl::Type::net);
  local.parse(keys);
  ads.onMMChnlChanged(&local);
  ads.onMMChnlChanged(&net);
  EXPECT_EQ(results(), "/");
  ads.startLoadAD();
  EXPECT_EQ(results(), "1/6");

  adFlag = false;
  net.parse(keys);
  ads.onMMChnlChanged(&net);
  EXPECT_EQ(results(), "3/8");
  adFlag = true;
  server.hold(kPath);
  ads.startLoadAD();
  ads.startLoadAD();
  server.arrived(kPath, 1);
  server.release(kPath);
  EXPECT_EQ(results(), "50/10");
  EXPECT_EQ(server.arrived(kPath).size(), 1u);
}

TEST_F(AdDownload, FailuresAreRetriedSoonThenSeldomOrNotAtAll) {
  server.fail(kPath);
  start();
  for (int i = 0; i < 5; ++i) ASSERT_TRUE(sleeps.end(5s));
  ASSERT_TRUE(sleeps.await(1800s));
  EXPECT_EQ(results(), "777777/444444");

  answer("Utils.get_net_state", "0");
  ASSERT_TRUE(sleeps.end(1800s));
  ASSERT_TRUE(sleeps.await(60s));
  ads.configure(configWith(R"("update": 0)"));
  answer("Utils.get_net_state", "1");
  ASSERT_TRUE(sleeps.end(60s));
  EXPECT_EQ(results(), "7/4");

  answer("Utils.get_net_state", "0");
  start();
  EXPECT_EQ(results(), "6/3");
}

TEST_F(AdDownload, WithoutMd5AReplyWaitsToBeForcedAndABadOneIsDropped) {
  server.answer(kPath, "{}");
  start();
  EXPECT_EQ(results(), "8/5");
  server.answer(kPath, configWith(R"("update": 5)"));
  start();
  EXPECT_EQ(results(), "/");
  EXPECT_EQ(md5InForce(), "none");
  ads.checkInitConfig(true);
  EXPECT_EQ(md5InForce(), "");
  EXPECT_EQ(saved(), "");
}

TEST_F(AdDownload, ALaterBadReplyDoesNotUndoAGoodOneThatWaitsForTheMainThread) {
  std::deque<Task> posted;
  setMainThreadDispatcher([&](Task task) { posted.push_back(task); });
  server.answer(kPath, configWith(R"("md5": "good")"));
  start();
  settle();
  server.answer(kPath, "no JSON");
  ads.forceUpdateInThread();
  settle();
  for (const Task& task : posted) task();
  EXPECT_EQ(md5InForce(), "good");
  EXPECT_EQ(saved(), ads.currentConfig()->text);
}

}  // namespace
