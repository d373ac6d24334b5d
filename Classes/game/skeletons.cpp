/*
 * Creates the board's skeletons and ends them. A caller puts the one from createSkeleton on a
 * node; after playOnce it takes itself away again. Idling creatures carry their own number of
 * passes: drawIdleLoops must have run before hasIdledEnough, which reads the user object without a
 * null check.
 */
#include "Classes/game/skeletons.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/game/random_index.h"

engine::Skeleton* createSkeleton(const std::string& files, engine::Vec2 position) {
  engine::Skeleton* skeleton =
      SkeletonAnimationEx::getInstance()->create(files + ".json", files + ".atlas", 1);
  skeleton->setAnchor({0.5f, 0.5f});
  skeleton->setPosition(position);
  return skeleton;
}

const char* skinOfFruit(int kind) {
  // Red, green, blue, yellow, purple and orange.
  constexpr const char* kSkins[] = {"hong", "lv", "lan", "huang", "zi", "cheng"};
  return kind >= 1 && kind <= std::ssize(kSkins) ? kSkins[kind - 1] : nullptr;
}

engine::Skeleton* skeletonOf(const GameTile& tile) {
  return dynamic_cast<engine::Skeleton*>(tile.paintNode());
}

float playOnce(engine::Skeleton* skeleton, const std::string& animation, std::function<void()> ended) {
  // The callback comes before the removal, so it still finds the skeleton on its parent.
  skeleton->setEndListener([skeleton, ended = std::move(ended)](int) {
    if (ended) ended();
    skeleton->removeFromParent();
  });
  return skeleton->play(0, animation, false);
}

void drawIdleLoops(engine::Skeleton& skeleton) {
  // The counter is made once; later draws overwrite its value with 3 plus 0 to 3.
  if (!skeleton.userObject()) skeleton.setUserObject(engine::CountedInteger::create(0));
  static_cast<engine::CountedInteger*>(skeleton.userObject())->value =
      3 + static_cast<int>(randomIndexByRemainder(4));
}

// A slow frame may pass over the number itself.
bool hasIdledEnough(const engine::Skeleton& skeleton, int passes) {
  return passes >= static_cast<const engine::CountedInteger*>(skeleton.userObject())->value;
}
