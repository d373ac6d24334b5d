#pragma once

#include <vector>

#include "engine/widgets/scroll_view.h"

namespace engine {

class TableView;

// One row of a table. It is used again for another row once it has left the view, with all its
// children.
class TableCell : public Node {
 public:
  static TableCell* create() { return createWith<TableCell>(); }
  int index() const { return index_; }

 private:
  friend class TableView;
  int index_ = 0;
};

// Fills a table and hears its taps.
class TableSource {
 public:
  virtual ~TableSource() = default;
  // Asked at every reload and whenever the table has moved.
  virtual int cellCount(TableView* table) = 0;
  virtual Size cellSize(TableView* table, int index) = 0;
  // The row in its present state, in a cell from table->spareCell() or a new one.
  virtual TableCell* cellAt(TableView* table, int index) = 0;
  virtual void cellTouched(TableView*, TableCell*) {}
};

// A long list that keeps only the rows that show. Row 0 is the lowest unless the table is filled
// from the top. A table that is shorter than its view hangs at the view's top.
//
// The offset is the place of the rows in the view: y 0 shows their lower end, view height - height
// of all rows their upper end.
class TableView : public ScrollView {
 public:
  // The source must live as long as the table can be touched or reloaded. It is asked at once.
  static TableView* create(TableSource* source, Size size);
  bool init() override;

  void setFilledFromTop(bool fromTop) { fromTop_ = fromTop; }  // before the next reload
  void reload();                                               // shows the upper end
  Vec2 offset() { return inner()->position(); }
  void setOffset(Vec2 offset) { inner()->setPosition(offset); }
  TableCell* cell(int index) const;  // null when it does not show
  TableCell* spareCell();            // one that left the view, or null

  void followTouch(TouchPhase phase, const Touch& touch) override;

 protected:
  Widget* makeAlike() const override { return create(nullptr, size()); }
  void onScrolled() override;
  void onClick(const Touch& touch) override;

 private:
  TableCell* find(int index) const;
  bool shows(int index) const;
  TableCell* cellUnder(const Touch& touch) const;
  void putAway(const Held<TableCell>& cell);

  TableSource* source_ = nullptr;
  std::vector<Rect> places_;  // of all rows as they were at the last reload
  std::vector<Held<TableCell>> cells_;
  std::vector<Held<TableCell>> spare_;
  // The cell on which the finger that drags went down. It stays until that is lifted, wherever it
  // is: a button in it may be what hears the finger.
  Held<TableCell> touched_;
  bool fromTop_ = false;
  bool filling_ = false;
};

}  // namespace engine
