#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/track/track_manager.h"
#include "tests/java/services.h"
#include "tests/source/pelora/ad/ad_engine.h"
#include "tests/source/pelora/core/log_lines.h"

namespace {

using namespace pelora;
using namespace pelora::ad;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

template <class Result = void>
Result native(const char* method, engine::java::Arguments arguments = {}) {
  return callJava<Result>("com/quimbel/core/kinetic/jni/ADNative", method, arguments);
}

// The process's own manager, without its timer, and each time with a fresh configuration.
class AdNatives : public ServiceTest {
 protected:
  AdNatives() {
    [[maybe_unused]] static const bool isStarted = [] {
      HeldSleeps sleeps;
      native("init");
      return sleeps.interrupt(std::chrono::seconds(1));
    }();
    static int made = 0;
    engine::setTestClock(1'700'000'000'000 + 10'000 * ++made);
    track::TrackManager::init();
    sdkSettings().adApiServer = "http://localhost:5998";
    ADManagerImpl::getInstance()->loadAdConfig(ADConfig::create(
        adConfigText(
            {{"v", 0, 0, "Zunel"}, {"b", 0, 0, "net", "banner"}},
            R"({"name": "video_waterfall", "sids": ["v"]}, {"name": "banner_waterfall", "sids": ["b"]})",
            adPosition("p", "video", "video_waterfall") + "," +
                adPosition("banner", "banner", "banner_waterfall"),
            R"("limit": {"banner": [30], "icon": [20]}, "md5": ")" + std::to_string(made) + "\""),
        false, false));
    answerAll();
  }
  ~AdNatives() override {
    answerAll();
    engine::useRealClock();
    ADManager::setAddGameCoinCallback(nullptr);
    ADManager::setAwakenCallback(nullptr);
  }

  static int idOfAd(const char* position, int kind) {
    return std::stoi(jsonToMap(native<std::string>("getADCache", {position, 0, 0, 0, 0, kind})).at("id"));
  }

