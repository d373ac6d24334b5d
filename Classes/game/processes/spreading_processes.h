#pragma once

#include "Classes/game/processes/game_process.h"

// Mud and jam spread alike: unless the move has crushed some, one of all that can reach a neighbour shoots at
// it. Every pair of a shooter and a target has the same chance.

// A mud monster (ni guai) turns a plain fruit into a small monster.
class NiguaiProcess : public GameProcess {
 public:
  static NiguaiProcess* create(GameManage* board) { return engine::createWith<NiguaiProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};

// Jam (guojiang), or a jar of it, covers a piece.
class GuojiangProcess : public GameProcess {
 public:
  static GuojiangProcess* create(GameManage* board) { return engine::createWith<GuojiangProcess>(board); }
  bool isEnable() const override;
  bool handle() override;
};
