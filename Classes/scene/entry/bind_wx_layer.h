#pragma once

#include "Classes/scene/common/base_dialog.h"

// Invites a guest to bind his progress to a social account (wx: wei xin).
class BindWxLayer : public BaseDialog {
 public:
  static BindWxLayer* create() { return engine::createWith<BindWxLayer>(); }
  ~BindWxLayer() override;
  bool init() override;

  // It comes by itself once in an installation, and not in the two stores that have accounts of their own.
  static bool isPromptDue();
  static void notePrompted();
};
