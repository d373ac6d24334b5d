/*
 * Keeps cells for the rows in view and for the one being touched. A reload asks the source for the
 * size of each row and stores the boxes in the inner container's coordinates. Each later move
 * compares these boxes with the view, puts cells that left among the spare ones and asks the
 * source for those that came in. Both steps set filling_, so a source that moves or reloads the
 * table from its answers does not start a second pass over the same lists.
 */
#include "engine/widgets/table_view.h"

#include <algorithm>

namespace engine {

TableView* TableView::create(TableSource* source, Size size) {
  TableView* table = createWith<TableView>();
  if (!table) return nullptr;
  table->setSize(size);
  table->source_ = source;
  table->reload();
  return table;
}

bool TableView::init() {
  if (!ScrollView::init()) return false;
  setAnchor({0, 0});
  return true;
}

void TableView::reload() {
  if (std::exchange(filling_, true)) return;
  for (const Held<TableCell>& cell : std::exchange(cells_, {})) putAway(cell);
  places_.clear();

  const int count = source_ ? std::max(source_->cellCount(this), 0) : 0;
  Size all{size().width, 0};
  for (int i = 0; i < count; ++i) {
    const Size cell = source_->cellSize(this, i);
    places_.push_back({0, all.height, cell.width, cell.height});
    all.height += cell.height;
  }
  // Rows were stacked upwards from 0, so this mirrors them. With heights 30 and 50, row 0 goes
  // from y 0 to 50 and row 1 from 30 to 0.
  if (fromTop_) {
    for (Rect& place : places_) place.y = all.height - place.top();
  }
  // Must come before the container is placed: onScrolled does nothing while this is set.
  filling_ = false;
  container()->setSize(all);
  moveInner({0, size().height - all.height});
}

bool TableView::shows(int index) const {
  if (index < 0 || index >= static_cast<int>(places_.size())) return false;
  const Rect& place = places_[static_cast<size_t>(index)];
  // With the container at y -200, a view 100 high shows 200 to 300. A row that only touches an
  // edge does not count as showing.
  const float low = -container()->y();
  return place.top() > low && place.y < low + size().height;
}

TableCell* TableView::cell(int index) const { return shows(index) ? find(index) : nullptr; }

TableCell* TableView::find(int index) const {
  for (const Held<TableCell>& cell : cells_) {
    if (cell->index_ == index) return cell.get();
  }
  return nullptr;
}

TableCell* TableView::spareCell() {
  if (spare_.empty()) return nullptr;
  const Held<TableCell> cell = spare_.back();
  spare_.pop_back();
  // Keeps the cell alive after the local hold ends, so that the caller can still add it to a
  // parent.
  cell->retain();
  cell->autorelease();
  return cell.get();
}

void TableView::putAway(const Held<TableCell>& cell) {
  // Without clean-up: what runs inside the cell goes on when it shows again.
  cell->removeFromParent(false);
  spare_.push_back(cell);
}

void TableView::onScrolled() {
  if (!source_ || filling_) return;
  filling_ = true;
  const Held<TableView> alive = this;
  // The source may have lost rows since the last reload.
  const int count = std::min(static_cast<int>(places_.size()), source_->cellCount(this));
  // Runs over a copy because the loop erases from cells_. The touched cell may stay outside the
  // view, but not once the source has lost its row.
  for (const Held<TableCell>& cell : std::vector(cells_)) {
    if (cell->index_ < count && (shows(cell->index_) || cell == touched_)) continue;
    std::erase(cells_, cell);
    putAway(cell);
  }
  const auto comesBeforeView = [this, low = -container()->y()](const Rect& place) {
    return fromTop_ ? place.y >= low + size().height : place.top() <= low;
  };
  // The boxes are in order, so a binary search finds the first row to show. With rows 50 high from
  // the bottom and the view's low edge at 200, four rows come before it and the result is 4.
  const auto first =
      static_cast<int>(std::ranges::partition_point(places_, comesBeforeView) - places_.begin());
  for (int index = first; index < count && shows(index); ++index) {
    if (find(index)) continue;
    TableCell* fresh = source_->cellAt(this, index);
    if (!fresh) continue;
    const Rect& place = places_[static_cast<size_t>(index)];
    fresh->index_ = index;
    fresh->setSize({place.width, place.height});
    fresh->setPosition(0, place.y);
    container()->addChild(fresh);
    cells_.push_back(fresh);
  }
  filling_ = false;
}

TableCell* TableView::cellUnder(const Touch& touch) const {
  const Vec2 point = touch.pointIn(*container());
  for (const Held<TableCell>& cell : cells_) {
    if (cell->box().contains(point)) return cell.get();
  }
  return nullptr;
}

void TableView::followTouch(TouchPhase phase, const Touch& touch) {
  // A second finger does not replace the cell of the first.
  if (phase == TouchPhase::began && !followsFinger()) touched_ = cellUnder(touch);
  ScrollView::followTouch(phase, touch);
  if (followsFinger() || !touched_) return;
  touched_ = nullptr;
  // The touched cell may have been kept outside the view; this puts it away.
  onScrolled();
}

void TableView::onClick(const Touch& touch) {
  const Held<TableCell> cell = cellUnder(touch);
  if (source_ && cell) source_->cellTouched(this, cell.get());
}

}  // namespace engine
