#pragma once

#include "Classes/scene/common/base_dialog.h"

// The rules of the side line, or those of its ranking.
class FuXianAbout : public BaseDialog {
 public:
  enum class AboutType { map = 0, rank = 1 };

  static FuXianAbout* create(AboutType type) { return engine::createWith<FuXianAbout>(type); }
  using BaseDialog::init;
  virtual bool init(AboutType type);

  // What a help button does: opens it on that screen, unless it is open there.
  static void openOn(engine::Node& screen, AboutType type);
};
