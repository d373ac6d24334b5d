#pragma once

#include "Classes/scene/modes/single_customer_layer.h"

// Mud lies under the pieces, in layers. Each hit takes one off and sends it to the hippo, who wants them all.
class MudLevelLayer : public SingleCustomerLayer {
 public:
  void customerEnter() override;
  void onCrash(CrashKind kind, GameTile* tile, const std::string& cause) override;
  bool isBestCrashDest(GameTile* tile) override;  // a piece that can be matched and lies on mud

 private:
  int countOrder() const override;
};
