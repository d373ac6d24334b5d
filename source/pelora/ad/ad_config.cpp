/*
 * Turns the JSON text of the ad configuration into records and answers lookups in them.
 * ADConfig::create() has a new config parse the text, and read() passes the parts of the document
 * to the parse() of their records. A fault throws up to ADConfig::parse(), which keeps what was
 * read so far and then decides whether it is enough. So the order of reading matters: what stands
 * late in read() is lost first.
 */
#include "source/pelora/ad/ad_config.h"

#include <algorithm>
#include <boost/property_tree/ptree.hpp>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/statistics/zktj.h"

namespace pelora::ad {
namespace {

template <class Value>
void get(const Json& object, const char* key, Value& out) {
  JSONParseUtils::getJsonValue(object, key, out);
}

// Hands on each record of a list as soon as it is whole.
template <class Record, class Take>
void readList(const Json& object, const char* key, Take take) {
  const Json* list = JSONParseUtils::findMember(object, key);
  if (!list) return;
  for (const auto& element : *list) {
    const auto record = std::make_shared<Record>();
    // When this throws, the records before it are already taken; this one and those after it are
    // lost.
    record->parse(element.second);
    take(record);
  }
}

// The first record of a name stays.
template <class Record>
void readByName(const Json& object, const char* key, std::map<std::string, std::shared_ptr<Record>>& out) {
  readList<Record>(object, key,
                   [&](const std::shared_ptr<Record>& record) { out.emplace(record->name, record); });
}

// With {30, 10} for "video", index 0 gives 30 and index 1 gives 10, while index 2 is past the end
// and gives the fallback. An unknown kind gives it too.
int entryOf(const CfgLimit& limit, const std::string& kind, size_t index, int otherwise) {
  const auto found = limit.kinds.find(kind);
  return found != limit.kinds.end() && index < found->second.size() ? found->second[index] : otherwise;
}

void reportParsed(bool isNet, bool isNew) {
  if (isNet) ZKTJ::getInstance()->sdkEvent(isNew ? SdkEvent::adConfigParsedNew : SdkEvent::adConfigParsedOld);
}

}  // namespace

void CfgLimit::parse(const Json& object) {
  get(object, "adInterval", adInterval);
  get(object, "preload", preload);
  get(object, "reLoadInterval", reLoadInterval);
  get(object, "checkInvalidInterval", checkInvalidInterval);
  get(object, "videoTitle", videoTitle);
  constexpr int shortestInterval = 20;
  // Too short an interval falls back to the default, not to the minimum: 19 becomes 90 here and 60
  // below, while 20 stays.
  if (reLoadInterval < shortestInterval) reLoadInterval = CfgLimit().reLoadInterval;
  if (checkInvalidInterval < shortestInterval) checkInvalidInterval = CfgLimit().checkInvalidInterval;

  // Filled aside first, so that a bad number in one of the lists leaves kinds as it was.
  decltype(kinds) lists;
  for (const char* kind : {"video", "msg", "plaque", "splash", "banner", "icon"})
    get(object, kind, lists[kind]);
  kinds.merge(lists);
}

void CfgLimit::parse(const std::string& text) { parse(stringToPtree(text)); }

// The index is the place of the number in the kind's list. The first three getters fall back to
// -1, the others to the record's own preload, timeout and threadNum. A 0 in the list is a value
// and is returned.
int CfgLimit::getLimitTimes(const std::string& kind) const { return entryOf(*this, kind, 0, -1); }
int CfgLimit::getMaxNums(const std::string& kind) const { return entryOf(*this, kind, 1, -1); }
int CfgLimit::getDelayTimes(const std::string& kind) const { return entryOf(*this, kind, 2, -1); }
int CfgLimit::getPreloadNum(const std::string& kind) const { return entryOf(*this, kind, 3, preload); }
int CfgLimit::getTimeoutTime(const std::string& kind) const { return entryOf(*this, kind, 4, timeout); }
int CfgLimit::getThreadNum(const std::string& kind) const { return entryOf(*this, kind, 5, threadNum); }

void Placement::SpecialCfg::parse(const Json& object) { get(object, "renderType", renderType); }

// The network's name is not read here: ADSource::parse() fills it in afterwards.
void Placement::parse(const Json& object) {
  get(object, "code", code);
  get(object, "unitid", unitId);
  get(object, "type", type);
  get(object, "sid", sid);
  get(object, "model", model);
  get(object, "priority", priority);
  get(object, "ecpm", ecpm);
}

std::string Placement::toString() const {
  return joinAsJson({{"name", name},
                     {"code", code},
                     {"sid", sid},
                     {"ecpm", std::to_string(ecpm)},
                     {"priority", std::to_string(priority)},
                     {"failNum", std::to_string(failNum)}});
}

void ADSource::parse(const Json& object) {
  get(object, "name", name);
  get(object, "appid", appId);
  get(object, "appkey", appKey);
  readList<Placement>(object, "placements", [this](const std::shared_ptr<Placement>& placement) {
    // The source's name must have been read by now, as the placement copies it.
    placement->name = name;
    placements.push_back(placement);
  });
  if (const Json* limits = JSONParseUtils::findMember(object, "limit")) limit.parse(*limits);
  // Changes the default and a 2 from the text alike, while 3 stays 3. A preload number in a kind's
  // own list still goes before this one in getPreloadNum().
  if (name == "mobvista" && limit.preload == 2) limit.preload = 1;
}

std::string ADSource::toString() const {
  return joinAsJson({{"name", name}, {"appid", appId}, {"appkey", appKey}});
}

std::string ADSource::toString(const std::string& apiUrl, const std::string& domainUrl) const {
  return joinAsJson(
      {{"name", name}, {"appid", appId}, {"appkey", appKey}, {"ApiUrl", apiUrl}, {"DomainUrl", domainUrl}});
}

void ADStrategy::parse(const Json& object) {
  get(object, "name", name);
  get(object, "type", type);
  get(object, "rate", rate);
  get(object, "sids", sids);
  get(object, "rates", rates);
  get(object, "floor", floor);
  get(object, "load_type", loadType);
  get(object, "load_counts", threadNum);
  get(object, "waterfall_timeout", waterfallTimeout);
}

void ADPosition::limit::parse(const Json& object) {
  get(object, "delaySecond", delaySecond);
  get(object, "startLv", startLv);
  get(object, "endLv", endLv);
  get(object, "lvInterval", lvInterval);
  get(object, "subStyle", subStyle);
}

void ADPosition::parse(const Json& object) {
  get(object, "name", name);
  get(object, "rate", rate);
  get(object, "type", type);
  get(object, "strategy", strategy);
  // Without this member levelLimits stays null and getSubStyle() answers 0.
  if (const Json* extra = JSONParseUtils::findMember(object, "extraparam")) {
    levelLimits = std::make_shared<limit>();
    levelLimits->parse(*extra);
  }
}

std::shared_ptr<ADConfig> ADConfig::create(const std::string& text, bool isNet, bool isNew) {
  AD_LOG("ADConfig startUpdateADCfg  ---------------   create    isNet = %d  isNew = %d", isNet, isNew);
  if (text.empty()) {
    // parse() is not reached for an empty text, so the report is made here. That way a text from
    // the server is reported once, whether or not it is usable.
    reportParsed(isNet, isNew);
    return nullptr;
  }
  const auto config = std::make_shared<ADConfig>();
  return config->parse(text, isNet, isNew) ? config : nullptr;
}

bool ADConfig::parse(const std::string& json, bool isNet, bool isNew) {
  if (json.empty()) return false;
  text = json;
  try {
    read(JSONParseUtils::string2Json(json));
  } catch (const std::exception&) {
    // What was read until then is judged below.
  }
  // Needs the positions, so it runs after the reading. If that stopped before any position, no
  // strategy survives, but then the config is refused below anyway.
  fixStrategy();
  reportParsed(isNet, isNew);
  AD_LOG("ADConfig startUpdateADCfg   parse  ---------------isNet  = %d  isNew = %d", isNet, isNew);
  return !sources.empty() && !positions.empty();
}

void ADConfig::read(const Json& document) {
  get(document, "debug", debug);
  // A bad number here costs the whole config, as no source has been read yet. One in "update"
  // costs only that field and those after it.
  if (const Json* limits = JSONParseUtils::findMember(document, "limit")) limit.parse(*limits);
  readByName(document, "adSources", sources);
  readByName(document, "strategys", strategies);
  readByName(document, "adPositions", positions);
  get(document, "md5", md5);
  get(document, "userLabel", userLabel);
  get(document, "update", update);
  get(document, "expires", expires);
  get(document, "adInvalidTimes", adInvalidTimes);
  get(document, "isNewUser", isNewUser);
}

bool ADConfig::isConfigEqual(const std::shared_ptr<ADConfig>& other) const {
  // Different sums do not settle it, as equal texts still count as equal. Without an md5 of its
  // own the config is compared by text alone. The other config must not be null.
  return (!md5.empty() && md5 == other->md5) || text == other->text;
}

void ADConfig::fixStrategy() {
  std::erase_if(strategies, [this](const auto& strategy) {
    return std::ranges::none_of(
        positions, [&](const auto& position) { return position.second->strategy == strategy.first; });
  });
}

std::shared_ptr<ADPosition> ADConfig::getPositionByName(const std::string& name) const {
  const auto found = positions.find(name);
  return found == positions.end() ? nullptr : found->second;
}

}  // namespace pelora::ad
