/*
 * Puts a scrolling table into the friends dialog and builds its rows on demand. The table asks
 * cellSize() and cellAt() for them, and these draw on rowHeight(), rowIds_ and makeRow().
 */
#include "Classes/scene/friends/friend_table.h"

#include "Classes/scene/friends/rank_row.h"
#include "logic/logic.h"

using namespace engine;

bool FriendTable::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/hy");
  table_ = TableView::create(this, {575, 567});
  table_->setFilledFromTop(true);
  table_->setPosition(centringOffset() + Vec2{42, 305});
  ui_.root()->addChild(table_, 10, "table");
  return true;
}

float FriendTable::rowHeight(int) const { return rank_row::kSize.height; }

void FriendTable::showCount(size_t friends) const {
  ui_.fill("bg_up/txt_hy", {static_cast<int>(friends), Logic::getInstance()->get_hy_limit(0)});
}

// The offset is read before the reload and put back after it, moved by lift: from -200 with a lift
// of 50 to -150.
void FriendTable::reloadInPlace(float lift) {
  const Vec2 offset = table_->offset();
  table_->reload();
  table_->setOffset(offset + Vec2{0, lift});
}

Size FriendTable::cellSize(TableView*, int index) { return {rank_row::kSize.width, rowHeight(index)}; }

TableCell* FriendTable::cellAt(TableView* table, int index) {
  TableCell* cell = table->spareCell();
  if (!cell) cell = TableCell::create();
  // A spare cell still holds the row it showed before, which would otherwise stay beside the new
  // one.
  cell->removeAllChildren();
  cell->setName(rowIds_[static_cast<size_t>(index)]);
  cell->addChild(makeRow(index).root(), 1, "cell");
  return cell;
}
