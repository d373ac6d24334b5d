#pragma once

#include "Classes/game/processes/game_process.h"

// Each ladybug changes places with the piece above it, or with the one beside it on its way to a column that
// it can climb (GameManage::getLadyBugOffset). One that was at the top already is reported and leaves.
class LaybugProcess : public GameProcess {
 public:
  static LaybugProcess* create(GameManage* board) { return engine::createWith<LaybugProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};
