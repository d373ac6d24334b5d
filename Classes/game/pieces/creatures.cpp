/*
 * Builds the animated creatures and answers the hits on them. Each skeleton loops its idle
 * animation, and the listener set at creation runs after every pass to decide whether a variation
 * is due or the idle loop must come back.
 */
#include "Classes/game/pieces/creatures.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"

namespace {

// A creature idles (daiji) in a loop, and plays a variation now and then.
struct Looks {
  const char* files;
  const char* idle;
  const char* variation;
};
constexpr Looks kMonster{"spine/tsys/niguai1_daiji", "niguai_daiji22", "niguai_daiji2"};
constexpr Looks kChicken{"spine/tsys/ji", "ji_daiji12", "ji_daiji1"};
constexpr char kLayEgg[] = "ji_xiadan";

// A pass that finds anything but the idle animation on track 0 starts the loop again, so neither a
// variation nor an egg needs its own way back.
void afterPass(engine::Skeleton& skeleton, const Looks& looks, int passes) {
  if (skeleton.currentAnimation(0) != looks.idle) {
    skeleton.play(0, looks.idle, true);
  } else if (hasIdledEnough(skeleton, passes)) {
    skeleton.play(0, looks.variation, false);
    drawIdleLoops(skeleton);
  }
}

engine::Skeleton* createCreature(const Looks& looks, const engine::Sprite& sprite) {
  engine::Skeleton* skeleton = createSkeleton(looks.files, sprite.box().center());
  drawIdleLoops(*skeleton);
  // The looks are held by reference and read at each later pass, so they must outlive the
  // skeleton, as the constants above do.
  skeleton->setCompleteListener([skeleton, &looks](int, int passes) { afterPass(*skeleton, looks, passes); });
  skeleton->play(0, looks.idle, true);
  return skeleton;
}

}  // namespace

engine::Node* NiGuai::createPaintNode() {
  return isLarge() ? createCreature(kMonster, *getSprite()) : nullptr;
}

void NiGuai::onCrash(CrashKind, const std::string&) {
  // A hit on the large one ends here and leaves the jam flag as it was.
  if (!isSmall()) return;
  board->markTileRemoved(this);
  board->setJamCrashed(true);
}

engine::Node* Chicken::createPaintNode() { return createCreature(kChicken, *getSprite()); }

void Chicken::onCrash(CrashKind, const std::string&) {
  auto* skeleton = skeletonOf(*this);
  if (!skeleton) return;
  skeleton->play(0, kLayEgg, false);
  skeleton->queue(0, kChicken.variation, true);
}
