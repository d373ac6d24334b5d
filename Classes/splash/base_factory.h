#pragma once

#include "Classes/splash/game_object.h"
#include "Classes/splash/layer_tiles.h"

// Chooses the class of each tile of a board by its properties in the tile set. A new tile comes with the one
// reference of its maker, which the caller takes over; null leaves the cell empty on that layer.
class BaseFactory {
 public:
  using Properties = engine::ValueMap;
  virtual GameConveyor* createConveyor(Cell cell, engine::Sprite* sprite, const Properties& properties) = 0;
  virtual GameObject* createObject(Cell cell, engine::Sprite* sprite, const Properties& properties) = 0;
  virtual GameSurface* createSurface(Cell cell, engine::Sprite* sprite, const Properties& properties) = 0;
  virtual GameSurface1* createSurface1(Cell cell, engine::Sprite* sprite, const Properties& properties) = 0;
  virtual GameTop* createTop(Cell cell, engine::Sprite* sprite, const Properties& properties) = 0;

 protected:
  ~BaseFactory() = default;
};
