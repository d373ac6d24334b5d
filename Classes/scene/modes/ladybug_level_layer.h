#pragma once

#include "Classes/scene/modes/attack_cells.h"
#include "Classes/scene/modes/mode_layer.h"

class CustomerLadybug;
class LadybugLevelInfo;

// Ladybugs crawl up the board, and the bear wants a number of them crushed. Fruits turn into new ones every
// few moves, or as soon as none is left. One that gets to the top flies off and drops an obstacle on a fruit
// below.
class LadybugLevelLayer : public ModeLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override { setTargetValue(getLeftValue()); }
  void updateStep() override;
  int getLeftValue() override;
  void onMoveStep() override;
  void onUpdate() override;
  void onCollect(GameTile* tile, int amount) override;
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;
  bool isCustomType(const TileType& type) override;

  int getLadyBugsCountsOfMap() const;

 private:
  struct Attack {
    Cell from;
    engine::Held<engine::Node> flyer;
  };

  std::vector<engine::Skeleton*> animals() const override;
  const LadybugLevelInfo& info() const;
  void addCustomer();
  void freshLadyBugs();           // if they are due
  void freshLadyBugs(int count);  // as far as the map's cells have plain fruits
  void attackFruit(Cell from, engine::Node& flyer);
  void flyAt(Cell target, const std::string& type, engine::Node& flyer);

  CustomerLadybug* mCustomer = nullptr;
  std::vector<PriorityCell> mPriorityCells;  // where new ones come
  int mRefreshCountdown = 0;                 // in moves
  bool mRefreshPending = false;
  std::vector<Attack> mPendingAttacks;  // they wait until the board rests
};
