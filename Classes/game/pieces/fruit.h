#pragma once

#include "Classes/game/pieces/falling_object.h"

// What players swap and match, plain or special. It may wear a bubble, which takes the first hit for it.
class Fruit : public FallingObject {
 public:
  using FallingObject::FallingObject;

  bool hasBubble() const { return paintNode() != nullptr; }
  void addBubble();

  bool isSimilar(const TileType& type) const override { return getTileType().isSameKind(type); }
  void loadCustomProperty(const engine::ValueMap& properties) override;
  void onEnter() override;
  void onCrash(CrashKind kind, const std::string& cause) override;

 private:
  bool wantBubble = false;
};
