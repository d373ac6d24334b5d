/*
 * Drives what the koala and its goal show on the board. The koala is a skeleton in the paint node,
 * with the tile's own picture blanked on entering and again after each conveying. The goal does
 * the same for variant "02", while variant "01" keeps its picture and bobs. The koala's calls
 * replace whatever plays on track 0, and each does nothing when there is no node to act on.
 */
#include "Classes/game/pieces/coala.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"
#include "Classes/splash/action_tags.h"
#include "engine/stage/actions.h"

namespace {

constexpr float kAboveTheBoard = 100;

// The two looks of the goal: its picture, which bobs, or a skeleton.
bool bobs(const CoalaEnd& goal) { return goal.getTileType().variant() == "01"; }
bool isAnimated(const CoalaEnd& goal) { return goal.getTileType().variant() == "02"; }

}  // namespace

engine::Node* Coala::createPaintNode() {
  return createSkeleton("spine/koala_s_export/koala_s", getSprite()->box().center());
}

void Coala::onEnter() {
  board->setSpriteOf(getPos(), kNoPicture);
  standby();
  if (engine::Node* paint = paintNode()) paint->setGlobalZ(kAboveTheBoard);
}

// The base class goes first, so that a picture it may set is blanked afterwards.
void Coala::onConvey() {
  GameObject::onConvey();
  board->setSpriteOf(getPos(), kNoPicture);
}

void Coala::standby() {
  engine::Skeleton* skeleton = skeletonOf(*this);
  if (!skeleton) return;
  skeleton->clearTrack(0);
  skeleton->play(0, "stand", true);
  drawIdleLoops(*skeleton);
  // Only passes of "stand" on track 0 count. When enough have gone by, "stand2" plays once,
  // "stand" is queued behind it, and a new number of idle loops is drawn.
  skeleton->setCompleteListener([skeleton](int track, int passes) {
    if (track != 0 || skeleton->currentAnimation(0) != "stand" || !hasIdledEnough(*skeleton, passes)) return;
    skeleton->play(0, "stand2", false);
    skeleton->queue(0, "stand", true);
    drawIdleLoops(*skeleton);
  });
}

void Coala::walk(Cell step) {
  engine::Skeleton* skeleton = skeletonOf(*this);
  if (!skeleton) return;
  // A vertical step wins over a horizontal one. A step of {-1, 0} plays "walk" mirrored; a
  // vertical step leaves the mirroring as it was.
  const char* animation = step.y > 0 ? "walk3" : step.y < 0 ? "walk2" : "walk";
  if (step.y == 0 && step.x != 0) skeleton->setMirroredX(step.x < 0);
  // Keeps the loop from restarting at every step. Mirroring is set before this, so a turn from
  // right to left still shows although the animation stays "walk".
  if (skeleton->currentAnimation(0) == animation) return;
  skeleton->clearTrack(0);
  skeleton->play(0, animation, true);
}

void Coala::lose() {
  engine::Skeleton* skeleton = skeletonOf(*this);
  if (!skeleton) return;
  skeleton->clearTrack(0);
  skeleton->queue(0, "lose_start", false);
  skeleton->queue(0, "lose_loop", true);
}

void Coala::comein() {
  engine::Node* paint = paintNode();
  if (!paint) return;
  paint->setScale(0);
  paint->run(engine::scaleTo(0.3f, 1));
}

engine::Node* CoalaEnd::createPaintNode() {
  // Without a paint node the goal is drawn by its sprite alone.
  if (!isAnimated(*this)) return nullptr;
  const engine::Rect box = getSprite()->box();
  engine::Skeleton* skeleton = createSkeleton("spine/ljzd_Export/ljzd", {box.center().x, box.y});
  skeleton->setAnchor({0.5f, 0});
  skeleton->play(0, "loop02", true);
  return skeleton;
}

void CoalaEnd::onEnter() {
  if (bobs(*this)) {
    // Five up and five back in one second, so the sprite does not drift however long it repeats.
    // The tag lets onExit stop this action alone.
    engine::Action* up = engine::moveBy(0.5f, {0, 5});
    getSprite()->run(engine::repeatForEver(engine::sequence({up, up->reverse()})), kIdleTag);
  }
  if (isAnimated(*this)) board->setSpriteOf(getPos(), kNoPicture);
}

void CoalaEnd::onExit() {
  if (bobs(*this) && getSprite()) getSprite()->stopActionByTag(kIdleTag);
}

void CoalaEnd::onConvey() {
  GameObject::onConvey();
  if (isAnimated(*this)) board->setSpriteOf(getPos(), kNoPicture);
}
