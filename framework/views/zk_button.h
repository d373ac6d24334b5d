#pragma once

#include "framework/views/sprite_button.h"

// A sprite that calls its target when a finger lifts that went down on it and never left it.
class ZkButton : public SpriteButtonOf<ZkButton> {
 public:
  // While it is off no ZkButton claims a touch. One that is pressed already still clicks.
  static void setTouchFlag(bool on) { m_touchFlag = on; }
  static inline bool m_touchFlag = true;

  bool ccTouchBegan(const engine::Touch& touch) override;
  void ccTouchEnded(const engine::Touch& touch) override;

 private:
  void showDarkened(bool pressed) override { NodeToGray(this, pressed); }
};

// A sprite for press and hold: it calls its target when a finger goes down on it, and the second
// callback when that finger lifts, wherever it is by then.
class ZkLongClickButton : public SpriteButtonOf<ZkLongClickButton> {
 public:
  void setUnClickTarget(Callback callback) { released_ = std::move(callback); }
  void _touchEndActivate() { call(released_); }

  bool ccTouchBegan(const engine::Touch& touch) override;
  void ccTouchEnded(const engine::Touch&) override { _touchEndActivate(); }

 private:
  void showDarkened(bool pressed) override { setOpacity(pressed ? 200 : 255); }

  Callback released_;
};
