/*
 * Counts the ads shown today, by network and by open type, and the seconds of use, and decides
 * from them whether another ad may be shown. init() fetches the stored numbers and setLimit()
 * takes the bounds; showAD() and updateTime() feed the counters that isLimited() and
 * canReloadFailedAD() test. One mutex guards counters and bounds. It is not recursive, so a method
 * that locks it must not be called while it is held.
 */
#include "source/pelora/ad/ad_data.h"

#include <boost/property_tree/ptree.hpp>
#include <climits>

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_log.h"
#include "source/pelora/core/dates.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/main_thread.h"
#include "source/pelora/core/preferences.h"

namespace pelora::ad {
namespace {

constexpr const char* dayKey = "ADPrevDay";
constexpr const char* totalSecondsKey = "TotalSeconds";
constexpr const char* countsKey = "ad_datas";

// This is 360000 seconds. Past it the total still grows in memory but is no longer stored, so the
// next run resumes from about there.
constexpr int lastStoredSecond = 100 * 3600;

void checkParam(const std::string& key, std::map<std::string, int>& counts, const Json& node) {
  if (const Json* count = JSONParseUtils::findMember(node, key)) counts.emplace(key, count->get_value<int>());
}

// Not with put(): an open type is the server's text, and a dot in it is no path.
Json withCounts(Json object, const std::map<std::string, int>& counts) {
  for (const auto& [openType, count] : counts) object.push_back({openType, Json(std::to_string(count))});
  return object;
}

// Stored numbers may be anything.
void add(int& counter, int amount) { counter = counter > INT_MAX - amount ? INT_MAX : counter + amount; }

}  // namespace

ADData* ADData::getInstance() {
  static auto* const instance = new ADData;
  return instance;
}

void ADData::init() {
  Preferences& preferences = *Preferences::getInstance();
  const std::string today = getTodayString();
  const bool isNewDay = today != preferences.getValue(dayKey, "");
  if (isNewDay) {
    preferences.setValue(dayKey, today);
    preferences.setValue(countsKey, "");
    preferences.save();
  }
  // parse() locks mutex_ itself, so the lock below may only be taken after it.
  parse(preferences.getValue(countsKey, ""));

  const std::lock_guard lock(mutex_);
  totalSeconds_ = preferences.getValue(totalSecondsKey, 0);
  if (isNewDay) adNums_.clear();
  AD_LOG("adNums size = %d", static_cast<int>(adNums_.size()));
}

void ADData::setLimit(CfgLimit limit) {
  const std::lock_guard lock(mutex_);
  cfgLimit_ = std::move(limit);
}

// --- The stored counts ---

void ADData::parse(const std::string& text) {
  if (text.empty()) return;
  const std::lock_guard lock(mutex_);
  adNums_.clear();
  try {
    const Json root = stringToPtree(text);
    if (const Json* networks = JSONParseUtils::findMember(root, "addata")) {
      for (const auto& [_, network] : *networks) {
        const Json* name = JSONParseUtils::findMember(network, "name");
        if (!name) continue;
        // Built aside: a bad number drops this network whole, and those before it stay.
        Counts counts;
        // A new open type must be added here to keep its count by network over a restart, and to
        // the list further down for its daily maximum.
        for (const char* type : {"splash", "banner", "plaque", "plaqueVideo", "video", "msg"})
          checkParam(type, counts, network);
        adNums_.emplace(name->data(), std::move(counts));
      }
    }
    // Reached only after the networks were read: a fault among them leaves the show counts as they
    // were.
    adShowNums_.clear();
    if (const Json* shows = JSONParseUtils::findMember(root, "adShowNums")) {
      for (const char* type : {"video", "plaque", "splash", "msg", "banner"})
        JSONParseUtils::getJsonValue(*shows, type, adShowNums_[type]);
    }
  } catch (const boost::property_tree::ptree_error&) {
    // The counts so far stay.
  }
}

std::string ADData::toString() const {
  const std::lock_guard lock(mutex_);
  Json networks;
  for (const auto& [name, counts] : adNums_) {
    Json network;
    network.put("name", name);
    networks.push_back({"", withCounts(network, counts)});
  }
  Json root;
  root.add_child("addata", networks);
  root.add_child("adShowNums", withCounts({}, adShowNums_));
  return ptreeToString(root);
}

void ADData::saveData() {
  // Held from making the text to storing it. Otherwise one thread could make a text with 3 shows,
  // another store its 4, and the first then put the 3 back.
  const std::lock_guard lock(saveMutex_);
  Preferences::getInstance()->setValue(countsKey, toString());
  Preferences::getInstance()->save();
}

// --- Shows and their limits ---

void ADData::showAD(const std::string& network, const std::string& openType) {
  if (network.empty() || openType.empty()) return;
  {
    const std::lock_guard lock(mutex_);
    add(adNums_[network][openType], 1);
    add(adShowNums_[openType], 1);
    const int64_t now = engine::wallSeconds();
    if (showTimes_.contains(openType)) showTimes_[openType] = now;
    if (openType == "plaque" || openType == "video") adTime_ = now;
  }
  saveData();
}

// The caller must hold mutex_.
bool ADData::isTooSoon(const std::string& adType) const {
  if (adType == "banner" || adType == "msg" || adType == "icon" || adType == "minivideo") return false;
  const int64_t now = engine::wallSeconds();
  // A type's own interval goes before the common one. With 30 and a last show at 1000, 1029 is too
  // soon and 1030 is not. In a fresh run the last show is 0, so the first one passes.
  if (const int interval = cfgLimit_.getLimitTimes(adType); interval >= 1) {
    const auto lastShow = showTimes_.find(adType);
    if (lastShow == showTimes_.end() || now - lastShow->second >= interval) return false;
    AD_LOG(" the interval time is limit ,limit interval is %d  adType = %s", interval, adType.c_str());
    return true;
  }
  // The common interval runs from the last full screen or video ad: with 60 and a video at 1000, a
  // "plaque" must wait until 1060.
  if (cfgLimit_.adInterval < 1 || adType == "splash") return false;
  AD_LOG(" cfgLimit.adInterval  ------------- adInterval = %d   adTime = %d ", cfgLimit_.adInterval,
         static_cast<int>(adTime_));
  return now - adTime_ < cfgLimit_.adInterval;
}

bool ADData::isLimited(const std::string& adType) const {
  const std::lock_guard lock(mutex_);
  if (isTooSoon(adType)) return true;
  if (const int delay = cfgLimit_.getDelayTimes(adType); delay >= 1 && totalSeconds_ < delay) {
    AD_LOG(" the delaytime  is limit,  totalSecond is %d    delaytime is %d", totalSeconds_, delay);
    return true;
  }
  // A maximum below 1 is none. With 5, the fifth show is allowed and the sixth is refused.
  const int most = cfgLimit_.getMaxNums(adType);
  const auto shows = adShowNums_.find(adType);
  if (most < 1 || shows == adShowNums_.end() || shows->second < most) return false;
  AD_LOG(" this maxnum  is limit, daynum is %d   maxnum is %d", shows->second, most);
  return true;
}

int ADData::getLimitNum(const std::string& adType) const {
  const std::lock_guard lock(mutex_);
  const int most = cfgLimit_.getMaxNums(adType);
  const auto shows = adShowNums_.find(adType);
  return most >= 1 && shows != adShowNums_.end() ? static_cast<int>(int64_t{most} - shows->second) : most;
}

bool ADData::isReportLimited(const std::string& network, const std::string& openType, int max) const {
  const std::lock_guard lock(mutex_);
  const auto counts = adNums_.find(network);
  // A negative max switches the limit off, and a network or open type without a count is not
  // limited. With a max of 3, a count of 3 is.
  return max >= 0 && counts != adNums_.end() && counts->second.contains(openType) &&
         counts->second.at(openType) >= max;
}

// --- Time ---

void ADData::updateTime(int seconds, bool active) {
  {
    const std::lock_guard lock(mutex_);
    add(totalSeconds_, seconds);
    if (active) add(reloadSeconds_, seconds);
    if (totalSeconds_ > lastStoredSecond || isSecondsSaveWaiting_) return;
    isSecondsSaveWaiting_ = true;
  }
  runOnMainThread([this] {
    {
      const std::lock_guard lock(mutex_);
      // Cleared under the same lock that reads the total: a tick before it is in the stored
      // number, and one after it posts a new task.
      isSecondsSaveWaiting_ = false;
      Preferences::getInstance()->setValue(totalSecondsKey, totalSeconds_);
    }
    Preferences::getInstance()->save();
  });
}

bool ADData::canReloadFailedAD() {
  const std::lock_guard lock(mutex_);
  // With an interval of 90, 89 seconds give false and 90 give true, after which the count starts
  // from 0 again.
  if (cfgLimit_.reLoadInterval < 1 || reloadSeconds_ < cfgLimit_.reLoadInterval) return false;
  reloadSeconds_ = 0;
  return true;
}

// Loads nothing itself: it restarts the wait that canReloadFailedAD() measures.
void ADData::reloadFailedAD() {
  const std::lock_guard lock(mutex_);
  reloadSeconds_ = 0;
}

}  // namespace pelora::ad
