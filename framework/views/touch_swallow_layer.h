#pragma once

#include "engine/input/layer.h"
#include "framework/views/touch_listener.h"

// Keeps every touch from what lies below it while it is on stage, also while it is hidden.
class TouchSwallowLayer : public engine::Layer, public ::TouchListener {
 public:
  static TouchSwallowLayer* create() { return engine::createWith<TouchSwallowLayer>(); }

  void onEnter() override;
  void onExit() override;
  bool onTouchBegan(const engine::Touch&) override { return true; }
};
