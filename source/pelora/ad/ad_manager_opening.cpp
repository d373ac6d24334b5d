// From a position's name to an ad on screen, and back to the game with the result.

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/random.h"

namespace pelora::ad {
namespace {

constexpr int32_t leastMillisBetweenFullScreenAds = 1000;

// The same two types both wait for the gap and start it; a splash does neither.
bool coversScreen(const ADPosition& position) {
  return position.type == "plaque" || position.type == "video";
}

// Keeps the low 32 bits, which wrap about every 49.7 days. Differences still come out right across
// the wrap because they are taken modulo 2^32: 5 minus 4294967290 gives 11.
uint32_t shortWallMillis() { return static_cast<uint32_t>(engine::wallMillis()); }

}  // namespace

// --- Loading ---

void ADManagerImpl::loadAllAD() {
  for (const auto& [name, strategy] : strategyCaches()) strategy->startLoadAD(0, 0);
}

// The number is a LoadResult code or, once an ADStrategyCache has begun to load, the id of its
// session.
int ADManagerImpl::loadAD(Text position, int width, int height) {
  const auto strategy = getStrategyCacheByPosition(position);
  if (!strategy) return LoadResult::noStrategy;
  AD_LOG("loadAD --   positionName = %s    width = %d  height = %d ", position.c_str(), width, height);
  strategy->setLoadPositionName(position);
  const int result = strategy->startLoadAD(width, height);
  AD_LOG("loadAD --   positionName = %s   ret = %d ", position.c_str(), result);
  return result;
}

void ADManagerImpl::reloadAllFailedAD() {
  AD_LOG("ADManagerImpl ---  reloadAllFailedAD  ");
  data_.reloadFailedAD();
  for (const auto& [name, strategy] : strategyCaches()) strategy->reLoadAD();
}

// --- Choosing an ad ---

ADManagerImpl::Ad ADManagerImpl::getCanOpenCache(Text name, int& code) {
  // The first check that fails decides the code. On success `code` is not written, so the caller
  // sets it to 0 beforehand.
  const auto refuse = [&code](int why) {
    code = why;
    return nullptr;
  };
  const auto config = currentConfig();
  if (!config) {
    AD_LOG("AdConfig empty");
    return refuse(OpenResult::noConfig);
  }
  const auto position = config->getPositionByName(name);
  if (!position) {
    AD_LOG("Config does not contains this position    adPositionName = %s", name.c_str());
    return refuse(OpenResult::noPosition);
  }
  // With draws from 0 to 99, a rate of 30 lets 0 to 29 through, 100 lets everything through and 0
  // nothing.
  if (const int draw = randomBelow(100); draw >= position->rate) {
    AD_LOG("the randTate is bellow rate, position rate is = %d   randRate = %d ", position->rate, draw + 1);
    return refuse(OpenResult::notDrawn);
  }
  if (data_.isLimited(position->type)) {
    AD_LOG("the limit is on ");
    return refuse(OpenResult::limited);
  }
  // Signed on purpose of the test below: 999 ms after the last full-screen ad is refused and 1000
  // passes, while a clock that was set back gives a negative difference and passes too, instead of
  // blocking ads until it has caught up.
  const auto sinceLast = static_cast<int32_t>(shortWallMillis() - lastFullScreenOpenTime_);
  if (coversScreen(*position) && sinceLast > 0 && sinceLast < leastMillisBetweenFullScreenAds) {
    AD_LOG("the min sub_time limit is on ,sub_time is %d", sinceLast);
    return refuse(OpenResult::limited);
  }
  if (const Ad ready = getReadyCaches(position)) return ready;
  return refuse(OpenResult::notReady);
}

ADManagerImpl::Ad ADManagerImpl::getCache(Text name, const AdPlace& place, int& code) {
  const Ad ad = getCanOpenCache(name, code);
  const auto position = getADPosition(name);
  if (ad && !position) code = OpenResult::noPosition;  // another thread has just changed the configuration
  if (!ad || !position) {
    AD_LOG("no ready cache  errCode = %d", code);
    return nullptr;
  }
  // The gap runs from the moment an ad is handed out, not from the platform's answer, so an
  // opening that fails later has started it as well.
  if (coversScreen(*position)) lastFullScreenOpenTime_ = shortWallMillis();
  // The ad carries its name and type from here on: openAdResult finds the waiting callback by the
  // name and counts the showing under the type.
  ad->setPositionName(name);
  ad->setOpenType(position->type);
  ad->setOpenParam(place.x, place.y, place.width, place.height, 0, 0, position->getSubStyle());
  return ad;
}

// Kind 0 prepares a ready ad just as openAD does, with the draw, the limits and the start of the
// gap, but does not open it. Kind 1 looks up an ad that is already open and changes nothing. Other
// kinds give an empty text.
std::string ADManagerImpl::getCacheStr(Text position, const AdPlace& place, int kind) {
  int code = 0;
  const Ad ad = kind == 0   ? getCache(position, place, code)
                : kind == 1 ? getOpenStatusCache(position)
                            : nullptr;
  if (!ad) return "";
  AD_LOG("ADManagerImpl --getCacheStr   %s ,errCode = %d", ad->toLogString().c_str(), code);
  return ad->toString();
}

// --- Opening ---

void ADManagerImpl::openAD(Text position, const AdPlace& place, const OpenCallback& callback) {
  const std::string name = position;  // a callback may end the caller's
  AD_LOG("ADManagerImpl  openAD   positionName = %s ", name.c_str());
  AD_LOG("ADManagerImpl ---------------------  openAD ");
  int code = 0;
  if (const Ad ad = getCache(name, place, code)) {
    // A position has room for one waiting callback. A second opening before the first result drops
    // the earlier callback uncalled.
    OpenCallback replaced = callback;  // ends outside the lock
    {
      const std::lock_guard lock(mutex_);
      openResultCallbacks_[name].swap(replaced);
    }
    // Closing has to come before openADByCache marks the new ad as opening, since the new ad
    // already bears this name and closeAD searches by name. Ads of type "msg" leave their
    // predecessors open.
    if (ad->getOpenType() != "msg") closeAD(name);
    openADByCache(ad.get());
  } else {
    failToOpen(name, code, callback);
  }

  if (contains(name, "banner")) {
    loadAD("banner");
  } else {
    loadAllAD();
  }
}

void ADManagerImpl::failToOpen(Text position, int code, const OpenCallback& callback) {
  AD_LOG("ADManagerImpl  openAD  %s   fail    failCode = %d ", position.c_str(), code);
  const auto standIn = std::make_shared<ADCache>();
  standIn->setPositionName(position);
  if (callback && position != "banner" && position != "splash")
    runOnMainThread([callback, standIn, code] { callback(standIn.get(), code); });
  openResult2Android(standIn.get(), code);
  if (contains(position, "banner")) openedBanner();  // the timer shows one as soon as it can
}

void ADManagerImpl::openADByCache(ADCache* cache) {
  if (!cache) return AD_LOG("ADManagerImpl ---   openADByCache   error    adCache  is  null  ");
  AD_LOG("ADManagerImpl ---   openADByCache   id = %d   sid = %s ", cache->getId(),
         cache->placement->sid.c_str());
  // Marked before the platform is asked, because its answer may arrive on another thread at once.
  cache->setStatusOpening();
  openAdOnPlatform(cache);
}

void ADManagerImpl::openAdResult(ADCache* cache, int result) {
  AD_LOG("openAdResult    0   ");
  if (!cache || cache->owner.strategyName.empty() || !cache->placement) return;
  AD_LOG("ADManagerImpl ---   openAdResult       1     result = %d   sid = %s ", result,
         cache->placement->sid.c_str());
  // The strategy may be gone after a change of configuration; the callback, the count and Java are
  // served all the same.
  if (const auto strategy = strategyCache(cache->owner.strategyName)) strategy->openResult(cache, result);

  const std::string position = cache->getPositionName();
  std::unique_lock lock(mutex_);
  // This look only saves a needless trip to the main thread. Two quick results may both post a
  // task, but the exchange inside lets just the first one find the callback.
  const bool isAwaited = openResultCallbacks_[position] != nullptr;
  lock.unlock();
  if (isAwaited) {
    runOnMainThread([this, position, copy = cache->detachedCopy(), result] {
      AD_LOG("openAdResult    m_openResultCallbacks  name = %s ", position.c_str());
      // Taken out first: the callback may open the position again.
      std::unique_lock lock(mutex_);
      const OpenCallback callback = std::exchange(openResultCallbacks_[position], nullptr);
      lock.unlock();
      if (callback) callback(copy.get(), result);
    });
  }
  if (result == OpenResult::shown) data_.showAD(cache->placement->name, cache->getOpenType());
  openResult2Android(cache, result);
}

void ADManagerImpl::openedBanner() {
  for (const auto& [name, strategy] : strategyCaches()) strategy->openedBanner();
}

// --- Closing ---

void ADManagerImpl::closeAD(Text name) {
  AD_LOG(" closeAD   positionName = %s ", name.c_str());
  const auto position = getADPosition(name);
  const auto strategy = position ? strategyCache(position->strategy) : nullptr;
  if (!strategy) return;
  strategy->closeAD();
  Ad open = strategy->getOpenStatusCache(name);
  // Ads that were open when the configuration changed are no longer in a strategy; loadAdConfig
  // moved them to openedCaches_.
  if (!open) open = findOpenedCache([&](const Ad& ad) { return ad->getPositionName() == name; });
  if (open) {
    open->setStatusClosing();
    closeAdOnPlatform(open.get());
  }
  // Runs even if no open ad was found, so that a closed banner position is not refreshed.
  if (position->type == "banner") strategy->cancleUpdateBanner();
}

}  // namespace pelora::ad
