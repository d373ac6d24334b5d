/*
 * Starts the application on a pretended phone folder and checks what the launch sets up: services,
 * first scene, start flags and screen fit. Files the launch should read are written to the folder
 * first, then launched() is called and its result compared with the stage and the Logic singleton.
 * Much of that state is global, so the fixture puts it back after each test. One application is
 * built with the fixture; tests of what construction itself does build another.
 */
#include "Classes/game_application.h"

#include <gtest/gtest.h>

#include "engine/app/overlay.h"
#include "engine/base/clock.h"
#include "engine/files/file_source.h"
#include "engine/stage/stage.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "tests/source/pelora/core/device_folders.h"
#include "tests/source/zp/package/raw_package.h"

namespace {

// A phone with the game's package on it.
struct GameApplicationTest : testing::Test {
  // Runs after the members are built, so the package is there for the launch but not yet for the
  // constructor of application.
  GameApplicationTest() { phone.asset("001_cn.zpk", zp::RawPackage{{zp::RawFile::plain("a", "b")}}.bytes()); }
  // These objects outlive a test, so whatever a launch changed is set back here. The three flags
  // return to the values the launch leaves when none is configured.
  ~GameApplicationTest() override {
    engine::Overlay::get().clear();
    stage.restart();
    engine::setFileSource(nullptr);
    pelora::setMainThreadDispatcher(nullptr);
    pelora::sdkServices() = {};
    Logic::setGooglePlay(false);
    Logic::setNeedLogin(true);
    Logic::setIsSdk(false);
  }

