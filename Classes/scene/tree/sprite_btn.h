#pragma once

#include <functional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/input/touch.h"

// A button on a map. It swallows nothing, so a drag that begins on it still scrolls the map, and is no click.
// Its touch is off at first.
class SpriteBtn : public engine::Sprite {
 public:
  // Null without the picture.
  static SpriteBtn* create(const std::string& frameName);
  static SpriteBtn* createWithFile(const std::string& path);
  bool init() override;

  void setTouchEnabled(bool enabled);
  bool isEnabled() const { return listener_.get() != nullptr; }
  void addClickEventListener(std::function<void()> clicked) { clicked_ = std::move(clicked); }
  void setOrginScale(float scale) { restingScale_ = scale; }  // to which it returns after a press

 protected:
  void setGrowsWhenPressed(bool grows) { growsWhenPressed_ = grows; }

 private:
  bool onTouchBegan(const engine::Touch& touch);
  void onTouchMoved(const engine::Touch& touch);
  void onTouchEnded();
  void scaleForPress(float factor);

  engine::Held<engine::TouchListener> listener_;
  std::function<void()> clicked_;
  float restingScale_ = 1;
  bool growsWhenPressed_ = true;
  bool moved_ = false;
};

// The marker of a stage: a fruit that ripens.
class FruitBtn : public SpriteBtn {
 public:
  enum class Kind { ahead, current, passed };

  static FruitBtn* create(Kind kind) { return engine::createWith<FruitBtn>(kind); }
  using SpriteBtn::init;
  bool init(Kind kind);
  bool setFlag(Kind kind);
};
