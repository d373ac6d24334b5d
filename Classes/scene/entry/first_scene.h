#pragma once

#include "engine/input/layer.h"

// A splash for builds that want one before the title: it shows a picture for a second. Put it into the first
// scene.
class FirstScene : public engine::Layer {
 public:
  static FirstScene* create() { return engine::createWith<FirstScene>(); }
  bool init() override;
};
