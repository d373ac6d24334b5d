#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/scene/common/base_dialog.h"

class RankTable;

enum class RANK_TYPE { friends = 1, national, channel };

// The rankings by stars. It asks the server for nothing, and builds each board once, as soon as Logic has it.
class HyRank : public BaseDialog {
 public:
  static HyRank* create() { return engine::createWith<HyRank>(); }
  bool init() override;
  void initEvt() override;

  struct Line {
    std::string id;
    std::string name;
    int stars = 0;
    int topLevel = 0;
  };

 private:
  struct Board {
    RankTable* table = nullptr;
    std::vector<Line> lines;
  };

  Board& board(RANK_TYPE kind) { return boards_[static_cast<size_t>(kind) - 1]; }
  void showBoard(RANK_TYPE kind);
  void build(RANK_TYPE kind);

  Ui ui_;
  std::array<Board, 3> boards_;
};
