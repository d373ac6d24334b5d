#pragma once

#include "Classes/scene/common/base_dialog.h"

// Tells of a new version of the app and leads to its download. When the update is a must, it can't be closed.
class UpdatePageLayer : public BaseDialog {
 public:
  static UpdatePageLayer* create() { return engine::createWith<UpdatePageLayer>(); }
  bool init() override;
};
