#pragma once

#include "Classes/game/processes/game_process.h"

// For the pieces that count the moves.

// Each pineapple counts one down.
class PineAppleProcess : public GameProcess {
 public:
  static PineAppleProcess* create(GameManage* board) { return engine::createWith<PineAppleProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};

// Each honeycomb fills by one stage. One that was full already covers its neighbours, and is empty again.
class CombProcess : public GameProcess {
 public:
  static CombProcess* create(GameManage* board) { return engine::createWith<CombProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};
