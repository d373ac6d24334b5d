#pragma once

#include "Classes/splash/game_object.h"

// The mud monster (ni guai). It spreads after each move that hits none. One hit ends a small one
// (variant "01"), none the large one.
class NiGuai : public GameObject {
 public:
  using GameObject::GameObject;
  bool isSmall() const { return getTileType().variant() == "01"; }
  bool isLarge() const { return getTileType().variant() == "02"; }
  void onCrash(CrashKind kind, const std::string& cause) override;
  engine::Node* createPaintNode() override;
};

// Lays an egg at each hit, and stays.
class Chicken : public GameObject {
 public:
  using GameObject::GameObject;
  void onCrash(CrashKind kind, const std::string& cause) override;
  engine::Node* createPaintNode() override;
};
