#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/singleton.h"

// The rewards that came with push messages (PH). They wait here, in memory only, while the title shows.
class PHAwardManger : public CSingleton<PHAwardManger> {
 public:
  using Award = std::unordered_map<std::string, std::string>;  // counts by item, both in decimal

  void pushToV(const Award& award);  // queues it, and shows it at once where the scene allows
  void showPHAward();                // grants and shows one, the newest
  static bool checkSceneEnabel();

 private:
  std::vector<Award> queue_;
};
