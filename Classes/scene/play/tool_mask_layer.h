#pragma once

#include "engine/input/layer.h"

// Darkens all but the board and the button of a booster that waits for its cell, and says what it does. A
// touch on the board goes through; any other removes the mask.
class ToolMaskLayer : public engine::Layer {
 public:
  static ToolMaskLayer* create(int tool);
  using Layer::init;
  virtual bool init(int tool);
  bool onTouchBegan(const engine::Touch& touch) override;

 private:
  void addVeil(int tool);
  void addExplanation(int tool);

  engine::Rect touchRect;
};
