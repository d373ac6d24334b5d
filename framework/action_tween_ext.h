#pragma once

#include <functional>
#include <string>

#include "engine/stage/actions.h"

// Tweens a number and hands each value to a function, which alone knows what it means. The node on
// which it runs only lends it its time.
class ActionTweenExt : public engine::ValueTween {
 public:
  using Callback = std::function<void(float value, const std::string& key)>;

  static ActionTweenExt* create(float seconds, std::string key, float from, float to, Callback callback);
  bool init(float seconds, std::string key, float from, float to, Callback callback);
  void update(float share) override;

 private:
  Callback callback_;
};
