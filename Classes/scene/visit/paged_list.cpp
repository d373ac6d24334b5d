/*
 * Gathers the pages of a Source into one vector, newest first, and serves it to the table row by
 * row. Pages are taken strictly in order: the first by takeFirstPage(), each later one by
 * onReply() or a touch on the topmost row. take() merges a page and redraws; the page map itself
 * belongs to the caller.
 */
#include "Classes/scene/visit/paged_list.h"

#include "Classes/scene/common/ui.h"
#include "engine/base/log.h"
#include "logic/waiting_notes.h"
#include "net/replies/board_replies.h"

template <class Reply>
PagedList<Reply>::PagedList(engine::Node& parent, Source source, Look look)
    : source_(std::move(source)), look_(std::move(look)) {
  table_ = engine::TableView::create(this, {look_.place.width, look_.place.height});
  table_->setAnchor({0, 0});
  table_->setPosition(look_.place.x, look_.place.y);
  parent.addChild(table_, 10);
}

// An empty page counts as missing. find() is used because operator[] would add a page to the
// shared map.
template <class Reply>
bool PagedList<Reply>::isThere(int page) const {
  const auto found = source_.pages->find(page);
  return found != source_.pages->end() && !found->second.entries.empty();
}

template <class Reply>
void PagedList<Reply>::takeFirstPage() {
  if (page_ == 0 && isThere(1)) take(1);
}

template <class Reply>
void PagedList<Reply>::onReply() {
  if (page_ == 0) return takeFirstPage();
  if (source_.latest->page == page_ + 1) take(page_ + 1);
}

template <class Reply>
void PagedList<Reply>::take(int page) {
  page_ = page;
  // Drops what addNewest() may have put in before the first page came.
  if (page == 1) items_.clear();
  // Pages shift when something is written, so one may repeat the end of the one before.
  const auto oldestShown = items_.empty() ? UINT64_MAX : items_.back().time;
  // If the list ends at time 70 and the page brings 90, 70 and 60, just 60 is added.
  for (const Item& item : (*source_.pages)[page].entries)
    if (item.time < oldestShown && (!source_.shows || source_.shows(item))) items_.push_back(item);
  hasMore_ = isThere(page) && page < source_.latest->maxpage;
  reload(page == 1);
  if (isThere(page) && source_.taken) source_.taken(page);
}

template <class Reply>
void PagedList<Reply>::addNewest(const Item& item) {
  // Before page 1 has come, the entry waits under its own key. Stored as page 1, it would pass for
  // the server's page and keep that from being fetched.
  std::vector<Item>& newest = (*source_.pages)[source_.pages->contains(1) ? 1 : kWaitingNotes].entries;
  newest.insert(newest.begin(), item);
  items_.insert(items_.begin(), item);
  reload(true);
}

template <class Reply>
void PagedList<Reply>::reload(bool showsNewest) {
  // Offset zero is the bottom, where the newest are. Older rows are added above, so keeping the
  // offset leaves the visible rows in place.
  const engine::Vec2 offset = showsNewest ? engine::Vec2{} : table_->offset();
  table_->reload();
  table_->setOffset(offset);
}

template <class Reply>
engine::Size PagedList<Reply>::cellSize(engine::TableView*, int index) {
  return {look_.place.width, isMoreRow(index) ? 44 : look_.rowHeight};
}

template <class Reply>
engine::TableCell* PagedList<Reply>::cellAt(engine::TableView* table, int index) {
  engine::TableCell* cell = table->spareCell();
  if (!cell) cell = engine::TableCell::create();
  // A spare cell still holds the row it showed before.
  cell->removeAllChildren();
  engine::Node* row =
      isMoreRow(index) ? Ui::load("ui/lyb_more").root() : look_.makeRow(items_[static_cast<size_t>(index)]);
  row->setAnchor({0, 0});
  row->setPosition(0, 0);
  cell->addChild(row, 1, "cell");
  return cell;
}

template <class Reply>
void PagedList<Reply>::cellTouched(engine::TableView*, engine::TableCell* cell) {
  engine::log(engine::fillText("cell touched at index: %ld", {cell->index()}));
  if (!isMoreRow(cell->index())) return;
  isThere(page_ + 1) ? take(page_ + 1) : source_.request(page_ + 1);
}

// The member functions are defined in this file, so another Reply type needs a line here.
template class PagedList<LybGetRsp>;
template class PagedList<GrabRecordRsp>;
