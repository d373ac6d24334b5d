#pragma once

#include "Classes/scene/lottery/nnd_type.h"
#include "engine/input/layer.h"

// The capsule machine as the juice event offers it: filled from ConfigEvent, on a dark ground. Add it to
// any scene; it brings its own physics, and the machine's close button removes it.
class ActionTwist : public engine::Layer {
 public:
  static ActionTwist* create() { return engine::createWith<ActionTwist>(); }
  bool init() override;

  static void credit(int goodsIndex, NndType kind);        // gives the prize of a slot
  static void callbackFunc(int goodsIndex, NndType kind);  // shows it
};
