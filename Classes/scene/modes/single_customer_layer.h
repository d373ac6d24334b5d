#pragma once

#include "Classes/scene/modes/mode_layer.h"

class Customer;

// A level in which one customer stays until it has all that it wants: the hippo, or the squirrel. The board
// may crush before it has come.
class SingleCustomerLayer : public ModeLayer {
 public:
  void updateStep() override;
  int getLeftValue() override;

 protected:
  virtual int countOrder() const = 0;  // what it will want when it comes
  void addCustomer(float x, float notchScale);
  // Sends it what lay on that tile's cell. True when it then has all, which wins the level.
  bool serve(const GameTile& tile);

  Customer* customer = nullptr;

 private:
  std::vector<engine::Skeleton*> animals() const override;
};
