/*
 * Holds the ads of one strategy and the rules shared by its kinds: which ad is ready, how many
 * loads may run, when ads expire and when an icon is replaced. setPlacements() comes first, since
 * the rest relies on the strategy, type and order it sets. loadAD() lists a new ad and then has
 * the manager load it; the first result ends the session through onLoadEnd(). Floor ads sit in a
 * list of their own and serve as a last resort. Calls to the manager that could call back are
 * noted with later() while mutex_ is held, and run after its release.
 */
#include "source/pelora/ad/strategy_cache.h"

#include <algorithm>
#include <atomic>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/random.h"
#include "source/pelora/track/track_manager.h"

namespace pelora::ad {
namespace {

// In milliseconds, like the clock that getElapsedRealtime() is compared with here.
constexpr int64_t minute = 60'000;
constexpr int64_t keptAfterEnd = 20 * minute;
constexpr int64_t longestLife = 30 * minute;
constexpr int64_t failuresForgivenAfter = 30 * minute;
constexpr int64_t longestReportedLoad = 10 * minute;

std::atomic<unsigned> strategiesMade = 0;
// Shared by all strategies, so that a session id also tells whose session it is.
std::atomic<int> lastSessionId = 0;

bool endedLongAgo(const ADCache& ad, int64_t now) {
  const AdStatus status = ad.getStatus();
  return (status == AdStatus::closed || status == AdStatus::loadFailed) &&
         now - ad.getEndTime() > keptAfterEnd;
}

// An ad on screen counts from its opening, or the player would watch it and get nothing.
bool isExpired(const ADCache& ad, int64_t now) {
  const bool isOnScreen = ad.isOpen() || ad.getStatus() == AdStatus::closing;
  return endedLongAgo(ad, now) ||
         now - (isOnScreen ? ad.getOpeningTime() : ad.getLoadingTime()) > longestLife;
}

}  // namespace

// The first strategy gets 1000000, the second 2000000, and so on.
StrategyCache::StrategyCache(ADManagerImpl& manager)
    : manager_(manager), strategyLoadId_(static_cast<int>(++strategiesMade * 1'000'000)) {}

void StrategyCache::setPlacements(Placements placements, std::shared_ptr<ADStrategy> strategy) {
  placements_ = std::move(placements);
  strategy_ = std::move(strategy);
  name_ = strategy_->name;
  rates_ = strategy_->rates;
  // Sorting is only for strategies without rates: rates belong to placements by index, and a new
  // order would pair them wrongly.
  if (rates_.empty()) {
    sortByEcpm(placements_);
    if (strategy_->getFloorFlag() != 0 && !placements_.empty()) takeFloorPlacement();
  }
  // The part before the first underscore; a name without one is taken whole, as find() then gives
  // npos.
  type_ = name_.substr(0, name_.find('_'));
  // From here on these two share the icon's preload number, timeout and timed replacement.
  if (type_ == "minivideo" || type_ == "bxmmsg") type_ = "icon";
  maxNum_ = placements_.size() <= 1 ? 1 : manager_.getPreloadNum(type_);
  AD_LOG(
      " setPlacements  -------------------   strategyName = %s  size = %d    rates.size = %d  floor_sid =%s "
      ",maxNum = %d",
      name_.c_str(), static_cast<int>(placements_.size()), static_cast<int>(rates_.size()),
      floorPlacement_ ? floorPlacement_->sid.c_str() : "", maxNum_);
}

// One of the cheapest, unless all pay the same.
void StrategyCache::takeFloorPlacement() {
  // The list is sorted by now, so the last placement is one of the cheapest.
  const auto cheapest = std::ranges::count(placements_, placements_.back()->ecpm, &Placement::ecpm);
  if (cheapest == std::ssize(placements_)) return;
  // Prices 50, 20, 20 count two cheapest, and the draw of 0 or 1 steps back from the end to either
  // of them. The chosen one leaves placements_, so it takes no part in the normal walk.
  const auto chosen = placements_.end() - 1 - randomBelow(static_cast<int>(cheapest));
  floorPlacement_ = *chosen;
  placements_.erase(chosen);
}

// --- Lookups ---

StrategyCache::Ads StrategyCache::caches() {
  const std::lock_guard lock(mutex_);
  return caches_;
}

// Runs the test under the lock and looks at the floor ads last.
StrategyCache::Ad StrategyCache::find(const AdTest& test) {
  const std::lock_guard lock(mutex_);
  for (const Ads* list : {&caches_, &floorCaches_}) {
    for (const Ad& ad : *list) {
      if (test(*ad)) return ad;
    }
  }
  return nullptr;
}

StrategyCache::Ad StrategyCache::getCacheByID(int id) {
  return find([id](const ADCache& ad) { return ad.getId() == id; });
}

StrategyCache::Ad StrategyCache::getOpenedCache(const std::string&) {
  return find([](const ADCache& ad) { return ad.getStatus() == AdStatus::opened; });
}

StrategyCache::Ad StrategyCache::getOpenStatusCache(const std::string& position) {
  return find([&](const ADCache& ad) { return ad.isOpen() && ad.getPositionName() == position; });
}

StrategyCache::Ad StrategyCache::getOpenStatusCache() { return find(&ADCache::isOpen); }

// Unlike getReadyItem() it also counts ads that are open, and it leaves out floor ads. On a tie
// the earlier one stays.
StrategyCache::Ad StrategyCache::getOptimalCache() {
  const std::lock_guard lock(mutex_);
  const auto worth =
      strategy_->getAdLoadType() == LoadType::byPriority ? &Placement::priority : &Placement::ecpm;
  Ad best;
  for (const Ad& ad : caches_) {
    if (ad->getStatus() != AdStatus::loaded && !ad->isOpen()) continue;
    if (!best || (*ad->placement).*worth > (*best->placement).*worth) best = ad;
  }
  return best;
}

StrategyCache::Ad StrategyCache::getReadyItem() {
  const std::lock_guard lock(mutex_);
  const bool isByRate = contains(name_, "rate") && !contains(name_, "waterfall");
  const Ad ready = isByRate ? readyItemByRate() : bestPaidReadyItem();
  AD_LOG("StrategyCache ---   getReadyItem  strategyName = %s , ret = %d", name_.c_str(), !ready);
  return ready;
}

StrategyCache::Ad StrategyCache::bestPaidReadyItem() {
  Ad best;
  for (const Ad& ad : caches_) {
    if (!ad->isAvailable()) continue;
    const int ecpm = ad->placement->ecpm;
    // Each ad of equal price replaces the one before it in about half the cases. Of three equal
    // ads the last is thus chosen about half the time, the first two a quarter each.
    if (!best || ecpm > best->placement->ecpm || (ecpm == best->placement->ecpm && randomBelow(100) >= 50))
      best = ad;
  }
  if (best) return best;
  const auto floor = std::ranges::find_if(floorCaches_, &ADCache::isAvailable);
  return floor == floorCaches_.end() ? nullptr : *floor;
}

// Unlike in getRandIndex(), the draw starts at 0.
StrategyCache::Ad StrategyCache::readyItemByRate() {
  // One entry for each available ad, so two ads of the same placement bring its rate in twice.
  std::vector<std::pair<Ad, int>> entries;
  int64_t sum = 0;
  for (const Ad& ad : caches_) {
    if (!ad->isAvailable()) continue;
    for (size_t i = 0; i < std::min(placements_.size(), rates_.size()); ++i) {
      if (placements_[i]->sid != ad->placement->sid) continue;
      entries.emplace_back(ad, rates_[i]);
      sum += rates_[i];
    }
  }
  // Also keeps the modulo below from dividing by zero.
  if (sum < 1) return nullptr;

  const int draw = static_cast<int>(randomNumber() % sum);
  int64_t total = 0;
  for (const auto& [ad, rate] : entries) {
    total += rate;
    AD_LOG("StrategyCache ---   getReadyItem  strategyName = %s , totalNum = %d  randomNum = %d ",
           name_.c_str(), static_cast<int>(total), draw);
    if (total < draw) continue;
    AD_LOG("StrategyCache ---   getReadyItem  strategyName = %s , totalNum = %d   sid = %s", name_.c_str(),
           static_cast<int>(total), ad->placement->sid.c_str());
    return ad;
  }
  return nullptr;
}

// --- Loading ---

void StrategyCache::setLoadPositionName(std::string position) {
  const std::lock_guard lock(mutex_);
  loadPositionName_ = std::move(position);
}

int StrategyCache::getParallelLoadCounts() {
  const LoadType type = strategy_->getAdLoadType();
  if (type == LoadType::serial) return 1;
  if (type == LoadType::fixedCount) return strategy_->getThreadNum();
  const std::lock_guard lock(mutex_);
  const int count = type == LoadType::byEcpm       ? countOfSameEcpm()
                    : type == LoadType::byPriority ? countOfSamePriority()
                                                   : 0;
  AD_LOG("ADStrategyCache  loadCounts -------------------  %s = %d", name_.c_str(), count);
  return count;
}

// As many as share the price of the pass's next placement. A base of 0 is none yet.
int StrategyCache::countOfSameEcpm() const {
  // With prices 50, 50, 30 the count is 2 while a 50 is next in the pass, and 1 once only the 30
  // is left.
  int base = pass_.isOver() ? 0 : pass_.placements().front()->ecpm;
  int count = 0;
  for (const auto& placement : placements_) {
    if (base == 0) base = placement->ecpm;
    if (placement->ecpm == base) ++count;
  }
  return count;
}

// Begins at the highest priority of the pass; a lower one starts the count anew.
int StrategyCache::countOfSamePriority() const {
  int base = pass_.isOver()
                 ? 0
                 : (*std::ranges::max_element(pass_.placements(), {}, &Placement::priority))->priority;
  int count = 0;
  for (const auto& placement : placements_) {
    if (base != 0 && placement->priority > base) continue;
    count = base == 0 || placement->priority == base ? count + 1 : 1;
    base = placement->priority;
  }
  return count;
}

// Loading goes on freely while nothing is ready. After that, a placement must be worth more than
// the best ad at hand: with a 30 loaded, a 50 may load but another 30 may not. Serial strategies
// skip this test.
bool StrategyCache::checkPlacementCanLoad(const std::shared_ptr<Placement>& placement) {
  if (!placement) return false;
  const LoadType type = strategy_->getAdLoadType();
  if (type == LoadType::serial || !getReadyItem()) return true;
  const Ad best = getOptimalCache();
  // A ready floor ad is not among those getOptimalCache() weighs, so it alone does not hold back a
  // load.
  if (!best) return true;
  AD_LOG("ADStrategyCache  CanLoad -------------------  ecpm  = %d  %d ", best->placement->ecpm,
         placement->ecpm);
  if (type == LoadType::byPriority) return placement->priority > best->placement->priority;
  return (type == LoadType::fixedCount || type == LoadType::byEcpm) &&
         placement->ecpm > best->placement->ecpm;
}

// Must be called with mutex_ held, as it changes the lists and uses later(). The ad is listed
// before the manager hears of it, so that an answer that comes at once can find it by its id.
void StrategyCache::loadAD(const std::shared_ptr<Placement>& placement) {
  if (!placement) return AD_LOG(" StrategyCache   loadAD  placement  is null  ");
  const auto ad = std::make_shared<ADCache>(
      placement, ADCache::Owner{&manager_, name_, type_, strategyLoadId_, sessionId_});
  ad->setPositionName(loadPositionName_);
  ad->setSize(loadWidth_, loadHeight_);
  (placement == floorPlacement_ ? floorCaches_ : caches_).push_back(ad);
  if (sessionCounts_) ++sessionCounts_->started;
  // Capturing the shared pointer keeps the ad alive even if it is dropped from its list before the
  // call.
  mutex_.later([this, ad] {
    ad->setStatusLoading();
    AD_LOG(" StrategyCache   loadAD  placement  is  startegyName =  %s type = %s",
           ad->placement->name.c_str(), ad->placement->type.c_str());
    manager_.loadAdOnPlatform(ad.get());
  });
}

void StrategyCache::onSessionChange() {
  sessionId_ = ++lastSessionId;
  sessionIsOpen_ = true;
}

void StrategyCache::onLoadEnd(ADCache* cache) {
  // The exchange lets only the first result of a session through; later ones are just logged.
  if (std::exchange(sessionIsOpen_, false)) {
    loading_ = false;
    // The id is copied now, because a new session may have begun by the time the call is made.
    mutex_.later([this, session = sessionId_, ad = cache->shared_from_this()] {
      manager_.onLoadEnd(session, ad.get());
    });
  }
  AD_LOG("StrategyCache  onLoadEnd  %s    loading = %d sessionid = %d", cache->owner.strategyName.c_str(),
         loading_, sessionId_);
}

// --- Failures and age ---

void StrategyCache::countFailure(Placement& placement) {
  constexpr const char* neverGivenUp = "Dorvan";
  // Placements of this name keep their count, so failures noted here do not bring them to a limit.
  if (placement.name != neverGivenUp) ++placement.failNum;
}

void StrategyCache::allFail() {
  // Only the first call sets the time. Further failures do not push back the moment at which
  // checkReset() forgives them.
  if (!allFailTime_) allFailTime_ = manager_.getElapsedRealtime();
}

void StrategyCache::checkReset() {
  const std::lock_guard lock(mutex_);
  if (!allFailTime_ || manager_.getElapsedRealtime() - *allFailTime_ < failuresForgivenAfter) return;
  AD_LOG("StrategyCache  checkReset ");
  allFailTime_.reset();
  for (const auto& placement : placements_) placement->failNum = 0;
}

void StrategyCache::checkTimeOut() {
  // The timeout is in seconds: at 100000 ms with a timeout of 30, ads that began loading at 70000
  // or earlier are late.
  const int64_t startedBy = manager_.getElapsedRealtime() - int64_t{1000} * manager_.getTimeoutTimes(type_);
  const Ad late = find([&](const ADCache& ad) {
    return ad.getStatus() == AdStatus::loading && ad.getLoadingTime() <= startedBy;
  });
  // find() has let go of its lock by now, so the status change runs without it unless the caller
  // holds it. One ad is handled per call; others that are late wait for the next.
  if (late) late->setStatusTimeout();
}

// Expects mutex_ to be held. Ads that are loading or open stay, whatever their age, and nothing is
// told to the platform.
void StrategyCache::removeInvalidCache() {
  const int64_t now = manager_.getElapsedRealtime();
  const auto removeFrom = [now](Ads& list, int64_t life) {
    std::erase_if(list, [&](const Ad& ad) {
      return endedLongAgo(*ad, now) ||
             (ad->getStatus() == AdStatus::loaded && now - ad->getLoadingTime() > life);
    });
  };
  // The strategy sets this life in minutes, while floor ads get the fixed 30.
  removeFrom(caches_, strategy_->getWaterfallInvalidTimes() * minute);
  removeFrom(floorCaches_, longestLife);
}

// Stricter than removeInvalidCache(): the 30 minutes apply in any status, and each ad removed is
// also discarded on the platform.
void StrategyCache::checkInvalidCache(bool reload) {
  const int64_t now = manager_.getElapsedRealtime();
  const std::lock_guard lock(mutex_);
  size_t removed = 0;
  for (Ads* list : {&caches_, &floorCaches_}) {
    removed += std::erase_if(*list, [&](const Ad& ad) {
      if (!isExpired(*ad, now)) return false;
      // The capture holds the ad after it has left the list, until the platform has been told.
      mutex_.later([this, ad] { manager_.discardAdOnPlatform(ad.get()); });
      return true;
    });
  }
  if (removed == 0 || !reload) return;
  // Set before loadAD(), which is the subclass's own and may begin with a fresh walk.
  newPass_ = true;
  loadAD();
}

// --- Statistics ---

void StrategyCache::onStrategyTj(Mediation event, int loadId, int err, int pauseMs) {
  // Indexed by the value of the event, so this list and Mediation must keep the same order.
  constexpr const char* endings[] = {"load", "loaded", "loadfail", "loadtimeout", "loaderror"};
  const std::string name = "ad_" + type_ + "_mediation_" + endings[static_cast<int>(event)];
  track::TrackManager::Attributes attributes{{"event_name", name}, {"strategy_name", name_}};
  if (event == Mediation::load) {
    loadStartTimes_.emplace(loadId, manager_.getElapsedRealtime());
  } else if (event == Mediation::loadError) {
    attributes["err"] = std::to_string(err);
  } else {
    const auto start = loadStartTimes_.find(loadId);
    // Without a known start there is no duration, and the event is not reported.
    if (start == loadStartTimes_.end()) return;
    // Started at 5000, ended at 65000 with a pause of 10000, this gives 50000. A negative pause
    // counts as none.
    const int64_t duration = manager_.getElapsedRealtime() - start->second - std::max(pauseMs, 0);
    // A negative result is reported as the full ten minutes, the same as one that is too long.
    attributes["duration"] =
        std::to_string(duration < 0 ? longestReportedLoad : std::min(duration, longestReportedLoad));
    if (event != Mediation::loadTimeout) loadStartTimes_.erase(start);  // a late answer may still follow that
  }
  mutex_.later([name, attributes, pauseMs] {
    AD_LOG(" onStrategyTj ------------------------- event_name = %s ", name.c_str());
    for (const auto& [key, value] : attributes)
      logWithTag("ZKTJ", " onStrategyTj map    %s = %s", key.c_str(), value.c_str());
    AD_LOG(" onStrategyTj =========================   subT =  %d", pauseMs);
    track::TrackManager::event(name, attributes);
  });
}

// --- Icons: each is replaced by the next after a while ---

void StrategyCache::statusChanged(ADCache* cache) {
  if (type_ != "icon") return;
  const std::lock_guard lock(mutex_);
  const AdStatus status = cache->getStatus();
  if (status == AdStatus::opened) {
    iconSubTime_ = 0;
    // Held weakly, so that the strategy's lists decide how long the ad lives and not this
    // reference.
    iconCache_ = cache->weak_from_this();
  } else if (status == AdStatus::closing) {
    iconSubTime_ = -1;
  } else if (status == AdStatus::closed) {
    iconSubTime_ = -1;
    // Taken out whether or not a new icon follows, so a second closing finds nothing to replace.
    const Ad icon = std::exchange(iconCache_, {}).lock();
    // Only checkAndUpdate() asks for a refresh; an icon closed for another reason is not followed
    // by a new one.
    if (!iconRefresh_ || !icon) return;
    iconRefresh_ = false;
    mutex_.later([this, icon] { openNextIcon(*icon); });
  }
}

void StrategyCache::openNextIcon(const ADCache& closed) {
  // The next icon takes the place and size of the closed one; a value that was not given counts as
  // 0.
  const int width = closed.getParamsValue("width", 0), height = closed.getParamsValue("height", 0);
  manager_.openAD(closed.getPositionName(),
                  {width, height, closed.getParamsValue("x", 0), closed.getParamsValue("y", 0)});
  // Makes up for the ad that has just been used.
  startLoadAD(width, height);
}

void StrategyCache::checkAndUpdate(int seconds) {
  const std::lock_guard lock(mutex_);
  // Negative means that no icon is on screen, or that it is already closing.
  if (iconSubTime_ < 0) return;
  iconSubTime_ += seconds;
  const int updateTime = manager_.getIconUpdateTime();
  const Ad icon = iconCache_.lock();
  // The count is kept when no ad is ready, so the swap happens on the first tick that finds one.
  if (updateTime < 1 || iconSubTime_ < updateTime || !icon || !getReadyItem()) return;
  AD_LOG(" checkAndUpdate  ------ strategyName = %s     iconUpdateTime = %d   iconSubTime = %d ",
         name_.c_str(), updateTime, iconSubTime_);
  // Starts over at once, so that the next tick does not ask for the same closing again.
  iconSubTime_ = 0;
  // Must be set before the closing is carried out, since statusChanged() reads it when the icon
  // has closed.
  iconRefresh_ = true;
  mutex_.later([this, icon] { manager_.closeAD(icon->getPositionName()); });
}

}  // namespace pelora::ad
