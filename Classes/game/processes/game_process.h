#pragma once

#include "engine/base/counted.h"

class GameManage;

// Something that the board does by itself after each move, once it has settled.
class GameProcess : public engine::Counted {
 public:
  virtual bool init(GameManage* manage) {
    board = manage;
    return true;
  }
  virtual bool isEnable() const = 0;  // the board holds something that it acts on
  // Takes its turn. True when it has locked the board for that: the turn lasts until it unlocks it again.
  virtual bool handle() = 0;

 protected:
  GameManage* board = nullptr;
};
