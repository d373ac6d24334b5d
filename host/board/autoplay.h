#pragma once

#include <optional>

#include "Classes/splash/cell.h"

class GameManage;

namespace host {

struct Swap {
  Cell from;
  Cell to;
};

// The swap that the board's best hint means; nothing without a hint. Only for a board that is idle.
std::optional<Swap> hintedSwap(GameManage& board);

// Plays the best hint whenever the board waits, by dragging as a finger does.
class Autoplay {
 public:
  void step(GameManage& board);  // once a frame

 private:
  std::optional<Swap> held_;  // the finger is down on its first cell
};

}  // namespace host
