#pragma once

#include "Classes/game/pieces/falling_object.h"

// Matches like a fruit of its colour, and crawls upwards after each move.
class LadyBug : public FragileObject {
 public:
  using FragileObject::FragileObject;
  bool isSimilar(const TileType& type) const override { return getTileType().isSameKind(type); }
  engine::Node* createPaintNode() override;
  void onEnter() override;
  void onConvey() override;
};
