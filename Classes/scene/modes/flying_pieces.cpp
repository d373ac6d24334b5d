/*
 * Builds the flying figures and the trail that the animals' classes send across the scene.
 * Movement is left to the caller: createFlyingLadybug() only plays the take-off and then hands
 * over the ladybug through its callback.
 */
#include "Classes/scene/modes/flying_pieces.h"

#include "Classes/game/skeletons.h"
#include "engine/draw/particles.h"
#include "engine/stage/actions.h"
#include "framework/particle_factory.h"

using namespace engine;

void addTrail(Node& flyer) {
  Particles* trail = CParticleFactory::create("particle/ystw.plist")->createParticle();
  const bool isCentred = dynamic_cast<Skeleton*>(&flyer) != nullptr;  // its children count from its middle
  trail->setPosition(isCentred ? 0 : flyer.size().width / 2, 20);
  flyer.addChild(trail);
}

Skeleton* createWaterBalloon() {
  Skeleton* balloon = createSkeleton("spine/tsys/shuiqiu", {});
  balloon->play(0, "shuiqiu2", false);
  balloon->queue(0, "end", true);
  return balloon;
}

Skeleton* createFlyingLadybug(int kind, float scale, std::function<void(Node&)> airborne) {
  const char* skin = skinOfFruit(kind);
  if (!skin) return nullptr;
  constexpr int kTakeOff = 101, kFlight = 102;
  Skeleton* ladybug = createSkeleton("spine/pcfx_Export/pcfx", {});
  ladybug->setSkin(skin);
  ladybug->setScale(scale);
  ladybug->run(scaleTo(0.2f, scale * 1.1f));
  ladybug->play(kTakeOff, "start", false);
  ladybug->setCompleteListener([ladybug, airborne = std::move(airborne)](int track, int) {
    // The looping flight clip completes too, once a round; without this test the callback would
    // run again each time. The captured pointer is bare because the listener belongs to the
    // ladybug, and a hold would keep it alive through itself.
    if (track != kTakeOff) return;
    ladybug->play(kFlight, "loop", true);
    if (airborne) airborne(*ladybug);
  });
  return ladybug;
}
