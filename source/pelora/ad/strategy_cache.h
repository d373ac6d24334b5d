#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "source/pelora/ad/ad_cache.h"
#include "source/pelora/ad/deferring_mutex.h"
#include "source/pelora/ad/placement_picks.h"

namespace pelora::ad {

// What a step of loading gives. A session that has started gives its id instead.
namespace LoadResult {
inline constexpr int started = 1;
inline constexpr int noStrategy = -1;
inline constexpr int sessionRuns = -2;
inline constexpr int enough = -3;  // no more ads are needed
inline constexpr int nothingLeft = -4;
}  // namespace LoadResult

// The ads of one loading strategy: which is shown next, which has taken too long, which is too old.
// The subclasses decide what is loaded when. Any thread; the caller keeps it alive through a call.
class StrategyCache {
 public:
  using Ad = std::shared_ptr<ADCache>;
  using Ads = std::vector<Ad>;

  explicit StrategyCache(ADManagerImpl& manager);
  virtual ~StrategyCache() = default;

  // Once, before anything else. What it sets never changes.
  void setPlacements(Placements placements, std::shared_ptr<ADStrategy> strategy);
  const std::string& name() const { return name_; }
  const Placements& placements() const { return placements_; }  // without the floor placement
  const std::vector<int>& rates() const { return rates_; }

  // Lookups give null when there is none.
  Ads caches();  // without those of the floor placement
  Ad getCacheByID(int id);
  virtual Ad getReadyItem();
  Ad getOpenedCache(const std::string&);
  Ad getOpenStatusCache(const std::string& position);
  Ad getOpenStatusCache();
  Ad getOptimalCache();  // the best of those that are loaded or open

  // Loading
  void setLoadPositionName(std::string position);
  virtual int startLoadAD(int width, int height) = 0;  // the session's id, or a LoadResult
  virtual void reLoadAD() {}
  int getParallelLoadCounts();

  // What happens to its ads
  virtual void statusChanged(ADCache* cache);
  virtual void openResult(ADCache*, int) {}
  virtual void onClicked(ADCache*) {}

  // For banners
  virtual void closeAD() {}
  virtual void cancleUpdateBanner() {}
  virtual void msgADChangeStatus(AdStatus) {}
  virtual void openedBanner() {}

  // For the timer
  void checkTimeOut();                       // of one ad at most
  virtual void checkAndUpdate(int seconds);  // replaces what has been on screen long enough
  void checkInvalidCache(bool reload);       // has Java discard the ads that are too old
  void checkReset();                         // forgives failures half an hour after all had failed

 protected:
  enum class Mediation { load, loaded, loadFail, loadTimeout, loadError };
  struct SessionCounts {
    int started = 0;
    int failed = 0;
    int timedOut = 0;
  };

  // All of these need the lock.
  virtual int loadAD() = 0;
  void loadAD(const std::shared_ptr<Placement>& placement);
  bool checkPlacementCanLoad(const std::shared_ptr<Placement>& placement);  // would it beat what is ready?
  void removeInvalidCache();
  void onSessionChange();          // begins the next session
  void onLoadEnd(ADCache* cache);  // of the current session, which is told once
  void allFail();
  void onStrategyTj(Mediation event, int loadId, int err, int pauseMs);  // "tongji": statistics
  static void countFailure(Placement& placement);

  ADManagerImpl& manager_;
  std::string name_;
  std::string type_;  // the kind of ad
  std::shared_ptr<ADStrategy> strategy_;
  Placements placements_;
  std::vector<int> rates_;
  std::shared_ptr<Placement> floorPlacement_;
  int maxNum_ = 2;  // ads to keep ready

  DeferringMutex mutex_;  // for all below, and for the members of the subclasses
  Ads caches_;
  Ads floorCaches_;
  LoadingPass pass_;
  bool newPass_ = true;  // the next load begins one
  int sessionId_ = 0;
  bool loading_ = false;  // a serial session runs
  std::optional<SessionCounts> sessionCounts_;
  int strategyLoadId_;
  int loadWidth_ = 0;
  int loadHeight_ = 0;

 private:
  using AdTest = std::function<bool(const ADCache&)>;

  void takeFloorPlacement();
  Ad find(const AdTest& test);
  Ad bestPaidReadyItem();
  Ad readyItemByRate();
  int countOfSameEcpm() const;
  int countOfSamePriority() const;
  void openNextIcon(const ADCache& closed);

  std::string loadPositionName_;
  bool sessionIsOpen_ = false;
  std::unordered_map<int, int64_t> loadStartTimes_;  // by load id
  std::optional<int64_t> allFailTime_;

  std::weak_ptr<ADCache> iconCache_;  // on screen
  int iconSubTime_ = -1;              // its seconds there; -1 without one
  bool iconRefresh_ = false;          // it is being closed to make room for the next
};

}  // namespace pelora::ad
