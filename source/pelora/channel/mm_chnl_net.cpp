#include "source/pelora/channel/mm_chnl_net.h"

#include "engine/base/clock.h"
#include "source/pelora/cash/cash.h"
#include "source/pelora/core/aes_util.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/encoding.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/statistics/zktj.h"

namespace pelora {
namespace {

constexpr const char* tag = channelLogTag;
constexpr const char* playTimeKey = "gametimes";

std::string flag(bool isSet) { return isSet ? "1" : "0"; }

void store(const char* key, const std::string& value) {
  Preferences::getInstance()->setValue(key, value);
  Preferences::getInstance()->save();
}

void report(SdkEvent step) { ZKTJ::getInstance()->sdkEvent(step); }

// The seconds played since the last request, which the cash service hears of too.
std::string handInPlayTime() {
  const std::string seconds = Preferences::getInstance()->getValue(playTimeKey, "0");
  if (!seconds.empty() && seconds != "0") Cash::getInstance()->customerEvent("sdk_online_times", seconds);
  return seconds;
}

void reportFirstReply(const std::string& cash) {
  constexpr const char* key = "pelora_isNewUser";
  if (Preferences::getInstance()->getValue(key, "0") == "1") return;
  store(key, "1");
  Cash::getInstance()->customerEvent("cashRetValue", cash);
}

constexpr int giveUp = -1;

// Seconds until the next try. Tries without a network are no failures, and never end.
int waitAfter(int fetch, int earlierFailures) {
  if (fetch == MMChnlNet::noNetwork) return 120;
  if (fetch == MMChnlNet::accepted || earlierFailures > 18) return giveUp;
  if (!appFlag) return 120;
  return earlierFailures <= 4 ? 5 : giveUp;
}

}  // namespace

void reportChannelLoad(ChannelLoad result) { CoreManager::configLoadCallback(0, static_cast<int>(result)); }

MMChnlNet::MMChnlNet(std::function<void()> onUnknownDevice)
    : MMChnl(Type::net), onUnknownDevice_(std::move(onUnknownDevice)) {}

std::string MMChnlNet::makeUrl() {
  SysConfig& device = *SysConfig::getInstance();
  const std::string buyId = device.getBuyChannel();
  if (buyId.empty()) return "";
  const std::string isNewUser = flag(device.isNewUser());
  store("isNewUser", isNewUser);

  const bool isOverseas = device.getChannel().find("google") != std::string::npos;
  const std::string address =
      (isOverseas ? sdkSettings().overseasChannelServer : sdkSettings().channelServer) + "/MmChnl/v18";
  const std::string imei = device.getImei(), oaid = device.getOaid(), idfa = device.getIdfa();
  const bool isKnown = !idfa.empty() || !imei.empty() || !oaid.empty();
  const std::string parameters = joinAsPairs({
      {"pid", device.getPrjId()},
      {"net", std::to_string(device.getNetState())},
      {"lsn", isKnown ? device.getCLsn() : ""},
      {"imsi", device.getImsi()},
      {"chlid", device.getChannel()},
      {"imei", imei},
      {"appid", device.getAppId()},
      {"mmappid", device.getMmAppId()},
      {"mac", device.getMac()},
      {"cyclepays", std::to_string(device.getPayTimes())},
      {"operatorType", std::to_string(device.getOperatorType())},
      {"wx", flag(device.checkAppInstall("com.tencent.mm"))},
      {"adid", device.getAdvertisingId()},
      {"os", device.getOsName()},
      {"os_version", device.getOsVersion()},
      {"uuid", device.getUuid()},
      {"oaid", oaid},
      {"android_id", device.getAndroidId()},
      {"idfa", idfa},
      {"mobileModel", device.getModel()},
      {"deviceType", device.getDeviceType()},
      {"locale", device.getCountry()},
      {"brand", device.getManufacturer()},
      {"bs", device.getBaseStation()},
      {"buy_id", buyId},
      {"buy_act", device.getBuyChannel2()},
      {"usb", flag(device.isUsb())},
      {"debug", flag(device.isDebug())},
      {"wifissid", base64Encode(device.getWifiSSID())},
      {"gametimes", handInPlayTime()},
      {"isNewUser", isNewUser},
  });
  logWithTag(tag, "param= %s", parameters.c_str());
  logWithTag(tag, "%s", (address + "?").c_str());
  const std::string url = withEncryptedValue(address, parameters);
  store(playTimeKey, "0");
  {
    const std::lock_guard lock(textsMutex_);
    url_ = url;
  }
  if (!isKnown) onUnknownDevice_();
  return url;
}

bool MMChnlNet::canUpdate() {
  if (running_.exchange(true)) {
    logWithTag(tag, "genMMChnl  net task is runing ");
    reportChannelLoad(ChannelLoad::running);
    return false;
  }
  if (engine::wallSeconds() < nextTime_) {
    running_ = false;
    logWithTag(tag, "genMMChnl  current time is bellow prevDataTime ");
    reportChannelLoad(ChannelLoad::tooEarly);
    return false;
  }
  return true;
}

bool MMChnlNet::genMMChnl() {
  logWithTag(tag, "genMMChnl    ");
  logWithTag(tag, "genMMChnl  start   ");
  running_ = true;
  const bool isAccepted = !url().empty() && fetchUntilAccepted();
  running_ = false;
  return isAccepted;
}

bool MMChnlNet::fetchUntilAccepted() {
  for (int failures = 0;;) {
    const int fetch = fourceUpdate();
    const int wait = waitAfter(fetch, failures);
    logWithTag(tag, "genMMChnl    m_netUpdateSeconds =  %d   ret = %d", wait, fetch);
    if (fetch != noNetwork) ++failures;
    if (wait == giveUp || !sleepFor(std::chrono::seconds(wait))) return fetch == accepted;
  }
}

int MMChnlNet::fourceUpdate() {
  const std::lock_guard lock(fetchMutex_);
  if (SysConfig::getInstance()->getNetState() == 0) {
    reportChannelLoad(ChannelLoad::noNetwork);
    return noNetwork;
  }
  report(SdkEvent::channelRequest);
  const http::response response = http::get(url(), http::options{.timeout = 120});
  if (response.status != 200) {
    report(SdkEvent::channelReplyFailed);
    logWithTag(tag, "genMMChnl failed!!! status =  %d ", response.status);
    reportChannelLoad(ChannelLoad::httpFailed);
    return httpFailed;
  }
  report(SdkEvent::channelReply);
  std::string text;
  AESUtil::getInstance()->decrypt(response.body, text);
  logWithTag(tag, "genMMChnl  s_body = %s", text.c_str());
  if (!parse(text)) {
    logWithTag(tag, "genMMChnl  parse data failed!!!");
    reportChannelLoad(ChannelLoad::refused);
    return refused;
  }
  accept(text);
  reportChannelLoad(ChannelLoad::accepted);
  return accepted;
}

void MMChnlNet::accept(const std::string& text) {
  {
    const std::lock_guard lock(textsMutex_);
    acceptedText_ = text;
  }
  valid_ = true;
  if (const auto autoFlag = getNumber("dbFlag")) SysConfig::getInstance()->setAutoFlag(*autoFlag);
  runOnMainThread([cash = getValue("cash").value_or("2")] {
    report(SdkEvent::channelParsed);
    reportFirstReply(cash);
  });
  nextTime_ = engine::wallSeconds() + fields().update;
  store(channelNextTimeKey, std::to_string(nextTime_));
}

std::string MMChnlNet::url() const {
  const std::lock_guard lock(textsMutex_);
  return url_;
}

std::string MMChnlNet::acceptedText() const {
  const std::lock_guard lock(textsMutex_);
  return acceptedText_;
}

}  // namespace pelora
