#pragma once

#include "Classes/splash/game_object.h"

// The landing: squashes a node from below and lets it spring back to its own size.
void default_fall_end(engine::Node* node);

// A piece that stretches while it falls and bounces when it lands.
class FallingObject : public GameObject {
 public:
  using GameObject::GameObject;
  void fallStart(engine::Node* node) override;
  void fallEnd(engine::Node* node) override;
};

// One of those that any hit removes.
class FragileObject : public FallingObject {
 public:
  using FallingObject::FallingObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
