#pragma once

#include <string>
#include <vector>

#include "engine/base/value.h"
#include "engine/draw/painter.h"
#include "engine/draw/texture.h"
#include "engine/stage/node.h"

namespace engine {

// A source of small pictures that fly, turn, grow and fade. Made from a value map:
//
//   textureFileName        the picture
//   max                    how many live at once
//   rate                   how many are born a second
//   duration               how long the source works, in seconds; -1 is for ever
//   life, angle, speed     of one particle: seconds, degrees (0 right, 90 up), units a second
//   size, endSize, spin    width and height at birth and at the end; degrees a second
//   color, endColor        "{r,g,b,a}", 0 to 255
//   posVar, gravity        "{x,y}": spread of the birth place; acceleration
//   additive               light is added to what lies below
//   free                   particles stay where they were born when the source moves
//
// Numbers and colours can have a twin with "Var" behind the name: the value spreads by up to so
// much to both sides. Every system runs on its own; an empty map gives one that shows nothing.
class Particles : public Node {
 public:
  static Particles* create(const ValueMap& description);
  // From a property list, beside which the picture lies; without one it shows nothing.
  static Particles* createFromFile(const std::string& file);
  bool init(const ValueMap& description);
  ~Particles() override;

  void setRemoveWhenFinished(bool remove) { removeWhenFinished_ = remove; }
  void stop() { left_ = 0; }  // no new ones; the living fly on
  bool isFinished() const { return left_ == 0 && living_.empty(); }
  int count() const { return static_cast<int>(living_.size()); }

  // Moves everything on; the stage does it once a frame.
  void advance(float seconds);

  void onEnter() override;
  void onExit() override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;

 private:
  struct Spread {
    float value = 0;
    float range = 0;
    float draw() const;
  };
  struct Tint {
    float r = 255, g = 255, b = 255, a = 255;
  };
  struct Particle {
    Vec2 position;  // in the node's space, or in the world when free
    Vec2 speed;
    float age = 0;
    float life = 0;
    float size = 0;
    float sizeSpeed = 0;
    float turn = 0;  // degrees
    float spin = 0;
    Tint tint;
    Tint tintSpeed;
  };
  void bear();
  static Spread spreadOf(const ValueMap& map, const std::string& key, float otherwise);
  static Tint tintOf(const ValueMap& map, const std::string& key, const Tint& otherwise);
  static Tint drawTint(const Tint& middle, const Tint& range);

  Held<Texture> texture_;
  size_t max_ = 0;
  float rate_ = 0;
  float left_ = 0;  // seconds the source still works; below 0 for ever
  float owed_ = 0;  // particles due, with their fraction
  Spread life_, angle_, speed_, startSize_, endSize_, spin_;
  Tint color_, colorVar_, endColor_, endColorVar_;
  Vec2 posVar_, gravity_;
  bool additive_ = false;
  bool free_ = false;
  bool removeWhenFinished_ = false;
  std::vector<Particle> living_;
};

}  // namespace engine
