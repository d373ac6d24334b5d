#include "Classes/scene/modes/ice_candy_level_layer.h"

#include "Classes/game/game_manage.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/base/random.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr float kStands[] = {60, 390, 580, 150, 485};
constexpr size_t kOnStage = std::size(kStands);
constexpr float kCheeringPlaces[] = {60, 170, 410, 550, 480};
constexpr float kStandHeight = 890;
constexpr int kPenguinZ = -20;

}  // namespace

void IceCandyLevelLayer::initLevelMode(const BaseLevelInfo* level) {
  ModeLayer::initLevelMode(level);
  hideCandies(board().findGroup("hide"), IceCandy::Kind::candy);
}

// A cascade may have freed some candies by now.
void IceCandyLevelLayer::customerEnter() {
  const size_t wanted = getCandies().size();
  mainCustomer = Customer::create(mLevelInfo, "1", this);
  mainCustomer->setCounts(static_cast<int>(wanted));
  mainCustomer->setPosition(windowSize().width / 2 - 60, fromTop(kStandHeight));
  mainCustomer->setExitFlag(false);
  mainCustomer->setVisible(false);
  addChild(mainCustomer.get(), -35);
  mainCustomer->startMove(mainCustomer->position(), 0);

  for (size_t i = 0; i < wanted; ++i) {
    Customer* penguin = Customer::create(mLevelInfo, "", this);
    customers.emplace_back(penguin);
    penguin->setPosition(screenMargin().x + kStands[i < kOnStage ? i : 0], fromTop(kStandHeight));
    addChild(penguin, kPenguinZ - static_cast<int>(std::min(i, kOnStage)));  // never behind the landscape
    if (i < kOnStage) penguin->startMove(penguin->position(), 0.5f + static_cast<float>(randShare()));
    penguin->setCounts(1);
    penguin->setRemoveAllFunc([this, penguin](Vec2 place) { callNextCustomer(place, penguin); });
  }
  setTargetValue(mainCustomer->getCounts());
}

void IceCandyLevelLayer::callNextCustomer(Vec2 place, const Customer* done) {
  std::erase_if(customers, [done](const Held<Customer>& each) { return each.get() == done; });
  if (customers.size() < kOnStage) return;
  customers[kOnStage - 1]->startMove(place, 0.2f);
  customers[kOnStage - 1]->setCounts(1);
}

void IceCandyLevelLayer::onUncovered(IceCandy& candy, Cell) {
  for (size_t i = 0; i < std::min(customers.size(), kOnStage); ++i) {
    if (customers[i]->getCounts() < 1) continue;
    customers[i]->removeOneIce(candy.getImageFile(), customers[i]->position() + Vec2{0, 35},
                               convertTileToLayerPos(candy.getOrigin()), candy.rotation());
    break;
  }
  removeCandy(candy);

  if (getCandies().empty()) {
    winAfter(2.2f, [this] { celebrate(); });
  } else if (mainCustomer) {
    mainCustomer->setCounts(static_cast<int>(getCandies().size()));
    mainCustomer->playWin(true);
  }
}

void IceCandyLevelLayer::celebrate() {
  if (mainCustomer) {
    mainCustomer->playWin(false);
    mainCustomer->setCounts(0);
  }
  showPassAnimation();
  for (const float x : kCheeringPlaces) {
    Skeleton* penguin = createSkeleton("spine/animal/penguin2_ani", {x, fromTop(kStandHeight - 100)});
    penguin->setVisible(false);
    penguin->run(sequence({wait(0.8f * static_cast<float>(randShare())), show(),
                           call([penguin] { penguin->play(1, "action_7", true); })}));
    addChild(penguin, kPenguinZ);
  }
}

void IceCandyLevelLayer::updateStep() {
  if (mainCustomer) mainCustomer->updateStep(getSteps());
  for (const Held<Customer>& penguin : customers)
    if (penguin->getCounts() != 0) penguin->updateStep(getSteps());
}

int IceCandyLevelLayer::getLeftValue() {
  return mainCustomer ? mainCustomer->getCounts() : static_cast<int>(getCandies().size());
}

std::vector<Skeleton*> IceCandyLevelLayer::animals() const {
  std::vector<Skeleton*> all{mainCustomer ? mainCustomer->getSkeleton() : nullptr};
  for (const Held<Customer>& penguin : customers) all.push_back(penguin->getSkeleton());
  return all;
}
