#pragma once

#include "Classes/splash/base_factory.h"

// Knows which class plays which type name, and ties each tile that it makes to one board.
class FruitFactory final : public BaseFactory {
 public:
  explicit FruitFactory(GameManage* board) : board_(board) {}

  GameConveyor* createConveyor(Cell cell, engine::Sprite* sprite, const Properties& properties) override;
  GameObject* createObject(Cell cell, engine::Sprite* sprite, const Properties& properties) override;
  GameSurface* createSurface(Cell cell, engine::Sprite* sprite, const Properties& properties) override;
  GameSurface1* createSurface1(Cell cell, engine::Sprite* sprite, const Properties& properties) override;
  GameTop* createTop(Cell cell, engine::Sprite* sprite, const Properties& properties) override;

 private:
  GameManage* board_;
};
