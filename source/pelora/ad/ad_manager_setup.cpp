// Which ad configuration is in force, and the strategies that are made from it.

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/ad/ad_strategy_cache.h"
#include "source/pelora/ad/banner_strategy_cache.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/statistics/zktj.h"

namespace pelora::ad {
namespace {

using PlacementsBySid = std::map<std::string, std::shared_ptr<Placement>>;

// Gives those of the strategy's placements that can be used, and leaves it their rates only.
Placements keepUsable(ADStrategy& strategy, const PlacementsBySid& usable) {
  AD_LOG("loadAdConfig  strategyName = %s  size = %d ", strategy.name.c_str(),
         static_cast<int>(strategy.sids.size()));
  Placements kept;
  std::vector<int> rates;
  for (size_t i = 0; i < strategy.sids.size(); ++i) {
    const auto found = usable.find(strategy.sids[i]);
    if (found == usable.end()) continue;
    found->second->strategyName = strategy.name;
    kept.push_back(found->second);
    // Skipping a placement skips its rate too. Sids a, b, c with rates 50, 30, 20 and an unusable
    // b leave a, c with 50, 20.
    if (i < strategy.rates.size()) rates.push_back(strategy.rates[i]);
  }
  AD_LOG("loadAdConfig  strategyName = %s  ，  fixed   size = %d ", strategy.name.c_str(),
         static_cast<int>(kept.size()));
  strategy.rates = std::move(rates);
  return kept;
}

}  // namespace

// The packaged file decides debug_ even when the saved configuration is the one put in force. If
// debug_ is 1, the packaged one wins over the saved one; otherwise it is the fallback.
// hasSavedConfig_ tells that a saved one could be read, not that it is in use.
void ADManagerImpl::initConfig() {
  const auto saved = ADConfig::create(Preferences::getInstance()->getValue(savedConfigKey, ""), false, false);
  const auto packaged =
      ADConfig::create(FileUtils::getInstance()->getStringFromFile("ConfigAD.json"), false, false);
  if (packaged) debug_ = packaged->debug;
  hasSavedConfig_ = saved != nullptr;

  if (debug_ == 1) {
    loadAdConfig(packaged);
    AD_LOG("ADConfig Use Local Default, Debug = 1");
  } else if (saved) {
    AD_LOG("ADConfig Use Local Saved");
    loadAdConfig(saved);
  } else if (packaged) {
    loadAdConfig(packaged);
    AD_LOG("ADConfig Use Local Default");
  }
  // The listener holds a bare `this`, so the manager has to live as long as it is registered.
  MMChnlManager::getInstance()->addMMChnlChangedListener(
      [this](MMChnl* channel) { onMMChnlChanged(channel); });
}

// Forcing means that open ads are not carried over. The lock is given up first because
// loadAdConfig takes it itself. If nothing was downloaded, loadAdConfig returns at its null test.
void ADManagerImpl::checkInitConfig(bool force) {
  std::unique_lock lock(mutex_);
  const auto downloaded = adConfigNet_;
  lock.unlock();
  loadAdConfig(downloaded, !force);
}

// Works in three steps: claim the configuration under the lock, build the strategies without it,
// then install them under the lock if the claim still holds. An equal configuration changes
// nothing, which keeps the ads already loaded.
void ADManagerImpl::loadAdConfig(const std::shared_ptr<ADConfig>& config, bool keepOpenAds) {
  AD_LOG("loadAdConfig    ------------------------------- ");
  if (!config) return AD_LOG("AdConfig empty");
  {
    const std::lock_guard lock(mutex_);
    if (adConfigCurrent_ && adConfigCurrent_->isConfigEqual(config)) return;
    if (adConfigCurrent_)
      AD_LOG("loadAdConfig  m_adConfigCurrent    md5 = %s", adConfigCurrent_->md5.c_str());
    AD_LOG("loadAdConfig   adConfig   md5 = %s", config->md5.c_str());
    // Set before the strategies exist, so that a second thread with an equal configuration turns
    // back above. Until the swap below, positions come from the new configuration and strategies
    // from the old one, and a lookup may therefore find no strategy.
    adConfigCurrent_ = config;
  }
  ZKTJ::getInstance()->setUserLabel(config->userLabel);
  ZKTJ::getInstance()->setNewUser(config->isNewUser != 0);
  data_.setLimit(config->limit);

  StrategyCaches strategies = initADStrategyCache(*config);
  // These ads stay reachable by id and by position name after their strategies are replaced, so
  // late reports and closeAD still find them.
  std::vector<Ad> open;
  if (keepOpenAds) {
    for (const auto& [name, strategy] : strategyCaches()) {
      if (const Ad ad = strategy->getOpenStatusCache()) open.push_back(ad);
    }
  }
  {
    const std::lock_guard lock(mutex_);
    if (adConfigCurrent_ != config) return;  // another thread has brought a later one
    openedCaches_.insert(openedCaches_.end(), open.begin(), open.end());
    // The old strategies move into the local variable and are released on return, after the lock.
    strategyCaches_.swap(strategies);
  }
  onConfigLoaded();
  loadAllAD();
}

ADManagerImpl::StrategyCaches ADManagerImpl::initADStrategyCache(const ADConfig& config) {
  PlacementsBySid usable;
  for (const auto& [name, source] : config.sources) {
    if (!loadAdSourceOnPlatform(source.get())) continue;
    // If two sources offer the same sid, the first one is kept.
    for (const auto& placement : source->placements) usable.emplace(placement->sid, placement);
  }

  StrategyCaches made;
  for (const auto& [name, configured] : config.strategies) {
    // A copy, because keepUsable rewrites the rates and the configuration should stay as it was
    // read.
    const auto strategy = std::make_shared<ADStrategy>(*configured);
    Placements placements = keepUsable(*strategy, usable);
    // Left out altogether, so loadAD answers noStrategy for its positions.
    if (placements.empty()) continue;
    // getAPICode relies on this order when it takes the first code of a waterfall.
    if (contains(name, "waterfall")) sortByEcpm(placements);
    std::shared_ptr<StrategyCache>& cache = made[name];
    if (contains(name, "banner")) {
      cache = std::make_shared<BannerStrategyCache>(*this);
    } else {
      cache = std::make_shared<ADStrategyCache>(*this);
    }
    cache->setPlacements(std::move(placements), strategy);
  }
  return made;
}

std::shared_ptr<ADConfig> ADManagerImpl::currentConfig() const {
  const std::lock_guard lock(mutex_);
  return adConfigCurrent_;
}

// Gives a copy of the map so that callers can loop without holding the lock. The strategies call
// back into the manager while loading, for example for getThreadNum, which locks it again. The
// copy also keeps replaced strategies alive until the loop ends.
ADManagerImpl::StrategyCaches ADManagerImpl::strategyCaches() const {
  const std::lock_guard lock(mutex_);
  return strategyCaches_;
}

std::shared_ptr<StrategyCache> ADManagerImpl::strategyCache(Text name) const {
  const std::lock_guard lock(mutex_);
  const auto found = strategyCaches_.find(name);
  return found == strategyCaches_.end() ? nullptr : found->second;
}

}  // namespace pelora::ad
