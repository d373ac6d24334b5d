/*
 * Keeps a strategy stocked with loaded ads by working through its placements in passes, one
 * placement per call of loadAD. startLoadAD begins a session, which either goes on step by step as
 * answers arrive, if the strategy is serial, or asks for several ads at once. Java's answers come
 * in through statusChanged, which starts the next load, reports to the statistics and ends the
 * session when nothing follows. The floor placement is loaded beside the pass. The public entries
 * hold mutex_ while the helpers run, and a failure can lead back into startLoadAD, so the mutex
 * has to be recursive.
 */
#include "source/pelora/ad/ad_strategy_cache.h"

#include <algorithm>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"

namespace pelora::ad {
namespace {

constexpr int failureLimit = 6;

}  // namespace

// --- What is needed ---

bool ADStrategyCache::checkLoadEnable() const {
  const int loading = static_cast<int>(std::ranges::count_if(caches_, &ADCache::isLoading));
  const int loaded = static_cast<int>(std::ranges::count_if(caches_, &ADCache::isAvailable));
  AD_LOG(
      "ADStrategyCache   checkLoadEnable     strategyName = %s  loadSuccCounts = %d    maxNum = %d  "
      "loadingCounts = %d ",
      name_.c_str(), loaded, maxNum_, loading);
  // A serial strategy stops at maxNum_ loaded ads, but may have more on the way if the thread
  // number is higher. With maxNum_ 2 and 3 threads, one loaded and one loading allow another load;
  // two loaded do not, and neither do one loaded and two loading.
  if (!isSerial()) return true;
  return loaded < maxNum_ && loading + loaded < std::max(maxNum_, manager_.getThreadNum(type_));
}

bool ADStrategyCache::isLoading() const { return std::ranges::any_of(caches_, &ADCache::isLoading); }

// Allows one floor ad at a time: the next has to wait until the last is neither loading nor
// available.
bool ADStrategyCache::isLoadFloorEnable() const {
  return floorPlacement_ && std::ranges::none_of(floorCaches_, [](const Ad& ad) {
           return ad->isLoading() || ad->isAvailable();
         });
}

// --- Loading ---

void ADStrategyCache::resetPlacements() { pass_ = LoadingPass(placements_, rates_, failureLimit); }

// Null has two causes, a finished pass or a placement that may not load now, so loadAD asks
// pass_.isOver() itself to tell them apart.
std::shared_ptr<Placement> ADStrategyCache::getCanLoadPlacement() {
  if (pass_.isOver()) return nullptr;
  const std::shared_ptr<Placement> next = pass_.takeNext();
  return checkPlacementCanLoad(next) ? next : nullptr;
}

int ADStrategyCache::loadAD() {
  if (!checkLoadEnable()) return LoadResult::enough;
  // The flag is used up by the first load that is allowed. Later calls continue the same pass and
  // neither restart it nor load the floor again.
  const bool isNewPass = std::exchange(newPass_, false);
  const bool loadsFloor = isNewPass && isLoadFloorEnable();
  if (isNewPass) resetPlacements();
  // A floor still to be loaded keeps an empty pass from counting as a failure.
  if (!loadsFloor && pass_.isOver()) {
    allFail();
    return LoadResult::nothingLeft;
  }

  if (const auto placement = getCanLoadPlacement()) {
    if (isNewPass) onStrategyTj(Mediation::load, strategyLoadId_, 0, 0);
    AD_LOG("ADStrategyCache  loadAD ------------------- strategyName = %s sid = %s ecpm = %d",
           placement->strategyName.c_str(), placement->sid.c_str(), placement->ecpm);
    loadAD(placement);
  }
  if (pass_.isOver()) removeInvalidCache();
  if (loadsFloor) {
    loadAD(floorPlacement_);
    AD_LOG("ADStrategyCache  loadFloor -------------------  strategyName = %s sid = %s ecpm = %d",
           floorPlacement_->strategyName.c_str(), floorPlacement_->sid.c_str(), floorPlacement_->ecpm);
  }
  return LoadResult::started;
}

int ADStrategyCache::startLoadAD(int width, int height) {
  const std::lock_guard lock(mutex_);
  const int result = loading_ ? LoadResult::sessionRuns : beginSession(width, height);
  AD_LOG("ADStrategyCache  startLoadAD   ret = %d   loading = %d ", result, loading_);
  return result;
}

int ADStrategyCache::beginSession(int width, int height) {
  onSessionChange();
  sessionCounts_ = SessionCounts{};
  loadWidth_ = width;
  loadHeight_ = height;
  loading_ = newPass_ = requestPending_ = true;
  // Raised before the first load, because answers are matched to their session by this id.
  ++strategyLoadId_;

  if (const int result = loadAD(); result != LoadResult::started) {
    // Having enough ads is a reason to stop but not an error, so it is not reported.
    if (result != LoadResult::enough) onStrategyTj(Mediation::loadError, strategyLoadId_, result, 0);
    loading_ = newPass_ = false;
    return result;
  }
  if (isSerial()) {
    const int atOnce = manager_.getThreadNum(type_);
    // One load has been started above, hence the count from 1: with 3 threads up to two more
    // follow, and the first that does not start ends the loop.
    for (int i = 1; i < atOnce && loadAD() == LoadResult::started;) ++i;
    return sessionId_;
  }
  const int atOnce = getParallelLoadCounts();
  for (int i = 1; i < atOnce; ++i) {
    AD_LOG("ADStrategyCache  startLoadAD   ret = %d   threadNum = %d    strategyType = %s", sessionId_,
           atOnce, type_.c_str());
    loadAD();
  }
  if (atOnce >= 1) loading_ = newPass_ = false;  // such a session does not hold up the next
  return sessionId_;
}

void ADStrategyCache::reLoadAD() {
  const std::lock_guard lock(mutex_);
  // Harmless to call at any time: while something is loading, or when there is enough, nothing
  // happens.
  if (isLoading() || !checkLoadEnable()) return;
  removeInvalidCache();
  newPass_ = true;
  const int result = loadAD();
  ++strategyLoadId_;
  if (result != LoadResult::enough && result != LoadResult::started)
    onStrategyTj(Mediation::loadError, strategyLoadId_, result, 0);
}

// --- Java's answers ---

void ADStrategyCache::statusChanged(ADCache* cache) {
  if (!cache) return;
  StrategyCache::statusChanged(cache);
  const std::lock_guard lock(mutex_);
  if (!getCacheByID(cache->getId())) return;  // of an earlier configuration
  const AdStatus status = cache->getStatus();
  if (status == AdStatus::timedOut || status == AdStatus::loadFailed) {
    onLoadFailed(cache, status);
  } else if (status == AdStatus::loaded) {
    // A loaded ad may make the session go on, since one may not be enough.
    onLoaded(cache);
  } else if (status == AdStatus::opening && checkLoadEnable()) {
    // An ad that opens leaves the stock. Nothing is loaded here; the flag makes the next loadAD
    // start again from the top.
    removeInvalidCache();
    newPass_ = true;
  }
}

// The order counts: the next load is started first, so that the session only counts as failed when
// there was none.
void ADStrategyCache::onLoadFailed(ADCache* cache, AdStatus status) {
  Placement& placement = *cache->placement;
  if (cache->placement != floorPlacement_) countFailure(placement);
  AD_LOG("ADStrategyCache   statusChanged  sid = %s   status = %d    failNum = %d  ", placement.sid.c_str(),
         static_cast<int>(status), placement.failNum.load());
  const int loadId = cache->owner.strategyLoadId;
  // Compared before going on, because goOnAfterFailure may begin a session and raise
  // strategyLoadId_, which would make this answer look stale.
  const bool isStale = loadId != strategyLoadId_;
  const bool hasMore = goOnAfterFailure(*cache);

  std::optional<SessionCounts>& counts = sessionCounts_;
  if (status == AdStatus::loadFailed) {
    if (counts) ++counts->failed;
    // An ad that timed out and then fails moves from one count to the other. With 3 started, 1
    // failed and 1 timed out, its late failure gives 2 and 0, so the sum stays at 2 and the
    // session is not yet lost.
    if (counts && cache->getPrevStatus() == AdStatus::timedOut) --counts->timedOut;
    requestPending_ = false;
    if (isStale || (counts && counts->started <= counts->failed + counts->timedOut))
      onStrategyTj(Mediation::loadFail, loadId, 0, manager_.getPauseTime(cache->getId()));
  } else {
    // requestPending_ is left as it is, since a late answer may still follow a timeout.
    if (counts) ++counts->timedOut;
    if (isStale || requestPending_ || (counts && counts->started <= counts->timedOut))
      onStrategyTj(Mediation::loadTimeout, loadId, 0, 0);
  }
  if (!hasMore) onLoadEnd(cache);
}

bool ADStrategyCache::goOnAfterFailure(const ADCache& cache) {
  if (cache.placement == floorPlacement_) return hasNextPlacement();
  if (isSerial()) return loadAD() == LoadResult::started;
  const auto failedWithIt = std::ranges::count_if(caches_, [&](const Ad& ad) {
    const AdStatus status = ad->getStatus();
    return ad->owner.strategyLoadId == cache.owner.strategyLoadId &&
           (status == AdStatus::loadFailed || status == AdStatus::timedOut);
  });
  // The count includes the ad that has just failed. With 3 parallel loads the third failure begins
  // a new session, which works because beginSession has already cleared loading_.
  if (failedWithIt == getParallelLoadCounts()) startLoadAD(0, 0);
  return false;
}

void ADStrategyCache::onLoaded(ADCache* cache) {
  requestPending_ = false;
  // A success wipes out earlier failures, so failNum counts failures in a row.
  cache->placement->failNum = 0;
  onStrategyTj(Mediation::loaded, cache->owner.strategyLoadId, 0, manager_.getPauseTime(cache->getId()));
  // A serial strategy goes on until checkLoadEnable says there is enough: with maxNum_ 2 and one
  // thread, the first loaded ad starts another load and the second ends the session.
  const bool hasMore = cache->placement == floorPlacement_ ? hasNextPlacement()
                                                           : isSerial() && loadAD() == LoadResult::started;
  if (!hasMore) onLoadEnd(cache);
}

}  // namespace pelora::ad
