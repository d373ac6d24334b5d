#pragma once

#include <map>
#include <vector>

#include "framework/singleton.h"

// One stage of the juice event.
class BaseActionInfo {
 public:
  std::vector<int> rewards;
  std::vector<int> levels;  // ids in AllLevelInfo

  int getLevelId() const;  // a random one; 0 when there is none
};

// The five stages of the juice event, as the event settings were at start-up.
class AllActionInfo : public CSingleton<AllActionInfo> {
 public:
  void loadLevelInfo();                      // stages that were loaded or asked for before stay as they are
  BaseActionInfo getInfoBylevel(int stage);  // 1 to 5; empty for all others

 private:
  std::map<int, BaseActionInfo> stages_;
};