  // Declared first, because the application below already reads the phone's files while it is
  // constructed.
  const DeviceFolders phone;
  engine::Stage& stage = engine::Stage::restart();
  GameApplication application{engine::Scene::create};
};

TEST_F(GameApplicationTest, StartsTheServicesInTheirOrder) {
  std::vector<std::string> order;
  // Makes a callback that appends its name to order. It refers to the local list, so it must not
  // be called after the test.
  const auto note = [&order](const char* name) { return [&order, name] { order.push_back(name); }; };
  std::vector<std::function<void()>> listeners;
  pelora::SdkServices& services = pelora::sdkServices();
  // Keeps the listener so that the test can play the SDK's part and fire it later.
  services.channel.addChangedListener = [&](std::function<void()> listener) {
    order.push_back("listener");
    listeners.push_back(std::move(listener));
  };
  services.channel.init = [] { return false; };  // else the core adds a listener of its own
  services.statistics.init = note("core");
  services.payment.init = note("payment");
  services.ads.init = note("ads");
  services.initSocialLogin = note("social login");
  services.initShare = note("share");
  // Noting the argument shows that push is started switched on.
  services.initPush = [&order](bool on) { order.push_back(on ? "push" : "no push"); };
  services.crossPromotion.init = note("cross-promotion");

  EXPECT_TRUE(application.launched());
  EXPECT_EQ(order, (std::vector<std::string>{"listener", "core", "payment", "ads", "social login", "share",
                                             "push", "cross-promotion"}));
  EXPECT_EQ(SceneManager::getInstance()->getRunningSceneTag(), kSceneTitle);

  // What the SDK reports reaches the screens in a later frame.
  std::vector<std::string> heard;
  for (const int event : {200051, 200132, 200133}) {
    Logic::getInstance()->addEventListener(event, 0, "", this,
                                           [&heard](int type, int value, int, const std::string& text) {
                                             EXPECT_EQ(value, 0);
                                             heard.push_back(std::to_string(type) + text);
                                             return 0;
                                           });
  }
  // The three calls produce the three events listened to above, in the same order. None may arrive
  // before the stage runs a frame.
  listeners.at(0)();
  pelora::CoreManager::giveReward("gold");
  pelora::CoreManager::jumpTo("shop");
  EXPECT_TRUE(heard.empty());
  stage.frame(1 / 60.f);
  EXPECT_EQ(heard, (std::vector<std::string>{"200051", "200132gold", "200133shop"}));
  // The callbacks refer to the local list while Logic lives on, so they have to go before the test
  // returns.
  Logic::getInstance()->removeAllEventListenersForTarget(this);
}

TEST_F(GameApplicationTest, LetsTheLogicCatchUpOnReturn) {
  // The test clock counts milliseconds and localClock seconds, hence the three zeros fewer below.
  engine::setTestClock(1'600'000'000'000);
  application.willEnterForeground();
  // Back to real time before the check, so that later tests do not inherit the fixed clock.
  engine::useRealClock();
  EXPECT_EQ(Logic::getInstance()->localClock, 1'600'000'000);
}

// Removes what the fixture wrote. The launch must then return false, show a message and leave no
// scene behind.
TEST_F(GameApplicationTest, FailsWithAMessageWithoutItsPackage) {
  std::filesystem::remove(phone.folder / "assets/001_cn.zpk");
  EXPECT_FALSE(application.launched());
  EXPECT_TRUE(engine::Overlay::get().hasMessage());
  EXPECT_EQ(stage.scenes.top(), nullptr);
}

TEST_F(GameApplicationTest, KnowsItsSettingsBeforeTheLaunch) {
  phone.asset("settings.cfg",
              "<plist><dict><key>GAME_SIGN_CONSTANT</key><string>12345678</string></dict></plist>");
  // The fixture's application was built before the file existed, so remembered lookups are dropped
  // and a second application is built to read it.
  pelora::FileUtils::getInstance()->purgeCachedEntries();
  const GameApplication loaded{engine::Scene::create};
  // Reads the settings and empties them in one step, since the fixture does not reset them.
  EXPECT_EQ(std::exchange(pelora::sdkSettings(), {}).signConstant, "12345678")
      << "Java may ask for a signature now";
}

// The scene maker returns null here, which must end the launch with false and put nothing on the
// stage.
TEST_F(GameApplicationTest, FailsWithoutAFirstScene) {
  EXPECT_FALSE(GameApplication([] { return nullptr; }).launched());
  EXPECT_EQ(stage.scenes.top(), nullptr);
}

// Finding the package mounted beforehand must not count as a failure.
TEST_F(GameApplicationTest, TakesAPackageThatJavaHasMountedAlready) {
  zp::FileUtils::getInstance()->addPackage("001_cn.zpk");
  EXPECT_TRUE(application.launched());
}

// Every flag gets a value other than its default, so a flag that is not read shows up. The string
// "1" counts as true for issdk.
TEST_F(GameApplicationTest, ReadsTheStartFlags) {
  phone.asset("debug.cfg",
              "<plist><dict><key>timeScale</key><real>2</real><key>googleplay</key><true/>"
              "<key>needlogin</key><false/><key>issdk</key><string>1</string></dict></plist>");
  application.launched();
  EXPECT_EQ(stage.timeScale(), 2);
  EXPECT_TRUE(Logic::IsGooglePlay());
  EXPECT_FALSE(Logic::IsNeedLogin());
  EXPECT_TRUE(Logic::IsSDK());
}

// The file exists but holds just one key, so the others must fall back one by one and not as a
// whole.
TEST_F(GameApplicationTest, KeepsTheDefaultsOfMissingFlags) {
  phone.asset("debug.cfg", "<plist><dict><key>issdk</key><true/></dict></plist>");
  application.launched();
  EXPECT_EQ(stage.timeScale(), 1);
  EXPECT_FALSE(Logic::IsGooglePlay());
  EXPECT_TRUE(Logic::IsNeedLogin());
}

// The design is 640 wide. 530 by 1000 would need a height of about 1208 to keep its proportions,
// but is still fitted to 1136. At 1080 by 2160 the width is kept and the height grows to 640 * 2 =
// 1280.
TEST_F(GameApplicationTest, StretchesTheDesignOnlyOnWideScreens) {
  const struct {
    engine::Size pixels;
    engine::Fit fit;
    float height;
  } cases[] = {{{720, 1280}, engine::Fit::exact, 1136},
               {{530, 1000}, engine::Fit::exact, 1136},
               {{1080, 2160}, engine::Fit::fixedWidth, 1280}};
  for (const auto& [pixels, fit, height] : cases) {
    // A fresh stage for each size, so that no fit from the case before remains.
    stage.restart().setFrameSize(pixels);
    application.launched();
    EXPECT_EQ(stage.fit(), fit) << pixels.width;
    EXPECT_EQ(stage.windowSize(), (engine::Size{640, height}));
  }
}

}  // namespace
