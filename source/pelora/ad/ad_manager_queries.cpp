// What the game and Java may ask about positions, ads and limits.

#include <algorithm>
#include <cstdlib>

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/file_utils.h"

namespace pelora::ad {
namespace {

// With startLv 3, lvInterval 2 and endLv 9, the levels 3, 5, 7 and 9 are allowed, but not 4 or 11.
// A start or an interval below 1 switches the rule off, which also keeps the modulo from dividing
// by zero. An endLv below 1 means there is no last level.
bool allowsLevel(const ADPosition::limit& limits, int level) {
  if (limits.startLv < 1 || limits.lvInterval < 1) return true;
  if (level < limits.startLv || (limits.endLv >= 1 && level > limits.endLv)) return false;
  return (level - limits.startLv) % limits.lvInterval == 0;
}

// Goes by the strategy's name, not by the position's type. "minivideo" contains "video" and needs
// its own exception: "video_rate" covers the screen, "minivideo_rate" does not.
bool coversScreen(const std::string& strategy) {
  return contains(strategy, "plaque") || contains(strategy, "splash") ||
         (contains(strategy, "video") && !contains(strategy, "minivideo"));
}

}  // namespace

// --- Whether one may open ---

bool ADManagerImpl::isAdReady(Text position) {
  // The position "banner" counts as ready without a loaded ad. The random draw and the gap between
  // full-screen ads are not asked here, so openAD may still refuse a position that was reported as
  // ready.
  return !isAdLimit(position) && (position == "banner" || getReadyCaches(getADPosition(position)));
}

// An unknown position counts as limited, "banner" included. The exemption for "banner" applies
// after that, to the delay and to the limit on its type.
bool ADManagerImpl::isAdLimit(Text name) const {
  const auto position = getADPosition(name);
  if (!position || !position->levelLimits) return true;
  return name != "banner" && (isPositionLimit(position) || data_.isLimited(position->type));
}

// Holds a position back until delaySecond seconds after the stored launch time, which is in
// milliseconds. With a launch at 1000000 and a delay of 60, it is limited up to and including
// 1060000 and free from 1060001. Text without a number reads as 0, which lies far enough back for
// ordinary delays. The product is taken in 64 bits, as 32 would overflow from 2147484 seconds on.
bool ADManagerImpl::isPositionLimit(const std::shared_ptr<ADPosition>& position) const {
  if (!position || !position->levelLimits) return true;
  FileUtils& files = *FileUtils::getInstance();
  const std::string stored = files.getStringFromFile(files.getWritablePath() + "launch_time.txt");
  const int64_t firstLaunch = std::strtoll(stored.c_str(), nullptr, 10);
  return firstLaunch >= engine::wallMillis() - int64_t{1000} * position->levelLimits->delaySecond;
}

// A negative level skips the level rule and leaves the decision to isAdReady, which also turns
// down unknown positions.
bool ADManagerImpl::isAdBeOpenInLevel(Text name, int level) {
  const auto position = getADPosition(name);
  if (level >= 0 && position && position->levelLimits && !allowsLevel(*position->levelLimits, level))
    return false;
  return isAdReady(name);
}

// --- Whether one is open ---

bool ADManagerImpl::isAdOpen(Text position) const {
  const auto strategy = getStrategyCacheByPosition(position);
  return strategy && strategy->getOpenStatusCache(position);
}

bool ADManagerImpl::isAdOpened() const {
  return std::ranges::any_of(strategyCaches(), [](const auto& entry) {
    return coversScreen(entry.first) && entry.second->getOpenStatusCache();
  });
}

// Keeps the wake-up ad from covering another full-screen ad or opening on top of itself.
bool ADManagerImpl::isAwakenADSuitable() const { return !isAdOpened() && !isAdOpen(wakeUpPosition); }

// --- Lookups ---

bool ADManagerImpl::isAdPositionExist(Text position) const {
  // Being in the configuration is not enough: a strategy without a usable placement is never made,
  // and its positions then count as absent.
  return getStrategyCacheByPosition(position) != nullptr;
}

// The type "video" exists if there is a strategy "video_rate" or "video_waterfall".
bool ADManagerImpl::isAdTypeExist(Text type) const {
  return strategyCache(type + "_rate") || strategyCache(type + "_waterfall");
}

std::shared_ptr<ADPosition> ADManagerImpl::getADPosition(Text name) const {
  const auto config = currentConfig();
  return config ? config->getPositionByName(name) : nullptr;
}

std::shared_ptr<StrategyCache> ADManagerImpl::getStrategyCacheByPosition(Text name) const {
  const auto position = getADPosition(name);
  const auto strategy = position ? strategyCache(position->strategy) : nullptr;
  if (strategy)
    AD_LOG("ADManagerImpl    getStrategyCacheByPosition   position->strategy = %s ",
           position->strategy.c_str());
  return strategy;
}

// Shared by getReadyCaches and getOpenStatusCache, so the log speaks of getReadyCaches in both
// cases.
std::shared_ptr<StrategyCache> ADManagerImpl::strategyCacheOrLog(
    const std::shared_ptr<ADPosition>& position) const {
  if (!position) {
    AD_LOG(" getReadyCaches  position is null ");
    return nullptr;
  }
  const auto strategy = strategyCache(position->strategy);
  if (!strategy)
    AD_LOG("getReadyCaches  no strategy in this config .strategy is %s ", position->strategy.c_str());
  return strategy;
}

ADManagerImpl::Ad ADManagerImpl::getReadyCaches(const std::shared_ptr<ADPosition>& position) {
  const auto strategy = strategyCacheOrLog(position);
  return strategy ? strategy->getReadyItem() : nullptr;
}

// The position merely selects the strategy. The ad returned may have been opened for another
// position of the same strategy.
ADManagerImpl::Ad ADManagerImpl::getOpenStatusCache(Text position) const {
  if (!currentConfig()) {
    AD_LOG(" m_adConfigCurrent  is null ");
    return nullptr;
  }
  const auto strategy = strategyCacheOrLog(getADPosition(position));
  return strategy ? strategy->getOpenStatusCache() : nullptr;
}

// `test` runs while mutex_ is held, so it should look at the ad alone and not call manager methods
// that lock.
ADManagerImpl::Ad ADManagerImpl::findOpenedCache(const std::function<bool(const Ad&)>& test) const {
  const std::lock_guard lock(mutex_);
  const auto found = std::ranges::find_if(openedCaches_, test);
  return found == openedCaches_.end() ? nullptr : *found;
}

// Looks through openedCaches_ last, so that reports on an ad that outlived its configuration still
// find it.
ADManagerImpl::Ad ADManagerImpl::getADCacheByID(int id) const {
  for (const auto& [name, strategy] : strategyCaches()) {
    if (const Ad ad = strategy->getCacheByID(id)) return ad;
  }
  return findOpenedCache([id](const Ad& ad) { return ad->getId() == id; });
}

// "default" stands both for an unknown id and for an ad that has not been given a position yet.
std::string ADManagerImpl::getPositionName(int id) const {
  const Ad ad = getADCacheByID(id);
  const std::string name = ad ? ad->getPositionName() : "";
  return name.empty() ? "default" : name;
}

std::string ADManagerImpl::getPositionType(Text name) const {
  const auto position = getADPosition(name);
  return position ? position->type : "";
}

std::string ADManagerImpl::getStrategyName(Text name) const {
  const auto position = getADPosition(name);
  return position ? position->strategy : "";
}

std::string ADManagerImpl::getAPICode(Text position) const {
  const auto strategy = getStrategyCacheByPosition(position);
  if (!strategy) return "";
  std::vector<std::string> codes;
  std::vector<int> rates;
  // Codes and rates are collected in step, so an index drawn from the rates fits the codes. A
  // placement beyond the end of the rates counts with 0.
  for (size_t i = 0; i < strategy->placements().size(); ++i) {
    const Placement& placement = *strategy->placements()[i];
    if (placement.name != ownSourceName) continue;
    codes.push_back(placement.code);
    rates.push_back(i < strategy->rates().size() ? strategy->rates()[i] : 0);
  }
  if (codes.empty()) return "";
  // A waterfall was sorted by ecpm when it was made, so its first code is taken; other strategies
  // draw one by rate.
  return contains(strategy->name(), "waterfall") ? codes.front() : codes[getRandIndex(rates)];
}

// --- Limits ---

int ADManagerImpl::getVideoLimitOpenNum() const { return currentConfig() ? data_.getLimitNum("video") : 0; }

int ADManagerImpl::getBannerUpdateTime() const {
  const auto config = currentConfig();
  return config ? config->limit.getLimitTimes("banner") : 0;
}

int ADManagerImpl::getIconUpdateTime() const {
  const auto config = currentConfig();
  return config ? config->limit.getLimitTimes("icon") : 0;
}

int ADManagerImpl::getTimeoutTimes(Text type) const { return limits()->getTimeoutTime(type); }
int ADManagerImpl::getPreloadNum(Text type) const { return limits()->getPreloadNum(type); }
int ADManagerImpl::getThreadNum(Text type) const { return limits()->getThreadNum(type); }
std::string ADManagerImpl::getVideoTitle() const { return limits()->videoTitle; }

// The pointer leads to the limit inside the configuration but shares ownership of the whole, so a
// change on another thread cannot free it while it is read. Without a configuration a default
// CfgLimit is given, which spares the callers a null test.
std::shared_ptr<const CfgLimit> ADManagerImpl::limits() const {
  const auto config = currentConfig();
  return config ? std::shared_ptr<const CfgLimit>(config, &config->limit)
                : std::make_shared<const CfgLimit>();
}

}  // namespace pelora::ad
