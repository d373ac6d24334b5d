#pragma once

#include <vector>

#include "Classes/scene/common/base_dialog.h"

class RankTable;

// Who has come furthest on the side line, among friends and in the nation.
class FxRankLayer : public BaseDialog {
 public:
  static FxRankLayer* create() { return engine::createWith<FxRankLayer>(); }
  bool init() override;
  void initEvt() override;

 private:
  enum Kind { friends = 0, nation = 1 };  // as Logic counts them
  struct Line {
    std::string id;
    std::string name;
    int mapsPassed;
    int stars;
  };
  struct Tab {
    RankTable* table = nullptr;
    std::vector<Line> lines;
    bool isStale = true;
  };

  void addTable(Kind kind, const char* rowFile, const std::string& pin);
  void chooseTab(Kind kind);
  void updataList();  // of the tab that shows, if it is stale
  void setCell(const Ui& row, int place, Kind kind) const;

  Ui ui_;
  Tab tabs_[2];
  Kind shown_ = friends;
};
