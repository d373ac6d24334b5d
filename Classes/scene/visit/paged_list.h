#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/widgets/table_view.h"

// The entries of a board or of its grab records in a table, the newest at the bottom. While there are older
// pages, the topmost row fetches the next. Reply is LybGetRsp or GrabRecordRsp.
template <class Reply>
class PagedList : public engine::TableSource {
 public:
  using Item = typename decltype(Reply::entries)::value_type;

  struct Source {
    std::map<int, Reply>* pages;  // those that have come
    const Reply* latest;
    std::function<void(int page)> request;
    std::function<bool(const Item&)> shows{};  // without it, all do
    std::function<void(int page)> taken{};     // a page with entries
  };
  struct Look {
    engine::Rect place;  // in the parent
    float rowHeight;
    std::function<engine::Node*(const Item&)> makeRow;
  };

  // It must live as long as the parent is on stage.
  PagedList(engine::Node& parent, Source source, Look look);

  void takeFirstPage();              // if it is there, and not taken yet
  void onReply();                    // takes the latest page, if that is the next one
  void addNewest(const Item& item);  // to the first page too, if that has come
  bool isEmpty() const { return items_.empty() && !hasMore_; }
  bool hasFirstPage() const { return isThere(1); }
  engine::TableView* table() const { return table_; }

  int cellCount(engine::TableView*) override { return static_cast<int>(items_.size()) + hasMore_; }
  engine::Size cellSize(engine::TableView*, int index) override;
  engine::TableCell* cellAt(engine::TableView* table, int index) override;
  void cellTouched(engine::TableView*, engine::TableCell* cell) override;

 private:
  bool isThere(int page) const;
  bool isMoreRow(int index) const { return index >= std::ssize(items_); }
  void take(int page);
  void reload(bool showsNewest);

  Source source_;
  Look look_;
  engine::TableView* table_ = nullptr;
  std::vector<Item> items_;
  int page_ = 0;  // the last one taken
  bool hasMore_ = false;
};
