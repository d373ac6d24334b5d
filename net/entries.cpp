/*
 * Cuts a text into entries and fields, and joins texts again with one mark between them.
 */
#include "net/entries.h"

#include "framework/common_util.h"

std::vector<std::vector<std::string>> splitEntries(std::string_view text, std::string_view betweenEntries,
                                                   std::string_view betweenFields) {
  std::vector<std::string> entries;
  CommonUtil::split(text, betweenEntries, entries);
  // One slot for each entry: "1#2,3" gives {1, 2} and {3}.
  std::vector<std::vector<std::string>> split(entries.size());
  for (size_t i = 0; i < entries.size(); ++i) CommonUtil::split(entries[i], betweenFields, split[i]);
  return split;
}

std::string joinTexts(const std::vector<std::string>& texts, char between) {
  std::string all;
  for (const std::string& text : texts) all += text + between;
  // Drops the mark after the last text; with no texts there is none to drop.
  if (!all.empty()) all.pop_back();
  return all;
}
