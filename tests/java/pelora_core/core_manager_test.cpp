#include "source/pelora/core/core_manager.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/base/log.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "tests/java/jvm.h"

using pelora::callJava;
using pelora::coreClass;
using pelora::CoreManager;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

constexpr const char* channelClass = "com/quimbel/core/kinetic/jni/MmChnlManager";
constexpr const char* payClass = "com/quimbel/core/kinetic/jni/PayNative";

// The services above the core only write down what they are asked.
class CoreManagerTest : public JavaTest {
 protected:
  CoreManagerTest() {
    const auto note = [this](const char* text) { return [this, text] { steps.push_back(text); }; };
    auto& services = pelora::sdkServices() = {};
    services.statistics.init = note("statistics");
    services.statistics.sdkEvent = [this](int id) { steps.push_back("event " + std::to_string(id)); };
    services.statistics.pauseReport = note("pause report");
    services.channel.init = [this] { return steps.push_back("channel"), true; };
    services.channel.addChangedListener = [this](auto listener) { channelChanged = listener; };
    services.channel.value = [](const std::string& key) {
      return key == "known" ? std::optional<std::string>("value😀") : std::nullopt;
    };
    services.channel.configText = [] { return "<channel/>"; };
    services.channel.updateNetData = note("channel update");
    services.channel.forceUpdate = note("channel force");
    services.channel.initNet = note("channel net");
    services.crossPromotion.init = note("promotion");
    services.crossPromotion.configText = [] { return "<promotion/>"; };
    services.crossPromotion.downloadRemoteConfig = note("promotion update");
    services.crossPromotion.exposure = [this](const std::string& url, const std::string& path) {
      steps.push_back("exposure " + url + " " + path);
    };
    services.ads.init = note("ads");
    services.ads.startLoading = note("ads load");
    services.ads.configText = [] { return "{}"; };
    services.payment.init = note("payment");
    services.payment.orderPay = [this](int id, int price, int payType, const std::string& userData) {
      steps.push_back("pay " + std::to_string(id) + " " + std::to_string(price) + " " +
                      std::to_string(payType) + " " + userData);
    };
    services.initSocialLogin = note("login");
    services.initShare = note("share");
    services.initStatisticsBridge = note("bridge");
    services.initPush = [this](bool on) { steps.push_back(on ? "push on" : "push off"); };

    static const bool isListening =
        (CoreManager::addActiveStateListener([](int active) { lastActive = active; }), true);
    EXPECT_TRUE(isListening);
    pelora::Preferences::getInstance()->setValue("gametimes", "100");
    takeCalls();
  }
  ~CoreManagerTest() override {
    pelora::sdkServices() = {};
    CoreManager::setRewardCallback({});
    CoreManager::setJumpCallback({});
  }

  static void setUptime(int64_t millis) { answer("Utils.getElapsedRealtime", std::to_string(millis)); }
  static std::string playTime() { return pelora::Preferences::getInstance()->getValue("gametimes", ""); }

  std::vector<std::string> steps;
  std::function<void()> channelChanged;
  static inline int lastActive = -1;
};

}  // namespace

TEST_F(CoreManagerTest, StartsTheFoundationInItsOrder) {
  CoreManager::init();
  EXPECT_THAT(steps, ElementsAre("statistics", "event 6", "channel"));
  ASSERT_TRUE(channelChanged);
  channelChanged();
  EXPECT_THAT(takeCalls(), Contains("MmChnlManager.onMMChnlChanged()"));

  channelChanged = nullptr;
  pelora::sdkServices().channel.init = [] { return false; };
  CoreManager::init();
  EXPECT_FALSE(channelChanged) << "the listener is set only once";
}

// This one comes first: no time has been counted yet in the process.
TEST_F(CoreManagerTest, CountsNothingBeforeTheGameWasActive) {
  setUptime(5000);
  CoreManager::setActive(0);
  EXPECT_EQ(playTime(), "100");
  EXPECT_EQ(lastActive, 0);
  EXPECT_THAT(steps, IsEmpty());
}

