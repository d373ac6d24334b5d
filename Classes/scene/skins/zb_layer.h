#pragma once

#include "Classes/scene/common/base_dialog.h"

// Tells the player once what dressing up (zhuang ban) is, and leads to the SkinsLayer.
class ZbLayer : public BaseDialog {
 public:
  static constexpr int kPage = 1;  // for Logic::getPageOpenState()

  // When the player declines, the dialog before this level opens; 0 is none.
  static ZbLayer* create(int level) { return engine::createWith<ZbLayer>(level); }
  using BaseDialog::init;
  virtual bool init(int level);

 private:
  void goToSkins();
  void goOn();

  int pendingLevel_ = 0;
};
