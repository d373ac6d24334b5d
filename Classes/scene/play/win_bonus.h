#pragma once

#include "Classes/splash/game_tile.h"

class BaseGameLayer;

// The fireworks after a win: each move that is left turns a fruit into a line piece, and all special pieces
// go off, from the top row down. The board is locked meanwhile, and settles between the rounds.
class WinBonus {
 public:
  explicit WinBonus(BaseGameLayer& level) : mLevel(level) {}

  void delayWin();  // converts the moves, one each quarter of a second, then sets all off
  bool isConverting() const { return mWinDelayed; }
  bool crashAllEffectFruit();  // false when there is no special piece
  bool createLineFruit();      // false when there is no free fruit

 private:
  void convertMove();
  void runOutOfFruits();
  void finishConverting();
  void makeLinePiece(const GameTile& fruit, engine::Vec2 position);

  BaseGameLayer& mLevel;
  bool mWinDelayed = false;
  int mLineFruitCount = 0;
  bool mStuck = false;  // no fruit was free, and nothing has been crushed since
};
