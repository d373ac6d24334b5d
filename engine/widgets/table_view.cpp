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
  if (filling_) return;
  for (const Held<TableCell>& cell : std::exchange(cells_, {})) putAway(cell);
  places_.clear();

  const int count = source_ ? std::max(source_->cellCount(this), 0) : 0;
  Size all{size().width, 0};
  for (int i = 0; i < count; ++i) {
    const Size cell = source_->cellSize(this, i);
    places_.push_back({0, all.height, cell.width, cell.height});
    all.height += cell.height;
  }
  if (fromTop_) {
    for (Rect& place : places_) place.y = all.height - place.top();
  }
  container()->setSize(all);
  moveInner({0, size().height - all.height});
}

TableCell* TableView::cell(int index) const {
  for (const Held<TableCell>& cell : cells_) {
    if (cell->index_ == index) return cell.get();
  }
  return nullptr;
}

TableCell* TableView::spareCell() {
  if (spare_.empty()) return nullptr;
  const Held<TableCell> cell = spare_.back();
  spare_.pop_back();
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
  const size_t count = std::min(places_.size(), static_cast<size_t>(std::max(source_->cellCount(this), 0)));
  const float low = -container()->y();
  const auto shows = [&](size_t index) {
    return index < count && places_[index].top() > low && places_[index].y < low + size().height;
  };
  for (const Held<TableCell>& cell : std::vector(cells_)) {
    if (shows(static_cast<size_t>(cell->index_))) continue;
    std::erase(cells_, cell);
    putAway(cell);
  }
  for (size_t i = 0; i < count; ++i) {
    const int index = static_cast<int>(i);
    if (!shows(i) || cell(index)) continue;
    TableCell* fresh = source_->cellAt(this, index);
    if (!fresh) continue;
    fresh->index_ = index;
    fresh->setSize({places_[i].width, places_[i].height});
    fresh->setPosition(0, places_[i].y);
    container()->addChild(fresh);
    cells_.push_back(fresh);
  }
  filling_ = false;
}

void TableView::onClick(const Touch& touch) {
  if (!source_) return;
  const Vec2 point = touch.pointIn(*container());
  for (const Held<TableCell>& cell : std::vector(cells_)) {
    if (!cell->box().contains(point)) continue;
    source_->cellTouched(this, cell.get());
    return;
  }
}

}  // namespace engine
