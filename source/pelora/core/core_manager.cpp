#include "source/pelora/core/core_manager.h"

#include <cstdint>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/java/environment.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"

namespace pelora {

namespace {

constexpr int coreInitEvent = 6;
constexpr const char* playTimeKey = "gametimes";

// Shared by the engine's, Java's and background threads. Never destroyed, since those may still
// run while the process ends.
struct State {
  std::mutex mutex;  // never held while anything outside is called
  CoreManager::TextCallback rewardCallback;
  CoreManager::TextCallback jumpCallback;
  std::vector<std::function<void(int)>> activeListeners;
  std::string gameName;

  std::mutex playTimeMutex;
  int64_t countedUntil = 0;  // in milliseconds since the device started; 0: never active yet
};

State& state() {
  static auto& instance = *new State;
  return instance;
}

template <class Value>
void assign(Value& target, Value value) {
  const std::lock_guard lock(state().mutex);
  std::swap(target, value);  // the old one goes after the lock
}

template <class Value>
Value copy(const Value& source) {
  const std::lock_guard lock(state().mutex);
  return source;
}

// Runs the callback that is set when the main thread gets to it.
void runCallback(const CoreManager::TextCallback& callback, std::string text) {
  runOnMainThread([&callback, text = std::move(text)] {
    if (const auto current = copy(callback)) current(text);
  });
}

// Adds the time since the last count to the preference. False when the game was never active.
bool addPlayTime() {
  const std::lock_guard lock(state().playTimeMutex);
  int64_t& since = state().countedUntil;
  if (since == 0) return false;
  Preferences* preferences = Preferences::getInstance();
  int total = 0;
  stringToValue(preferences->getValue(playTimeKey, "0"), total);
  const int64_t now = SysConfig::getInstance()->getElapsedRealtime();
  if (now >= since) total += static_cast<int>((now - since) / 1000);
  since = now;
  preferences->setValue(playTimeKey, std::to_string(total));
  preferences->save();
  log("CoreManager   setActive gametimes = %d    times = %d", total, static_cast<int>(now));
  return true;
}

}  // namespace

void CoreManager::init() {
  const SdkServices& services = sdkServices();
  services.statistics.init();
  services.statistics.sdkEvent(coreInitEvent);
  FileUtils::getInstance();
  SysConfig::getInstance();
  if (!services.channel.init()) return;
  services.channel.addChangedListener([] {
    runOnMainThread([] { callJava("com/quimbel/core/kinetic/jni/MmChnlManager", "onMMChnlChanged"); });
  });
}

void CoreManager::setActive(int active) {
  if (active == 1) {
    const int64_t now = SysConfig::getInstance()->getElapsedRealtime();
    const std::lock_guard lock(state().playTimeMutex);
    state().countedUntil = now;
  } else if (addPlayTime()) {
    sdkServices().statistics.pauseReport();
  }
  for (const auto& listener : copy(state().activeListeners)) listener(active);
}

void CoreManager::addActiveStateListener(std::function<void(int)> listener) {
  const std::lock_guard lock(state().mutex);
  state().activeListeners.push_back(std::move(listener));
}

void CoreManager::gameExit() {
  setActive(0);
  callJava("com/libPelora/PeloraLoaderNative", "onExit");
}

void CoreManager::setRewardCallback(TextCallback callback) {
  assign(state().rewardCallback, std::move(callback));
}
void CoreManager::setJumpCallback(TextCallback callback) {
  assign(state().jumpCallback, std::move(callback));
}
void CoreManager::giveReward(std::string text) { runCallback(state().rewardCallback, std::move(text)); }
void CoreManager::jumpTo(std::string text) { runCallback(state().jumpCallback, std::move(text)); }

void CoreManager::configLoadCallback(int type, int result) {
  const auto logStep = [&](const char* step) {
    log("CoreManager   configLoadCallback     %s  type = %d , result = %d", step, type, result);
  };
  logStep("00");
  JNIEnv* env = JniHelper::getEnv();
  if (!env) return;
  logStep("11");
  logStep("22");
  // Reports come from background threads, on which only the app's loader knows the app's classes.
  const engine::java::LocalFrame frame(env);
  const jclass core = JniHelper::loadClass(coreClass);
  if (!core) return;
  logStep("33");
  const jmethodID cfgLoaded = env->GetStaticMethodID(core, "cfgLoaded", "(II)V");
  if (engine::java::clearException(env)) return;
  logStep("44");
  env->CallStaticVoidMethod(core, cfgLoaded, type, result);
  engine::java::clearException(env);
}

void CoreManager::setGameName(const std::string& name) { assign(state().gameName, name); }
std::string CoreManager::getGameName() { return copy(state().gameName); }

}  // namespace pelora
