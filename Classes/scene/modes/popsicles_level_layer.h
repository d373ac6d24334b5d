#pragma once

#include <string>
#include <vector>

#include "Classes/scene/modes/customer_popsicles.h"
#include "Classes/scene/modes/hidden_items_layer.h"

namespace engine {
class Label;
}

// Popsicles lie under the ice, of which the map has several layers. When the seal has had all of one layer it
// blows the next over the board. A popsicle that is free waits until the board is quiet.
class PopsiclesLevelLayer : public HiddenItemsLayer {
 public:
  void initLevelMode(const BaseLevelInfo* level) override;
  void customerEnter() override { customer->showTargets(); }
  void updateStep() override { customer->updateStep(getSteps()); }
  int getLeftValue() override { return customer->getTotalLeftCounts(); }  // of this layer: 0 between two
  void onUpdate() override;
  bool checkOtherCrush() override;

 private:
  struct Removal {
    engine::Held<IceCandy> popsicle;
    std::string pieceAbove;  // the type of what stood on the cell that was uncovered last
  };

  std::vector<engine::Skeleton*> animals() const override { return {customer->getSkeleton()}; }
  bool isOnItsWay(const IceCandy& popsicle) const override { return popsicle.isWillCollect(); }
  void onUncovered(IceCandy& popsicle, Cell lastCell) override;
  void sendToSeal(const Removal& removal);

  void addLayerBadge();
  int layersToCome() const;
  void hidePopsicles();
  void changeMapOfPriority();
  void changeLayer();
  void refreshIceCandy();

  CustomerPopsicles* customer = nullptr;
  engine::Label* layerLabel = nullptr;
  std::vector<int> priorities;  // of the layers, in the order of play
  size_t layerIndex = 0;
  std::vector<Removal> pendingRemovals;
  bool busy = false;           // popsicles are flying
  bool changePending = false;  // this layer has none left
};
