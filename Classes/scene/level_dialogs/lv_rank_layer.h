#pragma once

#include "Classes/scene/level_dialogs/level_rank_board.h"

class LvRankRsp;

// The ranking of a level of the main line. When it has raised the player's score, it saves the ranking as it
// goes.
class LvRankLayer : public LevelRankBoard {
 public:
  static LvRankLayer* create(int level, int score, int rankKind = kFriends) {
    return engine::createWith<LvRankLayer>(level, score, rankKind, BoardType::normal);
  }
  ~LvRankLayer() override;

 private:
  Entries friendsEntries() override;
  Entries nationalEntries() override;
  int ownPlaceAsLastOf(int count) override;
  int arrivalEvent() const override;
  int invitationZ() const override { return 0; }

  void raiseOwnScore(LvRankRsp& ranking);
};
