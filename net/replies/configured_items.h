#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "Classes/config/table.h"
#include "net/default_msg.h"
#include "net/entries.h"

// Things that the server configures: gift windows, and offers when a level is lost. The game has a
// table of them too, and keeps what it knows of them as text: the cells of an item with "^" between
// them, and "~" after each item.

// The cells of every item in such a text; items with fewer cells than they need are left out.
std::vector<std::vector<std::string>> savedCells(const std::string& text, size_t needed);
// The text of one item. There is no way to write the separators in a cell, so they get lost.
std::string joinCells(const std::vector<std::string>& cells);

// A list of them. The Item says where its table is (kTable) and how many cells it needs
// (kCellsNeeded), and reads them in init(cells).
template <class Item>
class ConfiguredItems : public DefaultMsg {
 public:
  FIELDS_OF(ConfiguredItems)
  VALUE(std::vector<engine::Held<Item>>, items, key("data"))

  bool parsejson(JsonValue& value) override {
    items.clear();
    fields::readJson<ConfiguredItems>(*this, value);
    return true;
  }

  bool loadCsvConfig() {  // adds the items of the table
    const CSVParser file(Item::kTable);
    for (int row = table::kHeadings; file[row]; ++row)
      if (file[row]->size() >= Item::kCellsNeeded) fields::addTo(items).init(*file[row]);
    return true;
  }

  bool encode(std::string& text) override {
    text = encodeEach(items, '~');
    return true;
  }

  bool parse(const std::string& text) override {
    items.clear();
    for (const auto& cells : savedCells(text, Item::kCellsNeeded)) fields::addTo(items).init(cells);
    std::erase_if(items, [](const auto& item) { return item->getId() < 1; });
    return true;
  }

  // The first with that id: its place, or -1; the item itself, or null.
  int getCfgItemIndexByGId(int id) const {
    const auto found = std::ranges::find(items, id, [](const auto& item) { return item->getId(); });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
  }
  engine::Held<Item> getCfgItemByGId(int id) const {
    const int index = getCfgItemIndexByGId(id);
    return index < 0 ? nullptr : items[static_cast<size_t>(index)];
  }
};
