#pragma once

#include "Classes/game/pieces/falling_object.h"

// Counts the moves down in its variant. Unless it is crushed before, it explodes and is lost.
class PineApple : public FragileObject {
 public:
  using FragileObject::FragileObject;

  void onStepOver();  // a move has passed
  void freshStatus(int movesLeft, engine::Node* node);
  void runShakeAction(engine::Node* node);

  bool isSimilar(const TileType& type) const override { return getTileType().isSameKind(type); }
  void onConvey() override;
  void fallEnd(engine::Node* node) override;
};
