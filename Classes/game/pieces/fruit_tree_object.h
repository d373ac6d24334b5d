#pragma once

#include "Classes/splash/game_object.h"

// Grows with each hit. When its status has reached max, it drops what it bears after the move.
class FruitTreeObject : public GameObject {
 public:
  using GameObject::GameObject;

  int getStatus() const { return status; }
  void setStatus(int value) { status = value; }
  void resetStatus() { status = 1; }
  int getMax() const { return max; }
  void setMax(int value) { max = value; }
  const std::string& getFruitType() const { return fruitType; }
  void setFruitType(std::string type) { fruitType = std::move(type); }
  // What a tree of that type bears; num is the count of its pineapples.
  static std::string _getTreeFruitType(const TileType& tree, int num);

  void growTree();
  void freshTree();  // shows its status

  void loadCustomProperty(const engine::ValueMap& properties) override;
  engine::Node* createPaintNode() override;
  void onEnter() override;
  void onConvey() override;
  void onCrash(CrashKind kind, const std::string& cause) override;

 private:
  int status = 1;
  int max = 4;
  std::string fruitType;
};
