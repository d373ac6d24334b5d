#pragma once

// How far a level has come. Above `playing` it is won, below it the moves are used up.
enum class GameState {
  playing = 0,

  goalReached = 1000,  // the banner is due, or shows
  bonusDue = 1,
  bonusPause = 2,
  bonus = 3,  // the moves left become special pieces, and all special pieces go off
  won = 4,

  outOfMoves = -1,
  offerDue = -2,  // of more moves; it stays so while the player thinks about them
  // An activity's level counts by its score, so its special pieces go off when it is lost, too.
  lastCrushes = -5,
  lost = -6,
};

constexpr bool isWon(GameState state) { return state > GameState::playing; }
