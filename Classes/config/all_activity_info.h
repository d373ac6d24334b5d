#pragma once

#include <memory>
#include <vector>

#include "Classes/config/level_info.h"

// The levels of the activities, from activity/config/ActLevelConfig.csv. Their ids hold the mode:
// 5100001 is of mode 10. Only boss levels have more than maps, scores, moves and what falls in.
class AllActivityInfo : public CSingleton<AllActivityInfo> {
 public:
  AllActivityInfo();

  const BaseLevelInfo* getLevelInfoById(int id) const;  // the first one, or null
  const std::vector<std::shared_ptr<BaseLevelInfo>>& levels() const { return levels_; }

 private:
  std::vector<std::shared_ptr<BaseLevelInfo>> levels_;
};
