#pragma once

#include "Classes/scene/lives/event_lives_dialog.h"

// More lives for the server's activity. It belongs on the ActivityScene, which it keeps up to date.
class ActivityGetLife : public EventLivesDialog {
 public:
  static ActivityGetLife* create() { return engine::createWith<ActivityGetLife>(); }
  bool init() override;
  void updateLifeShow() override;
};
