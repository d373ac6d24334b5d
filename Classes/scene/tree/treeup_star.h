#pragma once

#include "Classes/scene/common/base_dialog.h"

// The levels of the tree's present level that can still earn stars. A tap opens one.
class TreeupStar : public BaseDialog {
 public:
  static TreeupStar* create() { return engine::createWith<TreeupStar>(); }
  bool init() override;
};
