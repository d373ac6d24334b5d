#pragma once

#include <vector>

#include "Classes/scene/modes/customer.h"
#include "Classes/scene/modes/hidden_items_layer.h"

// Candies lie under the ice. One penguin shows how many are left; each candy goes to another one, who leaves
// with it.
class IceCandyLevelLayer : public HiddenItemsLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override;
  void updateStep() override;
  int getLeftValue() override;

 private:
  std::vector<engine::Skeleton*> animals() const override;
  void onUncovered(IceCandy& candy, Cell lastCell) override;
  void callNextCustomer(engine::Vec2 place, const Customer* done);
  void celebrate();

  engine::Held<Customer> mainCustomer;            // null until the target tip leaves
  std::vector<engine::Held<Customer>> customers;  // the first five show
};
