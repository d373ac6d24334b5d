#pragma once

#include "Classes/scene/lives/event_lives_dialog.h"

// More lives for the juice event. It belongs on the ActionScene, whose play button it keeps up to date.
class ActionGetLife : public EventLivesDialog {
 public:
  static ActionGetLife* create() { return engine::createWith<ActionGetLife>(); }
  bool init() override;
  void updateLifeShow() override;
};
