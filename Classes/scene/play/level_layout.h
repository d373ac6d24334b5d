#pragma once

#include "engine/base/geometry.h"

// Where things lie on the play layer. The scenery of a mode is below the board, at z -50 to -10, but for
// what overlaps its band, at 17.
namespace LevelZ {
enum : int {
  board = 15,
  levelLabel = 17,
  buttons = 18,
  flights = 18,
  effects = 20,
  topPanel = 22,
  banner = 50,
  boosterOffer = 50,
  dialog = 100,
  targetTip = 500,
  boosterMask = 999,
};
}  // namespace LevelZ

inline constexpr float kBoardScale = 0.7777778f;        // a cell of 90 shows at 70
inline constexpr engine::Vec2 kMovesDisplay{85, 1070};  // where extra moves fly to

// What the window has beyond 640 × 1136 on each side: in height when it is slim, else in width.
engine::Vec2 screenMargin();
// A height of the design, for what hangs from the top of the window.
float fromTop(float designY);
// The middle of the button of a booster, by its item.
engine::Vec2 boosterPlace(int tool);
