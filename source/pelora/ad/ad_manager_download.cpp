// The download of the ad configuration, from the address that the channel's server names.

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/channel/mm_chnl.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/statistics/zktj.h"

namespace pelora::ad {
namespace {

constexpr const char* shieldKey = "ad_debug_shield";

// Java numbers the same outcomes in another way.
constexpr struct {
  ConfigResult result;
  int forJava;
  // True puts configLoadCallback() before onConfigResult(), false after it. In the table the
  // outcomes settled without a request have true, and those that follow a request have false.
  bool javaHearsFirst;
} outcomes[] = {
    {ConfigResult::applied, 0, false},    {ConfigResult::noAddress, 6, true},
    {ConfigResult::debugConfig, 7, true}, {ConfigResult::adsAreOff, 8, true},
    {ConfigResult::notExpired, 2, true},  {ConfigResult::running, 1, true},
    {ConfigResult::noNetwork, 3, true},   {ConfigResult::failed, 4, false},
    {ConfigResult::unusable, 5, false},
};

const char* nameOfNetwork(int state) {
  constexpr const char* names[] = {"UNKNOWN", "MOBILE", "WIFI", "ETHERNET", "BLUETOOTH"};
  // A state outside the table, negative or too large, becomes UNKNOWN: 2 gives WIFI, while 7 and
  // -1 give UNKNOWN.
  return names[state >= 0 && state < std::ssize(names) ? state : 0];
}

// The device is asked anew for each request, so a retry carries the network state of its own
// moment.
std::string requestText(int shield) {
  SysConfig& device = *SysConfig::getInstance();
  return joinAsJson({
      {"appid", device.getAppId()},
      {"pid", device.getPrjId()},
      {"cha_id", device.getChannel()},
      {"lsn", device.getLsn()},
      {"imei", device.getImei()},
      {"idfa", device.getIdfa()},
      {"oaid", device.getOaid()},
      {"uuid", device.getUuid()},
      {"brand", device.getManufacturer()},
      {"debug", std::to_string(shield)},
      {"buy_id", device.getBuyChannel()},
      {"buy_act", device.getBuyChannel2()},
      {"isNewUser", Preferences::getInstance()->getValue("isNewUser", "0")},
      {"netState", nameOfNetwork(device.getNetState())},
  });
}

void postStep(SdkEvent step) {
  runOnMainThread([step] { ZKTJ::getInstance()->sdkEvent(step); });
}

}  // namespace

// Tells both listeners on the caller's thread: refusals come on the thread that asked, `applied`
// on the main thread. A new ConfigResult needs a row in the table, or nobody hears of it.
void ADManagerImpl::report(ConfigResult result) {
  constexpr int ofAds = 1;
  for (const auto& outcome : outcomes) {
    if (outcome.result != result) continue;
    if (!outcome.javaHearsFirst) onConfigResult(result);
    CoreManager::configLoadCallback(ofAds, outcome.forJava);
    if (outcome.javaHearsFirst) onConfigResult(result);
  }
}

// --- Whether one starts ---

void ADManagerImpl::onMMChnlChanged(MMChnl* channel) {
  if (!channel || channel->type != MMChnl::Type::net) return;
  // A channel without this value leaves the old address in place; an empty value is refused in
  // setApiGet() as noAddress.
  if (const auto address = channel->getValue("adconfigUrl")) setApiGet(*address);
}

void ADManagerImpl::startLoadAD() {
  AD_LOG("startLoadAD");
  // Before any address was accepted this passes an empty one, which ends as noAddress.
  setApiGet(apiGet());
}

std::string ADManagerImpl::apiGet() const {
  const std::lock_guard lock(mutex_);
  return apiGet_;
}

// The order of the checks matters. The address is stored before the last three, so one refused
// there still serves the next startLoadAD(), and a download that is running uses it for its next
// try.
void ADManagerImpl::setApiGet(Text address) {
  const auto refuse = [this](const char* why, ConfigResult result) {
    AD_LOG("%s", why);
    report(result);
  };
  AD_LOG("setApiGet  ---  m_netUpdateTask = %d", netUpdateTask_.load());
  if (address.empty()) return refuse("setApiGet m_apiGet is empty ", ConfigResult::noAddress);
  if (debug_ == 1) return refuse("setApiGet    debug is true,use local config ", ConfigResult::debugConfig);
  {
    const std::lock_guard lock(mutex_);
    apiGet_ = address;
  }
  if (!adFlag) return refuse("setApiGet    adflag limited ", ConfigResult::adsAreOff);
  // The time starts at 0, so the first call passes. If a reply at second 1000 has `expires` 600,
  // calls are refused up to 1599 and pass from 1600.
  if (engine::wallSeconds() < expiresTime_)
    return refuse("setApiGet  current time is bellow expires time ", ConfigResult::notExpired);
  // Tests and sets in one step, so of two threads only one starts a download. It has to be the
  // last check: a refusal after it would leave the flag set with no task to clear it.
  if (netUpdateTask_.exchange(true))
    return refuse("setApiGet   m_netUpdateTask  task is runing ", ConfigResult::running);
  AD_LOG("setApiGet  updateCfg start ");
  startUpdateADCfg();
}

// --- Trying until it works ---

void ADManagerImpl::startUpdateADCfg() {
  AD_LOG("startUpdateADCfg ");
  runInThread([this] {
    // The count lives as long as this task and is not reset between tries.
    for (int failures = 0;;) {
      const int wait = downloadOnce(failures);
      AD_LOG("startUpdateADCfg   sleep_time --  %d", wait);
      if (wait == 0 || !sleepFor(std::chrono::seconds(wait))) break;
    }
    netUpdateTask_ = false;
    AD_LOG("startUpdateADCfg   m_netUpdateTask --  %d", 0);
  });
}

// The first five failures each wait 5 seconds. From the sixth on the wait is 1800 seconds, or the
// task ends if no updates are wanted. Waits without a network do not count as failures.
int ADManagerImpl::downloadOnce(int& failures) {
  constexpr int quickTries = 5, quickWait = 5, slowWait = 1800, offlineWait = 60;
  const auto wantsUpdates = [this] {
    const auto config = currentConfig();
    // Without a configuration it keeps trying, since there is none whose `update` could say
    // otherwise.
    return !config || config->update != 0;
  };
  if (SysConfig::getInstance()->getNetState() == 0) {
    // Waiting for the network is silent; noNetwork is reported only when the task gives up.
    if (wantsUpdates()) return offlineWait;
    report(ConfigResult::noNetwork);
    return 0;
  }
  // An unusable reply also gives 0, so it ends the retries.
  if (forceUpdateADCfg() == 0) return 0;
  report(ConfigResult::failed);
  if (failures++ < quickTries) return quickWait;
  return wantsUpdates() ? slowWait : 0;
}

// --- One download ---

void ADManagerImpl::forceUpdateInThread() {
  // Passes by the checks of setApiGet() and leaves netUpdateTask_ alone, so it can run beside the
  // task with retries; updateMutex_ then puts their requests in a row.
  runInThread([this] { forceUpdateADCfg(); });
}

int ADManagerImpl::forceUpdateADCfg() {
  std::string text;
  if (updateADCfg(text) != 0) return 1;
  const auto config = ADConfig::create(text, true, !hasSavedConfig_);
  {
    const std::lock_guard lock(mutex_);
    adConfigNet_ = config;
  }
  if (!config) {
    report(ConfigResult::unusable);
    return 0;
  }
  // Counted from the reply's arrival. An unusable reply does not get here, so the next call may
  // try again at once.
  expiresTime_ = engine::wallSeconds() + config->expires;
  // The task has its own reference: a later reply may replace the member before it runs.
  if (contains(text, "md5")) runOnMainThread([this, config] { saveAndApply(config); });
  // A reply without "md5" has only set the expiry time: it is neither saved nor applied, and
  // `applied` is not reported.
  return 0;
}

int ADManagerImpl::updateADCfg(std::string& out) {
  // Held through the whole request, so a second thread waits here for the network.
  const std::lock_guard lock(updateMutex_);
  const std::string request = requestText(getShield());
  AD_LOG("ADConfig  json_data %s", request.c_str());
  AD_LOG("ADConfig  deviceID %s", SysConfig::getInstance()->getDeviceId().c_str());
  AD_LOG("ADConfig  data %s", base64Encode(request).c_str());
  postStep(hasSavedConfig_ ? SdkEvent::adConfigRequestOld : SdkEvent::adConfigRequestNew);
  http::response response = http::post(withValue(apiGet(), request), "");
  // `out` is left untouched on failure.
  if (response.status != 200) return 1;
  out = std::move(response.body);
  postStep(hasSavedConfig_ ? SdkEvent::adConfigReplyOld : SdkEvent::adConfigReplyNew);
  return 0;
}

// Runs on the main thread. The text is saved before it is applied, ads on screen are kept, and
// `applied` is reported once loading has returned.
void ADManagerImpl::saveAndApply(const std::shared_ptr<ADConfig>& config) {
  Preferences::getInstance()->setValue(savedConfigKey, config->text);
  Preferences::getInstance()->save();
  AD_LOG("ADConfig Save Net %s", maskAppKeys(config->text).c_str());
  loadAdConfig(config, true);
  report(ConfigResult::applied);
}

int ADManagerImpl::getShield() {
  const std::string stored = Preferences::getInstance()->getValue(shieldKey, "");
  // A stored number wins over the member; an empty or unreadable one leaves the last value, at
  // first 0.
  if (int value = 0; !stored.empty() && stringToValue(stored, value)) shield_ = value;
  return shield_;
}

void ADManagerImpl::setShield(int value) {
  shield_ = value;
  // Stored too, or getShield() would bring back the older stored number.
  Preferences::getInstance()->setValue(shieldKey, std::to_string(value));
  Preferences::getInstance()->save();
}

}  // namespace pelora::ad
