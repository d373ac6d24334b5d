#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace pelora::ad {

class ADManagerImpl;
struct Placement;

// Shared with Java by number. An ad's status only rises.
enum class AdStatus { created, loading, timedOut, loaded, loadFailed, opening, opened, closing, closed };

// One ad: one load of one placement, from the request until it is closed. Always held by a shared
// pointer. Any thread.
class ADCache : public std::enable_shared_from_this<ADCache> {
 public:
  // The strategy that loads an ad, and the manager that hears of its changes. An ad without them
  // is detached: it changes silently.
  struct Owner {
    ADManagerImpl* manager = nullptr;
    std::string strategyName{};
    std::string strategyType{};
    int strategyLoadId = 0;
    int sessionId = -1;
  };

  ADCache();
  ADCache(std::shared_ptr<Placement> placement, Owner owner);
  std::shared_ptr<ADCache> detachedCopy() const;  // of the id, the status and the placement

  const std::shared_ptr<Placement> placement;  // may be null in a detached ad
  const Owner owner;

  int getId() const { return id_; }  // by which Java names it
  std::string getPositionName() const;
  void setPositionName(std::string name);
  std::string getOpenType() const;
  void setOpenType(std::string type);
  void setSize(int width, int height);

  AdStatus getStatus() const;
  AdStatus getPrevStatus() const;
  void setStatus(AdStatus status);  // a rise is told to the manager, on this thread
  void setStatusLoading();          // also restarts the load's time and reports it to the statistics
  void setStatusTimeout() { setStatus(AdStatus::timedOut); }
  void setStatusLoadSuccess() { setStatus(AdStatus::loaded); }
  void setStatusLoadFail() { setStatus(AdStatus::loadFailed); }
  void setStatusOpening() { setStatus(AdStatus::opening); }
  void setStatusOpened() { setStatus(AdStatus::opened); }
  void setStatusClosing() { setStatus(AdStatus::closing); }
  void setStatusClosed() { setStatus(AdStatus::closed); }

  // Java locks a loaded ad, with 1, to keep it from being offered.
  int getLockStatus() const { return lockStatus_; }
  void setLockStatus(int status) { lockStatus_ = status; }
  bool isAvailable() const { return getStatus() == AdStatus::loaded && lockStatus_ != 1; }
  bool isLoading() const { return getStatus() <= AdStatus::loading; }  // also just before Java is asked
  bool isOpen() const;                                                 // opening or opened

  // Milliseconds since the device started
  int64_t getLoadingTime() const;
  int64_t getOpeningTime() const;
  int64_t getEndTime() const;  // of a failed load or the closing

  void openResult(int result);  // an OpenResult, from Java
  void openResultSuccess();     // of these two, only the first call counts
  void openResultFail();
  void onClicked();

  void setOpenParam(int x, int y, int width, int height, int openParam, int limitSize, int subStyle);
  int getParamsValue(const std::string& key, int defaultValue) const;
  // What the network tells about the ad. A key keeps its first value.
  void setExtraParams(const std::string& key, const std::string& value);
  std::string getExtraParam(const std::string& key) const;
  void setSDKEcpm(const std::string& value) { setExtraParams("ecpm", value); }
  void setSDKParam(const std::string& value) { setExtraParams("sdk_param", value); }

  // JSON: for Java, for Java with another place and size, and for the log.
  std::string toString() const;
  std::string toString(int x, int y, int width, int height, int) const;
  std::string toLogString() const;

 private:
  struct Place {
    int x, y, width, height;
  };
  struct TextForm {
    bool hasCode;
    bool prefersReportedEcpm;
    std::optional<Place> place{};
  };
  std::string describe(const TextForm& form) const;
  int64_t now() const;

  int id_;
  const std::string tradeId_;
  std::atomic<int> lockStatus_ = -1;
  std::atomic<bool> resultReported_ = false;

  mutable std::mutex mutex_;  // for all below; never held while anything else is called
  AdStatus status_ = AdStatus::created;
  AdStatus prevStatus_ = AdStatus::created;
  std::string positionName_;
  std::string openType_;
  int64_t loadingTime_;
  int64_t openingTime_ = 0;
  int64_t endTime_ = 0;
  std::map<std::string, int> openParams_;
  std::map<std::string, std::string> extraParams_;
  int width_ = 0;
  int height_ = 0;
};

}  // namespace pelora::ad
