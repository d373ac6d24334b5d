#pragma once

#include <vector>

#include "Classes/splash/layer_tiles.h"

// --- Layer "surface"

// Loses a layer whenever a piece that can match is hit on it.
class LayeredSurface : public GameSurface {
 public:
  using GameSurface::GameSurface;
  void onCrash(CrashKind kind, const std::string& cause) override;
};
class Ice : public LayeredSurface {
  using LayeredSurface::LayeredSurface;
};
class Mud : public LayeredSurface {
  using LayeredSurface::LayeredSurface;
};

// The colour changer (huanseqi): after each move the fruit on it takes the colour of its variant.
class Huanseqi : public GameSurface {
 public:
  using GameSurface::GameSurface;
  engine::Node* createPaintNode() override;
};

// What is collected on it counts twice.
class Dobler : public GameSurface {
  using GameSurface::GameSurface;
};

// Crushes every fruit of its variant's colour that comes to rest on it.
class ColorClear : public GameSurface {
 public:
  using GameSurface::GameSurface;
  void onEnter() override;
};

// A cell of the koala's path, which begins at variant "01" and ends at "02".
class Road : public GameSurface {
 public:
  Road(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);
  bool joins(Cell step) const;  // whether a walk that comes by this step can go on here

  std::vector<Cell> directions;  // in which it is open
  Cell nextDirection;            // in which the path goes on: the map's "leadTo", else found by the board
};

// --- Layer "surfacecollect"

// What drops leave behind. One hit collects it.
class WaterMark : public GameSurface1 {
 public:
  using GameSurface1::GameSurface1;
  void onCrash(CrashKind kind, const std::string& cause) override;
};

// Lies in the koala's way.
class RoadRock : public GameSurface1 {
 public:
  using GameSurface1::GameSurface1;
  int getHp() const { return hp; }
  void setHp(int hits) { hp = hits; }
  void onCrash(CrashKind kind, const std::string& cause) override;

 private:
  int hp = getTileType().variantNumber();
};
