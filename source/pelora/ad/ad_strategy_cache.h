#pragma once

#include "source/pelora/ad/strategy_cache.h"

namespace pelora::ad {

// The strategy of all ads but banners. A session walks the placements, by price or by their rates,
// until enough ads are ready or none is left to try: each answer of Java starts the next load.
class ADStrategyCache final : public StrategyCache {
 public:
  using StrategyCache::StrategyCache;

  int startLoadAD(int width, int height) override;
  void reLoadAD() override;  // another pass, without a session
  void statusChanged(ADCache* cache) override;

 private:
  using StrategyCache::loadAD;
  int loadAD() override;
  int beginSession(int width, int height);
  void onLoadFailed(ADCache* cache, AdStatus status);
  bool goOnAfterFailure(const ADCache& cache);  // whether more is to come in this session
  void onLoaded(ADCache* cache);

  bool checkLoadEnable() const;  // whether more ads are needed
  bool isLoading() const;
  bool hasNextPlacement() const { return checkLoadEnable() && !pass_.isOver(); }
  bool isLoadFloorEnable() const;
  bool isSerial() const { return strategy_->getAdLoadType() == LoadType::serial; }
  void resetPlacements();
  std::shared_ptr<Placement> getCanLoadPlacement();

  bool requestPending_ = false;  // nothing has loaded or failed in this session
};

}  // namespace pelora::ad
