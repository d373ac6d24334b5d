#include "source/pelora/statistics/zktj.h"

#include <algorithm>
#include <span>

#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/statistics/report_queue.h"
#include "source/pelora/track/track_manager.h"

namespace pelora {
namespace {

using track::TrackManager;

constinit JavaBridge bridge("com/quimbel/core/kinetic/jni/UmengNative", statisticsLogTag);
constexpr JavaMethod javaEvent{"event", "(" JAVA_TEXT ")V"};

// A step with two rows has both names, in this order.
constexpr std::pair<SdkEvent, const char*> stepNames[] = {
    {SdkEvent::adConfigRequestOld, "sdk_ad_cfg_req_old"},
    {SdkEvent::adConfigReplyOld, "sdk_ad_cfg_resp_old"},
    {SdkEvent::adConfigRequestNew, "sdk_ad_cfg_req_old"},
    {SdkEvent::adConfigRequestNew, "sdk_ad_cfg_req_new"},
    {SdkEvent::adConfigReplyNew, "sdk_ad_cfg_resp_old"},
    {SdkEvent::adConfigReplyNew, "sdk_ad_cfg_resp_new"},
    {SdkEvent::adConfigParsedOld, "sdk_ad_cfg_parse_succ_old"},
    {SdkEvent::adConfigParsedNew, "sdk_ad_cfg_parse_succ_old"},
    {SdkEvent::adConfigParsedNew, "sdk_ad_cfg_parse_succ_new"},
    {SdkEvent::coreInit, "sdk_core_init"},
    {SdkEvent::channelRequest, "sdk_mmc_req"},
    {SdkEvent::channelReply, "sdk_mmc_resp"},
    {SdkEvent::channelReplyFailed, "sdk_mmc_resp_fail"},
    {SdkEvent::channelParsed, "sdk_mmc_parse_succ"},
};

// A class of ads is known by its name, or by another spelling, anywhere in a text.
struct AdClass {
  const char* name;
  const char* otherSpelling = nullptr;

  bool isIn(const std::string& text) const {
    return text.find(name) != text.npos || (otherSpelling && text.find(otherSpelling) != text.npos);
  }
};
constexpr AdClass banner{"banner", "Banner"};
constexpr AdClass classesOfAds[] = {{"plaque", "Plaque"}, {"minivideo", "miniVideo"}, {"icon", "Icon"},
                                    {"video", "Video"},   {"splash", "Splash"},       banner};
constexpr AdClass classesOfStrategies[] = {
    {"plaque"}, {"minivideo", "miniVideo"}, {"icon", "Icon"}, {"video"}, {"splash"}, {"banner"}};

std::string classify(const std::string& text, std::span<const AdClass> classes) {
  const auto found = std::ranges::find_if(classes, [&](const AdClass& known) { return known.isIn(text); });
  return found == classes.end() ? "msg" : found->name;
}

// The first rule with an event's status or its name decides.
constexpr struct Rule {
  AdEventStatus status;
  const char* action;
  const char* trackingName;
  bool isQueued = true;
} rules[] = {
    {AdEventStatus::shown, "show", "rupo_ad"},
    {AdEventStatus::clicked, "clicked", "rupo_clicked_ad"},
    {AdEventStatus::selfShown, "selfShow", "rupo_self_ad"},
    {AdEventStatus::loadFailed, "reportFail", "rupo_load_fail"},
    {AdEventStatus::loaded, "reportSuccess", "rupo_loaded_ad"},
    {AdEventStatus::loadRequested, "report", "rupo_load_ad", false},
};

}  // namespace

ZKTJ* ZKTJ::getInstance() {
  static auto* const instance = new ZKTJ;
  return instance;
}

void ZKTJ::provideService() {
  auto& service = sdkServices().statistics;
  service.init = [] { getInstance()->init(); };
  service.sdkEvent = [](int id) { getInstance()->sdkEvent(static_cast<SdkEvent>(id)); };
  service.pauseReport = [] { getInstance()->pauseReport(); };
}

ZKTJ::ZKTJ() : reports_(std::make_unique<ReportQueue>()) {}
ZKTJ::~ZKTJ() = default;

void ZKTJ::init() { bridge.connect(); }

void ZKTJ::sdkEvent(SdkEvent step) {
  for (const auto& [known, name] : stepNames) {
    if (known == step) event(name);
  }
}

void ZKTJ::event(const std::string& name) { bridge.call(javaEvent, {name}); }

void ZKTJ::adStatusReport(TextMap event) {
  const auto valueOf = [&event](const char* key) {
    const auto found = event.find(key);
    return found == event.end() ? std::string() : found->second;
  };
  int number = 0;
  stringToValue(valueOf("ad_status"), number);
  const auto status = static_cast<AdEventStatus>(number);
  const std::string name = valueOf("event_name");
  if (event.contains("ad_pos") && event["ad_pos"].empty()) event["ad_pos"] = "default";

  // Without a network, loading and its failures say nothing about the ad.
  const bool isAboutLoading = status == AdEventStatus::loadFailed || number < 3 || name == "report_ad_fail";
  if (isAboutLoading && SysConfig::getInstance()->getNetState() == 0) {
    logWithTag(statisticsLogTag, " adStatusReport unordered_map  error  or  net is null");
    return;
  }

  std::string rawType;
  for (const char* key : {"open_type", "strategyType", "ad_type"}) {
    if (rawType.empty()) rawType = valueOf(key);
  }
  const bool isPlainBanner = rawType == "banner" && banner.isIn(valueOf("ad_type"));
  event["ad_type"] = classify(rawType, classesOfAds);

  const Rule* rule = std::ranges::find_if(
      rules, [&](const Rule& known) { return known.status == status || known.action == name; });
  const bool hasRule = rule != std::end(rules);
  const std::string trackingName = hasRule ? rule->trackingName : name;
  if (!trackingName.empty()) TrackManager::event(trackingName, event);
  if (!hasRule || !rule->isQueued || isPlainBanner) return;
  event["event_name"] = rule->action;
  reports_->addEvent(std::move(event));
}

void ZKTJ::adConfigReport(int postType) {
  SysConfig& device = *SysConfig::getInstance();
  const std::string url = withValue(sdkSettings().adReportServer + "/admsg/postpoint/v1",
                                    joinAsPairs({{"pid", device.getPrjId()},
                                                 {"lsn", device.getLsn()},
                                                 {"imei", device.getImei()},
                                                 {"postType", std::to_string(postType)}}));
  logWithTag(statisticsLogTag, " adConfigReport  %s  ", url.c_str());
  ReportQueue::getReport(url, {});
}

void ZKTJ::strategyReport(const std::string& strategy, int status, const std::string& err) {
  const std::string type = classify(strategy, classesOfStrategies);
  if (type == banner.name) return;
  if (status == 20) TrackManager::strategyLoad(strategy, type);
  if (status == 21) TrackManager::strategyLoaded(strategy, type);
  if (status == 22) TrackManager::strategyLoadFail(strategy, type, err);
}

void ZKTJ::setUserLabel(const std::string& label) { reports_->setUserLabel(label); }
void ZKTJ::setNewUser(bool isNew) { reports_->setNewUser(isNew); }
void ZKTJ::pauseReport() { reports_->pauseReport(); }

}  // namespace pelora
