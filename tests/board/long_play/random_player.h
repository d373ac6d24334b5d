#pragma once

#include <optional>
#include <random>

#include "tests/board/long_play/board_checks.h"
#include "tests/board/long_play/shipped_maps.h"

// Plays a map as a level would run it, at 60 frames a second on a stage of its own: random legal moves by
// drag or by two taps, now and then a swap that is refused, a pause for the hints, or a fruit that is crushed
// or taken away in the middle of a move. It checks the board after each move and throws a BoardFault. The
// same seed gives the same game.
class RandomPlayer final : private CrashDelegate {
 public:
  RandomPlayer(const ShippedMap& map, unsigned seed);
  ~RandomPlayer();

  void makeMove();  // on a fresh board when the last one is over
  void pause();     // long enough for the hints to start and for all effects to end
  void frame();

  GameManage* board() const { return board_.get(); }

 private:
  struct Swap {
    Cell from;
    Cell to;
  };

  void startBoard();
  void quitBoard();
  std::optional<Swap> findSwap(bool legal);
  void touch(Cell cell);
  void perform(Swap swap);
  bool play(Swap swap);  // to its end; true when it was meddled with
  void meddle(Swap swap);
  void waitForTurn();
  void reshuffle();
  bool oneIn(unsigned times) { return choices_() % times == 0; }
  engine::Vec2 middleOf(Cell cell) const { return board_->spritePositionAt(cell, GameChessLayer::kMiddle); }

  void onCrash(CrashKind, GameTile* tile, const std::string&) override { losses_.heardHit(tile); }
  void onCollect(GameTile* tile, int) override { losses_.heardCollected(tile); }
  void onMessage(BoardMessage message, int, int, GameTile* sender) override;
  void onNoMoves(bool deadEnd) override { (deadEnd ? over_ : needsReshuffle_) = true; }

  const ShippedMap& map_;
  std::mt19937 choices_;
  engine::Held<GameManage> board_;
  LossWatch losses_;
  int looseNodesAtStart_ = 0;
  bool over_ = true;
  bool needsReshuffle_ = false;
  std::string complaint_;  // the first in the log
};