  LogLines log;
  ServedSdk server;
};

TEST_F(AdNatives, JavaGetsTheKeysOfTheNetworksAndTheLogDoesNot) {
  EXPECT_THAT(callsOf("ADManagerNative"), Contains(AllOf(StartsWith("loadAdSource("), HasSubstr("secret"),
                                                         HasSubstr(R"(5998\/a\/adb.jsp)"))));
  EXPECT_TRUE(log.has("string_data"));
  EXPECT_FALSE(log.has("secret"));
}

TEST_F(AdNatives, AVideoGivesItsResultOnlyWhenItIsOver) {
  answer("answer.VIDEO", "HELD");
  std::vector<int> results;
  ADManager::openAd("p", [&](ADCache*, int result) { results.push_back(result); });
  answerAll();
  EXPECT_THAT(results, IsEmpty());
  EXPECT_TRUE(native<bool>("isAdOpen", {"p"}));
  EXPECT_FALSE(native<bool>("nativeIsAwakenADSuitable"));
  EXPECT_EQ(native<std::string>("nativeGetPositionName", {idOfAd("p", 1)}), "p");
  EXPECT_THAT(callsOf("TrackManagerNative"), Contains(StartsWith(R"(event("rupo_ad")")));

  engine::java::call<bool>("phone/Questions", "release", {"SUCCESS"});
  answerAll();
  EXPECT_THAT(results, ElementsAre(OpenResult::shown));
  EXPECT_TRUE(native<bool>("nativeIsAwakenADSuitable"));
}

TEST_F(AdNatives, JavaLoadsOpensAndCloses) {
  takeCalls();
  native("openAD5", {"banner", 3, 4, 1, 2});
  native("closeAD", {"banner"});
  EXPECT_THAT(
      callsOf("ADManagerNative"),
      ElementsAre(AllOf(StartsWith("openAd("), HasSubstr(R"("width": "3",\n    "x": "1",\n    "y": "2")")),
                  StartsWith("loadAd("), StartsWith("closeAd(")));

  native("nativeLockStatusChange", {idOfAd("p", 0), 1});
  EXPECT_FALSE(native<bool>("isADReady", {"p"}));
  EXPECT_GT(native<int>("loadAD3", {"p", 30, 40}), 0);
  EXPECT_EQ(native<int>("loadAD", {"p"}), LoadResult::sessionRuns);
  EXPECT_THAT(callsOf("ADManagerNative"), ElementsAre(HasSubstr(R"("width": "30",\n    "height": "40")")));
  answerAll();
  native("openAD", {"p"});
  EXPECT_TRUE(ADManager::isAdOpened());
}

TEST_F(AdNatives, JavaRestocksAllAndHasItsOwnBannerReplacedInTime) {
  native("nativeLockStatusChange", {idOfAd("p", 0), 1});
  takeCalls();
  native("loadAllAD");
  EXPECT_THAT(callsOf("ADManagerNative"), ElementsAre(AllOf(StartsWith("loadAd("), HasSubstr("code_v"))));
  answerAll();

  native("openedBanner");
  native("setAutoCheckFlag", {true});
  const auto opensWithin = [](int seconds) {
    takeCalls();
    while (seconds-- > 0) ADManagerImpl::getInstance()->tick();
    return testing::Value(callsOf("ADManagerNative"), Contains(StartsWith("openAd(")));
  };
  EXPECT_FALSE(opensWithin(29));
  EXPECT_TRUE(opensWithin(1));
  native("setAutoCheckFlag", {false});
}

TEST_F(AdNatives, JavaForcesADownloadAndPutsEvenAnUnmarkedOneInForce) {
  if (!hearsLoadResults()) GTEST_SKIP();
  const auto serve = [this](const char* position) {
    server.answer(host::SdkServer::adConfigPath,
                  adConfigText({{"v"}}, R"({"name": "video_waterfall", "sids": ["v"]})",
                               adPosition(position, "video", "video_waterfall"), R"("expires": 0)"));
  };
  serve("first");
  ADManagerImpl::getInstance()->setApiGet(server.address() + host::SdkServer::adConfigPath);
  settle();
  serve("forced");
  native("forceUpdateADCfg");
  settle();
  EXPECT_FALSE(native<bool>("isAdPositionExist", {"forced"})) << "it has no md5";
  native("updateInitConfig");
  EXPECT_TRUE(native<bool>("isAdPositionExist", {"forced"}));
}

TEST_F(AdNatives, AnswerQuestions) {
  EXPECT_TRUE(native<bool>("isADReady", {"p"}));
  EXPECT_TRUE(native<bool>("isADLimit", {"nowhere"}));
  EXPECT_TRUE(native<bool>("isAdBeOpenInLevel", {"p", 3}));
  EXPECT_TRUE(native<bool>("isAdTypeExist", {"video"}));
  EXPECT_TRUE(native<bool>("isAdPositionExist", {"p"}));
  EXPECT_EQ(native<std::string>("nativegetPositionType", {"p"}), "video");
  EXPECT_EQ(native<std::string>("getStrategyName", {"p"}), "video_waterfall");
  EXPECT_EQ(native<std::string>("getAPICode", {"p"}), "code_v");
  EXPECT_EQ(native<std::string>("getADCache", {"p", 0, 0, 0, 0, 2}), "");
  EXPECT_EQ(native<std::string>("getAdPositionParam", {"p", "rate"}), "");
  EXPECT_EQ(native<int>("getVideoLimitOpenNum"), -1);
  EXPECT_EQ(native<int>("getClickLimitNum"), -1);
  EXPECT_EQ(native<int>("getBannerUpdateTime"), 30);
  EXPECT_EQ(native<int>("getIconUpdateTime"), 20);
  native("setBannerAlignment", {1, 2});
  EXPECT_EQ(native<std::string>("nativeGetProperty", {"BannerHAlignment"}), "2");
  native("setDebug", {4});
  EXPECT_EQ(Preferences::getInstance()->getValue("ad_debug_shield", ""), "4");
}

TEST_F(AdNatives, CallsBackAndIgnoresNonsense) {
  std::string heard;
  ADManager::setAddGameCoinCallback([&](ADCache* ad, int a, int b, std::string text) {
    heard += (ad ? "ad " : "none ") + std::to_string(a * 10 + b) + text;
  });
  ADManager::setAwakenCallback([&] { heard += "awake"; });
  takeCalls();
  constexpr int kNobody = -1;
  native("nativeOpenResult", {kNobody, 0});
  native("nativeSetSourceItemStatus", {kNobody, 8});
  native("nativeOnAdClicked", {kNobody});
  native("nativeEventChanged", {"{no JSON"});
  native("nativeADTJ");
  native("nativeSetSourceItemManualCheckStatus");
  EXPECT_THAT(takeCalls(), IsEmpty());
  native("nativeAddGameCoin", {kNobody, 1, 2, ", "});
  native("nativeAddGameCoin", {idOfAd("p", 0), 3, 4, ", "});
  native("nativeGameAwaken");
  EXPECT_EQ(heard, "none 12, ad 34, awake");
}

TEST_F(AdNatives, TheScreenSizeIsJavasOrTheUsualOne) {
  answer("ADManagerNative.getScreenSize", "720.5");
  EXPECT_THAT(ADManager::getScreenSize(), testing::FieldsAre(720.5f, 0.f));
  answerNull("ADManagerNative.getScreenSize");
  EXPECT_THAT(ADManager::getScreenSize(), testing::FieldsAre(640.f, 1136.f));
}

}  // namespace
