#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/common_util.h"
#include "framework/fields.h"

// Texts that list things, with marks between them.

// The entries of a text like "1#2#3,4#5#6" and their fields. Empty ones vanish, so an entry has as
// many fields as were filled: check before you read one.
std::vector<std::vector<std::string>> splitEntries(std::string_view text,
                                                   std::string_view betweenEntries = ",",
                                                   std::string_view betweenFields = "#");

// "1001#1002": no mark at either end.
std::string joinTexts(const std::vector<std::string>& texts, char between = '#');

// The local texts of all records of a list, each with a mark after it. The list holds the records
// themselves or references to them.
template <class Records>
std::string encodeEach(Records& records, char after) {
  std::string all, one;
  for (auto& record : records) {
    if constexpr (requires { record->encode(one); })
      record->encode(one);
    else
      record.encode(one);
    all += one + after;
  }
  return all;
}

// Adds a record for each of them; what can't be read as one is left out.
template <class Records>
void parseEach(Records& records, std::string_view text, std::string_view after) {
  std::vector<std::string> pieces;
  CommonUtil::split(text, after, pieces);
  for (const std::string& piece : pieces)
    if (!fields::addTo(records).parse(piece)) records.pop_back();
}
