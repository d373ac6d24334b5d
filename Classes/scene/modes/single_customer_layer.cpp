/*
 * Keeps the count of a level with a single customer, who is null until addCustomer() is called.
 * Until then the order is read from countOrder(); afterwards the customer holds the count, and
 * serve() reduces it and starts the win.
 */
#include "Classes/scene/modes/single_customer_layer.h"

#include "Classes/scene/modes/customer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/splash/game_tile.h"

void SingleCustomerLayer::addCustomer(float x, float notchScale) {
  customer = Customer::create(mLevelInfo, "", this);
  customer->setCounts(countOrder());
  customer->setPosition(x, fromTop(890));
  customer->setScale(scaleUnderNotch(notchScale));
  customer->setExitFlag(false);
  addChild(customer, Guest::kZ);
  customer->startMove(customer->position(), 0);
  setTargetValue(customer->getCounts());
}

bool SingleCustomerLayer::serve(const GameTile& tile) {
  // Needs the customer, so addCustomer() must have run before.
  if (!customer->removeOneEle(convertTileToLayerPos(tile.getPos()), "")) return false;
  winAfter(1.25f);
  return true;
}

void SingleCustomerLayer::updateStep() {
  if (customer) customer->updateStep(getSteps());
}

// Without the fallback the level would show 0 left, which stands for a reached goal, before the
// customer has come.
int SingleCustomerLayer::getLeftValue() { return customer ? customer->getCounts() : countOrder(); }

std::vector<engine::Skeleton*> SingleCustomerLayer::animals() const {
  return {customer ? customer->getSkeleton() : nullptr};
}
