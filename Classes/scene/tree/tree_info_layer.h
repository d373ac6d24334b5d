#pragma once

#include "Classes/scene/common/base_dialog.h"

// Height, age and level of the player's tree, and what that level grants.
class TreeInfoLayer : public BaseDialog {
 public:
  static TreeInfoLayer* create() { return engine::createWith<TreeInfoLayer>(); }
  bool init() override;
};
