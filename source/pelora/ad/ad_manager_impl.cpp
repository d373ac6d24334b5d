/*
 * Drives the ad engine's timer, passes ad events on and holds the game's callbacks and settings.
 * init() starts a thread that calls tick() once a second, where strategies time out, reload and
 * replace their ads. An event goes to the strategy that owns the ad and to the game's listeners.
 * Shared maps are read or copied under mutex_, and strategies and listeners are called after it is
 * released, so they may call back into the engine.
 */
#include "source/pelora/ad/ad_manager_impl.h"

#include <algorithm>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/thread_pool.h"

namespace pelora::ad {
namespace {

constexpr int ticksInBlock = 30;

constexpr const char* bannerTypeKey = "BannerType";
constexpr const char* verticalKey = "BannerVAlignment";
constexpr const char* horizontalKey = "BannerHAlignment";

}  // namespace

void ADManagerImpl::init() {
  if (inited_.exchange(true)) return;
  data_.init();
  // The timer starts before the platform is connected and keeps running if that fails; until
  // strategies exist it has none to visit.
  updateTimes();
  if (connectPlatform()) initConfig();
}

// --- The timer. Banners neither time out nor expire. ---

void ADManagerImpl::updateTimes() {
  runInThread([this] {
    while (sleepFor(std::chrono::seconds(1))) tick();
  });
}

// An active status of 0 stops the replacing of ads below, but not the timeouts or the reloading of
// failed ones.
void ADManagerImpl::tick() {
  data_.updateTime(1, activeStatus_ != 0);
  // strategyCaches() returns a copy, so a new configuration can swap the strategies during the
  // loop without breaking it.
  for (const auto& [name, strategy] : strategyCaches()) {
    if (!contains(name, "banner")) strategy->checkTimeOut();
  }
  // With the flag off, canReloadFailedAD() is not even asked.
  const bool reloads = autoCheckFlag_ && data_.canReloadFailedAD();
  if (reloads) reloadAllFailedAD();
  if (activeStatus_ != 0 && autoCheckFlag_) {
    for (const auto& [name, strategy] : strategyCaches()) strategy->checkAndUpdate(1);
  }
  // Runs from 0 to 29 and is back at 0 on every 30th tick.
  ticks_ = (ticks_ + 1) % ticksInBlock;
  if (ticks_ == 0) checkEveryHalfMinute(reloads);
}

void ADManagerImpl::checkEveryHalfMinute(bool hasJustReloaded) {
  timerSeconds_ += ticksInBlock;
  const auto config = currentConfig();
  const int interval = config ? config->limit.checkInvalidInterval : 0;
  // Time counts in steps of 30, so an interval of 100 falls due at 120. Right after a reload the
  // check is put off, but the seconds stay, so it comes in the next block without one. No
  // configuration, or an interval below 1, turns it off.
  const bool isDue = !hasJustReloaded && interval >= 1 && timerSeconds_ >= interval;
  if (isDue) timerSeconds_ = 0;
  for (const auto& [name, strategy] : strategyCaches()) {
    if (contains(name, "banner")) continue;
    if (isDue) strategy->checkInvalidCache(autoCheckFlag_);
    // Done in every block, whether the check above is due or not.
    strategy->checkReset();
  }
}

// --- Events ---

void ADManagerImpl::onAdCacheStatusChanged(ADCache* cache) {
  // Without a configuration the event is dropped and nobody is told.
  if (!cache || !currentConfig()) return;
  // Read once, so that a change made while the strategy or the callback runs does not alter the
  // branches below.
  const AdStatus status = cache->getStatus();
  const ADCache::Owner& owner = cache->owner;
  AD_LOG(
      "onAdCacheStatusChanged ---   id = %d   status = %d   sid = %s  strategyName = %s  sessionId = %d  "
      "strategyLoadId = %d",
      cache->getId(), static_cast<int>(status), cache->placement ? cache->placement->sid.c_str() : "",
      owner.strategyName.c_str(), owner.sessionId, owner.strategyLoadId);
  // The strategy comes before the game, so the callback finds its state already updated. An ad
  // whose strategy is gone still reaches the callback.
  if (const auto strategy = strategyCache(owner.strategyName)) strategy->statusChanged(cache);
  adStatusChangedCallback_.call(cache);
  if (status != AdStatus::opened && status != AdStatus::closed) return;

  tellPositionListener(
      *cache, status == AdStatus::opened ? AdPositionListenerEvent::opened : AdPositionListenerEvent::closed);
  if (cache->getOpenType() == "msg") {
    // Every strategy hears of a "msg" ad, not only its owner.
    for (const auto& [name, strategy] : strategyCaches()) strategy->msgADChangeStatus(status);
  }
  // An ad that was kept when its strategy was replaced is let go here.
  if (status == AdStatus::closed) {
    const std::lock_guard lock(mutex_);
    std::erase_if(openedCaches_, [&](const Ad& ad) { return ad->getId() == cache->getId(); });
  }
}

void ADManagerImpl::onAdSourceItemClicked(ADCache* cache) {
  if (!cache || !currentConfig()) return;
  tellPositionListener(*cache, AdPositionListenerEvent::clicked);
  if (const auto strategy = strategyCache(cache->owner.strategyName)) strategy->onClicked(cache);
}

// The listener is copied under the lock and called later without it, so it may add or remove
// listeners itself. One removed meanwhile can still get an event that is already posted.
void ADManagerImpl::tellPositionListener(const ADCache& cache, AdPositionListenerEvent event) {
  const std::string position = cache.getPositionName();
  PositionListener listener;
  {
    const std::lock_guard lock(mutex_);
    if (const auto found = adPositionListeners_.find(position); found != adPositionListeners_.end())
      listener = found->second;
  }
  if (listener) runOnMainThread([listener, event] { listener(event); });
}

void ADManagerImpl::addGameCoin(const Ad& cache, int value1, int value2, Text text) {
  if (!addGameCoinCallback_.isSet()) return;
  // The task holds its own copies of the ad's reference and the text, as both may be gone at the
  // caller when it runs.
  runOnMainThread([=, this] { addGameCoinCallback_.call(cache.get(), value1, value2, text); });
}

void ADManagerImpl::awakenGame() {
  runOnMainThread([this] {
    // A callback set by the game ends the task here: nothing is opened or loaded.
    if (const auto callback = awakenCallback_.get()) return callback();
    if (!isAwakenADSuitable()) return;
    openAD(wakeUpPosition);
    loadAD(wakeUpPosition);
  });
}

// --- Callbacks and settings ---

void ADManagerImpl::setAdStatusChangedCallback(const StatusCallback& callback) {
  // An empty function is ignored, so it cannot clear an earlier callback.
  if (!callback) return;
  // Set before the walk, so no change is missed in between; an ad that changes meanwhile may be
  // reported twice.
  adStatusChangedCallback_.set(callback);
  for (const auto& [name, strategy] : strategyCaches()) {
    for (const Ad& ad : strategy->caches()) callback(ad.get());
  }
}

void ADManagerImpl::addAdPositionListener(Text position, const PositionListener& listener) {
  const std::lock_guard lock(mutex_);
  adPositionListeners_.try_emplace(position, listener);
}

void ADManagerImpl::removeAdPositionListener(Text position) {
  const std::lock_guard lock(mutex_);
  adPositionListeners_.erase(position);
}

void ADManagerImpl::setActive(int state) { CoreManager::setActive(state); }

void ADManagerImpl::setProperty(Text key, Text value) {
  const std::lock_guard lock(mutex_);
  properties_[key] = value;
}

std::string ADManagerImpl::getProperty(Text key) const {
  // The lock lasts until the value is copied out, as another thread may overwrite it.
  const std::lock_guard lock(mutex_);
  const auto found = properties_.find(key);
  return found == properties_.end() ? "" : found->second;
}

void ADManagerImpl::setBannerType(int type) { setProperty(bannerTypeKey, std::to_string(type)); }
int ADManagerImpl::getBannerType() const { return stringToInt(getProperty(bannerTypeKey)); }

// Kept as the enumerators' numbers, so renumbering them changes what readers of the properties
// get.
void ADManagerImpl::setBannerAlignment(BannerVAlignment vertical, BannerHAlignment horizontal) {
  setProperty(verticalKey, std::to_string(static_cast<int>(vertical)));
  setProperty(horizontalKey, std::to_string(static_cast<int>(horizontal)));
}

void ADManagerImpl::getBannerAlignment(BannerVAlignment& vertical, BannerHAlignment& horizontal) const {
  // The number is converted without a range check; setProperty() can also write these keys.
  vertical = BannerVAlignment{stringToInt(getProperty(verticalKey))};
  horizontal = BannerHAlignment{stringToInt(getProperty(horizontalKey))};
}

}  // namespace pelora::ad
