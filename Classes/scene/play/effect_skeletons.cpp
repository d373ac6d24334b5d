/*
 * Plays an animation once on a fresh skeleton, which then removes itself through its end listener.
 */
#include "Classes/scene/play/effect_skeletons.h"

#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"

engine::Skeleton* playEffect(engine::Node& parent, int z, const std::string& files,
                             const std::string& animation, engine::Vec2 position, float linger) {
  engine::Skeleton* skeleton = createSkeleton(files, position);
  if (!skeleton->hasAnimation(animation)) return nullptr;
  // Set before play, so the end can't be missed; the removal runs as an action of the skeleton
  // itself.
  skeleton->setEndListener([skeleton, linger](int) {
    skeleton->run(engine::sequence({engine::wait(linger), engine::removeSelf()}));
  });
  skeleton->play(0, animation, false);
  parent.addChild(skeleton, z);
  return skeleton;
}
