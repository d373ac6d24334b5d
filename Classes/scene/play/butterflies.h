#pragma once

#include <vector>

#include "Classes/splash/game_tile.h"

class BaseGameLayer;
class Flowers;

// Butterflies that have come off the board. They hover until it is quiet, then each flies to something worth
// hitting, while the board is locked.
class Butterflies {
 public:
  explicit Butterflies(BaseGameLayer& level) : mLevel(level) {}

  void release(const GameTile& butterfly);
  void releaseFrom(const Flowers& flower);
  bool areWaiting() const { return !mButterflyCrashes.empty(); }
  void doButterflyCrash();  // all that wait set out

 private:
  void fly(engine::Node& butterfly, engine::Held<GameTile> target);
  void arrive(GameTile& target, engine::Vec2 position);
  void freeBoard();

  BaseGameLayer& mLevel;
  std::vector<engine::Held<engine::Node>> mButterflyCrashes;  // those that wait
  int mFlying = 0;
};
