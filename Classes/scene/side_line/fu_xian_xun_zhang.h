#pragma once

#include "Classes/scene/common/base_dialog.h"

// Shows the side line's four medals (xun zhang), and how far it is to the next.
class FuXianXunZhang : public BaseDialog {
 public:
  static FuXianXunZhang* create() { return engine::createWith<FuXianXunZhang>(); }
  bool init() override;
};
