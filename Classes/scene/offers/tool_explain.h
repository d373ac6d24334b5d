#pragma once

#include "Classes/scene/common/base_dialog.h"

// Says what the boosters do. Nothing in the game opens it.
class ToolExplain : public BaseDialog {
 public:
  static ToolExplain* create() { return engine::createWith<ToolExplain>(); }
  bool init() override;
};
