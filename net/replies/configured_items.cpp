/*
 * Splits saved text into items and cells, and joins the cells of one item again.
 */
#include "net/replies/configured_items.h"

#include "framework/common_util.h"
#include "framework/csv_parser.h"

std::vector<std::vector<std::string>> savedCells(const std::string& text, size_t needed) {
  std::vector<std::string> items;
  CommonUtil::split(text, "~", items);
  std::vector<std::vector<std::string>> all;
  for (const std::string& item : items) {
    auto cells = CSVParser::getStringArrayByStringEx(item, '^');
    // A short item is dropped whole, so its reader can rely on the needed cells.
    if (cells.size() >= needed) all.push_back(std::move(cells));
  }
  return all;
}

std::string joinCells(const std::vector<std::string>& cells) {
  std::string text;
  for (std::string cell : cells) {
    std::erase_if(cell, [](char c) { return c == '^' || c == '~'; });
    text += cell + '^';
  }
  // Removes only the separator after the last cell: "7" and "" give "7^".
  if (!text.empty()) text.pop_back();
  return text;
}
