#pragma once

#include "Classes/scene/common/base_dialog.h"

// Tells the player, once, that friends' trees can be visited (zao fang).
class ZaoFangLayer : public BaseDialog {
 public:
  static constexpr int kPage = 2;  // for Logic::getPageOpenState()

  // Closing it goes on to that level, unless it is 0.
  static ZaoFangLayer* create(int level) { return engine::createWith<ZaoFangLayer>(level); }
  using BaseDialog::init;
  virtual bool init(int level);

 private:
  void goToFriends();
  void goOn();

  int pendingLevel_ = 0;
};
