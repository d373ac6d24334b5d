#pragma once

#include <string>
#include <vector>

#include "Classes/scene/common/base_dialog.h"
#include "engine/widgets/table_view.h"

// The frame of the friend list and of the dialog that deletes friends: a count and a table of players, row 0
// on top.
class FriendTable : public BaseDialog, private engine::TableSource {
 public:
  bool init() override;

 protected:
  virtual Ui makeRow(int position) = 0;
  virtual float rowHeight(int position) const;
  virtual void rowTouched(int /*position*/) {}

  void showCount(size_t friends) const;
  void reloadFromTop() { table_->reload(); }
  // The rows keep their distance from the lower end, and are then lifted, as far as they still fill the view.
  void reloadInPlace(float lift = 0);

  Ui ui_;
  std::vector<std::string> rowIds_;

 private:
  int cellCount(engine::TableView*) override { return static_cast<int>(rowIds_.size()); }
  engine::Size cellSize(engine::TableView*, int index) override;
  engine::TableCell* cellAt(engine::TableView* table, int index) override;
  void cellTouched(engine::TableView*, engine::TableCell* cell) override { rowTouched(cell->index()); }

  engine::TableView* table_ = nullptr;
};
