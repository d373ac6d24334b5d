#pragma once

#include "Classes/scene/common/base_dialog.h"

// Shows the friends who have just come from the social platform (wei xin hao you). No screen opens it yet.
class AddWxhySuccTip : public BaseDialog {
 public:
  // Both give null when there is no such friend.
  static AddWxhySuccTip* create() { return engine::createWith<AddWxhySuccTip>(); }
  static AddWxhySuccTip* show();  // on the running scene
  bool init() override;
};
