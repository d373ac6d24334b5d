#pragma once

#include "Classes/scene/modes/single_customer_layer.h"

// Chestnuts fall with the other pieces, and fly to the squirrel when they reach a basket. The layer sees to
// it that one is on the board while any is wanted, and never more than are wanted or than the level allows.
class ChestnutLevelLayer : public SingleCustomerLayer {
 public:
  void customerEnter() override;
  void onCollect(GameTile* tile, int amount) override;
  std::string onCreateObject() override;
  std::string onCreateObjectEx(const FallParam& cell) override;
  bool isBestCrashDest(GameTile* tile) override;  // a chestnut would fall if it went
  bool isCustomType(const TileType& type) override;

 private:
  int countOrder() const override;
  void bringBack(int chestnutNo);
  std::string refill(bool mayForce, const std::function<std::string()>& draw);

  // Among the pieces that refill a cascade, counted down by mCreashCounts, the one that is a chestnut if none
  // is left.
  int mChestnutIndex = 0;
};
