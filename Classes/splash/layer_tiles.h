#pragma once

#include "Classes/splash/game_tile.h"

// The tiles below and above the pieces, from the ground up.

// Layer "conveyor": the ground, which is what makes a cell exist. On a belt it has the steps by which things
// come in and go out.
class GameConveyor : public GameTile {
 public:
  GameConveyor(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);

  Cell getOffsetIn() const { return offsetIn_; }
  Cell getOffsetOut() const { return offsetOut_; }

 private:
  Cell offsetIn_;
  Cell offsetOut_;
};

// Layer "surface".
class GameSurface : public GameTile {
 public:
  using GameTile::GameTile;

  int getHp() const { return hp_; }
  void setHp(int hp) { hp_ = hp; }

 private:
  int hp_ = getTileType().variantNumber();
};

// Layer "surfacecollect": what lies on the surface, and takes the hits in its place.
class GameSurface1 : public GameTile {
 public:
  using GameTile::GameTile;
};

// Layer "top": a cover.
class GameTop : public GameTile {
 public:
  GameTop(Cell cell, engine::Sprite* sprite, const engine::ValueMap& properties);

  int hp;
  bool crashCollision;  // matches beside it hit it
  bool crashEffect;     // effects hit it; without this it shields its cell from them
  bool canCover;        // juice does not splash on the piece below
};
