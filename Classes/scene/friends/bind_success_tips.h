#pragma once

#include <string>

#include "Classes/scene/common/base_dialog.h"

// Greets a player who came by a friend's link. His diamonds wait like those of a level, and are credited at
// the tap, or when it goes without one.
class BindSuccessTips : public BaseDialog {
 public:
  // Of the inviter. Without a scene it only pays; while one shows it does nothing.
  static void showTips(const std::string& id, const std::string& name);

  using BaseDialog::init;
  virtual bool init(const std::string& id, const std::string& name);
  void cleanUp() override;
};
