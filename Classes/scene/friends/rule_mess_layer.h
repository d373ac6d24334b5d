#pragma once

#include "Classes/scene/common/base_dialog.h"

// The rules of inviting friends. Its file also holds those of the juice event.
class RuleMessLayer : public BaseDialog {
 public:
  static constexpr int kInvitations = 1;  // any other kind shows the page that the file does

  static RuleMessLayer* create(int kind) { return engine::createWith<RuleMessLayer>(kind); }
  using BaseDialog::init;
  virtual bool init(int kind);
};
