#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/base/geometry.h"

// Spreads a burst of effects over the frames: two start in each, in the order in which they came.
class EffectBumper {
 public:
  using Show = std::function<void(const std::string& name, engine::Vec2 position, float angle)>;

  explicit EffectBumper(Show callback) : mCallback(std::move(callback)) {}
  ~EffectBumper();
  EffectBumper(const EffectBumper&) = delete;
  EffectBumper& operator=(const EffectBumper&) = delete;

  void showEffect(std::string name, engine::Vec2 position, float angle);

 private:
  struct Effect {
    std::string name;
    engine::Vec2 position;
    float angle;
  };

  void mainLoop();

  Show mCallback;
  std::deque<Effect> mEffects;
};
