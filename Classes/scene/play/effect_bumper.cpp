/*
 * Queues effects and hands at most two per frame to the callback, from a timer that is set when
 * the first effect arrives and cancelled once the queue is empty.
 */
#include "Classes/scene/play/effect_bumper.h"

#include "engine/stage/stage.h"

namespace {
constexpr int kEffectsPerFrame = 2;
}

EffectBumper::~EffectBumper() { engine::Stage::get().timers.cancelAll(this); }

void EffectBumper::showEffect(std::string name, engine::Vec2 position, float angle) {
  if (mEffects.empty())
    engine::Stage::get().timers.set(this, "mainLoop", engine::TimerPlan::every(0),
                                    [this](float) { mainLoop(); });
  mEffects.push_back({std::move(name), position, angle});
}

void EffectBumper::mainLoop() {
  for (int started = 0; started < kEffectsPerFrame && !mEffects.empty(); ++started) {
    // Taken off the queue before the callback runs, so a callback that queues more can't touch it.
    const Effect effect = std::move(mEffects.front());
    mEffects.pop_front();
    mCallback(effect.name, effect.position, effect.angle);
  }
  if (mEffects.empty()) engine::Stage::get().timers.cancelAll(this);
}
