#pragma once

#include <map>
#include <string>

#include "engine/skeleton/skeleton.h"

// Makes skeletal animations whose files are read only once. Engine thread only.
class SkeletonAnimationEx {
 public:
  static SkeletonAnimationEx* getInstance();

  // Never null: without readable files the node is empty and reports its animations as over.
  engine::Skeleton* create(const std::string& skeletonFile, const std::string& atlasFile, float scale);

  // Reads the files ahead of time. A skeleton that is kept already also keeps its atlas.
  void loadSkeletonAnimation(const std::string& skeletonFile, const std::string& atlasFile);
  // Forgets them. Nodes that show the animation go on.
  void disposeAnimation(const std::string& skeletonFile) { data_.erase(skeletonFile); }

 private:
  std::map<std::string, engine::Held<engine::SkeletonData>> data_;  // by skeleton file
};
