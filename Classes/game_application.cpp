/*
 * Brings the game up and ties the platform's services to the game logic. The constructor prepares
 * the file source, build settings and service providers; launched() then starts the services,
 * connects their callbacks, mounts the resource packages, picks the edition and runs the first
 * scene. Reports from the services end up in logic(), many of them by way of engine::post, and
 * some wait there until the player's record is loaded. Going to the background, coming back and
 * ending are passed straight to the logic.
 */
#include "Classes/game_application.h"

#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/build_settings.h"
#include "Classes/scene/connect_screens.h"
#include "Classes/scene/mail/ph_award_manger.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "engine/files/property_list.h"
#include "engine/sound/sound.h"
#include "engine/stage/stage.h"
#include "engine/widgets/ui_file.h"
#include "framework/activity_reports.h"
#include "framework/call_helper.h"
#include "framework/common_util.h"
#include "framework/names/ad_positions.h"
#include "framework/names/events.h"
#include "framework/scene_manager.h"
#include "framework/views/toast.h"
#include "logic/logic.h"
#include "logic/pay_orders.h"
#include "logic/screen_hooks.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/engine_files.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "source/pelora/push/push_manager.h"
#include "source/pelora/share/share_manager.h"
#include "source/pelora/social/social_manager.h"
#include "source/pelora/statistics/zktj.h"
#include "source/pelora/tj/data_tj_manager.h"
#include "source/zp/file_utils.h"

