#pragma once

#include "Classes/scene/common/base_dialog.h"

// The choice at the end of a social login when both the social account (Logic::serverRecord) and the player
// on this device (deviceRecord) have progress: to go on in the social account with the progress of the one
// who is further, or to stay apart. There is no other way out of it.
class MergeUserTip : public BaseDialog {
 public:
  static void show();      // on the running scene, unless that has one
  static void withdraw();  // unanswered: the login that it belongs to is void
  static MergeUserTip* create() { return engine::createWith<MergeUserTip>(); }
  bool init() override;
};
