/*
 * Loads an ad for each banner placement that has not failed too often and swaps the banner on
 * screen for a fresh one. startLoadAD() opens a session and starts the loads, while newPass_ puts
 * off building the walk until getReadyItem() needs it. checkAndUpdate() adds up the seconds since
 * openedBanner() and has the manager reopen when they suffice; openResult() moves on to the next
 * loaded ad when an opening fails.
 */
#include "source/pelora/ad/banner_strategy_cache.h"

#include <algorithm>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"

namespace pelora::ad {
namespace {

constexpr int failureLimit = 10;          // of openings; failed loads count nothing here
constexpr const char* banner = "banner";  // the position and the open type

}  // namespace

// --- Loading ---

int BannerStrategyCache::startLoadAD(int, int) {
  const std::lock_guard lock(mutex_);
  onSessionChange();
  newPass_ = true;
  return loadAD() == LoadResult::started ? sessionId_ : LoadResult::enough;
}

// Starts loads for all placements that lack an ad, with no cap on how many run in parallel.
// Outdated ads are dropped first, or they would still count as ready and block their placement.
int BannerStrategyCache::loadAD() {
  removeInvalidCache();
  int result = 0;
  for (const auto& placement : placements_) {
    if (placement->failNum >= failureLimit || checkPlacementIsReady(placement)) continue;
    loadAD(placement);
    result = LoadResult::started;
  }
  return result;
}

bool BannerStrategyCache::checkPlacementIsReady(const std::shared_ptr<Placement>& placement) const {
  return std::ranges::any_of(caches_, [&](const Ad& ad) {
    return ad->placement == placement && (ad->isLoading() || ad->getStatus() == AdStatus::loaded);
  });
}

// --- Which one is shown ---

void BannerStrategyCache::resetPlacements() {
  // Cleared here, so the walk is rebuilt once per request and not at every getReadyItem().
  newPass_ = false;
  removeInvalidCache();
  pass_ = LoadingPass(placements_, rates_, failureLimit);
}

StrategyCache::Ad BannerStrategyCache::getReadyItem() {
  const std::lock_guard lock(mutex_);
  if (newPass_) resetPlacements();
  const Ad ready = StrategyCache::getReadyItem();
  return ready ? ready : getNextReadyItem();
}

// Placements without a loaded ad are used up on the way, so repeated calls reach the end of the
// pass.
StrategyCache::Ad BannerStrategyCache::getNextReadyItem() {
  AD_LOG("BannerStrategyCache  getReadyCaches  loadPlacements size = %d , placements.size = %d",
         static_cast<int>(pass_.placements().size()), static_cast<int>(placements_.size()));
  while (!pass_.isOver()) {
    const std::shared_ptr<Placement> placement = pass_.takeNext();
    const auto found = std::ranges::find_if(caches_, [&](const Ad& ad) {
      return ad->placement->sid == placement->sid && ad->getStatus() == AdStatus::loaded;
    });
    if (found == caches_.end()) continue;
    // Copied before loadAD(), which appends to caches_ and may leave the iterator dangling.
    const Ad ready = *found;
    loadAD(placement);
    return ready;
  }
  return nullptr;
}

// --- Events ---

void BannerStrategyCache::statusChanged(ADCache* cache) {
  if (!cache) return;
  StrategyCache::statusChanged(cache);
  const std::lock_guard lock(mutex_);
  const AdStatus status = cache->getStatus();
  AD_LOG("BannerStrategyCache  statusChanged   getStatus= %d ", static_cast<int>(status));
  if (status == AdStatus::opening) openedBanner();
  if (status == AdStatus::timedOut || status == AdStatus::loaded || status == AdStatus::loadFailed)
    onLoadEnd(cache);
  if (status == AdStatus::loaded && cache->placement->type == "msg" && updateBanner_ && !openResultOk_)
    mutex_.later([this] { manager_.openAD(banner); });
}

void BannerStrategyCache::openResult(ADCache* cache, int result) {
  if (!cache || !cache->placement) return;
  const std::lock_guard lock(mutex_);
  if (result == OpenResult::shown) {
    openResultOk_ = true;
    cache->placement->failNum = 0;
    resetPlacements();
  } else if (result == OpenResult::failed) {
    // Ten of these without a success in between and loadAD() passes the placement over.
    countFailure(*cache->placement);
    if (!updateBanner_ || !openNextInPlaceOf(*cache)) resetPlacements();
  }
}

bool BannerStrategyCache::openNextInPlaceOf(const ADCache& failed) {
  // Taken out of the pass first, or the walk could pick the placement that has just failed.
  const int index = pass_.remove(failed.placement);
  AD_LOG("BannerStrategyCache  OpenFail   111    loadPlacements size = %d   tempIndex = %d",
         static_cast<int>(pass_.placements().size()), index);
  const Ad next = getNextReadyItem();
  const auto position = manager_.getADPosition(banner);
  if (!next || !position) return false;
  next->setPositionName(banner);
  next->setOpenType(banner);
  next->setOpenParam(0, 0, 0, 0, 0, 0, position->getSubStyle());
  // The captured pointer keeps the ad alive until the call is made.
  mutex_.later([this, next] { manager_.openADByCache(next.get()); });
  return true;
}

void BannerStrategyCache::openedBanner() {
  const std::lock_guard lock(mutex_);
  openResultOk_ = false;
  bannerSeconds_ = 0;
  updateBanner_ = true;
  showedBanner_ = true;
}

void BannerStrategyCache::checkAndUpdate(int seconds) {
  {
    // The scope ends before the manager is called, so no lock is held while the banner is
    // reopened.
    const std::lock_guard lock(mutex_);
    if (!updateBanner_) return;
    // With an update time of 30 and ticks of 10, the third tick reopens. If no ad is ready the
    // count keeps growing, and the next tick tries again.
    bannerSeconds_ += seconds;
    const int updateTime = manager_.getBannerUpdateTime();
    if (updateTime < 1 || bannerSeconds_ < updateTime || !getReadyItem()) return;
  }
  // While this is set, closeAD() leaves showedBanner_ alone, so replacing the banner does not look
  // like the game closing it.
  delayOpen_ = true;
  openAndRestock();
  delayOpen_ = false;
}

void BannerStrategyCache::openAndRestock() {
  manager_.openAD(banner);
  startLoadAD(0, 0);
}

void BannerStrategyCache::closeAD() {
  const std::lock_guard lock(mutex_);
  updateBanner_ = false;
  bannerSeconds_ = 0;
  if (!delayOpen_) showedBanner_ = false;
  AD_LOG("BannerStrategyCache   closeAD   delayOpen = %d  showedBanner = %d", delayOpen_.load(),
         showedBanner_.load());
}

void BannerStrategyCache::cancleUpdateBanner() {
  const std::lock_guard lock(mutex_);
  updateBanner_ = false;
}

void BannerStrategyCache::msgADChangeStatus(AdStatus status) {
  if (showedBanner_ && status == AdStatus::opened) {
    manager_.closeAD(banner);
    // Set after the call, because closeAD() clears it when delayOpen_ is off.
    showedBanner_ = true;  // it is to come back
  } else if (showedBanner_ && status == AdStatus::closed) {
    openAndRestock();
  }
  AD_LOG("BannerStrategyCache   msgADChangeStatus   delayOpen = %d  showedBanner = %d", delayOpen_.load(),
         showedBanner_.load());
}

}  // namespace pelora::ad
