#pragma once

#include <atomic>

#include "source/pelora/ad/strategy_cache.h"

namespace pelora::ad {

// Banners: every placement keeps one ad loaded, and the one on screen is replaced when its time is
// up, or at once when it fails to open.
class BannerStrategyCache final : public StrategyCache {
 public:
  using StrategyCache::StrategyCache;

  int startLoadAD(int, int) override;
  Ad getReadyItem() override;

  void statusChanged(ADCache* cache) override;
  void openResult(ADCache* cache, int result) override;
  void checkAndUpdate(int seconds) override;
  void closeAD() override;
  void cancleUpdateBanner() override;
  void msgADChangeStatus(AdStatus status) override;  // the banner gives way to an ad inside a dialog
  void openedBanner() override;

 private:
  using StrategyCache::loadAD;
  int loadAD() override;
  bool checkPlacementIsReady(const std::shared_ptr<Placement>& placement) const;  // or loading
  void resetPlacements();
  Ad getNextReadyItem();  // of the pass; its placement loads another
  bool openNextInPlaceOf(const ADCache& failed);
  void openAndRestock();

  int bannerSeconds_ = 0;      // on screen
  bool updateBanner_ = false;  // one is on screen, and will be replaced
  bool openResultOk_ = false;  // the last one that was opened has shown
  // These two also change between calls to the manager, without the lock.
  std::atomic<bool> delayOpen_ = false;     // the one on screen is closed only to be replaced
  std::atomic<bool> showedBanner_ = false;  // the game wants one
};

}  // namespace pelora::ad
