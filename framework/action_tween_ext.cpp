/*
 * Runs a number tween whose steps go to a callback, together with the tween's key, in place of any
 * change to the node. Without a callback a step has no effect.
 */
#include "framework/action_tween_ext.h"

#include <utility>

ActionTweenExt* ActionTweenExt::create(float seconds, std::string key, float from, float to,
                                       Callback callback) {
  return engine::createWith<ActionTweenExt>(seconds, std::move(key), from, to, std::move(callback));
}

bool ActionTweenExt::init(float seconds, std::string key, float from, float to, Callback callback) {
  callback_ = std::move(callback);
  return ValueTween::init(seconds, std::move(key), from, to);
}

void ActionTweenExt::update(float share) {
  if (callback_) callback_(valueAt(share), key_);
}
