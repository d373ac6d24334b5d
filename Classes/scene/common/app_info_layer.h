#pragma once

#include <string>

#include "engine/input/layer.h"

// For developers: the identifiers of the build and the device, in a dark square.
class AppInfoLayer : public engine::Layer {
 public:
  static AppInfoLayer* create(const std::string& extra);  // a last line, unless it is empty
  using Layer::init;
  bool init(const std::string& extra);

  void show();  // on the running scene, unless that shows one already
  void _menuCloseCallback(engine::Node*) { removeFromParent(); }
};
