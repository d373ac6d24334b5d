/*
 * Keeps skeleton data by skeleton file, so that create() reads the files on first use and later
 * builds nodes from what is kept. A load that fails is logged and stores nothing, so the next call
 * for that file tries again.
 */
#include "Classes/ext/skeleton_animation_ex.h"

#include "engine/base/log.h"

SkeletonAnimationEx* SkeletonAnimationEx::getInstance() {
  // Never destroyed, like the textures that it holds.
  static auto* instance = new SkeletonAnimationEx;
  return instance;
}

engine::Skeleton* SkeletonAnimationEx::create(const std::string& skeletonFile, const std::string& atlasFile,
                                              float scale) {
  loadSkeletonAnimation(skeletonFile, atlasFile);
  // Looked up only after the load, which may have failed; null then stands for the missing data.
  const auto found = data_.find(skeletonFile);
  engine::Skeleton* skeleton = engine::Skeleton::create(found == data_.end() ? nullptr : found->second.get());
  skeleton->setScale(scale);
  return skeleton;
}

void SkeletonAnimationEx::loadSkeletonAnimation(const std::string& skeletonFile,
                                                const std::string& atlasFile) {
  if (data_.contains(skeletonFile)) return;
  const auto failed = [](int line, const std::string& file) {
    engine::logAssertion("Classes/ext/SkeletonAnimationEx", "loadSkeletonAnimation", line, file);
  };
  engine::SkeletonAtlas* atlas = engine::SkeletonAtlas::load(atlasFile);
  if (!atlas) return failed(65, atlasFile);
  engine::SkeletonData* data = engine::SkeletonData::load(skeletonFile, atlas);
  if (!data) return failed(78, skeletonFile);
  data_[skeletonFile] = data;
}
