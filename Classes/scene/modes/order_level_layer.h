#pragma once

#include "Classes/scene/modes/customer.h"
#include "Classes/scene/modes/mode_layer.h"

namespace engine {
class Label;
}

// A queue of customers, each of whom wants a number of one element. Three stand at the counter and take what
// is collected; one who is served makes room for the next. The level is won when the last has left.
class OrderLevelLayer : public ModeLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override;
  void updateStep() override;
  void onCollect(GameTile* tile, int amount) override;
  void onUpdate() override;
  bool isCustomType(const TileType& type) override;
  int getLeftValue() override { return mCustomersLeft; }
  int getLeftPercent() override;  // of all pieces

  using Customers = std::vector<engine::Held<Customer>>;
  Customers standing() const;  // those at the counter, in the order of the queue

 private:
  std::vector<engine::Skeleton*> animals() const override;
  void enqueue(const std::string& element, int count);
  void bringIn(Customer& customer, float x, float delay, const std::vector<int>& otherKinds);
  void callNextCustomer(engine::Vec2 place, const Customer& done);
  void collectRemove(Customer* customer, const GameTile& tile);

  Customers mQueue;     // all who have not left
  Customers mFinished;  // served since the board last rested
  int mCustomersLeft = 0;
  engine::Label* mCustomersLabel = nullptr;
  bool mHasCheered = false;
};
