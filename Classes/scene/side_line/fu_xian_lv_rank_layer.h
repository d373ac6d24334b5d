#pragma once

#include "Classes/scene/level_dialogs/level_rank_board.h"
#include "Classes/scene/level_dialogs/rank_dock.h"

class FxRank;

// The ranking of one map of the side line. When it has raised the player's score, it saves the ranking as it
// goes.
class FuXianLvRankLayer : public LevelRankBoard {
 public:
  static FuXianLvRankLayer* create(int map, int score, int kind, BoardType type) {
    return engine::createWith<FuXianLvRankLayer>(map, score, kind, type);
  }
  ~FuXianLvRankLayer() override;

  // Both boards for the dialog before or after a map, whose picture the node replaces; it may be null.
  static std::unique_ptr<RankDock> dockAt(const Ui& dialog, engine::Node* picture, int map, int score,
                                          float rise);

 private:
  Entries friendsEntries() override;
  Entries nationalEntries() override;
  int ownPlaceAsLastOf(int count) override;
  int arrivalEvent() const override;
  int invitationZ() const override { return 1000; }

  void mergeScore(FxRank& ranking, int scoreToBeat);  // by a player who is not in it yet
};
