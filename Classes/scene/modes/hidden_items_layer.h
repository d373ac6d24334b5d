#pragma once

#include <vector>

#include "Classes/scene/modes/ice_candy.h"
#include "Classes/scene/modes/mode_layer.h"

namespace engine {
struct ObjectGroup;
}

// What the levels of ice candies and of popsicles share: things lie under the ice, ride with it, blink when
// the player idles, and draw the butterflies.
class HiddenItemsLayer : public ModeLayer {
 public:
  void onCollect(GameTile* tile, int amount) override;
  void onConvey(GameConveyor* belt, Cell destination, bool throughPortal) override;
  void onConveyPath(GameConveyor* raft, Cell destination, const std::vector<Cell>& steps) override;
  bool isBestCrashDest(GameTile* tile) override;
  void free3SecondCall() override;

  const std::vector<engine::Held<IceCandy>>& getCandies() const { return candies; }  // in the map's order

 protected:
  void hideCandies(const engine::ObjectGroup* group, IceCandy::Kind kind);  // the group may be null
  void removeCandy(IceCandy& candy);
  virtual void onUncovered(IceCandy& candy, Cell lastCell) = 0;
  virtual bool isOnItsWay(const IceCandy&) const { return false; }  // it is free, but still listed

 private:
  void uncover(Cell cell);
  IceCandy* candyFrom(Cell origin) const;

  std::vector<engine::Held<IceCandy>> candies;
};