TEST_F(CoreManagerTest, CountsTheSecondsInWhichTheGameWasActive) {
  setUptime(10'000);
  CoreManager::setActive(1);
  EXPECT_EQ(lastActive, 1);
  setUptime(11'500);
  CoreManager::setActive(0);
  EXPECT_EQ(playTime(), "101");
  EXPECT_THAT(steps, ElementsAre("pause report"));
  setUptime(21'500);
  CoreManager::setActive(2);
  EXPECT_EQ(playTime(), "111") << "the time between two pauses counts too";
  EXPECT_EQ(lastActive, 2);
  setUptime(100);  // the device has started anew
  CoreManager::setActive(0);
  EXPECT_EQ(playTime(), "111");

  pelora::Preferences::getInstance()->setValue("gametimes", "none");
  setUptime(2100);
  CoreManager::gameExit();
  EXPECT_EQ(playTime(), "2");
  EXPECT_THAT(takeCalls(), Contains("PeloraLoaderNative.onExit()"));
}

TEST_F(CoreManagerTest, AListenerMayAddAnother) {
  // Listeners stay until the process ends, and so does what they use.
  struct Heard {
    bool first = false;
    int second = 0;
  };
  const auto heard = std::make_shared<Heard>();
  CoreManager::addActiveStateListener([heard](int) {
    if (std::exchange(heard->first, true)) return;
    CoreManager::addActiveStateListener([heard](int) { ++heard->second; });
  });
  CoreManager::setActive(1);
  EXPECT_EQ(heard->second, 0);
  CoreManager::setActive(1);
  EXPECT_EQ(heard->second, 1);
}

TEST_F(CoreManagerTest, ReportsConfigurationsFromAnyThread) {
  std::thread([] { CoreManager::configLoadCallback(1, 8); }).join();
  // Only the first name of the class is looked for.
  if (pelora::JniHelper::loadClass(coreClass)) {
    EXPECT_THAT(takeCalls(), ElementsAre("CoreNative.cfgLoaded(1, 8)"));
  } else {
    EXPECT_THAT(takeCalls(), IsEmpty());
  }
}

TEST_F(CoreManagerTest, OpensPagesOnlyWithAnAddress) {
  CoreManager::openUrl("");
  CoreManager::openInnerUrl("");
  CoreManager::openDialogWeb("", "text");
  CoreManager::openActivityWeb("", "text");
  EXPECT_THAT(takeCalls(), IsEmpty());

  CoreManager::openUrl("u");
  CoreManager::openInnerUrl("i");
  CoreManager::openDialogWeb("d", "text");
  CoreManager::openActivityWeb("a", "");
  CoreManager::openEmail("", "");
  CoreManager::downloadApp("");
  EXPECT_THAT(takeCalls(), ElementsAre(R"(CoreNative.openUrl("u"))", R"(CoreNative.openInnerUrl("i"))",
                                       R"(CoreNative.openDialogWeb("d", "text"))",
                                       R"(CoreNative.openActivityWeb("a", ""))",
                                       R"(CoreNative.openEmail("", ""))", R"(CoreNative.downloadApp(""))"));
}

TEST_F(CoreManagerTest, NamesTheDeviceToTheFeedbackPage) {
  pelora::sdkSettings().serviceServer = "https://service.test";
  pelora::SysConfig* config = pelora::SysConfig::getInstance();
  const std::string query =
      "appid=" + config->getAppId() + "&pid=" + config->getPrjId() + "&lsn=" + config->getLsn();
  takeCalls();
  CoreManager::openQuestionFeedback();
  EXPECT_THAT(
      takeCalls(),
      ElementsAre("CoreNative.openActivityWeb(\"https://service.test/feedback/questionFeedback.html?value=" +
                  pelora::base64Encode(query) + "\", \"\")"));
}

TEST_F(CoreManagerTest, JavaStartsTheServicesInItsOwnOrder) {
  std::vector<std::string> lines;
  engine::setLogSink([&](const engine::LogLine& line) {
    if (line.text.starts_with("Java_")) lines.push_back(line.text);
  });
  callJava(coreClass, "init");
  engine::setLogSink({});
  EXPECT_THAT(steps, ElementsAre("statistics", "event 6", "channel", "login", "share", "bridge", "push on",
                                 "promotion", "payment", "ads"));
  // Only the first name of the class tells how far it has come.
  ASSERT_EQ(lines.size(), pelora::JniHelper::loadClass(coreClass) ? 9 : 0);
  for (size_t i = 0; i < lines.size(); ++i) {
    EXPECT_EQ(lines[i], "Java_com_quimbel_core_kinetic_jni_CoreNative_init" + std::to_string(i + 1) + "\n");
  }
}

TEST_F(CoreManagerTest, PassesJavasRequestsToTheServices) {
  const struct {
    const char* className;
    const char* method;
    engine::java::Arguments arguments;
    const char* step;
  } cases[] = {
      {coreClass, "updateMMData", {}, "channel update"},
      {coreClass, "nativeUpdateMMChl", {}, "channel update"},
      {coreClass, "forceUpdateMMData", {}, "channel force"},
      {coreClass, "nativeInitNetMMC", {}, "channel net"},
      {coreClass, "nativeUpdateADCfg", {}, "ads load"},
      {coreClass, "nativeUpdateXYXCfg", {}, "promotion update"},
      {payClass, "init", {}, "payment"},
  };
  for (const auto& [className, method, arguments, step] : cases) {
    steps.clear();
    callJava(className, method, arguments);
    EXPECT_THAT(steps, ElementsAre(step)) << method;
  }
  steps.clear();
  callJava(coreClass, "exposure", {"url", "path😀"});
  callJava(payClass, "orderPay", {1, 2, 3, "data"});
  EXPECT_THAT(steps, ElementsAre("exposure url path😀", "pay 1 2 3 data"));

  EXPECT_EQ(callJava<std::string>(coreClass, "nativeGetMMChl"), "<channel/>");
  EXPECT_EQ(callJava<std::string>(coreClass, "nativeGetADCfg"), "{}");
  EXPECT_EQ(callJava<std::string>(coreClass, "nativeGetXYXCfg"), "<promotion/>");
  EXPECT_EQ(callJava<std::string>(channelClass, "nativeGetValue", {"known"}), "value😀");
}

TEST_F(CoreManagerTest, AChannelValueThatIsMissingIsNullForJava) {
  JNIEnv* env = pelora::JniHelper::getEnv();
  const jclass found = pelora::JniHelper::envfindClass(env, channelClass);
  const jmethodID getValue =
      env->GetStaticMethodID(found, "nativeGetValue", "(Ljava/lang/String;)Ljava/lang/String;");
  ASSERT_FALSE(env->ExceptionCheck());
  for (const jstring key : {env->NewStringUTF("unknown"), jstring()}) {
    EXPECT_EQ(env->CallStaticObjectMethod(found, getValue, key), nullptr);
    ASSERT_FALSE(env->ExceptionCheck());
  }
}

TEST_F(CoreManagerTest, WithoutServicesJavaGetsEmptyAnswers) {
  pelora::sdkServices() = {};
  callJava(coreClass, "init");
  callJava(payClass, "orderPay", {1, 2, 3, "data"});
  EXPECT_EQ(callJava<std::string>(coreClass, "nativeGetADCfg"), "");
}

TEST_F(CoreManagerTest, JavaSetsTheSwitches) {
  EXPECT_TRUE(pelora::adFlag);
  EXPECT_FALSE(pelora::appFlag);
  callJava(coreClass, "setADFlag", {false});
  callJava(coreClass, "setAPPFlag", {true});
  EXPECT_FALSE(pelora::adFlag);
  EXPECT_TRUE(pelora::appFlag);
  EXPECT_THAT(steps, IsEmpty());
  callJava(coreClass, "setADFlag", {true});
  callJava(coreClass, "setAPPFlag", {false});
  EXPECT_THAT(steps, ElementsAre("ads load"));
}

TEST_F(CoreManagerTest, HandsRewardsJumpsAndTheNameToTheGame) {
  callJava(coreClass, "nativeRewardFunc", {"nobody listens"});
  CoreManager::setRewardCallback([this](const std::string& text) { steps.push_back("reward " + text); });
  CoreManager::setJumpCallback([this](const std::string& text) { steps.push_back("jump " + text); });
  callJava(coreClass, "nativeRewardFunc", {"10 coins"});
  callJava(coreClass, "nativeJumpFunc", {"shop"});
  EXPECT_THAT(steps, ElementsAre("reward 10 coins", "jump shop"));

  for (const char* method : {"nativeSetGameName", "setGameName"}) {
    callJava(coreClass, method, {std::string(method) + "😀"});
    EXPECT_EQ(CoreManager::getGameName(), std::string(method) + "😀");
  }
  setUptime(1000);
  callJava(coreClass, "nativeSetActive", {1});
  EXPECT_EQ(lastActive, 1);
  callJava(coreClass, "gameExit");
  EXPECT_EQ(lastActive, 0);
}
