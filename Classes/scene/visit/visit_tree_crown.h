#pragma once

#include <vector>

#include "Classes/scene/tree/crown.h"

// The crown of a visited friend's tree. A tap grabs from it when it is ripe, and else tells why not. What was
// grabbed flies to the bottom of the screen and also stays on the tree, faded.
class VisitTreeCrown : public Crown {
 public:
  static VisitTreeCrown* create() { return engine::createWith<VisitTreeCrown>(); }
  bool init() override;

  void stopRotate() override;
  void startFall() override;
  static void tellRefusal(int reason);  // as Event::grabRefused or FruitInfo::cangrab give it

 private:
  bool takesTaps() const override;
  bool startDecides() const override { return true; }
  void onTap() override;
  bool holdsFruit() const override { return !onTree_.empty(); }
  void subFruit() override;
  void onShakeEnded(bool wasPicked) override;
  void onTimedOut() override { grabInFlight_ = false; }

  void showSlot(int slot);
  void fall_down(int slot);

  std::vector<int> onTree_;  // the slots that have not flown yet
  bool grabInFlight_ = false;
};
