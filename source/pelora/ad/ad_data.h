#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

#include "source/pelora/ad/ad_config.h"

namespace pelora::ad {

// How often and when ads were shown, and so whether another may be. The counts are kept in the
// preferences and begin anew with the first start of a day. Any thread.
class ADData {
 public:
  static ADData* getInstance();  // never destroyed; a test's own must outlive the tasks that it posts

  void init();  // reads what was stored
  void setLimit(CfgLimit limit);

  void showAD(const std::string& network, const std::string& openType);  // counts one, and saves
  bool isLimited(const std::string& adType) const;
  int getLimitNum(const std::string& adType) const;  // shows left today; -1 without a maximum
  bool isReportLimited(const std::string& network, const std::string& openType, int max) const;

  void updateTime(int seconds, bool active);  // the timer's tick
  bool canReloadFailedAD();                   // true restarts the wait
  void reloadFailedAD();

  // The counts as JSON. Of a damaged text, what comes before the fault is taken.
  void parse(const std::string& text);
  std::string toString() const;
  void saveData();

 private:
  using Counts = std::map<std::string, int>;  // by open type

  bool isTooSoon(const std::string& adType) const;

  std::mutex saveMutex_;      // an older text must not be stored over a newer one
  mutable std::mutex mutex_;  // for all below
  // Seconds since 1970 of the last show in this run
  int64_t adTime_ = 0;  // full screen or video
  std::map<std::string, int64_t> showTimes_{{"plaque", 0}, {"video", 0}, {"splash", 0}};
  int totalSeconds_ = 0;                  // of all runs
  int reloadSeconds_ = 0;                 // in the foreground
  std::map<std::string, Counts> adNums_;  // by network
  Counts adShowNums_;
  CfgLimit cfgLimit_;
  // The timer ticks on in the background, where nothing that it posts runs: one save is enough for all.
  bool isSecondsSaveWaiting_ = false;
};

}  // namespace pelora::ad