namespace {

// Called by the constructor, so the providers are registered before startSdk() asks sdkServices()
// for payment, ads and the rest.
void provideSdkServices() {
  pelora::ZKTJ::provideService();
  pelora::MMChnlManager::provideService();
  pelora::XYXManager::provideService();
  pelora::ad::ADManager::provideService();
  pelora::pay::PayManager::provideService();
  pelora::push::PushManager::provideService();
  pelora::share::ShareManager::provideService();
  pelora::social::SocialManager::provideService();
}

// The phone may hand over goods at any time, also before the title has loaded the player's record.
void oncePlayerIsLoaded(const std::function<void()>& task) {
  // A set timerNode is the sign that the record is there. Until then the task posts itself again
  // and again, with its own copy of what it needs.
  if (logic().timerNode) return task();
  engine::post([task] { oncePlayerIsLoaded(task); });
}

void connectPayment() {
  using pelora::pay::PayManager;
  using pelora::pay::PayParams;
  // The order is captured by value, because the reference need not outlive the callback while the
  // task may wait for long.
  PayManager::setOnPayFinishCallback(
      [](const PayParams& order) { oncePlayerIsLoaded([order] { logic().orderPayCallback(order); }); });
  // Unlike the two others, a trade id is posted without waiting for the player's record.
  PayManager::setTradeIdListener([](const PayParams& order) {
    engine::post([order] {
      logic().payOrders->setTradeId(order.getPayId(), order.getUserdata(), order.getTradeId());
    });
  });
  PayManager::setOnGotInventoryCallback(
      [](const PayParams& order) { oncePlayerIsLoaded([order] { logic().recoveryPayData(order); }); });
}

// Some platforms log the player in and out by themselves.
void platformLoginChanged(int status) {
  constexpr int kLoggedIn = 1, kLoggedOut = 2, kLoggedInAgain = 11;
  engine::log(engine::fillText(" setLoginListener  ret = %d", {status}));
  const SceneTag scene = SceneManager::getInstance()->getRunningSceneTag();
  // A first login matters to the title alone, which waits for the event. Later scenes just show a
  // toast when the player is logged in again, whereas a logout is obeyed in whatever scene is
  // running.
  if (status == kLoggedIn && scene == kSceneTitle) logic().dispatchEventDelay(Event::socialLoginSucceeded, 0);
  if (status == kLoggedInAgain && scene > kSceneTitle)
    Toast::showText(CommonUtil::getInstance()->getString("loginsucc"));
  if (status == kLoggedOut) logic().logoutToFm();
}

void connectPlatformLogin() {
  constexpr auto kOfPlatform = static_cast<pelora::social::SocialType>(4);
  pelora::social::SocialManager::setLoginListener([](pelora::social::SocialType type, int status) {
    // Reports of other social types are dropped. Posting moves the work to the main thread, where
    // the running scene may be asked for.
    if (type == kOfPlatform) engine::post([status] { platformLoginChanged(status); });
  });
}

void showWakeUpAd() {
  // If no ad is ready at that moment, the player simply returns to the game.
  if (logic().isAdReady(AdPosition::wakeUp, false)) logic().showAd(AdPosition::wakeUp, "0", true);
}

// The order counts: the services find here what they ask of each other.
void startSdk() {
  pelora::SdkServices& services = pelora::sdkServices();
  // A plain function pointer that is called further down, so it has to be set first.
  services.initStatisticsBridge = &pelora::tj::DataTJManager::init;

  pelora::SysConfig::getInstance()->init();
  // Set before the core and the services start, so that what they send to the main thread has a
  // way there.
  pelora::setMainThreadDispatcher([](pelora::Task task) { engine::post(std::move(task)); });
  services.channel.addChangedListener([] { logic().mmChanelChange(); });
  connectPayment();
  // The payment callbacks are in place by now, so an order reported during the start finds its
  // listener.
  pelora::CoreManager::init();

  services.payment.init();
  services.ads.init();
  services.initSocialLogin();
  services.initShare();
  services.initStatisticsBridge();
  services.initPush(true);

  // Awards that come with a push go to the award manager, while jumps and rewards from the core
  // below travel as events with their text.
  pelora::push::PushManager::setCustomActionCallback(
      [](const PHAwardManger::Award& award) { PHAwardManger::getInstance()->pushToV(award); });
  pelora::CoreManager::setJumpCallback(
      [](const std::string& text) { logic().dispatchEventDelay(Event::sdkJumpAsked, 0, 0, text); });
  pelora::CoreManager::setRewardCallback(
      [](const std::string& text) { logic().dispatchEventDelay(Event::sdkRewardGiven, 0, 0, text); });
  connectPlatformLogin();
  services.crossPromotion.init();
}

// Whom the app's activity tells, and what it asks.
void connectActivity() {
  ActivityReports& reports = activityReports();
  reports.aliChannel = &Logic::setIsAli;
  reports.boundUserId = &Logic::setBindUserId;
  reports.communityShown = [] { logic().ktplay_show(); };
  // Hiding waits for the player's record; the other community reports are passed on at once.
  reports.communityHidden = [] { oncePlayerIsLoaded([] { logic().ktplay_hide(); }); };
  reports.communityTipShown = [] { logic().ktplay_showtip(); };
  reports.communityTipHidden = [] { logic().ktplay_hidetip(); };
  reports.communityReward = [](const std::string& items) { logic().ktplay_reward(items); };
  CallHelper::setShareUrl([] { return logic().getShareUrl(); });
}

// The logic knows the player's settings for music and effects.
void connectSound() {
  screenHooks().audio_bg_enable = &audio_bg_enable;
  screenHooks().audio_sound_enable = &audio_sound_enable;
  screenHooks().audio_enegy = &audio_enegy;
  // One hook serves both ways: true pauses the music, false resumes it.
  screenHooks().pauseMusic = [](bool paused) {
    paused ? engine::sound::pauseMusic() : engine::sound::resumeMusic();
  };
}

// Only the Chinese package is needed. One that is mounted already (-2) is as good.
bool mountPackages() {
  zp::FileUtils* packages = zp::FileUtils::getInstance();
  // Only -1 counts as failure, so -2 gives true. The result for the English package is ignored, as
  // the game can start without it.
  const bool mounted = packages->addPackage("001_cn.zpk") != -1;
  packages->addPackage("001_en.zpk");
  return mounted;
}

// The flag "lauguage" (so it is spelt) says which edition runs. A desktop names its user's language in
// the environment instead.
bool wantsEnglish(const engine::ValueMap& flags) {
  const char* language = std::getenv("GAME_LANGUAGE");
  // The environment wins whenever the variable exists: with GAME_LANGUAGE set to "zh" the answer
  // is false, even if the flag says "en".
  return (language ? language : valueAt(flags, "lauguage").asText()) == "en";
}

// The English package holds the pictures of words once more, under the same names: the edition's own
// package is searched first.
void loadEdition() {
  // Needs setEn() and mountPackages() to have run, since it reads the edition and orders the
  // packages by it.
  if (Logic::isEn()) {
    zp::FileUtils::getInstance()->setZpkPaths({"001_en.zpk", "001_cn.zpk"});
  } else {
    zp::FileUtils::getInstance()->setZpkPaths({"001_cn.zpk", "001_en.zpk"});
  }
  // Comes after the search order is set, so that the strings are loaded for the chosen edition.
  CommonUtil::getInstance()->reLoadStr();
  engine::setUiTexts([](const std::string& key) { return CommonUtil::getInstance()->getString(key); });
}

// The design is stretched a little on wide screens; slim ones show more of its height.
void setDesignSize() {
  engine::Stage& stage = engine::Stage::get();
  const engine::Size window = stage.windowSize();
  // The design's own ratio is 640 / 1136, about 0.56. A window of 1080 x 1920 has 0.5625 and is
  // fitted exactly; one of 1080 x 2400 has 0.45, keeps the width of 640 and shows a height of
  // about 1422.
  const bool isWide = window.width / window.height >= 0.53f;
  stage.setDesignSize({640, 1136}, isWide ? engine::Fit::exact : engine::Fit::fixedWidth);
}

void applyFlags(const engine::ValueMap& flags) {
  const auto apply = [&flags](const char* key, auto use) {
    // A key that is missing leaves its setting untouched, so an empty file changes nothing here.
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

GameApplication::GameApplication(std::function<engine::Scene*()> createFirstScene)
    : createFirstScene_(std::move(createFirstScene)) {
  engine::setFileSource(pelora::engineFiles());
  readBuildSettings();
  provideSdkServices();
}

// Gives false in two cases, when the Chinese package cannot be mounted and when there is no first
// scene. The services are already running by then.
bool GameApplication::launched() {
  engine::setFileSource(pelora::engineFiles());
  startSdk();
  connectActivity();
  connectSound();
  connectScreens();

  // Read once, ahead of the packages, because the language is needed now; the remaining flags are
  // applied further down.
  const engine::ValueMap flags = engine::readPropertyList("debug.cfg");
  Logic::setEn(wantsEnglish(flags));
  if (!mountPackages()) {
    engine::showMessage(
        "Sorry, your phone has insufficient storage space or lack of resources to load the game",
        "LauchFailed");
    return false;
  }
  loadEdition();
  engine::showFrameStatistics(false);
  engine::Stage::get().setFrameInterval(1 / 60.f);
  // Seeds std::rand before the first scene exists, so that the choices made with it differ from
  // one start to the next.
  std::srand(static_cast<unsigned>(engine::wallSeconds()));
  setDesignSize();
  // Follows the defaults above, so that a flag such as "FPS" overrides them.
  applyFlags(flags);

  // A scene given to the constructor takes the place of the title. It runs under the title's tag
  // as well, so platformLoginChanged() treats it like the title.
  engine::Scene* first = createFirstScene_ ? createFirstScene_() : screenHooks().createTitleScene(false);
  if (!first) return false;
  SceneManager::getInstance()->runWithScene(first, kSceneTitle);
  // Registered last, when a scene is running, so that no wake-up ad is asked for during the launch
  // or after a failed one.
  pelora::ad::ADManager::setAwakenCallback(&showWakeUpAd);
  return true;
}

void GameApplication::enteredBackground() { logic().pause(); }
void GameApplication::willEnterForeground() { logic().resume(); }
void GameApplication::willEnd() { logic().saveWhatWaits(); }
