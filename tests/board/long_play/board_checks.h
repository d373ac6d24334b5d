#pragma once

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "Classes/game/game_manage.h"

// What must hold on any board, whatever was played. The checks throw at the first thing that does not.
struct BoardFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// For a board that waits for the player: model, map and pictures agree, and nothing is left to do.
void checkBoardAtRest(GameManage& board);
void checkNothingMoves(const GameManage& board);  // but for shakes and hints; after a pause

// The nodes that belong to no tile: effects, which must go in the end, and what the map is decorated with.
int countLooseNodes(const GameManage& board);

std::string describe(const GameManage& board);  // its layers as text, with their legend

// Sees to it that no tile leaves the board without a word.
class LossWatch {
 public:
  void heardCollected(GameTile* tile) { tile->setUserData(&collected_); }
  void heardHit(GameTile* tile) {
    if (!tile->getUserData()) tile->setUserData(&hit_);
  }
  void look(const GameManage& board);  // after each frame

 private:
  bool mayBeGone(const GameManage& board, const GameTile& tile) const;

  char collected_ = 0, hit_ = 0;   // their addresses mark the tiles
  std::array<Tiles, 5> lastSeen_;  // by layer and tag
};
