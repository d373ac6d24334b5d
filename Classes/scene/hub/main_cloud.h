#pragma once

#include <array>

#include "engine/draw/sprite.h"
#include "engine/input/touch.h"

// The rain cloud over the crown. While a finger holds it, six small clouds gather and the sky darkens; after
// two seconds it rains. A finger that is lifted early sends them home. The tree's map shows it when it can be
// used, and tells it of lightning and of the rain's end. It keeps its size however the map is zoomed.
class MainCloud : public engine::Sprite {
 public:
  static MainCloud* create() { return engine::createWith<MainCloud>(); }
  bool init() override;
  void onEnter() override;
  void onExit() override;
  void update(float) override { updateScale(); }

  void setNoTouch() { noTouch_ = true; }  // before it enters
  void initCloud();                       // white, and the small ones at home
  void showlight();                       // one flash
  void runEndAction();                    // breaks up, and is hidden 2.5 s later
  void updateScale();

 private:
  // A cloud is two pictures, which fade into each other.
  struct Shades {
    engine::Sprite* white = nullptr;
    engine::Sprite* dark = nullptr;
    void stop() const;
  };

  bool onTouchBegan(const engine::Touch& touch);
  void onTouchEnded();
  void runMoveToCenter();
  void runMoveToBorder();
  float gatheredSeconds() const;
  void dimSky(float seconds, int opacity);

  bool noTouch_ = false;
  bool isTouchLocked_ = false;  // from when the rain is certain until it has ended
  engine::Held<engine::TouchListener> touchListener_;
  engine::Node* dimming_ = nullptr;
  Shades big_;
  std::array<Shades, 6> small_;
};
