#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Classes/config/task_target.h"
#include "engine/base/counted.h"

class BaseGameLayer;
class BaseLevelInfo;

// The class that plays a mode, and the skeletons to read before it starts.
struct LevelMode {
  std::function<BaseGameLayer*(const BaseLevelInfo*, const std::vector<int>& toolIds, const TaskTarget*)>
      create;
  std::vector<std::string> animals;  // in spine/animal/

  template <class Layer>
  static LevelMode of(std::vector<std::string> animals = {}) {
    return {[](const BaseLevelInfo* level, const std::vector<int>& toolIds, const TaskTarget* target) {
              return engine::createWith<Layer>(level, toolIds, target);
            },
            std::move(animals)};
  }
};

// A mode without a row is played by BaseGameLayer itself. A test may put a class of its own here.
std::map<LevelModeType, LevelMode>& levelModes();
