#include "Classes/game_application.h"

#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/build_settings.h"
#include "Classes/scene_manager.h"
#include "engine/base/clock.h"
#include "engine/base/post.h"
#include "engine/files/property_list.h"
#include "engine/stage/stage.h"
#include "framework/activity_reports.h"
#include "framework/call_helper.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/engine_files.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/tj/data_tj_manager.h"
#include "source/zp/file_utils.h"

namespace {

constexpr int kChannelChanged = 200051;
constexpr int kRewardGiven = 200132;
constexpr int kJumpAsked = 200133;

Logic& logic() { return *Logic::getInstance(); }

// The order counts: the services find here what they ask of each other.
void startSdk() {
  pelora::SdkServices& services = pelora::sdkServices();
  services.initStatisticsBridge = &pelora::tj::DataTJManager::init;

  pelora::SysConfig::getInstance()->init();
  pelora::setMainThreadDispatcher([](pelora::Task task) { engine::post(std::move(task)); });
  services.channel.addChangedListener([] { logic().dispatchEventDelay(kChannelChanged, 0); });
  // Payment: setOnPayFinishCallback, to Logic::orderPayCallback, and setOnGotInventoryCallback, to
  // Logic::recoveryPayData.
  pelora::CoreManager::init();

  services.payment.init();
  services.ads.init();
  services.initSocialLogin();
  services.initShare();
  services.initStatisticsBridge();
  services.initPush(true);

  // Push: setCustomActionCallback, to PHAwardManger::pushToV.
  pelora::CoreManager::setJumpCallback(
      [](const std::string& text) { logic().dispatchEventDelay(kJumpAsked, 0, 0, text); });
  pelora::CoreManager::setRewardCallback(
      [](const std::string& text) { logic().dispatchEventDelay(kRewardGiven, 0, 0, text); });
  // Social login: setLoginListener.
  services.crossPromotion.init();
}

// Whom the app's activity tells, and what it asks.
void connectActivity() {
  activityReports().aliChannel = &Logic::setIsAli;
  // The community's reports, to Logic::ktplay_show and the like; boundUserId, to Logic::setBindUserId.
  CallHelper::setShareUrl([] { return logic().getShareUrl(); });
}

// The logic knows the player's settings for music and effects.
void connectSound() {
  screenHooks().audio_bg_enable = &audio_bg_enable;
  screenHooks().audio_sound_enable = &audio_sound_enable;
}

// Only the Chinese package is needed. One that is mounted already (-2) is as good.
bool mountPackages() {
  zp::FileUtils* packages = zp::FileUtils::getInstance();
  const bool mounted = packages->addPackage("001_cn.zpk") != -1;
  packages->addPackage("001_en.zpk");
  return mounted;
}

// The design is stretched a little on wide screens; slim ones show more of its height.
void setDesignSize() {
  engine::Stage& stage = engine::Stage::get();
  const engine::Size window = stage.windowSize();
  const bool isWide = window.width / window.height >= 0.53f;
  stage.setDesignSize({640, 1136}, isWide ? engine::Fit::exact : engine::Fit::fixedWidth);
}

void applyFlags(const engine::ValueMap& flags) {
  const auto apply = [&flags](const char* key, auto use) {
    if (const auto flag = flags.find(key); flag != flags.end()) use(flag->second);
  };
  using engine::Value;
  apply("FPS", [](const Value& value) { engine::showFrameStatistics(value.asBool()); });
  apply("timeScale", [](const Value& value) { engine::Stage::get().setTimeScale(value.asFloat()); });
  apply("googleplay", [](const Value& value) { Logic::setGooglePlay(value.asBool()); });
  apply("needlogin", [](const Value& value) { Logic::setNeedLogin(value.asBool()); });
  apply("issdk", [](const Value& value) { Logic::setIsSdk(value.asBool()); });
}

}  // namespace

bool GameApplication::launched() {
  engine::setFileSource(pelora::engineFiles());
  readBuildSettings();
  startSdk();
  connectActivity();
  connectSound();

  const engine::ValueMap flags = engine::readPropertyList("debug.cfg");
  Logic::setEn(0);
  if (!mountPackages()) {
    engine::showMessage(
        "Sorry, your phone has insufficient storage space or lack of resources to load the game",
        "LauchFailed");
    return false;
  }
  engine::showFrameStatistics(false);
  engine::Stage::get().setFrameInterval(1 / 60.f);
  std::srand(static_cast<unsigned>(engine::wallSeconds()));
  setDesignSize();
  applyFlags(flags);

  engine::Scene* first = createFirstScene_();
  if (!first) return false;
  SceneManager::getInstance()->runWithScene(first, kSceneTitle);
  // Ads: setAwakenCallback, to Logic::showAd for "game_awaken".
  return true;
}

void GameApplication::willEnterForeground() { logic().resume(); }
