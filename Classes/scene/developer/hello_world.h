#pragma once

#include "engine/input/layer.h"

namespace engine {
class Scene;
}

// For developers: checks all maps of "TileMap/list.txt", or opens the first level. Nothing in the game leads
// here; run its scene in place of the title.
class HelloWorld : public engine::Layer {
 public:
  static engine::Scene* createScene();
  static HelloWorld* create() { return engine::createWith<HelloWorld>(); }
  bool init() override;

  // Adds a record to "errorTmx.txt" in the external storage for each layer that is not opaque.
  void menuCheckOpcityCallback(engine::Node* sender);
  // Logs "error" for each tile without a type in the layer "top".
  void menuCheckTopCallback(engine::Node* sender);
  void menuTestMapCallback(engine::Node* sender);
  void menuCloseCallback(engine::Node* sender);
};
