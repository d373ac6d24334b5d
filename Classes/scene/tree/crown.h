#pragma once

#include <string>
#include <vector>

#include "Classes/scene/tree/crown_slots.h"
#include "engine/input/touch.h"
#include "engine/stage/node.h"

namespace engine {
class Skeleton;
}

// The crown of a tree, the player's (TreeCrown) or a friend's (VisitTreeCrown). A tap shakes it once. While
// the server is asked for its fruit the shaking goes on, and after a yes the fruit comes down piece by piece.
class Crown : public engine::Node {
 public:
  ~Crown() override;
  bool init() override;
  void update(float seconds) override;

  void showyezi();             // leaves (ye zi) fall, for as long as it shakes
  virtual void startRotate();  // shakes, unless it does already
  virtual void stopRotate();   // the server has said no: the shaking comes to its end
  virtual void startFall();    // it has said yes

  bool isShaking() const { return shaking_; }
  bool isFalling() const { return falling_; }
  const CrownSlots& slots() const { return slots_; }

 protected:
  virtual bool takesTaps() const { return true; }
  virtual bool startDecides() const { return false; }  // a tap may end just beside the leaves
  virtual void onTap() = 0;
  virtual bool holdsFruit() const = 0;
  virtual void subFruit() = 0;  // one falls
  virtual void onShakeEnded(bool /*wasPicked*/) {}
  virtual void onTimedOut() = 0;

  // The request for the fruit has gone out.
  void awaitServer(float atMost);
  void stopShakeSound();
  static void tellTimeLeft(int seconds);
  static std::string fruitBone(int slot) { return "guozi_" + std::to_string(slot + 1); }
  // Where that slot's fruit begins to fall.
  engine::Vec2 fruitPlaceIn(const engine::Node& space, int slot) const;
  static constexpr engine::Vec2 kTakeOff{0, 67};

  engine::Skeleton* tree_ = nullptr;
  CrownSlots slots_;

 private:
  engine::Skeleton* addSkeleton(int z);
  void onTouchBegan(engine::Vec2 point);
  void onTouchMoved(engine::Vec2 point);
  void onTouchEnded(engine::Vec2 point);
  void slowScrollLayer(bool slow);
  void onShakePartEnded(int track);

  engine::Skeleton* leaves_ = nullptr;
  bool shaking_ = false;
  bool picking_ = false;  // the shaking is for its fruit
  bool falling_ = false;
  bool tapArmed_ = false;
  engine::Vec2 touchStart_;
  int shakeSound_ = 0;
};
