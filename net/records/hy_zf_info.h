#pragma once

#include <map>
#include <string>

#include "net/replies/skin_info.h"
#include "net/replies/tree_replies.h"

// A friend's tree as it was last received.
struct HyFruitInfo {
  std::string id;
  int64_t updateTime = 0;  // from then on it is worth asking again
  FruitInfo fruit;
  double growth = 0;  // the part of the next fruit that is there already
  SkinInfo skin;
};

// The trees of all friends that were visited.
class HyZfInfo {
 public:
  void addFruitInfo(const FruitInfo& info);  // a known tree is still asked for when it was due
  void addSkinInfo(const SkinInfo& info);
  bool ifCanUpdate(const std::string& id) const;

  std::map<std::string, HyFruitInfo> infos;
};
