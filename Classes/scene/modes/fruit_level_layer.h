#pragma once

#include <string>
#include <vector>

#include "Classes/scene/modes/customer_fruit_juice.h"
#include "Classes/scene/modes/mode_layer.h"

class JuiceCup;

// The juice level. The hedgehog has a cup for each fruit that it wants, and drinks it when it is full. A
// plain match gives no juice: a fruit does when it is special, is matched with a special one, or is hit by
// one of its own colour, by a rainbow piece, a colour clearer or the pinwheel.
class FruitLevelLayer : public ModeLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void updateStep() override { customer->updateStep(getSteps()); }
  int getLeftValue() override { return customer->getTotalLeftCounts(); }
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;
  void onUpdate() override;
  bool isCustomType(const TileType& type) override { return cupFor(type.name()) != nullptr; }

 private:
  enum class Squeezed { byFruit = 0, byClearer = 1 };

  std::vector<engine::Skeleton*> animals() const override { return {customer->getSkeleton()}; }
  void takeOrder(const std::vector<std::string>& elements, const std::vector<int>& counts);
  JuiceCup* cupFor(const std::string& type) const;
  bool isWanted(const GameTile& tile) const;
  void collectJuice(const GameTile& tile, Squeezed how = Squeezed::byFruit);
  void customerCollectFunc(const std::string& type);
  void finishDrink();
  void removeColorClearByType(const TileType& fruit);

  CustomerFruitJuice* customer = nullptr;
  std::vector<JuiceCup*> cups;
  int pendingDrinks = 0;                  // full cups that are not yet drunk up
  std::vector<TileType> finishedColours;  // since the board last rested
};
