#pragma once

#include <string>

#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"

// A picture that sways like a plant in the wind: its upper edge tilts, its lower corners stay.
class SpriteExt : public engine::Sprite, public engine::TweenReceiver {
 public:
  // Null when there is no such picture.
  static SpriteExt* create(const std::string& file);
  static SpriteExt* createWithSpriteFrame(const std::string& name);

  // Each repeat is twelve swings out and back, the last three ever smaller; each way lasts stepSeconds.
  void startBB(float stepSeconds, float degrees, int repeats);
  void stopBB();  // the picture stays as it is bent

  // Key "A" is the angle of the sway in radians, "B" how far the picture is lifted.
  virtual void updateTweenAction(float value, const std::string& key);
  void onTween(float value, const std::string& key) override { updateTweenAction(value, key); }

 private:
  engine::Action* easedTween(float seconds, const std::string& key, float from, float to);

  float swayAngle_ = 0;
  float lift_ = 0;
};
