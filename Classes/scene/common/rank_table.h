#pragma once

#include <functional>
#include <string>

#include "Classes/scene/common/ui.h"
#include "engine/widgets/table_view.h"

// Puts paper behind a row that is pinned over its list, and a little of it towards the list: else the half of
// another row would show there.
void putOnPaper(engine::Node& row, engine::Vec2 towardsList);

// A long ranking, with place 1 on top. Its rows come from one screen file and are used again and again, so
// whoever fills one must set all that can differ. It stands on its lower left corner.
class RankTable : public engine::Node, private engine::TableSource {
 public:
  using FillRow = std::function<void(const Ui& row, int place)>;  // places count from 1

  // Copies of the player's row, outside of the table. One shows once his row reaches that edge: when its
  // lower side is so high in the view, or higher; or so low, or lower.
  struct Pins {
    engine::Node* atTop = nullptr;
    engine::Node* atBottom = nullptr;
    float upper = 0;
    float lower = 0;
  };

  static RankTable* create(engine::Size view, engine::Size row, std::string rowFile, FillRow fill);

  void setPins(const Pins& pins);
  // Fills every row anew, and the pins, and shows the top. The player's place is 0 when he is not listed.
  void reload(int count, int ownPlace = 0);
  engine::TableView& view() const { return *view_; }

  void setVisible(bool visible) override;  // the pins go with it

 private:
  int cellCount(engine::TableView* table) override;
  engine::Size cellSize(engine::TableView*, int) override { return rowSize_; }
  engine::TableCell* cellAt(engine::TableView* table, int index) override;
  void showPins();

  engine::TableView* view_ = nullptr;
  engine::Size rowSize_;
  std::string rowFile_;
  FillRow fill_;
  Pins pins_;
  int count_ = 0;
  int ownPlace_ = 0;
};
