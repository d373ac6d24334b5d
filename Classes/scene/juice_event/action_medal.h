#pragma once

#include "Classes/scene/common/base_dialog.h"

// The five medal levels of the juice event, those earned in colour, and the way to the next one.
class ActionMedal : public BaseDialog {
 public:
  static ActionMedal* create() { return engine::createWith<ActionMedal>(); }
  bool init() override;
};
