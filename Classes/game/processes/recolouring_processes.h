#pragma once

#include "Classes/game/processes/game_process.h"

// Both dye fruits, which keep their effects. The rainbow piece takes no colour.

// Each colour changer (huanseqi) gives its colour to the fruit on it.
class HuanseqiProcess : public GameProcess {
 public:
  static HuanseqiProcess* create(GameManage* board) { return engine::createWith<HuanseqiProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};

// Each juice pot that was hit bursts, and splashes its colour on its diagonal neighbours.
class JuicepotProcess : public GameProcess {
 public:
  static JuicepotProcess* create(GameManage* board) { return engine::createWith<JuicepotProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};
